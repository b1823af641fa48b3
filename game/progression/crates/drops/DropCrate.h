#pragma once

#include "game/progression/crates/drops/DropObject.h"
#include "game/world/triggers/TriggerObject.h"

namespace engine {
class ParticleSystem;
}

namespace Lotmark {

// A crate that has fallen on the town. It opens for every player who drives into it before it is gone. In a
// mission it would open behind a running clock, and one of a kind that a patch has taken out has no contents,
// so neither is to be seen.
class DropCrate final : public DropObject {
    DESCRIBED(DropCrate)

public:
    static constexpr float openingTime = 1.5f; // seconds from the claim to the contents

    std::string crateID;
    std::string textToShowOnClaim; // the key of what the other players read
    engine::Handle<engine::ParticleSystem> particles;
    int claimant = 0; // the other player who has driven into it

    inline static engine::Event<> OnCrateClaimed; // by this player, once its contents are his

    void GetCrate(); // only the first call counts
    void PLayParticles();

    void OnStarted() override;
    void OnDestroyed() override;

private:
    void ShowWhereItOpens();

    bool isClaimed = false;
};

// Claims the crate above it for the player's own car.
class DropCrateTrigger final : public TriggerObject {
    DESCRIBED(DropCrateTrigger)

protected:
    bool isCurrentPlayerVehicle(const engine::Collider& collider) const override;
    void CallTriggerEnter(engine::Handle<engine::Collider> other) override;
};

} // namespace Lotmark
