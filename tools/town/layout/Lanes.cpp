/*
 * Builds the lanes of three networks, for traffic, GPS and people, out of ways, junctions and
 * yards. Lanes are first laid along the ways and filed in chains by network, way and number; only
 * then can JoinAt link the last piece of an arriving chain to the first of a leaving one, and
 * JoinYard link a yard's loop to pieces in between. Chains and links hold plain pointers to lanes
 * in all, so a lane must not move once it is made.
 */
#include "tools/town/layout/Lanes.h"

namespace town {

using namespace engine;

namespace {

constexpr float pointSpacing = 10;  // metres
constexpr float hairpinRadius = 50; // below it traffic is slowed by curved transitions
constexpr float turnInRoom = 5;     // between a driveway's middle and the lane points that lead in and out

// Evenly from one end to the other, about ten metres apart.
std::vector<float> EvenStations(float from, float to) {
    // 47 m gives 5 steps of 9.4 m. At least one step keeps both ends and avoids a division by
    // zero.
    int steps = std::max(int(std::lround((to - from) / pointSpacing)), 1);
    std::vector<float> stations;
    for (int i = 0; i <= steps; i++) stations.push_back(Lerp(from, to, float(i) / float(steps)));
    return stations;
}

// Cuts a row of stations into the groups of the GPS.
class Cuts {
public:
    // firsts holds the index at which each group begins, and the number of stations as an end. It
    // must be declared after stations, whose size is asked once the row has moved in.
    explicit Cuts(std::vector<float> row) : stations(std::move(row)), firsts{0, int(stations.size())} {}

    // A group is to end shortly before this place, or to begin shortly after it.
    void EndBefore(float along) {
        // With stations every 10 m and a place at 47, the group is to end by 42: the new one
        // begins at 50, so the old one ends at 40. If Cut refuses, one station earlier is tried,
        // and after that there is no cut.
        int first = int(std::ranges::upper_bound(stations, along - turnInRoom) - stations.begin());
        Cut(first) || Cut(first - 1);
    }
    void BeginAfter(float along) {
        int first = int(std::ranges::lower_bound(stations, along + turnInRoom) - stations.begin());
        Cut(first) || Cut(first + 1);
    }

    std::vector<std::span<const float>> Groups() const {
        constexpr int most = 6; // points
        std::vector<std::span<const float>> groups;
        for (auto first = firsts.begin(); std::next(first) != firsts.end(); ++first) {
            // Rounded up and shared out evenly: 14 points make parts of 4, 5 and 5, not 6, 6 and
            // 2. The spans look into stations, so the Cuts must outlive them.
            int count = *std::next(first) - *first, parts = (count + most - 1) / most;
            for (int i = 0; i < parts; i++) {
                int begin = count * i / parts, end = count * (i + 1) / parts;
                groups.push_back(std::span(stations).subspan(*first + begin, end - begin));
            }
        }
        return groups;
    }

private:
    // Every group keeps two points, the last one four.
    bool Cut(int first) {
        if (first < 2 || first > int(stations.size()) - 4) return false;
        // A group beginning right beside another would leave a single point between them.
        if (firsts.contains(first - 1) || firsts.contains(first + 1)) return false;
        firsts.insert(first);
        return true;
    }

    std::vector<float> stations;
    std::set<int> firsts;
};

// Where a way passes the way in and the way out of a yard on either of its sides.
std::optional<std::array<float, 2>> DrivewaysAlong(const Site& site, const Way& way) {
    if (!site.HasYard()) return {};
    if (site.door.way == &way) return site.Driveways();
    if (site.door.way != way.opposite) return {};
    // The opposite way measures from the other end: on 200 m, a way in at 80 and a way out at 110
    // become 120 and 90.
    return std::array{way.line.Length() - site.Driveways()[0], way.line.Length() - site.Driveways()[1]};
}

bool HasPavementLanes(const Way& way) {
    auto isStraight = [](const Line::Sample& sample) { return sample.radius == 0; };
    return way.quarter->hasPavementLanes && way.Kind().walk > 0 &&
           std::ranges::all_of(way.line.samples, isStraight);
}

} // namespace

Transition Transition::Between(const Pose& a, const Pose& b, bool isCurved) {
    Vector3 start = a.Position(), end = b.Position();
    if (!isCurved) return {{}, Distance(start, end)};
    constexpr int steps = 64;
    // A quadratic curve whose control point is where the two headings meet. Its length is summed
    // over 64 chords, a little less than the true one.
    Vector3 control = Raised(Meeting(a, b), (a.height + b.height) / 2), last = start;
    float length = 0;
    for (int i = 1; i <= steps; i++) {
        float t = float(i) / steps;
        Vector3 next = Lerp(Lerp(start, control, t), Lerp(control, end, t), t);
        length += Distance(std::exchange(last, next), next);
    }
    return {control, length};
}

float Lane::Length() const {
    float length = 0;
    for (const Point& point : points) length += point.transition.length;
    return length;
}

void Lane::Append(const Pose& pose, bool isCurved) {
    points.push_back(
        {pose, points.empty() ? Transition{} : Transition::Between(points.back().pose, pose, isCurved)});
}

void Lane::LinkTo(const Lane& next, Turn turn) {
    // Both lanes need their points by now, as the link runs from the end of this one to the
    // beginning of the next.
    links.push_back(
        {&next, turn, Transition::Between(points.back().pose, next.points[0].pose, turn != Turn::Straight)});
}

Lanes::Lanes(const Streets& streets, const std::deque<Site>& sites, const Areas& areas) {
    for (const Way& way : streets.ways) AddTraffic(way);
    for (const Way& way : streets.ways) AddGps(way, sites);
    for (const Junction& junction : streets.junctions) {
        JoinAt(junction, Network::Traffic);
        JoinAt(junction, Network::GPS);
    }
    for (const Site& site : sites) {
        if (site.HasYard()) AddYard(site);
    }
    AddPavements(streets, areas);
}

Lane& Lanes::AddOnWay(Network network, const Way& way, int number) {
    std::vector<Chain>& lanes = chains[{network, &way}];
    lanes.resize(size_t(way.lanes));
    Chain& chain = lanes[number];
    // The first piece has no suffix: MillLane.0, then MillLane.0#1 and MillLane.0#2.
    std::string part = chain.empty() ? "" : "#" + std::to_string(chain.size());
    Lane& lane = all.emplace_back(Lane{network, way.Name() + "." + std::to_string(number) + part,
                                       way.Name() + part, &way.street->origin, &way, number, way.limit});
    // Only the first piece leaves a junction; JoinAt marks the last one, which arrives.
    if (chain.empty()) lane.outgoingSide = way.fromSide;
    chain.push_back(&lane);
    return lane;
}

void Lanes::AddTraffic(const Way& way) {
    // A car asks the crossroad when it begins the last stretch, and must be able to stop on it.
    float lastStretch = way.limit > 50 ? 35 : 20, asking = way.end - lastStretch;
    // The last stretch becomes one straight piece, so the middle of the line may be no more than
    // 0.5 m off its chord. Over 20 m, that rules out a steady bend tighter than about 100 m.
    Vector2 chordsMiddle = (way.line.At(asking).at + way.line.At(way.end).at) / 2;
    if (way.lanes > 0 && Distance(chordsMiddle, way.line.At(asking + lastStretch / 2).at) > 0.5f)
        way.street->origin.Fail("it bends too shortly before " + way.to->plan->name);
    std::vector<float> stations;
    for (float along : EvenStations(way.begin, asking)) {
        // In a bend, a point halfway brings the spacing down to about 5 m.
        if (!stations.empty() && way.line.RadiusAt(along) + way.line.RadiusAt(stations.back()) > 0)
            stations.push_back((stations.back() + along) / 2);
        stations.push_back(along);
    }
    for (int number = 0; number < way.lanes; number++) {
        Lane& lane = AddOnWay(Network::Traffic, way, number);
        float last = way.begin;
        for (float along : stations) {
            // The radius is taken halfway between two points, as it decides whether the stretch
            // between them is curved.
            float radius = way.line.RadiusAt((std::exchange(last, along) + along) / 2);
            lane.Append(way.line.At(along, way.LaneOffset(number)), radius > 0 && radius < hairpinRadius);
        }
        lane.Append(way.line.At(way.end, way.LaneOffset(number)));
    }
}

void Lanes::AddGps(const Way& way, const std::deque<Site>& sites) {
    Cuts cuts(EvenStations(way.begin, way.end));
    // Yards on both sides cut the way, since cars also turn left into one across the street. The
    // way out comes first, and where the two lie close its cut may bar the other.
    for (const Way* side : {&way, way.opposite}) {
        for (const Site& site : sites) {
            if (site.door.way != side || !site.HasYard()) continue;
            cuts.BeginAfter((*DrivewaysAlong(site, way))[1]);
            cuts.EndBefore((*DrivewaysAlong(site, way))[0]);
        }
    }
    for (int number = 0; number < way.lanes; number++) {
        Lane* before = nullptr;
        for (std::span<const float> stations : cuts.Groups()) {
            Lane& lane = AddOnWay(Network::GPS, way, number);
            lane.from = stations.front();
            lane.to = stations.back();
            for (float along : stations) lane.Append(way.line.At(along, way.LaneOffset(number)));
            if (before) before->LinkTo(lane, Turn::Straight);
            before = &lane;
        }
    }
}

void Lanes::AddYard(const Site& site) {
    Line loop = site.Loop();
    Cuts cuts(EvenStations(0, loop.Length()));
    Chain chain;
    for (std::span<const float> stations : cuts.Groups()) {
        std::string guid = site.plan->name + (chain.empty() ? "" : "#" + std::to_string(chain.size()));
        Lane& lane = all.emplace_back(Lane{Network::GPS, guid, guid, &site.plan->origin});
        lane.limit = site.door.way->quarter->limit;
        for (float along : stations) lane.Append(loop.At(along));
        if (!chain.empty()) chain.back()->LinkTo(lane, Turn::Straight);
        chain.push_back(&lane);
    }
    if (!JoinYard(site, *site.door.way, *chain.front(), *chain.back()))
        site.plan->origin.Fail("its driveways lie too near a junction or those of another yard");
    // Only the door's own way has to be joined; from the other side it may fail without a fault.
    if (site.door.way->opposite->lanes > 0)
        JoinYard(site, *site.door.way->opposite, *chain.front(), *chain.back());
}

// False when the way in or the way out can't be joined.
bool Lanes::JoinYard(const Site& site, const Way& way, const Lane& first, Lane& last) {
    // This makes 27 m: a way in at 80 m can be reached from a piece that ends between 53 and 75 m.
    constexpr float farthest = turnInRoom + 2.2f * pointSpacing;
    auto isNear = [](float metres) { return metres >= turnInRoom && metres <= farthest; };
    auto [in, out] = *DrivewaysAlong(site, way);
    Turn turn = &way == site.door.way ? Turn::Right : Turn::Left;
    const Chain& chain = chains.at({Network::GPS, &way})[turn == Turn::Right ? 0 : way.lanes - 1];
    // The last piece is left out, since it leads into the junction, and below the first, since it
    // comes from one. Both searches meet the piece nearest to the driveway first.
    auto before = std::find_if(chain.rbegin() + 1, chain.rend(),
                               [&, in = in](Lane* lane) { return isNear(in - lane->to); });
    auto after = std::find_if(chain.begin() + 1, chain.end(),
                              [&, out = out](Lane* lane) { return isNear(lane->from - out); });
    if (before != chain.rend()) (*before)->LinkTo(first, turn);
    if (after != chain.end()) last.LinkTo(**after, turn);
    return before != chain.rend() && after != chain.end();
}

void Lanes::JoinAt(const Junction& junction, Network network) {
    for (int side = 0; side < 4; side++) {
        const Way* way = junction.arriving[side];
        for (int number = 0; way && number < way->lanes; number++) {
            Lane& lane = *chains.at({network, way})[number].back();
            lane.crossing = &junction;
            lane.incomingSide = side;
            auto link = [&](int arms, Turn turn, auto chooses) {
                // Counted round the junction, the arm to the right is one side on, straight ahead
                // two and left three: for side 3 these are 0, 1 and 2. The arm arrives here, so
                // its opposite is the way that leaves.
                const Way* arm = junction.arriving[(side + arms) % 4];
                for (int next = 0; arm && next < arm->opposite->lanes; next++) {
                    if (chooses(next, arm->opposite->lanes - 1))
                        lane.LinkTo(*chains.at({network, arm->opposite})[next].front(), turn);
                }
            };
            bool isInnermost = number == way->lanes - 1;
            link(2, Turn::Straight, [&](int next, int inner) {
                // A lane keeps its number, or takes the innermost where there are fewer; the
                // innermost also spreads into extra ones. From 1 lane to 2, lane 0 leads to both;
                // from 3 to 2, lanes 1 and 2 merge.
                return next == std::min(number, inner) || (isInnermost && next > number);
            });
            link(1, Turn::Right, [&](int next, int) { return number == 0 && next == 0; });
            link(3, Turn::Left, [&](int next, int inner) { return isInnermost && next == inner; });
        }
    }
}

// People walk with the street on their left. At its end they go on round the block, or cross and walk back.
void Lanes::AddPavements(const Streets& streets, const Areas& areas) {
    auto add = [&](const Way& way, const char* part, Pose start, Pose end, int steps) -> Lane& {
        Lane& lane =
            all.emplace_back(Lane{Network::Pavement, way.Name() + part, "", &way.street->origin, &way});
        lane.limit = 10;
        for (int i = 0; i <= steps; i++) {
            float share = float(i) / float(steps);
            Vector2 at = Lerp(start.at, end.at, share);
            float height =
                way.line.At(way.line.Nearest(at)).height + (areas.asphalt.Contains(at) ? 0 : kerbHeight);
            lane.Append({at, (end.at - start.at).Normalized(), height});
        }
        return lane;
    };
    // All walks are made before the first is linked, since links lead to walks of other ways.
    std::map<const Way*, Lane*> walks;
    for (const Way& way : streets.ways) {
        if (!HasPavementLanes(way)) continue;
        float from = way.begin + zebraMiddle + 1, to = way.end - zebraMiddle - 1;
        walks[&way] = &add(way, ".walk", way.line.At(from, way.WalkOffset()),
                           way.line.At(to, way.WalkOffset()), int((to - from) / pointSpacing));
    }
    for (const Way& way : streets.ways) {
        if (!walks.contains(&way)) continue;
        auto across = [&](float right) { return way.line.At(way.end - zebraMiddle, right); };
        float kerb = way.HalfWidth() + 1.5f;
        // The first piece ends and the second begins 1.5 m outside the carriageway, so the street
        // itself is crossed by the link between them.
        Lane& near = add(way, ".kerb", across(way.WalkOffset()), across(kerb), 2);
        Lane& far = add(way, ".beyond", across(-kerb), across(-way.WalkOffset()), 2);
        near.crossing = way.to;
        near.incomingSide = far.outgoingSide = (way.toSide + 3) % 4;
        walks[&way]->LinkTo(near, Turn::Straight);
        near.LinkTo(far, Turn::Straight);
        far.LinkTo(*walks.at(way.opposite), Turn::Straight);
        // Round the block means to the right, or straight on where there is no arm to the right.
        // If the arm chosen has no walk, crossing is all that remains.
        const Way* arm = way.to->arriving[(way.toSide + 1) % 4];
        if (!arm) arm = way.to->arriving[(way.toSide + 2) % 4];
        if (arm && walks.contains(arm)) walks[&way]->LinkTo(*walks.at(arm->opposite), Turn::Straight);
    }
}

} // namespace town
