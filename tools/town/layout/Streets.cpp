/*
 * Builds the network of streets from the plan. Each street is cut at its junctions into ways, and
 * each way gets a twin that runs back. Only when all ways hang on their junctions are the
 * junctions checked and the begin and end of lanes worked out, since these depend on the width of
 * crossing streets. Last comes the search for ways that collide. Find later turns a text into a
 * place along a street, using the start kept in each way.
 */
#include "tools/town/layout/Streets.h"

#include "engine/base/Number.h"
#include "tools/town/geometry/Grid.h"

namespace town {

using namespace engine;

namespace {

constexpr float rounding = 28; // metres over which a slope changes
// Slightly above the 12 % of the message, so that a slope of exactly 12 % passes despite rounding.
constexpr float steepest = 0.1205f;
constexpr float shortestLane = 40; // metres

// The try covers the whole body, so what Line itself rejects is also reported as a failure of this
// street.
Line MiddleOf(const Plan::Street& street, std::span<const Plan::Point> points) try {
    constexpr float tightest = 20;
    std::vector<Line::Corner> corners;
    for (const Plan::Point& point : points) {
        // Streets with a pavement, or of a kind with a radius above 50, must keep their kind's
        // radius; others may bend down to 20 m. Points at junctions are exempt.
        float least = street.kind->walk > 0 || street.kind->radius > 50 ? street.kind->radius : tightest;
        if (!point.junction && point.corner.radius < least)
            throw std::invalid_argument("a bend needs a radius of " + Written(least) + " m");
        corners.push_back(point.corner);
    }
    return Line(corners);
} catch (const std::invalid_argument& error) {
    street.origin.Fail(error.what());
}

// Straight slopes between the heights that the plan gives, rounded, and level at the junctions.
void SetHeights(Line& line, std::span<const Plan::Point> points) {
    // The averaging below looks 14 m to each side, so holding the end heights for 34 m leaves 20 m
    // that no slope can reach.
    constexpr float level = 20 + rounding / 2;
    if (std::ranges::all_of(points, [&](auto& point) {
            // A point without a height does not count as a change. The first and last points must
            // have one, as they are read without a check.
            return point.height.value_or(*points[0].height) == points[0].height;
        })) {
        for (Line::Sample& sample : line.samples) sample.pose.height = *points[0].height;
        return;
    }
    // On a short line the two keys are kept 1 m apart, so that they never swap.
    float first = std::min(level, line.Length() / 2 - 0.5f), last = line.Length() - first;
    std::vector<Vector2> keys{{first, *points.front().height}};
    for (const Plan::Point& point : points.subspan(1, points.size() - 2)) {
        if (point.height)
            keys.push_back({std::clamp(line.Nearest(point.corner.at), first, last), *point.height});
    }
    keys.push_back({last, *points.back().height});
    auto straight = [&](float along) {
        // The first and last keys are left out of the search, so there is always a key on both
        // sides, even when there are only two.
        auto b = std::ranges::lower_bound(keys.begin() + 1, keys.end() - 1, along, {}, &Vector2::x),
             a = b - 1;
        return Lerp(a->y, b->y, InverseLerp(a->x, b->x, along));
    };
    for (Line::Sample& sample : line.samples) {
        constexpr int steps = 56;
        double sum = 0;
        // Averages 56 probes half a metre apart, from -13.75 to 13.75 m. An even slope stays as it
        // is, and only its kinks are rounded.
        for (int i = 0; i < steps; i++)
            sum += straight(sample.along + rounding * ((float(i) + 0.5f) / steps - 0.5f));
        sample.pose.height = float(sum / steps);
    }
}

// Hangs a way on the arm at which it arrives.
int Arrive(Way& way) {
    constexpr std::array<Vector2, 4> arms{{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};
    // The way drives into the junction, so its arm points against its final heading.
    Vector2 outwards = -way.line.At(way.line.Length()).ahead;
    // The axes are 90 degrees apart, so at most one lies within 20. Its index is the side by which
    // others find the arms across and beside it.
    auto arm = std::ranges::find_if(arms, [&](const Vector2& axis) { return Angle(axis, outwards) <= 20; });
    const std::string& name = way.to->plan->name;
    if (arm == arms.end()) way.street->origin.Fail("it meets " + name + " more than 20 degrees off its axes");
    int side = int(arm - arms.begin());
    if (const Way* other = way.to->arriving[side])
        way.street->origin.Fail("it meets " + name + " on the same side as " + other->street->name);
    way.to->arriving[side] = &way;
    return side;
}

void CheckJunction(const Junction& junction) {
    const Plan::Junction& plan = *junction.plan;
    std::vector<const Way*> arms(junction.arriving.begin(), junction.arriving.end());
    std::erase(arms, nullptr);
    if (arms.empty()) plan.origin.Fail("no street leads there");
    // A street that passes through counts as two arms, so a single one is a dead end.
    if (arms.size() == 1)
        arms[0]->street->origin.Fail("it ends nowhere: no other street meets it at " + plan.name);
    bool hasMain = std::ranges::any_of(arms, [&](const Way* way) { return way->street->name == plan.main; });
    // Stop signs need a main street to tell who waits. Without them it is optional, but a name
    // that is given must fit.
    if ((plan.control == Plan::Control::Stop || !plan.main.empty()) && !hasMain)
        plan.origin.Fail("\"main\" must name one of its streets");
}

void CheckWay(const Way& way) {
    const Origin& origin = way.street->origin;
    std::string where = " between " + way.from->plan->name + " and " + way.to->plan->name;
    if (way.end - way.begin < shortestLane) origin.Fail("its lanes are shorter than 40 m" + where);
    for (const Line::Sample& sample : way.line.samples) {
        float slope = std::abs(way.line.SlopeAt(sample.along));
        if (slope > steepest) origin.Fail("it is steeper than 12 %" + where);
        // Only the end is tested, because the twin that runs back has its end at this way's begin.
        if (sample.along > way.end - stopLine && sample.radius > 0)
            origin.Fail("it bends in a junction" + where);
    }
}

// Where two ways come near each other apart from at a junction that they share.
void CheckCrossings(const std::deque<Way>& ways) {
    struct Mark {
        const Way* way;
        float along;
        Vector2 at;
    };
    Grid<Mark> marks;
    for (const Way& way : ways) {
        if (way.isBack) continue;
        for (const Line::Sample& sample : way.line.samples) {
            // Inside junctions ways do meet, so only the stretch between them is marked.
            if (sample.along < way.begin || sample.along > way.end) continue;
            marks.ForEachNear(sample.pose.at, 2 * way.HalfWidth() + 12, [&](const Mark& other) {
                // Neighbouring samples of one way are naturally close. From 40 m on, nearness
                // means that it loops back into itself.
                if (other.way == &way && sample.along - other.along < 40) return;
                // The search above takes in more than needed; this is the exact limit of both half
                // widths plus 2 m.
                if (Distance(other.at, sample.pose.at) > way.HalfWidth() + other.way->HalfWidth() + 2) return;
                way.street->origin.Fail("it runs into " + other.way->street->name + " at " +
                                        Written(other.at) + " without a junction");
            });
            // Added after the test, so each sample is compared only with earlier ones and each
            // pair once.
            marks.Add({sample.pose.at.x, sample.pose.at.y, 0, 0}, {&way, sample.along, sample.pose.at});
        }
    }
}

} // namespace

std::string Way::Name() const {
    return street->name + "." + from->plan->name + "." + to->plan->name;
}

float Way::HalfWidth() const {
    constexpr float margin = 1; // of a one-way street, so that a bus can turn into it
    float lanesWide = laneWidth * float(Kind().lanes);
    // Lanes are counted for one direction. A two-way street has all of them on each side of its
    // middle, while a one-way street has half of them on each.
    return Kind().isOneWay ? lanesWide / 2 + margin : lanesWide;
}

float Way::LaneOffset(int lane) const {
    float lanesWide = laneWidth * float(Kind().lanes);
    // Lane 0 lies nearest the kerb. With two lanes the offsets are 1.5 and 0.5 lane widths on a
    // two-way street, and 0.5 and -0.5 on a one-way one.
    return (Kind().isOneWay ? lanesWide / 2 : lanesWide) - laneWidth * (float(lane) + 0.5f);
}

bool Way::MustStop() const {
    return lanes > 0 && to->plan->control == Plan::Control::Stop && to->plan->main != street->name;
}

bool Way::HasZebraAtEnd() const {
    return Kind().walk > 0 || to->Walk() > 0;
}

float Junction::CrossingHalfWidth(int side) const {
    float half = 0;
    // The neighbours on both sides are the crossing street: for side 3 those are 0 and 2. Missing
    // arms add nothing.
    for (int beside : {side + 1, side + 3}) {
        if (const Way* way = arriving[beside % 4]) half = std::max(half, way->HalfWidth());
    }
    return half;
}

Vector2 Junction::Footprint() const {
    // Side 1 gives the width of the arms along y, which is the extent in x, and side 0 the other.
    return Vector2{CrossingHalfWidth(1) + kerbRadius, CrossingHalfWidth(0) + kerbRadius} * 2;
}

float Junction::Walk() const {
    int walked = 0;
    float widest = 0;
    for (const Way* way : arriving) {
        if (!way || way->Kind().walk == 0) continue;
        walked++;
        widest = std::max(widest, way->Kind().walk);
    }
    // One arm with a pavement gives 0, as there is nothing for it to join.
    return walked >= 2 ? widest : 0;
}

Streets::Streets(const Plan& plan) {
    for (const Plan::Junction& junction : plan.junctions) junctions.push_back({&junction});
    for (const Plan::Street& street : plan.streets) {
        float start = 0;
        for (size_t first = 0, last = 1; last < street.points.size(); last++) {
            if (!street.points[last].junction) continue;
            // Neighbouring pieces share their junction's point: with junctions at 0, 2 and 3 the
            // pieces are 0 to 2 and 2 to 3.
            AddWays(plan, street, std::span(street.points).subspan(first, last - first + 1), start);
            // The last way is the twin, which is as long as the way itself.
            start += ways.back().line.Length();
            first = last;
        }
    }
    for (const Junction& junction : junctions) CheckJunction(junction);
    for (Way& way : ways) {
        // The crossing width needs all arms in place, so this cannot move into AddWays.
        way.begin = way.from->CrossingHalfWidth(way.fromSide) + kerbRadius;
        way.end = way.line.Length() - way.to->CrossingHalfWidth(way.toSide) - kerbRadius;
        CheckWay(way);
    }
    CheckCrossings(ways);
}

void Streets::AddWays(const Plan& plan, const Plan::Street& street, std::span<const Plan::Point> points,
                      float start) {
    auto junctionOf = [&](const Plan::Point& point) {
        return &*std::ranges::find(junctions, point.junction, &Junction::plan);
    };
    // A deque does not move its elements when it grows at the end, so this reference and the
    // pointers between ways stay valid.
    Way& way = ways.emplace_back();
    way.street = &street;
    way.line = MiddleOf(street, points);
    SetHeights(way.line, points);
    way.quarter = &plan.QuarterAt(way.line.At(way.line.Length() / 2).at);
    way.from = junctionOf(points.front());
    way.to = junctionOf(points.back());
    way.start = start;
    way.lanes = street.kind->lanes;
    way.limit = street.kind->limit > 0 ? street.kind->limit : way.quarter->limit;

    // Copies what is set so far, so the twin shares street, quarter, limit and start. Its start is
    // thus still that of the forward way.
    Way& back = ways.emplace_back(way);
    back.isBack = true;
    back.line = way.line.Reversed();
    std::swap(back.from, back.to);
    // The way stays for its geometry, but 0 lanes mark it as closed to traffic.
    if (street.kind->isOneWay) back.lanes = 0;
    way.opposite = &back;
    back.opposite = &way;
    // Where one way arrives, its twin leaves, so both share the side.
    back.fromSide = way.toSide = Arrive(way);
    way.fromSide = back.toSide = Arrive(back);
}

std::optional<Station> Streets::Find(std::string_view street, const std::string& where,
                                     const Origin& asking) const {
    std::vector<const Way*> parts;
    for (const Way& way : ways) {
        if (!way.isBack && way.street->name == street) parts.push_back(&way);
    }
    if (parts.empty()) return {};
    size_t sign = where.find_first_of("+-");
    // The sign stays with the number, so "Cross-30" gives -30. Without a sign the metres count
    // from the start of the street.
    std::optional<float> metres = ParseFloat(sign == where.npos ? where : where.substr(sign));
    if (!metres) asking.Fail("\"" + where + "\" is no way along " + std::string(street));
    if (sign != where.npos) {
        std::string name = where.substr(0, sign);
        // Forwards needs a piece that starts at the junction, backwards one that ends there. If
        // that piece starts at 200 and is 150 long, "Cross-30" becomes 320.
        auto part = std::ranges::find(
            parts, name, [&](const Way* way) { return (*metres < 0 ? way->to : way->from)->plan->name; });
        if (part == parts.end()) asking.Fail(std::string(street) + " does not go on to " + where);
        *metres += (*part)->start + (*metres < 0 ? (*part)->line.Length() : 0);
    }
    for (const Way* way : parts) {
        float along = *metres - way->start;
        // Both ends count, so a place exactly at a junction belongs to the earlier piece.
        if (along >= 0 && along <= way->line.Length()) return Station{way, along};
    }
    asking.Fail(std::string(street) + " does not reach " + where);
}

} // namespace town
