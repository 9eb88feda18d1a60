// strip: looks at movements as a row of moments in one picture.
//
//   strip effect hit.blade hit.png              eight moments of an effect, on what it is made for
//   strip effect hit.blade hit.png .05 .1 .2    these moments
//   strip clip ren Attack_01 ren.png            nine moments of a figure
//   strip clip ren Attack_01 ren.png back       from behind; "home" shows it as the home screen does
//
// The states of a figure are those of content/controllers/piece.txt, and of home.txt for "home".

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iostream>

#include "base/ParseNumber.h"
#include "engine/Core/Loop.h"
#include "engine/Effects/Effect.h"
#include "engine/Figures/Figure.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/Image.h"
#include "engine/View/Stage.h"
#include "tools/art/Cutout.h"
#include "tools/look/Content.h"
#include "tools/pack/Pages.h"
#include "tools/strip/GallerySource.h"

using namespace engine;

namespace {

constexpr double Step = 1.0 / 60;
constexpr int Gap = 8;

// Moments lie closer at first, where most happens.
std::vector<float> Moments(float seconds, bool loops) {
  std::vector<float> moments;
  for (int i = 0; i < 8; ++i) {
    float share = float(i) / 7;
    // A loop is cut into eight equal parts and shown at the middle of each: 2 s give 0.125, 0.375
    // and so on to 1.875. Otherwise 1 s gives 0.05, 0.135 and so on to 0.93, which leaves out the
    // bare start and end.
    moments.push_back(seconds * (loops ? (float(i) + 0.5f) / 8 : 0.05f + 0.88f * std::pow(share, 1.2f)));
  }
  return moments;
}

// Needs at least one frame, and all of them as large as the first. Eight frames of 400 by 440 make
// a sheet of 3272 by 456, with frame i starting at column 8 + i * 408.
void Write(const std::vector<Pixels>& frames, const std::string& path) {
  int width = frames[0].width, height = frames[0].height;
  Pixels sheet = Pixels::Plain((width + Gap) * int(frames.size()) + Gap, height + 2 * Gap, 0x2A2263FF);
  for (std::size_t i = 0; i < frames.size(); ++i) {
    for (int y = 0; y < height; ++y) {
      auto from = frames[i].data.begin() + std::ptrdiff_t(y) * width * 4;
      std::size_t column = Gap + i * std::size_t(width + Gap);
      std::copy_n(from, width * 4,
                  sheet.data.begin() +
                      ((y + Gap) * std::ptrdiff_t(sheet.width) + std::ptrdiff_t(column)) * 4);
    }
  }
  auto png = sheet.ToPng();
  std::ofstream file(path, std::ios::binary);
  file.write(reinterpret_cast<const char*>(png.data()), std::ptrdiff_t(png.size()));
  // A file that didn't open leaves the stream failed as well, so this one check after the flush
  // covers opening and writing.
  if (!file.flush()) throw std::runtime_error(path + " can't be written");
}

Bundle& Gallery() {
  // Made at the first call and never deleted, so it outlives whatever still holds its sprites when
  // the program ends.
  static auto* bundle = new Bundle(std::make_shared<GallerySource>());
  return *bundle;
}

Image& AddImage(Object& parent, std::string_view sprite, float height) {
  auto& image = Object::Create(sprite, &parent).Add<Image>();
  image.SetSprite(Gallery().FindSprite(sprite));
  // Keeps the proportions: a sprite of 300 by 600 at height 220 becomes 110 by 220. Without a
  // sprite the size stays as it was.
  if (auto& found = image.GetSprite()) image.Owner().SetSize(found->Size() * (height / found->Size().y));
  return image;
}

// What the game would say and show.
void Fill(Effect& effect) {
  constexpr std::pair<std::string_view, std::string_view> Words[] = {
      {"damage", "1,284"},   {"name", "レン"},       {"title", "止まれの守り手"}, {"player", "ミナト隊長"},
      {"wave", "2"},         {"waves", "/5"},        {"end", "-全ての敵を殲滅-"}, {"boss", "信号ガ、接近"},
      {"level", "Lv.60→61"}, {"signal", "特別信号"}, {"progress", "受信中"},      {"powder", ""}};
  // Each effect gets the whole list, whatever its recipe shows, so a new word needs an entry here
  // and no case of its own.
  for (auto& [word, text] : Words) effect.SetWord(word, std::string(text));
  auto& bundle = Gallery();
  effect.SetPicture("figure", bundle.FindSprite("fighters/ren"));
  effect.SetPicture("boss", bundle.FindSprite("beasts/moth"));
  effect.SetPicture("eyes", bundle.FindSprite("cutins/ren-eyes"));
  for (int i = 0; i < 10; ++i) {
    effect.SetPicture("card" + std::to_string(i), bundle.FindSprite(i % 2 ? "cards/ren" : "cards/mio"));
  }
}

// Moments should rise, since time only runs forward: one that lies before the last shows the same
// frame again. An empty list stands for those that fit the recipe.
std::vector<Pixels> PlayEffect(const std::string& name, std::vector<float> moments) {
  auto book = EffectBook::Of(Bundle::BuiltIn());
  const EffectRecipe* recipe = book ? book->Find(name) : nullptr;
  if (!recipe) throw std::runtime_error("there is no effect " + name);
  bool isScreen = recipe->place == EffectRecipe::Place::screen;
  Window window(isScreen ? WindowOptions{.width = 270, .height = 480, .headless = true}
                         : WindowOptions{.width = 400, .height = 440, .headless = true});
  Stage::Open(window);
  auto& canvas = Object::Create("Canvas").Add<Canvas>();
  if (!isScreen) canvas.scaling = CanvasScale::Pixels;
  Object& ground = Object::Create("Ground", &canvas.Owner());
  ground.Add<Image>().SetColour(isScreen ? Colour::FromHex(0x6B4FC8) : Colour::FromHex(0xD8CCF4));
  ground.SetSize({4000, 4000});
  Object* actor = &canvas.Owner();
  // An effect for the whole screen hangs on the canvas itself; the others get something to play
  // on, a plate, a beast or a piece, and become its child.
  if (!isScreen) {
    bool isUi = recipe->place == EffectRecipe::Place::ui;
    bool isFoe = recipe->place == EffectRecipe::Place::foe;
    actor = &AddImage(canvas.Owner(),
                      isUi    ? "plate-main"
                      : isFoe ? "beasts/vendor"
                              : "pieces/ren",
                      220)
                 .Owner();
  }
  Object& object = Object::Create("Effect", actor);
  auto& effect = object.Add<Effect>();
  effect.shaken = canvas.Owner();
  Fill(effect);
  effect.Play(name);
  if (moments.empty()) moments = Moments(recipe->seconds, recipe->loops);
  std::vector<Pixels> frames;
  for (float moment : moments) {
    // Half a step of slack stops at the nearest frame: 0.04 s is shot after two steps, at 0.033,
    // not after three, at 0.05. An effect that ends early must stop the loop too, or a later
    // moment might never be reached.
    while (effect.Time() + Step / 2 < double(moment) && !effect.IsOver()) {
      Loop::RunFrame(Step);
      effect.Release();
    }
    Stage::Arrange();
    frames.push_back(Stage::Shoot());
  }
  std::cout << name << ": " << Stage::Calls() << " calls\n";
  Loop::Reset();
  return frames;
}

// A figure as the game's bundles hold it.
std::shared_ptr<Bundle> Cut(const std::string& name) {
  auto files = std::make_shared<MemorySource>();
  auto add = [&](const std::string& folder, const art::Cutout& cutout) {
    files->Put(folder + "/figure.txt", cutout.Text());
    std::vector<pack::SpritePicture> sprites;
    for (auto* list : {&cutout.parts, &cutout.swaps}) {
      for (auto& piece : *list) {
        // A piece without a picture gets no sprite, so the pages hold only what can be drawn.
        if (!piece.picture.IsEmpty()) sprites.push_back({folder + "/" + piece.name, piece.picture});
      }
    }
    for (auto& file : pack::MakePages(folder + "/parts", std::move(sprites)))
      files->Put(file.path, file.content);
  };
  art::Gallery gallery;
  // A name that is no fighter's is read as a beast, which gets the folder front alone: neither
  // home nor a back of its own.
  if (auto* look = gallery.Fighters().Find(name)) {
    add("home", art::CutFighter(*look, {}, 0.5));
    add("front", art::CutFighter(*look, {.isPiece = true}, 0.3));
    add("back", art::CutFighter(*look, {.isBack = true, .isPiece = true}, 0.3));
    add("front-right", art::CutFighter(*look, {.isPiece = true, .isMirrored = true}, 0.3));
    add("back-right", art::CutFighter(*look, {.isBack = true, .isPiece = true, .isMirrored = true}, 0.3));
  } else {
    art::Brush brush;
    add("front", art::CutBeast(gallery.ReadBeast(brush, name), 0.4));
  }
  return std::make_shared<Bundle>(files);
}

std::vector<Pixels> PlayClip(const std::string& who, const std::string& state, const std::string& side) {
  Window window({.width = 420, .height = 400, .headless = true});
  Stage::Open(window);
  auto bundle = Cut(who);
  auto& canvas = Object::Create("Canvas").Add<Canvas>();
  canvas.scaling = CanvasScale::Pixels;
  Object& ground = Object::Create("Ground", &canvas.Owner());
  ground.Add<Image>().SetColour(Colour::FromHex(0x8A74DC));
  ground.SetSize({4000, 4000});
  Object& object = Object::Create(who, &canvas.Owner());
  object.SetLocalPosition({0, -140, 0});
  // front turns the figure to -135 degrees, front-right to 135, back to -45 and back-right to 45.
  // Any other word, home included, stands as front does.
  bool isAway = side.starts_with("back"), isRight = side.ends_with("right");
  object.SetLocalAngles({0, isAway ? (isRight ? 45 : -45) : (isRight ? 135 : -135), 0});
  auto& animator = object.Add<Animator>();
  auto& figure = object.Add<Figure>();
  figure.SetLook(FigureLook::Load(*bundle, side == "home" ? "home" : "front"));
  if (!figure.GetLook()) throw std::runtime_error("there is no figure " + who);
  figure.scale = side == "home" ? 0.3f : 0.19f;
  animator.controller =
      Controller::Load(Bundle::BuiltIn(), side == "home" ? "controllers/home" : "controllers/piece");
  // What hangs swings in first.
  for (int i = 0; i < 30; ++i) Loop::RunFrame(Step);
  animator.Play(state);
  if (!animator.IsIn(state)) throw std::runtime_error("there is no state " + state);
  // A frame of no length takes up the new state without moving time on, so the first picture shows
  // the start of the clip.
  Loop::RunFrame(0);
  auto* clip = animator.Current().clip;
  if (!clip) throw std::runtime_error("there is no clip " + state);
  std::vector<Pixels> frames;
  for (int i = 0; i < 9; ++i) {
    // Nine moments with both ends among them: a clip of 1.2 s is shot at 0, 0.15, 0.3 and so on to
    // 1.2.
    float moment = clip->seconds * float(i) / 8;
    // The animator's time is a share of the clip, hence the product with its seconds. Once the
    // controller moves on to another clip no more frames run, and the shots that are left repeat
    // the last picture.
    while (animator.Current().clip == clip && animator.Current().time * clip->seconds + Step / 2 < moment) {
      Loop::RunFrame(Step);
    }
    frames.push_back(Stage::Shoot());
  }
  std::cout << who << ", " << state << ": " << Stage::Calls() << " calls\n";
  Loop::Reset();
  return frames;
}

}

int main(int count, char** arguments) {
  // With too few arguments the word stays empty and ends in the usage below. An effect needs a
  // name and a file, a clip one word more, for its state.
  std::string what = count > 3 ? arguments[1] : "";
  if (what != "effect" && (what != "clip" || count < 5)) {
    std::cerr << "usage: strip effect NAME FILE.png [SECONDS…] | strip clip WHO STATE FILE.png [SIDE]\n";
    return 2;
  }
  try {
    // Has to come first: PlayEffect takes its book of effects from the built-in bundle, and
    // PlayClip its controllers.
    Bundle::SetBuiltIn(look::OpenContent());
    if (what == "clip") {
      Write(PlayClip(arguments[2], arguments[3], count > 5 ? arguments[5] : "front"), arguments[4]);
      return 0;
    }
    std::vector<float> moments;
    for (int i = 4; i < count; ++i) moments.push_back(base::RequireNumber<float>(arguments[i]));
    // The frames are all made before Write opens the file, so an effect that can't be played
    // leaves an older picture as it was.
    Write(PlayEffect(arguments[2], moments), arguments[3]);
  } catch (const std::exception& error) {
    std::cerr << "strip: " << error.what() << '\n';
    return 1;
  }
}
