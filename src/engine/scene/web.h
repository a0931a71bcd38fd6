// Requests to servers. They run on a thread of their own, so no frame ever waits for one.
//
//   WebRequest request({.url = address, .timeoutSeconds = 5});       // is under way from here on
//   co_await request.Done();                                         // or once a frame: IsDone(), Progress()
//   if (request.Result() == WebResult::Success) Use(request.Text());
//
// A request that goes out of scope is stopped and tells nobody. Certificates are always checked, and a server can't
// lead a request from https to http, nor to a file.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/tasks.h"

namespace engine {

enum class WebResult {
  Running,
  Success,
  ConnectionError,  // no way there, the time was up, the connection broke, or Abort(): trying again may help
  HttpError,        // the server answered that it won't: see Code()
  DataError,        // the answer could not be kept: too large, a full disk, a local file that is not there
};

constexpr std::int64_t kMostJson = 4 << 20;  // for `mostBytes`: once it is read, JSON takes forty times its length

struct WebAsk {
  std::string url;
  std::optional<std::string> post;   // bytes to send as they are; without them it is a GET
  std::vector<std::string> headers;  // "Content-Type: application/json"

  // Full path of the file that the answer goes to. It appears only when it is complete. After a broken connection the
  // next request for the same file goes on where this one ended, if the server still has the same; Abort() drops the
  // beginning.
  std::string file;

  double timeoutSeconds = 0;       // for the whole request. 0: as long as it does not trickle for a minute
  std::int64_t mostBytes = 0;      // 0: 64 MB in memory, 4 GB in a file
  bool mayReadLocalFiles = false;  // lets the url begin with file://
};

// The address of a file or folder on this machine, whose path may hold spaces, "#" or "%".
std::string FileUrl(const std::string& path);

class WebRequest {
 public:
  explicit WebRequest(WebAsk ask);
  ~WebRequest();
  WebRequest(const WebRequest&) = delete;

  // All of this changes only in StepWeb(), so it holds still for a whole frame.
  bool IsDone() const { return result_ != WebResult::Running; }
  ConditionWait Done(CancelToken token = {}) const;  // inside of a task
  WebResult Result() const { return result_; }
  float Progress() const { return progress_; }         // 0 to 1; stays 0 while the server names no length
  int Code() const { return code_; }                   // 200, 404; 0 without an answer, and for a local file
  const std::string& Text() const { return text_; }    // the answer, unless it went to a file
  const std::string& Error() const { return error_; }  // "HTTP/1.1 404 Not Found", "Connection refused"
  const std::string& Url() const { return url_; }

  static bool IsAnyUnderWay();
  void Abort();  // ends with the next step as a connection error

  std::function<void()> whenDone;  // called by StepWeb(); may destroy the request

 private:
  friend void StepWeb();
  void Step();

  std::string url_, text_, error_;
  WebResult result_ = WebResult::Running;
  float progress_ = 0;
  int code_ = 0;
  std::shared_ptr<struct WebTransfer> transfer_;  // shared with the thread
};

// Once a frame: takes over what has arrived.
void StepWeb();

}  // namespace engine
