/*
 * Runs one rewind from its opening to payment or exit. Opening locks the car and the window
 * hierarchy and puts away the HUDs in view. Whenever the recorder sets another moment, the cost is
 * worked out anew, and the button charges what was worked out last. When the window has hidden,
 * the static failMissionAfterExit decides between failing the mission and bringing the HUDs back.
 * So driving on must clear that flag first, and a cause must be named before the window opens.
 */
#include "game/rewind/ui/UITimeRewindHud.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/Slider.h"
#include "framework/ui/kit/KeyHint.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/Hierarchy.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/store/StoreUtils.h"
#include "game/ui/windows/BlockRequestBack.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UITimeRewindHud) {
    c.Base<TimeRewindHud>().FIELD(costLabel).FIELD(rewindForCurrencyText).FIELD(rewindForVideoText);
    c.FIELD(reason).FIELD(exitButton).FIELD(exitLabel).FIELD(infoPanel).FIELD(slider).FIELD(currencyImage);
    c.FIELD(goldIcon).FIELD(diamondIcon).FIELD(videoIcon).FIELD(rewindSoundKey).FIELD(goldCurrencyKey);
    c.FIELD(standardMissionPricesKey).FIELD(generatedMissionsPricesKey).FIELD(multiplayerMissionsPricesKey);
    c.FIELD(stopOffset).METHOD(OnButtonCLick).METHOD(ExitButtonClick);
}

Ref<Nembrio::SmartProperty<std::string>> UITimeRewindHud::EndGameAnimationLocaleKey() {
    return Core::Data()->GetTemporaryProperty<std::string>("EndGameAnimationDefaultLocale");
}

Ref<Nembrio::SmartProperty<bool>> UITimeRewindHud::OverrideDefaultEndGameAnimationLocale() {
    return Core::Data()->GetTemporaryProperty<bool>("OverrideDefaultEndGameAnimationLocalePropertyKey");
}

std::string UITimeRewindHud::EndGameAnimationLocale() {
    bool isOverridden = OverrideDefaultEndGameAnimationLocale()->Value();
    return isOverridden ? EndGameAnimationLocaleKey()->Value() : "UIFailScreenDefaultFail";
}

bool UITimeRewindHud::IsFree() {
    return Moment::isOpenWorld || Moment::IsLesson();
}

void UITimeRewindHud::Initialize() {
    TimeRewindHud::Initialize();
    // A new level starts again at the first price tier. Its clock starts anew too, so an old
    // sparedUntil could excuse a rewind there; -1 excuses none.
    GameplayEvents::LevelLoaded.Add(this, [this] {
        useCount = 0;
        sparedUntil = -1;
    });
    // Whether there is a price depends on having gone back, so it can change with each moment
    // chosen. While hidden this can wait, since OnWillShow works it out too.
    BaseGameRecorder::TimeSet.Add(this, [this](float) {
        if (IsVisible()) UpdateCostLabel();
    });
    slider->ValueChanged.Add(this, &UITimeRewindHud::HandleSliderMoved);
}

void UITimeRewindHud::OpenUnasked(float leastSeconds) {
    constexpr double momentToSee = 1.5; // seconds; for the first third it goes back by itself
    // Set before the rewind starts, because the window reads it while opening, for the caption of
    // the exit and for the price.
    failMissionAfterExit = !IsFree();
    if (auto recorder = BaseGameRecorder::Instance()) recorder->StartRewind(leastSeconds);
    // If no rewind came about, the flag and the cause are dropped here; otherwise they would turn
    // the next voluntary rewind into a forced one.
    Moment::isRewinding ? input.IgnorePresses(momentToSee) : ForgetCause();
}

void UITimeRewindHud::NameCause(const std::string& key) {
    EndGameAnimationLocaleKey()->SetValue(key);
    OverrideDefaultEndGameAnimationLocale()->SetValue(true);
}

void UITimeRewindHud::ForgetCause() {
    failMissionAfterExit = false;
    OverrideDefaultEndGameAnimationLocale()->SetValue(false);
}

// Showing and hiding.

void UITimeRewindHud::OnWillShow() {
    TimeRewindHud::OnWillShow();
    // Lets the slider and exit handlers tell what belongs to the opening itself from what the
    // player does afterwards.
    openedInFrame = Clock::FrameCount();
    GameplayCommands::LockPhysicsInMyCar(this);
    HideOtherHuds();
    CloseOpenWindow();
    if (ParentHierarchy()) ParentHierarchy()->Lock(*this); // also what stays in view hears no key
    ShowExit();
    reason->SetText(EndGameAnimationLocale());
    reason->Object().SetActive(OverrideDefaultEndGameAnimationLocale()->Value());
    if (auto back = Get<BlockRequestBackPublic>()) back->ChangeButtonToExecute(exitButton);
    UpdateCostLabel();
}

// One that opened just before would be locked and in the way.
void UITimeRewindHud::CloseOpenWindow() {
    if (Handle<Nembrio::UI::IWindow> open = Core::UI()->GetCurrentFocusedWindow()) open->Hide();
}

void UITimeRewindHud::ShowExit() {
    exitButton->Object().SetActive(!IsFree());
    exitLabel->SetText(failMissionAfterExit ? "rewind.lose" : "rewind.exit");
    exitButton->Get<Nembrio::UI::KeyHint>()->binding = failMissionAfterExit ? "Pause" : "Cancel";
}

void UITimeRewindHud::OnShown() {
    TimeRewindHud::OnShown();
    Core::Audio()->SetMute(false);
}

void UITimeRewindHud::OnHidden() {
    TimeRewindHud::OnHidden();
    if (rewindSound) rewindSound->Stop();
    if (ParentHierarchy()) ParentHierarchy()->Unlock(this);
    // The flag is cleared as it is read, so it can't fail a later rewind. The override of the text
    // is reset only afterwards, because FailMission still takes its text from
    // EndGameAnimationLocale.
    std::exchange(failMissionAfterExit, false) ? FailMission() : ShowOtherHuds();
    OverrideDefaultEndGameAnimationLocale()->SetValue(false);
    GameplayCommands::UnlockPhysicsInMyCar(this);
}

void UITimeRewindHud::Enable(Nembrio::UI::EnableCallArgs args) {
    // OnWillShow locks the hierarchy that this window belongs to; the override keeps the window
    // itself usable under that lock.
    args.OverrideHierarchyLock = true;
    TimeRewindHud::Enable(args);
}

void UITimeRewindHud::HideOtherHuds() {
    // Only HUDs that were in view are remembered, so that ShowOtherHuds doesn't bring up one that
    // was hidden anyway. If the rewind opens again before they are back, they are skipped here but
    // are still in the list.
    auto hide = [this](Handle<Nembrio::UI::Window> hud) {
        if (!hud || hud->IsHidden() || hud->IsHiding()) return;
        hud->HideWithoutTransition();
        hiddenHuds.push_back(hud);
    };
    for (const char* key : {"SteeringHud", "UIGameplayButtonsHUD", "uiDashboard", "UINavigationMinimap",
                            "UISidePanel", "EmoticonWindow", "ParkingIndicatorHud"})
        hide(Core::UI()->GetWindow<Nembrio::UI::Window>(key));
}

void UITimeRewindHud::ShowOtherHuds() {
    animationEnd.End();
    // The list is emptied as it is taken, so a second call shows nothing again.
    for (const Handle<Nembrio::UI::Window>& hud : std::exchange(hiddenHuds, {})) {
        if (hud) hud->ShowWithoutTransition();
    }
}

void UITimeRewindHud::FailMission() {
    auto animation = PlayersCar::Camera()->EndGameAnimation();
    // Subscribed before the animation is started, so that its end can't be missed. Until then the
    // HUDs stay away; ShowOtherHuds ends the subscription itself.
    animationEnd = animation->AnimationFinished.Add({this, &UITimeRewindHud::ShowOtherHuds});
    GameplayCommands::SetEndGameAnimationLocaleKey(EndGameAnimationLocale());
    GameplayCommands::PlayForcedEndGameAnimation(true);
    GameplayCommands::AbandonMissionOnPedestrianHit();
    GameplayCommands::OnLevelAbadoned();
}

// Choosing a moment.

// The window has no focus, so no selected button hears the key.
void UITimeRewindHud::OnFrame() {
    Handle<MapWindow> map = Core::UI()->GetWindow<MapWindow>();
    // The map is asked for separately, so it counts as being in front even when it is not the
    // focused window.
    bool isOnTop = !Core::UI()->GetCurrentFocusedWindow() && (!map || map->IsHidden());
    if (auto back = Get<BlockRequestBackPublic>())
        back->SetEnabled(isOnTop); // a popup, the shop or the map needs that key
    if (isOnTop && IsEnabled() && input.ButtonWentDown("Submit")) OnButtonCLick();
    // Measured in unscaled time, so the sound also ends while the game's time is slowed or stands
    // still.
    if (rewindSound && rewindSound->IsPlaying() && Clock::UnscaledTime() - lastMoved > stopOffset)
        rewindSound->Stop();
}

void UITimeRewindHud::HandleSliderMoved(float) {
    // A change in the frame of opening is not taken for a move by the player and makes no sound.
    if (!IsVisible() || Clock::FrameCount() == openedInFrame) return;
    lastMoved = Clock::UnscaledTime();
    if (!rewindSound) rewindSound = Core::Audio()->GetAudioSource(rewindSoundKey, &Object());
    if (rewindSound && !rewindSound->IsPlaying()) rewindSound->Play();
}

// Paying and leaving.

Ref<RewindPricesConfig> UITimeRewindHud::Prices() const {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    // A mission that is both generated and multiplayer takes the generated prices; without a
    // mission the standard ones hold.
    const std::string& key = mission && mission->IsGenerated()     ? generatedMissionsPricesKey
                             : mission && mission->IsMultiplayer() ? multiplayerMissionsPricesKey
                                                                   : standardMissionPricesKey;
    return Core::Config()->GetDeserializedPropertyTree<RewindPricesConfig>(key);
}

// Nothing is paid for where nothing is gained.
bool UITimeRewindHud::HasPrice() const {
    Handle<BaseGameRecorder> recorder = BaseGameRecorder::Instance();
    if (!recorder || IsFree()) return false;
    // Only a forced rewind can be spared. If the player drives on from one with the clock at 42,
    // sparedUntil becomes 52: forced back again at 50 he pays nothing, at 52 he pays.
    bool isSpared = failMissionAfterExit && recorder->ElapsedTime() < sparedUntil;
    return !isSpared && recorder->HasGoneBack();
}

void UITimeRewindHud::UpdateCostLabel() {
    // No price leaves prices null, which leaves both isForVideo and price unset, and the button
    // then drives on for free. An available video goes before currency; where there is none, the
    // table's price is the fallback.
    Ref<RewindPricesConfig> prices = HasPrice() ? Prices() : nullptr;
    isForVideo = prices && prices->videoAsPrice && Core::Adverts()->Videos().IsAvailable(prices->videoKey);
    price.reset();
    if (prices && !isForVideo)
        price = prices->PriceOf(LevelsConfigHelper::CountCompletedStandardMissions(), useCount);

    infoPanel->SetActive(price || isForVideo);
    rewindForVideoText->SetActive(isForVideo);
    rewindForCurrencyText->SetActive(!isForVideo);
    costLabel->Object().SetActive(bool(price));
    currencyImage->SetSprite(!price                               ? videoIcon
                             : price->currency == goldCurrencyKey ? goldIcon
                                                                  : diamondIcon);
    if (price) costLabel->SetContent(int(price->amount));
}

void UITimeRewindHud::OnButtonCLick() {
    if (!Moment::isRewinding) return;
    if (isForVideo) return ResumeForVideo();
    // Without enough currency the rewind stays open and nothing is counted, so the same price
    // still stands after a visit to the shop.
    if (price && !Core::Store()->TryReduceCurrency(price->currency, price->amount))
        return Shop::StoreUtils::ShowNotEnoughPopup(price->currency);
    // Free and spared rewinds and those paid by video don't raise the price of the next one.
    if (price) ++useCount;
    // This must come before Resume, which clears the flag. A spared rewind sets the time anew as
    // well.
    if (failMissionAfterExit) sparedUntil = BaseGameRecorder::Instance()->ElapsedTime() + sparedSeconds;
    Resume();
}

void UITimeRewindHud::ResumeForVideo() {
    using Nembrio::Advertisements::VideoPlaybackResult;
    // The video ends later, when the rewind may already be over, hence the check of isRewinding.
    // Resume is static and the prices are captured, so the callback needs nothing from this
    // window, which may be gone by then.
    auto ended = [prices = Prices()](const std::string& key, VideoPlaybackResult result) {
        if (result != VideoPlaybackResult::Finished || key != prices->videoKey) return;
        if (!Moment::isRewinding) return;
        Resume();
        BaseGameRecorder::Instance()->TakeOffTheClock(prices->timeGainAfterVideoRewind);
    };
    Core::Adverts()->Videos().Show(Prices()->videoKey, ended);
}

void UITimeRewindHud::Resume() {
    // Cleared before the rewind stops; otherwise OnHidden would fail the mission though the player
    // drives on.
    failMissionAfterExit = false;
    GameplayCommands::StopTimeRewindRegular();
}

// The gamepad's button that opens it is also the back key. A free rewind shows no exit, and there that key
// drives on. Where the exit loses the mission, that button does nothing.
void UITimeRewindHud::ExitButtonClick() {
    // Without the check of the frame, the press that opened the window could close it at once.
    if (!Moment::isRewinding || Clock::FrameCount() == openedInFrame) return;
    if (IsFree()) return Resume();
    if (!failMissionAfterExit) return BaseGameRecorder::Instance()->UndoRewind();
    // Once confirmed, the rewind stops with failMissionAfterExit still set, and that is what makes
    // OnHidden fail the mission.
    if (!input.ButtonWentDown("Rewind"))
        UIPopup::Show("LoseMission", true, nullptr, [] { GameplayCommands::StopTimeRewindRegular(); });
}

} // namespace Lotmark
