#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/screens/hud/DashboardPanel.h"

namespace Lotmark {

// The speed in the player's unit. Its scale ends at the first car's top speed in km/h, in either unit.
class Speedometer final : public DashboardPanel {
    DESCRIBED(Speedometer)

public:
    engine::Handle<Nembrio::UI::Label> unitDescription; // may be none

    float Value() override;
    float ValueAtMaxAngle() override;
    void StartTracking() override;

protected:
    void UpdateCurrentValue() override;

private:
    engine::Ref<Nembrio::SmartProperty<bool>> isMph;
    std::optional<bool> showsMph;
    std::optional<float> maxSpeed; // km/h
};

// The engine's speed, up to 8,000 turns a minute.
class Tachometer final : public DashboardPanel {
    DESCRIBED(Tachometer)

public:
    float Value() override;
    float ValueAtMaxAngle() override { return PlayersCar() ? 8000 : 0; }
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
