#include "framework/core/events/Event.h"

namespace Nembrio::Events {

using namespace engine;
using PlainEvent = Event<>;
using BoolEvent = Event<bool>;
using FloatEvent = Event<float>;
using TextEvent = Event<std::string>;

DESCRIBE(PlainEvent) {
    c.Name("Nembrio.Events.Event").Base<Calls>();
}
DESCRIBE(BoolEvent) {
    c.Name("Nembrio.Events.BoolEvent").Base<Calls>();
}
DESCRIBE(FloatEvent) {
    c.Name("Nembrio.Events.FloatEvent").Base<Calls>();
}
DESCRIBE(TextEvent) {
    c.Name("Nembrio.Events.TextEvent").Base<Calls>();
}

} // namespace Nembrio::Events
