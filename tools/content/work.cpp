#include "content/work.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>
#include <thread>

extern char** environ;

namespace content {
namespace {

std::mutex g_mutex;  // one line at a time, to the terminal and to the record

// What was made from what, a line each: fingerprint, blank, path. Lines are added as results appear; the last one counts.
using Record = std::map<std::string, std::string>;

Record ReadRecord(const fs::path& file) {
  Record record;
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line) && !lines.eof();)  // the last line of a stopped run may be half
    if (line.size() > 17) record[line.substr(17)] = line.substr(0, 16);
  return record;
}

void WriteRecord(const Record& record, const fs::path& file, const fs::path& unfinished) {
  std::string lines;
  for (const auto& [path, fingerprint] : record) lines += fingerprint + " " + path + "\n";
  WriteFile(unfinished, lines);
  fs::rename(unfinished, file);
}

// Checkouts on one machine may share what they make: in the folder that CONTENT_CACHE names.
void MakeOrTake(const Job& job, const std::string& fingerprint, const fs::path& unfinished) {
  const char* cache = std::getenv("CONTENT_CACHE");
  if (!cache) return job.make(unfinished);
  const fs::path shared = fs::path(cache) / Fingerprint(fingerprint + job.path);
  if (fs::exists(shared)) return fs::copy(shared, unfinished, fs::copy_options::recursive);
  job.make(unfinished);
  const fs::path half = shared.string() + "." + std::to_string(getpid());
  fs::create_directories(cache);
  fs::copy(unfinished, half, fs::copy_options::recursive);
  std::error_code somebodyWasQuicker;
  fs::rename(half, shared, somebodyWasQuicker);
  if (somebodyWasQuicker) fs::remove_all(half);
}

void Make(const fs::path& build, const Job& job, const std::string& fingerprint) {
  const fs::path result = build / job.path;
  const fs::path unfinished = build / "unfinished" / Fingerprint(job.path);
  fs::remove_all(unfinished);
  MakeOrTake(job, fingerprint, unfinished);
  fs::create_directories(result.parent_path());
  if (fs::is_directory(result)) fs::remove_all(result);
  fs::rename(unfinished, result);
}

struct DueJob {
  const Job* job;
  std::string fingerprint;
};

int MakeSome(const fs::path& build, const std::vector<DueJob>& jobs, std::ostream& record) {
  std::atomic<std::size_t> next = 0;
  std::atomic<int> failed = 0;
  const auto work = [&] {
    for (std::size_t n; (n = next++) < jobs.size();) {
      const auto& [job, fingerprint] = jobs[n];
      try {
        Make(build, *job, fingerprint);
        std::lock_guard lock(g_mutex);
        record << fingerprint << " " << job->path << std::endl;
      } catch (const std::exception& error) {
        ++failed;
        std::lock_guard lock(g_mutex);
        std::cerr << "error: " << job->path << ": " << error.what() << "\n";
      }
    }
  };
  std::vector<std::thread> workers;
  for (std::size_t i = 0; i < std::min<std::size_t>(jobs.size(), std::thread::hardware_concurrency()); ++i)
    workers.emplace_back(work);
  for (std::thread& worker : workers) worker.join();
  return failed;
}

}  // namespace

int MakeAll(const fs::path& build, const std::vector<Jobs>& stages, const std::string& tool) {
  fs::create_directories(build / "unfinished");
  const fs::path recordFile = build / "made.txt";
  const Record before = ReadRecord(recordFile);
  const std::string toolFingerprint = Fingerprint(tool);
  Record now;
  std::set<std::string> paths;
  std::vector<std::vector<DueJob>> due(stages.size());
  for (std::size_t stage = 0; stage < stages.size(); ++stage)
    for (const Job& job : stages[stage]) {
      if (!paths.insert(job.path).second) throw std::runtime_error("Two sources make " + job.path);
      std::string fingerprint = Fingerprint(toolFingerprint + job.madeFrom);
      const auto made = before.find(job.path);
      if (made != before.end() && made->second == fingerprint && fs::exists(build / job.path)) now.insert(*made);
      else due[stage].push_back({&job, std::move(fingerprint)});
    }
  if (now.size() == paths.size() && before.size() == now.size()) return 0;

  for (const auto& [path, fingerprint] : before)
    if (!paths.contains(path)) fs::remove_all(build / path);
  WriteRecord(now, recordFile, build / "unfinished/made.txt");
  std::ofstream record(recordFile, std::ios::app);
  int failed = 0;
  for (const std::vector<DueJob>& jobs : due) failed += MakeSome(build, jobs, record);
  std::cout << "Content: " << paths.size() - now.size() - failed << " made, " << now.size() << " were there\n";
  return failed;
}

std::string ReadFile(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error("Can't read " + file.string());
  return std::string(std::istreambuf_iterator<char>(in), {});
}

void WriteFile(const fs::path& file, const std::string& bytes) {
  std::ofstream out(file, std::ios::binary);
  out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  out.close();
  if (!out) throw std::runtime_error("Can't write " + file.string());
}

std::string Fingerprint(const std::string& bytes) {
  char digits[17];
  std::snprintf(digits, sizeof digits, "%016zx", std::hash<std::string>{}(bytes));
  return digits;
}

std::vector<fs::path> FilesBelow(const fs::path& folder) {
  std::vector<fs::path> files;
  if (fs::exists(folder))
    for (const auto& entry : fs::recursive_directory_iterator(folder))
      if (entry.is_regular_file()) files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  return files;
}

int Run(std::vector<std::string> words) {
  std::vector<char*> arguments;
  for (std::string& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  pid_t id;
  if (posix_spawnp(&id, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0) return -1;
  int status = 0;
  return waitpid(id, &status, 0) == id && WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

void SayOnce(const std::string& line) {
  static std::set<std::string> said;
  std::lock_guard lock(g_mutex);
  if (said.insert(line).second) std::cout << line << std::endl;
}

}  // namespace content
