#pragma once

#include "framework/core/utilities/Callbacks.h"
#include "framework/ui/states/State.h"

namespace Nembrio::States {

class StateService;

// A state that lies over the main state for a while and leaves by itself.
class SubState : public State {
    DESCRIBED(SubState)

public:
    engine::Event<engine::Ref<SubState>> WillLeave;
    engine::Event<engine::Ref<SubState>> WillAbort;

    virtual void Leave(); // the state below becomes active again
    void Abort();         // a switch of the main state takes it away

protected:
    SubState() = default;

    virtual void Aborted() {}

private:
    friend class StateService;

    engine::Handle<StateService> stateService;       // once it was entered
    Callbacks<engine::Ref<SubState>> leaveCallbacks; // of those who entered it
};

} // namespace Nembrio::States
