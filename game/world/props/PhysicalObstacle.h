#pragma once

#include "engine/base/Box.h"
#include "engine/base/Quaternion.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"
#include "game/common/config/PhysicalObstacleSettings.h"

namespace engine {
class Material;
class MeshRenderer;
class PhysicsMaterial;
class RigidBody;
} // namespace engine

namespace Lotmark {

enum class ObstacleSettingsSource : std::int32_t {
    DEFAULT_PRESET,
    ENUMS_PRESET,
    MANUAL_PRESET,
    CONFIG_PRESET
};
enum class ObstacleWeight : std::int32_t { LIGHT, MEDIUM, Heavy };
enum class MaterialType : std::int32_t { METAL, WOOD, RUBBER, NONE };
enum class CollisionBehaviour : std::int32_t { BOUNCE, SLIDE, STABLE, NEUTRAL };
enum class TransparentMaterial : std::int32_t { UNIVERSALS };

// A prop that is fixed scenery until a vehicle comes close, and a body from then until it lies still again.
// Once a player has moved it, the traffic pushes it too. What belongs to the town goes back to its place with
// a rewind and with the next level, and when nobody looks.
class PhysicalObstacle final : public engine::Component {
    DESCRIBED(PhysicalObstacle)

public:
    ObstacleSettingsSource obstacleSettingsSource = ObstacleSettingsSource::DEFAULT_PRESET;
    std::string presetId = "Default";
    PhysicalObstacleSettings physicalObstacleSettings;
    bool overrideGlobalSettings = false;
    GlobalPhysicalObstacleSettings globalPhysicalObstacleSettings;
    float rigidbodySleepThreshold = 10;
    bool triggerByTag = false;
    engine::Handle<engine::SceneObject> objectToSwitch; // stands in until there is a body

    // For ENUMS_PRESET.
    ObstacleWeight obstacleWeight = {};
    MaterialType materialType = {};
    CollisionBehaviour collisionBehaviour = {};
    bool allowPhysicMaterials = false;

    // For SetMaterialsToTransparent.
    bool createTransparentMaterial = false;
    TransparentMaterial transparentMaterial = {};

    // Found or made where they are missing.
    engine::Handle<engine::Collider> triggerCollider;
    engine::Handle<engine::Collider> collisionCollider;
    std::vector<engine::Handle<engine::MeshRenderer>> objectRenderers;
    engine::Ref<engine::PhysicsMaterial> physicMaterial;
    std::vector<engine::Ref<engine::Material>> materialsToFadeOut;

    static float GetKineticEnergy(const engine::Handle<engine::RigidBody>& body); // a tenth of its momentum

    void GetSettings();
    void GenerateSettingsFromEnums();
    void Init(); // makes the body, kinematic
    void TurnPhysics(bool isOn, bool init);
    void SwitchObstacleObject(bool activateObstacle);
    void StartFading();

    void GetMaterialsToFadeOut();
    void SetMaterialsAlpha(float alpha);
    void SetMaterialsToTransparent();
    void SwitchRenderers();

    void OnCreated() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;
    void OnContactEnter(const engine::Contact& contact) override;

private:
    struct Home {
        engine::Vector3 position;
        engine::Quaternion rotation;
        float leftAt = 0; // by the level's clock
    };

    void MakeColliders();
    void RememberHome();
    bool IsAway() const;
    bool HasSlippedThroughGround() const;
    void GoHome();
    bool IsInView() const;
    engine::Routine GoHomeUnseen();
    bool EndsContact(const engine::Collider& collider) const;
    engine::Routine FadeLater();
    engine::Routine StandUntilTouched();
    engine::Routine Settle();

    engine::LayerMask vehiclesLayer, trafficLayer;
    engine::Box bounds; // of the first renderer, along the obstacle's own axes
    engine::Handle<engine::RigidBody> body;
    engine::RunningRoutine settling;
    std::optional<Home> home; // from the first contact on
    bool isOfTown = false;
    bool isPlayerInTrigger = false;
    bool isTouched = false; // by something that moves, since it was set free
    bool isFading = false;
};

// A scene may have one; nothing depends on it.
class PhysicsSimulation final : public engine::Component {
    DESCRIBED(PhysicsSimulation)
};

} // namespace Lotmark
