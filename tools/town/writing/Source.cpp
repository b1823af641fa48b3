/*
 * Turns a source scene, in which objects may stand at named places of a plan, into one with plain
 * numbers. ResolveSource loads the plan and lets a Resolver walk down the tree from the root. On
 * the way down the Resolver carries the world frame of the parent, since places are known in world
 * coordinates but must be written relative to the parent. Routes and rows are first spread into
 * single "use" elements, which then take the same path as any other element. Errors are reported
 * through the Origin of the element concerned.
 */
#include "tools/town/writing/Source.h"

#include "engine/base/Matrix4.h"
#include "engine/base/Text.h"
#include "tools/town/layout/Reference.h"
#include "tools/town/layout/Route.h"
#include "tools/town/writing/Output.h"

namespace town {

using namespace engine;

namespace {

// Where an object stands in the world.
struct Frame {
    Vector3 position;
    Quaternion rotation;
};

Vector3 TripleOf(const Element& element, std::string_view name) {
    std::vector<float> numbers = element.Numbers(name, 3);
    return {numbers[0], numbers[1], numbers[2]};
}

// Fills in attribute values throughout the subtree, but not names of elements or text. For index 2
// of 5, "Gate{index}of{count}" becomes "Gate2of5"; the index counts from 0.
void Number(XmlNode& node, int index, int count) {
    for (XmlAttribute& attribute : node.attributes) {
        attribute.value = Replace(attribute.value, "{index}", std::to_string(index));
        attribute.value = Replace(attribute.value, "{count}", std::to_string(count));
    }
    for (XmlNode& child : node.children) Number(child, index, count);
}

// Looks through "at" elements but not into nested objects, which get their own check when
// AddResolved reaches them.
bool HoldsGpsWaypoint(const XmlNode& object) {
    return std::ranges::any_of(object.children, [](const XmlNode& child) {
        return child.name.ends_with("GPSWaypoint") || (child.name == "at" && HoldsGpsWaypoint(child));
    });
}

// Rewrites the elements of one file.
class Resolver {
public:
    Resolver(const Town& town, std::string file) : town(town), file(std::move(file)) {}

    void ResolveChildren(XmlNode& parent, const Frame& frame) {
        // The children are taken out and put back one by one, because a child may vanish, stay or
        // become several. Adding to the parent thus never disturbs the list being walked.
        std::vector<XmlNode> written = std::exchange(parent.children, {});
        for (XmlNode& child : written) {
            if (child.kind == XmlKind::Comment) continue;
            if (!child.IsElement())
                parent.children.push_back(std::move(child));
            else if (child.name == "route" && child.Attribute("via"))
                AddAll(parent, frame, child, RouteOf({child, file}));
            else if (child.name == "row" && child.Attribute("from"))
                AddAll(parent, frame, child, RowOf({child, file}));
            else
                AddResolved(parent, frame, std::move(child), {});
        }
    }

private:
    // The order matters: attributes first, then the place, then the frame, and the children last,
    // as they need the finished frame. The frame is a copy, so its changes reach this element's
    // subtree but not its siblings. A pose is handed in for members of a route or row.
    void AddResolved(XmlNode& parent, Frame frame, XmlNode node, std::optional<Pose> pose) {
        Element element(node, file);
        if (!ResolveAttributes(parent, node)) return;
        if (node.name == "object" || node.name == "use" || node.name == "at") {
            // A "place" of its own wins over the pose handed in.
            if (element.Has("place")) pose = town.Find(element.Text("place"), element.origin).pose;
            if (pose) Place(node, *pose, frame);
            // The position must be turned by the parent's rotation, so it is added before the
            // element's own rotation joins the frame. With a parent at (10, 0, 0) turned half
            // round, a child at (0, 0, 5) stands at (10, 0, -5).
            frame.position += frame.rotation * TripleOf(element, "position");
            frame.rotation *= Quaternion::Euler(TripleOf(element, "rotation"));
            if (HoldsGpsWaypoint(node) && town.DistanceToGps(frame.position.XZ()) > 7)
                element.origin.Fail("a GPSWaypoint lies more than 7 m from the GPS's lanes");
        }
        ResolveChildren(node, frame);
        parent.children.push_back(std::move(node));
    }

    // A "rotation" that is there already tilts the object.
    void Place(XmlNode& node, const Pose& spot, const Frame& parent) const {
        Element element(node, file);
        if (element.Has("position"))
            element.origin.Fail("with a place it takes \"offset\" instead of \"position\"");
        Vector3 offset = TripleOf(element, "offset");
        // The offset runs along the spot's own axes, and the turn comes after it, so turning an
        // object does not swing it round the spot.
        Pose pose = spot.Moved(offset.x, offset.z).Turned(element.Number("turn", 0));
        // The spot's own height holds unless the offset has moved the point sideways; then the
        // ground there counts.
        if (pose.at != spot.at) pose.height = town.GroundAt(pose.at);
        Quaternion rotation =
            Quaternion::Euler(0, pose.Yaw(), 0) * Quaternion::Euler(TripleOf(element, "rotation"));
        // From world to parent: subtract the parent's position, then undo its rotation. A spot at
        // (100, 0, 50) under an unturned parent at (90, 0, 50) is written as (10, 0, 0).
        Quaternion back = parent.rotation.Inverse();
        node.SetAttribute("position",
                          Written(back * (pose.Position() + Raised({}, offset.y) - parent.position)));
        node.SetAttribute("rotation", Written((back * rotation).Angles()));
        for (const char* name : {"place", "offset", "turn"}) node.RemoveAttribute(name);
    }

    // False when the element was an item that has become several, which the parent has by then.
    bool ResolveAttributes(XmlNode& parent, XmlNode& node) const {
        Origin origin = Element(node, file).origin;
        // Walks over a copy, as the loop changes the element's attributes.
        for (const XmlAttribute& attribute : std::vector(node.attributes)) {
            if (!IsReference(attribute.value)) continue;
            Referred value = Resolve(town, attribute.value, origin);
            auto* list = std::get_if<std::vector<std::string>>(&value);
            if (!list) {
                node.SetAttribute(attribute.name, TextOf(value));
            } else if (attribute.name == "value") {
                // Each entry becomes a sibling with the same element name and nothing but its
                // value. An empty list leaves no element at all.
                for (const std::string& text : *list) Add(parent, node.name, {{"value", text}});
                return false;
            } else {
                // A list in any other attribute becomes child items under that attribute's name.
                node.RemoveAttribute(attribute.name);
                AddItems(node, attribute.name, *list);
            }
        }
        return true;
    }

    static std::string TextOf(const Referred& value) {
        if (auto* number = std::get_if<float>(&value)) return Written(*number);
        if (auto* pair = std::get_if<Vector2>(&value)) return Written(*pair);
        if (auto* triple = std::get_if<Vector3>(&value)) return Written(*triple);
        // A heading is written as a rotation of three angles, with the yaw in the middle.
        if (auto* heading = std::get_if<Heading>(&value)) return Written(Raised({}, heading->yaw));
        // Lists must be dealt with before the call: std::get throws for anything but a string
        // here.
        return std::get<std::string>(value);
    }

    // Makes one "use" per pose, each with its own copy of the series' children and remaining
    // attributes. An "offset" or "turn" on the series therefore applies at every pose. Names get
    // the index at the end, as in "Cone0" and "Cone1".
    void AddAll(XmlNode& parent, const Frame& frame, const XmlNode& series, const std::vector<Pose>& poses) {
        Element element(series, file);
        std::string path = element.Text("template"),
                    name = element.Text("name", path.substr(path.rfind('/') + 1));
        for (size_t i = 0; i < poses.size(); i++) {
            XmlNode use = series;
            use.name = "use";
            for (const char* own : {"via", "from", "to", "every", "component"}) use.RemoveAttribute(own);
            use.SetAttribute("name", name + std::to_string(i));
            if (element.Has("component"))
                Add(Add(use, "at"), element.Text("component"), {{"index", "{index}"}});
            // Must follow the adding of the component, whose "{index}" is filled in here too.
            Number(use, int(i), int(poses.size()));
            AddResolved(parent, frame, std::move(use), poses[i]);
        }
    }

    // The lower limit also keeps RowOf from dividing by zero.
    static float SpacingOf(const Element& series) {
        if (series.Number("every") < 0.2f) series.origin.Fail("\"every\" is 0.2 m or more");
        return series.Number("every");
    }

    // None at the start, the last at the end, and all between on points of the lanes.
    std::vector<Pose> RouteOf(const Element& route) const {
        std::string text = route.Text("via");
        std::vector<Spot> via;
        // Names that contain spaces need ">" between them; without any ">" each word is a name.
        for (const std::string& name : Contains(text, ">") ? Split(text, ">") : Words(text))
            via.push_back(town.Find(name, route.origin));
        std::vector<RouteStep> steps = FindRoute(town, Network::GPS, via, route.origin);
        std::vector<float> metres{0};
        for (size_t i = 1; i < steps.size(); i++)
            metres.push_back(metres.back() + Distance(steps[i - 1].GetPose().at, steps[i].GetPose().at));
        // Points are at least about 10 m apart, whatever "every" says. A route of 95 m with
        // "every" 30 gives a count of 3: two points between and one at the end. A count of 0 or 1
        // leaves just the end.
        int count = int(std::lround(metres.back() / std::max(SpacingOf(route), 10.0f)));
        std::vector<Pose> poses;
        size_t step = 0;
        for (int i = 1; i < count; i++) {
            // Finds the first step at or beyond 5 m before the wanted mark: for 95 m and a count
            // of 3, from 26.7 m and from 58.3 m on.
            auto wanted = std::ranges::lower_bound(metres, metres.back() * float(i) / float(count) - 5);
            // Moves on by at least one step, so no step is used twice. The last step is left out
            // below, since the end is added on its own.
            step = std::max(step + 1, size_t(wanted - metres.begin()));
            if (step + 1 < steps.size()) poses.push_back(steps[step].GetPose());
        }
        poses.push_back(via.back().junction ? steps.back().GetPose() : via.back().pose);
        return poses;
    }

    // Along the street when both ends lie on the same side of one, else straight.
    std::vector<Pose> RowOf(const Element& row) const {
        Spot from = town.Find(row.Text("from"), row.origin), to = town.Find(row.Text("to"), row.origin);
        // Two spots at the same point along a street, such as on opposite kerbs, are joined by a
        // straight line, as are spots off any street.
        const Way* way = from.station.way == to.station.way && from.station.along != to.station.along
                             ? from.station.way
                             : nullptr;
        // Signed distance to the right of the street's line. It is blended between both ends, so a
        // row from 4 m to 6 m passes 5 m halfway.
        auto rightOf = [&](const Spot& spot) {
            Pose middle = way->line.At(spot.station.along);
            return Dot(spot.pose.at - middle.at, RightOf(middle.ahead));
        };
        float length =
            way ? std::abs(to.station.along - from.station.along) : Distance(from.pose.at, to.pose.at);
        if (length < 0.1f) row.origin.Fail("it has no length");
        // The spacing is adjusted so that both ends get a pose: 10 m with "every" 3 gives 3 steps
        // of 3.33 m and 4 poses. At least one step is made, hence two poses.
        int steps = std::max(int(std::lround(length / SpacingOf(row))), 1);
        std::vector<Pose> poses;
        for (int i = 0; i <= steps; i++) {
            float share = float(i) / float(steps);
            Pose pose =
                way ? way->line.At(Lerp(from.station.along, to.station.along, share),
                                   Lerp(rightOf(from), rightOf(to), share))
                    : Pose{Lerp(from.pose.at, to.pose.at, share), (to.pose.at - from.pose.at).Normalized()};
            pose.height = town.GroundAt(pose.at);
            poses.push_back(pose);
        }
        return poses;
    }

    const Town& town;
    std::string file;
};

} // namespace

std::string ResolveSource(const Path& source, const Path& plans) {
    XmlNode root = ReadRootOf(source);
    // Without a "plan" attribute on the root, "plan.xml" is read. The attribute is then removed,
    // as it has no place in the result.
    Town town(plans / (Element(root, source.string()).Text("plan", "plan") + ".xml"));
    root.RemoveAttribute("plan");
    Resolver(town, source.string()).ResolveChildren(root, {});
    return root.Write(true);
}

} // namespace town
