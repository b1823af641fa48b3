#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"

namespace Nembrio::Audio {

// Asks each frame whether what somebody waits for has happened, and then tells them once.
class Supervisor final : public engine::Component, public engine::OnlyOne<Supervisor> {
    DESCRIBED(Supervisor)

public:
    static engine::Handle<Supervisor> Instance(); // made on first use
    // First asked in the next round. No condition holds at once; a request whose owner died is dropped.
    static void Observe(engine::Delegate<bool()> condition, engine::Delegate<void()> fulfilled);
    static void StopWatchingAll();
    static void Deinitialize();

    void OnFrame() override;

private:
    struct ObservationRequest {
        engine::Delegate<bool()> condition;
        engine::Delegate<void()> fulfilled;
    };

    std::vector<ObservationRequest> observedObjects;
    std::vector<engine::Delegate<void()>> due;
};

} // namespace Nembrio::Audio
