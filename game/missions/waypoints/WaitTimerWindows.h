#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/ui/windows/HudWindow.h"

namespace Lotmark {

// Base of the rings that fill while the player waits at a waypoint.
class WaitTimerWindow : public Nembrio::UI::HudWindow {
    DESCRIBED(WaitTimerWindow)

public:
    // The window of that key follows `elapsed` up to so many seconds. It does not show for none.
    static void Begin(std::string_view windowKey, engine::Ref<Nembrio::SmartProperty<float>> elapsed,
                      float seconds);
};

// The ring of bus stops.
class UIWaypointSliderTimer final : public WaitTimerWindow {
    DESCRIBED(UIWaypointSliderTimer)

public:
    static constexpr const char* windowKey = "UIWaypointStartTimer";
};

// The ring of patrol points.
class UIPatrolStartTimer final : public WaitTimerWindow {
    DESCRIBED(UIPatrolStartTimer)

public:
    static constexpr const char* windowKey = "UIPatrolStartTimer";
};

} // namespace Lotmark
