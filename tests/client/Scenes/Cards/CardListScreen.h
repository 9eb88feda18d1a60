#pragma once

#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/CardViews/CharacterCardCell.h"
#include "client/Scenes/Cards/CardListSceneController.h"
#include "core/State/SaveDataUtility.h"
#include "tests/client/Screen.h"

namespace Vorn {

struct CardListScreen : Screen {
  // Ren and Gaku have five stars, Shion four, Nagi three.
  static constexpr int64_t Ren = 101001030, Shion = 101002020, Gaku = 101004030, Nagi = 101007010;

  void SetUp() override {
    Screen::SetUp();
    UserData::Dispose();
    SaveDataUtility::GameSaveDatum = {};
  }

  static VORN::Ref<VORN::UserCardInfo> Own(int64_t id, int64_t row, int32_t level = 1) {
    VORN::Ref<VORN::UserCardInfo> card =
        VORN::UserCardInfo{.Id = id,
                           .CharacterCardId = row,
                           .CharacterId = MasterDataCollection::FindCharacterCard(row)->characterId,
                           .Level = level,
                           .ActiveSkillLevel = 1,
                           .PassiveSkill1Level = 1,
                           .DestructSkillLevel = 1};
    UserData::Instance().UpdateUserCard(card);
    return card;
  }
  // So many cards, of all families in turn.
  static void OwnMany(int count) {
    auto rows = MasterDataCollection::GetCharacterCardsUniqueList();
    for (int i = 0; i < count; ++i) Own(i + 1, rows[std::size_t(i) % rows.size()]->id, 1 + i % 29);
  }

  static CardListSceneController& Scene() { return *engine::Loop::FindFirst<CardListSceneController>(); }
  static CharacterCardDetail& Detail() { return *Scene().characterCardDetail; }
  static std::vector<CharacterCardCell*> Cells() { return engine::Loop::FindAll<CharacterCardCell>(); }
};

}
