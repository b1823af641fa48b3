#include "framework/ui/states/ActivitySubstate.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IActivityService.h"

namespace Nembrio {

using namespace engine;

DESCRIBE(ActivitySubstate) {
    c.Base<States::SubState>();
}

namespace {

IActivityService::Callback OneOf(ActivitySubstate::Callback success, ActivitySubstate::Callback cancel) {
    return [success, cancel](bool succeeded) {
        if (const ActivitySubstate::Callback& callback = succeeded ? success : cancel) callback();
    };
}

} // namespace

void ActivitySubstate::Enter(bool withTransition, Callback successCallback, Callback cancelCallback) {
    if (Core::Activity()) Core::Activity()->Enter(withTransition, OneOf(successCallback, cancelCallback));
}

void ActivitySubstate::Exit(bool withTransition, Callback successCallback, Callback cancelCallback) {
    if (Core::Activity()) Core::Activity()->Exit(withTransition, OneOf(successCallback, cancelCallback));
}

void ActivitySubstate::ProcessBackRequest() {
    Log::Info("ActivitySubstate blocking back requests during activity");
}

void ActivitySubstate::BecameActive(const Ref<State>& previousActiveState) {
    Log::InfoFormat("ActivitySubstate became active over '{0}'",
                    previousActiveState ? previousActiveState->Identifier() : "");
    SubState::BecameActive(previousActiveState);
}

} // namespace Nembrio
