#pragma once

namespace Nembrio::ServerTime {

// A stopwatch that starts when it is made. The configuration names the class.
class ISpanSource {
public:
    virtual ~ISpanSource() = default;
    virtual double SecondsSinceReceived() const = 0;
};

} // namespace Nembrio::ServerTime
