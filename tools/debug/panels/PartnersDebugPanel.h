#pragma once

#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// What each partner was told last, and what no screen of the game asks of the social network.
class PartnersDebugPanel final : public DebugPanel {
    DESCRIBED(PartnersDebugPanel)

public:
    bool IsOffered() const override; // with partners only

    void OnDisabled() override { following.clear(); }

private:
    void Build(const Form& form) override;
    static void AddTesterScreens(const Form& form);
    void AddRequests(const Form& form);
    void AddStarts(const Form& form);
    engine::Routine ShowStarted();
    engine::Routine ShowCalls(Form calls);

    std::vector<engine::Subscription> following;
    std::vector<std::pair<std::string, engine::Handle<KeyValueLabel>>> states; // by the partners' tags
};

} // namespace Lotmark::Performance
