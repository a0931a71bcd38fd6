#include "toolkit/storage/web_content_requester.h"

#include "engine/base/log.h"
#include "engine/base/words.h"
#include "toolkit/storage/app_storage.h"

using engine::WebRequest;
using engine::WebResult;

namespace toolkit {

static const engine::Registered<WebContentRequester> kWebContentRequester("toolkit/WebContentRequester");

void WebContentRequester::Fields(engine::FieldList& f) {
  f("onRequestSuccess", _onRequestSuccess)("onRequestFail", _onRequestFail);
  f("onTextureRequestSuccess", _onTextureRequestSuccess);
  f.Does("SendRequest", &WebContentRequester::SendRequest).Does("DownloadImage", &WebContentRequester::DownloadImage);
}

engine::Task<> WebContentRequester::GetRequest(std::string url) {
  WebRequest request({.url = url, .mostBytes = engine::kMostJson});
  co_await request.Done();

  const std::string lastPart = engine::LastPart(url);  // all of it when there is no "/"
  if (request.Result() == WebResult::Success) {
    engine::Log(lastPart + ":\nReceived: " + request.Text());
    engine::Log("GET response: " + request.Text());
    _onRequestSuccess(request.Text());
  } else {
    const bool refused = request.Result() == WebResult::HttpError;
    engine::LogError(lastPart + (refused ? ": HTTP Error: " : ": Error: ") + request.Error());
    _onRequestFail();
  }
}

void WebContentRequester::DownloadImage(std::string path) { GetTextureRequest(*AppStorage::CdnDomain + "/" + path); }

engine::Task<> WebContentRequester::GetTextureRequest(std::string url) {
  WebRequest request({.url = url});
  co_await request.Done();

  if (request.Result() != WebResult::Success) {
    engine::LogError(request.Error());
  } else if (auto pixels = engine::DecodePng(request.Text())) {
    engine::Log("GET Texture response: " + url);
    _onTextureRequestSuccess(url, engine::PictureFromPixels(engine::LastPart(url), std::move(*pixels)));
  } else {
    engine::LogError("this is no picture: " + url);
  }
}

void WebContentRequester::SendPostRequest(std::string path, std::string postData) {
  engine::Log("POST path: " + path);
  engine::Log("POST data: " + postData);
  PostRequest(std::move(path), std::move(postData));
}

engine::Task<> WebContentRequester::PostRequest(std::string url, std::string postData) {
  WebRequest request(
      {.url = url, .post = postData, .headers = {"Content-Type: application/json"}, .mostBytes = engine::kMostJson});
  co_await request.Done();

  if (request.Result() == WebResult::Success) {
    engine::Log("POST response: " + request.Text());
    _onRequestSuccess(request.Text());
  } else {
    engine::LogError(request.Error());
    _onRequestFail();
  }
}

}  // namespace toolkit
