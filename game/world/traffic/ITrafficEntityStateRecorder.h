#pragma once

namespace TrafficSystem {

// Keeps the past of one car or person, for the rewind. It sits on the object above the entity.
class ITrafficEntityStateRecorder {
public:
    virtual ~ITrafficEntityStateRecorder() = default;

    virtual void RestartClear() = 0;  // forgets all
    virtual void InitVariables() = 0; // begins with the entity as it is now
};

} // namespace TrafficSystem
