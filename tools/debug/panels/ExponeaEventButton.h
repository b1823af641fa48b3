#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/common/analytics/EventData.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Analytics {

// One recent event in a tester's list. A click has the panel show its parameters.
class ExponeaEventButton final : public engine::Component {
    DESCRIBED(ExponeaEventButton)

public:
    inline static engine::Delegate<void(const EventData&)> exponeaDebugPanel; // the panel sets it

    engine::Handle<Nembrio::UI::Label> buttonLabel; // else the first below it
    EventData eventData;

    void SetEvent(EventData event); // and shows its time and name
    void OnEventButtonClicked();

    void OnCreated() override;
};

} // namespace Lotmark::Analytics
