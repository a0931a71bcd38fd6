// One line at a time, to the terminal and to whoever listens (the tests do).
#pragma once

#include <functional>
#include <string>

namespace engine {

enum class LogLevel { Info, Warning, Error };

void Log(const std::string& line);
void LogWarning(const std::string& line);
void LogError(const std::string& line);

// Hears every line until it goes out of scope. The innermost listener hears a line alone.
class LogListener {
 public:
  using Hear = std::function<void(LogLevel, const std::string&)>;
  explicit LogListener(Hear hear);
  ~LogListener();
  LogListener(const LogListener&) = delete;

 private:
  friend void Say(LogLevel level, const std::string& line);
  Hear hear_;
  LogListener* outer_;
};

}  // namespace engine
