#include "engine/physics/Queries.h"
#include "engine/render/Camera.h"
#include "engine/render/CommonProperties.h"
#include "engine/render/MeshRenderer.h"
#include "game/vehicles/effects/PlayerTransparency.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/town/Places.h"
#include "game/world/triggers/StayInsideTrigger.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// What is drawn solid around the car, triangle by triangle: much of it is no obstacle for any ray.
class Scenery {
public:
    explicit Scenery(const SceneObject& car, const Vector3& eye, const Vector3& middle) : eye(eye) {
        Box room{eye, {}};
        room.Encapsulate(middle);
        room.Expand(12);
        for (const Handle<MeshRenderer>& renderer : scenes.FindAll<MeshRenderer>()) {
            if (!renderer->Mesh() || renderer->Object().IsBelow(car) || !renderer->Bounds().Intersects(room))
                continue;
            if (IsSolid(*renderer)) solid.push_back(renderer);
        }
    }

    // The name of what hides this place, or nothing.
    std::string CoverOf(const Vector3& place) const {
        constexpr float skin = 0.99f; // of the way, so that nothing is hidden by itself
        const Ray ray{eye, (place - eye) * skin};
        for (const Handle<MeshRenderer>& renderer : solid) {
            std::optional<float> entered = renderer->Bounds().Intersect(ray);
            if (entered && *entered < 1 && IsHit(*renderer, ray)) return renderer->Object().Path();
        }
        return {};
    }

    static bool IsSolid(const MeshRenderer& renderer) {
        static const PropertyId alpha = PropertyId::Of("_Alpha");
        const Ref<Material> material = renderer.SharedMaterial();
        if (!material || !material->GetShader() || material->GetShader()->Kind() != DrawKind::Opaque)
            return false;
        return !renderer.Overrides().Has(alpha) || renderer.Overrides().GetFloat(alpha) > 0.5f;
    }

private:
    static bool IsHit(const MeshRenderer& renderer, const Ray& ray) {
        const Matrix4 toLocal = renderer.Transform().World().Inverse();
        const Vector3 from = toLocal.Point(ray.origin),
                      way = toLocal.Point(ray.origin + ray.direction) - from;
        const Mesh& mesh = *renderer.Mesh();
        for (int submesh = 0; submesh < mesh.SubmeshCount(); ++submesh) {
            const std::span<const std::uint32_t> corners = mesh.Triangles(submesh);
            for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
                const Vector3 &a = mesh.Positions()[corners[i]], &b = mesh.Positions()[corners[i + 1]],
                              &c = mesh.Positions()[corners[i + 2]];
                if (Cuts(from, way, a, b - a, c - a)) return true;
            }
        }
        return false;
    }
    // Only the side that is drawn.
    static bool Cuts(const Vector3& from, const Vector3& way, const Vector3& corner, const Vector3& one,
                     const Vector3& other) {
        const Vector3 across = Cross(way, other);
        const float facing = Dot(one, across);
        if (std::abs(facing) < 1e-9f || Dot(Cross(one, other), way) > 0) return false;
        const Vector3 offset = from - corner;
        const float u = Dot(offset, across) / facing;
        if (u < 0 || u > 1) return false;
        const Vector3 along = Cross(offset, one);
        const float v = Dot(way, along) / facing, t = Dot(other, along) / facing;
        return v >= 0 && u + v <= 1 && t > 0 && t < 1;
    }

    Vector3 eye;
    std::vector<Handle<MeshRenderer>> solid;
};

struct Look {
    float share = 1; // of the car's surface that faces the camera
    std::string cover;
    Vector3 place;
    float heading = 0;
};

// Somebody who stops wherever he likes, and looks at his car as the game shows it to him.
class LongOwnCar : public OpenWorldTest, public testing::WithParamInterface<const char*> {
protected:
    // Kerbs of the streets and all bays, marks and exits, the next one near the last.
    static std::vector<GroundPose> Stops() {
        std::vector<GroundPose> stops;
        for (const auto& lane :
             TrafficSystem::TrafficLineGroup::TrafficLineGroups(TrafficSystem::PointType::Traffic)) {
            if (lane->groupType != 0 || lane->points.size() < 3) continue;
            const TrafficSystem::TrafficPointData& point = *lane->points[lane->points.size() / 2];
            const GroundPose middle{point.Position(), ToRadians(point.cachedGlobalRotation.y)};
            for (float aside : {1.2f, 3.0f, 4.5f}) // metres to the right of the lane's middle
                stops.push_back({middle.place + middle.Right() * aside, middle.yaw});
        }
        for (const Handle<Places>& places : scenes.FindAll<Places>()) {
            for (const Ref<SceneObject>& spot : places->Object().Children())
                stops.push_back(GroundPose::Of(*spot));
        }
        return stops;
    }

    static Look LookAtCar() {
        constexpr int samples = 60;
        const SceneObject& car = Vehicle().Object();
        const Vector3 eye = Camera::Main()->Transform().Position();
        const Scenery scenery(car, eye, Vehicle().Transform().Position());
        Look look{0, {}, Vehicle().Transform().Position(), Vehicle().Transform().Angles().y};
        std::map<std::string, int> covers;
        int seen = 0, all = 0;
        for (const Handle<MeshRenderer>& part : car.GetAllBelow<MeshRenderer>()) {
            if (!part->Mesh() || part->Mesh()->Normals().empty() || !Scenery::IsSolid(*part)) continue;
            const Mesh& mesh = *part->Mesh();
            const Matrix4& world = part->Transform().World();
            const int step = std::max(1, mesh.VertexCount() / samples);
            for (int i = 0; i < mesh.VertexCount(); i += step) {
                const Vector3 place = world.Point(mesh.Positions()[std::size_t(i)]);
                if (Dot(world.Direction(mesh.Normals()[std::size_t(i)]), eye - place) <= 0) continue;
                ++all;
                const Vector3 onScreen = Camera::Main()->WorldToViewport(place);
                const bool isInPicture =
                    onScreen.z > 0 && onScreen.x > 0 && onScreen.x < 1 && onScreen.y > 0 && onScreen.y < 1;
                const std::string cover = isInPicture ? scenery.CoverOf(place) : "the picture's edge";
                cover.empty() ? ++seen : ++covers[cover];
            }
        }
        look.share = all ? float(seen) / float(all) : 0;
        if (!covers.empty())
            look.cover =
                std::ranges::max_element(covers, {}, [](const auto& each) { return each.second; })->first;
        Handle<PlayerTransparency> ghost = car.Get<PlayerTransparency>();
        if (ghost && ghost->IsTransparent()) look = {0, "it is a ghost", look.place, look.heading};
        return look;
    }
};

TEST_P(LongOwnCar, IsSeenWhole) {
    DriveOff();
    TakeCar(GetParam());
    for (const auto& mark : scenes.FindAll<StayInsideTrigger>()) mark->Object().SetActive(false);
    std::vector<Look> looks;
    const CarMeasures measures(Vehicle().Object());
    for (const GroundPose& stop : Stops()) {
        for (float turn : {0.f, Pi}) {
            GroundPose pose = GroundPose{stop.place, stop.yaw + turn}.After(-measures.middle);
            if (!measures.Fits(pose, 0.1f, 0.3f)) continue;
            Vehicle().PlaceAt(pose.After(-measures.rearAxle).place,
                              Quaternion::AngleAxis(ToDegrees(pose.yaw), Vector3::Up()));
            player.Wait(1.5);
            looks.push_back(LookAtCar());
        }
    }
    EXPECT_GT(looks.size(), 1000u);
    std::ranges::sort(looks, {}, &Look::share);
    std::cout << Format("{0} looks, {1:F2} of the car at least\n", looks.size(), looks.front().share);
    int number = 0;
    for (const Look& look : looks) {
        if (look.share > 0.9f || ++number > 20) break;
        const std::string name = Format("own/{0}-{1}", GetParam(), number);
        ADD_FAILURE() << Format("{0}: {1:F2} at {2:F1} {3:F1}, heading {4:F0}, behind {5}", name, look.share,
                                look.place.x, look.place.z, look.heading, look.cover);
        Vehicle().PlaceAt(look.place, Quaternion::Euler(0, look.heading, 0));
        player.Wait(1.5);
        player.Picture(name);
    }
}

INSTANTIATE_TEST_SUITE_P(, LongOwnCar, testing::Values("hatch", "bus", "bike"));

} // namespace
} // namespace Lotmark
