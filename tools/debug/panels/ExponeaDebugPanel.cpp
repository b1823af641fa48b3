/*
 * Lists the events the analytics reported lately and shows the parameters of the one clicked. Each
 * event sent makes SpawnEventButtons build the list again from the reporter's record. A click
 * travels from the button through its ExponeaEventButton and a shared delegate back to
 * DisplayEventParameters.
 */
#include "tools/debug/panels/ExponeaDebugPanel.h"

#include "game/common/analytics/ExponeaReporterModule.h"
#include "tools/debug/panels/ExponeaEventButton.h"

namespace Lotmark::Performance {

using namespace engine;

using Analytics::ExponeaEventButton;
using Analytics::ExponeaReporterModule;

DESCRIBE(ExponeaDebugPanel) {
    c.Base<DebugPanel>();
}

void ExponeaDebugPanel::Build(const Form& form) {
    form.Heading("Recent events");
    eventButtons = form.Column("Events");
    form.Heading("Parameters");
    paramsLabel = form.Label("No event is chosen.");
    form.Heading("Current values");
    std::string values = ExponeaReporterModule::GetTempParameters();
    // The keys scroll a panel by what they select, so the long text has a control below it.
    Handle<UI::Label> tempParamsLabel = form.Label(values);
    form.Button("Refresh", [tempParamsLabel] {
        tempParamsLabel->SetTextDirectly(ExponeaReporterModule::GetTempParameters());
    });
    // The delegate is static and shared by all event buttons, so the panel built last receives
    // their clicks.
    ExponeaEventButton::exponeaDebugPanel = {this, &ExponeaDebugPanel::DisplayEventParameters};
    following = ExponeaReporterModule::EventSent.Add(
        {this, [this](const std::string&, const Analytics::Parameters&) { SpawnEventButtons(); }});
    SpawnEventButtons();
}

void ExponeaDebugPanel::SpawnEventButtons() {
    const auto& events = ExponeaReporterModule::Current().lastEventsWithParameters;
    eventButtons.Clear();
    if (events.empty()) eventButtons.Label("Nothing has been reported yet.");
    eventButtons.Grid(int(events.size()), 2, [&](const Form& row, int i) {
        const Analytics::EventData& event = events[std::size_t(i)];
        // The button starts with an empty handler, because the real one needs the component that
        // is added to the button's object next.
        Handle<UI::Button> button = row.Button("EventButton" + event.eventName, [] {});
        Handle<ExponeaEventButton> holder = button->Object().Add<ExponeaEventButton>();
        // SetEvent takes its event by value, so the button keeps its own copy when the reporter's
        // record moves on.
        holder->SetEvent(event);
        button->Click.Add(holder.Get(), [holder](UI::Button&) { holder->OnEventButtonClicked(); });
    });
}

void ExponeaDebugPanel::DisplayEventParameters(const Analytics::EventData& event) {
    std::string text = event.displayName + "\n";
    // A parameter without a value is written as "null", so its key still shows.
    for (const auto& [key, value] : event.dict) text += key + ":" + (value ? value.ToText() : "null") + "\n";
    paramsLabel->SetTextDirectly(text);
}

} // namespace Lotmark::Performance
