// A web server on this machine.
//
//   LocalServer server;
//   server.Get("/text", ...);
//   const std::string url = server.Start() + "/text";
//
// Stop it before anything goes that its answers use.
#pragma once

#include <httplib.h>

#include <cstdlib>
#include <string>
#include <thread>

class LocalServer : public httplib::Server {
 public:
  ~LocalServer() override { Stop(); }

  std::string Start() {  // answers its address, without a slash at the end
    setenv("no_proxy", "*", 1);
    set_keep_alive_max_count(1);  // or it waits for the next question for seconds before it stops
    const std::string address = "http://127.0.0.1:" + std::to_string(bind_to_any_port("127.0.0.1"));
    thread_ = std::thread([this] { listen_after_bind(); });
    while (!is_running()) std::this_thread::yield();
    return address;
  }
  void Stop() {
    if (!thread_.joinable()) return;
    stop();
    thread_.join();
  }

 private:
  std::thread thread_;
};
