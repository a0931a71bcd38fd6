// Fetches texts and pictures and posts JSON for the component beside it, which hears of the results through events.
// Each call is a request of its own; several may run at once. Nothing is tried again.
#pragma once

#include <string>

#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"
#include "engine/scene/web.h"
#include "toolkit/storage/engine_events.h"

namespace toolkit {

class WebContentRequester : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;

  void SendRequest(std::string url) { GetRequest(std::move(url)); }
  engine::Task<> GetRequest(std::string url);

  void DownloadImage(std::string path);  // counted from AppStorage's content domain
  engine::Task<> GetTextureRequest(std::string url);

  void SendPostRequest(std::string path, std::string postData);  // `path` is a whole address
  engine::Task<> PostRequest(std::string url, std::string postData);

  StringEngineEvent _onRequestSuccess;          // the answer's text
  CustomEngineEvent _onRequestFail;             // of a text or a post; a failed picture is only logged
  TextureEngineEvent _onTextureRequestSuccess;  // the whole address, the picture
};

}  // namespace toolkit
