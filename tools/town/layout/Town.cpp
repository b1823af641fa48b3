/*
 * Lays out a plan in steps and then answers where its names and points lie. The streets come
 * first, then the sites along them, then relief, areas and lanes, and last the list of named
 * spots. A lookup tries that list before the streets and then applies the words that follow the
 * name. A mistake in the plan or in a text ends in Fail, and the code after such a call counts on
 * it not returning.
 */
#include "tools/town/layout/Town.h"

#include "engine/base/Number.h"

namespace town {

using namespace engine;

// The order of the members in the class decides the order of this work. LayOutSites reads plan and
// streets, and GatherSpots needs relief and areas through GroundAt, so spots must stay behind
// those.
Town::Town(const Path& planFile)
    : plan(planFile), streets(plan), sites(LayOutSites()), relief(plan, streets, sites),
      areas(plan, streets, sites), lanes(streets, sites, areas), spots(GatherSpots()) {}

std::deque<Site> Town::LayOutSites() const {
    std::deque<Site> laid;
    for (const Plan::Place& place : plan.places) {
        std::vector<std::string> words = Words(place.on);
        bool isBack = words.size() == 3 && words[2] == "back";
        if (words.size() != 2 && !isBack)
            place.origin.Fail("\"on\" is a street, metres and perhaps \"back\"");
        std::optional<Station> door = streets.Find(words[0], words[1], place.origin);
        if (!door) place.origin.Fail("there is no street " + words[0]);
        Site site(place, isBack ? door->Opposite() : *door);
        // Sites on the same side of a street may touch but not overlap: 10 to 20 beside 20 to 30
        // passes, 10 to 21 fails.
        for (const Site& other : laid) {
            if (other.door.way == site.door.way && other.from < site.to && site.from < other.to)
                place.origin.Fail("it runs into " + other.plan->name);
        }
        laid.push_back(std::move(site));
    }
    return laid;
}

// Find takes the first match, so a junction hides a site's spot of the same name.
std::vector<Spot> Town::GatherSpots() const {
    std::vector<Spot> all;
    for (const Junction& junction : streets.junctions)
        all.push_back({.name = junction.plan->name,
                       .pose = junction.Centre(),
                       .size = junction.Footprint(),
                       .junction = &junction});
    for (const Site& site : sites) all.insert(all.end(), site.spots.begin(), site.spots.end());
    for (const Plan::Thing& thing : plan.furnishing.spots)
        all.push_back({thing.name, Pose{thing.at}.Turned(thing.turn)});
    for (Spot& spot : all) spot.pose.height = GroundAt(spot.pose.at);
    return all;
}

Spot Town::Find(const std::string& text, const Origin& asking) const {
    std::vector<std::string> words = Words(text);
    if (words.empty()) asking.Fail("a spot needs a name");
    auto word = words.begin() + 1;
    Spot spot{text};
    if (auto named = std::ranges::find(spots, words[0], &Spot::name); named != spots.end()) {
        spot = *named;
        if (word == words.end()) return spot;
        if (!spot.station.way)
            asking.Fail(words[0] + " lies on no street, so \"" + *word + "\" means nothing");
    } else {
        std::optional<Station> station = streets.Find(words[0], word == words.end() ? "" : *word++, asking);
        if (!station) asking.Fail("there is no place, junction or street " + words[0]);
        spot.station = *station;
    }
    std::string side;
    for (; word != words.end(); ++word) {
        if (*word == "back")
            spot.station = spot.station.Opposite();
        else if (*word == "kerb" || *word == "walk")
            side = *word;
        else if (*word == "lane" && word + 1 != words.end())
            spot.lane = ParseInt(*++word).value_or(-1);
        else
            asking.Fail("\"" + *word + "\" is none of back, lane N, kerb and walk");
    }
    const Way& way = *spot.station.way;
    // A lane that is no number has become -1 and fails here, unless kerb or walk makes the lane
    // irrelevant.
    if (side.empty() && (spot.lane < 0 || spot.lane >= way.lanes)) asking.Fail("there is no lane at " + text);
    // With 3 m of pavement WalkOffset lies 1.6 m beyond the street's edge, so the 2.5 m win; with
    // 5 m it lies 3.6 m beyond and is kept.
    float right = side.empty()     ? way.LaneOffset(spot.lane)
                  : side == "kerb" ? way.HalfWidth()
                                   : std::max(way.WalkOffset(), way.HalfWidth() + 2.5f);
    spot.pose = way.line.At(spot.station.along, right);
    if (side == "walk") spot.pose.height = GroundAt(spot.pose.at);
    return spot;
}

float Town::GroundAt(const Vector2& point) const {
    return relief.At(point) + (areas.asphalt.Contains(point) ? 0 : kerbHeight);
}

// Measures to the points of the lanes, not to the lines between them: halfway between two points
// 10 m apart it answers 5. Without a GPS lane it answers the largest float.
float Town::DistanceToGps(const Vector2& point) const {
    float least = std::numeric_limits<float>::max();
    for (const Lane& lane : lanes.all) {
        if (lane.network != Network::GPS) continue;
        for (const Lane::Point& own : lane.points) least = std::min(least, Distance(own.pose.at, point));
    }
    return least;
}

} // namespace town
