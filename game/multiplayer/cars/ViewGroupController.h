#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {
class PlayerTransparency;
}

namespace Lotmark::Multiplayer {

class MultiplayerCarController;
class MultiplayerCollisionChecker;
class NetworkingViewController;

// Decides whether a networked car is solid, a ghost or hidden. It can be solid only in the local player's
// view group, and in the garage he sees no other group.
class ViewGroupController final : public engine::Component {
    DESCRIBED(ViewGroupController)

public:
    static constexpr int InvisibleGroupIndex = -1;
    static constexpr int NotInitializedGroupIndex = -2;

    engine::Handle<PlayerTransparency> transparencyController; // none: those on its object
    engine::Handle<MultiplayerCollisionChecker> collisionController;
    bool hideWhenNotOnGroup = false; // otherwise it shows as a ghost

    int ViewGroup() const { return viewGroup; } // of its owner
    bool IsVisible() const { return isVisible; }
    bool IsRewinding() const { return isRewinding; }

    void Initialize(); // once
    void SetViewGroup(int group);
    void UpdateVisibility() { Visibility(ViewCanShow()); } // after the local player's group has changed
    void SetRewinding(bool ownerRewinds);
    // Each step, for a car that another drives. It lets the player's car through after the first shove, and
    // at once when it is faster than such a car can be, in m/s, or has jumped into his.
    void YieldToPlayer(const NetworkingViewController& car, float fastest);
    int GetMyViewGroup();
    bool ViewCanShow(); // the groups are the same, or there is no local player

    void OnStarted() override { Initialize(); }

private:
    void Visibility(bool visibility);
    void SetVisibility(bool state);
    void SetCollision(bool state);
    void ShowMeshes(bool isInGroup);
    bool DrivesInto(const MultiplayerCarController& other, const NetworkingViewController& car) const;

    int viewGroup = 0;
    int viewGroupIndex = 0; // the local player's, as last read
    bool isInitialized = false;
    bool isVisible = true;
    bool isRewinding = false;
    bool internalVisible = true; // as the checker wishes
    bool internalCollision = true;
    int stepsOfShoving = 0;
};

} // namespace Lotmark::Multiplayer
