#pragma once

#include "game/vehicles/cameras/CameraController.h"

namespace OrbitingFollowCamera {
class EndGameAnimation;
}

namespace Lotmark::Cameras {

class MirrorCameras;

// Ties the follow camera to the game: puts it on each new vehicle, and runs the cabin view with its mirrors
// and the view from the front while the vehicle reverses. The gameplay state has one.
class LotmarkCamera : public engine::Described {
    DESCRIBED(LotmarkCamera)

public:
    static constexpr std::string_view BackCameraID = "back";
    static constexpr std::string_view CabinCameraID = "cabin";
    static constexpr std::string_view FrontCameraID = "front";
    static constexpr std::string_view TopCameraID = "top";
    static constexpr std::string_view HoodCameraID = "Hood";

    float automaticPositionChangeSwitchBuffer = 1.1f; // metres per second, either way

    void Initialize();
    void Deinitialize();

    OrbitingFollowCamera::CameraController& CameraController() const { return *controller; }
    engine::Handle<OrbitingFollowCamera::CameraBehaviour> CameraBehaviour() const {
        return controller->Behaviour();
    }
    engine::Handle<OrbitingFollowCamera::EndGameAnimation> EndGameAnimation() const {
        return endGameAnimation;
    }
    engine::Handle<engine::Camera> Camera() const { return controller->Camera(); }
    void EnableCameraFreeMove(bool enable);
    void LookAhead(); // ends the view from the front that came by reversing

    bool IsCabinView() const { return isCabinView; }
    inline static engine::Event<bool> CabinViewIsSet; // at every change of the view

private:
    void InitializeObstacleCheck();
    void GameplayState_VehicleLoaded();
    void GameplayState_VehicleDestroyed();
    void OnCameraRelativePositionChanged(const std::string& newRelativePosition);
    void ChooseTarget();
    void ActivateCabView();
    void DeactivateCabView();
    void AutomaticPositionChange();
    void EndOrbitWhenDriving();

    engine::Ref<OrbitingFollowCamera::CameraController> controller;
    engine::Handle<OrbitingFollowCamera::EndGameAnimation> endGameAnimation;
    engine::Handle<MirrorCameras> mirrorCameras;
    bool isCabinView = false;
    bool isInside = false;                      // the view rides on the vehicle, as from its bonnet
    std::string previousCameraID{BackCameraID}; // before the vehicle reversed
    bool looksBack = false;                     // since then, and no other view was taken

    std::vector<engine::Subscription> subscriptions;
    engine::Subscription watchingReverse;
    engine::Subscription watchingOrbit;
    float secondsUnheld = 0; // that an orbit has been left alone at speed
    engine::Subscription movingMirrors;
};

} // namespace Lotmark::Cameras
