/*
 * Lets the player start a rewind and move through it. RewindKey asks for the start while he
 * drives. After that a shared float property from 0 to 1 is the hub: the slider and MoveRecording
 * write to it, and GameRewindSliderBinding turns each change into a recorder time. Initialize has
 * to run before MoveRecording can move anything, as it supplies the recorder and the property.
 */
#include "game/rewind/ui/RewindControls.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/input/Input.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Slider.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/ui/messages/MessageBase.h"
#include "game/ui/messages/MessagesWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GameRewindSliderBinding) {
    c.Base<FloatSliderSmartPropertyBinder>().Base<IRewindHudElement>();
}

DESCRIBE(MoveRecording::Direction) {
    c.VALUE(Increasing).VALUE(Decreasing);
}

DESCRIBE(MoveRecording) {
    c.Base<Component>().Base<EventHandler>().Base<IRewindHudElement>();
    c.FIELD(direction).FIELD(moveSpeed).FIELD(sliderPropertyName);
}

DESCRIBE(RewindKey) {
    c.Base<Component>();
}

void GameRewindSliderBinding::Initialize(Handle<BaseGameRecorder> recorder) {
    gameRecorder = recorder;
    auto share = Core::Data()->GetTemporaryProperty<float>(smartPropertyKey);
    BindSliderToProperty(share);
    // Drops the subscriptions of an earlier Initialize, so that one change is not handled twice.
    subscriptions.clear();
    subscriptions.push_back(
        share->ValueChanged.Add({this, [this](float value) { HandleValueChanged(value); }}));
    // The slider writes only to the property; the recorder hears of it through the subscription
    // above.
    subscriptions.push_back(slider->ValueChanged.Add([share](float value) { share->SetValue(value); }));
    subscriptions.push_back(BaseGameRecorder::StateChanged.Add([share](RecorderState state) {
        // A rewind begins at the newest moment, whatever value the last one left behind.
        if (state == RecorderState::Rewinding) share->SetValue(1);
    }));
}

void GameRewindSliderBinding::HandleValueChanged(float value) {
    if (!gameRecorder) return;
    // With a recording from 10 to 30 seconds, a value of 0.25 gives 15.
    gameRecorder->SetTime(Lerp(gameRecorder->RecordingStartTime(), gameRecorder->RecordingEndTime(), value));
}

void MoveRecording::Initialize(Handle<BaseGameRecorder> recorder) {
    gameRecorder = recorder;
    // Has to be the same key as the slider binding's, or the movement does not reach the recorder.
    sliderValue = Core::Data()->GetTemporaryProperty<float>(sliderPropertyName);
}

void MoveRecording::OnEnabled() {
    // A key still down from driving does not count until it has been seen released once.
    isPressed = keyCounts = false;
    heldFor = openerDownFor = 0;
}

bool MoveRecording::IsKeyHeld() {
    // Multiplying by the direction, 1 or -1, lets one test serve both sides: an axis of -0.8 gives
    // 0.8 for Decreasing.
    bool isHeld = input.Axis("Horizontal") * float(direction) > 0.5f ||
                  input.IsButtonHeld(direction == Direction::Increasing ? "MoveRight" : "MoveLeft");
    keyCounts = keyCounts || !isHeld;
    // A focused window silences the keys, but not the pointer, which OnFrame checks by itself.
    return ((isHeld && keyCounts) || OpenerStaysDown()) && !Core::UI()->GetCurrentFocusedWindow();
}

bool MoveRecording::OpenerStaysDown() {
    constexpr float longestTap = 0.25f; // seconds
    const bool isDown = direction == Direction::Decreasing && input.IsButtonHeld("Rewind");
    // Releasing the key starts the count afresh, so a tap of 0.2 seconds opens the rewind without
    // moving it. Only the Decreasing side reacts to this key.
    openerDownFor = isDown ? openerDownFor + Clock::UnscaledFrameTime() : 0;
    return openerDownFor > longestTap;
}

void MoveRecording::OnFrame() {
    constexpr float stepsPerSecond = 60;
    if ((!IsKeyHeld() && !isPressed) || !gameRecorder) {
        heldFor = 0;
        return;
    }
    // Unscaled, so that the slider keeps its pace even if game time is slowed or stopped.
    const float seconds = Clock::UnscaledFrameTime();
    // The speed grows with the time held, so the frame's middle, `heldFor + seconds / 2`, gives
    // its exact mean and the way does not depend on the frame rate. With a moveSpeed of 0.1, one
    // second covers 3 seconds of recording, whether as one frame or as two halves of 0.75 and
    // 2.25.
    const float way = moveSpeed * float(direction) * (heldFor + seconds / 2) * stepsPerSecond * seconds;
    heldFor += seconds;
    const float start = gameRecorder->RecordingStartTime(), end = gameRecorder->RecordingEndTime();
    // An empty recording would divide by zero. From 10 to 30 seconds, at 20 and with a way of -3,
    // the value becomes 0.35; beyond either end it is clamped.
    if (end > start)
        sliderValue->SetValue(Clamp01((gameRecorder->ElapsedTime() - start + way) / (end - start)));
}

void RewindKey::OnFrame() {
    Handle<BaseGameRecorder> recorder = BaseGameRecorder::Instance();
    bool isDriving =
        recorder && recorder->recorderState == RecorderState::Recording && Moment::PlayerDrives();
    // The exchange stands first so that `wasDriving` is updated on each frame. Driving must have
    // held on the previous frame too, so a press that closes a window and returns to driving does
    // not start a rewind.
    if (!std::exchange(wasDriving, isDriving) || !isDriving || !input.ButtonWentDown("Rewind")) return;

    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    if (mission && mission->timeRewindEnabled && recorder->RecordingEnabled())
        return GameplayCommands::StartTimeRewind();
    auto message = Make<MessageBase>();
    message->SetText("rewind.notHere");
    if (auto messages = MessagesWindow::Init()) messages->DisplayMessageForced("UITextPopup", message);
}

} // namespace Lotmark
