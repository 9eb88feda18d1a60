#include "client/Net/HoldingsFetch.h"

#include "client/Frame/SceneManager.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/HeaderService.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"
#include "core/Wire/ApiUtils.h"
#include "core/Wire/WireApi.h"
#include "engine/Core/Loop.h"

namespace Vorn {

using engine::Routine;
using VORN::Effect;

namespace {

constexpr double SecondsBetweenTries = 1, SecondsBeforeQuestion = 10;

// Fetches are numbered. `done` is the latest one that was asked for before the last successful fetch began.
uint64_t asked = 0, done = 0;
// Who waits under the loading overlay.
int waiting = 0;
engine::Started<> fetching;
// Calls under way, each with the question whether it has ended, and how many there have been.
std::vector<std::function<bool()>> changes;
uint64_t changeCount = 0;

void DropEndedChanges() {
  std::erase_if(changes, [](auto& hasEnded) { return hasEnded(); });
}

bool IsQuiet() {
  DropEndedChanges();
  return changes.empty();
}

std::function<bool()> IsSameSession() {
  return [session = std::weak_ptr(WireApi::Current())] {
    auto connection = session.lock();
    return connection && connection == WireApi::Current() && connection->IsAuthed();
  };
}

// A refusal won't change by asking again, unless the server is only closed for a while.
template <class T> bool IsFinal(const base::Task<ServiceResult<T>>& call) {
  if (call.Error()) return false;
  auto result = call.Result();
  return result.IsSuccess() || (result.IsRefused() && result.Status->Code < ApiUtils::ErrorCodeMaintenance);
}

template <class T> T ReplyOf(const base::Task<ServiceResult<T>>& call) { return call.Result().Response; }

Routine<bool> FetchOnce() {
  auto cards = WireApi::Call(VORN::ICardService::GetCardList);
  auto tacticsCards = WireApi::Call(VORN::ICardService::GetTacticsCardList);
  auto decks = WireApi::Call(VORN::ICardService::GetDeckList);
  auto box = WireApi::Call(VORN::IItemBoxService::ListUserItemAsync);
  auto header = WireApi::Call(VORN::IHeaderService::GetHeaderInfoAsync);
  auto before = changeCount;
  auto isSameSession = IsSameSession();
  co_await engine::Until([=] {
    return cards.IsDone() && tacticsCards.IsDone() && decks.IsDone() && box.IsDone() && header.IsDone();
  });
  bool isAnswered =
      IsFinal(cards) && IsFinal(tacticsCards) && IsFinal(decks) && IsFinal(box) && IsFinal(header);
  if (!isAnswered || changeCount != before || !isSameSession()) co_return false;

  auto& owned = UserData::Instance();
  owned.UpdateUserCards(ReplyOf(cards));
  owned.UpdateUserTacticsCards(ReplyOf(tacticsCards));
  owned.UpdateUserDecks(ReplyOf(decks));
  if (auto items = ReplyOf(box)) {
    owned.UpdateUserItems(items->UserItemInfoList);
    owned.UpdateUserSkins(items->UserSkinInfoList);
  }
  if (auto now = ReplyOf(header)) Account::headerInfo = now;
  co_return true;
}

Routine<> Fetch() {
  auto isSameSession = IsSameSession();
  double askAt = engine::Loop::RealTime() + SecondsBeforeQuestion;
  while (done < asked && isSameSession()) {
    co_await engine::Until([=] { return IsQuiet() || !isSameSession(); });
    auto goal = asked;
    if (co_await FetchOnce()) {
      done = goal;
      continue;
    }
    // A scene change asks a question of its own.
    if (waiting && engine::Loop::RealTime() >= askAt && !SceneManager::IsPlayLoad()) {
      auto loader = SceneApiLoader::Instance();
      auto isToRetry = loader ? co_await loader->WebApiFailedDialog() : std::nullopt;
      if (isToRetry == false) {
        SceneManager::ToTitle();
        // Who waits goes with the scene, and hears nothing more.
        co_await engine::Until([=] { return !isSameSession(); });
        break;
      }
      askAt = engine::Loop::RealTime() + SecondsBeforeQuestion;
    }
    auto nextTryAt = engine::Loop::RealTime() + SecondsBetweenTries;
    co_await engine::Until([=] { return engine::Loop::RealTime() >= nextTryAt || !isSameSession(); });
  }
  done = asked;
}

struct Waiting {
  Waiting() { ++waiting; }
  ~Waiting() { --waiting; }
};

}

void HoldingsFetch::Begin() {
  ++asked;
  if (!fetching.IsRunning()) fetching = engine::StartRoutine(Fetch());
}

Routine<> HoldingsFetch::Complete() {
  Waiting waiting;
  Loading busy;
  Begin();
  co_await engine::Until([number = asked] { return done >= number; });
}

void HoldingsFetch::Cancel() {
  fetching.Stop();
  changes.clear();
  done = asked;
}

HoldingsChange::HoldingsChange(Effect effect, std::function<bool()> hasEnded) : effect_(effect) {
  if (effect == Effect::Plain) return;
  if (effect == Effect::ChangesHoldings) busy_.emplace();
  changes.push_back(std::move(hasEnded));
  ++changeCount;
}

HoldingsChange::~HoldingsChange() {
  if (effect_ != Effect::Plain) HoldingsFetch::Begin();
}

bool HoldingsChange::End(const ServiceOutcome& outcome) {
  auto effect = std::exchange(effect_, Effect::Plain);
  // Each question holds a call with its answer.
  if (effect != Effect::Plain) DropEndedChanges();
  if (outcome.IsSuccess() || effect == Effect::Plain) return false;
  if (effect == Effect::ChangesHoldings && !outcome.IsRefused()) return true;
  HoldingsFetch::Begin();
  return false;
}

}
