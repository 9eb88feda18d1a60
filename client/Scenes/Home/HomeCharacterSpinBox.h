#pragma once

// The carousel of the home characters. Its pages are empty frames: whoever shows the figure only hears which
// index is asked for and which is selected.

#include "client/Common/SpinBox/SpinBox.h"

namespace Vorn {

// The two events that the carousel and its receiver both raise. They do nothing until they are set.
class PageEvents {
public:
  using Event = std::function<void(int32_t index)>;

  void SetRequestContentEvent(Event event) { requestEvent_ = std::move(event); }
  void SetSelectContentEvent(Event event) { selectEvent_ = std::move(event); }

protected:
  Event requestEvent_ = [](int32_t) {}, selectEvent_ = [](int32_t) {};
};

class HomeCharacterSpinBoxReceiver : public engine::Component,
                                     public ISpinBoxEventReceiver,
                                     public PageEvents {
public:
  // Hidden; the pages are copies of it.
  engine::Handle<engine::Object> page;
  FIELDS(page)

  int32_t currentIndex = 0;

  engine::Object* RequestContent(int32_t index) override {
    engine::Object& copy = page->Copy();
    copy.SetActive(true);
    requestEvent_(index);
    return &copy;
  }
  void BackContent(engine::Object* content) override {
    if (content) content->Destroy();
  }
  void SelectContent(int32_t index) override {
    currentIndex = index;
    selectEvent_(index);
  }
};

class HomeCharacterSpinBox : public engine::Component, public PageEvents {
public:
  engine::Handle<SpinBox> spinBox;
  engine::Handle<HomeCharacterSpinBoxReceiver> receiver;
  FIELDS(spinBox, receiver)

  void Initialize() {
    receiver->SetRequestContentEvent(
        engine::Bound(*this, [this](int32_t index) { OnRequestContent(index); }));
    receiver->SetSelectContentEvent(engine::Bound(*this, [this](int32_t index) { OnSelectContent(index); }));
  }
  void Setup(int32_t contentCount) { spinBox->Setup(contentCount, *receiver, 0); }
  void OnRequestContent(int32_t index) { requestEvent_(index); }
  void OnSelectContent(int32_t index) { selectEvent_(index); }
};

}
