// What the guide says on the home screen at each step of the tutorial, and what she points at.

#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Scenes/Home/HomeSceneController.h"
#include "client/Scenes/Home/HomeTutorial.h"

namespace Vorn {

namespace {

using enum HomeLesson::Then;
using Focus = HomeLesson::Focus;

engine::Object* InOverlay(const char* name) {
  return CommunicationSceneController::Instance()->Owner().FindBelow(name);
}

using HomeScene = const HomeSceneController;
constexpr Focus GachaTab{{}, 0, 120, 0, [](HomeScene& home) { return home.footer->gachaButton.Get(); }};
constexpr Focus CardsTab{{}, 0, 120, 0, [](HomeScene& home) { return home.footer->cardListButton.Get(); }};
constexpr Focus FirstCircle{
    {}, 0, 100, 0, [](HomeScene& home) { return home.circleList->circleCells->Children().front(); }};
// Size, position and anchor of the rectangle; place and angle of the pointer.
constexpr Focus ReadyButton{{350, 200, -175, 150, 0.5f, 0, 0.5f, 0}, 0, 70, 0};
constexpr Focus SortieButton{{350, 200, 175, 150, 0.5f, 0, 0.5f, 0}, 0, 70, 0};
constexpr Focus NetButton{{400, 200, -200, 650, 1, 0, 1, 0}, -90, 0, 90};
constexpr Focus SearchButton{{450, 120, -230, -320, 1, 1, 1, 1}, -190, 0, 90};
// These two would reach into the tabs beside them.
constexpr Focus CreateToggle{{370, 130, 310, -220, 0.5f, 1, 0.5f, 1}, -170, 0, 90, [](HomeScene&) {
                               return InOverlay("サークル作成");
                             }};
constexpr Focus SearchToggle{
    {370, 130, 0, -220, 0.5f, 1, 0.5f, 1}, -170, 0, 90, [](HomeScene&) { return InOverlay("サークル検索"); }};

constexpr HomeLesson OverClearScreen(const char* text, HomeLesson::Then then = Next) {
  return {.text = text, .then = then, .isBlurred = false};
}

constexpr HomeLesson Welcome[] = {
    {"ようこそ、執行局へ\n\nこの新宿において、ここほどアットホームで明るく、\n風通しのよい職場はありません\n"
     "ここに勤務できるあなたは幸運です！"},
    {"あなたは隊長に任命されました\n隊長として、部隊の生存率をあげる方法をご説明します"},
    {"まずは、部隊に所属する隊員の選別です", ToGacha, GachaTab}};

constexpr HomeLesson Characters[] = {{"……生き返るからといって、\n死ぬのが楽なわけではないのに……\nこほん。いえ"
                                      "、失礼しました\n\nでは、彼らを部隊に編成してみましょう",
                                      ToCards, CardsTab}};

constexpr HomeLesson FirstBattle[] = {{"では、戦闘に出撃してみましょう", OpenLobby}};

constexpr HomeLesson Lobby[] = {
    {"ここはロビー画面です\n共闘してくれる他の部隊を招待することができます\n\n今回は、共闘してくれる仲間を集"
     "めておきました",
     PressReady, ReadyButton},
    {"戦闘の準備ができたら「準備完了」を押して、\n「出撃」してみましょう\n\n隊長、命を賭す覚悟をお忘れなく",
     PressSortie, SortieButton}};

constexpr HomeLesson Present[] = {
    {"初めての戦闘、お疲れさまでした\n初出撃の想定損耗率よりもかなり低い数値です。\nさすがです！\n\n"
     "浮いた予算を機密費に振り替えて……\nいえ、なんでもありませんよ\n…聞いてませんよね？ふふふ"},
    {"あ！初出撃初生還のお祝いとして、\n私からささやかなプレゼントをさせてもらいますね\n\n決して、口止め料と"
     "いう訳ではないですよ？\n分かります？",
     DrawSkin}};

constexpr HomeLesson Skins[] = {{"隊員の見た目を変えることができるスキンです！\n\nショップで買ってきちゃいま"
                                 "した、かわいかったので。\nちゃんと奮発しましたよ！"},
                                {"では、早速スキンを着てもらいましょう！\nたのしみですね！", ToCards}};

constexpr HomeLesson Circle[] = {
    {"では最後に、サークルに加入しましょう\n新規サークルを立ち上げるか、\nすでにあるサークルに加入するかを選"
     "びます",
     OpenOverlay, NetButton},
    OverClearScreen("マモノと戦うにはサークルに\n所属している必要があります\n\nこの世界では仲間と共闘しないと"
                    "生き残れません\n"
                    "ひとりで戦えると豪語し、死んでいった人たちを\nたくさん見てきました……\n隊長は、くれぐれも"
                    "お気をつけください",
                    SearchTab),
    OverClearScreen("サークルタグやサークル名での\n検索ができるので活用してみてください。"),
    {nullptr, Search, SearchButton},
    {"「オススメサークル」には\n活動中のサークルが表示されます"},
    {nullptr, CreateTab, CreateToggle},
    {"「新規作成」では\n新たにサークルを作成することができます\n\nあなたがサークル創設者です！"},
    {nullptr, SearchTab, SearchToggle},
    {"サークルは最大３つまで参加できます\n複数のサークルに所属して、\n沢山マモノを倒すことをオススメします"},
    OverClearScreen("それでは、隊長に合ったサークルを探して\n加入してみましょう\nサークルをタップすると\n「プ"
                    "ロフィール」から「サークル加入申請」が行えます",
                    HintJoin)};

constexpr HomeLesson Greeting[] = {
    {"サークルの加入、おめでとうございます！\nまずはサークルの仲間に挨拶してみましょう", OpenChat,
     FirstCircle},
    OverClearScreen("メッセージやスタンプでサークルの仲間と\nコミュニケーションをとることができます",
                    HintGreet)};

constexpr HomeLesson Closing[] = {
    {"メッセージやスタンプでサークルの仲間と\nコミュニケーションを取ることができます"},
    {"たくさんの仲間と共闘しながら\nマモノを撃退して、東京の人々を守りましょう！"},
    {"お疲れ様でした！これにて訓練終了です！\n\n給料分の働きを期待します！\n予算の範囲内で、さぼることなく\n"
     "全力で命を使ってください",
     Finish}};

}

std::span<const HomeLesson> HomeLesson::Of(TutorialStep step) {
  switch (step) {
  case TutorialStep::Start: return Welcome;
  case TutorialStep::FinishGacha: return Characters;
  case TutorialStep::FinishDeckMake: return FirstBattle;
  case TutorialStep::FinishBattle: return Present;
  case TutorialStep::ReceiveSkin: return Skins;
  case TutorialStep::FinishSetSkin: return Circle;
  case TutorialStep::FinishJoinCircle: return Greeting;
  case TutorialStep::FinishPostCircleChat: return Closing;
  default: return {};
  }
}

std::span<const HomeLesson> HomeLesson::InLobby() { return Lobby; }

}
