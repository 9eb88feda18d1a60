#include "client/Scenes/Battle/CutIns/BossWarning.h"

#include "core/Battle/BattleData.h"
#include "engine/Effects/Effect.h"

namespace Battle::UI {

void BossWarning::Play() {
  const Wave* wave = BattleData::Instance->CurrentWave;
  if (!wave || !wave->bossEnemy) return;
  Owner().SetActive(true);
  FilmEnemy(*wave->bossEnemy, 1);
  // The recipe draws the picture itself, first as a shadow.
  rawRect->SetEnabled(false);
  effect->SetPicture("boss", model ? engine::Sprite::Whole("boss", TargetTexture) : nullptr,
                     rawRect->Owner().Size() / 1.5f);
  effect->SetWord("boss", wave->bossEnemy->Name + "、接近");
  effect->Restart();
  effect->ended.AddOnce(this, Life(), [this] {
    EndShot();
    Owner().SetActive(false);
  });
}

}
