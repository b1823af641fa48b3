#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Animator;
class Camera;
} // namespace engine

namespace Lotmark::Garage {

// Something that a garage can show: it comes forward, and the garage's camera glides to its view.
class GarageObject : public engine::Component {
    DESCRIBED(GarageObject)

public:
    engine::Handle<engine::Camera> cameraAnchor; // never drawn; the garage's camera takes its place
    engine::Vector3 garageObjectShown;           // below its parent
    engine::Vector3 garageObjectHidden;
    float cameraZPos = 0; // for designers; nothing reads it

    const std::string& GarageObjectType() const { return garageObjectType; } // the id of its vehicle
    void SetGarageObjectType(const std::string& type);

    virtual void Show();
    virtual void Hide();
    bool IsOnShow() const { return isOnShow; }
    void FinishSlide(); // at once

    void OnCreated() override { InitParameters(); }

protected:
    virtual void InitParameters();
    virtual void OnGarageObjectTypeChanged() { InitParameters(); }

    virtual void StartShowAnim();
    virtual void StartHideAnim();
    virtual void ShowByReplace();
    virtual void HideByReplace();
    virtual void ShowByTransition();
    virtual void HideByTransition();
    virtual void StartCameraMovement();

    // For what moves along with a slide.
    virtual void SetAdditionalTransitions() {}
    virtual void UpdateAdditionalTransitions(float /*progress*/, bool /*isShowing*/) {}
    virtual void ShowingEnded() {}
    virtual void HidingEnded() {}

    void SlideTo(const engine::Vector3& localPosition, bool isShowing);
    void GlideCameraTo(engine::Handle<engine::Camera> view, float speed);

    engine::Quaternion garageObjectRotation;
    engine::Handle<engine::Animator> animator;
    bool isOnShow = false;

private:
    engine::Routine Sliding(bool isShowing);
    engine::Routine CameraMovement(engine::Handle<engine::Camera> view, float speed);

    std::string garageObjectType;
    engine::Vector3 targetPosition;
    engine::RunningRoutine slide;
    engine::RunningRoutine glide;
};

} // namespace Lotmark::Garage
