#pragma once

#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// The store whose values follow a player from machine to machine, his saved games, and codes for rewards.
class CloudDebugPanel final : public DebugPanel {
    DESCRIBED(CloudDebugPanel)

public:
    bool IsOffered() const override; // with partners only

    void OnDisabled() override { following.clear(); }

private:
    void Build(const Form& form) override;
    void AddValues(const Form& form);
    void AddOthers(const Form& form);
    engine::Routine Refresh();

    engine::Handle<KeyValueLabel> player;
    engine::Handle<KeyValueLabel> state;
    engine::Handle<KeyValueLabel> user;
    engine::Handle<UI::Label> cloudCopy;
    engine::Handle<UI::Label> deviceCopy;
    std::vector<engine::Subscription> following;
};

} // namespace Lotmark::Performance
