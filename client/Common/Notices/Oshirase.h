#pragma once

// The notices (お知らせ). Their button fetches the list and opens a dialog with a tab for each kind; a row
// opens the notice's full text. A scene with such a button has to prefetch Bundles::Banner and
// Oshirase::Voices.

#include "client/Api/Home/OshiraseApi.h"
#include "client/Sound/VoiceLines.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class Oshirase : public engine::Component {
public:
  // The guide character's lines, of which one is played when the dialog opens.
  static const std::vector<VoiceName> Voices;

  void CallOshiraseInfo();
  OPERATIONS(CallOshiraseInfo)

  void ToOshirase(const OshiraseApi::Notices& infos);
  void OnDisabled() override { voices_.Unload(); }

private:
  engine::Routine<> ListNotices();

  VoiceLines voices_;
};

// Title, day and kind, as both the row and the detail show them (notices/head).
class OshiraseHead : public engine::Component {
public:
  engine::Handle<engine::Label> titleText, dayText;
  // A label for each kind.
  std::vector<engine::Handle<engine::Object>> kinds;
  FIELDS(titleText, dayText, kinds)

  void SetUp(const VORN::OshiraseInfo& info);
};

// A row of the list.
class OshiraseContent : public engine::Component {
public:
  engine::Handle<OshiraseHead> head;
  engine::Handle<engine::Object> imageObj;
  FIELDS(head, imageObj)

  void OshiraseDetail();
  OPERATIONS(OshiraseDetail)

  void SetUp(const VORN::OshiraseInfo& info);

private:
  VORN::OshiraseInfo keepOshiraseInfo_;
};

class OshiraseDialog : public DialogContent {
public:
  engine::Handle<OshiraseContent> oshiraseObj;
  engine::Handle<engine::ScrollView> updateScrollRect, holdScrollRect, defectScrollRect;
  // In the order of the kinds.
  std::vector<engine::Handle<engine::Toggle>> toggles;
  // Shown in a tab without notices.
  engine::Handle<engine::Object> emptyText;
  FIELDS(oshiraseObj, updateScrollRect, holdScrollRect, defectScrollRect, toggles, emptyText)

  void SetOshiraseInfo(const OshiraseApi::Notices& infos);
  // A notice of an unknown kind is listed in the first tab.
  void CreateOshiraseObject(const VORN::OshiraseInfo& info);
  // Null for an unknown kind.
  engine::ScrollView* CheckContent(int64_t kind) const;
  static void ChangeFontColor(const engine::Toggle& toggle);
};

class HeadingText : public engine::Component {
public:
  engine::Handle<engine::Label> text;
  FIELDS(text)

  void SetUp(const base::Text& heading) { text->SetText(heading); }
};

class OshiraseDetail : public DialogContent {
public:
  engine::Handle<OshiraseHead> head;
  // Hidden; the blocks of the text are copies of them.
  engine::Handle<engine::Object> massageText, bannerImage, headingImage;
  engine::Handle<engine::ScrollView> scrollView;
  FIELDS(head, massageText, bannerImage, headingImage, scrollView)

  void SetUpDetail(const VORN::OshiraseInfo& info);
};

}
