/*
 * Turns the town's lanes, junctions, speed signs, steep stretches and driveways into one tree of
 * objects and writes it as the Lanes template. Each network gets an object below the root, with
 * the groups of crossroads, signs, slopes and driveways beside them. Lanes and crossroads refer to
 * each other, and lanes to signs, by relative paths made of object names, so the nesting and the
 * paths must change together. Nothing goes to the output until the whole tree stands.
 */
#include "engine/base/Box.h"
#include "tools/town/layout/Signage.h"
#include "tools/town/writing/Parts.h"

namespace town {

using namespace engine;

namespace {

// Indexed by the value of Network, as turnNames is by Turn, so the order must follow the enums.
// The names serve as object names and as steps of paths alike.
constexpr std::array networkNames = {"Traffic", "GPS", "Pavement"};
constexpr std::array turnNames = {"Left", "Right", "Straight"};
constexpr float triggerHeight = 4; // metres

// From the top of the part.
std::string PathOf(const Lane& lane) {
    // Only GPS lanes lie in an object for their section, so their path has one step more than
    // "Traffic/" and the guid.
    std::string section = lane.network == Network::GPS ? lane.section + "/" : "";
    return networkNames[int(lane.network)] + ("/" + section) + lane.guid;
}

void AddPoints(XmlNode& group, const Lane& lane) {
    XmlNode& points = Add(group, "points");
    for (const auto& [pose, transition] : lane.points) {
        // Positions are offsets from the lane's first point, where AddLane puts the object, so the
        // first item is at zero.
        XmlNode& item = Add(points, "item",
                            {{"position", Written(pose.Position() - lane.points[0].pose.Position())},
                             {"rotation", Written(Raised({}, pose.Yaw()))},
                             {"transitionLength", Written(transition.length)}});
        if (!transition.control) continue;
        item.SetAttribute("transitionType", "CurveBezier2");
        item.SetAttribute("curvePoint1", Written(*transition.control));
    }
}

void AddLinks(XmlNode& group, const Lane& lane, const std::string& top) {
    XmlNode& links = Add(group, "nextGroups");
    for (const Lane::Link& link : lane.links) {
        XmlNode& item = Add(links, "item",
                            {{"group", top + PathOf(*link.to)},
                             {"direction", turnNames[int(link.turn)]},
                             {"transitionLength", Written(link.transition.length)}});
        if (!link.transition.control) continue;
        item.SetAttribute("transitionType", "CurveBezier2");
        item.SetAttribute("curvePoint", Written(*link.transition.control - lane.points[0].pose.Position()));
    }
}

// The written lineDistance is the lane's own length plus wayIn, the length of the connection that
// leads into it: 80 metres of lane after 12 metres of connection give 92.
void AddLane(XmlNode& parent, const Town& town, const Lane& lane, float wayIn) {
    // Leads from the lane's object up to the root: past section and network for GPS, past the
    // network alone for the others.
    std::string top = lane.network == Network::GPS ? "../../../" : "../../";
    const Pose& first = lane.points[0].pose;
    // The object faces {0, 1} whatever the lane's direction, because the points are plain
    // differences of town positions and would be swung round by a turned parent.
    XmlNode& group = Add(AddObject(parent, lane.guid, {first.at, {0, 1}, first.height}), "TrafficLineGroup",
                         {{"GUID", lane.guid},
                          {"pointType", networkNames[int(lane.network)]},
                          {"groupType", std::to_string(lane.number)},
                          {"maxAllowedSpeed", Written(lane.limit)},
                          {"lineDistance", Written(lane.Length() + wayIn)}});
    if (lane.crossing) group.SetAttribute("crossing", top + "Crossroads/" + lane.crossing->plan->name);
    if (lane.incomingSide) group.SetAttribute("incomingSide", Junction::sideNames[*lane.incomingSide]);
    if (lane.outgoingSide) group.SetAttribute("outgoingSide", Junction::sideNames[*lane.outgoingSide]);
    // Pavement is tested first, and beyond that test a lane with a crossing must have a way, since
    // it is dereferenced here.
    if (lane.network != Network::Pavement && lane.crossing && lane.way->MustStop())
        group.SetAttribute("stopSign", "true");
    // WriteLanes places a sign by the same call and names it after the way, so the path leads to a
    // sign that exists. Each Traffic lane needs a way for this.
    if (lane.network == Network::Traffic && SpeedSignOf(town, *lane.way))
        group.SetAttribute("speedLimitSign", top + "SpeedSigns/" + lane.way->Name());
    AddPoints(group, lane);
    AddLinks(group, lane, top);
}

void AddNetwork(XmlNode& root, const Town& town, Network network) {
    // Keyed by address and only looked up, not walked through, so the order of addresses in memory
    // can't change the written file.
    std::map<const Lane*, float> waysIn; // the straight connection into a lane, or else the first
    std::map<std::string, std::vector<const Lane*>> sections;
    for (const Lane& lane : town.lanes.all) {
        if (lane.network != network) continue;
        // Networks other than GPS share the empty name, which puts their lanes straight below the
        // network's object, as their shorter paths expect.
        sections[network == Network::GPS ? lane.section : ""].push_back(&lane);
        for (const Lane::Link& link : lane.links) {
            // A straight link replaces what is there, and another turn only fills a gap. Links of
            // Left 14, Straight 12 and Right 9 into one lane leave 12.
            if (link.turn == Turn::Straight || !waysIn.contains(link.to))
                waysIn[link.to] = link.transition.length;
        }
    }
    XmlNode& all = Add(root, "object", {{"name", networkNames[int(network)]}});
    for (const auto& [name, lanes] : sections) {
        XmlNode& parent = name.empty() ? all : Add(all, "object", {{"name", name}});
        // A lane that no link leads to gets 0 from the map, so its distance is just its own
        // length.
        for (const Lane* lane : lanes) AddLane(parent, town, *lane, waysIn[lane]);
    }
}

// Only shifts the pose and keeps its direction, which is right as long as the crossroad object
// itself isn't turned.
Pose SeenFrom(const Junction& junction, Pose pose) {
    return {pose.at - junction.plan->at, pose.ahead, pose.height - junction.plan->height};
}

void AddZebra(XmlNode& parent, const Way& way) {
    const char* kind = way.to->HasLights() ? "Town/Props/ZebraWithLights" : "Town/Props/Zebra";
    XmlNode& zebra = AddUse(parent, kind, std::string("Zebra") + Junction::sideNames[way.toSide],
                            SeenFrom(*way.to, ZebraOf(way)));
    // The box is set on each use because its width follows the way: a half width of 4 metres gives
    // a box 9 metres wide.
    Add(Add(zebra, "at"), "BoxCollider",
        {{"size", Written(Vector3{2 * way.HalfWidth() + 1, 2, zebraWidth})}});
}

// A side without an arriving way still gets its object and segment, though no lights, because
// AddCrossing lists all four sides by name.
void AddSegment(XmlNode& crossroad, const Town& town, const Junction& junction, int side) {
    XmlNode& segment = Add(crossroad, "object", {{"name", Junction::sideNames[side]}});
    std::vector<std::string> lights;
    if (const Way* way = junction.arriving[side]) {
        for (const Pose& pose : LightsOf(town, *way)) {
            // The first pose counts as the near light and later ones as far, so LightsOf must give
            // the near one first, and no more than two if the names are to stay distinct.
            const bool isFar = !lights.empty();
            lights.push_back(isFar ? "Far" : "Near");
            AddUse(segment, "Town/Props/TrafficLight", lights.back(), SeenFrom(junction, pose))
                .SetAttribute("model", isFar ? "FarTrafficLight" : "TrafficLight");
        }
        if (way->HasZebraAtEnd()) AddZebra(segment, *way);
    }
    AddItems(Add(segment, "CrossroadSegment", {{"side", Junction::sideNames[side]}}), "lights", lights);
}

void AddCrossing(XmlNode& object, const Town& town, const Junction& junction) {
    // In the order of the junction's sides, so side 1 fills "rightSideIncomming" and
    // "rightSideOutgoing".
    constexpr std::array lists = {"bottomSide", "rightSide", "topSide", "leftSide"};
    XmlNode& crossing = Add(object, "TrafficCrossing",
                            {{"allwaysGreen", junction.HasLights() ? "false" : "true"},
                             {"connectionRange", Written(junction.Footprint())},
                             {"GreenLightTime", "12"},
                             {"YellowLightTime", "3"},
                             {"AllRedLightTime", "2"}});
    // The paths start at the crossroad's object, two steps below the root. This is the same depth
    // as a Traffic lane, but the steps up pass through Crossroads.
    auto lanesOf = [&](const Way& way) {
        std::vector<std::string> paths;
        for (int number = 0; number < way.lanes; number++)
            paths.push_back("../../" + PathOf(town.lanes.Of(way, number)));
        return paths;
    };
    for (int side = 0; side < 4; side++) {
        if (!junction.arriving[side]) continue;
        AddItems(crossing, lists[side] + std::string("Incomming"), lanesOf(*junction.arriving[side]));
        // The lanes that leave on a side belong to the opposite of the way that arrives there, so
        // an arriving way must have one.
        AddItems(crossing, lists[side] + std::string("Outgoing"),
                 lanesOf(*junction.arriving[side]->opposite));
    }
    if (junction.HasLights())
        AddItems(crossing, "crossroadSegments", {Junction::sideNames.begin(), Junction::sideNames.end()});
}

// With lights a crossroad switches its own box off, and without them it shrinks the box to three quarters.
void AddCrossroad(XmlNode& parent, const Town& town, const Junction& junction) {
    // The larger box makes up for the shrinking in all three directions: a height of 4 becomes
    // 5.33, and three quarters of that is 4 again.
    Vector3 footprint = Raised(junction.Footprint(), triggerHeight);
    XmlNode& object = AddTrigger(parent, junction.plan->name, "Crossroad", junction.Centre(),
                                 junction.HasLights() ? footprint : footprint * 4 / 3);
    AddCrossing(object, town, junction);
    if (junction.HasLights()) AddTrigger(object, "Footprint", "Crossroad", {}, footprint);
    for (int side = 0; side < 4; side++) {
        const Way* way = junction.arriving[side];
        if (junction.HasLights())
            AddSegment(object, town, junction, side);
        else if (way && way->HasZebraAtEnd())
            AddZebra(object, *way);
    }
}

// A row of boxes along all that is steep, so that none reaches over another street.
void AddSlopes(XmlNode& parent, const Way& way) {
    constexpr float steep = 0.06f, length = 20;
    // Looks at whole pieces of 20 metres and tests the slope at both ends of each. A way of 65
    // metres is tested from 0 to 20, 20 to 40 and 40 to 60.
    for (float from = 0; from + length < way.line.Length(); from += length) {
        auto isSteep = [&](float along) { return std::abs(way.line.SlopeAt(along)) > steep; };
        if (!isSteep(from) && !isSteep(from + length)) continue;
        Pose middle = way.line.At(from + length / 2);
        // AddTrigger stands a box on its pose, so lowering it by 4 metres with a height of 8
        // centres the box on the road. It also reaches 2 metres past each end of its piece, so
        // neighbours overlap.
        middle.height -= triggerHeight;
        AddTrigger(parent, way.Name(), "Traffic", middle,
                   {2 * way.HalfWidth() + 4, 2 * triggerHeight, length + 4});
    }
}

void AddDriveways(XmlNode& parent, const Site& site) {
    const Way& way = *site.door.way;
    // The box is 5 metres across and centred 3.5 metres beyond the edge of the way, so it covers
    // from 1 to 6 metres outside it.
    for (float along : site.Driveways()) {
        AddTrigger(parent, site.plan->name, "Crossroad", way.line.At(along, way.HalfWidth() + 3.5f),
                   {5, triggerHeight, Site::drivewayWidth + 2});
    }
}

} // namespace

void WriteLanes(const Town& town, const Output& output) {
    XmlNode root = NewObject("Lanes");
    XmlNode crossroads = NewObject("Crossroads"), signs = NewObject("SpeedSigns");
    XmlNode slopes = NewObject("Slopes"), driveways = NewObject("Driveways");
    for (Network network : {Network::Traffic, Network::GPS, Network::Pavement})
        AddNetwork(root, town, network);
    for (const Junction& junction : town.streets.junctions) AddCrossroad(crossroads, town, junction);
    for (const Way& way : town.streets.ways) {
        if (std::optional<Pose> sign = SpeedSignOf(town, way))
            AddUse(signs, "Town/Props/SpeedSign", way.Name(), *sign);
        // A box spans the full width of the street, so the back way would only lay a second row
        // over the first.
        if (!way.isBack) AddSlopes(slopes, way);
    }
    for (const Site& site : town.sites) {
        if (site.HasYard()) AddDriveways(driveways, site);
    }
    // The groups must become direct children of the root, since the lanes' paths look for
    // Crossroads and SpeedSigns there.
    for (XmlNode* group : {&crossroads, &signs, &slopes, &driveways})
        root.children.push_back(std::move(*group));
    output.WriteTemplate("Lanes", std::move(root));
}

} // namespace town
