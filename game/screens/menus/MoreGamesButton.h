#pragma once

#include "framework/ui/controls/Button.h"

namespace Lotmark {

// Leads to the publisher's other games. The button is there only while the plug-ins have a list of them.
class MoreGamesButton final : public engine::Component {
    DESCRIBED(MoreGamesButton)

public:
    engine::Handle<Nembrio::UI::Button> button; // below this object

    void Show();

    void OnFrame() override;

private:
    void End(bool wasShown);

    engine::Subscription failing, hiding; // after a press, until the list is gone
};

} // namespace Lotmark
