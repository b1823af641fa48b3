/*
 * Gives the height of the ground at any point. The constructor covers streets, sites, terraces and
 * the edges of waters with beds, which are lines with a half width, and keeps them in a grid. At
 * takes the height of a bed that holds the point, or else blends the beds nearby into the
 * untouched land of hills and rising outskirts.
 */
#include "tools/town/layout/Relief.h"

namespace town {

using namespace engine;

namespace {

constexpr float bank = 32; // metres from a bed to untouched land

// The same corner gives the same value on each call, so the land is repeatable. Unsigned
// arithmetic wraps without harm, and the low 16 bits are scaled to 0 to 1, both included.
float ChanceAt(int x, int y) {
    std::uint32_t hash = std::uint32_t(x) * 374761393u + std::uint32_t(y) * 668265263u;
    hash = (hash ^ hash >> 13) * 1274126177u;
    return float((hash ^ hash >> 16) & 0xFFFF) / 0xFFFF;
}

} // namespace

float Noise(const Vector2& point) {
    // Floor rather than a plain cast, so that -0.5 belongs to cell -1 and the cells on both sides
    // of zero are equally wide.
    int x = int(std::floor(point.x)), y = int(std::floor(point.y));
    auto row = [&](int line) {
        return SmoothStep(ChanceAt(x, line), ChanceAt(x + 1, line), point.x - float(x));
    };
    return SmoothStep(row(y), row(y + 1), point.y - float(y));
}

Relief::Relief(const Plan& plan, const Streets& streets, const std::deque<Site>& sites) : plan(plan) {
    for (const Way& way : streets.ways) {
        // The way back covers the same ground.
        if (way.isBack) continue;
        std::vector<float> stations = way.line.Stations(0, way.line.Length(), 20);
        float halfWidth = way.HalfWidth() + std::max(way.Kind().walk, 5.0f) + 0.5f;
        for (size_t i = 1; i < stations.size(); i++)
            AddBed({way.line.At(stations[i - 1]), way.line.At(stations[i]), halfWidth, true});
    }
    for (const Site& site : sites) {
        constexpr float strip = 8;
        bool hasBuilding = !site.plan->building.empty();
        Vector2 half = site.HasYard() ? site.plan->yard / 2 : Vector2{hasBuilding ? 5.0f : 0, 0};
        // Strips 8 m apart run parallel to the street. A building without a yard gets them at
        // depths 0 and 8; a site with neither gets none, since the loop starts at its own end.
        float back = half.y + (hasBuilding ? 2 * strip : site.HasYard() ? strip / 2 : 0);
        for (float depth = -half.y; depth < back; depth += strip)
            AddBed({site.frame.Moved(-half.x, depth), site.frame.Moved(half.x, depth), strip, false});
    }
    for (const Plan::Terrace& terrace : plan.terraces) {
        constexpr float strip = 4; // also what is level at its front
        Vector2 half = terrace.size / 2;
        // Strips run from back to front. A terrace 20 m wide gets them at -6, -2, 2 and 6, each 4
        // m to both sides, which covers it exactly.
        for (float side = strip - half.x; side < half.x; side += strip) {
            Pose back = terrace.middle.Moved(side, -half.y),
                 front = terrace.middle.Moved(side, half.y - strip);
            back.height += terrace.fall / 2;
            front.height -= terrace.fall / 2;
            AddBed({back, front, strip, false});
        }
    }
    for (const Plan::Water& water : plan.waters) {
        // The remainder joins the last point to the first.
        for (size_t i = 0; i < water.outline.size(); i++)
            AddBed({{water.outline[i]}, {water.outline[(i + 1) % water.outline.size()]}, 6, false});
    }
}

void Relief::AddBed(const Bed& bed) {
    // Filed under its full width, so a search by the bank's distance finds each bed whose edge is
    // that near.
    beds.Add(Grown(BoundsOf(std::array{bed.a.at, bed.b.at}), bed.halfWidth), bed);
}

float Relief::At(const Vector2& point) const {
    std::optional<std::pair<float, float>> within; // the distance that decides, and the height
    double weights = 0, sum = 0;
    float nearest = bank;
    beds.ForEachNear(point, bank, [&](const Bed& bed) {
        float share = ShareAlong(point, bed.a.at, bed.b.at), height = Lerp(bed.a.height, bed.b.height, share);
        float distance = Distance(point, Lerp(bed.a.at, bed.b.at, share)), outside = distance - bed.halfWidth;
        if (outside >= bank) return;
        if (outside <= 0.001f) {
            // Pairs compare by distance first. The extra 100 lets a street win where beds overlap:
            // 6 m from a street's middle beats 1 m from a yard's line, which counts as 101.
            std::pair own{bed.isStreet ? distance : distance + 100, height};
            within = std::min(within.value_or(own), own);
            return;
        }
        // Falls to 0 at the bank's end, so beds fade in without a step. A bed 8 m away weighs nine
        // times one at 16 m. The length makes a line count the same however finely it is cut.
        double closeness = 1.0 / outside - 1.0 / bank;
        double weight = closeness * closeness * (Distance(bed.a.at, bed.b.at) + 0.1f);
        weights += weight;
        sum += weight * height;
        nearest = std::min(nearest, outside);
    });
    if (within) return within->second;
    if (weights <= 0) return Untouched(point);
    // At a bed's edge this is the beds' height, and at 32 m the untouched one.
    return SmoothStep(float(sum / weights), Untouched(point), nearest / bank);
}

bool Relief::HasSlopingStreet(const Rect& area) const {
    bool slopes = false;
    beds.ForEach(area, [&](const Bed& bed) { slopes |= bed.a.height != bed.b.height; });
    return slopes;
}

float Relief::Beyond(const Vector2& point) const {
    Vector2 over =
        Vector2{std::abs(point.x), std::abs(point.y)} - plan.size / 2 + Vector2::One() * plan.corner;
    return Max(over, {}).Length() + std::min(std::max(over.x, over.y), 0.0f) - plan.corner;
}

float Relief::Untouched(const Vector2& point) const {
    float height = 0;
    for (const Plan::Hill& hill : plan.hills) {
        // Clamped at 0, as the square would rise again beyond the radius. Halfway out, 0.75
        // squared leaves 56 % of the height.
        float rest = std::max(1 - (point - hill.at).LengthSquared() / (hill.radius * hill.radius), 0.0f);
        height += hill.height * rest * rest;
    }
    // The town and the first 4 m around it have hills only; the outskirts rise from there.
    float beyond = Beyond(point) - 4;
    if (beyond <= 0) return height;
    return height + SmoothStep(0, 12, beyond / 50) * (0.3f + Noise(point / 110)) +
           SmoothStep(0, 56, beyond / 240) * (0.6f + 0.8f * Noise(point / 170));
}

} // namespace town
