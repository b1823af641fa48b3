#pragma once

#include "engine/ui/EventHandler.h"
#include "game/common/properties/SliderSmartPropertyBinder.h"
#include "game/rewind/ui/TimeRewindHud.h"

namespace Lotmark {

// The slider of a rewind: 0 is the oldest recorded moment, 1 the newest.
class GameRewindSliderBinding final : public FloatSliderSmartPropertyBinder, public IRewindHudElement {
    DESCRIBED(GameRewindSliderBinding)

public:
    void Initialize(engine::Handle<BaseGameRecorder> recorder) override;

private:
    void HandleValueChanged(float value);

    engine::Handle<BaseGameRecorder> gameRecorder;
    std::vector<engine::Subscription> subscriptions;
};

// Moves the slider for as long as it is pressed, or the player steers to its side; the longer, the faster.
class MoveRecording final : public engine::Component, public engine::EventHandler, public IRewindHudElement {
    DESCRIBED(MoveRecording)

public:
    enum class Direction { Increasing = 1, Decreasing = -1 };

    Direction direction = Direction::Increasing;
    float moveSpeed = 0; // seconds that it moves in a sixtieth of a second, for each second that it is held
    std::string sliderPropertyName = "timeRewindValue";

    void Initialize(engine::Handle<BaseGameRecorder> recorder) override;

    void OnEnabled() override;
    void OnFrame() override;
    void OnPointerDown(engine::PointerEvent&) override { isPressed = true; }
    void OnPointerUp(engine::PointerEvent&) override { isPressed = false; }
    void OnPointerExit(engine::PointerEvent&) override { isPressed = false; }

private:
    bool IsKeyHeld();
    bool OpenerStaysDown(); // the key that began the rewind also goes back

    engine::Handle<BaseGameRecorder> gameRecorder;
    engine::Ref<Nembrio::SmartProperty<float>> sliderValue;
    float heldFor = 0; // seconds
    float openerDownFor = 0;
    bool isPressed = false;
    bool keyCounts = false; // not while it is still down from driving
};

// Starts a rewind by key, or says that the level has none.
class RewindKey final : public engine::Component {
    DESCRIBED(RewindKey)

public:
    void OnFrame() override;

private:
    bool wasDriving = false; // the gamepad's button also closes windows, the rewind's among them
};

} // namespace Lotmark
