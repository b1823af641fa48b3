/*
 * Stamps an event with the local time. The member eventName is initialised first, because
 * displayName reads it.
 */
#include "game/common/analytics/EventData.h"

#include "engine/base/Clock.h"

namespace Lotmark::Analytics {

using namespace engine;

EventData::EventData(std::string name, Parameters parameters)
    : eventName(std::move(name)), displayName(ToText(Clock::LocalNow(), "HH:mm") + ":" + eventName),
      dict(std::move(parameters)) {}

} // namespace Lotmark::Analytics
