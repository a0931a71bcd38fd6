// Preferences: small values under a text key that outlive the app, such as volumes, progress and the chosen language.
//
//   preferences::SetInt("GamesPlayed", preferences::Int("GamesPlayed") + 1);
//
// They live in memory; the frame loop calls Flush(), and what a frame has set is on disk when it ends, whole or not
// at all. A value of another kind than the one asked for counts as absent.
#pragma once

#include <string>

namespace engine::preferences {

int Int(const std::string& key, int otherwise = 0);
float Float(const std::string& key, float otherwise = 0);
std::string Text(const std::string& key, std::string otherwise = "");

void SetInt(const std::string& key, int value);
void SetFloat(const std::string& key, float value);
void SetText(const std::string& key, std::string value);

bool Has(const std::string& key);  // of any kind; a stored 0 is there
void Delete(const std::string& key);
void DeleteAll();

// Writes when something changed since the last time. False when that failed; it is tried again some seconds later.
bool Flush();

// Reads another file and forgets what was not flushed: at the start, and in tests. Without it the first use opens
// the app's own under $XDG_CONFIG_HOME. A damaged file is kept beside with the ending ".damaged", and the state before
// the last change counts.
void Open(const std::string& path);

}  // namespace engine::preferences
