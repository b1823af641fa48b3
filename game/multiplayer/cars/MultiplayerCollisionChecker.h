#pragma once

#include "engine/base/Box.h"
#include "engine/physics/Collider.h"
#include "framework/core/config/ConfigNode.h"

namespace Lotmark::Multiplayer {

class NetworkingViewController;

enum class CollisionCheckType {
    CheckBox,   // anything in the box counts
    OverlapBox, // all but the own colliders
};

// The settings of a checker, for a configuration. A checker itself goes by its template.
class CollisionCheckerConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(CollisionCheckerConfig)

public:
    engine::LayerMask castMask;
    std::string disabledLayer;
    std::string enabledLayer;
    std::string enabledAsOtherLayer;

    int castMaskInt() const { return int(castMask.bits); }
    std::string Key() const override { return "CollisionCheckerConfig"; }
};

// Puts the colliders of a networked car on the layer of ghosts or of solid cars. A ghost asks to be solid
// again once it stands inside nothing; the ViewGroupController beside it hears that, and decides.
class MultiplayerCollisionChecker final : public engine::Component {
    DESCRIBED(MultiplayerCollisionChecker)

public:
    CollisionCheckType checkType = CollisionCheckType::OverlapBox;
    engine::LayerMask castMask;      // what keeps it a ghost; none: nothing does
    std::string disabledLayer;       // of a ghost
    std::string enabledLayer;        // of the own car, and of what is no player's
    std::string enabledAsOtherLayer; // of another player's
    // Empty: all solid ones of the networked object, a trailer's too.
    std::vector<engine::Handle<engine::Collider>> colliders;
    engine::Box boxCastBounds; // seen from its object; empty: around the colliders below that

    engine::Event<bool> SetVisibility;
    engine::Event<bool> SetCollision;
    engine::Event<bool, bool> SetTransparent; // whether, and at once

    void Initialize(); // it begins as a ghost
    void SetCollisionAndVisibility(bool areOff);
    void SetCollisionEnabled(bool state);
    void SetColliderLayer(const std::string& layer);
    bool GetCollisionState() const { return !enabledName.empty() && currentLayer == enabledName; } // solid

    // Whether its box would reach into that of another's anywhere on its way.
    bool WouldTouch(const MultiplayerCollisionChecker& other, const engine::Vector3& way) const;
    bool InCollisionState();                                   // whether it stands inside something
    bool CollisionState() const { return collisionCount > 0; } // of the last test, with the own colliders
    std::span<const engine::Handle<engine::Collider>> OverlapColliders() const;

    void RestoreIfClear();                             // asks at once, if it may
    void StopRestoring() { restoreCollisions.Stop(); } // until collisions are next disabled
    bool IsRestoring() const { return restoreCollisions.IsRunning(); }

    void GetColliders();
    void SetBoxCastBoundsSize();

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    // The box around another body of the same vehicle.
    struct TowedBox {
        engine::Handle<engine::SceneObject> body;
        engine::Box bounds;
    };

    engine::SceneObject& Whole() const;
    engine::Box BoxAround(const engine::SceneObject& part) const;
    bool Overlaps(const engine::Transform& part, const engine::Box& bounds);
    bool IsInside(const engine::Collider& other) const;
    bool HasSyncData() const;
    bool IsAlone() const;
    void StartRestoring();
    engine::Routine Restore();

    engine::Handle<NetworkingViewController> playersCar;
    std::vector<TowedBox> towedBoxes;
    std::string enabledName;
    std::string currentLayer;
    engine::RunningRoutine restoreCollisions;
    std::array<engine::Handle<engine::Collider>, 8> checkResults;
    int collisionCount = 0;
};

} // namespace Lotmark::Multiplayer
