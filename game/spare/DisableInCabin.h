#pragma once

#include "engine/scene/Component.h"

namespace Weather {

// Hides its object while the player looks from the cabin.
class DisableInCabin final : public engine::Component {
    DESCRIBED(DisableInCabin)

public:
    void OnCreated() override;

private:
    void FollowView(const std::string& positionId);
};

} // namespace Weather
