#pragma once

#include "engine/base/Vector2.h"

#include <vector>

// How far points lie from the shapes of a picture; inside it is negative.
namespace content {

using engine::Vector2;
using Outline = std::vector<Vector2>;

float DistanceToLine(const Vector2& p, const Vector2& a, const Vector2& b);
// Outlines within others are holes.
float DistanceToOutlines(const Vector2& p, const std::vector<Outline>& outlines);
// Corners are rounded.
float DistanceToBox(const Vector2& p, const Vector2& centre, const Vector2& size, float radius);
// A stroke through points, whose thickness at both ends is a share of that in its middle.
float DistanceToStroke(const Vector2& p, const Outline& points, float radius, const Vector2& ends);

// A soft curve through the points.
Outline Curved(const Outline& points, bool isClosed);

// Soft random values between the points of a grid that repeats after count cells.
float GridNoise(float x, float y, int count, int seed);

} // namespace content
