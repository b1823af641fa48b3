#include "game/ui/indicators/IndicatorGroup.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(IndicatorLink) {
    c.FIELD(id).FIELD(indicator);
}
DESCRIBE(IndicatorGroup) {
    c.Base<Component>().FIELD(mainIndicator).FIELD(indicators);
}

void IndicatorGroup::Indicate(const std::string& id, int value) {
    if (!shown) {
        indicateWhenActive[id] = value;
        return;
    }
    auto link = std::ranges::find(shown->indicators, id, &IndicatorLink::id);
    if (link == shown->indicators.end() || !link->indicator) return;
    link->indicator->SetValue(value);
    shown->RefreshMainIndicator();
}

void IndicatorGroup::RefreshMainIndicator() {
    int sum = 0;
    for (const IndicatorLink& link : indicators) sum += link.indicator ? link.indicator->Value() : 0;
    if (mainIndicator) mainIndicator->SetValue(sum);
    MainIndicatorRequestRefresh.Raise();
}

void IndicatorGroup::OnEnabled() {
    shown = this;
    for (const auto& [id, value] : std::exchange(indicateWhenActive, {})) Indicate(id, value);
    RefreshMainIndicator();
}

void IndicatorGroup::OnDisabled() {
    shown = nullptr;
    for (const IndicatorLink& link : indicators) {
        if (link.indicator) indicateWhenActive[link.id] = link.indicator->Value();
    }
}

} // namespace Lotmark
