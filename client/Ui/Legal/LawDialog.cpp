#include "client/Ui/Legal/LawDialog.h"

#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"

namespace Vorn {

namespace {

constexpr const char* CommercialTransactions = R"(<b>発行者</b>
    ヴォルン運営室

<b>所在地</b>
    請求があれば、遅れずにお知らせします

<b>電話番号</b>
    請求があれば、遅れずにお知らせします

<b>通信販売に関する責任者</b>
    ヴォルン運営室 販売担当

<b>お問い合わせ</b>
    メニューの「お問い合わせ」

<b>前払式支払手段の名前</b>
    煌貨

<b>価格（税込）</b>
    商品ごとに、ショップの画面に表示します

<b>価格のほかに必要な費用</b>
    通信にかかる費用

<b>支払いの方法と時期</b>
    お使いのストアの決まりに従います

<b>提供の時期</b>
    購入の手続きが終わりしだい

<b>返品と払い戻し</b>
    品物の性質上、お受けできません
    法律で決められた場合をのぞきます

<b>購入と所持の限度</b>
    年齢に応じて、1か月の購入に上限があります

<b>使える場所</b>
    ゲーム「ヴォルン」の中

<b>残高の確かめかた</b>
    画面の上に表示します

<b>利用規約</b>
    メニューの「利用規約」)";

constexpr const char* FundSettlement = R"(<b>前払式支払手段の名前</b>
    煌貨

<b>発行者</b>
    ヴォルン運営室

<b>支払可能金額</b>
    上限はありません
    1か月に買える額は年齢によって変わります

<b>有効期間</b>
    ありません

<b>使える場所</b>
    ゲーム「ヴォルン」の中

<b>残高の確かめかた</b>
    画面の上に表示します

<b>苦情と相談</b>
    メニューの「お問い合わせ」

<b>払い戻し</b>
    サービスを終えるときなど、法律で決められた
    場合をのぞき、できません

<b>不正に使われたとき</b>
    運営の落ち度によるものをのぞき、
    補償できません)";

void Open(const base::Text& title, const base::Text& text) {
  DialogManager::Instance()->OpenDialog(LawDialog::CreateSimpleDialog(title),
                                        SimpleScrollTextDialogContent::Create(text));
}

}

SimpleDialogSetting LawDialog::CreateSimpleDialog(const base::Text& title) {
  return SimpleDialogSetting(title, {{0, "戻る", ButtonType::Negative}});
}

void LawDialog::CreateSpecifiedCommercialTransactionDialog() { Open("特定商取引法", CommercialTransactions); }
void LawDialog::CreateFundSettlement() { Open("資金決済法", FundSettlement); }

}
