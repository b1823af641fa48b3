/*
 * Routes counts by id to the badges of the shown group and keeps the rest in a static map. An
 * enabled group makes itself the shown one, takes in the kept counts and refreshes the sum; a
 * disabled group puts its counts back for the next.
 */
#include "game/ui/indicators/IndicatorGroup.h"

#include "framework/core/Core.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(IndicatorLink) {
    c.FIELD(id).FIELD(indicator);
}
DESCRIBE(IndicatorGroup) {
    c.Base<Component>().FIELD(label).FIELD(mainIndicator).FIELD(indicators);
}

void IndicatorGroup::Indicate(const std::string& id, int value) {
    if (!shown) return SaveIndicator(id, value);
    auto link = std::ranges::find(shown->indicators, id, &IndicatorLink::id);
    if (link == shown->indicators.end() || !link->indicator) return SaveIndicator(id, value);
    link->indicator->SetValue(value);
    RefreshMainIndicator();
}

void IndicatorGroup::RefreshMainIndicator() {
    if (!shown) return;
    int sum = 0;
    // A link without a badge adds 0.
    for (const IndicatorLink& link : shown->indicators) sum += link.indicator ? link.indicator->Value() : 0;
    if (shown->mainIndicator) shown->mainIndicator->SetValue(sum);
    MainIndicatorRequestRefresh.Raise();
}

void IndicatorGroup::SaveIndicator(const std::string& id, int value) {
    indicateWhenActive[id] = value;
    forgetting = Core::WillInitialize.Add([] { indicateWhenActive.clear(); }); // they were another profile's
}

void IndicatorGroup::LoadIndicators() {
    // The map is emptied before the loop because Indicate may save an id again, which must not
    // alter the map being walked.
    for (const auto& [id, value] : std::exchange(indicateWhenActive, {})) Indicate(id, value);
}

void IndicatorGroup::OnEnabled() {
    Init();
    LoadIndicators();
    RefreshMainIndicator();
}

void IndicatorGroup::OnDisabled() {
    // Another group may have been enabled before this one is disabled, and it must stay the shown
    // one.
    if (shown.Get() == this) shown = nullptr;
    for (const IndicatorLink& link : indicators) {
        if (link.indicator) SaveIndicator(link.id, link.indicator->Value());
    }
}

} // namespace Lotmark
