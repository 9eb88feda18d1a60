#pragma once

// On or off. `changed` is raised on every real change, by a finger or by code. In a group at most one toggle
// is on: turning one on turns the other off first.

#include "engine/Controls/Selectable.h"

namespace engine {

class ToggleGroup;

class Toggle : public Selectable {
public:
  bool IsOn() const { return isOn; }
  void SetOn(bool on);
  // Without the event; the group's others still go off, with theirs.
  void SetSilently(bool on);
  ToggleGroup* Group() const { return group.Get(); }
  void SetGroup(ToggleGroup* value);

  // Shown while the toggle is on, and while it is off.
  Handle<Object> mark, rest;
  // An operation upwards that is told "true" or "false", see Button.
  std::string calls;
  BASE(Selectable)
  FIELDS(isOn, group, mark, rest, calls)

  base::Event<bool> changed;

  void OnClick(const Touch&) override;
  void OnCreated() override;
  void OnFieldsWritten() override;

private:
  friend class ToggleGroup;
  void Change(bool on);
  // Tells of a state that differs from the last one told.
  void Tell();
  void ShowMark();

  bool isOn = false, told_ = false;
  Handle<ToggleGroup> group;
  Handle<ToggleGroup> joined_;
};

class ToggleGroup : public Component {
public:
  // A tap on the one that is on turns it off.
  bool allowsNone = false;
  FIELDS(allowsNone)

  // Null when none is on. Hidden toggles count.
  Toggle* On() const;
  const std::vector<Handle<Toggle>>& Toggles() const { return toggles_; }

private:
  friend class Toggle;
  std::vector<Handle<Toggle>> toggles_;
};

}
