#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Vector3.h"

#include <recastnavigation/DetourNavMeshQuery.h>

namespace engine {

// A point on the navigation mesh.
struct MeshPoint {
    dtPolyRef polygon = 0; // 0: none was found
    Vector3 position;

    explicit operator bool() const { return polygon != 0; }
};

// The loaded navigation mesh. It knows which parts hang together, so that no way has to be searched to learn
// whether there is one.
class DetourMesh {
public:
    explicit DetourMesh(const Bytes& tiles);

    dtNavMesh& Mesh() const { return *mesh; }
    // The nearest point of the mesh within a distance in metres.
    MeshPoint Nearest(const Vector3& point, float within) const;
    bool AreConnected(dtPolyRef a, dtPolyRef b) const;

private:
    void FindIslands();

    template <class T, void (*free)(T*)>
    struct Freed {
        void operator()(T* memory) const { free(memory); }
    };
    std::unique_ptr<dtNavMesh, Freed<dtNavMesh, dtFreeNavMesh>> mesh;
    std::unique_ptr<dtNavMeshQuery, Freed<dtNavMeshQuery, dtFreeNavMeshQuery>> query;
    std::unordered_map<dtPolyRef, int> islands;
};

} // namespace engine
