/*
 * Registers the icon components with the engine, each under a text equal to its class name.
 * Nothing is registered until RegisterCommonIcons is called. The texts are plain strings that the
 * compiler doesn't compare with the classes, so renaming a class leaves its text behind.
 */
#include "client/Common/Icons/AlignmentIcon.h"
#include "client/Common/Icons/CardIcon.h"
#include "client/Common/Icons/CircleIcon.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Icons/CurrencyIcon.h"
#include "client/Common/Icons/EnemyIcon.h"
#include "client/Common/Icons/EntryPlayerIcon.h"
#include "client/Common/Icons/FrameImage.h"
#include "client/Common/Icons/GetEffect.h"
#include "client/Common/Icons/IconBase.h"
#include "client/Common/Icons/ItemIcon.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Icons/PartyPartIcon.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "client/Common/Icons/RarityImageGroup.h"
#include "client/Common/Icons/RewardItemIcon.h"
#include "client/Common/Icons/ScaleToFit.h"
#include "client/Common/Icons/SkillIcon.h"
#include "client/Common/Icons/SkinIcon.h"

namespace Vorn {

void RegisterCommonIcons() {
  using engine::RegisterComponent;
  RegisterComponent<AlignmentIcon>("AlignmentIcon");
  RegisterComponent<CardIcon>("CardIcon");
  RegisterComponent<CircleIcon>("CircleIcon");
  RegisterComponent<ClassIcon>("ClassIcon");
  RegisterComponent<CurrencyIcon>("CurrencyIcon");
  RegisterComponent<EnemyIcon>("EnemyIcon");
  RegisterComponent<EntryPlayerIcon>("EntryPlayerIcon");
  RegisterComponent<FrameImage>("FrameImage");
  RegisterComponent<GetEffect>("GetEffect");
  RegisterComponent<IconBase>("IconBase");
  RegisterComponent<ItemIcon>("ItemIcon");
  // A derived class needs its own line, as each call names exactly one type.
  RegisterComponent<ChoiceItemIcon>("ChoiceItemIcon");
  // Holds handles to ItemIcon, SkinIcon and CurrencyIcon, which are registered here as well.
  RegisterComponent<MultiIcon>("MultiIcon");
  RegisterComponent<LoginBonusIcon>("LoginBonusIcon");
  RegisterComponent<PartyPartIcon>("PartyPartIcon");
  RegisterComponent<PlayerIcon>("PlayerIcon");
  // The single star, declared in the same header as the group that holds handles to a row of them.
  RegisterComponent<RarityImage>("RarityImage");
  RegisterComponent<RarityImageGroup>("RarityImageGroup");
  RegisterComponent<RewardItemIcon>("RewardItemIcon");
  RegisterComponent<ShopLineupItemIcon>("ShopLineupItemIcon");
  RegisterComponent<ScaleToFit>("ScaleToFit");
  RegisterComponent<SkillIcon>("SkillIcon");
  RegisterComponent<SkinIcon>("SkinIcon");
  RegisterComponent<InfoSkinIcon>("InfoSkinIcon");
  RegisterComponent<ChoiceSkinIcon>("ChoiceSkinIcon");
}

}
