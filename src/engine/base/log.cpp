/*
 * Sends each line to the innermost listener or else to the terminal. Listeners form a chain
 * through outer_, and one mutex guards both chain and output.
 */
#include "engine/base/log.h"

#include <cstdio>
#include <mutex>

namespace engine {
namespace {
LogListener* g_listener = nullptr;
std::mutex g_lock;  // a film or a sound may speak from its own thread
}  // namespace

void Say(LogLevel level, const std::string& line) {
  std::lock_guard lock(g_lock);
  // Runs with g_lock held, so a listener must not log or create another listener from here.
  if (g_listener) return g_listener->hear_(level, line);
  const char* mark = level == LogLevel::Error ? "ERROR " : level == LogLevel::Warning ? "warning " : "";
  std::fprintf(level == LogLevel::Info ? stdout : stderr, "%s%s\n", mark, line.c_str());
}

void Log(const std::string& line) { Say(LogLevel::Info, line); }
void LogWarning(const std::string& line) { Say(LogLevel::Warning, line); }
void LogError(const std::string& line) { Say(LogLevel::Error, line); }

LogListener::LogListener(Hear hear) : hear_(std::move(hear)) {
  std::lock_guard lock(g_lock);
  outer_ = g_listener;
  g_listener = this;
}

LogListener::~LogListener() {
  std::lock_guard lock(g_lock);
  // Right only when listeners end in the reverse order of their creation.
  g_listener = outer_;
}

}  // namespace engine
