#pragma once

#include "game/world/weather/DayNightCycle.h"
#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// Shows and sets the hour and the pace of the day, and starts a storm.
class WeatherDebugPanel final : public DebugPanel {
    DESCRIBED(WeatherDebugPanel)

public:
    void Refresh();

private:
    void Build(const Form& form) override;
    void AddCycleButtons(const Form& form);
    void AddTiming(const Form& form, const std::string& caption, float Weather::DayNightCycle::*timing);
    engine::Routine KeepRefreshing();

    engine::Handle<Weather::DayNightCycle> dayNightCycle;
    std::vector<engine::Handle<KeyValueLabel>> labels;
    engine::Handle<PropertySlider> currentTimeSlider;
};

} // namespace Lotmark::Performance
