/*
 * Works out where posts stand along a way. Each function returns nothing when the way needs no
 * such post, and PostsOf gathers them all, lights first. Positions are measured from the way's
 * begin or end, so those must be set before.
 */
#include "tools/town/layout/Signage.h"

namespace town {
namespace {

Pose PostAt(const Town& town, const Way& way, float along, float fromKerb = postFromKerb) {
    Pose pose = way.line.At(along, way.HalfWidth() + fromKerb);
    // The line carries the height of the road, but a post stands on the ground beside it.
    pose.height = town.GroundAt(pose.at);
    return pose;
}

} // namespace

std::vector<Pose> LightsOf(const Town& town, const Way& way) {
    constexpr float clearOfBuses = postFromKerb + 1; // their noses swing 1.3 m out over the far kerb
    if (way.lanes == 0 || !way.to->HasLights()) return {};
    // Arms are numbered round the junction, so two further is straight across: side 3 looks at
    // side 1.
    const Way* ahead = way.to->arriving[(way.toSide + 2) % 4];
    float beyond = way.line.Length() + way.to->CrossingHalfWidth(way.toSide) + postFromKerb;
    // With a street ahead the far light stands beside its start. Without one, the line is extended
    // past the junction, in front of lane 0.
    Pose far = ahead ? PostAt(town, *ahead->opposite, ahead->opposite->begin - 0.5f, clearOfBuses)
                     : way.line.At(beyond, way.LaneOffset(0));
    far.height = town.GroundAt(far.at);
    return {PostAt(town, way, way.end - stopLine + 0.1f), far};
}

std::optional<Pose> SpeedSignOf(const Town& town, const Way& way) {
    // Arms without a street are null, and ways without lanes bring no cars.
    bool changes = std::ranges::any_of(way.from->arriving, [&](const Way* before) {
        return before && before->lanes > 0 && before->limit != way.limit;
    });
    if (way.lanes == 0 || !changes) return {};
    return PostAt(town, way, way.begin + stopLine + 0.2f);
}

std::optional<Pose> StopSignOf(const Town& town, const Way& way) {
    if (!way.MustStop()) return {};
    return PostAt(town, way, way.end - stopLine);
}

std::optional<Pose> NoEntrySignOf(const Town& town, const Way& way) {
    if (way.lanes > 0) return {};
    return PostAt(town, way, way.begin + stopLine + 1);
}

std::vector<Pose> PostsOf(const Town& town, const Way& way) {
    std::vector<Pose> posts = LightsOf(town, way);
    for (auto signOf : {SpeedSignOf, StopSignOf, NoEntrySignOf}) {
        if (std::optional<Pose> sign = signOf(town, way)) posts.push_back(*sign);
    }
    return posts;
}

} // namespace town
