/*
 * Divides a town's ground into regions by use. The constructor first lays down overlapping bands
 * for the ways, pads for the junctions and areas for the sites, then merges them, and only after
 * that derives what is left over: verges clear of yards, water without bridges, land that cars
 * reach. WalkableOf works out the strips for people separately, from the same ways, junctions and
 * sites.
 */
#include "tools/town/layout/Areas.h"

namespace town {

using namespace engine;

namespace {

Region WalkableOf(const Streets& streets, const std::deque<Site>& sites) {
    Region walkable, zebras;
    for (const Way& way : streets.ways) {
        // A way covers the strip on its right alone; the other side comes from its opposite.
        float inner = way.StrollOffset() - walkingStrip / 2, outer = way.WalkOffset() + walkingStrip / 2;
        if (way.Kind().walk > 0) walkable.Add(way.line.Band(way.begin, way.end, inner, outer));
        float walk = std::max(way.Kind().walk, way.to->Walk());
        if (way.HasZebraAtEnd())
            zebras.Add(ZebraOf(way).Around(2 * (way.HalfWidth() + walk - 0.15f), zebraWidth));
    }
    for (const Junction& junction : streets.junctions) {
        if (junction.Walk() == 0) continue;
        // The ring round the pad would also cross each arm behind its stop line, away from the
        // zebra, so those parts are cut out.
        Region pad = PadOf(junction), beyondZebras;
        for (const Way* way : junction.arriving) {
            if (way) beyondZebras.Add(way->line.Band(way->end - 20, way->end - stopLine, -16, 16));
        }
        float outer = junction.Walk() - 0.15f;
        walkable.Add(pad.Grown(outer) - pad.Grown(outer - walkingStrip) - beyondZebras);
    }
    Region besideLayBys;
    for (const Site& site : sites) {
        const Way& way = *site.door.way;
        besideLayBys.Add(way.line.Band(site.from - Site::clearance, site.to + Site::clearance,
                                       way.HalfWidth(), way.WalkOffset() - walkingStrip / 2 + noseSweep));
        for (const Plan::Stroll& stroll : site.plan->strolls) {
            for (size_t i = 1; i < stroll.points.size(); i++) {
                Vector2 from = site.frame.Moved(stroll.points[i - 1].x, stroll.points[i - 1].y).at;
                Vector2 to = site.frame.Moved(stroll.points[i].x, stroll.points[i].y).at;
                // Half a strip longer at either end, so that two legs of a stroll meet without a
                // notch.
                walkable.Add(Pose{(from + to) / 2, (to - from).Normalized()}.Around(
                    walkingStrip, Distance(from, to) + walkingStrip));
            }
        }
    }
    // Zebras come last, or a lay-by beside one would cut it.
    return (walkable.Joined() - besideLayBys.Joined() + zebras.Joined()).Joined();
}

} // namespace

Line EdgeOf(const Plan& plan, float outside) {
    // The radius grows with the distance, which keeps the line parallel: a corner of 40 m has 90 m
    // when 50 m outside. The line starts in the middle of a side, so all four corners are rounded.
    Vector2 half = plan.size / 2 + Vector2::One() * outside;
    float corner = plan.corner + outside;
    return Line({{{0, half.y}},
                 {half, corner},
                 {{half.x, -half.y}, corner},
                 {-half, corner},
                 {{-half.x, half.y}, corner},
                 {{0, half.y}}});
}

Region PadOf(const Junction& junction) {
    bool isCorner = std::ranges::count(junction.arriving, nullptr) == 2;
    Region arms;
    for (const Way* way : junction.arriving) {
        if (!way) continue;
        // Where two arms are missing, the others run on past their lines' ends by half the width
        // of the crossing street, to fill the outer corner of the bend.
        float end = way->line.Length() + (isCorner ? junction.CrossingHalfWidth(way->toSide) : 0);
        arms.Add(way->line.Band(way->end - stopLine - 1, end, -way->HalfWidth(), way->HalfWidth()));
    }
    return arms + arms.Filleted(kerbRadius);
}

Pose ZebraOf(const Way& way) {
    return way.line.At(way.end - zebraMiddle);
}

Areas::Areas(const Plan& plan, const Streets& network, const std::deque<Site>& sites)
    : pavings(plan.furnishing.pavings) {
    Region decks;
    for (const Way& way : network.ways) {
        float kerb = way.HalfWidth(), walk = way.Kind().walk, deck = kerb + std::max(walk, 3.0f);
        if (way.Kind().hasVerge)
            verges.Add(
                way.line.Band(way.begin + stopLine + 2, way.end - stopLine - 2, kerb, kerb + walk - 2.8f));
        // The bands below reach to both sides, so one direction of a street is enough. A verge
        // lies on one side and is therefore added before this.
        if (way.isBack) continue;
        streets.Add(way.line.Band(way.begin, way.end, -kerb, kerb));
        decks.Add(way.line.Band(0, way.line.Length(), -deck, deck));
        if (walk > 0) pavements.Add(way.line.Band(way.begin, way.end, -kerb - walk, kerb + walk));
    }
    for (const Junction& junction : network.junctions) {
        Region pad = PadOf(junction);
        streets.Add(pad);
        if (junction.Walk() > 0) pavements.Add(pad.Grown(junction.Walk()));
    }
    for (const Site& site : sites) {
        layBys.Add(site.LayBy());
        yards.Add(site.Yard());
        // Copied, since its points are turned from the site's frame into the world.
        for (Plan::Paving paving : site.plan->furnishing.pavings) {
            for (Vector2& point : paving.outline) point = site.frame.Moved(point.x, point.y).at;
            pavings.push_back(paving);
        }
    }
    for (const Plan::Water& part : plan.waters) water.Add(part.outline);
    for (Region* region : {&streets, &layBys, &yards, &pavements, &water}) *region = region->Joined();
    verges = verges - (layBys + yards).Widened(1.2f);
    openWater = water - decks;
    asphalt = streets + layBys + yards;
    walkable = WalkableOf(network, sites);
    Line edge = EdgeOf(plan);
    Outline outline;
    for (float along : edge.Stations(0, edge.Length(), edge.Length())) outline.push_back(edge.At(along).at);
    reachable = Region(outline) - openWater;
}

} // namespace town
