#pragma once

#include "game/rewind/ui/RewindPricesConfig.h"
#include "game/rewind/ui/TimeRewindHud.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine
namespace Nembrio::Audio {
class ICoreAudioSource;
}
namespace Nembrio::UI {
class Button;
class Label;
class Slider;
} // namespace Nembrio::UI

namespace Lotmark {

// The screen of the rewind. The player chooses a moment and pays to drive on from it, or leaves it as it was.
class UITimeRewindHud final : public TimeRewindHud {
    DESCRIBED(UITimeRewindHud)

public:
    // The rewind was forced on the player: leaving it without driving on fails the mission,
    inline static bool failMissionAfterExit = false;
    // and with the text of this key, if that flag is set.
    static engine::Ref<Nembrio::SmartProperty<std::string>> EndGameAnimationLocaleKey();
    static engine::Ref<Nembrio::SmartProperty<bool>> OverrideDefaultEndGameAnimationLocale();

    engine::Handle<Nembrio::UI::Label> costLabel;
    engine::Handle<Nembrio::UI::Label> reason; // why the rewind was forced on the player
    engine::Handle<engine::SceneObject> rewindForCurrencyText, rewindForVideoText; // captions of the button
    engine::Handle<Nembrio::UI::Button> exitButton;
    engine::Handle<Nembrio::UI::Label> exitLabel;
    engine::Handle<engine::SceneObject> infoPanel; // holds the price
    engine::Handle<Nembrio::UI::Slider> slider;
    engine::Handle<engine::Image> currencyImage;
    engine::Ref<engine::Sprite> goldIcon, diamondIcon, videoIcon;
    std::string rewindSoundKey;
    std::string goldCurrencyKey;
    std::string standardMissionPricesKey = "RewindPrices_Standard";
    std::string generatedMissionsPricesKey = "RewindPrices_Generated";
    std::string multiplayerMissionsPricesKey = "RewindPrices_Multiplayer";
    float stopOffset = 0.1f; // seconds for which the sound outlasts the slider's last move

    // A rewind that the player did not ask for, with a moment to see it: presses that were meant for the car
    // do nothing. It goes back for so many seconds at least.
    static void OpenUnasked(float leastSeconds = 0);
    static void NameCause(const std::string& key); // why it is forced on him: shown, also if he loses by it
    static void ForgetCause();                     // which must not count in the next one

    static bool IsFree(); // in the open world and in lessons
    static std::string EndGameAnimationLocale();

    int UseCount() const { return useCount; }
    void OnButtonCLick(); // drives on
    void ExitButtonClick();

    using TimeRewindHud::Enable;
    void Enable(Nembrio::UI::EnableCallArgs args) override; // within its own lock
    void OnFrame() override;
    void OnDestroyed() override { failMissionAfterExit = false; }

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnHidden() override;

private:
    engine::Ref<RewindPricesConfig> Prices() const;
    void CloseOpenWindow();
    void ShowExit();
    bool HasPrice() const;
    void UpdateCostLabel();
    void HandleSliderMoved(float);
    void HideOtherHuds();
    void ShowOtherHuds();
    void FailMission();
    void ResumeForVideo();
    static void Resume();

    static constexpr float sparedSeconds = 10;

    int useCount = 0;                 // paid rewinds in this level
    std::optional<RewindPrice> price; // of the next one; none while it is free or a video pays
    bool isForVideo = false;
    float sparedUntil = -1; // by the level's clock: who is forced back again so soon pays nothing
    std::int64_t openedInFrame = 0;
    std::vector<engine::Handle<Nembrio::UI::Window>> hiddenHuds;
    engine::Ref<Nembrio::Audio::ICoreAudioSource> rewindSound;
    double lastMoved = 0; // unscaled seconds
    engine::Subscription animationEnd;
};

} // namespace Lotmark
