/*
 * Builds the ground of a town as meshes and a tree of objects that refer to them by name.
 * Triangles and painted markings are shared out among tiles, each with one mesh to look at and up
 * to two to collide with. Water follows in square stretches, then the unseen walls around the
 * reachable area. WriteGround gathers both results and writes them at the end; the names it gives
 * the meshes must match the paths it puts into the objects.
 */
#include "engine/base/Random.h"
#include "tools/town/ground/Markings.h"
#include "tools/town/ground/Palette.h"
#include "tools/town/writing/Parts.h"

namespace town {

using namespace engine;
using content::Facet;
using content::Facets;

namespace {

constexpr float waterLevel = -1.8f; // metres

// The look is what is drawn; hard and grass hold bare corners for the two kinds of collider, and
// stay empty far from the town.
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
    Facet facet{{}, {.color = marking.color}, {}, marking.shades};
    for (const Vector2& corner : marking.outline) facet.points.push_back(ground.On(corner));
    // On a slope the faces of the ground bulge a little between the corners of the paint.
    bool isLevel = std::ranges::all_of(
        facet.points, [&](const Vector3& p) { return std::abs(p.y - facet.points[0].y) < 0.001f; });
    // Paint with a height of 0.01 lies 0.01 above level ground but 0.033 above a slope, where it
    // would otherwise sink in between its corners.
    for (Vector3& point : facet.points) point.y += marking.height + (isLevel ? 0 : 0.023f);
    // A face whose area points down would be seen only from below.
    if (facet.Area().y < 0) facet.Flip();
    return facet;
}

// Land far from the town is cut more coarsely, since nobody comes near it.
Tile TileOf(const Town& town, const Facet& facet) {
    Tile tile = Tile::At(((facet.points[0] + facet.points[1] + facet.points[2]) / 3).XZ());
    // Clearing the lowest bit groups tiles by twos, below zero too: 4 and 5 become 4, and -3 and
    // -4 become -4.
    Tile block{tile.x & ~1, tile.z & ~1};
    // The far corner of the even tile is the middle of the group of four, so all four get the same
    // answer and no group is split.
    return town.relief.Beyond(block.Bounds().Max()) > Tile::size ? block : tile;
}

std::map<Tile, TileMeshes> CutIntoTiles(const Town& town, const Ground& ground) {
    std::map<Tile, TileMeshes> tiles;
    for (const Ground::Triangle& triangle : ground.triangles) {
        Facet look = LookOf(triangle);
        TileMeshes& tile = tiles[TileOf(town, look)];
        auto isNear = [&](const Vector3& corner) { return town.relief.Beyond(corner.XZ()) < 25; };
        // One corner within 25 metres of the town is enough to make a triangle solid; beyond that
        // the land is only looked at.
        if (std::ranges::any_of(look.points, isNear)) {
            (triangle.isGrass ? tile.grass : tile.hard).push_back({look.points});
            tile.isHilly |= town.relief.Beyond(look.points[0].XZ()) < 0 && look.points[0].y > 3;
        }
        // Moved last, since the lines above still read its points.
        tile.look.push_back(std::move(look));
    }
    // From the top down, so that what is covered is never shaded.
    std::vector<Marking> markings = MarkingsOf(town);
    // Markings of equal height keep the order in which they came.
    std::ranges::stable_sort(markings, std::greater(), &Marking::height);
    std::map<Tile, Facets> painted;
    for (const Marking& marking : markings) {
        Facet look = LookOf(marking, ground);
        painted[TileOf(town, look)].push_back(std::move(look));
    }
    for (auto& [place, faces] : painted) {
        Facets& look = tiles[place].look;
        // The paint goes in front of the ground as a whole; putting in one face at a time at the
        // front would turn its order round.
        look.insert(look.begin(), std::make_move_iterator(faces.begin()),
                    std::make_move_iterator(faces.end()));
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

// The surface, which darkens from the banks inwards, under one wind.
void AddSurface(Facets& facets, const Region& water, const Region& stretch) {
    constexpr std::pair<float, Color32> bands[] = {{0, {0xc4, 0xe4, 0xe4}},
                                                   {0.45f, {0x6c, 0xbc, 0xc6}},
                                                   {2.6f, {0x48, 0x98, 0xb8}},
                                                   {8, {0x36, 0x7a, 0xa7}}}; // metres from the bank
    Region outer = water & stretch;
    for (size_t i = 0; i < std::size(bands); i++) {
        bool isLast = i + 1 == std::size(bands);
        // The water is narrowed before it is cut to the stretch, or the borders of the stretch
        // would darken like banks. The last band has no inner part and takes all that is left.
        Region inner = isLast ? Region() : water.Widened(-bands[i + 1].first) & stretch;
        for (const Ring& ring : (outer - inner).Pieces()) {
            auto corner = [&](int n) { return Raised(ring[n].Metres(), waterLevel); };
            // The last two corners change places, which turns the triangle over from the order
            // that Triangulate gives.
            for (auto [a, b, c] : Triangulate(ring))
                facets.push_back({{corner(a), corner(c), corner(b)},
                                  {.color = bands[i].second, .kind = SurfaceKind::Shiny}});
        }
        outer = std::move(inner);
    }
}

void AddWaves(Facets& facets, const Region& water, const Rect& stretch) {
    constexpr float every = 12, fromBank = 2, wind = 60, above = 0.02f; // metres, degrees
    Region open = water.Widened(-fromBank);
    for (float x = stretch.x; x < stretch.Max().x; x += every) {
        for (float z = stretch.y; z < stretch.Max().y; z += every) {
            // Each square of the net draws from its own place, so a wave does not depend on the
            // shape of the water or on other waves.
            Random chance(StableHash(Written(Vector2{x, z})));
            Pose middle = Pose{{x + chance.Range(0.0f, every), z + chance.Range(0.0f, every)}}.Turned(
                wind + chance.Range(-14.0f, 14.0f));
            // A half length of 2 gives a sliver 4 metres long and 0.24 wide.
            float half = chance.Range(1.0f, 3.0f), wide = half * 0.06f;
            Color32 color = chance.Value() < 0.6f ? Color32{0x9c, 0xcc, 0xda} : Color32{0x2c, 0x66, 0x90};
            if (!open.Contains(middle.at)) continue;
            auto corner = [&](float right, float ahead) {
                // The small lift keeps the wave from flickering against the surface.
                return Raised(middle.Moved(right, ahead).at, waterLevel + above);
            };
            facets.push_back({{corner(0, -half), corner(-wide, 0), corner(0, half), corner(wide, 0)},
                              {.color = color, .kind = SurfaceKind::Shiny}});
        }
    }
}

// Water with the quay walls and the edges of the bridges' decks, in stretches that are drawn or left out.
std::vector<Facets> WaterOf(const Town& town, const Ground& ground) {
    constexpr float deck = 0.6f, length = 200; // metres
    Region water = town.areas.water & Region(ground.extent);
    Facets walls;
    // The quay reaches a little below the water, so that no gap shows at its foot. It stops at the
    // underside of the decks; the kerb above follows only the open water, and so runs along the
    // sides of bridges too.
    AddLining(walls, water, waterLevel - 0.1f, -deck, palette::quay);
    AddLining(walls, town.areas.openWater & water, -deck, kerbHeight, palette::kerb);
    std::vector<Facets> stretches;
    for (float x = ground.extent.x; x < ground.extent.Max().x; x += length) {
        for (float z = ground.extent.y; z < ground.extent.Max().y; z += length) {
            Rect cell{x, z, length, length};
            Facets facets;
            // Waves lie above the surface and therefore go in first, in the same order from the
            // top down as the markings.
            AddWaves(facets, water, cell);
            AddSurface(facets, water, Region(cell));
            for (const Facet& wall : walls) {
                Vector2 at = wall.points[0].XZ();
                // A wall belongs to the stretch that holds its first corner, even if it reaches
                // out of it. With the far bounds left out, no wall is taken twice.
                if (at.x >= x && at.x < x + length && at.y >= z && at.y < z + length) facets.push_back(wall);
            }
            if (!facets.empty()) stretches.push_back(std::move(facets));
        }
    }
    return stretches;
}

void AddUnseenWalls(XmlNode& root, const Town& town, const Ground& ground) {
    constexpr float thickness = 3, height = 20, footing = 4, longest = 100;
    XmlNode& walls = Add(root, "object", {{"name", "Walls"}});
    for (const Outline& outline : town.areas.reachable.Outlines()) {
        for (size_t i = 0; i < outline.size(); i++) {
            const Vector2 &a = outline[i], &b = outline[(i + 1) % outline.size()];
            // An edge of 250 metres becomes 3 walls of 83.3, each a little longer so that they
            // overlap at the joints.
            int pieces = int(std::ceil(Distance(a, b) / longest));
            for (int piece = 0; piece < pieces; piece++) {
                Vector2 middle = Lerp(a, b, (float(piece) + 0.5f) / float(pieces));
                // The middle is 8 metres above the ground and the box 24 high, so it reaches from
                // 4 below to 20 above. The part below makes up for ground that dips away from the
                // middle of the piece.
                Pose pose{middle, (b - a).Normalized(), ground.On(middle).y + (height - footing) / 2};
                Vector3 size{thickness, height + footing, Distance(a, b) / float(pieces) + 0.1f};
                // Moved out by half its thickness, the wall has its inner face on the line itself.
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
        // The colliders are decided here, while the faces are still in the tile; further down they
        // are moved into the list of meshes.
        if (!tile.hard.empty())
            Add(object, "MeshCollider", {{"mesh", file + name + "Hard"}, {"material", "Physics/Asphalt"}});
        if (!tile.grass.empty())
            Add(object, "MeshCollider", {{"mesh", file + name + "Grass"}, {"material", "Physics/Grass"}});
        meshes.push_back({name, std::move(tile.look)});
        meshes.push_back({name + "Hard", std::move(tile.hard)});
        meshes.push_back({name + "Grass", std::move(tile.grass)});
    }
    int number = 0;
    for (Facets& stretch : WaterOf(town, ground)) {
        std::string name = "Water" + std::to_string(number++);
        AddMesh(Add(root, "object", {{"name", name}}), file + name, false);
        meshes.push_back({name, std::move(stretch)});
    }
    AddUnseenWalls(root, town, ground);
    output.WriteMeshes("Meshes/Ground", std::move(meshes));
    output.WriteTemplate("Ground", std::move(root));
}

} // namespace town
