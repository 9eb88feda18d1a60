/*
 * Fetches the notices and shows them in a dialog with tabs, while the guide speaks a line.
 * OshiraseDialog adds a row for each notice to the list of its kind. A row keeps its notice, so a
 * tap opens the detail without another request. The detail splits the message with
 * ReadNoticeBlocks and adds a copy of the matching template piece for each block.
 */
#include "client/Common/Notices/Oshirase.h"

#include "base/Format.h"
#include "client/Common/Notices/NoticeText.h"
#include "client/Frame/LoadingManager.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/AddCopy.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/TabLabels.h"
#include "core/Master/NamedRows.h"

namespace Vorn {

namespace {

// The template's picture stays when there is no such banner.
void ShowBanner(engine::Object& picture, const std::string& name) {
  if (auto banner = ResourcesLoader::LoadBanner(name))
    picture.GetAllBelow<engine::Image>(true).at(0)->SetSprite(banner);
}

}

const std::vector<VoiceName> Oshirase::Voices = {
    {NamedRows::Guide, "voice02"}, {NamedRows::Guide, "voice03"}, {NamedRows::Guide, "voice04"}};

void Oshirase::CallOshiraseInfo() { Start(ListNotices()); }

engine::Routine<> Oshirase::ListNotices() {
  Loading busy;
  // Without an answer no dialog opens.
  if (auto infos = co_await OshiraseApi::GetOshiraseInfo(0)) ToOshirase(*infos);
}

void Oshirase::ToOshirase(const OshiraseApi::Notices& infos) {
  auto& body = Instantiate<OshiraseDialog>("notices/List");
  body.SetOshiraseInfo(infos);
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("お知らせ", {{0, "閉じる", ButtonType::Negative}}), body);
  // Not loaded when the button appears: the scene's prefetch hasn't brought them yet.
  voices_.Load(Voices);
  voices_.PlayAny();
}

void OshiraseHead::SetUp(const VORN::OshiraseInfo& info) {
  titleText->SetText(info.Title);
  dayText->SetText(base::Format("{0:g}", info.AltenativePublishedAt));
  // For an unknown kind the labels stay as the template has them.
  if (info.Kind < 0 || info.Kind >= std::ssize(kinds)) return;
  // The position in the list is the kind: for kind 1 the second label is shown and the others are
  // hidden.
  for (int64_t kind = 0; auto& label : kinds) label->SetActive(kind++ == info.Kind);
}

void OshiraseContent::SetUp(const VORN::OshiraseInfo& info) {
  // A copy, because the fetched list is gone by the time the row is tapped.
  keepOshiraseInfo_ = info;
  head->SetUp(info);
  auto thumbnail = FindNoticeThumbnail(info.Message);
  imageObj->SetActive(thumbnail.has_value());
  if (thumbnail) ShowBanner(*imageObj, *thumbnail);
}

void OshiraseContent::OshiraseDetail() {
  // Qualified, since inside this class the bare name means this method and not the dialog's type.
  auto& body = Instantiate<Vorn::OshiraseDetail>("notices/Detail");
  body.SetUpDetail(keepOshiraseInfo_);
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("情報", {{0, "OK"}}), body);
}

void OshiraseDialog::SetOshiraseInfo(const OshiraseApi::Notices& infos) {
  // The rows come first, because `show` looks at the lists' children to decide on the empty text.
  for (auto& info : infos) CreateOshiraseObject(*info);
  for (int64_t kind = 0; auto& toggle : toggles) {
    // Each callback captures its own number, so the first toggle switches list 0, the second list
    // 1.
    auto show = [this, toggle, kind = kind++](bool isOn) {
      // Dereferenced unchecked, so there may be no more toggles than the three kinds that
      // CheckContent knows.
      auto& list = *CheckContent(kind);
      list.Owner().SetActive(isOn);
      // Left to the tab being switched on. The one being switched off would otherwise set the text
      // by its own list.
      if (isOn) emptyText->SetActive(list.content->Children().empty());
      ChangeFontColor(*toggle);
    };
    // Applies the template's initial state by hand; the callback added next is for later changes.
    show(toggle->IsOn());
    toggle->changed.Add(Life(), show);
  }
}

void OshiraseDialog::CreateOshiraseObject(const VORN::OshiraseInfo& info) {
  auto* list = CheckContent(info.Kind);
  AddCopy(oshiraseObj->Owner(), *(list ? *list : *updateScrollRect).content)
      .Get<OshiraseContent>()
      ->SetUp(info);
}

engine::ScrollView* OshiraseDialog::CheckContent(int64_t kind) const {
  switch (kind) {
  case 0: return updateScrollRect.Get();
  case 1: return holdScrollRect.Get();
  case 2: return defectScrollRect.Get();
  default: return nullptr;
  }
}

void OshiraseDialog::ChangeFontColor(const engine::Toggle& toggle) { ColourTabLabels(toggle); }

void OshiraseDetail::SetUpDetail(const VORN::OshiraseInfo& info) {
  head->SetUp(info);
  for (auto& [kind, text] : ReadNoticeBlocks(info.Message)) {
    switch (kind) {
    // The gap between the blocks stands for the last line break.
    case NoticeBlock::Text:
      // A text block holds at least one line break, so the size is never 0 here and the
      // subtraction can't wrap. "a\nb\n" is shown as "a\nb".
      AddCopy(*massageText, *scrollView->content)
          .Get<engine::Label>()
          ->SetText(text.substr(0, text.size() - 1));
      break;
    case NoticeBlock::Heading:
      AddCopy(*headingImage, *scrollView->content).Get<HeadingText>()->SetUp(text);
      break;
    case NoticeBlock::Picture: ShowBanner(AddCopy(*bannerImage, *scrollView->content), text); break;
    }
  }
}

}
