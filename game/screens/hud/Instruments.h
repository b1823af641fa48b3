#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/screens/hud/DashboardPanel.h"

namespace Lotmark {

// The speed in the player's unit, red above the limit. Its scale ends at the first car's top speed in km/h,
// in either unit.
class Speedometer final : public DashboardPanel {
    DESCRIBED(Speedometer)

public:
    engine::Handle<Nembrio::UI::Label> unitDescription; // may be none
    engine::Color tooFast = engine::Color::Red();       // of the number

    float Value() override;
    float ValueAtMaxAngle() override;
    void StartTracking() override;

protected:
    void UpdateCurrentValue() override;

private:
    void Warn();

    engine::Ref<Nembrio::SmartProperty<bool>> isMph;
    std::optional<bool> showsMph;
    std::optional<float> maxSpeed; // km/h
    std::optional<engine::Color> calm;
};

// The limit that holds for the player, as its sign has it, wherever speed is judged.
class SpeedLimitSign final : public DashboardPanel {
    DESCRIBED(SpeedLimitSign)

public:
    SpeedLimitSign() { smoothTime = 0; }

    engine::Handle<engine::SceneObject> sign; // all that is seen

    static std::optional<int> Limit(); // in the player's unit
    float Value() override { return float(Limit().value_or(0)); }
    float ValueAtMaxAngle() override { return 0; }

protected:
    void UpdateCurrentValue() override;
};

// The engine's speed, up to 8,000 turns a minute.
class Tachometer final : public DashboardPanel {
    DESCRIBED(Tachometer)

public:
    float Value() override;
    float ValueAtMaxAngle() override { return DrivenCar() ? 8000 : 0; }
};

// The gear as a lever names it: R, N, 1, 2 and so on.
class GearLabel final : public DashboardPanel {
    DESCRIBED(GearLabel)

public:
    GearLabel() { smoothTime = 0; }

    float Value() override; // counted from neutral
    float ValueAtMaxAngle() override;

protected:
    std::string TextOf(int number) override;
};

} // namespace Lotmark
