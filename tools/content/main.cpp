// Makes build/content, which the app reads, and build/server, which a content server would serve. Run it in the
// project's folder; `./run` and `./test` do.
#include <fcntl.h>
#include <sys/file.h>

#include <iostream>

#include "content/sources.h"

using namespace content;

int main() {
  try {
    if (!fs::exists("content")) throw std::runtime_error("there is no content/ here: run this in the project's folder");
    fs::create_directories("build");
    flock(open("build/made.lock", O_CREAT | O_RDWR | O_CLOEXEC, 0666), LOCK_EX);  // somebody else may be at it

    Jobs jobs;
    for (Jobs (*find)() : {PlayNotes, CopyFiles, DrawThings, SpeakLines})  // long melodies first
      for (Job& job : find()) jobs.push_back(std::move(job));
    const Jobs films = MakeFilms(jobs);
    Jobs all = jobs;
    all.insert(all.end(), films.begin(), films.end());
    const Jobs packs = Pack(all);

    std::string tool;  // what this program makes depends on how it does it
    for (const fs::path& file : FilesBelow("tools/content"))
      if (file.extension() != ".json") tool += ReadFile(file);
    return MakeAll("build", {jobs, films, packs, FillShelf()}, tool) == 0 ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << "error: " << error.what() << "\n";
    return 1;
  }
}
