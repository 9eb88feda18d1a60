#pragma once

// The frame, thirty times a second, always in this order:
//
//   Input      taps and keys reach their handlers
//   Jobs       queued work for the main thread, messages pushed by the server
//   (a waiting scene takes over; new components start)
//   Frame      OnFrame of every component
//   (routines take a step)
//   Tweens, Animators
//   (what came since starts)
//   Late       OnLate of every component
//   Layout
//   (routines that wait for the frame's end; what was destroyed goes)
//   Draw
//
// The systems above hang themselves into their phase. A frame that comes late never runs twice: time makes a
// larger step instead.

#include <functional>
#include <string_view>

#include "base/Enum.h"
#include "engine/Core/Object.h"

namespace engine {

ENUM(Phase, Input, Jobs, Frame, Tweens, Animators, Late, Layout, Draw)

class Loop {
public:
  static constexpr double FrameSeconds = 1.0 / 30;

  // Systems of one phase run in the order in which they came.
  static void On(Phase phase, std::function<void()> system);
  // One whole frame; `seconds` of game time have passed since the last one.
  static void RunFrame(double seconds = FrameSeconds);
  static bool ShouldDraw();
  // The next frames skip their Draw phase unless asked.
  static void SetDrawing(bool drawing);

  // Seconds since the game began, not counting what SetTimeScale holds back, and the last frame's step.
  static double Time();
  static float Delta();
  static double RealTime();
  static float RealDelta();
  static void SetTimeScale(float scale);
  static uint64_t FrameNumber();

  // Runs `work`; an exception is logged with what was being done and ends only that.
  static void Guard(std::string_view doing, const std::function<void()>& work);

  // Searches of all scenes, hidden objects left out.
  static Object* Find(std::string_view name);
  static std::vector<Object*> FindByTag(std::string_view tag);
  template <class T> static std::vector<T*> FindAll(bool withHidden = false) {
    std::vector<T*> found;
    for (Object* root : Roots()) {
      for (T* one : root->GetAllBelow<T>(withHidden)) found.push_back(one);
    }
    return found;
  }
  template <class T> static T* FindFirst() {
    auto found = FindAll<T>();
    return found.empty() ? nullptr : found.front();
  }
  // The invisible parents of the present scene's objects and of the lasting ones.
  static std::vector<Object*> Roots();

  // Ends everything: all objects, routines and systems. For tests and the end of the program.
  static void Reset();

private:
  friend class Object;
  friend class Component;
  friend class Scenes;

  static void Register(Component& component);
  static void Unregister(Component& component);
  static void TearDownLater(Component& component);
  static void TearDownLater(Object& object);
  static void StartNew();
  static void TearDownDead();
  static Object& SceneRoot();
  static Object& LastingRoot();
};

}
