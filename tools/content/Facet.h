#pragma once

#include "engine/base/Color.h"
#include "engine/base/Matrix4.h"
#include "engine/render/SurfaceKind.h"

#include <string>
#include <vector>

namespace content {

using engine::Color;
using engine::Color32;
using engine::Matrix4;
using engine::Quaternion;
using engine::SurfaceKind;
using engine::Vector2;
using engine::Vector3;

// How a face looks and to which mesh it goes.
struct Finish {
    Color32 color{255, 255, 255, 255};
    SurfaceKind kind = SurfaceKind::Plain;
    int material = 0;
    int mesh = 0;
    bool open = false;        // may have free edges: leaves, flags, road surfaces
    std::vector<int> bones{}; // nodes that move it
};

// One flat face of a model. Seen from outside its corners run clockwise.
struct Facet {
    std::vector<Vector3> points{};
    Finish finish{};
    std::vector<Vector2> uvs{};     // place of each corner in a picture, from the upper left; mostly none
    std::vector<float> shades{};    // how light each corner is, 0..1; none before baking
    std::vector<float> lights{};    // and what light is painted on it; mostly none
    std::vector<Vector3> normals{}; // of each corner of a round face; none on a flat one

    // Points outwards and is twice as long as the face is large.
    Vector3 Area() const;
    // Of length 1; zero for an empty face.
    Vector3 Normal() const;
    Vector3 NormalAt(size_t corner) const { return normals.empty() ? Normal() : normals[corner]; }
    void Flip();
};
using Facets = std::vector<Facet>;

// Corner numbers of the triangles that fill the face, three by three.
std::vector<int> Triangulate(const std::vector<Vector3>& points);
// The volume inside, with the origin as the tip of what is still open; negative when turned inside out.
float Volume(const Facets& facets);
std::string PlaceText(const Vector3& place); // for messages
void FlipAll(Facets& facets);
// Mirroring transformations keep the outside outside.
void Transform(Facets& facets, const Matrix4& transform);

} // namespace content
