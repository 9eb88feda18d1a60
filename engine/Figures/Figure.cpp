/*
 * Turns clips into a flat character on the screen. Show notes the clip and its time, OnLate makes
 * a pose of them, lets the springs follow and places the marks, and Paint picks the side for the
 * camera and hands over the meshes. Two flags link these steps: a cleared isOrdered_ has the list
 * of parts put together anew, a set isStale_ has the meshes rebuilt. Paint asks for the second one
 * first, so a new order shows only once both are changed.
 */
#include "engine/Figures/Figure.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/Core/Loop.h"
#include "engine/View/Camera.h"
#include "engine/View/Painter.h"
#include "engine/View/Upright.h"

namespace engine {

namespace {

constexpr Colour ShadowInk = Colour::FromHex(0x17122B);
// Seconds in which a new clip's pose is reached, and in which a stance changes.
constexpr float Glide = 0.08f, StanceGlide = 0.2f;
// A spring that swings 2.2 times a second and dies away within two swings.
constexpr float Stiffness = 190, Damping = 9, SpringStep = 1.0f / 240;
// From the joint to where the air pushes.
constexpr float TipLength = 150;
// Objects that the game moves itself.
constexpr std::string_view Lift = "Position_Offset", Reference = "Character1_Reference";

// A bone's corner of the picture, with the sizes of all bones above it.
struct Affine {
  Vec2 x{1, 0}, y{0, 1}, origin{0, 0};
  Vec2 At(Vec2 point) const { return origin + x * point.x + y * point.y; }
};

// One pass is enough because ReadFigureView finds parents only among the bones already read, so
// they stand before their children. The axes hand sizes on: a root at 90 degrees with size (2, 1)
// gets x = (0, 2) and y = (-1, 0), and its point (10, 0) lands 20 along y from the joint.
std::vector<Affine> Stand(const FigureView& view, const Pose& pose) {
  std::vector<Affine> places(view.bones.size());
  for (std::size_t i = 0; i < places.size(); ++i) {
    auto& bone = view.bones[i];
    const Joint& joint = pose.joints[i];
    Affine parent = bone.parent < 0 ? Affine{} : places[std::size_t(bone.parent)];
    float turn = glm::radians(joint.angle), sine = std::sin(turn), cosine = std::cos(turn);
    auto direction = [&](Vec2 way) { return parent.x * way.x + parent.y * way.y; };
    places[i] = {direction(Vec2(cosine, sine) * joint.size.x), direction(Vec2(-sine, cosine) * joint.size.y),
                 parent.At(bone.joint + joint.shift)};
  }
  return places;
}

bool IsOn(const FigureView& view, const FigureView::Part& part, std::string_view side) {
  auto& bone = view.bones[part.bone].name;
  return bone.ends_with(side) &&
         (bone.starts_with("arm") || bone.starts_with("fore") || bone.starts_with("hand"));
}

}

void Figure::SetLook(std::shared_ptr<FigureLook> value) {
  look = std::move(value);
  Dress();
  Object::NoteChange();
}

void Figure::SetFace(std::string face) {
  face_ = std::move(face);
  isOrdered_ = false, isStale_ = true;
  Object::NoteChange();
}

void Figure::Wear(std::shared_ptr<FigureLook> attire) {
  attires_.push_back(std::move(attire));
  isOrdered_ = false, isStale_ = true;
  Object::NoteChange();
}

void Figure::TakeOff(const std::shared_ptr<FigureLook>& attire) {
  if (auto worn = std::ranges::find(attires_, attire); worn != attires_.end()) attires_.erase(worn);
  isOrdered_ = false, isStale_ = true;
  Object::NoteChange();
}

// A look can be written past SetLook, so Dress compares it with worn_. Scale and shadow size are
// worked into the meshes' corners, which therefore have to be rebuilt.
void Figure::OnFieldsWritten() {
  Dress();
  isStale_ = true;
  Object::NoteChange();
}

// Does nothing while the look is the same. Otherwise it drops what counts by the old look's bones;
// with clip_ empty, the next Show takes its pose at once instead of gliding from another figure's
// joints.
void Figure::Dress() {
  if (worn_ == look) return;
  worn_ = look;
  movement_.reset();
  clip_ = nullptr;
  springs_.clear(), marks_.clear(), parts_.clear();
  isOrdered_ = false;
  if (!look) return;
  stances_ = Stances::Of(Bundle::BuiltIn());
  auto& view = View();
  for (Animator* animator : Owner().GetAllBelow<Animator>(true)) animator->kind = view.clips;
  now_ = {std::vector<Joint>(view.bones.size())};
  shown_ = now_;
  if (stances_) {
    for (auto& trail : stances_->trails) {
      if (int bone = view.FindBone(trail.bone); bone >= 0) springs_.push_back({bone, &trail});
    }
  }
  // A template may have put something on a mark already.
  auto find = [&](std::string_view name, Object& parent) -> Object& {
    Object* found = Owner().FindBelow(name);
    return found ? *found : Object::Create(name, &parent);
  };
  lift_ = find(Lift, Owner());
  reference_ = find(Reference, *lift_);
  for (std::size_t i = 0; i < view.marks.size(); ++i) {
    auto& name = view.marks[i].name;
    // The game moves these two itself, while PlaceMarks sets the place of whatever is in marks_.
    if (name != Lift && name != Reference) marks_.emplace_back(i, find(name, *reference_));
  }
}

Object* Figure::Mark(std::string_view name) const {
  if (lift_.Lives() && name == Lift) return lift_.Get();
  return lift_.Lives() ? lift_->FindBelow(name) : nullptr;
}

const std::vector<Stances::Angle>* Figure::StanceOf(const Clip& clip) const {
  if (!stances_) return nullptr;
  // An archer never puts the bow away.
  bool isRelaxed = clip.rests && View().clips != "bow";
  auto stance = stances_->stances.find(isRelaxed ? std::string_view("home") : std::string_view(View().clips));
  return stance == stances_->stances.end() ? nullptr : &stance->second;
}

// For the clip already playing it just moves the time on. A different clip, or the same one begun
// anew, glides from the pose reached so far, even if that was halfway through another glide.
void Figure::Show(const Clip& clip, float seconds, bool isNew) {
  if (!look) return;
  if (&clip != clip_ || isNew) {
    auto* stance = StanceOf(clip);
    bool isFirst = !clip_;
    from_ = now_;
    glide_ = isFirst || clip.cuts ? 0 : stance == stance_ ? Glide : StanceGlide;
    gliding_ = 0;
    if (clip.cuts) {
      // Without the old tip, Follow sees no speed; otherwise the jump of a cut would throw the
      // hanging parts about.
      for (Spring& spring : springs_) spring.tip.reset();
    }
    clip_ = &clip, stance_ = stance;
    movement_.emplace(clip, View(), stance);
  }
  seconds_ = seconds;
}

void Figure::OnLate() {
  if (!look || !movement_) return;
  float delta = Loop::Delta();
  // Freezes pose, glide, springs and marks together, while Show goes on noting the time. Hold(0.1)
  // at 0.04 a frame leaves 0.06, 0.02 and -0.02: three frames stand still, then the figure goes on
  // where the clip has got to.
  if (held_ > 0) {
    held_ -= delta;
    return;
  }
  gliding_ += delta;
  Pose goal = movement_->At(seconds_);
  now_ = glide_ > 0 ? Pose::Between(from_, goal, gliding_ / glide_) : goal;
  // now_ stays unsettled, since the next glide starts from it; settling and springs change the
  // copy.
  shown_ = now_;
  shown_.Settle(View());
  Follow(delta);

  Words words;
  constexpr std::pair<std::string_view, std::string Words::*> Rows[] = {{"look", &Words::look},
                                                                        {"gaze", &Words::gaze},
                                                                        {"picture", &Words::picture},
                                                                        {"order", &Words::order},
                                                                        {"far", &Words::far}};
  for (auto& [name, word] : Rows) {
    if (auto* row = clip_->Find(name)) words.*word = row->WordAt(seconds_);
  }
  if (words != words_) words_ = std::move(words), isOrdered_ = false;
  PlaceMarks();
  isStale_ = true;
  Object::NoteChange();
}

// Springs are handled in turn, each on the pose that those before it have already changed. A step
// of no time is left out because the speed is divided by it.
void Figure::Follow(float seconds) {
  if (seconds <= 0) return;
  for (Spring& spring : springs_) {
    Joint& joint = shown_.joints[std::size_t(spring.bone)];
    // The joint's own angle is taken out before the bone is located, so that the spring's swing
    // does not drive itself.
    float rest = std::exchange(joint.angle, 0.0f);
    auto place = shown_.Locate(View(), spring.bone);
    Vec2 direction = place.At(spring.trail->direction) - place.joint,
         tip = place.joint + direction * TipLength;
    float push = 0;
    if (spring.tip) {
      Vec2 speed = (tip - *spring.tip) / seconds;
      // Only speed across the bone counts. With direction (0, 1) and gain 0.1, a tip moving at
      // (100, 0) is pushed by 10 degrees, one moving at (0, 100) by none.
      push = spring.trail->gain * (direction.y * speed.x - direction.x * speed.y);
    }
    spring.tip = tip;
    float goal = rest + std::clamp(push, -spring.trail->most, spring.trail->most);
    // Long steps would make the spring swing ever wider. A frame of 0.01 seconds makes 3 steps; a
    // whole second is cut to 64 steps of 1/240, about 0.27 seconds, and the rest is dropped.
    int steps = std::clamp(int(std::ceil(seconds / SpringStep)), 1, 64);
    float step = std::min(seconds / float(steps), SpringStep);
    for (int i = 0; i < steps; ++i) {
      spring.speed += ((goal - spring.angle) * Stiffness - spring.speed * Damping) * step;
      spring.angle += spring.speed * step;
    }
    joint.angle = spring.angle;
  }
}

// Starts from the view's own order and changes it in steps that cannot trade places. A picture
// that stands in carries a longer name, such as weapon.drawn, so the search for the plain weapon
// comes before the exchange. Attire comes last, as it replaces by name what is shown by then.
void Figure::Order() {
  isOrdered_ = true;
  auto& view = View();
  parts_.clear();
  for (auto& part : view.parts) parts_.push_back(&part);
  bool isBack = side_ == FigureSide::Back || side_ == FigureSide::BackRight;
  auto isFar = [&](const FigureView::Part* part) { return IsOn(view, *part, "far"); };
  auto isNear = [&](const FigureView::Part* part) { return IsOn(view, *part, "near"); };
  if (words_.far == "cross") {
    // The second hand on the grip: the far arm lies next to the near one, towards the body.
    std::vector<const FigureView::Part*> arm;
    std::ranges::copy_if(parts_, std::back_inserter(arm), isFar);
    std::erase_if(parts_, isFar);
    // Later parts are drawn over earlier ones. From the front the far arm goes in before the first
    // near part, from behind after the last.
    auto place = isBack ? std::find_if(parts_.rbegin(), parts_.rend(), isNear).base()
                        : std::ranges::find_if(parts_, isNear);
    parts_.insert(place, arm.begin(), arm.end());
  }
  if (words_.order == "behind" && !isBack) {
    auto weapon = std::ranges::find(parts_, "weapon", &FigureView::Part::name);
    if (weapon != parts_.end()) std::rotate(parts_.begin(), weapon, weapon + 1);
  }
  // Pictures that stand in for others.
  auto swap = [&](std::string_view name, const std::string& word) {
    auto other = view.swaps.find(std::string(name) + "." + word);
    auto part = std::ranges::find(parts_, name, &FigureView::Part::name);
    if (other == view.swaps.end() || part == parts_.end()) return false;
    *part = &other->second;
    return true;
  };
  if (words_.far == "cross") swap("hand_far", "fist");
  if (words_.picture == "drawn") swap("weapon", "drawn"), swap("hand_near", "fist");
  std::string face = !face_.empty() ? face_ : words_.look.empty() ? "plain" : words_.look;
  // With the face joy and the gaze left this tries head.joy.left, then head.joy. If the look has
  // neither, the usual head stays.
  swap("head", face + "." + words_.gaze) || swap("head", face);

  borrowed_.clear();
  for (auto& attire : attires_) AddParts(attire->View(side_));
}

void Figure::AddParts(const FigureView& attire) {
  auto& view = View();
  auto isOwn = [&](const std::string& name) {
    return std::ranges::count(view.parts, name, &FigureView::Part::name) > 0;
  };
  auto replace = [&](const FigureView::Part& part) {
    auto shown = std::ranges::find(parts_, part.name, &FigureView::Part::name);
    auto* other = shown == parts_.end() ? nullptr : Borrow(attire, part);
    if (other) *shown = other;
  };
  for (auto& [name, part] : attire.swaps) replace(part);
  for (auto& part : attire.parts) {
    if (isOwn(part.name)) {
      replace(part);
    } else if (auto* added = Borrow(attire, part)) {
      auto isCovered = [&](const FigureView::Part* own) {
        return view.Hangs(int(own->bone), int(added->bone));
      };
      // Finds the place after the last part that hangs from the added one's bone: with body, head,
      // hair and arm in this order, a cap on the head's bone goes between hair and arm. If nothing
      // hangs there, base() gives the start of the list.
      auto over = std::find_if(parts_.rbegin(), parts_.rend(), isCovered).base();
      parts_.insert(part.name == "behind" ? parts_.begin() : over, added);
    }
  }
}

// Two looks may number their bones differently, so the name decides. parts_ keeps pointers to
// these copies, and a list leaves its entries where they are as it grows.
const FigureView::Part* Figure::Borrow(const FigureView& attire, const FigureView::Part& part) {
  int bone = View().FindBone(attire.bones[part.bone].name);
  if (bone < 0) return nullptr;
  borrowed_.push_back(part);
  borrowed_.back().bone = std::size_t(bone);
  return &borrowed_.back();
}

// Squash is in percent and narrows by the factor by which it heightens, which keeps the area. With
// squash 25 and scale 1, (100, -200) becomes (80, 250), or (-80, 250) on a right side.
Vec2 Figure::OnPicture(Vec2 place) const {
  float squash = 1 + shown_.squash / 100;
  bool isMirrored = side_ == FigureSide::FrontRight || side_ == FigureSide::BackRight;
  return scale * Vec2((isMirrored ? -place.x : place.x) / squash, -place.y * squash);
}

void Figure::PlaceMarks() {
  if (!reference_.Lives()) return;
  // In the plane of whoever looks, where the parts are drawn.
  Mat4 upright = Upright(Owner(), eye_.Lives() ? eye_.Get() : nullptr);
  Vec3 lifted = reference_->Position() - Owner().Position();
  auto places = Stand(View(), shown_);
  for (auto& [index, object] : marks_) {
    if (!object.Lives()) continue;
    auto& mark = View().marks[index];
    Vec2 place = mark.bone < 0 ? mark.place : places[std::size_t(mark.bone)].At(mark.place);
    object->SetPosition(Vec3(upright * Vec4(OnPicture(place), 0, 1)) + lifted);
  }
}

// Keeps the last side when it looks straight along the picture's edges.
void Figure::Turn(const Object* eye) {
  constexpr float Edge = 0.1f;
  // Seen from the eye, a z above 0 points away and shows the back. Within 0.1 of an edge, about 6
  // degrees, the old side stays, so the figure does not flicker between two.
  Vec3 ahead = glm::inverse(eye ? eye->Rotation() : Quat(1, 0, 0, 0)) * (Owner().Rotation() * Vec3(0, 0, 1));
  bool isBack = side_ == FigureSide::Back || side_ == FigureSide::BackRight;
  bool isRight = side_ == FigureSide::FrontRight || side_ == FigureSide::BackRight;
  if (std::abs(ahead.z) > Edge) isBack = ahead.z > 0;
  if (std::abs(ahead.x) > Edge) isRight = ahead.x > 0;
  auto side = FigureSide(int(isBack) + 2 * int(isRight));
  if (side == side_) return;
  side_ = side;
  isOrdered_ = false, isStale_ = true;
  // The movement was made for the old side's view. Clip, time and glide go on.
  if (clip_) movement_.emplace(*clip_, View(), stance_);
}

void Figure::Build() {
  if (!isOrdered_) Order();
  auto places = Stand(View(), shown_);
  used_ = 0;
  for (auto* part : parts_) {
    auto& sprite = *part->sprite;
    // Only neighbours share a batch, as gathering others would change the drawing order: textures
    // A, A, B, A make three. Batches of earlier builds are used again, and used_ tells how many
    // count now.
    if (!used_ || batches_[used_ - 1]->texture != sprite.texture) {
      if (used_ == batches_.size()) batches_.push_back(std::make_unique<Batch>());
      Batch& batch = *batches_[used_++];
      batch.mesh.Clear();
      batch.texture = sprite.texture;
    }
    Rect uv = sprite.Uv();
    // Beasts are painted from one side only. Their writing is a part of its own, which is never mirrored.
    if (side_ >= FigureSide::FrontRight && part->name == "writing") std::swap(uv.low.x, uv.high.x);
    const Affine& place = places[part->bone];
    // Shares count y upwards, the parts' units downwards. With low (10, 20) and size (40, 60),
    // corner(0, 0) is the lower left at (10, 80).
    auto corner = [&](float x, float y) {
      Vec2 share{x, y};
      Vec2 at = part->place.low + part->place.Size() * Vec2(x, 1 - y);
      return Vertex{Vec3(OnPicture(place.At(at)), 0), uv.low + uv.Size() * share, {}};
    };
    batches_[used_ - 1]->mesh.AddQuad(corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0));
  }

  shadow_.Clear();
  if (hasShadow) {
    // Smaller the higher the body is, two thirds at 300.
    constexpr Vec2 Radius{260, 52};
    constexpr int Slices = 24;
    // The first bone counts as the body. Upwards is negative here: a shift of -300 gives 1 - 300 /
    // 900, and from -450 on the size stays at half.
    const Joint& body = now_.joints[0];
    float size = shadowSize * std::clamp(1 + body.shift.y / 900, 0.5f, 1.0f);
    auto edge = [&](int slice) {
      float turn = float(slice) * 2 * std::numbers::pi_v<float> / Slices;
      Vec2 place = Vec2(body.shift.x, 0) + Radius * size * Vec2(std::cos(turn), std::sin(turn));
      return Vertex{
          Vec3(scale * Vec2(place.x * (side_ >= FigureSide::FrontRight ? -1.0f : 1.0f), place.y), 0)};
    };
    for (int slice = 0; slice < Slices / 2; ++slice) {
      shadow_.AddQuad(edge(slice), edge(slice + 1), edge(Slices - slice - 1), edge(Slices - slice));
    }
  }
  AddCrescent();
}

void Figure::AddCrescent() {
  crescent_.Clear();
  int weapon = View().FindBone("weapon");
  bool isSwung = View().clips == "blade" || View().clips == "long";
  if (!isSwung || weapon < 0 || !clip_) return;
  auto when = [&](std::string_view word, float otherwise) {
    auto event = std::ranges::find(clip_->events, word, &Clip::Event::text);
    return event == clip_->events.end() ? otherwise : event->time;
  };
  // The weapon's path over a moment, from the first swing until just after the blow.
  constexpr float Moment = 0.06f, After = 0.05f, Least = 300;
  constexpr int Steps = 16;
  // Without a swish the time is infinite and no crescent appears. With swish at 0.2 and hit at 0.3
  // it shows after 0.2 and up to 0.35.
  float swish = when("swish", INFINITY);
  if (seconds_ <= swish || seconds_ > when("hit", 0) + After) return;
  std::array<Vec2, Steps + 1> outer, inner;
  for (int i = 0; i <= Steps; ++i) {
    float share = float(i) / Steps;
    // Asks the clip for the path instead of gathering past frames, so a low frame rate leaves it
    // just as round. Share 0 is now, share 1 is 0.06 seconds ago, but no earlier than the swish.
    Pose pose = movement_->At(std::max(swish, seconds_ - share * Moment));
    pose.Settle(View());
    auto place = pose.Locate(View(), weapon);
    constexpr float Tip = 590, Width = 300;
    outer[std::size_t(i)] = place.At({0, -Tip});
    // 300 wide at the present end, about 115 halfway, and a point at the oldest. There inner and
    // outer meet, which is why the corners below check for a length of 0.
    inner[std::size_t(i)] = place.At({0, -Tip + Width * (1 - std::pow(share, 0.7f))});
  }
  if (glm::length(outer[0] - outer[Steps]) < Least) return;
  // The alignment's colour shows around a white that is nearly warm.
  auto band = [&](Colour colour, float margin) {
    auto corner = [&](Vec2 place, Vec2 away) {
      Vec2 way = place - away;
      float length = glm::length(way);
      return Vertex{Vec3(OnPicture(length > 0 ? place + way * (margin / length) : place), 0), {}, colour};
    };
    for (std::size_t i = 0; i < Steps; ++i) {
      crescent_.AddQuad(corner(inner[i], outer[i]), corner(outer[i], inner[i]),
                        corner(outer[i + 1], inner[i + 1]), corner(inner[i + 1], outer[i + 1]));
    }
  };
  band(View().colour.WithAlpha(0.5f), 17);
  band(Colour::FromHex(0xFFF8E0, 0.95f), 0);
}

// Turn comes before the look at isStale_, because a change of side sets it. eye_ is kept for the
// next PlaceMarks. The shadow's matrix leaves out the lift, so it stays on the ground while body
// and crescent rise.
void Figure::Paint(Painter& painter) {
  if (!look || !clip_) return;
  Object* eye = painter.camera ? &painter.camera->Owner() : nullptr;
  eye_ = eye;
  Turn(eye);
  if (std::exchange(isStale_, false)) Build();
  Mat4 ground = Upright(Owner(), eye);
  Vec3 lifted = reference_.Lives() ? reference_->Position() - Owner().Position() : Vec3(0);
  Mat4 body = glm::translate(Mat4(1), lifted) * ground;
  if (hasShadow)
    painter.Add({.mesh = &shadow_, .matrix = ground, .colour = ShadowInk.WithAlpha(0.45f * colour.a)});
  painter.Add({.mesh = &crescent_, .matrix = body, .colour = colour});
  for (std::size_t i = 0; i < used_; ++i) {
    painter.Add(
        {.mesh = &batches_[i]->mesh, .matrix = body, .texture = batches_[i]->texture, .colour = colour});
  }
}

}
