#include "engine/Ui/Label.h"

#include <cmath>

#include <glm/geometric.hpp>

#include "base/Log.h"
#include "engine/Core/Loop.h"
#include "engine/Files/Theme.h"

namespace engine {

TextRole TextRole::Named(std::string_view role) {
  TextRole found;
  FieldContext context;
  context.theme = Theme::Find;
  try {
    FieldText<TextRole>::Read(found, role, context);
  } catch (const std::exception& error) {
    base::Log::Mistake(error.what());
  }
  return found;
}

void FieldText<TextRole>::Read(TextRole& value, std::string_view text, const FieldContext& context) {
  const std::string* role = context.theme(text);
  if (!role) throw std::invalid_argument("no such text style: " + std::string(text));
  std::array<float, 2> numbers{};
  ReadNumbers(*role, numbers);
  value = {numbers[0], int(numbers[1])};
}

void Label::SetText(base::Text value) {
  if (text == value) return;
  text = std::move(value);
  Changed();
}

// With coloured parts the letters carry their colours; else the whole text is tinted, which costs nothing
// when it fades.
bool Label::IsColoured() const { return markup && text.find("<color") != text.npos; }

TextStyle Label::Style() const {
  return {.size = size > 0 ? size : style.size,
          .weight = weight > 0 ? weight : style.weight,
          .colour = IsColoured() ? colour : Colour{},
          .lineHeight = lineHeight,
          .outline = outline,
          .markup = markup,
          .anchor = align};
}

const TextLayout& Label::Layout() const {
  Made now{text, Style(), Owner().Size(), leastSize};
  if (now == made_) return layout_;
  // A frame that was made to fit its text may be a hair narrower.
  constexpr float Tolerance = 0.5f;
  TextStyle tried = now.style;
  auto compose = [&](float letters) {
    tried.size = letters;
    layout_ = TextLayout(text, tried);
    if (letters == now.style.size) ownWidth_ = layout_.Size().x;
    if (wraps && layout_.Size().x > now.frame.x + Tolerance) layout_ = TextLayout(text, tried, now.frame.x);
    Vec2 free = now.frame + Tolerance - layout_.Size();
    return free.x >= 0 && free.y >= 0;
  };
  fontSize_ = now.style.size;
  if (!compose(fontSize_) && leastSize > 0 && leastSize < fontSize_) {
    // The largest whole size that fits.
    int fits = int(leastSize), tooLarge = int(std::ceil(fontSize_));
    while (tooLarge - fits > 1)
      (compose(float((fits + tooLarge) / 2)) ? fits : tooLarge) = (fits + tooLarge) / 2;
    fontSize_ = float(fits);
    compose(fontSize_);
  }
  made_ = std::move(now);
  return layout_;
}

float Label::FontSize() const {
  Layout();
  return fontSize_;
}

LayoutWish Label::Wish(int axis) const {
  const TextLayout& layout = Layout();
  return {.preferred = axis ? layout.Size().y : ownWidth_};
}

void Label::Fill(Mesh& mesh, const Painter&) {
  if (text.empty()) return;
  page_ = Layout().Fill(mesh, Owner().LocalRect(), sharpness_);
}

// Letters are made for the size at which they are seen. While that changes from frame to frame, as in a
// dialog that opens, the ones at hand are stretched; they are made anew when it stands.
void Label::Paint(Painter& painter) {
  float now = painter.pixelsPerWorldUnit * glm::length(Vec3(Owner().LocalToWorld()[0]));
  auto isAlike = [](float a, float b) { return std::abs(a - b) <= 0.002f * b; };
  if (now > 0 && !isAlike(now, sharpness_)) {
    bool isMoving = askedAt_ + 1 == Loop::FrameNumber() && !isAlike(now, asked_);
    bool isCoarse = now > sharpness_ * 1.5f;
    if (isMoving && !isCoarse) {
      painter.AskAgain();
    } else {
      sharpness_ = now;
      isStale = true;
    }
  }
  asked_ = now;
  askedAt_ = Loop::FrameNumber();
  DrawItem item = Prepare(painter);
  if (painter.isOff) {
    item.colour = Theme::Colour("off").WithAlpha(item.colour.a);
  } else if (outline > 0) {
    item.outline = outlineColour;
  }
  painter.Add(std::move(item));
}

std::string Literal(std::string_view text) {
  std::string literal;
  for (char letter : text) literal += letter == '<' ? "<lt>" : std::string(1, letter);
  return literal;
}

}
