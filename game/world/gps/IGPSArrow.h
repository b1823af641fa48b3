#pragma once

#include "engine/base/Quaternion.h"

namespace TrafficSystem::GPS {

// One of the arrows on the road.
class IGPSArrow {
public:
    virtual ~IGPSArrow() = default;

    virtual bool Enabled() const = 0;
    virtual void Enable(bool enable) = 0;
    virtual void SetPosition(const engine::Vector3& position) = 0;
    virtual void SetRotation(const engine::Quaternion& rotation) = 0;
    virtual void SetTilt(const engine::Vector3& degrees) = 0; // of its visible part
};

} // namespace TrafficSystem::GPS
