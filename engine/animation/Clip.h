#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Quaternion.h"
#include "engine/base/Vector4.h"
#include "engine/scene/Resources.h"
#include "engine/scene/SceneObject.h"

namespace engine {

enum class ClipWrap { Once, Loop, PingPong, Hold };

// What moves over time: position, rotation or scale of an object, or a field of one of its components.
struct ClipTrack {
    std::string path;      // of the object below the one that plays; empty: itself
    std::string component; // empty: the object's place
    // "position", "rotation", "angles", "scale" or a field of the component; "angles.z" or "color.a" for one
    // number of it.
    std::string field;
    std::vector<Curve> curves; // one for each number of the field; a rotation has four
};

// Calls a described method of the object that plays.
struct ClipEvent {
    float time = 0; // seconds
    std::string method;
    std::string text; // its argument, if any
};

// A movement over some time. Read from model files and from *.asset.xml.
class Clip final : public Resource {
    DESCRIBED(Clip)

public:
    std::string name;
    float length = 0; // seconds
    ClipWrap wrap = ClipWrap::Once;
    std::vector<ClipTrack> tracks;
    std::vector<ClipEvent> events;
};

} // namespace engine
