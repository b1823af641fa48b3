/*
 * Surveys what the camera shows, by placing cars all over the town: how much of the player's own
 * car can be seen from where it stops, and whether the camera gets into a house while he rams it.
 * Both surveys build a Scenery from the solid meshes around the camera and the car, and test lines
 * of sight against its triangles, where the side that is cut tells a covering wall from one that
 * the camera is inside of. A Scenery holds for one moment only, so a new one is made for each
 * look.
 */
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
        // The box spans the eye and the car and is widened by 12, so meshes elsewhere in the town
        // are left out. Lines that lead out of it are not fully tested.
        Box room{eye, {}};
        room.Encapsulate(middle);
        room.Expand(12);
        for (const Handle<MeshRenderer>& renderer : scenes.FindAll<MeshRenderer>()) {
            // The car's own meshes are left out, so no part of it can count as cover for another.
            if (!renderer->Mesh() || renderer->Object().IsBelow(car) || !renderer->Bounds().Intersects(room))
                continue;
            if (IsSolid(*renderer)) solid.push_back(renderer);
        }
    }

    // The name of what one leaves on the way to this place without having come into it, or nothing.
    std::string WallAround(const Vector3& from, const Vector3& place) const {
        // The direction is the whole way and not of length one, so all distances on it are shares:
        // over 8 m, 0.25 stands for 2 m.
        const Ray ray{from, place - from};
        std::string wall;
        float nearest = 1;
        for (const Handle<MeshRenderer>& renderer : solid) {
            std::optional<float> entered = renderer->Bounds().Intersect(ray);
            // The bounds are the cheap test. Whatever begins behind the nearest cut so far cannot
            // change the answer, so its triangles are not looked at.
            if (!entered || *entered >= nearest) continue;
            ForEachCut(*renderer, ray, [&](float way, bool isBack) {
                if (way >= nearest) return;
                nearest = way;
                // Only the nearest cut decides. If it goes through the back of a face, the start
                // lies inside that mesh. If a front face comes first, the name is cleared again.
                wall = isBack ? renderer->Object().Path() : "";
            });
        }
        return wall;
    }

    // The name of what hides this place, or nothing.
    std::string CoverOf(const Vector3& place) const {
        // For a place 10 m away the line ends at 9.9 m.
        constexpr float skin = 0.99f; // of the way, so that nothing is hidden by itself
        const Ray ray{eye, (place - eye) * skin};
        for (const Handle<MeshRenderer>& renderer : solid) {
            std::optional<float> entered = renderer->Bounds().Intersect(ray);
            if (!entered || *entered >= 1) continue;
            bool isHit = false; // on the side that is drawn
            // Faces cut from behind are not drawn and hide nothing, so a single front face is
            // enough and the back ones are passed over.
            ForEachCut(*renderer, ray, [&](float, bool isBack) { isHit |= !isBack; });
            // This is the first cover in the list and not always the nearest, which is enough to
            // know that the place is hidden.
            if (isHit) return renderer->Object().Path();
        }
        return {};
    }

    static bool IsSolid(const MeshRenderer& renderer) {
        static const PropertyId alpha = PropertyId::Of("_Alpha");
        const Ref<Material> material = renderer.SharedMaterial();
        if (!material || !material->GetShader() || material->GetShader()->Kind() != DrawKind::Opaque)
            return false;
        // A renderer faded by its own override to half or less lets the car show through, even
        // though its shader is an opaque one.
        return !renderer.Overrides().Has(alpha) || renderer.Overrides().GetFloat(alpha) > 0.5f;
    }

private:
    static void ForEachCut(const MeshRenderer& renderer, const Ray& ray, const auto& act) {
        // The ray is brought into the mesh's space once, instead of all corners into the world.
        // Shares along the way stay the same under this change, even with a scaled transform, so
        // the results need no conversion back.
        const Matrix4 toLocal = renderer.Transform().World().Inverse();
        const Vector3 from = toLocal.Point(ray.origin),
                      way = toLocal.Point(ray.origin + ray.direction) - from;
        const Mesh& mesh = *renderer.Mesh();
        for (int submesh = 0; submesh < mesh.SubmeshCount(); ++submesh) {
            const std::span<const std::uint32_t> corners = mesh.Triangles(submesh);
            // Corners come in threes, and a remainder at the end that makes no triangle is left
            // alone.
            for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
                const Vector3 &a = mesh.Positions()[corners[i]], &b = mesh.Positions()[corners[i + 1]],
                              &c = mesh.Positions()[corners[i + 2]];
                // The normal of the triangle against the ray tells the side: if both point the
                // same way, the face is cut from behind.
                if (std::optional<float> cut = Cut(from, way, a, b - a, c - a))
                    act(*cut, Dot(Cross(b - a, c - a), way) > 0);
            }
        }
    }
    static std::optional<float> Cut(const Vector3& from, const Vector3& way, const Vector3& corner,
                                    const Vector3& one, const Vector3& other) {
        const Vector3 across = Cross(way, other);
        // Close to zero the ray runs along the plane of the triangle and there is nothing to
        // divide by. The sign is kept, so cuts from both sides are found.
        const float facing = Dot(one, across);
        if (std::abs(facing) < 1e-9f) return std::nullopt;
        const Vector3 offset = from - corner;
        // u and v are the shares along the two edges from the corner. The cut is inside while
        // neither is negative and their sum is at most 1.
        const float u = Dot(offset, across) / facing;
        if (u < 0 || u > 1) return std::nullopt;
        const Vector3 along = Cross(offset, one);
        const float v = Dot(way, along) / facing, t = Dot(other, along) / facing;
        // The ends of the way do not count, so a face that only touches the start or the goal is
        // no cut.
        if (v < 0 || u + v > 1 || t <= 0 || t >= 1) return std::nullopt;
        return t;
    }

    Vector3 eye;
    std::vector<Handle<MeshRenderer>> solid;
};

// One measured stop. Place and heading are kept so that the worst ones can be set up again for a
// picture.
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
            // With three points or more the middle one is neither the first nor the last of the
            // lane, so the stops stay away from its ends.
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

    // Goes through sample points on the car's solid parts, keeps those that face the camera and
    // asks for each whether it is in the picture and uncovered. The share is seen points by kept
    // points, and the cover named is the one that hides the most of them.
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
            // A mesh with 6000 vertices is taken in steps of 100. Below 120 the step is 1 and all
            // of them are looked at.
            const int step = std::max(1, mesh.VertexCount() / samples);
            for (int i = 0; i < mesh.VertexCount(); i += step) {
                const Vector3 place = world.Point(mesh.Positions()[std::size_t(i)]);
                // What faces away from the eye could not be seen even with nothing in between, so
                // it does not lower the share.
                if (Dot(world.Direction(mesh.Normals()[std::size_t(i)]), eye - place) <= 0) continue;
                ++all;
                const Vector3 onScreen = Camera::Main()->WorldToViewport(place);
                const bool isInPicture =
                    onScreen.z > 0 && onScreen.x > 0 && onScreen.x < 1 && onScreen.y > 0 && onScreen.y < 1;
                const std::string cover = isInPicture ? scenery.CoverOf(place) : "the picture's edge";
                cover.empty() ? ++seen : ++covers[cover];
            }
        }
        // A car without a single point to judge gets 0 and not a division by zero, so it shows up
        // among the worst.
        look.share = all ? float(seen) / float(all) : 0;
        if (!covers.empty())
            look.cover =
                std::ranges::max_element(covers, {}, [](const auto& each) { return each.second; })->first;
        Handle<PlayerTransparency> ghost = car.Get<PlayerTransparency>();
        // A transparent car counts as not seen at all, whatever the points have said, but keeps
        // its place for the report.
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
        // Both directions along the kerb, as the camera then stands on the other side of the car.
        for (float turn : {0.f, Pi}) {
            // The pose is moved back so that the middle of the body, and not the pose's own
            // origin, lies on the stop. The turn must be in it already, because After goes along
            // its heading.
            GroundPose pose = GroundPose{stop.place, stop.yaw + turn}.After(-measures.middle);
            if (!measures.Fits(pose, 0.1f, 0.3f)) continue;
            Vehicle().PlaceAt(pose.After(-measures.rearAxle).place,
                              Quaternion::AngleAxis(ToDegrees(pose.yaw), Vector3::Up()));
            // The camera needs this time to settle behind a car that has jumped here.
            player.Wait(1.5);
            looks.push_back(LookAtCar());
        }
    }
    EXPECT_GT(looks.size(), 1000u);
    // The worst come first, so the loop below can end at the first look above 0.9.
    std::ranges::sort(looks, {}, &Look::share);
    std::cout << Format("{0} looks, {1:F2} of the car at least\n", looks.size(), looks.front().share);
    int number = 0;
    for (const Look& look : looks) {
        // The number rises only for looks that are bad enough, and after twenty pictures the rest
        // is left out.
        if (look.share > 0.9f || ++number > 20) break;
        const std::string name = Format("own/{0}-{1}", GetParam(), number);
        ADD_FAILURE() << Format("{0}: {1:F2} at {2:F1} {3:F1}, heading {4:F0}, behind {5}", name, look.share,
                                look.place.x, look.place.z, look.heading, look.cover);
        // The place was read from the car itself, so it is used as it is, without the shifts for
        // middle and axle.
        Vehicle().PlaceAt(look.place, Quaternion::Euler(0, look.heading, 0));
        player.Wait(1.5);
        player.Picture(name);
    }
}

// Somebody who drives into houses, with the nose, the tail, a side or askew.
class LongFacades : public OpenWorldTest, public testing::WithParamInterface<const char*> {
protected:
    static constexpr int housesEach = 6; // of a kind

    struct Facade {
        std::string house;
        Vector3 place, normal;
    };

    // What can be seen from a stop and was not often tried.
    std::vector<Facade> NewFacades(const Vector3& stop) {
        std::vector<Facade> found;
        const Vector3 eye = stop + Vector3::Up();
        // 24 rays around the stop, one metre above it.
        for (float angle = 0; angle < 360; angle += 15) {
            RayHit hit;
            const Vector3 way = Quaternion::Euler(0, angle, 0) * Vector3::Forward();
            static const LayerMask walls = LayerMask::Of({"Default"});
            // A normal with hardly any height belongs to an upright wall, so slopes and kerbs are
            // dropped.
            if (!Raycast(eye, way, 40, {walls, false}, hit) || std::abs(hit.normal.y) > 0.1f) continue;
            const Box bounds = hit.collider->Bounds();
            // At least 2.5 m high and 4 m long on one side, or it is not big enough to swallow the
            // camera.
            if (bounds.size.y < 2.5f || std::max(bounds.size.x, bounds.size.z) < 4) continue;
            // One facade for each building, known by its centre in whole metres: the first ray
            // that meets it decides which wall is rammed.
            if (!places.insert({int(bounds.centre.x), int(bounds.centre.z)}).second) continue;
            const std::string house = hit.collider->Object().Name();
            if (++tried[house] > housesEach) continue;
            // The point comes down to the height of the stop and the normal is laid flat, so the
            // car can be placed from them on the ground.
            found.push_back({house, hit.point.WithY(stop.y), hit.normal.WithY(0).Normalized()});
        }
        return found;
    }
    // What the camera's near plane has come into, or nothing.
    static std::string WallAroundCamera() {
        const Handle<Camera> camera = Camera::Main();
        const engine::Transform& eye = camera->Transform();
        const Vector3 car = Vehicle().Transform().ToWorld(Vehicle().totalBounds.centre);
        const Scenery scenery(Vehicle().Object(), eye.Position(), car);
        // Half the height of the near plane. With a plane at 0.1 and a field of view of 60 degrees
        // it is about 0.058, and sideways 16/9 of that, about 0.103.
        const float near = camera->near, up = near * std::tan(ToRadians(camera->fieldOfView / 2));
        // The middle and the four corners, since a corner can be in the wall while the eye is
        // still outside.
        for (const Vector2& corner : {Vector2{0, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}}) {
            const Vector3 place = eye.ToWorld({corner.x * up * 16 / 9, corner.y * up, near});
            // Looks from the corner towards the middle of the car. If the first face on the way is
            // cut from behind, the corner is inside that mesh.
            if (std::string wall = scenery.WallAround(place, car); !wall.empty()) return wall;
        }
        return {};
    }

    // Close to the wall, turned away from it by so many degrees.
    bool StandBefore(const Facade& facade, float turn) {
        constexpr float gap = 0.6f; // metres
        const CarMeasures measures(Vehicle().Object());
        // At a turn of 0 the nose points straight at the wall, at 180 the tail does.
        const float yaw = YawOf(-facade.normal) + ToRadians(turn);
        // How far the turned car extends towards the wall. With half a length of 2 m and half a
        // width of 1 m it is 2 m at 0 degrees, 1 m at 90 and about 2.12 m at 45. The gap is added
        // to this, so that each side starts equally close.
        const float reach = std::abs(Cos(ToRadians(turn))) * measures.halfSize.z +
                            std::abs(Sin(ToRadians(turn))) * measures.halfSize.x;
        GroundPose pose =
            GroundPose{facade.place + facade.normal * (reach + gap), yaw}.After(-measures.middle);
        if (!measures.Fits(pose, 0.05f, 0.3f)) return false;
        Vehicle().PlaceAt(pose.After(-measures.rearAxle).place, Quaternion::Euler(0, ToDegrees(yaw), 0));
        player.Wait(0.3);
        return true;
    }
    // What the camera comes into while he rams the wall and keeps the pedal down.
    std::string Ram(const Facade& facade, float speed, const char* wheel) {
        // The push goes straight into the wall whatever the heading, so the tail and the sides hit
        // it as hard as the nose.
        Vehicle().Body()->SetVelocity(-facade.normal * speed);
        player.Set("Throttle", true);
        if (*wheel) player.Set(wheel, true);
        std::string wall;
        // The looks are close together in the first 0.6 seconds, when the impact throws car and
        // camera about, and sparser up to 3.1 seconds while he keeps pushing.
        for (double wait : {0.15, 0.15, 0.15, 0.15, 0.5, 1.0, 1.0}) {
            player.Wait(wait);
            ++looks;
            // Stops at the first wall, so that car and camera are still there when the caller
            // takes the picture.
            if (wall = WallAroundCamera(); !wall.empty()) break;
        }
        player.Set("Throttle", false);
        if (*wheel) player.Set(wheel, false);
        return wall;
    }

    // Counts looks through the camera and not rams, up to seven for each ram.
    int looks = 0;
    std::map<std::string, int> tried;
    std::set<std::pair<int, int>> places;
};

TEST_P(LongFacades, TheCameraStaysOutside) {
    constexpr std::array wheels = {"", "MoveLeft", "MoveRight"};
    DriveOff();
    TakeCar(GetParam());
    for (const auto& mark : scenes.FindAll<StayInsideTrigger>()) mark->Object().SetActive(false);
    std::vector<Vector3> stops;
    for (const auto& lane :
         TrafficSystem::TrafficLineGroup::TrafficLineGroups(TrafficSystem::PointType::Traffic))
        stops.push_back(lane->points[lane->points.size() / 2]->Position());
    std::size_t rams = 0;
    for (const Vector3& stop : stops) {
        Vehicle().PlaceAt(stop, {});
        player.Wait(0.5);
        for (const Facade& facade : NewFacades(stop)) {
            for (float turn = 0; turn < 360; turn += 30) {
                if (!StandBefore(facade, turn)) continue;
                // Odd rams come with 8 m/s and even ones with 16, while the wheel follows the
                // remainder by three. Six rams in a row thus cover each speed with each setting of
                // the wheel.
                const float speed = ++rams % 2 ? 8 : 16; // m/s
                const std::string wall = Ram(facade, speed, wheels[rams % wheels.size()]);
                if (wall.empty()) continue;
                const std::string picture = Format("facades/{0}-{1}", GetParam(), rams);
                player.Picture(picture);
                ADD_FAILURE() << Format("{0}: in {1}, at {2:F1} {3:F1}, heading {4:F0}", picture, wall,
                                        Position().x, Position().z, Vehicle().Transform().Angles().y);
            }
        }
    }
    EXPECT_GT(looks, 1000);
}

INSTANTIATE_TEST_SUITE_P(, LongFacades, testing::Values("hatch", "bus", "bike"));
INSTANTIATE_TEST_SUITE_P(, LongOwnCar, testing::Values("hatch", "bus", "bike"));

} // namespace
} // namespace Lotmark
