// Opens links outside of the app, at most one a second: the maker's pages by name, and those that were added.
//
//   "Button": {"onClick": "links:OnButtonClick(privacy)"}
//
// Only web pages, mails and store pages open, whatever address a downloaded text holds.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/tasks.h"
#include "engine/screen/canvas_items.h"

namespace parents {

// One link, with an address for each store.
struct LinkDictionary {
  void Fields(engine::FieldList& f) {
    f("name", _name)("linkId", LinkId)("appleLink", AppleLink)("googleLink", GoogleLink)("amazonLink", AmazonLink);
  }
  void SetLink(const std::string& link);  // for the store of this build; the link is its own id
  std::string _name, LinkId, AppleLink, GoogleLink, AmazonLink;
};

class LinkOpener : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnDisabled() override { _canOpenUrl = true; }  // the second's wait ends with it

  // "privacy", "terms", "pexovark" (the home page), "contact_us", "rate_us", or the id of a link in the list.
  void OnButtonClick(std::string linkId) { Run(OpenUrl(std::move(linkId))); }
  engine::Routine OpenUrl(std::string linkId);

  void AddLink(const std::string& link);
  void ClearLinks() { _linkDictionaries.clear(); }

  static std::string WebSite();
  static std::string GetAppStoreReviewUrl(const std::string& appStoreUrl);
  static void SetContactUsUrl(std::string& url);  // to a mail with its subject filled in
  static std::string GetDomain();                 // the ending of the maker's addresses for this build's store
  static std::string FirstLetterToUpper(std::string text);

  std::vector<LinkDictionary> _linkDictionaries;

 private:
  std::string AddressOf(const std::string& linkId) const;
  void GoToUrl(const std::string& url);
  bool _canOpenUrl = true;
};

// On a text with <link="id">...</link> in it: a tap on such a place opens it; while it is held it is pale.
class LinkOpenerText : public LinkOpener {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;
  void OnClick(engine::Pointer& pointer) override;
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer&) override { Restore(); }
  void OnPointerExit(engine::Pointer&) override { Restore(); }

  std::string _alphaTag = "<alpha=#BB>";

 private:
  void Restore();
  engine::Label& Text() const { return *Object().Get<engine::Label>(); }
};

}  // namespace parents
