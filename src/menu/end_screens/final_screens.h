// The screens that end a game, a story and a video. Each recommends three other items with the cards of the menu.
//
//   FinalScreenManager::InstantiateFinalStoryScreen()->Show(0.5f);
//
// The screen belongs to the scene that has made it, and lies over it. Templates: "templates/FinalGameScreenCanvas" and
// so on.
#pragma once

#include <string>
#include <vector>

#include "menu/end_screens/final_game_character.h"
#include "menu/end_screens/final_game_particles.h"
#include "menu/menu_item.h"

namespace menu {

struct RecommendationCard {
  void Fields(engine::FieldList& f) { f("menuItem", _menuItem)("alternativePos", _alternativePos); }
  void SetupCard(const std::string& episode, catalogue::ItemType itemType, int gameIndex);
  void Show(float duration);
  void Hide(float duration);

  engine::Ref<MenuItem> _menuItem;
  engine::Ref<engine::SceneObject> _alternativePos;  // where it stands on screens of another shape
  float initScale = 1;
  std::string _episode;  // empty: there was nothing left to recommend, and the card stays away
  int _gameIndex = 0;
};

class FinalScreen : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnDestroyed() override;

  void Show(float duration);
  void Hide(float duration);  // -1: at once
  void UpdateChildStatus();   // the cards look again at what is on the device

  std::vector<RecommendationCard> cards;

 protected:
  virtual bool UsesAlternativePlaces() const = 0;
  virtual void ShowCards() = 0;  // once

  void HideCards();
  engine::Task<> BringInCards();        // one after the other
  void CentreCards(std::size_t count);  // when there are fewer than places

 private:
  engine::Ref<engine::Image> _fader;  // keeps fingers from what lies below
  engine::Ref<engine::CanvasGroup> canvasGroup;
  bool isFinalAnimationLaunched = false;
};

class FinalGameScreen : public FinalScreen {
 public:
  static inline engine::PerRun<engine::Ref<FinalGameScreen>> Instance;  // the last one that was made
  static inline engine::PerRun<engine::Event<>> OnGameLaunch;           // a recommended game is about to open

  void OnCreated() override;
  void OnDestroyed() override;
  engine::Task<> FadeBackCompletely();
  bool IsRecommendedPanelShown() const { return _isReccomendedPanelShown; }

 protected:
  bool UsesAlternativePlaces() const override;
  void ShowCards() override;

 private:
  engine::Task<> SetupCards();
  engine::Task<> ShowPanel();
  void ShowParticles();
  void ShowCharacter();
  void FinalRigAnimation() { _finalCharacterAnimation->PlayFunAnimation(); }

  engine::Ref<FinalGameParticles> _finalGameParticles;
  engine::Ref<FinalCharacterAnimation> _finalCharacterAnimation;
  bool _isReccomendedPanelShown = false;
};

// After a story or a video.
class FinalEpisodeScreen : public FinalScreen {
 protected:
  explicit FinalEpisodeScreen(catalogue::ItemType itemType) : itemType_(itemType) {}
  bool UsesAlternativePlaces() const override;
  void ShowCards() override;
  virtual const std::string& EndedEpisode() const = 0;
  virtual void CountForRating() const = 0;

 private:
  engine::Task<> SetupCards();
  engine::Task<> ShowPanel();
  std::vector<std::string> ChooseEpisodes() const;
  const catalogue::ItemType itemType_;
};

class FinalStoryScreen : public FinalEpisodeScreen {
 public:
  FinalStoryScreen() : FinalEpisodeScreen(catalogue::ItemType::Story) {}

 protected:
  const std::string& EndedEpisode() const override;
  void CountForRating() const override;
};

class FinalVideoScreen : public FinalEpisodeScreen {
 public:
  FinalVideoScreen() : FinalEpisodeScreen(catalogue::ItemType::Video) {}

 protected:
  const std::string& EndedEpisode() const override;
  void CountForRating() const override;
};

namespace FinalScreenManager {
inline engine::PerRun<engine::Ref<FinalGameScreen>> s_finalGameScreen;
inline engine::PerRun<engine::Ref<FinalStoryScreen>> s_finalStoryScreen;
inline engine::PerRun<engine::Ref<FinalVideoScreen>> s_finalVideoScreen;

// Hidden at first.
engine::Ref<FinalGameScreen> InstantiateFinalGameScreen();
engine::Ref<FinalStoryScreen> InstantiateFinalStoryScreen();
engine::Ref<FinalVideoScreen> InstantiateFinalVideoScreen();
}  // namespace FinalScreenManager

}  // namespace menu
