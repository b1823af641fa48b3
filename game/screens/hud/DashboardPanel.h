#pragma once

#include "engine/ui/RectTransform.h"
#include "game/ui/windows/RectGroup.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class Car;

// One instrument: it follows a value of the player's car with a number, a needle or both.
class DashboardPanel : public engine::Component {
    DESCRIBED(DashboardPanel)

public:
    RectGroup rectGroup;
    engine::Handle<Nembrio::UI::Label> valueLabel;        // may be none
    engine::Handle<engine::Transform> pivot;              // of the needle; may be none
    float minAngle = 0;                                   // degrees, at 0
    float maxAngle = 0;                                   // and at the end of the scale
    float smoothTime = 0.15f;                             // seconds
    engine::Handle<engine::RectTransform> NavigationRect; // what is placed; none: its own rectangle

    // Both are 0 without a car.
    virtual float Value() = 0;
    virtual float ValueAtMaxAngle() = 0;

    void TrackFromNextLevel();
    virtual void StartTracking();
    virtual void PositionAndShow();

protected:
    static engine::Handle<Car> DrivenCar();
    virtual void UpdateCurrentValue();
    virtual std::string TextOf(int number) { return std::to_string(number); }
    float Shown() const { return currentValue; } // follows the value a little late

private:
    void DrawNumber();
    void DrawNeedle();

    float currentValue = 0;
    float smoothValue = 0;          // how fast it changes
    std::optional<float> lastValue; // that was drawn
    float fullScale = 0;            // of the last car, so that the needle sinks when that is gone
    std::string shownText;
    std::optional<float> shownAngle;
    engine::Subscription waiting;
    engine::Subscription tracking;
};

} // namespace Lotmark
