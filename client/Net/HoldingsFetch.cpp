#include "client/Net/HoldingsFetch.h"

#include "client/Frame/SceneManager.h"
#include "client/Net/NetHooks.h"
#include "client/Net/SessionWatch.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/HeaderService.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"
#include "core/Wire/ApiUtils.h"
#include "engine/Core/Loop.h"

namespace Vorn {

using engine::Loop;
using engine::Routine;
using VORN::Effect;
using enum VORN::Effect;

struct HoldingsChange::Call {
  Effect effect;
  std::function<bool()> hasEnded;
  bool isAwaited = true;
  // For a call that only reads: how many changes there had been at its start, or 0 when one was under way.
  uint64_t changesBefore = 0;

  Effect Lists() const { return effect & VORN::Effect::Lists; }
};

namespace {

// While nobody waits, each further try comes after twice the time.
constexpr double SecondsBetweenTries = 1, MostSecondsBetweenTries = 60, SecondsBeforeQuestion = 10;

// Requests for a fetch are numbered. `done` is the latest one before the last successful fetch.
uint64_t asked = 0, done = 0;
// The lists that they asked for, and that no fetch has taken up yet.
Effect missing = Plain;
double pause = SecondsBetweenTries;
// Who waits under the loading overlay.
int waiting = 0;
engine::Started<> fetching;
// Calls that change a list, until they have ended and their callers have the results; and how many there have
// been.
std::vector<std::shared_ptr<HoldingsChange::Call>> changes;
uint64_t changeCount = 0;

bool IsQuiet() {
  std::erase_if(changes, [](auto& call) { return !call->isAwaited && call->hasEnded(); });
  return changes.empty();
}

// A list on its way.
struct Coming {
  std::function<bool()> isDone;
  // Whether asking again would bring nothing else. After a refusal it would only when the server is closed
  // for a while.
  std::function<bool()> isFinal;
  std::function<void()> keep;
};

template <class Reply> Coming Await(base::Task<ServiceResult<Reply>> call, auto keep) {
  return {[call] { return call.IsDone(); },
          [call] {
            if (call.Error()) return false;
            auto result = call.Result();
            return result.IsSuccess() ||
                   (result.IsRefused() && result.Status->Code != ApiUtils::ErrorCodeMaintenance);
          },
          [call, keep] {
            if (auto result = call.Result(); result.IsSuccess()) keep(result.Response);
          }};
}

std::vector<Coming> Ask(Effect lists) {
  std::vector<Coming> coming;
  auto ask = [&](Effect list, auto keep, const auto& method, auto... arguments) {
    if (Has(lists, list)) coming.push_back(Await(WireApi::Call(method, arguments...), keep));
  };
  auto& owned = UserData::Instance();
  ask(Cards, [&](auto& cards) { owned.UpdateUserCards(cards); }, VORN::ICardService::GetCardList);
  ask(
      TacticsCards, [&](auto& cards) { owned.UpdateUserTacticsCards(cards); },
      VORN::ICardService::GetTacticsCardList);
  ask(Decks, [&](auto& decks) { owned.UpdateUserDecks(decks); }, VORN::ICardService::GetDeckList);
  auto keepBox = [&](const VORN::Ref<VORN::ItemBoxInfo>& box) {
    if (!box) return;
    owned.UpdateUserItems(box->UserItemInfoList);
    owned.UpdateUserSkins(box->UserSkinInfoList);
  };
  ask(Items, keepBox, VORN::IItemBoxService::ListUserItemAsync);
  auto keepHeader = [](const VORN::Ref<VORN::HeaderInfo>& header) {
    if (header) Account::headerInfo = header;
  };
  ask(Header, keepHeader, VORN::IHeaderService::GetHeaderInfoAsync);
  ask(
      Circles, [](auto& circles) { NetHooks::Get().KeepOwnCircles(circles); },
      VORN::ICircleService::ListCircleAsync, VORN::CircleRelationStatus::Subscribed);
  return coming;
}

// Whether the lists have come, and have been kept. They are not when there have been more changes than
// `before`.
Routine<bool> FetchOnce(Effect lists, uint64_t before) {
  SessionWatch session;
  auto coming = Ask(lists);
  // Whoever has just got a result first keeps what that tells.
  co_await engine::NextFrame();
  co_await engine::Until(
      [=] { return std::ranges::all_of(coming, [](auto& list) { return list.isDone(); }); });
  bool isAnswered = std::ranges::all_of(coming, [](auto& list) { return list.isFinal(); });
  if (!isAnswered || changeCount != before || session.HasEnded()) co_return false;
  for (auto& list : coming) list.keep();
  co_return true;
}

Routine<> Fetch() {
  SessionWatch session;
  auto isOver = [session] { return session.HasEnded() || !WireApi::IsAuthed(); };
  double askAt = Loop::RealTime() + SecondsBeforeQuestion;
  while (done < asked && !isOver()) {
    co_await engine::Until([=] { return IsQuiet() || isOver(); });
    auto goal = asked;
    auto lists = std::exchange(missing, Plain);
    auto before = changeCount;
    if (co_await FetchOnce(lists, before)) {
      done = goal;
      pause = SecondsBetweenTries;
      continue;
    }
    missing = missing | lists;
    if (changeCount != before) continue;
    // A scene change asks a question of its own.
    if (waiting && Loop::RealTime() >= askAt && !SceneManager::IsPlayLoad()) {
      auto loader = SceneApiLoader::Instance();
      auto isToRetry = loader ? co_await loader->WebApiFailedDialog() : std::nullopt;
      if (isToRetry == false) {
        SceneManager::ToTitle();
        // Who waits goes with the scene, and hears nothing more.
        co_await engine::Until(isOver);
        break;
      }
      askAt = Loop::RealTime() + SecondsBeforeQuestion;
    }
    double failedAt = Loop::RealTime();
    co_await engine::Until(
        [=] { return Loop::RealTime() >= failedAt + (waiting ? SecondsBetweenTries : pause) || isOver(); });
    pause = std::min(2 * pause, MostSecondsBetweenTries);
  }
  done = asked;
  missing = Plain;
}

struct Waiting {
  Waiting() { ++waiting; }
  ~Waiting() { --waiting; }
};

}

void HoldingsFetch::Begin(Effect lists) {
  ++asked;
  missing = missing | lists;
  // The player is doing something again.
  pause = SecondsBetweenTries;
  if (!fetching.IsRunning()) fetching = engine::StartRoutine(Fetch());
}

Routine<> HoldingsFetch::Complete(Effect lists) {
  Waiting waiting;
  Loading busy;
  if (lists != Plain) Begin(lists);
  co_await engine::Until([number = asked] { return done >= number; });
}

void HoldingsFetch::Cancel() {
  fetching.Stop();
  changes.clear();
  done = asked;
  missing = Plain;
}

HoldingsChange::HoldingsChange(Effect effect, std::function<bool()> hasEnded) {
  if ((effect & Lists) == Plain) return;
  call_ = std::make_shared<Call>(effect, std::move(hasEnded));
  if (Has(effect, Reads)) {
    call_->changesBefore = IsQuiet() ? changeCount : 0;
    return;
  }
  changes.push_back(call_);
  ++changeCount;
  if (!Has(effect, Repeatable)) busy_.emplace();
}

HoldingsChange::~HoldingsChange() {
  if (!call_ || Has(call_->effect, Reads)) return;
  call_->isAwaited = false;
  HoldingsFetch::Begin(call_->Lists());
}

Effect HoldingsChange::End(const ServiceOutcome& outcome) {
  if (!call_) return Plain;
  auto call = std::exchange(call_, nullptr);
  if (Has(call->effect, Reads)) {
    // What the caller keeps now may be older than a change.
    if (outcome.IsSuccess() && call->changesBefore != changeCount) HoldingsFetch::Begin(call->Lists());
    return Plain;
  }
  std::erase(changes, call);
  bool isUnclear = !outcome.IsSuccess() && !outcome.IsRefused();
  if (isUnclear && !Has(call->effect, Repeatable)) return call->Lists();
  if (!outcome.IsSuccess() || !Has(call->effect, Told)) HoldingsFetch::Begin(call->Lists());
  return Plain;
}

}
