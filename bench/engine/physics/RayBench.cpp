/*
 * Compares the engine's Raycast with the bare Bullet library on the same hilly ground. The mesh
 * from Hills goes into a MeshCollider and, triangle by triangle, into a Bullet shape. TimeOfRays
 * then sends the same 500 rays through either callback. The benchmark's own time covers both, so
 * the counters are what tells them apart.
 */
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Queries.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>

namespace engine {

namespace {

constexpr int cells = 200; // along a side, one metre each

// Rolling ground.
Ref<Mesh> Hills() {
    std::vector<Vector3> corners;
    std::vector<std::uint32_t> triangles;
    for (int z = 0; z <= cells; ++z) {
        for (int x = 0; x <= cells; ++x) {
            // Corners lie in rows of 201, so the one behind has the same x and the next z. Corner
            // 0 gives the triangles 0, 201, 1 and 1, 201, 202.
            auto here = std::uint32_t(corners.size()), behind = here + cells + 1;
            corners.push_back({float(x), Sin(float(x) * 0.3f) + Sin(float(z) * 0.2f), float(z)});
            // The last corner of a row and the whole last row have no neighbour beyond them and
            // begin no cell.
            if (x < cells && z < cells)
                triangles.insert(triangles.end(), {here, behind, here + 1, here + 1, behind, behind + 1});
        }
    }
    auto mesh = Make<Mesh>();
    mesh->SetPositions(corners);
    mesh->SetTriangles(triangles);
    return mesh;
}

// Processor seconds for slanted rays of 150 m from many places.
double TimeOfRays(const std::function<bool(const Vector3& from, const Vector3& way)>& cast) {
    const Vector3 way = Vector3{1, -0.1f, 1}.Normalized() * 150;
    std::clock_t start = std::clock();
    // A ray falls about 10.6 m from height 8 and ends near -2.6, below the lowest possible ground
    // at -2. It also stays within the 200 m of the mesh, so each one has to hit.
    for (int i = 0; i < 500; ++i)
        Check(cast({float(i % 50) + 0.3f, 8, float(i / 10)}, way), "a ray has missed");
    return double(std::clock() - start) / CLOCKS_PER_SEC;
}

void SlantedRay(benchmark::State& state) {
    Registry::DescribeAll();
    Ref<Mesh> hills = Hills();
    Handle<SceneObject> ground = scenes.Create("Hills")->Create("Ground");
    ground->SetLayer(5);
    ground->Add<MeshCollider>()->SetMesh(hills);
    Frame::Run(0.02);

    btTriangleMesh triangles;
    auto corner = [&](std::size_t i) {
        const Vector3& place = hills->Positions()[hills->Triangles(0)[i]];
        return btVector3(place.x, place.y, place.z);
    };
    for (std::size_t i = 0; i < hills->Triangles(0).size(); i += 3)
        triangles.addTriangle(corner(i), corner(i + 1), corner(i + 2));
    // The shape refers to the triangles without copying them, so they have to outlive it.
    btBvhTriangleMeshShape shape(&triangles, true);
    btCollisionObject object;
    object.setCollisionShape(&shape);

    double ours = 0, bare = 0;
    for (auto _ : state) {
        ours += TimeOfRays([](const Vector3& from, const Vector3& way) {
            RayHit hit;
            return Raycast(from, way.Normalized(), way.Length(), {.layers = LayerMask::Of(5)}, hit);
        });
        bare += TimeOfRays([&](const Vector3& from, const Vector3& way) {
            btVector3 start(from.x, from.y, from.z), end = start + btVector3(way.x, way.y, way.z);
            btCollisionWorld::ClosestRayResultCallback hit(start, end);
            auto at = [](const btVector3& place) { return btTransform(btQuaternion::getIdentity(), place); };
            btCollisionWorld::rayTestSingle(at(start), at(end), &object, &shape, at({0, 0, 0}), hit);
            return hit.hasHit();
        });
    }
    // Seconds for each round of 500 rays, turned into microseconds for one: 0.001 s a round gives
    // 2.
    state.counters["us_a_ray"] = ours / double(state.iterations()) / 500 * 1e6;
    state.counters["times_bare_library"] = ours / bare;
    ground->DestroyNow();
}
BENCHMARK(SlantedRay)->Iterations(20);

} // namespace

} // namespace engine
