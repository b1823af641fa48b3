/*
 * Builds the graph on which people walk. Each way first gets a chain of points along its
 * right-hand side, from the zebra at its start to the one at its end. Then the chains are joined
 * across the zebras and round the corners, and last the strolls of the sites branch off from the
 * nearest point. Points refer to each other by index, so they are only ever appended, and the
 * three passes must keep their order.
 */
#include "tools/town/layout/Walks.h"

namespace town {

using namespace engine;

namespace {

// Lays the points of one pavement after the other, then joins their ends.
class WalkLayer {
public:
    explicit WalkLayer(const std::deque<Site>& sites) : sites(sites) {}

    void AddPavement(const Way& way) {
        constexpr float spacing = 25;
        float from = way.begin + zebraMiddle, to = way.end - zebraMiddle;
        // A way begins where its opposite ends, so the opposite knows whether there is a zebra
        // here.
        if (way.opposite->HasZebraAtEnd()) firsts[&way] = Add(way, from, way.from->Walk());
        // 110 m give 4 steps of 27.5 m and so 3 points between the ends; 30 m give one step and
        // none between.
        int steps = way.Kind().walk > 0 ? int(std::lround((to - from) / spacing)) : 0;
        for (int i = 1; i < steps; i++) {
            float step = (to - from) / float(steps), along = from + step * float(i);
            // Half a step of reach keeps a door from counting for two points. The point moves at
            // most 7 m towards it, and since two or more steps are at least 18.75 m each,
            // neighbours drawn to doors keep their order.
            const Site* site = DoorNear({&way, along}, step / 2);
            int point = Add(way,
                            site ? std::clamp(site->door.along, along - 7, along + 7)
                                 : BesideDriveways({&way, along}),
                            0);
            points[point].isAtDoor = site;
            // The point before in the list is the one before on the pavement, so nothing else may
            // be added while a way is being laid.
            Join(point - 1, point);
        }
        if (way.HasZebraAtEnd()) lasts[&way] = Add(way, to, way.to->Walk());
        if (way.Kind().walk > 0) Join(lasts[&way] - 1, lasts[&way]);
    }

    void JoinAtEnd(const Way& way) {
        if (!way.HasZebraAtEnd()) return;
        // Across the zebra, to the pavement on the other side of the same street.
        Join(lasts.at(&way), firsts.at(way.opposite));
        for (int arms = 1; arms < 4 && way.to->Walk() > 0; arms++) {
            // Round the corner to the right, or past arms without a street to the next that has
            // one. The way that leaves by that arm has its first point on this side.
            if (const Way* next = way.to->arriving[(way.toSide + arms) % 4])
                return Join(lasts.at(&way), firsts.at(next->opposite));
        }
    }

    // Over open ground, from the nearest point that is there already.
    void AddStroll(const Site& site, const Plan::Stroll& stroll) {
        constexpr float same = 3; // metres
        int last = -1;
        for (const Vector2& corner : stroll.points) {
            Pose pose = site.frame.Moved(corner.x, corner.y);
            int next = Nearest(pose.at);
            // A corner within 3 m of a point reuses it, so a stroll can return to the pavement or
            // close a ring; that point keeps its own stay. If the first corner is further off, the
            // stroll starts with a link from the nearest point.
            if (Distance(points[next].pose.at, pose.at) > same) {
                if (last < 0) last = next;
                next = int(points.size());
                points.push_back({.pose = pose, .origin = &stroll.origin, .stay = stroll.stay});
            }
            if (last >= 0) Join(last, next);
            last = next;
        }
    }

    std::vector<WalkPoint> points;

private:
    int Nearest(const Vector2& place) const {
        auto distance = [&](const WalkPoint& point) { return Distance(point.pose.at, place); };
        return int(std::ranges::min_element(points, {}, distance) - points.begin());
    }

    bool IsBesideLayBy(const Station& station) const {
        return std::ranges::any_of(sites, [&](const Site& site) {
            return site.door.way == station.way && station.along > site.from - Site::clearance &&
                   station.along < site.to + Site::clearance;
        });
    }

    // A street without pavement has that of the junction at its ends.
    int Add(const Way& way, float along, float walkOfJunction) {
        // Beside a lay-by the strip loses noseSweep at the kerb, so its middle moves out by half
        // of that.
        float offset = IsBesideLayBy({&way, along}) ? way.WalkOffset() + noseSweep / 2 : way.StrollOffset();
        if (way.Kind().walk == 0) offset = way.WalkOffset() + walkOfJunction;
        points.push_back({way.line.At(along, offset), &way.street->origin});
        return int(points.size()) - 1;
    }

    void Join(int a, int b) {
        points[a].neighbours.push_back(b);
        points[b].neighbours.push_back(a);
    }

    // Answers the first site in reach that has a building, which need not be the nearest.
    const Site* DoorNear(const Station& station, float reach) const {
        auto site = std::ranges::find_if(sites, [&](const Site& s) {
            return s.door.way == station.way && !s.plan->building.empty() &&
                   std::abs(s.door.along - station.along) < reach;
        });
        return site == sites.end() ? nullptr : &*site;
    }

    // People wait at points, and should not do so in a driveway.
    float BesideDriveways(const Station& station) const {
        constexpr float clear = Site::drivewayWidth / 2 + 2;
        for (const Site& site : sites) {
            if (site.door.way != station.way || !site.HasYard()) continue;
            for (float middle : site.Driveways()) {
                float off = station.along - middle;
                // Moves to the nearer side of the driveway. A point exactly in the middle has an
                // offset of +0 and goes to the far side along the way.
                if (std::abs(off) < clear) return middle + std::copysign(clear, off);
            }
        }
        return station.along;
    }

    const std::deque<Site>& sites;
    // The points at the zebras where a way starts and ends, as indices into points.
    std::map<const Way*, int> firsts, lasts;
};

} // namespace

std::vector<WalkPoint> LayOutWalks(const Streets& streets, const std::deque<Site>& sites) {
    WalkLayer layer(sites);
    for (const Way& way : streets.ways) layer.AddPavement(way);
    for (const Way& way : streets.ways) layer.JoinAtEnd(way);
    for (const Site& site : sites) {
        for (const Plan::Stroll& stroll : site.plan->strolls) layer.AddStroll(site, stroll);
    }
    // A member is not moved by a plain return, so this saves copying the points.
    return std::move(layer.points);
}

} // namespace town
