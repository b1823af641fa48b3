/*
 * Starts the rings that fill during a wait: it zeroes the elapsed time, shows the window of the
 * given key and ties its slider to that time. From then on the slider follows the property.
 */
#include "game/missions/waypoints/WaitTimerWindows.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Slider.h"
#include "game/common/properties/SliderSmartPropertyBinder.h"
#include "game/missions/finish/DriverHints.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(WaitTimerWindow) {
    c.Base<Nembrio::UI::HudWindow>();
}
DESCRIBE(UIWaypointSliderTimer) {
    c.Base<WaitTimerWindow>();
}
DESCRIBE(UIPatrolStartTimer) {
    c.Base<WaitTimerWindow>();
}

void WaitTimerWindow::Begin(std::string_view windowKey, Ref<Nembrio::SmartProperty<float>> elapsed,
                            float seconds) {
    // Reset before the window is looked for, so that the time starts at zero even where no ring
    // shows.
    elapsed->SetValue(0);
    Handle<WaitTimerWindow> window = Core::UI()->GetWindow<WaitTimerWindow>(windowKey);
    if (!window || seconds <= 0) return;
    DriverHints::SetWindowShown(windowKey, true);
    Handle<FloatSliderSmartPropertyBinder> binder = window->GetBelow<FloatSliderSmartPropertyBinder>(true);
    // The property is given away here, so it cannot be used below.
    binder->BindSliderToProperty(std::move(elapsed));
    binder->slider->SetMaxValue(seconds);
    binder->slider->SetValue(0);
}

} // namespace Lotmark
