/*
 * Keeps the list of pieces together with two grids of claims: one for the lanes, which the bodies
 * of a piece must leave free, and one for the floor, which its feet must. The constructor claims
 * all that traffic, walkers and signs need before the first piece is set. Set and Try both ask
 * InTheWayOf and end in Add, which claims the feet of the new piece, so whoever comes first keeps
 * the place. That makes the order of steps in Furnish part of the result.
 */
#include "tools/town/scenery/Scenery.h"

#include "tools/town/layout/Signage.h"

namespace town {

using namespace engine;

Matrix4 Piece::World() const {
    return Matrix4::Pose(pose.Position(),
                         Quaternion::Euler(0, pose.Yaw(), 0) * (isTilted ? Tilt() : Quaternion()), scale);
}

// Works in plan view, where y of a point is z of the piece; height and tilt are left out. A piece
// tilted by a slope of 0.2 is really about 2 percent shorter along its x than the outline given
// here.
std::vector<Outline> Piece::InWorld(const std::vector<Outline>& own) const {
    std::vector<Outline> outlines = own;
    for (Outline& outline : outlines) {
        for (Vector2& point : outline) point = pose.Moved(point.x * scale.x, point.y * scale.z).at;
    }
    return outlines;
}

content::Facets Piece::FarInWorld() const {
    content::Facets facets = item->far;
    content::Transform(facets, World());
    // A tint that cannot be read as a colour counts as white, and multiplying by white leaves the
    // paint as it was.
    Color paint = Color::FromHex(tint).value_or(Color::White());
    for (content::Facet& facet : facets) {
        if (facet.finish.kind == SurfaceKind::Paint)
            facet.finish = {.color = (Color(facet.finish.color) * paint).To32()};
    }
    return facets;
}

Scenery::Scenery(const Town& town, const Ground& ground, Catalogue& catalogue)
    : town(town), ground(ground), catalogue(catalogue) {
    ReserveLanes();
    Region walks = town.areas.walkable;
    for (const Site& site : town.sites) {
        const Way& way = *site.door.way;
        const float kerb = way.WalkOffset() - walkingStrip / 2;
        // Along a lay-by the strip from the inner line of the walk outwards, noseSweep wide, is
        // kept free as well.
        if (way.Kind().walk > 0) walks.Add(way.line.Band(site.from, site.to, kerb, kerb + noseSweep));
    }
    // Joining first keeps ground that lies in several regions from being claimed over and over.
    for (const content::Facet& strip : ground.Drape(walks.Joined()))
        Reserve(floor, {strip.points[0].XZ(), strip.points[1].XZ(), strip.points[2].XZ()}, "a walking strip");
    for (const Spot& spot : town.spots) {
        // Of a yard only its roads and the other spots in it stay free.
        if (!spot.junction && spot.size != Vector2{} && !spot.name.ends_with(".yard"))
            Reserve(floor, spot.pose.Around(spot.size.x, spot.size.y), spot.name);
    }
    for (const Site& site : town.sites) {
        if (site.HasYard()) ReserveRoads(site);
    }
    for (const Way& way : town.streets.ways) {
        for (const Pose& post : PostsOf(town, way)) Reserve(floor, post.Around(1, 2), "a sign");
    }
}

void Scenery::Reserve(Grid<Claim>& claims, Outline outline, std::string what) {
    // The bounds must be taken before the outline is moved away.
    Rect bounds = BoundsOf(outline);
    claims.Add(bounds, {std::move(outline), std::move(what)});
}

void Scenery::ReserveLanes() {
    constexpr float clearWidth = 3.6f; // metres
    for (const Lane& lane : town.lanes.all) {
        // Pavement lanes need no claim here, as the walking strips are claimed on the floor. A GPS
        // lane counts only if it belongs to no way.
        if (lane.network == Network::Pavement || (lane.network == Network::GPS && lane.way)) continue;
        auto reserve = [&](const Vector2& a, const Vector2& b) {
            Reserve(lanes, Pose{(a + b) / 2, (b - a).Normalized()}.Around(clearWidth, Distance(a, b)),
                    "the lane " + lane.guid);
        };
        for (size_t i = 1; i < lane.points.size(); i++)
            reserve(lane.points[i - 1].pose.at, lane.points[i].pose.at);
        for (const Lane::Link& link : lane.links) {
            Vector2 a = lane.points.back().pose.at, b = link.to->points[0].pose.at, middle = (a + b) / 2;
            // Two straight pieces stand in for the curve, meeting where a quadratic curve with
            // this control is halfway. From (0, 0) to (10, 10) with the control at (10, 0), that
            // is (7.5, 2.5).
            if (link.transition.control) middle = (middle + link.transition.control->XZ()) / 2;
            reserve(a, middle);
            reserve(middle, b);
        }
    }
}

void Scenery::ReserveRoads(const Site& site) {
    constexpr float edge = 1.4f; // metres on which a post may stand
    for (const Plan::YardRoad& road : site.YardRoads()) {
        std::vector<float> stations = road.line.Stations(0, road.line.Length(), road.line.Length());
        for (size_t i = 1; i < stations.size(); i++)
            Reserve(
                floor,
                road.line.Band(stations[i - 1], stations[i], edge - road.width / 2, road.width / 2 - edge),
                "a road of " + site.plan->name);
    }
}

std::optional<std::string> Scenery::InTheWayOf(const Piece& piece) const {
    std::optional<std::string> found;
    auto look = [&](const Grid<Claim>& claims, const std::vector<Outline>& own) {
        for (const Outline& outline : piece.InWorld(own)) {
            claims.ForEach(BoundsOf(outline), [&](const Claim& claim) {
                // The grid only narrows the search by bounds; Overlap decides. The first hit is
                // kept, and as the lanes are searched first, a piece in the way of both is
                // reported for the lane.
                if (!found && Overlap(outline, claim.outline)) found = claim.what;
            });
        }
    };
    look(lanes, piece.item->bodies);
    look(floor, piece.item->feet);
    return found;
}

// Neither terraces nor the kind of ground are asked about here, and the height of the pose stays
// as the caller gave it.
void Scenery::Set(const Piece& piece, const Origin& origin) {
    if (std::optional<std::string> what = InTheWayOf(piece))
        origin.Fail(piece.item->path + " at " + Written(piece.pose.at) + " stands on " + *what);
    Add(piece);
}

bool Scenery::IsOnTerrace(const Piece& piece) const {
    return std::ranges::any_of(piece.InWorld(piece.item->feet), [&](const Outline& foot) {
        return std::ranges::any_of(
            town.plan.terraces, [&](const Plan::Terrace& terrace) { return Overlap(foot, terrace.Shape()); });
    });
}

// The piece is a copy because its height is found here; the caller's own stays unchanged whatever
// the outcome.
bool Scenery::Try(Piece piece, Footing footing) {
    if (InTheWayOf(piece) || IsOnTerrace(piece)) return false;
    float lowest = std::numeric_limits<float>::max(), highest = -lowest;
    bool fits = true;
    for (const Outline& foot : piece.InWorld(piece.item->feet)) {
        ground.ForEachUnder(foot, [&](const Ground::Triangle& under) {
            // Every triangle under the foot has to suit, not just those at its corners. Land is
            // the stricter footing; OffAsphalt takes anything but asphalt.
            fits &= footing == Footing::Land ? under.isLand : !under.isAsphalt;
        });
        for (const Vector2& corner : foot) {
            std::optional<float> height = ground.HeightAt(corner);
            // Each corner needs ground beneath it and must lie more than a metre or so inside the
            // town's bounds.
            if (!fits || !height || town.relief.Beyond(corner) > -1) return false;
            lowest = std::min(lowest, *height);
            highest = std::max(highest, *height);
        }
    }
    constexpr float sinking = 0.6f; // metres that the uphill side of a house may lie in the ground
    // Corners at heights from 10.0 to 10.5 will do, and the house then stands at 10.0 so that none
    // hangs in the air; from 10.0 to 10.7 it is refused.
    if (piece.kind == Piece::Kind::House && highest - lowest > sinking) return false;
    piece.pose.height = ground.On(piece.pose.at).y;
    if (piece.kind == Piece::Kind::House) piece.pose.height = lowest;
    Add(piece);
    return true;
}

void Scenery::Add(const Piece& piece) {
    for (Outline& foot : piece.InWorld(piece.item->feet)) Reserve(floor, std::move(foot), piece.item->path);
    pieces.push_back(piece);
}

Random Scenery::ChanceFor(const std::string& name) const {
    // The hash has to give the same number on each run, or the same plan would yield another town.
    return Random(StableHash(name) + town.plan.seed);
}

Piece Scenery::Choose(const Choices& choices, const Plan::Quarter& quarter, Random& chance) {
    const Item& item = catalogue.Get(choices[chance.Range(0, int(choices.size()))], quarter.origin);
    // The colour is drawn even for an item that takes none, so the number of draws does not depend
    // on the item. Both lists must hold at least one entry.
    const std::string& colour = quarter.colours[chance.Range(0, int(quarter.colours.size()))];
    return {.item = &item, .kind = item.kind, .tint = item.takesTint ? colour : ""};
}

void Furnish(Scenery& scenery) {
    for (auto step : {SetNamedThings, AddRoadside, AddHouses, FillLand, AddEdge}) step(scenery);
}

} // namespace town
