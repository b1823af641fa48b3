/*
 * Shows the state of the day and night cycle and lets it be changed. Build takes the cycle from
 * the WeatherManager and makes a label for each entry of GetInfo, then a slider, buttons and
 * fields that act on the cycle directly. Refresh copies the current values into the labels and the
 * slider, once a second through KeepRefreshing and at once after a press of Refresh or of a timing
 * button.
 */
#include "tools/debug/settings/WeatherDebugPanel.h"

#include "engine/base/Number.h"
#include "game/world/weather/RainSystem.h"
#include "game/world/weather/WeatherManager.h"

#include <cmath>

namespace Lotmark::Performance {

using namespace engine;

using Weather::DayNightCycle;
using Weather::WeatherManager;

DESCRIBE(WeatherDebugPanel) {
    c.Base<DebugPanel>();
}

void WeatherDebugPanel::Build(const Form& form) {
    Handle<WeatherManager> weather = WeatherManager::Instance();
    dayNightCycle = weather ? weather->dayNightCycle : nullptr;
    // Without a cycle none of the widgets below may be built, since they use it without a check.
    if (!dayNightCycle) return void(form.Label("There is no day and night here."));
    labels.clear();
    for (const auto& [key, value] : dayNightCycle->GetInfo()) labels.push_back(form.Pair(key, value));
    currentTimeSlider = form.Slider(
        "Time of day", {0, 1}, [this] { return dayNightCycle->CurrentTime(); },
        [this](float time) { dayNightCycle->SetCurrentTime(time); });
    AddCycleButtons(form.Row());
    AddTiming(form.Row(), "Cycle time", &DayNightCycle::cycleTime);
    AddTiming(form.Row(), "Update time", &DayNightCycle::updateTime);
    AddTiming(form.Row(), "Night multiplier", &DayNightCycle::updateTimeNightMultiplier);
    form.Switch("Fog", dayNightCycle->useFog, [this](bool isOn) { dayNightCycle->useFog = isOn; });
    if (weather->rainSystem)
        form.Button("Start a storm", [weather] { weather->StartFalling(*weather->rainSystem); });
    // Started last, when the labels and the slider that Refresh uses exist.
    Start(KeepRefreshing());
}

void WeatherDebugPanel::AddCycleButtons(const Form& form) {
    form.Button("Start", [this] { dayNightCycle->StartCycle(); });
    form.Button("Stop", [this] { dayNightCycle->StopCycle(); });
    form.Button("Restart", [this] {
        dayNightCycle->SetCurrentTime(dayNightCycle->startingTime);
        dayNightCycle->StartCycle();
    });
    form.Button("Refresh", [this] { Refresh(); });
}

void WeatherDebugPanel::AddTiming(const Form& form, const std::string& caption,
                                  float DayNightCycle::*timing) {
    Handle<UI::InputField> field = form.Field(caption, ToText((*dayNightCycle).*timing));
    form.Button("Set " + Culture::Invariant().Lower(caption), [this, field, timing] {
        float& value = (*dayNightCycle).*timing;
        // Text that is no number becomes 0 and is refused, as are zero, negative and infinite
        // input; the field then shows the old value again. "2.5" is stored.
        float typed = ParseFloat(field->Text()).value_or(0);
        if (std::isfinite(typed) && typed > 0) value = typed;
        field->SetText(ToText(value));
        Refresh();
    });
}

void WeatherDebugPanel::Refresh() {
    // Refresh is public and may be called when Build has found no cycle; then there is no slider
    // either.
    if (!dayNightCycle) return;
    const auto& info = dayNightCycle->GetInfo();
    for (const Handle<KeyValueLabel>& label : labels) {
        if (const std::string* value = info.Find(label->key)) label->SetLabels(label->key, *value);
    }
    currentTimeSlider->Refresh();
}

Routine WeatherDebugPanel::KeepRefreshing() {
    while (true) {
        co_await Seconds(1);
        Refresh();
    }
}

} // namespace Lotmark::Performance
