// Draws a film of the content build, in the project's folder:
//
//   films SCRIPT FILM.mp4 en=build/content de=build/spoken/german       a sound track for each language, the main one first
//
// Heroes and things act on one of our backgrounds, one step after the other:
//
//   {"voices": "episodes/ants/films/voices/", "background": "pictures/backgrounds/park", "music": "sounds/menu-melody",
//    "cast": [{"name": "pexo", "at": [-3, -4], "scale": 1.5, "wears": ["scarf"]},
//             {"name": "leaf", "figure": "things/maple-leaf", "colour": "#f2545b", ...}],
//    "steps": [
//     {"who": "pexo", "says": "hello", "plays": "wave"},            until the line is said, in the mood of the move
//     {"who": "pexo", "goes": [0, -4], "plays": "run"},             on foot; things fly softly, "high" so many units
//     {"who": "leaf", "goes": [2, -1], "high": 2, "turn": 360, "with": true},   begins together with the step before
//     {"who": "leaf", "scale": 0, "alpha": 0, "seconds": 1},        without "seconds": at once
//     {"who": "pexo", "stays": "sit"},                              whenever nothing else is to do; "idle" stands up
//     {"who": "pexo", "holds": "things/basket"},                    before the belly; "raises": in a stretched hand
//     {"who": "pexo", "wears": ["boots"]}, {"who": "pexo", "mirrored": true}, {"who": "pexo", "behind": "leaf"},
//     {"sound": "sounds/pop"}, {"pause": 0.5},
//     {"camera": [0, 0.5], "zoom": 1.3, "seconds": 2},
//     {"particles": "snow", "at": [0, 6], "since": 5, "for": 9},    of particles.h; it has snowed for five seconds
//     {"background": "pictures/backgrounds/night", "seconds": 2}]}  another one from here on
//
// Places are those of scenes: (0, 0) is the middle, the picture 21.6 units wide and 10.8 high. Players fill the
// screen: a tablet shows only the middle 14.4 units, a phone of 21:9 nothing above 4.6 and below -4.6. A hero who stands
// must be seen whole on every screen up to 2:1, or on none: otherwise there is no film. A step takes "seconds", if it
// says so.
#include <algorithm>
#include <cmath>
#include <fstream>
#include <functional>
#include <iostream>
#include <iterator>
#include <map>

#include "engine/base/json.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/media.h"
#include "engine/pictures/figures.h"
#include "engine/scene/world.h"
#include "engine/screen/particle_sprite.h"
#include "films/canvas.h"
#include "films/film_writer.h"

namespace films {
namespace {

using namespace engine;

constexpr FilmFormat kFormat{1440, 720, 25};
constexpr Vec2 kPicture{21.6f, 10.8f};  // in units
constexpr float kTabletWidth = 14.4f;
constexpr double kStepsAUnit = 0.45;  // seconds of walking
constexpr double kBreath = 0.25;      // after a line
constexpr double kLastPause = 0.5;
constexpr double kSyllable = 0.12;
const std::vector<std::string> kSyllables = {"o", "laugh", "smile", "o", "laugh", "o", "smile"},
                               kSadSyllables = {"o", "sad", "flat", "o", "sad"};

using Samples = std::vector<std::int16_t>;  // stereo

struct Language {
  std::string code, folder;  // "de", and where its spoken lines lie
};

Vec2 Point(const Json& json) {
  return {static_cast<float>(json.Items().at(0).Number()), static_cast<float>(json.Items().at(1).Number())};
}

Colour Times(const Colour& a, const Colour& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

// A value on its way, evenly or softly.
struct Way {
  Vec2 from, to;
  double begins = 0, seconds = 0;
  float high = 0;
  bool even = false;

  explicit Way(Vec2 at = {}) : from(at), to(at) {}
  explicit Way(float value) : Way(Vec2{value, 0}) {}
  void Go(Vec2 where, double now, double duration) { from = At(now), to = where, begins = now, seconds = duration; }
  void Go(float value, double now, double duration) { Go(Vec2{value, 0}, now, duration); }
  bool IsOver(double now) const { return now >= begins + seconds; }
  Vec2 At(double now) const {
    float part = seconds > 0 ? static_cast<float>(std::clamp((now - begins) / seconds, 0.0, 1.0)) : 1;
    const float arc = high * 4 * part * (1 - part);
    if (!even) part = part * part * (3 - 2 * part);
    return Lerp(from, to, part) + Vec2{0, arc};
  }
};

struct Role {
  std::string name;
  Figure figure;
  Way place, scale, turn, alpha;
  Vec2 planned;  // where the steps so far take it
  Vec2 middle;   // of the figure, about which it turns
  float height = 0;
  Colour colour = kWhite;
  bool isHero = false, hasShadow = true;

  std::string stays = "idle";
  std::string item, handItem;
  bool speaks = false, isSad = false;

  void Rest() { figure.Play(0, Resting(), kLoop); }
  std::string Resting() const {
    if (stays != "idle") return stays;
    return !item.empty() ? "hold" : !handItem.empty() ? "reach" : isSad ? "idle-sad" : "idle";
  }
  void ShowItems() {
    figure.ResetSlots();
    if (!item.empty()) figure.SetPart("item", item);
    if (!handItem.empty()) figure.SetPart("raised-item", handItem);
  }
};

struct Shower {
  ParticleEmitter emitter;
  Vec2 at;
  PictureRef picture;
  void Step(float seconds, std::mt19937_64& random) { emitter.Step(seconds, Affine::Place(at, 0, {1, 1}), random); }
};

class Film {
 public:
  Film(const Json& script, std::vector<Language> languages)
      : languages_(std::move(languages)), voices_(script.TextOr("voices", "")) {
    background_ = LoadPicture(script["background"].Text());
    for (const Json& one : script["cast"].Items()) Engage(one);
    double begins = 0, ends = 0;
    for (const Json& step : script["steps"].Items()) {
      if (!step.FlagOr("with", false)) begins = ends;
      ends = std::max(ends, begins + Plan(step, begins));
    }
    seconds_ = ends + kLastPause;
    music_ = script.TextOr("music", "");
  }

  // False: only a coarse format was possible.
  bool Write(const std::string& file) {
    std::vector<FilmSound> sounds;
    for (const Language& language : languages_) sounds.push_back({LanguageIso3(language.code), Sound(language)});
    FilmWriter writer(file, kFormat, std::move(sounds));
    Canvas canvas(kFormat.width, kFormat.height);
    auto next = cues_.begin();
    for (int frame = 0; frame < seconds_ * kFormat.framesPerSecond; ++frame) {
      now_ = static_cast<double>(frame) / kFormat.framesPerSecond;
      for (; next != cues_.end() && next->first <= now_ + 1e-6; ++next) next->second();
      for (const auto& role : cast_) StepRole(*role);
      for (const auto& role : cast_) CheckRole(*role);
      canvas.Look(Camera(), zoom_.At(now_).x);
      DrawBackground(canvas);
      for (const auto& role : cast_) DrawShadow(canvas, *role);
      for (const auto& role : cast_) DrawRole(canvas, *role);
      for (Shower& shower : showers_) DrawShower(canvas, shower);
      writer.Add(canvas.Pixels(), canvas.BytesInRow());
    }
    writer.Finish();
    return writer.IsFine();
  }

 private:
  // ---- planning

  void Engage(const Json& one) {
    auto role = std::make_unique<Role>();
    role->name = one["name"].Text();
    const std::string drawing = one.TextOr("figure", role->name);
    Figure& figure = role->figure = Figure(drawing);
    role->isHero = figure.drawing->FindBone("head") >= 0;
    role->hasShadow = one.FlagOr("shadow", true);
    role->planned = Point(one["at"]);
    role->place = Way(role->planned);
    role->scale = Way(static_cast<float>(one.NumberOr("scale", 1)));
    role->turn = Way(static_cast<float>(one.NumberOr("turn", 0)));
    role->alpha = Way(static_cast<float>(one.NumberOr("alpha", 1)));
    if (one.FlagOr("mirrored", false)) figure.scale.x = -1;
    if (one.Has("wears")) Dress(*role, one["wears"]);
    const Box area = figure.DrawnArea();
    role->middle = {role->isHero ? 0 : area.Centre().x, area.Centre().y};
    role->height = area.max.y;
    if (one.Has("colour")) FieldOf<Colour>::Read(role->colour, one["colour"], {});
    figure.SeedBlinks(static_cast<unsigned>(cast_.size()) * 7 + 3);
    role->stays = one.TextOr("plays", "idle");
    Carry(*role, one);
    if (role->isHero || one.Has("plays")) role->Rest();
    cast_.push_back(std::move(role));
  }

  static void Dress(Role& role, const Json& garments) {
    for (int track = 1; track < 9; ++track) role.figure.Clear(track);
    for (int track = 1; const Json& garment : garments.Items())
      role.figure.Play(track++, garment.Text() + "_on", kLoop);
  }

  static void Carry(Role& role, const Json& step) {
    if (step.Has("holds")) role.item = step["holds"].Text();
    if (step.Has("raises")) role.handItem = step["raises"].Text();
    role.ShowItems();
  }

  Role& Find(const std::string& name) {
    for (const auto& role : cast_)
      if (role->name == name) return *role;
    throw JsonError("nobody in the cast is called " + name);
  }

  // Says what happens when, and how long it takes.
  double Plan(const Json& step, double begins) {
    double seconds = step.NumberOr("pause", 0);
    const double given = step.NumberOr("seconds", 0);
    if (step.Has("sound")) heard_.push_back({step["sound"].Text(), begins});
    if (step.Has("camera")) {
      const Vec2 at = Point(step["camera"]);
      const auto zoom = static_cast<float>(step.NumberOr("zoom", 1));
      const double takes = seconds = step.NumberOr("seconds", 1);
      At(begins, [=, this] { camera_.Go(at, now_, takes), zoom_.Go(zoom, now_, takes); });
    }
    if (step.Has("particles")) PlanShower(step, begins);
    if (step.Has("background"))
      At(begins, [this, given, picture = LoadPicture(step["background"].Text())] {
        before_ = std::exchange(background_, picture);
        fresh_ = Way(0.0f);
        fresh_.Go(1, now_, given);
      });
    if (step.Has("who")) seconds = std::max(seconds, PlanRole(step, Find(step["who"].Text()), begins));
    return std::max(given, step.Has("seconds") ? 0 : seconds);
  }

  void PlanShower(const Json& step, double begins) {
    ParticleSettings settings;
    FieldOf<ParticleSettings>::Read(settings, step["particles"], {});
    settings.seconds = static_cast<float>(step.NumberOr("for", settings.seconds));
    At(begins, [=, this, at = Point(step["at"]), since = step.NumberOr("since", 0)] {
      Shower& shower = showers_.emplace_back(ParticleEmitter(settings), at, LoadPicture(settings.picture));
      shower.emitter.Play();
      for (double seconds = 0; seconds < since; seconds += 0.1) shower.Step(0.1f, random_);
    });
  }

  double PlanRole(const Json& step, Role& role, double begins) {
    const double given = step.NumberOr("seconds", 0);
    for (const auto& [name, way] : {std::pair{"scale", &Role::scale}, {"turn", &Role::turn}, {"alpha", &Role::alpha}})
      if (step.Has(name))
        At(begins, [=, this, &role, to = static_cast<float>(step[name].Number()), way = way] {
          (role.*way).Go(to, now_, given);
        });
    if (step.Has("mirrored"))
      At(begins, [&role, left = step["mirrored"].Flag()] { role.figure.scale.x = left ? -1 : 1; });
    if (step.Has("wears")) At(begins, [&role, garments = step["wears"]] { Dress(role, garments); });
    if (step.Has("stays") || step.Has("holds") || step.Has("raises"))
      At(begins, [&role, step] {
        role.stays = step.TextOr("stays", role.stays);
        Carry(role, step);
        role.Rest();
      });
    if (step.Has("behind")) At(begins, [this, &role, before = step["behind"].Text()] { PutBehind(role, before); });
    const std::string move = step.TextOr("plays", "");
    if (step.Has("says")) return PlanLine(step["says"].Text(), role, move, begins);
    if (step.Has("goes")) return PlanWalk(step, role, move, begins);
    if (move.empty()) return given;
    At(begins, [&role, move] {
      role.isSad = move == "sad";
      role.figure.Play(0, move);
      if (role.isHero) role.figure.Queue(0, role.Resting(), kLoop);
    });
    return Figure::Seconds(move);
  }

  // Everybody hears the same film: a line lasts as long as in the language that needs most time for it.
  double PlanLine(const std::string& line, Role& role, const std::string& move, double begins) {
    double seconds = 0;
    for (const Language& language : languages_) seconds = std::max(seconds, Seconds(ReadLine(language, line)));
    lines_.push_back({line, begins});
    At(begins, [&role, move] {
      role.speaks = true;
      if (!move.empty()) role.isSad = move == "sad";
      if (move.empty()) return;
      role.figure.Play(0, move);
      role.figure.Queue(0, role.Resting(), kLoop);
    });
    At(begins + seconds, [&role] {
      role.speaks = false;
      role.ShowItems();  // and the mouth of the face
    });
    return seconds + kBreath;
  }

  double PlanWalk(const Json& step, Role& role, const std::string& move, double begins) {
    const Vec2 to = Point(step["goes"]);
    const Vec2 from = std::exchange(role.planned, to);
    const double seconds = step.NumberOr("seconds", Distance(from, to) * kStepsAUnit);
    const auto high = static_cast<float>(step.NumberOr("high", 0));
    const bool even = step.FlagOr("even", role.isHero);
    const bool turns = !step.Has("mirrored") && std::fabs(to.x - from.x) > 0.1f;
    At(begins, [=, this, &role] {
      role.place.from = from, role.place.to = to, role.place.begins = now_, role.place.seconds = seconds;
      role.place.high = high, role.place.even = even;
      if (!role.isHero) return;
      role.isSad = false;
      if (turns) role.figure.scale.x = to.x < from.x ? -1 : 1;
      role.figure.Play(0, move.empty() ? "walk" : move, kLoop);
    });
    if (role.isHero) At(begins + seconds, [&role] { role.Rest(); });
    return seconds;
  }

  void PutBehind(const Role& role, const std::string& name) {
    const auto isCalled = [](const std::string& wanted) {
      return [&](const auto& one) { return one->name == wanted; };
    };
    const auto from = std::find_if(cast_.begin(), cast_.end(), isCalled(role.name));
    const auto to = std::find_if(cast_.begin(), cast_.end(), isCalled(name));
    from < to ? std::rotate(from, from + 1, to) : std::rotate(to, from, from + 1);
  }

  void At(double seconds, std::function<void()> cue) { cues_.emplace(seconds, std::move(cue)); }

  // ---- drawing

  Vec2 Camera() const {  // never beyond the background
    const Vec2 at = camera_.At(now_), free = kPicture * 0.5f * std::max(1 - 1 / zoom_.At(now_).x, 0.0f);
    return {std::clamp(at.x, -free.x, free.x), std::clamp(at.y, -free.y, free.y)};
  }

  void StepRole(Role& role) {
    if (role.speaks) {
      const auto& syllables = role.isSad ? kSadSyllables : kSyllables;
      role.figure.SetPart("mouth", syllables[static_cast<std::size_t>(now_ / kSyllable) % syllables.size()]);
    }
    role.figure.Step(1.0f / kFormat.framesPerSecond);
  }

  // Throws when a hero stands where some screen cuts him.
  void CheckRole(const Role& role) const {
    const bool stands = role.isHero && role.alpha.At(now_).x > 0 && role.turn.At(now_).x == 0 &&
                        role.place.IsOver(now_) && zoom_.IsOver(now_);
    if (!stands) return;
    const Vec2 camera = Camera(), at = role.place.At(now_);
    const float zoom = zoom_.At(now_).x, scale = role.scale.At(now_).x, away = std::fabs(at.x - camera.x);
    const bool isOutside = away - 1.3f * scale >= kPicture.x / 2 / zoom;
    const bool isInside = away + scale <= kTabletWidth / 2 / zoom + 0.01f &&
                          at.y + role.height * scale <= camera.y + kPicture.y / 2 / zoom;
    if (isInside || isOutside) return;
    throw JsonError(role.name + " is cut off on some screens, " + std::to_string(now_) +
                    " seconds after the beginning");
  }

  void DrawBackground(Canvas& canvas) const {
    const Affine place{0.01f, 0, 0, 0.01f, 0, 0};
    const float fresh = fresh_.At(now_).x;
    if (fresh < 1) canvas.Draw(before_, place, kWhite);
    canvas.Draw(background_, place, kWhite.WithAlpha(fresh));
  }

  void DrawShadow(Canvas& canvas, const Role& role) const {
    const float alpha = role.alpha.At(now_).x, scale = role.scale.At(now_).x;
    if (!role.hasShadow || alpha <= 0) return;
    static const PictureRef shadow = LoadPicture("pictures/shapes/shadow");
    Vec2 at = role.place.At(now_);
    const Vec2 ground = Lerp(role.place.from, role.place.to, 0.5f);
    if (role.place.high > 0 && !role.place.IsOver(now_)) at.y = std::min(at.y, ground.y);
    if (!role.isHero) at.y += 0.15f * scale;  // the pictures of things end a little above their lower edge
    const float width = role.isHero ? 0.0075f * scale : 0.005f * scale;
    canvas.Draw(shadow, {width, 0, 0, width * 0.8f, at.x, at.y}, kWhite.WithAlpha(alpha));
  }

  void DrawRole(Canvas& canvas, const Role& role) const {
    const float alpha = role.alpha.At(now_).x, scale = role.scale.At(now_).x;
    if (alpha <= 0 || scale <= 0) return;
    const Affine place = Affine::Place(role.place.At(now_), 0, {scale, scale}) *
                         Affine::Place(role.middle, -role.turn.At(now_).x, {1, 1}) *
                         Affine::Place(-role.middle, 0, {1, 1});
    if (alpha < 1) canvas.BeginLayer();
    for (const FigureLayer& layer : role.figure.Layers())
      canvas.Draw(layer.picture, place * layer.place, Times(layer.tint, role.colour));
    if (alpha < 1) canvas.EndLayer(alpha);
  }

  void DrawShower(Canvas& canvas, Shower& shower) {
    shower.Step(1.0f / kFormat.framesPerSecond, random_);
    for (const Particle& one : shower.emitter.Particles()) {
      const float scale = one.size / shower.picture->Size().y;
      canvas.Draw(shower.picture, Affine::Place(one.place, one.degrees, {scale, scale}), one.colour);
    }
  }

  // ---- sound

  static Samples ReadSound(std::string bytes, const std::string& path) {
    const auto reader = SoundReader::Open(InMemory(std::move(bytes)));
    if (!reader) throw JsonError("there is no sound " + path);
    Samples samples;
    while (reader->Read(samples)) {}
    return samples;
  }
  Samples ReadLine(const Language& language, const std::string& line) const {
    const std::string path = language.folder + "/" + voices_ + line + ".ogg";
    std::ifstream file(path, std::ios::binary);
    return ReadSound(std::string(std::istreambuf_iterator<char>(file), {}), path);
  }
  static double Seconds(const Samples& samples) { return static_cast<double>(samples.size() / 2) / kSoundRate; }

  std::vector<float> Sound(const Language& language) const {
    std::vector<float> all(static_cast<std::size_t>(seconds_ * kSoundRate) * 2);
    const auto mix = [&](const Samples& clip, double begins) {
      const std::size_t from = static_cast<std::size_t>(begins * kSoundRate) * 2;
      for (std::size_t i = 0; i < clip.size() && from + i < all.size(); ++i)
        all[from + i] = std::clamp(all[from + i] + static_cast<float>(clip[i]) / 32768, -1.0f, 1.0f);
    };
    const auto read = [](const std::string& path) { return ReadSound(ReadContent(path + ".ogg").value_or(""), path); };
    for (const auto& [line, begins] : lines_) mix(ReadLine(language, line), begins);
    for (const auto& [sound, begins] : heard_) mix(read(sound), begins);
    if (const Samples music = music_.empty() ? Samples() : read(music_); !music.empty())
      for (double begins = 0; begins < seconds_; begins += Seconds(music)) mix(music, begins);
    return all;
  }

  const std::vector<Language> languages_;
  const std::string voices_;
  std::string music_;
  PictureRef background_, before_;
  Way fresh_{1.0f};                          // how far the background covers the one before it
  std::vector<std::unique_ptr<Role>> cast_;  // the last one in front
  std::vector<Shower> showers_;
  std::mt19937_64 random_{1};
  std::multimap<double, std::function<void()>> cues_;
  std::vector<std::pair<std::string, double>> lines_, heard_;  // and when
  Way camera_, zoom_{1.0f};
  double now_ = 0, seconds_ = 0;
};

}  // namespace
}  // namespace films

// A whole film counts, even if the encoder forgets some memory at its end.
extern "C" int __lsan_is_turned_off() { return 1; }

// 0: done, 3: done in a coarse format, 1: failed.
int main(int count, char** words) {
  try {
    if (count < 4) throw std::runtime_error("films SCRIPT FILM.mp4 LANGUAGE=FOLDER...");
    std::vector<films::Language> languages;
    for (int i = 3; i < count; ++i) {
      const std::string word = words[i];
      languages.push_back({word.substr(0, word.find('=')), word.substr(word.find('=') + 1)});
    }
    engine::World world;
    return films::Film(engine::Json::ReadFile(words[1]), std::move(languages)).Write(words[2]) ? 0 : 3;
  } catch (const std::exception& error) {
    std::cerr << "error: " << error.what() << "\n";
    return 1;
  }
}
