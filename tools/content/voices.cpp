// Speaks the lines of every voices.<language>.json:
//
//   {"speaker": "en+f3", "lines": {"intro": "Look, litter!", "thanks": {"speaker": "en+m3", "text": "Thank you."}}}
//
// Each line becomes a clip of its name in the folder "voices" beside it. Speakers are named as espeak-ng names them.
#include <cmath>
#include <numbers>

#include "content/recording.h"
#include "content/sources.h"
#include "engine/json.h"

namespace content {
namespace {

using engine::Json;

constexpr double kLoudness = -19;                   // decibels; effects lie a little below
constexpr double kBefore = 0.03, kAfter = 0.12;     // seconds of silence around a line
const std::string kWordsAMinute = "140", kPitch = "58";  // unhurried and warm

bool IsInstalled(const std::string& program) {
  std::string folders = std::getenv("PATH") ? std::getenv("PATH") : "/usr/bin";
  for (std::size_t from = 0; from < folders.size();) {
    const std::size_t to = std::min(folders.find(':', from), folders.size());
    if (fs::exists(fs::path(folders.substr(from, to - from)) / program)) return true;
    from = to + 1;
  }
  return false;
}

// flite knows English only, but speaks it far more softly.
std::string Synthesizer(const std::string& speaker) {
  static const bool flite = IsInstalled("flite"), espeak = IsInstalled("espeak-ng");
  if (flite && speaker.starts_with("en")) return "flite";
  return espeak ? "espeak-ng" : "";
}

bool Speak(const std::string& speaker, const fs::path& text, const fs::path& sound) {
  if (Synthesizer(speaker) == "flite") {
    const bool man = speaker.find("+m") != std::string::npos;
    return Run({"flite", "-voice", man ? "rms" : "slt", "--setf", "duration_stretch=1.08", "--setf",
                man ? "int_f0_target_mean=120" : "int_f0_target_mean=205", "-f", text, "-o", sound}) == 0;
  }
  return Run({"espeak-ng", "-v", speaker, "-s", kWordsAMinute, "-p", kPitch, "-f", text, "-w", sound}) == 0;
}

Recording SilenceFor(const std::string& text) {
  SayOnce("There is no speech synthesizer (espeak-ng): spoken lines are silent.");
  Recording silence{16000, 1, {}};
  silence.samples.resize(static_cast<std::size_t>(16000 * (0.4 + 0.065 * static_cast<double>(text.size()))));
  return silence;
}

// Takes out the rumble below a voice, and the hiss above it where there is any.
void Soften(Recording& voice) {
  const auto share = [&](double hertz) {
    return static_cast<float>(1 - std::exp(-2 * std::numbers::pi * hertz / voice.rate));
  };
  const bool hisses = voice.rate > 16000;
  const float lowShare = share(90), highShare = hisses ? share(5000) : 1;
  float low = 0, smooth = 0;
  for (float& sample : voice.samples) {
    low += lowShare * (sample - low);
    smooth += highShare * (sample - low - smooth);
    sample = smooth;
  }
}

void MakeLine(const std::string& speaker, const std::string& text, const fs::path& file) {
  Recording voice;
  if (Synthesizer(speaker).empty()) {
    voice = SilenceFor(text);
  } else {
    const fs::path words = file.string() + ".txt", raw = file.string() + ".wav";
    WriteFile(words, text + "\n");
    if (!Speak(speaker, words, raw)) throw std::runtime_error("The synthesizer failed at: " + text);
    voice = ReadRecording(raw);
    fs::remove(words);
    fs::remove(raw);
    Soften(voice);
    SetLoudness(voice, kLoudness);
    TrimSilence(voice);
    Fade(voice, 0.005, 0.03);
    const auto silence = [&](double seconds) { return static_cast<std::size_t>(seconds * voice.rate); };
    voice.samples.insert(voice.samples.begin(), silence(kBefore), 0);
    voice.samples.insert(voice.samples.end(), silence(kAfter), 0);
  }
  WriteOgg(voice, file);
}

void AddLines(Jobs& jobs, const fs::path& file, const std::string& folder) {
  const std::string name = file.filename(), language = name.substr(7, name.size() - 12);
  const std::string root = language == kBuiltInLanguage ? "content/" : "spoken/" + LanguageId(language) + "/";
  const Json json = Json::ReadFile(file);
  for (const auto& [line, what] : json["lines"].Members()) {
    const std::string speaker = what.TextOr("speaker", json.TextOr("speaker", language));
    const std::string text = what.IsText() ? what.Text() : what["text"].Text();
    jobs.push_back({root + folder + "voices/" + line + ".ogg", Synthesizer(speaker) + speaker + ": " + text,
                    [=](const fs::path& to) { MakeLine(speaker, text, to); }});
  }
}

void AddLinesOf(Jobs& jobs, const Place& place) {
  if (!fs::exists(place.source)) return;
  for (const auto& entry : fs::directory_iterator(place.source)) {
    const std::string name = entry.path().filename();
    if (!name.starts_with("voices.") || !name.ends_with(".json")) continue;
    try {
      AddLines(jobs, entry.path(), place.result);
    } catch (const std::exception& error) {  // told when its turn comes, so that all else is made
      jobs.push_back({"spoken/" + place.result + name, "",
                      [what = std::string(error.what())](const fs::path&) { throw std::runtime_error(what); }});
    }
  }
}

// The question of the parental gate, read by five speakers in each language that the synthesizer knows.
void AddGateTitles(Jobs& jobs) {
  const fs::path speakers = "content/voices/parental-gate.json", texts = "content/texts/parental-gate.json";
  if (!fs::exists(speakers) || !fs::exists(texts)) return;
  const Json titles = Json::ReadFile(texts), languages = Json::ReadFile(speakers);
  for (const auto& [code, how] : languages.Members()) {
    // Some titles are stored in the order in which they are displayed: these have a text of their own here.
    const std::string text = how.Has("text") ? how["text"].Text() : titles[code].Text();
    int number = 0;
    for (const char* const variant : {"+f2", "+m3", "+f3", "+m1", "+f4"}) {
      const std::string speaker = how["speaker"].Text() + variant;
      jobs.push_back({"content/localization/" + code + "/title-" + std::to_string(++number) + ".ogg",
                      Synthesizer(speaker) + speaker + ": " + text,
                      [=](const fs::path& to) { MakeLine(speaker, text, to); }});
    }
  }
}

}  // namespace

Jobs SpeakLines() {
  Jobs jobs;
  AddLinesOf(jobs, {"content/voices", ""});
  AddGateTitles(jobs);
  for (const auto& [game, place] : FindGames()) AddLinesOf(jobs, place);
  for (const Place& place : FindFilms()) AddLinesOf(jobs, place);
  return jobs;
}

}  // namespace content
