#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// On the sign of a joint mission's trigger: how many of its slots are taken.
class WaitingPlayersLabel final : public engine::Component {
    DESCRIBED(WaitingPlayersLabel)

public:
    engine::Handle<Nembrio::UI::Label> label;

    void OnStarted() override;

private:
    void Show();
};

} // namespace Lotmark
