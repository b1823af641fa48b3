#include "framework/ui/states/CoreStates.h"

namespace Nembrio::States {

DESCRIBE(CoreInitState) {
    c.Base<State>();
}
DESCRIBE(CoreIdleState) {
    c.Base<State>();
}
DESCRIBE(CoreTransitionState) {
    c.Base<State>();
}

} // namespace Nembrio::States
