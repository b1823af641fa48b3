#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Xml.h"
#include "tools/content/Model.h"
#include "tools/content/Scope.h"

namespace content {

// A curve through the points, straight between them or smooth.
engine::Curve CurveThrough(const std::vector<Vector2>& points, bool smooth);

// Reads the key poses of a <clip>, which moves objects of the model.
ModelClip ReadClip(const engine::XmlNode& element, const Scope& scope, const Model& model);

} // namespace content
