#include "framework/core/events/EventParameterComponent.h"

namespace Nembrio::Events {

using namespace engine;

DESCRIBE(EventParameterComponent) {
    c.Base<Component>().FIELD(eventHost);
}

} // namespace Nembrio::Events
