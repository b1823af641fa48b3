/*
 * Turns the XML of a town plan into a filled Plan, checking each part as it is read and failing
 * with the place in the file when one is wrong. Plan's constructor hands the root element to a
 * PlanReader, which goes over the children twice: first for kinds and junctions, then for the
 * rest, since streets and lines of points look those up by name. What is looked up is kept as
 * plain pointers into the plan's own deques. Shapes, roads and strolls all get their points from
 * ReadPoints, and places reuse the reader of spots, scenery and pavings for their own children.
 */
#include "tools/town/layout/Plan.h"

#include "engine/base/Text.h"

namespace town {

using namespace engine;

namespace {

// Finds by a linear search, so of two entries with one name the first wins. The reference stays
// good while more is pushed onto the end of the deque, which lets a street or a point keep its
// address. Fail must not return, or the end iterator would be dereferenced.
template <class T>
const T& Named(const std::deque<T>& all, const std::string& name, const Element& asking,
               const std::string& what) {
    auto found = std::ranges::find(all, name, &T::name);
    if (found == all.end()) asking.origin.Fail("there is no " + what + " " + name);
    return *found;
}

// Line reports corners it cannot use with std::invalid_argument, which knows nothing of the file.
// The handler spans the whole function and turns that into a failure at the element's origin.
Line LineThrough(const std::vector<Plan::Point>& points, const Origin& origin) try {
    std::vector<Line::Corner> corners;
    for (const Plan::Point& point : points) corners.push_back(point.corner);
    return Line(corners);
} catch (const std::invalid_argument& error) {
    origin.Fail(error.what());
}

// Fills a plan from the elements of its file.
class PlanReader {
public:
    // The reader writes straight into the plan it is given, so that plan must outlive it.
    explicit PlanReader(Plan& plan) : plan(plan) {}

    void Read(const Element& root) {
        root.Allow("name seed size corner map");
        plan.origin = root.origin;
        plan.name = root.Text("name");
        plan.seed = std::uint32_t(std::abs(root.Number("seed")));
        plan.size = root.Pair("size");
        plan.corner = root.Number("corner", 0);
        plan.mapSize = root.Pair("map");
        // The shortest side of town and map must exceed two corner radii: with a corner of 100, a
        // side of 200 fails and 201 passes. With no corner this still turns away sizes of zero or
        // less.
        if (std::min({plan.size.x, plan.size.y, plan.mapSize.x, plan.mapSize.y}) <= 2 * std::abs(plan.corner))
            root.origin.Fail("it is too small");
        // Kinds and junctions come first wherever they stand in the file, so a street may be
        // written above the junctions it joins.
        for (const Element& element : root.Children()) {
            if (element.node.name == "kind") ReadKind(element);
            if (element.node.name == "junction") ReadJunction(element);
        }
        for (const Element& element : root.Children()) ReadPart(element);
        // QuarterAt falls back on the last quarter, so it relies on there being at least one.
        if (plan.quarters.empty() || plan.streets.empty())
            root.origin.Fail("it needs a quarter and a street");
    }

private:
    void ReadPart(const Element& element) {
        const std::string& part = element.node.name;
        // These were read in the first pass; without this they would reach ReadFurnishing and fail
        // as unknown parts.
        if (part == "kind" || part == "junction") return;
        if (part == "street") return ReadStreet(element);
        if (part == "water") return ReadWater(element);
        if (part == "hill") return ReadHill(element);
        if (part == "terrace") return ReadTerrace(element);
        if (part == "quarter") return ReadQuarter(element);
        if (part == "place") return ReadPlace(element);
        // Whatever has no name above goes here, and ReadFurnishing fails on what it does not know
        // either.
        ReadFurnishing(element, plan.furnishing);
    }

    // Junctions, streets, places and spots share one set of names.
    std::string NewName(const Element& element) {
        // The characters are taken as unsigned because std::isalnum is undefined for negative
        // values, which a plain char can hold for letters beyond ASCII.
        std::string name = element.Text("name");
        if (name.empty() || !std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c); }))
            element.origin.Fail("a name is made of letters and digits");
        // The insertion both tests and reserves the name, so a second call with the same one
        // fails.
        if (!names.insert(name).second) element.origin.Fail("the name is taken");
        return name;
    }

    void ReadKind(const Element& element) {
        element.Allow("name lanes middle verge walk lamps radius limit trees");
        // The index follows the order of the words: 1 is a double line, 2 is one way, and 0 leaves
        // both flags false.
        int middle = element.Choice("middle", {"dashed", "double", "oneway"});
        // Choice gives an index from 0, hence the 1 added for lanes. A limit of 0 means that the
        // kind sets none.
        plan.kinds.push_back({.name = element.Text("name"),
                              .lanes = 1 + element.Choice("lanes", {"1", "2", "3"}),
                              .isOneWay = middle == 2,
                              .hasDoubleLine = middle == 1,
                              .hasVerge = IsSet(element, "verge"),
                              .walk = element.Number("walk", 0),
                              .lamps = element.Number("lamps", 0),
                              .radius = element.Number("radius", 50),
                              .limit = Limit(element, 0),
                              .trees = element.Text("trees", "")});
        const Plan::Kind& kind = plan.kinds.back();
        // Zero means no walk at all and passes; 4 fails, and so does a negative width. The kind is
        // already in the plan by now, which does no harm as a failure ends the whole reading.
        if (kind.walk != 0 && kind.walk < 6) element.origin.Fail("a walk needs 6 m, for lay-bys and people");
        if (kind.lamps != 0 && kind.lamps < 10) element.origin.Fail("lamps stand 10 m apart or more");
    }

    void ReadJunction(const Element& element) {
        element.Allow("name at height control main");
        // The words of control must keep the order of Plan::Control, as the index is cast to it.
        // The main street stays a mere name, because streets are not read until the second pass.
        plan.junctions.push_back(
            {element.origin, NewName(element), element.Pair("at"), element.Number("height", 0),
             Plan::Control(element.Choice("control", {"none", "stop", "lights"})), element.Text("main", "")});
    }

    void ReadStreet(const Element& element) {
        element.Allow("name kind through");
        const Plan::Kind& kind = Named(plan.kinds, element.Text("kind"), element, "kind");
        // The kind's radius is the default for bracketed points; one with its own r overrides it.
        std::vector<Plan::Point> points = ReadPoints(element, "through", kind.radius);
        // Only the two ends must be junctions. Points between them may be junctions or bare
        // positions.
        if (!points.front().junction || !points.back().junction)
            element.origin.Fail("it ends nowhere: a street runs from a junction to a junction");
        plan.streets.push_back({element.origin, NewName(element), &kind, std::move(points)});
    }

    void ReadWater(const Element& element) {
        element.Allow("name width through outline radius");
        plan.waters.push_back({ReadShape(element)});
    }

    void ReadHill(const Element& element) {
        element.Allow("at radius height");
        // The radius is kept at 1 m or more, so it can't be zero or negative.
        plan.hills.push_back(
            {element.Pair("at"), std::max(element.Number("radius"), 1.0f), element.Number("height")});
    }

    void ReadTerrace(const Element& element) {
        element.Allow("at turn size height fall color");
        // The pose starts out heading along the second axis and is then turned, so the size counts
        // across and along the turned heading.
        Pose middle =
            Pose{element.Pair("at"), {0, 1}, element.Number("height")}.Turned(element.Number("turn", 0));
        plan.terraces.push_back({middle, element.Pair("size"), element.Number("fall", 0)});
        // A terrace also goes into the town's pavings under its own outline, so whoever draws
        // pavings needs no case for it.
        plan.furnishing.pavings.push_back({plan.terraces.back().Shape(), element.Color("color")});
    }

    void ReadQuarter(const Element& element) {
        element.Allow(
            "name outline limit tint paving yards yardRoads paint houses corners fences gardens props across "
            "fillers colours gap setback spacing pavementLanes");
        Plan::Quarter& quarter = plan.quarters.emplace_back();
        quarter.origin = element.origin;
        quarter.name = element.Text("name");
        if (element.Has("outline")) quarter.outline = ReadShape(element);
        // Unlike a kind, a quarter always ends up with a limit of its own, 50 if none is written.
        quarter.limit = Limit(element, 50);
        quarter.tint = element.Color("tint");
        if (element.Has("paving")) quarter.paving = element.Color("paving");
        quarter.yards = element.Has("yards") ? element.Color("yards") : Color32{0x8a, 0x88, 0x84};
        quarter.yardRoads = element.Has("yardRoads") ? element.Color("yardRoads") : Color32{0x58, 0x5c, 0x63};
        quarter.paint = element.Has("paint") ? element.Color("paint") : Color32{0xe6, 0xe6, 0xde};
        quarter.houses = ReadChoices(element, "houses");
        quarter.corners = ReadChoices(element, "corners");
        quarter.fences = ReadChoices(element, "fences");
        quarter.gardens = ReadChoices(element, "gardens");
        quarter.across = ReadChoices(element, "across");
        quarter.props = ReadChoices(element, "props");
        quarter.fillers = ReadChoices(element, "fillers");
        // Left out, the list is a single white. Written but empty, it fails below, so there is
        // always a colour to pick.
        quarter.colours = Words(element.Text("colours", "#ffffff"));
        auto isColour = [](const std::string& text) { return Color::FromHex(text).has_value(); };
        if (quarter.colours.empty() || !std::ranges::all_of(quarter.colours, isColour))
            element.origin.Fail("colours are written as #rrggbb");
        // A negative gap becomes 0 and the spacing never falls below 5 m, while the setback is
        // taken as written and may be negative.
        quarter.gap = std::max(element.Number("gap", 0), 0.0f);
        quarter.setback = element.Number("setback", 0);
        quarter.spacing = std::max(element.Number("spacing", 24), 5.0f);
        quarter.hasPavementLanes = IsSet(element, "pavementLanes");
    }

    void ReadPlace(const Element& element) {
        element.Allow("name on building yard bays bus garage dealer starts ramps parked");
        Plan::Place& place = plan.places.emplace_back();
        place.origin = element.origin;
        place.name = NewName(element);
        place.on = element.Text("on");
        place.building = element.Text("building", "");
        if (element.Has("yard")) place.yard = element.Pair("yard");
        // Asked only if a yard is written, since a place without one keeps its size of zero.
        if (element.Has("yard") && (place.yard.x < 44 || place.yard.y < 28))
            element.origin.Fail("a yard needs 44 x 28 m");
        std::vector<std::string> bays =
            Words(element.Text("bays", element.Has("yard") ? "rows 4" : "kerb 2"));
        // This must be set before the bays are checked and the children read, as both depend on
        // it.
        place.hasRows = element.Has("yard");
        // A yard takes only rows and a place without one only kerb, so "kerb 4" fails in a yard. A
        // fraction passes and is cut off below: 2.5 gives 2 bays.
        if (bays.size() != 2 || bays[0] != (place.hasRows ? "rows" : "kerb") || element.NumberIn(bays[1]) < 2)
            element.origin.Fail("bays are \"rows N\" in a yard, else \"kerb N\", and two or more");
        place.bays = int(element.NumberIn(bays[1]));
        place.isBusStop = IsSet(element, "bus");
        place.hasGarage = IsSet(element, "garage");
        place.hasDealer = IsSet(element, "dealer");
        place.hasStarts = IsSet(element, "starts");
        place.ramps = int(element.Number("ramps", 0));
        place.parkedCars = std::max(int(element.Number("parked", 0)), 0);
        if (!place.hasRows && (place.hasGarage || place.hasDealer || place.hasStarts || place.ramps))
            element.origin.Fail("garage, dealer, starts and ramps need a yard");
        // Roads and signs count only in a yard. Without one they fall through to ReadFurnishing,
        // which rejects them as unknown parts.
        for (const Element& child : element.Children()) {
            if (child.node.name == "road" && place.hasRows)
                ReadYardRoad(child, place);
            else if (child.node.name == "sign" && place.hasRows)
                ReadSign(child, place);
            else if (child.node.name == "stroll")
                ReadStroll(child, place);
            else
                ReadFurnishing(child, place.furnishing);
        }
    }

    void ReadYardRoad(const Element& element, Plan::Place& place) {
        element.Allow("through width middle");
        // The default radius is 0, so a bend is rounded only where its point has an r.
        place.yardRoads.push_back({LineThrough(ReadPoints(element, "through", 0), element.origin),
                                   element.Number("width"),
                                   element.Choice("middle", {"none", "dashed"}) == 1});
    }

    void ReadStroll(const Element& element, Plan::Place& place) {
        element.Allow("through stay");
        Plan::Stroll& stroll = place.strolls.emplace_back(element.origin);
        stroll.stay = element.Number("stay", 0);
        // Only the positions are kept; a height or radius written at a point of a stroll has no
        // effect.
        for (const Plan::Point& point : ReadPoints(element, "through", 0))
            stroll.points.push_back(point.corner.at);
    }

    static void ReadSign(const Element& element, Plan::Place& place) {
        element.Allow("shape at size color number count step");
        Plan::Sign sign{
            Plan::Sign::Shape(element.Choice("shape", {"box", "disc", "zebra", "hatch", "frame"})),
            element.Pair("at"), element.Pair("size"), element.Color("color"),
            int(element.Number("number", 0))};
        // The sign is stored before it is moved, so the first stands at "at" itself. A count of 3
        // with number 5 gives 5, 6 and 7, each one step further on. Number 0 stays 0, so
        // unnumbered signs remain so.
        for (int i = 0; i < int(element.Number("count", 1)); i++) {
            place.signs.push_back(sign);
            if (element.Has("step")) sign.at += element.Pair("step");
            if (sign.number > 0) sign.number++;
        }
    }

    void ReadFurnishing(const Element& element, Plan::Furnishing& furnishing) {
        const std::string& part = element.node.name;
        if (part == "paving") {
            element.Allow("outline through width radius color");
            // Returning the void result of push_back leaves the method here, before the check for
            // spots and sets.
            return furnishing.pavings.push_back({ReadShape(element), element.Color("color")});
        }
        if (part != "spot" && part != "set") element.origin.Fail("a plan has no such part");
        element.Allow(part == "spot" ? "name at turn" : "template at turn scale height count step");
        Plan::Thing thing{element.origin,
                          element.Text(part == "spot" ? "name" : "template"),
                          element.Pair("at"),
                          element.Number("turn", 0),
                          element.Number("scale", 1),
                          element.Has("height") ? std::optional(element.Number("height")) : std::nullopt};
        // The step is read only from the second copy on, so it may be left out when there is one.
        // With at (10 0), step (5 0) and count 3 the copies stand at 10, 15 and 20. A count below
        // 1 adds nothing.
        for (int i = 0; i < int(element.Number("count", 1)); i++) {
            if (i > 0) thing.at += element.Pair("step");
            (part == "spot" ? furnishing.spots : furnishing.scenery).push_back(thing);
        }
    }

    // An outline, or a band of some width through points.
    Outline ReadShape(const Element& element) {
        if (element.Has("through")) {
            Line line =
                LineThrough(ReadPoints(element, "through", element.Number("radius", 0)), element.origin);
            // The band lies evenly about the line: a width of 12 reaches from -6 to 6 over its
            // whole length.
            return line.Band(0, line.Length(), -element.Number("width") / 2, element.Number("width") / 2);
        }
        std::vector<Plan::Point> points = ReadPoints(element, "outline", element.Number("radius", 0));
        if (points.size() < 3) element.origin.Fail("an outline needs three points");
        // A line rounds only the corners between its ends, so the outline is opened in the middle
        // of the side from last to first corner. For (0 0), (10 0), (10 10) the line starts and
        // ends at (5 5), and all three corners lie inside it.
        Plan::Point between{{(points.front().corner.at + points.back().corner.at) / 2}, {}};
        points.insert(points.begin(), between);
        points.push_back(between);
        // The line is built for a sharp outline too, so corners that Line refuses fail in either
        // case.
        Line line = LineThrough(points, element.origin);
        Outline outline;
        for (float along : line.Stations(0, line.Length(), line.Length()))
            outline.push_back(line.At(along).at);
        if (element.Number("radius", 0) > 0) return outline;
        outline.clear();
        // Without a radius the written corners are returned as they are. The loop skips the first
        // and last entry, which are the added middle points.
        for (size_t i = 1; i + 1 < points.size(); i++) outline.push_back(points[i].corner.at);
        return outline;
    }

    // "Cross (380 300 h18 r25) HillTop"
    std::vector<Plan::Point> ReadPoints(const Element& element, std::string_view attribute, float radius) {
        // Brackets are set apart by spaces so that they become words of their own: "(380 300 h18
        // r25)" gives "(", "380", "300", "h18", "r25" and ")".
        std::vector<std::string> words =
            Words(Replace(Replace(element.Text(attribute), "(", " ( "), ")", " ) "));
        std::vector<Plan::Point> points;
        for (auto word = words.begin(); word != words.end(); ++word) {
            if (*word != "(") {
                const Plan::Junction& junction = Named(plan.junctions, *word, element, "junction");
                // A junction brings its own position and height, and the pointer is what later
                // marks the point as a junction. The default radius is not applied to it.
                points.push_back({{junction.at}, junction.height, &junction});
                continue;
            }
            auto end = std::find(word, words.end(), ")");
            // The distance counts the opening bracket, so 3 is the least that leaves two words for
            // x and z; "(380)" has 2 and fails.
            if (end == words.end() || end - word < 3) element.origin.Fail("a point is written as (x z)");
            points.push_back(ReadPoint(element, {word + 1, end}, radius));
            // The loop's own step then moves past the closing bracket.
            word = end;
        }
        if (points.size() < 2) element.origin.Fail("it needs two points or more");
        return points;
    }

    static Plan::Point ReadPoint(const Element& element, std::span<const std::string> words, float radius) {
        // The first two words are the position, and the caller has made sure they are there. The
        // height starts out unset, which differs from a height of 0.
        Plan::Point point{{{element.NumberIn(words[0]), element.NumberIn(words[1])}, radius}, {}};
        for (const std::string& word : words.subspan(2)) {
            if (word[0] != 'h' && word[0] != 'r')
                element.origin.Fail("\"" + word + "\" is no height or radius");
            // The first letter tells what the number is and the rest is the number: h18 sets a
            // height of 18, r25 a radius of 25. If a letter comes twice, the later one counts.
            float number = element.NumberIn(word.substr(1));
            if (word[0] == 'h') point.height = number;
            if (word[0] == 'r') point.corner.radius = number;
        }
        return point;
    }

    static Choices ReadChoices(const Element& element, std::string_view attribute) {
        Choices choices;
        for (const std::string& word : Words(element.Text(attribute, ""))) {
            std::vector<std::string> parts = Split(word, ":");
            float count = parts.size() > 1 ? element.NumberIn(parts[1]) : 1;
            // Weights become repetitions, so an even pick from the list honours them: "Block:3
            // Office" gives Block three times and Office once. Fractions are cut off, and a count
            // of zero or less drops the name.
            choices.insert(choices.end(), size_t(std::max(count, 0.0f)), parts[0]);
        }
        return choices;
    }

    static float Limit(const Element& element, float otherwise) {
        float limit = element.Number("limit", otherwise);
        // Only a written limit is checked, so a default of 0 gets through as "none". 45 fails for
        // its remainder of 5, and 110 for being too high.
        if (element.Has("limit") && (limit < 10 || limit > 100 || std::fmod(limit, 10) != 0))
            element.origin.Fail("a limit is a multiple of 10 up to 100");
        return limit;
    }

    static bool IsSet(const Element& element, std::string_view name) {
        // The order of the words matters: the index, 0 or 1, is the answer.
        return element.Choice(name, {"no", "yes"});
    }

    Plan& plan;
    // "Map" is taken from the start, so no element that goes through NewName can have it.
    std::set<std::string> names{"Map"};
};

} // namespace

Plan::Plan(const Path& file) {
    XmlNode root = ReadRootOf(file);
    // If reading fails the exception leaves the constructor, so nobody gets to see a plan that is
    // half filled.
    PlanReader(*this).Read({root, file.string()});
}

const Plan::Quarter& Plan::QuarterAt(const Vector2& point) const {
    // Quarters are tried in the order of the file, so where two overlap the earlier one wins.
    for (const Quarter& quarter : quarters) {
        if (IsInside(point, quarter.outline)) return quarter;
    }
    return quarters.back();
}

} // namespace town
