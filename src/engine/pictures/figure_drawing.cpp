/*
 * Builds figures of two kinds: heroes, put together from a common rig and their own data, and
 * plain pictures that behave as a figure with two bones. Load picks between them by name. A hero's
 * constructor makes bones, then slots, then clothes, as each step looks things up in the one
 * before. A hero's shapes are not drawn at that time: a skin only notes which part name belongs in
 * which slot, and FindPart calls the virtual MakePart at the first request and keeps the result.
 * Held things come from the base class's MakePart, which both kinds fall back on.
 */
#include "engine/pictures/figure_drawing.h"

#include <algorithm>

#include "engine/base/kept.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/pictures/garments.h"

namespace engine {
namespace {

constexpr float kHeldThing = 110;  // the most a hand can hold, in figure units
constexpr Colour kSilhouette{0.17f, 0.13f, 0.2f, 1};

float ToFloat(const Json& number) { return static_cast<float>(number.Number()); }
Vec2 ToPoint(const Json& pair) { return {ToFloat(pair.Items().at(0)), ToFloat(pair.Items().at(1))}; }
Vec2 Up(Vec2 down) { return {down.x, -down.y}; }  // drawings count y downwards, figures upwards

template <class T>
int IndexOf(const std::vector<T>& list, const std::string& name) {
  const auto found = std::find_if(list.begin(), list.end(), [&](const T& one) { return one.name == name; });
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

// ---- heroes

class Hero : public FigureDrawing {
 public:
  // Both the hero's data and the rig are held by reference, so they must outlive the figure. The
  // three Make calls depend on their order: slots store bone numbers, and clothes are only noted
  // for slots that exist.
  Hero(const std::string& name, const Json& json) : json_(json), rig_(FigureData("rig")) {
    name_ = name;
    scale_ = static_cast<float>(json.NumberOr("scale", 1));
    width_ = static_cast<float>(json.NumberOr("width", 1));
    colours_ = CommonColours();
    // The hero's colours go over the common ones. Only the first character of a key counts.
    for (const auto& [letter, colour] : json["colours"].Members()) colours_[letter[0]] = colour.Text();
    MakeBones();
    MakeSlots();
    MakeOwnClothes();
  }

  const FigureSkin* FindSkin(const std::string& name) const override {
    if (const auto known = skins_.find(name); known != skins_.end()) return &known->second;
    // Splits at the last plus, so "a+b+c" is "a+b" with "c" added, and "a+b" is found the same
    // way. One unknown name makes the whole unknown, and nothing is kept for it.
    if (const auto plus = name.rfind('+'); plus != std::string::npos) {
      const auto *first = FindSkin(name.substr(0, plus)), *last = FindSkin(name.substr(plus + 1));
      if (!first || !last) return nullptr;
      FigureSkin all = *first;
      all.name = name;
      all.Add(*last);
      return &(skins_[name] = all);
    }
    const auto garment = FindGarment(name);
    if (!garment) return nullptr;
    return &(skins_[name] = SkinOf(name, *garment));
  }

 private:
  void MakeBones() {
    for (const Json& json : rig_["bones"].Items()) {
      FigureBone bone;
      bone.name = json["name"].Text();
      // Looks only among the bones made so far, so the rig must list a parent before its children.
      // A bone without a known parent gets -1.
      bone.parent = IndexOf(bones_, json.TextOr("parent", ""));
      bone.at = Up(ToPoint(json["at"]));
      const auto joint = [&](const char* key) {
        return json.Has(key) ? FigureJointNamed(json[key].Text()) : FigureJoint::None;
      };
      bone.turns = joint("turns");
      bone.lifts = joint("lifts");
      bone.squashes = joint("squash");
      bone.length = 82;  // of a leg, the only limb that gets shorter
      bone.strideX = static_cast<float>(json.NumberOr("strideX", 0)) * width_;
      bone.reach = static_cast<float>(json.NumberOr("reach", 0));
      // Widens the figure only near its root: where the parent is itself a root or hangs on bone
      // 0. With a width of 1.2 such a joint moves from x 30 to 36. Joints further out keep their
      // distance from their parent, and the head keeps its place.
      if (bone.parent >= 0 && bones_[static_cast<std::size_t>(bone.parent)].parent <= 0 && bone.name != "head")
        bone.at.x *= width_;
      bones_.push_back(bone);
    }
    // Ears and eyes replace what the rig says, so this must wait until its bones are in the list.
    if (const Json* ears = json_.Find("ears")) PlaceEars(*ears);
    if (const Json* eyes = json_.Find("eyes")) {
      Bone("near-eyeball").at = Up(ToPoint(eyes->Items().at(0)));
      Bone("far-eyeball").at = Up(ToPoint(eyes->Items().at(1)));
    }
  }

  // The far ear is the near one's mirror picture, at its own joint.
  void PlaceEars(const Json& ears) {
    FigureBone &near = Bone("near-ear"), &far = Bone("far-ear");
    near.at = Up(ToPoint(ears["at"].Items().at(0)));
    far.at = Up(ToPoint(ears["at"].Items().at(1)));
    near.turned = static_cast<float>(ears.NumberOr("turned", 0));
    far.turned = -near.turned;
    near.turnsBy = -1;
    // The minus mirrors the ear: a farWidth of 0.8 gives -0.8, mirrored and a fifth narrower.
    far.scale.x = -static_cast<float>(ears.NumberOr("farWidth", 1));
  }

  // For an unknown name FindBone returns -1, which becomes a huge index, and at() throws. During
  // construction that ends in Load, which logs it and makes a Thing instead.
  FigureBone& Bone(const std::string& name) { return bones_.at(static_cast<std::size_t>(FindBone(name))); }

  void MakeSlots() {
    const bool eyesInFront = json_.Has("eyeballs");  // they stand on the head and look over a hat
    const std::string inFront = "-in-front";
    for (const Json& json : rig_["slots"].Items()) {
      FigureSlot slot{json.Items().at(0).Text(), FindBone(json.Items().at(1).Text()), {}, FigureSlot::Shows::Own};
      if (json.Items().size() > 2) slot.middle = Up(ToPoint(json.Items()[2]));
      const bool isEye = slot.name == "near-eye" || slot.name == "far-eye", isInFront = slot.name.ends_with(inFront);
      // Of the plain eye slots and those marked as in front only one set is kept, so the figure
      // never has both.
      if ((isEye && eyesInFront) || (isInFront && !eyesInFront)) continue;
      // From here on "near-eye-in-front" is called "near-eye", so the rest of the code finds it by
      // the usual name. The test for eyeballs below needs the shortened name, and comes after the
      // line for eyes because it must win over it.
      if (isInFront) slot.name.resize(slot.name.size() - inFront.size());
      if (isEye || isInFront) slot.shows = FigureSlot::Shows::Eyes;
      if (slot.name.ends_with("-eyeball")) slot.shows = FigureSlot::Shows::Eyeball;
      if (slot.name == "mouth") slot.shows = FigureSlot::Shows::Mouth;
      slots_.push_back(slot);
    }
  }

  void MakeOwnClothes() {
    skins_["bare"].name = "bare";
    // Made before the loop, so that these skins are found even for a hero who wears nothing.
    for (const char* skin : {"own", "base-shirt", "base-pants"}) skins_[skin].name = skin;
    for (const Json& json : json_["wears"].Items()) {
      const Garment garment = ReadGarment(json);
      const std::string name = "own-" + garment.cut;
      // SkinOf notes this same name as the part's name, and MakePart looks it up here before it
      // asks for a common garment.
      ownGarments_[name] = garment;
      const FigureSkin skin = SkinOf(name, garment);
      skins_["own"].Add(skin);
      skins_[CutOf(garment).Has("shorts") ? "base-pants" : "base-shirt"].Add(skin);
    }
    // Copies, so they must be taken after the last garment was added.
    skins_["standart"] = skins_["default"] = skins_["own"];
  }

  FigureSkin SkinOf(const std::string& name, const Garment& garment) const {
    FigureSkin skin{name, {}};
    // A piece of a cut may stand for one slot or for a pair: "arm" is tried as "arm", "near-arm"
    // and "far-arm", and those that exist and that the hero takes are noted.
    for (const auto& [piece, shapes] : CutOf(garment).Members())
      for (const std::string& slot : {piece, "near-" + piece, "far-" + piece})
        if (FindSlot(slot) >= 0 && CanWear(slot)) skin.parts[slot] = shapes.Text().empty() ? "" : name;
    return skin;
  }

  bool CanWear(const std::string& slot) const {
    // Without a list the hero takes everything; with an empty one, nothing. The entries are full
    // slot names, such as "far-arm", not pieces.
    const Json* takes = json_.Find("takes");
    return !takes || std::any_of(takes->Items().begin(), takes->Items().end(),
                                 [&](const Json& one) { return one.Text() == slot; });
  }

  FigurePart MakePart(int number, const std::string& name) const override {
    const FigureSlot& slot = slots_[static_cast<std::size_t>(number)];
    const bool far = slot.name.starts_with("far-");
    FigureColours colours = colours_;
    // Own parts on the far side are drawn with the S colour wherever their shapes ask for F. Eyes,
    // eyeballs and garments get the unchanged colours_.
    if (far) colours['F'] = colours['S'];

    // What the slot shows decides first, since a name like "open" means a look there and not a
    // garment or a thing.
    switch (slot.shows) {
      case FigureSlot::Shows::Eyes: return DrawEye(name, far);
      case FigureSlot::Shows::Eyeball:
        return Draw(slot, name, ReadFigureShapes(json_["eyeballs"].TextOr(name, ""), colours_));
      case FigureSlot::Shows::Mouth: return DrawMouth(name);
      case FigureSlot::Shows::Own: break;
    }
    if (name == "own") return Draw(slot, name, OwnShapes(slot.name, colours));
    if (bones_[static_cast<std::size_t>(slot.bone)].name == "item") return FigureDrawing::MakePart(number, name);
    if (slot.name.ends_with("-item")) {  // a hand holds things by their lower end
      FigurePart part = FigureDrawing::MakePart(number, name);
      // The base class has centred the thing on the origin; this moves it afterwards, by 20 to the
      // left in the near hand or to the right in the far one, and 28 up.
      part.place =
          (slot.name == "raised-item" ? InRaisedHand(name) : Affine::Place({far ? 20.f : -20.f, 28}, 0, {1, 1})) *
          part.place;
      return part;
    }
    const auto own = ownGarments_.find(name);
    const auto garment = own != ownGarments_.end() ? own->second : FindGarment(name);
    // Asked again although SkinOf has left such slots out, because FindPart can be called with any
    // name.
    if (!garment || !CanWear(slot.name)) return {};
    return Draw(slot, name, DrawGarment(*garment, slot.name, colours_));
  }

  Affine InRaisedHand(const std::string& thing) const {
    // Only the last part of a path counts: "things/sword" looks for "sword". Without a slash rfind
    // gives npos, and npos + 1 is 0, so the whole name is taken.
    const Json* const own = rig_["raised"].Find(thing.substr(thing.rfind('/') + 1));
    const auto& held = (own ? *own : rig_["raised"]["others"]).Items();
    return Affine::Place({ToFloat(held.at(0)), ToFloat(held.at(1))}, ToFloat(held.at(2)), {1, 1});
  }

  FigurePart Draw(const FigureSlot& slot, const std::string& name, const FigureShapes& shapes) const {
    if (!shapes.area) return {};
    // Only what sits on the body bone is stretched to the hero's width; other parts keep their
    // form, and their joints are moved by MakeBones instead.
    const bool isWide = bones_[static_cast<std::size_t>(slot.bone)].name == "body";
    return {PictureFromSvg("figures/" + name_ + "/" + slot.name + "/" + name, SvgPicture(shapes), Vec2{}),
            Affine::Place({}, 0, {isWide ? width_ : 1, 1}), kWhite};
  }

  FigureShapes OwnShapes(const std::string& slot, const FigureColours& colours) const {
    const auto part = [&](const std::string& name) {
      // The hero's own drawing goes before the rig's common one.
      return ReadFigureShapes(json_["ownParts"].TextOr(name, rig_["parts"].TextOr(name, "")), colours);
    };
    const std::string piece = CutPiece(slot);
    if (piece == "forearm" || piece == "foot") return part(piece);
    if (piece == "leg") return slot == "far-leg" && json_["ownParts"].Has("farLeg") ? part("farLeg") : part("leg");
    if (piece == "arm") return slot == "far-arm" && json_["ownParts"].Has("farArm") ? part("farArm") : part("arm");
    if (piece == "tail") return ReadFigureShapes(json_.TextOr("tail", ""), colours);
    // Takes colours_ and not colours, so the far ear keeps the F of the near one, unlike the other
    // far pieces.
    if (piece == "ear") return ReadFigureShapes(json_["ears"].TextOr("shapes", ""), colours_);
    FigureShapes shapes;
    if (piece == "trunk") {  // measured from the neck like all of a head, but it swings
      // Up turns the joint back into the drawing's downward y. A bone at (10, -20) is the point
      // (10, 20) there, and the shift by (-10, -20) brings it to the origin, about which the part
      // turns.
      const Vec2 joint = Up(bones_[static_cast<std::size_t>(FindBone("trunk"))].at);
      shapes.Add(ReadFigureShapes(json_.TextOr("trunk", ""), colours), Affine::Place(-joint, 0, {1, 1}));
    } else if (piece == "body") {
      shapes = part("body");
      shapes.Add(part("belly"));
    } else if (piece == "head") {
      shapes = ReadFigureShapes(json_.TextOr("crest", ""), colours);
      FigureColours skull = colours;
      // The hero may name another letter whose colour stands in for F, on the skull alone. If
      // there is no such colour at() throws, and FindPart then logs it and leaves out the head.
      skull['F'] = colours.at(json_.TextOr("skull", "F")[0]);
      shapes.Add(ReadFigureShapes(json_["ownParts"].TextOr("skull", rig_["parts"]["skull"].Text()), skull));
      shapes.Add(ReadFigureShapes(json_.TextOr("face", ""), colours));
      if (const Json* cheeks = json_.Find("cheeks")) {
        const std::string y = std::to_string((*cheeks)["height"].Whole()), colour = (*cheeks)["colour"].Text();
        // With height 12 and colour R the text is "R o -34,12 13,9; R o 84,12 12,9": one cheek on
        // each side, the far one a little narrower.
        shapes.Add(ReadFigureShapes(colour + " o -34," + y + " 13,9; " + colour + " o 84," + y + " 12,9", colours));
      }
    }
    return shapes;
  }

  FigurePart DrawEye(const std::string& look, bool far) const {
    FigureShapes shapes = ReadFigureShapes(json_["ownEyes"].TextOr(look, rig_["eyes"].TextOr(look, "")), colours_);
    // Both eyes use the same shapes, but the brow is mirrored for the far one, so that a slant
    // runs the opposite way.
    shapes.Add(ReadFigureShapes(rig_["brows"].TextOr(look, ""), colours_), Affine::Place({}, 0, {far ? -1.f : 1.f, 1}));
    return Draw(slots_[static_cast<std::size_t>(FindSlot(far ? "far-eye" : "near-eye"))], look, shapes);
  }

  FigurePart DrawMouth(const std::string& look) const {
    const Json& mouth = json_["mouth"];
    const float size = static_cast<float>(mouth.NumberOr("size", 1));
    FigureShapes shapes;
    shapes.Add(ReadFigureShapes(json_["ownMouths"].TextOr(look, rig_["mouths"].TextOr(look, "")), colours_),
               Affine::Place(ToPoint(mouth["at"]), static_cast<float>(mouth.NumberOr("turned", 0)), {size, size}));
    return Draw(slots_[static_cast<std::size_t>(FindSlot("mouth"))], look, shapes);
  }

  const Json& json_;
  const Json& rig_;
  float width_ = 1;
  FigureColours colours_;
  std::map<std::string, Garment> ownGarments_;
  // Mutable because the const FindSkin fills it on request. A std::map leaves its entries where
  // they are when others are added, so pointers given out before stay valid.
  mutable std::map<std::string, FigureSkin> skins_;
};

// ---- a picture as a figure

class Thing : public FigureDrawing {
 public:
  explicit Thing(const std::string& name) : picture_(LoadPicture(name)) {
    name_ = name;
    const Vec2 size = picture_->Size();
    FigureBone root;
    root.name = "root";
    root.turns = FigureJoint::Tilt;
    root.lifts = FigureJoint::Hop;
    root.liftsBy = size.y;
    root.stretches = FigureJoint::Stretch;
    FigureBone item;
    item.name = "item";
    item.parent = 0;
    item.at = {0, size.y * 0.8f};  // on its back
    bones_ = {root, item};
    // The picture must remain slot 0: MakePart treats higher numbers as held things. Both item
    // slots hang on bone 1.
    slots_ = {{"picture", 0, {0, size.y / 2}}, {"items-silhouette", 1, {}}, {"item", 1, {}}};
  }

 private:
  FigurePart MakePart(int slot, const std::string& name) const override {
    if (slot > 0) return FigureDrawing::MakePart(slot, name);
    if (name != "own") return {};
    // Lifts the picture until its lower edge is at 0: with a min.y of -50 it goes up by 50. So it
    // stands on the root, about which it tilts.
    return {picture_, Affine::Place({0, -picture_->Area().min.y}, 0, {1, 1}), kWhite};
  }
  PictureRef picture_;
};

}  // namespace

std::shared_ptr<const FigureDrawing> FigureDrawing::Load(const std::string& path) {
  static Kept<std::string, const FigureDrawing> drawings;
  // The folder is cut off before the lookup, so "figures/cat" and "cat" share one entry.
  const std::string folder = "figures/", name = path.starts_with(folder) ? path.substr(folder.size()) : path;
  return drawings.Get(name, [&]() -> std::shared_ptr<const FigureDrawing> {
    try {
      if (const Json* hero = FigureData("heroes").Find(name)) return std::make_shared<Hero>(name, *hero);
    } catch (const std::exception& e) {
      LogError("The figure " + name + " can't be drawn: " + e.what());
    }
    // Reached for names that are no heroes, and for heroes whose data threw above.
    return std::make_shared<Thing>(name);
  });
}

template <>
FigureDrawingRef LoadAsset<FigureDrawing>(const std::string& path) {
  return FigureDrawing::Load(path);
}

bool FigureDrawing::Prepare(float scale, bool onlyOne) const {
  bool any = false;
  for (int slot = 0; slot < static_cast<int>(slots_.size()); ++slot)
    for (const char* name : {"own", "open", "happy", "shut", "closed", "smile", "laugh"}) {
      const bool isOwn = slots_[static_cast<std::size_t>(slot)].shows == FigureSlot::Shows::Own;
      // Slots that show own parts are only asked for "own", and those for eyes, eyeballs and
      // mouths only for the looks. A look that a slot lacks has no part and is passed over.
      if (isOwn != (std::string(name) == "own")) continue;
      if (const FigurePart* part = FindPart(slot, name); part && part->picture->Prepare(scale * scale_)) any = true;
      // With onlyOne the work ends at the first picture whose Prepare returns true, so a caller
      // can spread it over several calls.
      if (any && onlyOne) return true;
    }
  return any;
}

int FigureDrawing::FindBone(const std::string& name) const {
  const int bone = IndexOf(bones_, name);
  // The rig's other names are tried only after the figure's own; -1 if neither fits.
  return bone >= 0 ? bone : IndexOf(bones_, FigureData("rig")["otherNames"].TextOr(name, ""));
}

int FigureDrawing::FindSlot(const std::string& name) const {
  const int slot = IndexOf(slots_, name);
  return slot >= 0 ? slot : IndexOf(slots_, FigureData("rig")["otherNames"].TextOr(name, ""));
}

const FigureSkin* FigureDrawing::FindSkin(const std::string&) const { return nullptr; }

const FigurePart* FigureDrawing::FindPart(int slot, const std::string& name) const {
  // A negative slot is allowed, so the result of FindSlot can be passed on unchecked.
  if (slot < 0 || name.empty()) return nullptr;
  auto known = parts_.find({slot, name});
  if (known == parts_.end()) {
    FigurePart part;
    try {
      part = MakePart(slot, name);
    } catch (const std::exception& e) {
      LogError("The figure " + name_ + " lacks a part: " + e.what());
    }
    // A failed part is kept too, as one without a picture. So it is logged once and not tried
    // again at each request.
    known = parts_.emplace(std::pair(slot, name), part).first;
  }
  return known->second.picture ? &known->second : nullptr;
}

FigurePart FigureDrawing::MakePart(int, const std::string& name) const {
  const std::string silhouette = "-silhouette";
  const bool isSilhouette = name.ends_with(silhouette);
  const std::string thing = isSilhouette ? name.substr(0, name.size() - silhouette.size()) : name;
  const std::string picture = FigureData("rig")["things"].TextOr(thing, thing);
  for (const std::string& path : {picture, "things/" + picture}) {
    // The check is for the plain picture even when a silhouette is wanted: "sword-silhouette"
    // looks for "sword", then "things/sword", and loads the latter as "shape/things/sword".
    if (!HasContent(path + ".svg") && !HasContent(path + ".png")) continue;
    FigurePart part = HeldThing(LoadPicture(isSilhouette ? "shape/" + path : path));
    if (isSilhouette) part.tint = kSilhouette;
    return part;
  }
  return {};
}

FigurePart HeldThing(PictureRef picture, float times) {
  if (!picture) return {};
  const Vec2 size = picture->Size();
  // Only shrinks: 220 by 100 gets 110 / 220 = 0.5, while 55 by 40 stays at 1. The 1.0f among the
  // sizes prevents a division by zero. `times` comes on top and may exceed the limit.
  const float scale = times * std::min(1.0f, kHeldThing / std::max({size.x, size.y, 1.0f}));
  const Vec2 middle = picture->Area().Centre();
  // Scaling comes before the shift, so the middle is scaled as well: (10, 40) at 0.5 is moved by
  // (-5, -20) and lands on the origin.
  return {std::move(picture), Affine::Place(middle * -scale, 0, {scale, scale}), kWhite};
}

}  // namespace engine
