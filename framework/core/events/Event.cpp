#include "framework/core/events/Event.h"

namespace Nembrio::Events {

using PlainEvent = Event<>;
using BoolEvent = Event<bool>;
using FloatEvent = Event<float>;
using TextEvent = Event<std::string>;

DESCRIBE(PlainEvent) {
    c.Name("Nembrio.Events.Event").Base<engine::Calls>();
}
DESCRIBE(BoolEvent) {
    c.Name("Nembrio.Events.BoolEvent").Base<engine::Calls>();
}
DESCRIBE(FloatEvent) {
    c.Name("Nembrio.Events.FloatEvent").Base<engine::Calls>();
}
DESCRIBE(TextEvent) {
    c.Name("Nembrio.Events.TextEvent").Base<engine::Calls>();
}

} // namespace Nembrio::Events
