#pragma once

#include "engine/base/Box.h"
#include "engine/scene/Template.h"

namespace Lotmark {

class CompoundVehicle;
class WaypointVisual;

// Fits a bay or a checkpoint to the player's vehicle: unseen outlines where cab and trailers must stand, a
// trigger, and the marks that he sees. All of it lies behind its object's origin.
class VehicleVisualPlacement final : public engine::Component {
    DESCRIBED(VehicleVisualPlacement)

public:
    using ObjectHandle = engine::Handle<engine::SceneObject>;

    // The cab's, plus the mean of the trailers'.
    struct Deviation {
        float distance = 0; // metres on the level
        float angle = 0;    // degrees
    };

    // Each may be none.
    engine::Ref<engine::Template> frame;           // with a FrameVisual
    engine::Ref<engine::Template> stretchableArea; // with any WaypointVisual
    engine::Ref<engine::Template> pointer;         // slides along the bay
    engine::Ref<engine::Template> arrowDown;       // floats above it

    std::string cabinTag = "TruckPlacement";
    std::string trailerTag = "TrailerPlacement";
    engine::Vector3 placementColliderScale = {1, 1, 1};
    float defaultOutlineWidth = 0.5f; // metres that the area reaches beyond the vehicle

    void SetupPlacement(); // for the vehicle that is loaded

    // None until it is set up.
    const ObjectHandle& CabOutline() const { return cabOutline; }
    const std::vector<ObjectHandle>& TrailerOutlines() const { return trailerOutlines; }
    const engine::Handle<WaypointVisual>& Area() const { return area; }

    Deviation Measure() const; // of the player's vehicle from the outlines

    void SetActive();                  // the bay's stage begins,
    void PutOff();                     // a rewind leads back to before it,
    void SetInactive();                // or it ends
    void SetOutlinesShown(bool shown); // a checkpoint's, whose area is its own visual

    void OnCreated() override;

private:
    void BuildOutlines(const CompoundVehicle& vehicle);
    void BuildMarks(const engine::Vector3& size);
    void ResetVisuals();

    ObjectHandle vehiclePlacement, cabOutline;
    std::vector<ObjectHandle> trailerOutlines;
    ObjectHandle visualPlacement, outlineFrame, pointerArrow, floatingArrow;
    engine::Handle<WaypointVisual> area;
    bool isShown = false;
};

} // namespace Lotmark
