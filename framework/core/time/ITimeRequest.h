#pragma once

#include "engine/base/DateTime.h"
#include "framework/core/time/ServerDateTimeConfigNode.h"

namespace Nembrio::ServerTime {

// One question for the time. The configuration names the class.
class ITimeRequest {
public:
    virtual ~ITimeRequest() = default;

    virtual bool NeedsAddress() const = 0;
    virtual void Send(const ServerDateTimeConfigNode& settings) = 0;

    engine::Event<const std::string&> ParseError;             // the answer was no date
    engine::Event<std::optional<engine::DateTime>> Completed; // once: the local time, or none
};

} // namespace Nembrio::ServerTime
