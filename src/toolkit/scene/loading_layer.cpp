/*
 * Shows and hides one shared object, the first child of the component that stays for the run.
 * OnStart has to record it first; until then a call only logs an error.
 */
#include "toolkit/scene/loading_layer.h"

#include "engine/base/log.h"
#include "toolkit/scene/persistent_singleton.h"

namespace toolkit {

using namespace engine;

static const Registered<LoadingLayer> kLoadingLayer("toolkit/LoadingLayer");

void LoadingLayer::OnStart() {
  if (!StaysForTheRun(*this, _instance)) return;
  *_loaderObject = Object().Child(0);
  (*_loaderObject)->SetActive(false);
  // A negative width mirrors the circle, which makes its turning look reversed.
  if (_clockwiseRotation) (*_loaderObject)->SetScale({-1, 1});
}

void LoadingLayer::ShowLoadingLayer() { SetShown(true); }
void LoadingLayer::HideLoadingLayer() { SetShown(false); }

void LoadingLayer::SetShown(bool shown) {
  if (!*_loaderObject) return LogError("Not found loader in scene");
  (*_loaderObject)->SetActive(shown);
}

}  // namespace toolkit
