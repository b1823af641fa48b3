/*
 * Turns a text such as "@Bakery:yaw" into a typed value. Resolve splits it at the first colon and
 * answers the map's size and lane guids first, because those need no single spot. For the rest it
 * looks up one spot and derives the value from its pose, size or station. Failures are reported
 * through the Origin that asks.
 */
#include "tools/town/layout/Reference.h"

#include "engine/base/Text.h"
#include "tools/town/layout/Route.h"

namespace town {

using namespace engine;

namespace {

std::vector<std::string> GuidsOfStreet(const Town& town, const std::string& street) {
    std::vector<std::string> guids;
    for (const Lane& lane : town.lanes.all) {
        if (lane.network == Network::GPS && lane.way && lane.way->street->name == street)
            guids.push_back(lane.guid);
    }
    return guids;
}

// Between the two junctions of a spot.
std::vector<std::string> GuidsAround(const Town& town, const Spot& spot, bool bothWays,
                                     const Origin& asking) {
    // Must come first: a null way would match lanes that have no way, and its opposite could not
    // be read.
    if (!spot.station.way) asking.Fail(spot.name + " lies on no street");
    std::vector<std::string> guids;
    for (const Lane& lane : town.lanes.all) {
        bool isThere = lane.way == spot.station.way || (bothWays && lane.way == spot.station.way->opposite);
        if (lane.network == Network::GPS && isThere) guids.push_back(lane.guid);
    }
    return guids;
}

std::vector<std::string> GuidsOf(const Town& town, const std::string& text, const Origin& asking) {
    // Street names are tried before spots, so a street hides a spot of the same name. A ">" makes
    // the text a route.
    if (std::ranges::count(town.plan.streets, text, &Plan::Street::name) > 0)
        return GuidsOfStreet(town, text);
    if (!Contains(text, ">")) return GuidsAround(town, town.Find(text, asking), true, asking);
    std::vector<Spot> via;
    for (const std::string& name : Split(text, ">")) via.push_back(town.Find(name, asking));
    std::vector<std::string> guids;
    for (const RouteStep& step : FindRoute(town, Network::Traffic, via, asking)) {
        // Many steps lie on one lane, so only a change of lane adds a guid. A lane that is driven
        // again later is listed again.
        if (guids.empty() || guids.back() != step.lane->guid) guids.push_back(step.lane->guid);
    }
    return guids;
}

} // namespace

bool IsReference(std::string_view text) {
    return text.size() > 1 && text[0] == '@' && text[1] >= 'A' && text[1] <= 'Z';
}

Referred Resolve(const Town& town, const std::string& reference, const Origin& asking) {
    size_t colon = reference.find(':');
    // For "@Bakery:yaw" the colon is at 7, so 6 characters are taken. Without a colon the count is
    // huge and substr stops at the end.
    std::string text = reference.substr(1, colon - 1),
                part = colon == reference.npos ? "" : reference.substr(colon + 1);
    if (text == "Map" && part == "size") return town.plan.mapSize;
    if (part == "guids") return GuidsOf(town, text, asking);
    Spot spot = town.Find(text, asking);
    if (part == "oneway") return GuidsAround(town, spot, false, asking);
    Vector3 position = spot.pose.Position();
    if (part.empty()) return position;
    // The letters follow each other, so 'y' - 'x' gives index 1.
    if (part == "x" || part == "y" || part == "z") return position[part[0] - 'x'];
    if (part == "yaw") return spot.pose.Yaw();
    if (part == "rotation") return Heading{spot.pose.Yaw()};
    if (part == "size") {
        constexpr float height = 4; // metres, so that a trigger of this size holds a bus
        if (spot.size == Vector2{}) asking.Fail(text + " has no size");
        return Raised(spot.size, height);
    }
    if (part != "guid")
        asking.Fail("\"" + part + "\" is none of rotation, yaw, size, x, y, z, guid, guids and oneway");
    // The second test also catches the way against a one-way street, which has 0 lanes.
    if (!spot.station.way || spot.lane >= spot.station.way->lanes) asking.Fail(text + " lies on no lane");
    return town.lanes.Of(*spot.station.way, spot.lane).guid;
}

} // namespace town
