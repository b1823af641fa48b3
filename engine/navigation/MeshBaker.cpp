/*
 * Turns triangles into the bytes of a navigation mesh. BakeTiles lays a grid of squares, each 256
 * * 0.15 = 38.4 m wide, over the ground and has a TileBaker make each one. That draws the
 * triangles into a height field, takes away what a walker cannot use, and goes on through regions
 * and outlines to polygons and Detour's tile data. Squares without walkable ground are left out.
 * The order of the written values must match the constructor of DetourMesh.
 */
#include "engine/navigation/MeshBaker.h"

#include "engine/base/Box.h"

#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

namespace engine {

namespace {

constexpr float cell = 0.15f; // metres
constexpr float cellHeight = 0.05f;
constexpr int tileCells = 256;
constexpr float maxSlope = 45; // degrees

// Memory of Recast and its function that gives it back.
template <class T, void (*free)(T*)>
struct Freed {
    void operator()(T* memory) const { free(memory); }
};
template <class T, void (*free)(T*)>
using Owned = std::unique_ptr<T, Freed<T, free>>;

void Require(bool worked) {
    if (!worked) throw std::runtime_error("the navigation mesh could not be baked");
}

// One square piece of the ground, baked with a border so that it fits its neighbours.
class TileBaker {
public:
    TileBaker(const Box& whole, int x, int z) : x(x), z(z) {
        config.cs = cell;
        config.ch = cellHeight;
        config.walkableSlopeAngle = maxSlope;
        // Height and radius are rounded up and the step down, so that the mesh promises no more
        // than the walker can do: 36 cells high, 2 wide and a climb of 6.
        config.walkableHeight = int(std::ceil(WalkerSize::height / cellHeight));
        config.walkableClimb = int(WalkerSize::step / cellHeight);
        config.walkableRadius = int(std::ceil(WalkerSize::radius / cell));
        // The ground is eroded by the radius, which must not happen at the edge between two tiles.
        // With 2 + 3 = 5 cells of border each tile sees 0.75 m of its neighbours.
        config.borderSize = config.walkableRadius + 3;
        config.tileSize = tileCells;
        config.width = config.height = tileCells + config.borderSize * 2;
        config.maxEdgeLen = int(12 / cell);
        config.maxSimplificationError = 1.1f;
        // Counted in cells of 0.0225 m²: lone regions below 1.44 m² vanish, and those below 9 m²
        // are merged with others where possible.
        config.minRegionArea = 64;
        config.mergeRegionArea = 400;
        config.maxVertsPerPoly = DT_VERTS_PER_POLYGON;
        config.detailSampleDist = 1;
        config.detailSampleMaxError = cellHeight;

        // Only x and z are divided; a tile reaches through the whole height, and heights count
        // from the same floor everywhere.
        Vector3 low = whole.Min() + Vector3{float(x), 0, float(z)} * (tileCells * cell);
        float border = float(config.borderSize) * cell;
        float side = tileCells * cell;
        bounds = Box::FromMinMax(low, {low.x + side, whole.Max().y, low.z + side});
        withBorder = Box::FromMinMax(bounds.Min() - Vector3{border, 0, border},
                                     bounds.Max() + Vector3{border, 0, border});
        Vector3 min = withBorder.Min(), max = withBorder.Max();
        std::copy_n(&min.x, 3, config.bmin);
        std::copy_n(&max.x, 3, config.bmax);
    }

    // Empty when there is nothing to walk on.
    Bytes Bake(std::span<const Vector3> corners, std::span<const std::uint32_t> indices) {
        Rasterise(corners, indices);
        // Rasterise has cleared isEmpty if it met a walkable triangle. Even then erosion may leave
        // no polygon, which BuildPolygons reports.
        if (isEmpty) return {};
        Compact();
        return BuildPolygons() ? Pack() : Bytes();
    }

private:
    void Rasterise(std::span<const Vector3> corners, std::span<const std::uint32_t> indices) {
        field.reset(rcAllocHeightfield());
        Require(rcCreateHeightfield(&context, *field, config.width, config.height, config.bmin, config.bmax,
                                    cell, cellHeight));
        // The upward part of a normal is the cosine of the slope, about 0.707 at 45 degrees.
        // Triangles that face down have a negative one and are not walkable, so the order of their
        // corners matters.
        float steepest = std::cos(ToRadians(maxSlope));
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
            const Vector3 &a = corners[indices[i]], &b = corners[indices[i + 1]],
                          &c = corners[indices[i + 2]];
            Box around{a, {}};
            around.Encapsulate(b);
            around.Encapsulate(c);
            // Every tile gets the triangles of the whole ground and sorts out its own, including
            // those in its border.
            if (!around.Intersects(withBorder)) continue;
            bool isWalkable = Cross(b - a, c - a).Normalized().y > steepest;
            // Steep triangles are drawn too, as they take up space and block the way.
            Require(rcRasterizeTriangle(&context, &a.x, &b.x, &c.x,
                                        isWalkable ? RC_WALKABLE_AREA : RC_NULL_AREA, *field,
                                        config.walkableClimb));
            isEmpty &= !isWalkable;
        }
        // First low steps beside walkable ground become walkable, then whatever has too little
        // room above it is ruled out. The second filter must see what the first has added.
        rcFilterLowHangingWalkableObstacles(&context, config.walkableClimb, *field);
        rcFilterWalkableLowHeightSpans(&context, config.walkableHeight, *field);
    }

    void Compact() {
        compact.reset(rcAllocCompactHeightfield());
        Require(rcBuildCompactHeightfield(&context, config.walkableHeight, config.walkableClimb, *field,
                                          *compact));
        // After this the mesh says where the middle of a walker may be, so its edge keeps a radius
        // away from walls. The regions are then grown from the distance field, which has to exist
        // before them.
        Require(rcErodeWalkableArea(&context, config.walkableRadius, *compact));
        Require(rcBuildDistanceField(&context, *compact));
        Require(rcBuildRegions(&context, *compact, config.borderSize, config.minRegionArea,
                               config.mergeRegionArea));
    }

    bool BuildPolygons() {
        outlines.reset(rcAllocContourSet());
        Require(
            rcBuildContours(&context, *compact, config.maxSimplificationError, config.maxEdgeLen, *outlines));
        polygons.reset(rcAllocPolyMesh());
        Require(rcBuildPolyMesh(&context, *outlines, config.maxVertsPerPoly, *polygons));
        details.reset(rcAllocPolyMeshDetail());
        Require(rcBuildPolyMeshDetail(&context, *polygons, *compact, config.detailSampleDist,
                                      config.detailSampleMaxError, *details));
        // Detour's default filter passes over polygons without a flag, so each gets one.
        for (int i = 0; i < polygons->npolys; ++i) polygons->flags[i] = 1;
        return polygons->npolys > 0;
    }

    Bytes Pack() const {
        dtNavMeshCreateParams made = {};
        made.verts = polygons->verts;
        made.vertCount = polygons->nverts;
        made.polys = polygons->polys;
        made.polyAreas = polygons->areas;
        made.polyFlags = polygons->flags;
        made.polyCount = polygons->npolys;
        made.nvp = polygons->nvp;
        made.detailMeshes = details->meshes;
        made.detailVerts = details->verts;
        made.detailVertsCount = details->nverts;
        made.detailTris = details->tris;
        made.detailTriCount = details->ntris;
        made.walkableHeight = WalkerSize::height;
        made.walkableRadius = WalkerSize::radius;
        made.walkableClimb = WalkerSize::step;
        made.tileX = x;
        made.tileY = z;
        // Recast has already taken the border off these bounds, so they are those of the bare
        // tile.
        std::copy_n(polygons->bmin, 3, made.bmin);
        std::copy_n(polygons->bmax, 3, made.bmax);
        made.cs = cell;
        made.ch = cellHeight;
        made.buildBvTree = true;
        unsigned char* data = nullptr;
        int size = 0;
        Require(dtCreateNavMeshData(&made, &data, &size));
        // Detour allocated the data, so it is copied and given back with dtFree.
        Bytes bytes(data, data + size);
        dtFree(data);
        return bytes;
    }

    int x, z;
    Box bounds, withBorder;
    bool isEmpty = true;
    // False switches off Recast's log and timers.
    rcContext context{false};
    rcConfig config = {};
    // The stages of the baking; each is made from those before it, and Pack needs the last two.
    Owned<rcHeightfield, rcFreeHeightField> field;
    Owned<rcCompactHeightfield, rcFreeCompactHeightfield> compact;
    Owned<rcContourSet, rcFreeContourSet> outlines;
    Owned<rcPolyMesh, rcFreePolyMesh> polygons;
    Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> details;
};

} // namespace

Bytes BakeTiles(std::span<const Vector3> corners, std::span<const std::uint32_t> indices) {
    if (corners.empty()) throw std::invalid_argument("a navigation mesh needs triangles");
    Box whole{corners[0], {}};
    for (const Vector3& corner : corners) whole.Encapsulate(corner);
    // Flat ground would give a box without height, so a metre is added above and below.
    whole = Box::FromMinMax(whole.Min() - Vector3{0, 1, 0}, whole.Max() + Vector3{0, 1, 0});

    constexpr float side = tileCells * cell;
    std::vector<Bytes> tiles;
    // The comparison includes equality, so ground without any width still gets one tile. Ground
    // 100 m wide gets three, starting at 0, 38.4 and 76.8 m.
    for (int z = 0; float(z) * side <= whole.size.z; ++z) {
        for (int x = 0; float(x) * side <= whole.size.x; ++x) {
            Bytes tile = TileBaker(whole, x, z).Bake(corners, indices);
            if (!tile.empty()) tiles.push_back(std::move(tile));
        }
    }
    ByteWriter writer;
    Vector3 origin = whole.Min();
    // The corner from which tileX and tileY count, then the side of a tile. Both must be the
    // values used for baking, or the tiles would be looked for in the wrong place.
    for (float value : {origin.x, origin.y, origin.z, side}) writer.Write(value);
    writer.Write(std::uint32_t(tiles.size()));
    for (const Bytes& tile : tiles) {
        writer.Write(std::uint32_t(tile.size()));
        writer.WriteBytes(tile);
    }
    return std::move(writer.bytes);
}

} // namespace engine
