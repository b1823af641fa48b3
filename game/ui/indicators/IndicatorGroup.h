#pragma once

#include "game/ui/indicators/Indicator.h"

#include <map>

namespace Lotmark {

struct IndicatorLink {
    std::string id;
    engine::Handle<Indicator> indicator;
};

// The badges of one screen by their ids, and one with their sum. Counts that no shown group has a badge for
// are kept for the next.
class IndicatorGroup final : public engine::Component {
    DESCRIBED(IndicatorGroup)

public:
    engine::Handle<Nembrio::UI::Label> label;
    engine::Handle<Indicator> mainIndicator;
    std::vector<IndicatorLink> indicators;

    inline static engine::Event<> MainIndicatorRequestRefresh; // the sum was worked out anew

    static void Indicate(const std::string& id, int value);
    static void RefreshMainIndicator();
    static void SaveIndicator(const std::string& id, int value); // for the next group that is shown
    static void LoadIndicators();

    void Init() { shown = this; }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    inline static engine::Handle<IndicatorGroup> shown;
    inline static std::map<std::string, int> indicateWhenActive;
    inline static engine::Subscription forgetting;
};

} // namespace Lotmark
