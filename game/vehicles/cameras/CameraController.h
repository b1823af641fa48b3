#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/vehicles/cameras/CameraBehaviour.h"
#include "game/vehicles/cameras/OrbitingFollowCameraConfig.h"

namespace engine {
class Camera;
}
namespace Nembrio::UI {
class IWindow;
}

namespace OrbitingFollowCamera {

class CameraFreeMove;

// Chooses the view, hands it to the rig, and keeps the windows with which the player changes it.
class CameraController : public engine::Described {
    DESCRIBED(CameraController)

public:
    static constexpr std::string_view selectedRelativePositionKey = "selectedRelativePositionKey";

    void Initialize(); // finds the rig in the loaded scenes, or makes one
    void Initialize(engine::Handle<engine::Transform> target);
    void Deinitialize();

    // Without profile the default one counts, without position the one that the player chose last.
    void SetTarget(engine::Handle<engine::Transform> target);
    void SetTarget(engine::Handle<engine::Transform> target, std::string_view profileID);
    void SetTarget(engine::Handle<engine::Transform> target, std::string_view profileID,
                   std::string_view relativePosition);

    // What is unknown changes nothing.
    void SetProfile(std::string_view profileID);
    void SetRelativePosition(std::string_view relativePositionID);
    void SetRelativePosition(engine::Ref<RelativePosition> position);
    void SaveRelativePosition(); // as the player's choice; not for automatic and passing views
    // The view that the player has, also while he orbits.
    const engine::Ref<RelativePosition>& NamedPosition() const { return namedPosition; }
    void EndOrbit(); // glides back to it; a distance that he chose stays
    // Takes the one view for the other, unless the player has chosen a third.
    void Replace(const engine::Ref<RelativePosition>& position, engine::Ref<RelativePosition> next);

    engine::Ref<CameraProfile> GetProfile(std::string_view profileID) const;
    // When only another profile has it, that one becomes the current one.
    engine::Ref<RelativePosition> GetRelativePosition(std::string_view relativePositionID);
    int GetSelectedRelativePositionIndex() const; // in the current profile; 0 when it is not there

    const engine::Ref<OrbitingFollowCameraConfig>& Config() const { return config; }
    const engine::Ref<CameraProfile>& CurrentProfile() const { return currentProfile; }
    const engine::Ref<RelativePosition>& CurrentRelativePosition() const { return currentPosition; }
    bool Shows(std::string_view relativePositionID) const;
    engine::Handle<CameraBehaviour> Behaviour() const { return behaviour; }
    engine::Handle<engine::Camera> Camera() const;
    engine::Handle<CameraFreeMove> FreeMove() const { return cameraFreeMove; } // may be none

    engine::Event<const std::string&> CameraRelativePositionChanged; // its id
    engine::Event<const engine::Ref<CameraProfile>&> CameraProfileChanged;
    inline static engine::Event<> CameraAttached; // to a target

private:
    void LoadFreeMoveHud();
    void SetCurrentProfile(engine::Ref<CameraProfile> profile);
    void InitializeHUD();
    void Apply(const RelativePosition& position);
    void OnCameraFreeMoveBeginDrag();

    engine::Ref<OrbitingFollowCameraConfig> config;
    engine::Ref<Nembrio::SmartProperty<std::string>> selectedRelativePosition;
    engine::Ref<CameraProfile> currentProfile;
    engine::Ref<RelativePosition> currentPosition;
    engine::Ref<RelativePosition> namedPosition;
    std::optional<float> chosenDistance; // metres; by the player's hand since he took the view
    engine::Handle<CameraBehaviour> behaviour;
    engine::Handle<CameraFreeMove> cameraFreeMove;
    engine::Handle<Nembrio::UI::IWindow> cameraFreeMoveHud;
    engine::Handle<Nembrio::UI::IWindow> cameraSwitchHud;
    std::string lastSwitchHudPath;
};

} // namespace OrbitingFollowCamera
