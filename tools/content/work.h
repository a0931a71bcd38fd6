// Makes files, several at a time, and only those whose sources have changed since.
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace content {

namespace fs = std::filesystem;

struct Job {
  std::string path;      // below build/, a file or a folder
  std::string madeFrom;  // all that the result depends on: texts, settings, bytes of a file. A change makes it anew.
  std::function<void(const fs::path& file)>
      make;  // writes the whole result there; throws what it has to complain about
};
using Jobs = std::vector<Job>;

// Each stage may use what the ones before it have made. `tool` counts as a source of everything.
//
// A result appears under its name only when it is complete, so a run can be stopped at any time; the next one goes on
// where it stopped. What earlier runs made and no job makes any more is deleted. Returns how many jobs failed.
int MakeAll(const fs::path& build, const std::vector<Jobs>& stages, const std::string& tool);

std::string ReadFile(const fs::path& file);
void WriteFile(const fs::path& file, const std::string& bytes);
std::string Fingerprint(const std::string& bytes);         // 16 digits
std::vector<fs::path> FilesBelow(const fs::path& folder);  // in order of their names; none when it is not there

int Run(std::vector<std::string> words);  // a program; what it answers, or -1

// Says something once in a run, however often it is found out.
void SayOnce(const std::string& line);

}  // namespace content
