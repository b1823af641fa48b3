#pragma once

#include "game/garage/cars/GarageObject.h"

namespace engine {
class Template;
}

namespace Lotmark::Garage {

class CustomizableParts;
class GarageCarUI;

// A bay of a garage with the model of its car, the panel above it and the views that the camera has of it.
class GarageCar : public GarageObject {
    DESCRIBED(GarageCar)

public:
    engine::Ref<engine::Template> UITemplate; // of the floating panel; may be none
    engine::Vector3 focusOffset;
    engine::Handle<engine::Camera> focusCamera;
    int wheelsAnimDir = 1;
    std::string slideSoundKey;

    static std::string ModelPath(const std::string& carID);

    // These are made anew with each vehicle.
    engine::Handle<engine::SceneObject> Model() const { return model; }
    const engine::Box& Bounds() const { return bounds; } // of the model, in this object's axes
    std::array<engine::Vector3, 8> Corners() const;      // of these bounds
    engine::Handle<CustomizableParts> customizableParts; // may be none
    engine::Handle<GarageCarUI> CarUI;

    void Show() override;
    void Hide() override;
    void SetCovered(bool isCovered); // an empty bay shows a cover in place of the car
    void RefreshUpgrade();
    virtual void Focus();
    virtual void Unfocus();
    void MovePosition(); // a little forward

    void MoveCameraTo(engine::Handle<engine::Camera> view, float speed) { GlideCameraTo(view, speed); }
    void ResetCamera(float speed) { GlideCameraTo(cameraAnchor, speed); } // to the view of the whole car
    void MoveCameraToCurrentPart(float speed); // to the part that is being customised, if any
    void MoveCameraToPart(int type, float speed);
    void MoveCameraToNextPart();
    void MoveCameraToPreviousPart();
    void ResetCameraIndex() { cameraIndex = -1; }

    void OnCreated() override {} // it begins with its vehicle

protected:
    void OnGarageObjectTypeChanged() override;
    void StartShowAnim() override;
    void ShowByTransition() override;
    void SetAdditionalTransitions() override;
    void UpdateAdditionalTransitions(float progress, bool isShowing) override;

private:
    struct RollingWheel {
        engine::Handle<engine::Transform> transform;
        engine::Quaternion parked, shown, beforeSlide;
    };

    void StandOnFloor();
    void MakeClickable(const std::string& storeKey);
    void MakeCover(const std::string& storeKey);
    void FitCameraAnchor();
    void MakePanel(const std::string& storeKey);
    void FindWheels();

    engine::Handle<engine::SceneObject> model;
    engine::Handle<engine::SceneObject> cover;
    engine::Box bounds;
    std::vector<RollingWheel> wheels;
    int cameraIndex = -1; // of the part that the camera looks at
};

// A car on the dealer's stand, which is there only while it is shown. The camera does not follow it, so each
// comes as near as the panels leave it room.
class DealerCar final : public GarageCar {
    DESCRIBED(DealerCar)

public:
    void Hide() override;

protected:
    void OnGarageObjectTypeChanged() override;
    void ShowByTransition() override;
    void HidingEnded() override { Object().SetActive(false); }
    void StartCameraMovement() override {}

private:
    bool FitsInto(const engine::Camera& view) const; // once it is shown
};

// Marks the point of a car's model at which its panel floats.
class CarUIPosition final : public engine::Component {
    DESCRIBED(CarUIPosition)
};

} // namespace Lotmark::Garage
