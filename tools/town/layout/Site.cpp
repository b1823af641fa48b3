/*
 * Lays out one place beside its street. The constructor checks the door, then arranges either a
 * yard or a plain lay-by, which sets the frame, the stretch of street it takes and the spots.
 * Things from the plan come last, because they are placed in that frame. The shapes of lay-by,
 * yard, roads and apron are computed from these on each call.
 */
#include "tools/town/layout/Site.h"

namespace town {

using namespace engine;

namespace {
constexpr float taper = 3.5f;   // at both ends of a lay-by
constexpr float kerbBay = 6.5f; // long
constexpr Vector2 yardBay{3, 5.6f};
constexpr float loopFromRim = 8;
constexpr float yardFromKerb = 8;
} // namespace

Site::Site(const Plan::Place& place, const Station& station) : plan(&place), door(station) {
    const Way& way = *door.way;
    if (way.lanes == 0) plan->origin.Fail("it lies against a one-way street");
    // The first spot bears the place's own name and lies on lane 0 at the door.
    spots.push_back({plan->name, way.line.At(door.along, way.LaneOffset(0)), {}, door});
    HasYard() ? LayOutYard() : LayOutKerb();
    // Both layouts set the stretch, so this can only be checked after them.
    if (from < way.begin + stopLine || to > way.end - stopLine)
        plan->origin.Fail("it reaches into a junction");
    // Done before the plan's things are added, so one of those whose name begins with "bay" does
    // not count as a bay.
    for (Spot& spot : spots) spot.isBay = spot.name.starts_with(plan->name + ".bay");
    for (const Plan::Thing& thing : plan->furnishing.spots)
        spots.push_back({plan->name + "." + thing.name, PoseOf(thing)});
}

void Site::LayOutKerb() {
    const Way& way = *door.way;
    frame = way.line.At(door.along, way.HalfWidth() + std::max(way.Kind().walk, 6.0f)).Turned(90);
    // With 2 bays and 1 parked car at a door that is no bus stop, the mark takes 7 m to each side,
    // the bays centre on 10.25 and 16.75, the car on 23.25, and the lay-by runs from -10.5 to 30.
    float mark = plan->isBusStop ? 22 : 14;
    AddInLayBy("mark", door.along, mark);
    for (int i = 0; i < plan->bays; i++)
        AddInLayBy("bay" + std::to_string(i + 1), door.along + mark / 2 + kerbBay * (float(i) + 0.5f),
                   kerbBay);
    // Cars go on counting where the bays stop, so they never share a place.
    for (int i = plan->bays; i < plan->bays + plan->parkedCars; i++)
        parkedCars.push_back(way.line.At(door.along + mark / 2 + kerbBay * (float(i) + 0.5f),
                                         way.HalfWidth() + LayByDepth() / 2));
    from = layByFrom = door.along - mark / 2 - taper;
    to = layByTo = door.along + mark / 2 + kerbBay * float(plan->bays + plan->parkedCars) + taper;
}

void Site::LayOutYard() {
    const Way& way = *door.way;
    const auto [width, depth] = plan->yard;
    // The frame is the yard's middle. Its ahead points away from the street, so negative depths
    // lie towards the street.
    frame = way.line.At(door.along, way.HalfWidth() + yardFromKerb + depth / 2).Turned(90);
    // For a yard 60 m wide the driveways lie 22 m to each side of the door, and the stretch
    // reaches 32 m.
    from = Driveways()[0] - drivewayWidth;
    to = Driveways()[1] + drivewayWidth;
    for (float along = from; along <= to; along += 2) {
        // The yard has one height, so the street must match it to 5 mm over the whole stretch,
        // probed each 2 m.
        if (way.line.RadiusAt(along) > 0 || std::abs(way.line.At(along).height - frame.height) > 0.005f)
            plan->origin.Fail("a yard needs a straight and level street, " + way.street->name +
                              " is not at " + Written(way.line.At(along).at));
    }
    float half =
        width < 64 ? width / 2 - loopFromRim : 7 + taper; // a short kerb between would be a mere splinter
    layByFrom = door.along - half;
    layByTo = door.along + half;
    AddInLayBy("mark", door.along, 14);
    AddInYard("yard", {}, 0, plan->yard);
    AddRows();
    // The garage moves aside only if a dealer shares the back with it.
    if (plan->hasGarage) AddInYard("garage", {plan->hasDealer ? 10.0f : 0, depth / 2 - 4.5f}, 0, {7, 7});
    if (plan->hasDealer) AddInYard("dealer", {-10, depth / 2 - 4.5f}, 0, {7, 7});
    for (int i = 0; plan->hasGarage && i < 3; i++)
        AddInYard("exit" + std::to_string(i + 1), {-3, 8.5f + 4 * float(i) - depth / 2}, -90, {3.5f, 18});
    for (int i = 0; plan->hasStarts && i < 8; i++)
        AddInYard("start" + std::to_string(i + 1), {-14 + 9 * float(i / 2), i % 2 ? 1.5f : -3.5f}, -90,
                  {3, 6});
    for (int i = 0; i < plan->ramps; i++) {
        // Centred on the yard: three ramps lie at 10, 0 and -10.
        float across = 10 * (float(plan->ramps - 1) / 2 - float(i));
        AddInYard("ramp" + std::to_string(i + 1), {across, depth / 2 - 9.5f}, 180, {4.5f, 18});
    }
}

// The first row lies between the driveways, the second along the back.
void Site::AddRows() {
    const auto [width, depth] = plan->yard;
    // The front row must fit between the driveways: 60 m leaves 34 m, which is 11 bays. The rest
    // go to the back.
    int front = std::min(plan->bays, int((width - 2 * loopFromRim - drivewayWidth) / yardBay.x));
    int back = plan->bays - front;
    bool isBackFree = !plan->hasGarage && !plan->hasDealer && plan->ramps == 0;
    // Garage, dealer or ramps take the whole back, and then any bay that does not fit in front
    // fails.
    if (back > (isBackFree ? int(width / yardBay.x) - 1 : 0))
        plan->origin.Fail("its yard has no room for so many bays");
    for (int i = 0; i < plan->bays; i++) {
        bool isFront = i < front;
        // Each row is centred for itself: four bays lie at 1.5, 0.5, -0.5 and -1.5 bay widths.
        float fromMiddle = isFront ? float(front - 1) / 2 - float(i) : float(back - 1) / 2 - float(i - front);
        float inwards = (depth - yardBay.y) / 2 - 0.6f;
        AddInYard("bay" + std::to_string(i + 1), {fromMiddle * yardBay.x, isFront ? -inwards : inwards},
                  isFront ? 180 : 0, yardBay);
    }
}

void Site::AddInYard(const std::string& name, const Vector2& at, float turn, const Vector2& size) {
    // These spots get no station, so references that need a street or lane fail for them.
    spots.push_back({plan->name + "." + name, frame.Moved(at.x, at.y).Turned(turn), size});
}

void Site::AddInLayBy(const std::string& name, float along, float length) {
    Pose pose = door.way->line.At(along, door.way->HalfWidth() + LayByDepth() / 2);
    spots.push_back({plan->name + "." + name, pose, {LayByDepth(), length}, {door.way, along}});
}

std::array<float, 2> Site::Driveways() const {
    float half = plan->yard.x / 2 - loopFromRim;
    // The way in is the one that comes first along the way.
    return {door.along - half, door.along + half};
}

Outline Site::LayBy() const {
    const Line& line = door.way->line;
    float kerb = door.way->HalfWidth();
    Outline outline{line.At(layByFrom, kerb).at};
    // The outline leaves the kerb, reaches full depth after the taper, and returns the same way.
    for (float along : line.Stations(layByFrom + taper, layByTo - taper, line.Length()))
        outline.push_back(line.At(along, kerb + LayByDepth()).at);
    outline.push_back(line.At(layByTo, kerb).at);
    // Closed along the street's middle rather than the kerb, so that it overlaps the carriageway.
    outline.push_back(line.At(layByTo, 0).at);
    outline.push_back(line.At(layByFrom, 0).at);
    return outline;
}

Region Site::Yard() const {
    if (!HasYard()) return {};
    const Way& way = *door.way;
    // Half the carriageway is included so that the driveways' corners with it can be rounded. The
    // yard is added after the rounding and keeps its square corners.
    Region mouths(way.line.Band(from - 1, to + 1, 0, way.HalfWidth()));
    for (float along : Driveways())
        mouths.Add(way.line.Band(along - drivewayWidth / 2, along + drivewayWidth / 2, 0,
                                 way.HalfWidth() + yardFromKerb + 1));
    return mouths.Filleted(5) + Region(frame.Around(plan->yard.x, plan->yard.y));
}

Line Site::Loop() const {
    constexpr float radius = 8;
    const auto [width, depth] = plan->yard;
    float side = width / 2 - loopFromRim, front = -depth / 2 - yardFromKerb + 5;
    // Ramps reach 18.5 m in from the back edge, so the loop turns before them.
    float back = depth / 2 - (plan->ramps > 0 ? 23 : 11);
    Line loop({{frame.Moved(side, front).at},
               {frame.Moved(side, back).at, radius},
               {frame.Moved(-side, back).at, radius},
               {frame.Moved(-side, front).at}});
    // The corners give positions only, so the height is set afterwards.
    for (Line::Sample& sample : loop.samples) sample.pose.height = frame.height;
    return loop;
}

std::vector<Plan::YardRoad> Site::YardRoads() const {
    if (plan->yardRoads.empty()) return {{Loop(), 9.2f}};
    std::vector<Plan::YardRoad> roads = plan->yardRoads;
    for (Plan::YardRoad& road : roads) {
        for (Line::Sample& sample : road.line.samples) {
            // Kept, because the next line replaces the whole pose. The old heading is then turned
            // into the frame's axes: (0, 1) becomes the frame's own ahead.
            Vector2 ahead = sample.pose.ahead;
            sample.pose = frame.Moved(sample.pose.at.x, sample.pose.at.y);
            sample.pose.ahead = RightOf(frame.ahead) * ahead.x + frame.ahead * ahead.y;
        }
    }
    return roads;
}

Region Site::Apron() const {
    constexpr float corner = 6; // where roads meet
    Region roads;
    for (const Plan::YardRoad& road : YardRoads())
        roads.Add(road.line.Band(0, road.line.Length(), -road.width / 2, road.width / 2));
    return Region(frame.Around(plan->yard.x, plan->yard.y)) - roads.Filleted(corner);
}

} // namespace town
