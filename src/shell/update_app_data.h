// The asset "settings/update-app": where to ask which versions of the app are allowed, and how a newer one is offered.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/scene_file.h"

namespace shell {

enum class UpdateType {
  None,
  Soft,   // there is a newer version
  Force,  // this one may not be used any more
};

enum class StoreType { IOS, GooglePlay, Amazon };

}  // namespace shell

template <>
struct engine::EnumNames<shell::StoreType> {
  static constexpr const char* kNames[] = {"IOS", "GooglePlay", "Amazon"};
};

namespace shell {

namespace UpdateAppExtensions {
StoreType CurrentStoreType();                  // IOS for whatever is not made for Android
std::string GetPlatformName(StoreType store);  // as the version service calls it
}  // namespace UpdateAppExtensions

struct PopupLocalizationTerms {
  std::string MainTitleForceText = "force-app-main-title-force", MainTitleSoftText = "force-app-main-title-soft",
              SecondTitleText = "force-app-second-title", ButtonNowText = "force-app-button-now",
              ButtonLaterText = "force-app-button-later", ButtonCloseText = "force-app-button-close", FontTerm = "font";
  void Fields(engine::FieldList& f) {
    f("MainTitleForceText", MainTitleForceText)("MainTitleSoftText", MainTitleSoftText);
    f("SecondTitleText", SecondTitleText)("ButtonNowText", ButtonNowText)("ButtonLaterText", ButtonLaterText);
    f("ButtonCloseText", ButtonCloseText)("FontTerm", FontTerm);
  }
};

struct UpdateDataLink {
  StoreType _storePlatform = StoreType::IOS;
  std::string _storeUrl;  // the app's page in that store
  void Fields(engine::FieldList& f) { f("_storePlatform", _storePlatform)("_storeUrl", _storeUrl); }
};

struct UpdateAppData {
  std::string _url;  // of the version service. Empty: nobody is asked
  int _requestTimeoutSeconds = 5;
  std::shared_ptr<const engine::Template> _updatePopupTemplate;
  std::vector<UpdateDataLink> _updateDataLinks;
  PopupLocalizationTerms _terms;
  bool _enableInEditor = false;  // these two are for those who author the content; nobody asks here
  int _buildNumber = 0;

  void Fields(engine::FieldList& f) {
    f("_url", _url)("_requestTimeoutSeconds", _requestTimeoutSeconds)("_updatePopupTemplate", _updatePopupTemplate);
    f("_updateDataLinks", _updateDataLinks)("_terms", _terms);
    f("_enableInEditor", _enableInEditor)("_buildNumber", _buildNumber);
  }
  std::string GetStoreLink() const;  // for the store of this build; empty, with an error line, when there is none
};

}  // namespace shell
