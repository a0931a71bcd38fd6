#include "parents/downloads_filler.h"

#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "localization/languages.h"

namespace parents {

using namespace engine;

static const Registered<DownloadsFiller> kDownloadsFiller("parents/DownloadsFiller");
static const Registered<DownloadsController> kDownloadsController("parents/DownloadsController");

void DownloadsFiller::Fields(FieldList& f) {
  f("heading", _heading)("paragraph", _paragraph)("deleteButton", _deleteButton)("itemContainer", _itemContainer);
  f.Does("OnDeleteAll", &DownloadsFiller::OnDeleteAll);
}

void DownloadsFiller::OnStart() {
  _icon = _itemContainer->Child(0);
  _icon->SetActive(false);
  _deleteButton->SetActive(false);
  Init();
}

void DownloadsFiller::Init() {
  Log("DownloadsFiller Init");
  const DownloadsContent& content = DownloadsContent::Shared();
  ShowText(*_heading, content.Heading);
  ShowText(*_paragraph, content.Paragraph);
  if (content.DownloadsIcons.empty()) return;
  _deleteButton->SetActive(true);
  if (localization::Languages::Current().ReadsFromTheRight())
    for (const auto& part : {_deleteButton, _itemContainer}) part->Get<LayoutGroup>()->align = Align::UpperRight;
  std::vector<Ref<SceneObject>> icons{_icon};
  while (icons.size() < content.DownloadsIcons.size()) icons.push_back(Copy(_icon, _itemContainer));
  for (std::size_t i = 0; i < icons.size(); ++i) {
    const Ref<SceneObject> icon = icons[i];
    icon->name = content.DownloadsIcons[i].Key;
    if (const auto& picture = content.DownloadsIcons[i].Icon) icon->Get<Image>()->picture = picture;
    icon->Get<Button>()->onClick.Add({this, [this, icon] { OnIconTap(icon); }});
    icon->SetActive(true);
  }
}

Task<> DownloadsFiller::OnIconTap(Ref<SceneObject> icon) {
  const Ref<SceneObject> bin = icon->Child(0);
  if (bin->IsActiveSelf()) {
    Delete(icon);
    co_return;
  }
  const Ref<CanvasItem> image = icon->Get<Image>();
  bin->SetActive(true);
  TintTo(image, {0.5f, 0.5f, 0.5f, 1}, 0.2f).Ease(Ease::OutSine);
  co_await Seconds(2);
  if (!icon) co_return;
  bin->SetActive(false);
  TintTo(image, kWhite, 0.2f).Ease(Ease::InSine);
}

void DownloadsFiller::Delete(Ref<SceneObject> icon) {
  DownloadsContent::Shared().RemoveItem(icon->name);
  Destroy(icon);
}

void DownloadsFiller::OnDeleteAll() {
  const Callback<> deleteThem{this, [this] {
                                const auto icons = _itemContainer->Children();
                                for (auto icon = icons.rbegin(); icon != icons.rend(); ++icon) Delete(*icon);
                              }};
  ShowAlert({.title = InAppLanguage("Are you sure?"),
             .message = InAppLanguage("All downloads will be deleted."),
             .positive = InAppLanguage("Yes"),
             .negative = InAppLanguage("Cancel"),
             .whenAnswered = [deleteThem](AlertAnswer answer) {
               if (answer == AlertAnswer::Positive) deleteThem();
             }});
}

}  // namespace parents
