#pragma once

#include "engine/base/Color.h"
#include "engine/physics/PhysicsMaterial.h"

namespace Kordyn {

enum class SurfaceType { track = 0, grass = 1, sand = 2, offroad = 3, oil = 4 };

// What one kind of ground means to a tyre. Wheels tell the kinds apart by the material of the collider.
struct PhysicsMaterialData {
    std::string id;
    std::string physicMaterialPath;
    engine::Ref<engine::PhysicsMaterial> physicMaterial;
    float grip = 1;
    float rollingFriction = 0.018f;
    float staticFriction = 1;
    bool isSkidSmoke = true;
    bool isSkidMark = true;
    bool isDirty = false;       // a wheel that touched it keeps its values for good
    bool canBeOverriden = true; // by the thresholds and the colour of a wheel's skid particles
    int skidmarksIndex = 0;     // which smoke or dust rises
    engine::Color skidmarksColor = engine::Color::Clear();
    int skidThreashold = 2; // m/s of slip
    int skidSmokeThreashold = 3;
    SurfaceType surfaceType = SurfaceType::track;
};

} // namespace Kordyn
