#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Xml.h"
#include "tools/content/Model.h"
#include "tools/content/Scope.h"

namespace content {

// A curve through the points, straight between them or smooth.
engine::Curve CurveThrough(const std::vector<Vector2>& points, bool smooth);

// Collects the key poses of a <clip>, which moves objects of the model.
class ClipReader {
public:
    // Each pose names the turns of the bones that it changes, and "Hips.at" moves the bone "Hips".
    void Add(const engine::XmlNode& pose, const Scope& scope, const Model& model);
    ModelClip Finish(const engine::XmlNode& element, const Scope& scope, const Model& model) const;

private:
    // The key poses of one bone: for each axis the values over the time.
    struct Keys {
        std::array<std::vector<Vector2>, 3> turns; // degrees
        std::array<std::vector<Vector2>, 3> moves; // metres
    };
    static ModelTrack MakeTrack(const Keys& keys, float length, int index, const ModelNode& node);

    std::map<int, Keys> bones; // by node
    float length = 0;          // seconds
};

} // namespace content
