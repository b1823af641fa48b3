#include "tools/town/ground/Markings.h"
#include "tools/town/ground/Palette.h"
#include "tools/town/writing/Parts.h"

namespace town {

using namespace engine;
using content::Facet;
using content::Facets;

namespace {

constexpr float waterLevel = -1.8f; // metres

struct TileMeshes {
    Facets look, hard, grass;
    bool isHilly = false;
};

// Grass is mottled, so that the eye has something to judge speed by.
Facet LookOf(const Ground::Triangle& triangle) {
    Facet facet{{triangle.corners.begin(), triangle.corners.end()}, {.color = triangle.color}};
    if (!triangle.isGrass) return facet;
    for (const Vector3& corner : triangle.corners)
        facet.shades.push_back(0.88f + 0.12f * Noise(corner.XZ() / 23));
    return facet;
}

Facet LookOf(const Marking& marking, const Ground& ground) {
    Facet facet{{}, {.color = marking.color}};
    for (const Vector2& corner : marking.outline) facet.points.push_back(ground.On(corner));
    // On a slope the faces of the ground bulge a little between the corners of the paint.
    bool isLevel = std::ranges::all_of(
        facet.points, [&](const Vector3& p) { return std::abs(p.y - facet.points[0].y) < 0.001f; });
    for (Vector3& point : facet.points) point.y += isLevel ? 0.012f : 0.035f;
    if (facet.Area().y < 0) facet.Flip();
    return facet;
}

// Land far from the town is cut more coarsely, since nobody comes near it.
Tile TileOf(const Town& town, const Facet& facet) {
    Tile tile = Tile::At(((facet.points[0] + facet.points[1] + facet.points[2]) / 3).XZ());
    Tile block{tile.x & ~1, tile.z & ~1};
    return town.relief.Beyond(block.Bounds().Max()) > Tile::size ? block : tile;
}

std::map<Tile, TileMeshes> CutIntoTiles(const Town& town, const Ground& ground) {
    std::map<Tile, TileMeshes> tiles;
    for (const Ground::Triangle& triangle : ground.triangles) {
        Facet look = LookOf(triangle);
        TileMeshes& tile = tiles[TileOf(town, look)];
        auto isNear = [&](const Vector3& corner) { return town.relief.Beyond(corner.XZ()) < 25; };
        if (std::ranges::any_of(look.points, isNear)) {
            (triangle.isGrass ? tile.grass : tile.hard).push_back({look.points});
            tile.isHilly |= town.relief.Beyond(look.points[0].XZ()) < 0 && look.points[0].y > 3;
        }
        tile.look.push_back(std::move(look));
    }
    for (const Marking& marking : MarkingsOf(town)) {
        Facet look = LookOf(marking, ground);
        tiles[TileOf(town, look)].look.push_back(std::move(look));
    }
    return tiles;
}

// Walls that look into a region from all its edges.
void AddLining(Facets& facets, const Region& region, float bottom, float top, Color32 color) {
    for (const Outline& outline : region.Outlines()) {
        for (size_t i = 0; i < outline.size(); i++) {
            const Vector2 &a = outline[i], &b = outline[(i + 1) % outline.size()];
            facets.push_back(
                {{Raised(a, bottom), Raised(b, bottom), Raised(b, top), Raised(a, top)}, {.color = color}});
        }
    }
}

// The surface, the quay walls, and the edges of the bridges' decks.
Facets WaterOf(const Town& town, const Ground& ground) {
    constexpr float deck = 0.6f; // thick
    Region water = town.areas.water & Region(ground.extent);
    Facets facets;
    for (const Ring& ring : water.Pieces()) {
        auto corner = [&](int i) { return Raised(ring[i].Metres(), waterLevel); };
        for (auto [a, b, c] : Triangulate(ring))
            facets.push_back(
                {{corner(a), corner(c), corner(b)}, {.color = palette::water, .kind = SurfaceKind::Shiny}});
    }
    AddLining(facets, water, waterLevel - 0.1f, -deck, palette::quay);
    AddLining(facets, town.areas.openWater & water, -deck, kerbHeight, palette::kerb);
    return facets;
}

void AddUnseenWalls(XmlNode& root, const Town& town, const Ground& ground) {
    constexpr float thickness = 3, height = 20, footing = 4, longest = 100;
    XmlNode& walls = Add(root, "object", {{"name", "Walls"}});
    for (const Outline& outline : town.areas.reachable.Outlines()) {
        for (size_t i = 0; i < outline.size(); i++) {
            const Vector2 &a = outline[i], &b = outline[(i + 1) % outline.size()];
            int pieces = int(std::ceil(Distance(a, b) / longest));
            for (int piece = 0; piece < pieces; piece++) {
                Vector2 middle = Lerp(a, b, (float(piece) + 0.5f) / float(pieces));
                Pose pose{middle, (b - a).Normalized(), ground.On(middle).y + (height - footing) / 2};
                Vector3 size{thickness, height + footing, Distance(a, b) / float(pieces) + 0.1f};
                Add(AddObject(walls, "Wall", pose.Moved(thickness / 2, 0)), "BoxCollider",
                    {{"size", Written(size)}});
            }
        }
    }
}

} // namespace

void WriteGround(const Town& town, const Ground& ground, const Output& output) {
    std::string file = output.PathOf("Meshes/Ground") + "/";
    std::vector<content::ModelMesh> meshes;
    XmlNode root = NewObject("Ground");
    Add(root, "Lotmark.JoinedMeshes");
    for (auto& [place, tile] : CutIntoTiles(town, ground)) {
        std::string name = place.Name();
        XmlNode& object = Add(root, "object", {{"name", name}, {"layer", "Chanks"}});
        AddMesh(object, file + name, tile.isHilly);
        if (!tile.hard.empty())
            Add(object, "MeshCollider", {{"mesh", file + name + "Hard"}, {"material", "Physics/Asphalt"}});
        if (!tile.grass.empty())
            Add(object, "MeshCollider", {{"mesh", file + name + "Grass"}, {"material", "Physics/Grass"}});
        meshes.push_back({name, std::move(tile.look)});
        meshes.push_back({name + "Hard", std::move(tile.hard)});
        meshes.push_back({name + "Grass", std::move(tile.grass)});
    }
    if (!town.areas.water.IsEmpty()) {
        meshes.push_back({"Water", WaterOf(town, ground)});
        AddMesh(Add(root, "object", {{"name", "Water"}}), file + "Water", false);
    }
    AddUnseenWalls(root, town, ground);
    output.WriteMeshes("Meshes/Ground", std::move(meshes));
    output.WriteTemplate("Ground", std::move(root));
}

} // namespace town
