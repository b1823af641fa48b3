#include "tools/town/writing/Parts.h"

namespace town {

using namespace engine;
using content::Facet;
using content::Facets;

namespace {

// Cells of land, which are drawn or left out as a whole.
using Cells = std::map<std::pair<int, int>, Facets>;

void AddTo(Cells& cells, Facet facet) {
    constexpr float size = 150; // metres
    Vector3 at = facet.points[0];
    cells[{int(std::floor(at.x / size)), int(std::floor(at.z / size))}].push_back(std::move(facet));
}

// The large faces of a house or landmark, a little smaller than they are: up to the far plane the real one
// hides them.
void AddPiece(Cells& cells, const Piece& piece) {
    constexpr float smallest = 18, shrinking = 0.97f; // square metres; times
    for (Facet& facet : piece.FarInWorld()) {
        if (facet.Area().Length() / 2 < smallest || facet.Normal().y < -0.5f) continue;
        for (Vector3& point : facet.points)
            point = piece.pose.Position() + (point - piece.pose.Position()) * shrinking;
        AddTo(cells, std::move(facet));
    }
}

// The land where it rises, as a net that is coarser outside the town.
void AddHills(Cells& cells, const Scenery& scenery, float net, bool isOutside) {
    constexpr float lower = 2.5f, lowest = 3; // metres
    const Relief& relief = scenery.town.relief;
    auto corner = [&](float x, float z) { return Vector3{x, relief.At({x, z}) - lower, z}; };
    Vector2 end = scenery.ground.extent.Max();
    for (float x = scenery.ground.extent.x; x < end.x; x += net) {
        for (float z = scenery.ground.extent.y; z < end.y; z += net) {
            std::array corners{corner(x, z), corner(x, z + net), corner(x + net, z + net),
                               corner(x + net, z)};
            bool isHill = std::ranges::max(corners, {}, &Vector3::y).y > lowest;
            if (!isHill || (relief.Beyond({x + net / 2, z + net / 2}) > 20) != isOutside) continue;
            for (auto [a, b, c] : {std::array{0, 1, 2}, std::array{0, 2, 3}})
                AddTo(cells, {{corners[a], corners[b], corners[c]}, {.color = {0x5d, 0x86, 0x4a}}});
        }
    }
}

// The edge of the woods round the town: two rows of tree tops, with a gap for the river.
void AddWoods(Cells& cells, const Scenery& scenery) {
    constexpr int lengths = 90;
    constexpr Color32 near{0x5d, 0x86, 0x4a}, far{0x4c, 0x78, 0x55};
    Random chance = scenery.ChanceFor("horizon");
    Region river = scenery.town.areas.water.Widened(25);
    for (auto [outside, color] : {std::pair{30.0f, near}, {90.0f, far}}) {
        Line edge = EdgeOf(scenery.town.plan, outside);
        std::vector<Vector3> feet, tops;
        for (int i = 0; i < lengths; i++) {
            Vector2 at = edge.At(edge.Length() * float(i) / lengths).at;
            feet.push_back(Raised(at, -5));
            tops.push_back(Raised(at, chance.Range(12.0f, 27.0f)));
        }
        for (int i = 0; i < lengths; i++) {
            int next = (i + 1) % lengths;
            if (river.Contains(feet[i].XZ()) || river.Contains(feet[next].XZ())) continue;
            Facet strip{{feet[i], tops[i], tops[next], feet[next]}, {.color = color}};
            if (Dot(strip.Area(), tops[i]) > 0) strip.Flip(); // towards the town
            AddTo(cells, std::move(strip));
        }
    }
}

} // namespace

XmlNode WriteHorizon(const Scenery& scenery, const Output& output) {
    Cells cells;
    int houses = 0;
    for (const Piece& piece : scenery.pieces) {
        if (piece.kind == Piece::Kind::Landmark) AddPiece(cells, piece);
        bool isDense = scenery.town.plan.QuarterAt(piece.pose.at).hasPavementLanes;
        if (piece.kind == Piece::Kind::House && houses++ % (isDense ? 4 : 3) == 0) AddPiece(cells, piece);
    }
    AddHills(cells, scenery, 45, false);
    AddHills(cells, scenery, 90, true);
    AddWoods(cells, scenery);
    XmlNode horizon = NewObject("Horizon");
    std::vector<content::ModelMesh> meshes;
    for (auto& [place, facets] : cells) {
        std::string name = "Cell" + std::to_string(meshes.size());
        AddMesh(Add(horizon, "object", {{"name", name}, {"layer", "Horizon"}}),
                output.PathOf("Meshes/Horizon/" + name), false, "Materials/Horizon");
        meshes.push_back({name, std::move(facets)});
    }
    output.WriteMeshes("Meshes/Horizon", std::move(meshes));
    return horizon;
}

} // namespace town
