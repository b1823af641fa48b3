#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/ui/windows/HudWindow.h"

namespace engine {
class Image;
}

namespace Lotmark {

// Shows how well the car stands in its bay. A binder moves the bar; this colours it and sets the tick.
class ParkingIndicatorHud final : public Nembrio::UI::HudWindow {
    DESCRIBED(ParkingIndicatorHud)

public:
    static constexpr const char* windowKey = "ParkingIndicatorHud";

    engine::Handle<engine::Image> fill;
    engine::Handle<engine::RectTransform> tick; // is anchored at the required precision
    engine::Color belowColor;
    engine::Color enoughColor;

protected:
    void Initialize() override;
    void OnWillShow() override;

private:
    void ShowVerdict(bool isEnough);
    void ShowRequired();
};

} // namespace Lotmark
