/*
 * Gives each corner of a facet a normal summed from the facets that meet there. RoundNormals
 * groups the sides by mesh and material, RoundShape takes a shape as a whole, and both leave the
 * work to RoundSides with their own test of which neighbours count. An edge stays sharp where that
 * test fails.
 */
#include "tools/content/Rounding.h"

#include "tools/content/PointIndex.h"

namespace content {
namespace {

// A face with what its neighbours ask of it.
struct Side {
    // Points into the caller's facets, where RoundSides writes the normals.
    Facet* facet;
    Vector3 normal;
    float area;
};

// Lamps and dark windows stay crisp.
bool IsRound(const Facet& facet) {
    SurfaceKind kind = facet.finish.kind;
    return kind != SurfaceKind::Window && kind != SurfaceKind::Lamp && kind != SurfaceKind::BrakeLamp;
}

// A large panel stays flat, and the bevel beside it bends towards it.
bool Bends(const Side& neighbour, const Side& own) {
    const float nearlyFlat = engine::Cos(engine::ToRadians(20));
    const float edge = engine::Cos(engine::ToRadians(50));
    float likeness = Dot(neighbour.normal, own.normal);
    // The test is one-sided. At 30 degrees, a neighbour of area 0.3 does not bend a side of area
    // 1, but the large one bends the small, as 1 >= 0.4 * 0.3.
    return likeness >= nearlyFlat || (likeness >= edge && neighbour.area >= 0.4f * own.area);
}

// The lumps of a tree's crown.
bool BendsInCrown(const Side& neighbour, const Side& own) {
    return Dot(neighbour.normal, own.normal) >= engine::Cos(engine::ToRadians(75));
}

void RoundSides(std::vector<Side>& sides, bool (*bends)(const Side&, const Side&)) {
    PointIndex places(5e-4f);
    std::vector<std::vector<const Side*>> meeting; // by place
    std::vector<std::vector<int>> corners;         // by side, their places
    for (const Side& side : sides) {
        std::vector<int>& own = corners.emplace_back();
        for (const Vector3& point : side.facet->points) {
            int place = own.emplace_back(places.Find(point));
            meeting.resize(places.points.size());
            // Sides come one after another, so a look at the last entry is enough to keep a side
            // from counting twice at a place.
            if (meeting[place].empty() || meeting[place].back() != &side) meeting[place].push_back(&side);
        }
    }
    for (size_t i = 0; i < sides.size(); i++) {
        const Side& own = sides[i];
        own.facet->normals.clear();
        for (int place : corners[i]) {
            Vector3 sum;
            for (const Side* side : meeting[place]) {
                // Squared, a neighbour of twice the area weighs 4 and one of half the area 0.25,
                // against 1 for the side itself.
                float size = side->area / own.area;
                if (side == &own || bends(*side, own)) sum += side->normal * (size * size);
            }
            own.facet->normals.push_back(sum.Normalized());
        }
    }
}

} // namespace

void RoundNormals(Model& model) {
    for (ModelMesh& mesh : model.meshes) {
        std::map<int, std::vector<Side>> sidesOf; // by material
        for (Facet& facet : mesh.facets) {
            if (model.materials[facet.finish.material].isRound && IsRound(facet))
                sidesOf[facet.finish.material].push_back({&facet, facet.Normal(), facet.Area().Length()});
        }
        for (auto& [material, sides] : sidesOf) RoundSides(sides, Bends);
    }
}

void RoundShape(Facets& shape) {
    std::vector<Side> sides;
    for (Facet& facet : shape) sides.push_back({&facet, facet.Normal(), facet.Area().Length()});
    RoundSides(sides, BendsInCrown);
}

} // namespace content
