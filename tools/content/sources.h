// What there is to make: each of these looks at the sources and says which files come out of them.
#pragma once

#include <string>
#include <vector>

#include "content/names.h"
#include "content/work.h"

namespace content {

// A folder that has pictures, scenes and spoken lines, and where they go.
struct Place {
  fs::path source;
  std::string result;  // below the content folder: "" or "episodes/sea/game1/"
};
std::vector<std::pair<Game, Place>> FindGames();
std::vector<Place> FindFilms();  // one for each episode that has some

Jobs CopyFiles();   // own pictures, figures, scenes, texts; licences of what is not our own
Jobs DrawThings();  // the pictures of the picture package
Jobs SpeakLines();  // voices.<language>.json
Jobs PlayNotes();   // effects and melodies from content/sounds

// From the files that the jobs above have made.
Jobs MakeFilms(const Jobs& made);  // films/*.json of the episodes
Jobs Pack(const Jobs& made);
Jobs FillShelf();  // the maker's other apps

}  // namespace content
