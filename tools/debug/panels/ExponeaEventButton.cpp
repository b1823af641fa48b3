/*
 * Keeps a copy of one reported event, shows its display name on a label and hands the event to the
 * shared delegate on a click.
 */
#include "tools/debug/panels/ExponeaEventButton.h"

#include "framework/ui/localization/Label.h"

namespace Lotmark::Analytics {

DESCRIBE(ExponeaEventButton) {
    c.Base<engine::Component>().FIELD(buttonLabel).METHOD(OnEventButtonClicked);
}

void ExponeaEventButton::OnCreated() {
    if (!buttonLabel) buttonLabel = Object().GetBelow<Nembrio::UI::Label>();
}

void ExponeaEventButton::SetEvent(EventData event) {
    eventData = std::move(event);
    buttonLabel->SetTextDirectly(eventData.displayName);
}

void ExponeaEventButton::OnEventButtonClicked() {
    // Until a panel has set the delegate, a click does nothing.
    if (exponeaDebugPanel) exponeaDebugPanel(eventData);
}

} // namespace Lotmark::Analytics
