#pragma once

#include "game/common/analytics/EventData.h"
#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// The latest events of the analytics, the parameters of one of them, and the reporter's present values.
class ExponeaDebugPanel final : public DebugPanel {
    DESCRIBED(ExponeaDebugPanel)

public:
    void DisplayEventParameters(const Analytics::EventData& event);

    void OnDisabled() override { following.End(); }

private:
    void Build(const Form& form) override;
    void SpawnEventButtons();

    Form eventButtons;
    engine::Handle<UI::Label> paramsLabel;
    engine::Subscription following;
};

} // namespace Lotmark::Performance
