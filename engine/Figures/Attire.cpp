/*
 * Looks up the parents for a figure, lends it piece if its look has a back and large otherwise,
 * and takes that same look off again when disabled.
 */
#include "engine/Figures/Attire.h"

namespace engine {

void Attire::OnStarted() {
  for (Object* above = Owner().Parent(); above && !wearer_.Lives(); above = above->Parent()) {
    wearer_ = above->Get<Figure>();
  }
  PutOn();
}

void Attire::PutOn() {
  if (!wearer_.Lives() || !wearer_->GetLook()) return;
  worn_ = wearer_->GetLook()->HasBack() ? piece : large;
  if (worn_) wearer_->Wear(worn_);
}

void Attire::OnDisabled() {
  if (worn_ && wearer_.Lives()) wearer_->TakeOff(worn_);
  worn_ = nullptr;
}

}
