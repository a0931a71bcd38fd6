// Which language the app takes, keeps and offers, and whether every text in it can be read.
#include <gtest/gtest.h>

#include <optional>

#include "app/step_for.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "localization/languages_selector.h"
#include "localization/localization_data.h"
#include "localization/localization_helper.h"
#include "localization/quit_game_title.h"
#include "menu/localization_pop_up.h"
#include "temporary_folder.h"
#include "toolkit/scene/escape_button_click_handler.h"
#include "workshop/change_language.h"
#include "workshop/locale.h"
#include "workshop/localized_common_texts.h"

using namespace engine;
using namespace localization;

namespace {

// Made at the first call and kept until the program ends, so all tests here share one folder; that
// is why the fixture empties the preferences before each test.
TemporaryFolder& Folder() {
  static TemporaryFolder folder;
  return folder;
}

// One run of the app, from its start-up to the session's first step. The preferences outlive it.
class Launch {
 public:
  // isFirst decides what SetupAppLanguage does with the device's language set just before: on a
  // first start it is stored, later the stored one takes its place.
  Launch(const std::string& deviceTag, bool isFirst) {
    world.draws = false;
    SetContentFolder("content");
    SetScreenSize({1920, 1080});
    MakeObject("events").Add<EventSystem>();
    MakeObject("back").Add<toolkit::EscapeButtonClickHandler>();
    MakeObject("canvas").Add<Canvas>();
    FindByName("canvas")->Add<CanvasRaycaster>();
    SetDeviceLanguage(deviceTag);
    Languages::SetCurrent(Languages::OfDevice());
    LocalizationHelper::SetupAppLanguage(isFirst);
    LocalizationData::UpdateAvailableLocalizations(
        *LoadData<AvailableLocalizations>("settings/available-localizations"));
    LocalizationHelper::SubscribeToLanguageSelector();
    LocalizationHelper::SubscribeToLanguageSelector();
  }
  // Takes an offset from the middle of the 1920 x 1080 screen: {-180, -207} touches the point
  // (780, 333). The finger is down and up again before the first step.
  void Tap(Vec2 fromTheMiddle) {
    Input::Now().Lift(Input::Now().PutDown(Vec2{960, 540} + fromTheMiddle));
    StepFor(0.05);
  }
  // The Localize component writes into the label beside it, at once and whenever the language
  // changes, so these objects show what a reader would see.
  SceneObject& Text(const std::string& term) {
    SceneObject& object = MakeObject("text", FindByName("canvas"));
    object.Add<Label>();
    LocalizationHelper::LocalizeText(Ref<Localize>(object.Add<Localize>()), term, "");
    return object;
  }
  World world;
};

class LocalizationTest : public testing::Test {
 protected:
  LocalizationTest() { preferences::Open(Folder() / "preferences"), preferences::DeleteAll(); }
  // Any error logged while the test runs makes it fail, even when all its expectations hold.
  LogListener quiet_{[](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) ADD_FAILURE() << line;
  }};
};

TEST_F(LocalizationTest, TheFirstStartTakesTheDevicesLanguageAndLaterOnesKeepIt) {
  // Chinese goes by its script, not its country, and without one counts as Simplified. The old
  // codes iw and in become he and id, both no and nn become nb, and an unknown tag becomes
  // English.
  std::vector<std::pair<std::string, std::string>> cases = {{"de-AT", "de"},
                                                            {"en-US", "en"},
                                                            {"en-AU", "en"},
                                                            {"pt-PT", "pt"},
                                                            {"zh-Hans-CN", "zh-CN"},
                                                            {"zh-Hant-HK", "zh-TW"},
                                                            {"zh", "zh-CN"},
                                                            {"fil-PH", "tl"},
                                                            {"iw-IL", "he"},
                                                            {"in", "id"},
                                                            {"no", "nb"},
                                                            {"nn-NO", "nb"},
                                                            {"sr-Latn-RS", "sr"},
                                                            {"es-AR", "es"},
                                                            {"xx", "en"}};
  {
    // This run only serves to read the list of languages; its scope ends it before the loop starts
    // its own ones. Each code must also lead to itself, which adds 42 cases to the 15 above.
    Launch any("en", true);
    for (const Language& language : Languages::All()) cases.emplace_back(language.code, language.code);
  }
  EXPECT_EQ(cases.size(), 15 + 42u);
  for (const auto& [tag, code] : cases) {
    SCOPED_TRACE(tag);
    preferences::DeleteAll();
    {
      Launch first(tag, true);
      EXPECT_EQ(preferences::Text("app-language-code"), code);
      EXPECT_EQ(first.Text("yes").Get<Label>()->GetText(), Languages::Translate("yes", code));
      EXPECT_FALSE(menu::IsLocalizationPopUpRequiredToShow());
    }
    // The device now speaks another language than the stored one: French or, where French is
    // stored, German. The stored one must win, and because the two differ the offer is due.
    Launch later(code == "fr" ? "de" : "fr", false);
    EXPECT_EQ(Languages::Current().code, code);
    EXPECT_TRUE(menu::IsLocalizationPopUpRequiredToShow());
  }
  preferences::DeleteAll();
  // Nothing is stored though this is not the first start: the app falls back to English, not to
  // the German of the device.
  Launch lost("de", false);
  EXPECT_EQ(Languages::Current().code, "en");
}

TEST_F(LocalizationTest, OffersTheDevicesLanguageOnceAndKeepsTheAnswer) {
  const struct {
    const char* way;
    Vec2 tap;
    double wait;  // before the tap
    const char* code;
    int stored;  // -1: nothing
    // False where the panel is still open at the end; the answer is stored all the same.
    bool hides = true;
  } cases[] = {
      {"accept", {-180, -207}, 1, "pt-BR", 1}, {"decline", {180, -207}, 1, "de", 0},
      {"close", {525, 337}, 1, "de", -1},      {"beside the panel", {-800, 0}, 1, "de", -1},
      {"back key", {}, 1, "de", -1},           {"accept while it slides in", {-180, -207}, 0.45, "pt-BR", 1, false}};
  const std::string key = "loc-choice-for-loc_pop_up_pt-br";
  for (const auto& c : cases) {
    SCOPED_TRACE(c.way);
    preferences::DeleteAll();
    preferences::SetText("app-language-code", "de");
    {
      Launch run("pt-BR", false);
      std::string told;
      *menu::LocalizationPopUpController::OnPopUpActivatedAction = [&] { told += "shown "; };
      *menu::LocalizationPopUpController::OnPopUpClosedAction = [&] { told += "closed "; };
      *menu::LocalizationPopUpController::OnAcceptButtonClicked = [&] { told += "accepted"; };
      SceneObject& menu = run.Text("no");
      ASSERT_TRUE(menu::IsLocalizationPopUpRequiredToShow());
      SceneObject& offer = Copy(*LoadAsset<Template>("templates/LanguageOffer"));
      const auto view = offer.Get<menu::LocalizationPopUpView>();
      StepFor(0.1);
      offer.Get<menu::LocalizationPopUpController>()->Show();
      // From here on the offer counts as made in this run, even before an answer. The next start
      // asks again only where nothing was stored, as after closing or the back key.
      EXPECT_FALSE(menu::IsLocalizationPopUpRequiredToShow());
      EXPECT_EQ(offer.Child("panel/accept/label")->Get<Label>()->GetText(), "Sim");  // as the person reads it
      StepFor(c.wait);
      if (c.tap == Vec2{}) {
        Input::Now().Press(Key::Back);
        StepFor(0.05);
      } else {
        run.Tap(c.tap);
      }
      StepFor(1);
      EXPECT_EQ(view->IsPopupShowed(), !c.hides);
      EXPECT_EQ(offer.Get<CanvasRaycaster>()->IsOn(), !c.hides);
      // An accepted offer tells "shown closed accepted", a declined one "shown closed ". The tap
      // during the slide leaves only "shown ", since the panel stays and accepting is told after
      // closing.
      EXPECT_EQ(told,
                std::string("shown ") + (c.hides ? "closed " : "") + (c.hides && c.stored == 1 ? "accepted" : ""));
      EXPECT_EQ(preferences::Text("app-language-code"), c.code);
      EXPECT_EQ(preferences::Int(key, -1), c.stored);
      // This text was there before the offer, so it proves that accepting also changes a page that
      // is already open.
      EXPECT_EQ(menu.Get<Label>()->GetText(), c.stored == 1 ? "Não" : "Nein");
      EXPECT_FALSE(menu::IsLocalizationPopUpRequiredToShow());
    }
    Launch next("pt-BR", false);
    EXPECT_EQ(menu::IsLocalizationPopUpRequiredToShow(), c.stored == -1);
  }
}

TEST_F(LocalizationTest, TheListAppliesTheLastTappedLanguageWhenItsPageGoes) {
  // A tap only lights a button; the language changes when the page goes. So of three taps only the
  // last counts, and German followed by French is no change and tells nobody.
  const struct {
    std::vector<const char*> taps;
    const char* code;
    int told;
    bool closesTheApp = false;
  } cases[] = {{{}, "fr", 0},
               {{"French"}, "fr", 0},
               {{"German", "Thai", "Japanese"}, "ja", 1},
               {{"German", "French"}, "fr", 0},
               {{"German"}, "de", 1, true}};
  for (const auto& c : cases) {
    preferences::DeleteAll();
    // In an optional, so that a case can end the whole run with its page still open, as when the
    // app is closed.
    std::optional<Launch> run(std::in_place, "fr", true);
    int told = 0;
    LanguagesSelector::s_onLanguageSelected->Add([&] { ++told; });
    SceneObject& page = Copy(*LoadAsset<Template>("templates/LanguagesSelector"), FindByName("canvas"));
    StepFor(0.1);
    // Joins the names of all lit buttons, so two lit at once would give a text such as
    // "FrenchGerman" and fail the comparison.
    const auto lit = [&] {
      std::string names;
      for (const auto& button : page.GetBelow<LanguageButton>())
        if (button->_activeState->IsActive()) names += button->Language;
      return names;
    };
    EXPECT_EQ(page.Child("list")->ChildCount(), 42);
    EXPECT_EQ(lit(), "French");
    for (const std::string name : c.taps) {
      for (const auto& button : page.GetBelow<LanguageButton>())
        if (button->Language == name) button->_button->Click();
      EXPECT_EQ(lit(), name);
      EXPECT_EQ(Languages::Current().name, "French");
    }
    if (c.closesTheApp) {
      run.reset();
    } else {
      Destroy(page);
      StepFor(0.1);
    }
    EXPECT_EQ(told, c.told);
    EXPECT_EQ(preferences::Text("app-language-code"), c.code);
    // The key carries the language that was left, French, and appears only when the language has
    // changed.
    EXPECT_EQ(preferences::Has("language-selector-used-code-fr"), c.told == 1);
  }
}

TEST_F(LocalizationTest, TheDropdownChangesThisRunOnlyAndStaysAlone) {
  Launch run("fr", true);
  const auto make = [] {
    SceneObject& object = MakeObject("change");
    object.Add<Rectangle>();
    auto& change = object.Add<workshop::ChangeLanguage>();
    change._label = object.Add<Label>();
    change._dropdown = object.Add<Dropdown>();
    change._dropdown->label = change._label;
    // A Ref turns empty when its object is gone, which is how the test sees that the second one
    // has removed itself.
    return Ref<workshop::ChangeLanguage>(change);
  };
  const auto first = make();
  StepFor(0.1);
  EXPECT_EQ(first->_label->GetText(), "French");
  const auto second = make();
  StepFor(0.1);
  EXPECT_FALSE(second);
  SceneObject& text = run.Text("yes");
  // The first entry is Arabic. The text on the page follows, but the stored code stays French, so
  // the next start is not affected.
  first->_dropdown->SetValue(0);
  EXPECT_EQ(text.Get<Label>()->GetText(), "نعم");
  EXPECT_EQ(preferences::Text("app-language-code"), "fr");
}

TEST_F(LocalizationTest, TextsFollowTheLanguageAlsoWhenTheyWereHidden) {
  Launch run("en", true);
  SceneObject& shown = run.Text("yes");
  SceneObject& hidden = run.Text("yes");
  SceneObject& unknown = run.Text("no-such-term");
  unknown.Get<Label>()->SetText("as written");
  // While hidden it misses the change; it must catch up when it is shown again.
  hidden.SetActive(false);
  Languages::SetCurrent("Japanese");
  EXPECT_EQ(shown.Get<Label>()->GetText(), "はい");
  EXPECT_EQ(shown.Get<Label>()->Style().language, "ja");
  hidden.SetActive(true);
  EXPECT_EQ(hidden.Get<Label>()->GetText(), "はい");
  EXPECT_EQ(unknown.Get<Label>()->GetText(), "as written");
  EXPECT_FALSE(Languages::SetCurrent("Klingon"));
  EXPECT_EQ(Languages::Current().name, "Japanese");
  EXPECT_EQ(LocalizationHelper::GetCategoryTitleTerm("games").term, "categories/games");
}

TEST_F(LocalizationTest, VoicesAreFoundByTheListOfOfferedLanguages) {
  Launch run("de", true);
  using namespace LocalizationData;
  EXPECT_EQ(GetCurrentLocalizationID(), "german");
  EXPECT_FALSE(IsDefaultLanguageSelected());
  // The new list has no German, so the current language falls back to the English voice. zh-TW
  // stands in it twice: the later entry overwrites the earlier one in its place, ahead of zh-CN.
  // That is why "chinese" leads to zh-TW and "old" to nothing.
  UpdateAvailableLocalizations(
      {{{"fr", "french", ""}, {"zh-TW", "old", ""}, {"zh-CN", "chinese", ""}, {"zh-TW", "chinese", ""}}});
  EXPECT_EQ(GetCurrentLocalizationID(), "english");
  EXPECT_EQ(GetLanguageCodeFromLocalizationID("chinese"), "zh-TW");  // the first one's place, the last one's values
  EXPECT_EQ(GetLanguageCodeFromLocalizationID("old"), "");
  EXPECT_TRUE(IsBuiltInLanguage("en-GB"));
  EXPECT_FALSE(IsBuiltInLanguage("en-US"));
}

TEST_F(LocalizationTest, ThePlayerIsAskedInTheLanguageOfTheMomentWhetherToLeave) {
  // Only Thai takes the face set in fontThai. The Hebrew text is written in the order in which it
  // is drawn, with its question mark in front, so asStored has to keep the layout from turning it
  // round.
  const struct {
    const char *language, *text;
    TextFace face;
    bool asStored;
  } cases[] = {{"Thai", "ต้องการออกจากแอปไหม?", TextFace::Page, false},
               {"English (United Kingdom)", "Do you want to leave the app?", TextFace::Child, false},
               {"Japanese", "アプリをやめる？", TextFace::Child, false},
               {"Hebrew", "?היצקילפאהמ תאצל םאה", TextFace::Child, true}};
  for (const auto& c : cases) {
    Launch run("en", true);
    Languages::SetCurrent(c.language);
    SceneObject& object = run.Text("");
    object.Add<QuitGameTitle>().fontThai = TextFace::Page;
    StepFor(0.1);
    EXPECT_EQ(object.Get<Label>()->GetText(), c.text);
    EXPECT_EQ(object.Get<Label>()->Style().face, c.face);
    EXPECT_EQ(object.Get<Label>()->Style().asStored, c.asStored);
  }
}

TEST_F(LocalizationTest, OlderTablesReadTheDevicesTag) {
  // The tables differ in what they know: Slovenian is a supported language but has no folder of
  // its own, so it takes the English one. Brazilian Portuguese has its own row, while pt-AO gets
  // the plain one.
  const struct {
    const char *tag, *shortCode, *folder;
    workshop::SupportedLanguage language;
    const char* name;
  } cases[] = {
      {"de-AT", "de", "german", workshop::SupportedLanguage::German, "German"},
      {"zh-Hant-TW", "zh-Hant", "chinese-traditional", workshop::SupportedLanguage::ChineseTraditional,
       "Chinese-Traditional"},
      {"pt-BR", "pt-BR", "portuguese-brazil", workshop::SupportedLanguage::PortugueseBR, "Portuguese-Brazil"},
      {"pt-AO", "pt", "portuguese", workshop::SupportedLanguage::PortuguesePT, "Portuguese"},
      {"ru-RU", "ru", "russian", workshop::SupportedLanguage::Russian, "Russian"},
      {"es-AR", "es", "spanish", workshop::SupportedLanguage::Spanish, "Spanish"},
      {"fil-PH", "fil", "fillipino", workshop::SupportedLanguage::Filipino, "Filipino"},
      {"en-GB", "en", "english", workshop::SupportedLanguage::EnglishUK, "English (United Kingdom)"},
      {"sl", "sl", "english", workshop::SupportedLanguage::Slovenian, "Slovenian"},
      {"x", "x", "english", workshop::SupportedLanguage::EnglishUS, "English"},
      {"", "", "english", workshop::SupportedLanguage::EnglishUS, "English"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.tag);
    preferences::DeleteAll();
    Launch run("fr", true);
    // The device's tag changes only after the start in French, so the workshop's tables have to
    // read it when asked, and LocaleHelper has to move the app away from French itself.
    SetDeviceLanguage(c.tag);
    EXPECT_EQ(workshop::Locale::GetShortCode(), c.shortCode);
    EXPECT_EQ(workshop::Locale::CurrentLanguage(), c.folder);
    EXPECT_EQ(workshop::LocaleHelper::GetSupportedLanguage(), c.language);
    MakeObject("locale").Add<workshop::LocaleHelper>();
    StepFor(0.05);
    EXPECT_EQ(Languages::Current().name, c.name);
    // No table knows this code, so the path ends in the English folder.
    workshop::Locale::SetShortCode("tlh");
    EXPECT_EQ(workshop::Locale::LocalizedPathForResources("parental_gate_title"),
              "localization/English/parental_gate_title");
  }
  Launch run("fr", true);
  auto& sample = MakeObject("sample").Add<workshop::LocaleSample>();
  sample.tempImage = MakeObject("picture").Add<Image>();
  sample.OnButtonPressed("tlh");
  EXPECT_EQ(sample.tempImage->picture, LoadPicture("localization/English/parental_gate_title"));
  EXPECT_EQ(workshop::LocaleHelper::GetLanguageName(workshop::SupportedLanguage::Undefined), "English (United States)");
}

// ---- the tables of words

TEST_F(LocalizationTest, TheOfferAndTheListHaveRoomForEveryLanguage) {
  Launch run("en", true);
  const auto expectRoom = [](SceneObject& page) {
    for (const auto& label : page.GetBelow<Label>()) {
      const Vec2 room = label->Area().Size(), text = label->Shown().Size();
      EXPECT_TRUE(text.x <= room.x + 0.1f && text.y <= room.y + 0.1f) << label->GetText();
    }
  };
  for (const Language& language : Languages::All()) {
    *LocalizationData::s_deviceLanguageCode = language.code;
    // The offer speaks the device's language, so the code is set before each copy is made.
    // DestroyNow removes the copy before the next one comes.
    SceneObject& offer = Copy(*LoadAsset<Template>("templates/LanguageOffer"));
    expectRoom(offer);
    DestroyNow(offer);
  }
  expectRoom(Copy(*LoadAsset<Template>("templates/LanguagesSelector"), FindByName("canvas")));
}

TEST_F(LocalizationTest, EveryTextOfEveryTableCanBeRead) {
  Launch run("en", true);
  int texts = 0;
  // Lays the text out in both faces, because a language may have its letters in one and lack them
  // in the other.
  const auto expectReadable = [&](const std::string& text, const std::string& language, bool asStored = false) {
    ++texts;
    for (const TextFace face : {TextFace::Child, TextFace::Page})
      EXPECT_TRUE(LayOut(text, {.face = face, .language = language, .asStored = asStored})->IsReadable()) << text;
  };
  for (const Language& language : Languages::All()) expectReadable(language.ownName, language.code);
  // The Arabic and Hebrew questions are stored in the order in which they are drawn, so the layout
  // must not turn them round.
  for (const auto& [code, text] : TextTable("quit-game").Members())
    expectReadable(text.Text(), code, code == "ar" || code == "he");

  for (const auto& [term, translations] : TextTable("terms").Members()) {
    if (translations.IsText()) {
      EXPECT_NE(Languages::Translate(term), "") << term;
      continue;
    }
    // A single translation is valid for all languages. With two or more, each language needs its
    // own, except British English.
    const bool isForAll = translations.Members().size() == 1;  // a name, a font
    for (const Language& language : Languages::All())
      EXPECT_TRUE(isForAll || language.code == "en-GB" || translations.Has(language.code))
          << term << " " << language.code;
    for (const auto& [code, text] : translations.Members()) expectReadable(text.Text(), code);
  }
  for (const auto& [term, translations] : TextTable("for-parents").Members())  // its long texts exist in few languages
    if (!translations.IsText())
      for (const auto& [code, text] : translations.Members()) expectReadable(text.Text(), code);

  for (const char* const page : {"games", "videos", "stories"}) {  // of the menu: each row has a title
    const std::string path = std::string("catalogue/") + page + ".json";
    const Json rows = Json::Parse(ReadContent(path).value(), path);
    for (const Json& row : rows["categories"].Items())
      EXPECT_TRUE(TextTable("terms").Has("categories/" + row["key"].Text())) << path << " " << row["key"].Text();
  }

  const auto& common = workshop::LocalizedCommonTexts::textsByLanguage();
  EXPECT_EQ(common.size(), 40u);
  EXPECT_EQ(common.at("malayalam"), common.at("malay"));
  for (const auto& [language, itsTexts] : common) {
    EXPECT_EQ(itsTexts.size(), common.at("english").size()) << language;
    for (const auto& [key, text] : itsTexts) {
      // Both sides are truth values: the text must be empty for these two languages and filled
      // everywhere else. Filling one of the two gaps would fail here as well.
      EXPECT_EQ(text.empty(), key == "choose-level" && (language == "russian" || language == "norwegian"))
          << language << key;
      expectReadable(text, Languages::CodeOf(language));
    }
    for (const char* link : {"!", "#"})
      EXPECT_NE(itsTexts.at("privacy-terms").find(link), std::string::npos) << language;
  }
  // The loops pass when a table is empty, so the count proves that the texts were really there.
  EXPECT_GT(texts, 1400);
}

}  // namespace
