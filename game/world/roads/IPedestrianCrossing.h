#pragma once

namespace TrafficSystem {

// A zebra whose lights follow the arm of a crossroad below which it stands.
class IPedestrianCrossing {
public:
    virtual ~IPedestrianCrossing() = default;

    virtual void SetCrossingActive(bool isActive) = 0;
    virtual void SetRedLight() = 0; // nobody may set out
    virtual void SetGreenLight() = 0;
};

} // namespace TrafficSystem
