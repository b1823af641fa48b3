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
        if (way.opposite->HasZebraAtEnd()) firsts[&way] = Add(way, from, way.from->Walk());
        int steps = way.Kind().walk > 0 ? int(std::lround((to - from) / spacing)) : 0;
        for (int i = 1; i < steps; i++) {
            float step = (to - from) / float(steps), along = from + step * float(i);
            const Site* site = DoorNear({&way, along}, step / 2);
            int point = Add(way,
                            site ? std::clamp(site->door.along, along - 7, along + 7)
                                 : BesideDriveways({&way, along}),
                            0);
            points[point].isAtDoor = site;
            Join(point - 1, point);
        }
        if (way.HasZebraAtEnd()) lasts[&way] = Add(way, to, way.to->Walk());
        if (way.Kind().walk > 0) Join(lasts[&way] - 1, lasts[&way]);
    }

    void JoinAtEnd(const Way& way) {
        if (!way.HasZebraAtEnd()) return;
        Join(lasts.at(&way), firsts.at(way.opposite));
        for (int arms = 1; arms < 4 && way.to->Walk() > 0; arms++) {
            if (const Way* next = way.to->arriving[(way.toSide + arms) % 4])
                return Join(lasts.at(&way), firsts.at(next->opposite));
        }
    }

    std::vector<WalkPoint> points;

private:
    // A street without pavement has that of the junction at its ends.
    int Add(const Way& way, float along, float walkOfJunction) {
        float offset = way.WalkOffset() + (way.Kind().walk > 0 ? 0 : walkOfJunction);
        points.push_back({way.line.At(along, offset), &way.street->origin});
        return int(points.size()) - 1;
    }

    void Join(int a, int b) {
        points[a].neighbours.push_back(b);
        points[b].neighbours.push_back(a);
    }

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
                if (std::abs(off) < clear) return middle + std::copysign(clear, off);
            }
        }
        return station.along;
    }

    const std::deque<Site>& sites;
    std::map<const Way*, int> firsts, lasts;
};

} // namespace

std::vector<WalkPoint> LayOutWalks(const Streets& streets, const std::deque<Site>& sites) {
    WalkLayer layer(sites);
    for (const Way& way : streets.ways) layer.AddPavement(way);
    for (const Way& way : streets.ways) layer.JoinAtEnd(way);
    return std::move(layer.points);
}

} // namespace town
