/*
 * Loads baked tiles into a Detour mesh and answers where the nearest point is and whether two
 * polygons hang together. The constructor reads the bytes in the order in which BakeTiles writes
 * them, and then numbers the connected parts in islands. AreConnected therefore needs two lookups
 * and no search. Damaged data ends in an exception.
 */
#include "engine/navigation/DetourMesh.h"

#include "engine/base/Check.h"

#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourCommon.h>

namespace engine {

namespace {

// This leaves 10 bits for the salt, the least that Detour accepts.
constexpr int polygonBits = 22; // of tile and polygon number together, in a 32-bit reference

void Require(dtStatus status) {
    if (dtStatusFailed(status)) throw std::runtime_error("the navigation mesh is damaged");
}

} // namespace

DetourMesh::DetourMesh(const Bytes& tiles) : mesh(dtAllocNavMesh()), query(dtAllocNavMeshQuery()) {
    ByteReader reader(tiles);
    dtNavMeshParams params = {};
    for (float& value : params.orig) value = reader.Read<float>();
    params.tileWidth = params.tileHeight = reader.Read<float>();
    auto count = reader.Read<std::uint32_t>();
    // Rounded up to a power of two: 5 tiles need 3 bits, which gives room for 8 tiles of 2^19
    // polygons.
    int tileBits = std::bit_width(std::bit_ceil(std::max(count, 1u))) - 1;
    if (tileBits > 14) throw std::runtime_error("the navigation mesh has too many tiles");
    params.maxTiles = 1 << tileBits;
    params.maxPolys = 1 << (polygonBits - tileBits);
    Require(mesh->init(&params));
    for (std::uint32_t i = 0; i < count; ++i) {
        ByteView tile = reader.ReadBytes(reader.Read<std::uint32_t>());
        // DT_TILE_FREE_DATA hands the memory to the mesh, which frees it with dtFree, so it must
        // come from dtAlloc.
        auto* copy = static_cast<unsigned char*>(dtAlloc(tile.size(), DT_ALLOC_PERM));
        std::ranges::copy(tile, copy);
        Require(mesh->addTile(copy, int(tile.size()), DT_TILE_FREE_DATA, 0, nullptr));
    }
    Require(query->init(mesh.get(), 2048));
    FindIslands();
}

void DetourMesh::FindIslands() {
    const dtNavMesh& tiles = *mesh;
    std::vector<dtPolyRef> open;
    int island = 0;
    for (int i = 0; i < tiles.getMaxTiles(); ++i) {
        const dtMeshTile* tile = tiles.getTile(i);
        if (!tile->header) continue;
        for (int k = 0; k < tile->header->polyCount; ++k) {
            open.push_back(tiles.getPolyRefBase(tile) | dtPolyRef(k));
            // A polygon that already has a number was reached from an earlier one, so no new
            // island starts here.
            if (!islands.try_emplace(open.back(), island).second) {
                open.clear();
                continue;
            }
            while (!open.empty()) {
                const dtMeshTile* at = nullptr;
                const dtPoly* polygon = nullptr;
                tiles.getTileAndPolyByRefUnsafe(open.back(), &at, &polygon);
                open.pop_back();
                for (unsigned link = polygon->firstLink; link != DT_NULL_LINK; link = at->links[link].next) {
                    dtPolyRef next = at->links[link].ref;
                    // A polygon is entered in the map before it is put on the stack, so that
                    // circles come to an end.
                    if (next && islands.try_emplace(next, island).second) open.push_back(next);
                }
            }
            ++island;
        }
    }
}

MeshPoint DetourMesh::Nearest(const Vector3& point, float within) const {
    static const dtQueryFilter all;
    float reach[3] = {within, within, within};
    MeshPoint found;
    dtStatus status = query->findNearestPoly(&point.x, reach, &all, &found.polygon, &found.position.x);
    // Detour searches a box, whose corners are farther away than its half side, so the distance is
    // checked again. A search can also succeed without finding a polygon.
    if (dtStatusFailed(status) || !found || Distance(found.position, point) > within) return {};
    return found;
}

bool DetourMesh::AreConnected(dtPolyRef a, dtPolyRef b) const {
    auto first = islands.find(a), second = islands.find(b);
    return first != islands.end() && second != islands.end() && first->second == second->second;
}

} // namespace engine
