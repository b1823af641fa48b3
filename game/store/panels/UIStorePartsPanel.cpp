/*
 * Adds a countdown to a tab whose offers change at set hours. Showing the panel sets the end time,
 * fills the tiles and starts a routine that writes the remaining time and shows the panel again
 * once the end has passed. Hiding it stops the routine.
 */
#include "game/store/panels/UIStorePartsPanel.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/store/tiles/UIStoreItem.h"

namespace Shop {

using namespace engine;

DESCRIBE(UIStorePartsPanel) {
    c.Base<UIStoreItemsPanel>().FIELD(timer).FIELD(timerPanel);
}
DESCRIBE(UIStoreFreePanel) {
    c.Base<UIStorePartsPanel>();
}

namespace {

// After the last one of the day comes midnight, as 24.
int GetClosestChangeHour(int currentHour) {
    std::vector<int> hours = StoreOfferedItems::GetChangeHours();
    // Needs the hours in ascending order and takes the first that is strictly later. With 6, 12
    // and 18, hour 12 gives 18, and hour 18 gives 24.
    auto next = std::ranges::upper_bound(hours, currentHour);
    return next == hours.end() ? 24 : *next;
}

} // namespace

void UIStorePartsPanel::OnCreated() {
    Core::Store()->ItemConsumed.Add(this, &UIStorePartsPanel::RefreshBadges);
}

void UIStorePartsPanel::ShowPanel() {
    UpdateEndTime(); // first: a change hour that passes between the two then causes one more filling
    UIStoreItemsPanel::ShowPanel();
    timerPanel->SetActive(true);
    // The routine itself calls this method at the end of a countdown; the check keeps it from
    // starting a second one beside it.
    if (!runningTimer.IsRunning()) runningTimer = Start(OfferChangeTimer());
}

void UIStorePartsPanel::HidePanel() {
    runningTimer.Stop();
    timerPanel->SetActive(false);
    UIStoreItemsPanel::HidePanel();
}

void UIStorePartsPanel::UpdateEndTime() {
    DateTime now = StoreOfferedItems::CurrentTime();
    // 24 hours on today's date is the next midnight, so no case for the day's end is needed: at
    // 21:30 that leaves 02:30:00.
    EndTime = now.Date() + TimeSpan::FromHours(GetClosestChangeHour(now.Hour()));
    Nembrio::Log::InfoFormat("Current: {0} Remaining: {1} End: {2}", ToText(now), ToText(EndTime - now),
                             ToText(EndTime));
}

std::string UIStorePartsPanel::RemainingTimeText() const {
    // The end can pass between two checks; the text then stays at zero.
    return ToText(std::max(RemainingTime(), TimeSpan()), R"(hh\:mm\:ss)");
}

Routine UIStorePartsPanel::OfferChangeTimer() {
    while (true) {
        timer->SetParameters(RemainingTimeText());
        co_await RealSeconds(1);
        // This moves EndTime on, so the loop goes straight into the next countdown.
        if (RemainingTime() < TimeSpan()) ShowPanel();
    }
}

void UIStorePartsPanel::RefreshBadges(const std::string&) {
    for (const Handle<UIStoreItem>& item : ShownItems()) item->DisplayFreePanel();
}

} // namespace Shop
