#pragma once

namespace TrafficSystem {

// A sign that shows the limit of the lane that names it.
class ISpeedSign {
public:
    virtual ~ISpeedSign() = default;
    virtual void SetSpeedText(int speed) = 0; // km/h
};

} // namespace TrafficSystem
