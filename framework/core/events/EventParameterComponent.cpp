#include "framework/core/events/EventParameterComponent.h"

namespace Nembrio::Events {

DESCRIBE(EventParameterComponent) {
    c.Base<engine::Component>().FIELD(eventHost);
}

} // namespace Nembrio::Events
