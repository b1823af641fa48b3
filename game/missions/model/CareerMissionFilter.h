#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class LotmarkMission;

// Picks the missions that a marker or a timer cares for.
class IMissionFilter {
public:
    virtual ~IMissionFilter() = default;
    virtual bool IsValid(const engine::Ref<LotmarkMission>& mission) const = 0;
};

// Takes the missions of the career: neither generated, nor joint, nor limited in their attempts.
class CareerMissionFilter : public engine::Component, public IMissionFilter {
    DESCRIBED(CareerMissionFilter)

public:
    bool IsValid(const engine::Ref<LotmarkMission>& mission) const override;
};

} // namespace Lotmark
