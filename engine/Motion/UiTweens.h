#pragma once

// Movements of what lies on canvases.

#include "engine/Motion/Tweens.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace engine {

Tween FadeTo(Graphic& graphic, float alpha, float seconds);
Tween FadeTo(CanvasGroup& group, float alpha, float seconds);
Tween ColourTo(Graphic& graphic, Colour colour, float seconds);
Tween FillTo(Image& image, float fill, float seconds);
// Shows the text piece by piece, from nothing to all; see Tweens.h.
Tween TypeText(Label& label, std::string text, float seconds);

}
