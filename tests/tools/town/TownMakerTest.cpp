/*
 * Builds variants of the delivered town plans and checks what comes of them: the faults told,
 * names turned into coordinates, what a moved place takes along, and whether ground, map and
 * markings hold together. Changed writes a variant as plan.xml into the data folder; Made builds
 * the whole town from a plan, while Resolved reads a mission's objects against whatever plan.xml
 * lies there at that moment. So the plan must be written first, and each new variant takes the
 * place of the last.
 */
#include "engine/base/Text.h"
#include "tests/support/EngineTest.h"
#include "tools/town/ground/Checks.h"
#include "tools/town/ground/Markings.h"
#include "tools/town/layout/JsonResolver.h"
#include "tools/town/writing/Map.h"
#include "tools/town/writing/Source.h"

namespace town {

using namespace engine;

// Lays out one of the delivered plans with a change.
class TownMakerTest : public EngineTest {
protected:
    // The members are built from top to bottom and the lower ones are given the upper ones, so
    // their order must stay. The checks run before the furnishing, and a fault they throw leaves
    // the constructor.
    struct Made {
        explicit Made(const Path& plan) : town(plan) {
            CheckTown(town, ground);
            Furnish(scenery);
        }

        Town town;
        Ground ground{town};
        Catalogue catalogue{"."};
        Scenery scenery{town, ground, catalogue};
    };

    // It lies in the data folder as plan.xml.
    Path Changed(const std::string& plan, const std::string& old = "<town",
                 const std::string& changed = "<town") {
        std::string text = *ReadText("tools/town/sources/" + plan);
        EXPECT_TRUE(Contains(text, old));
        EXPECT_TRUE(WriteText(folders.data / "plan.xml", Replace(text, old, changed)));
        return folders.data / "plan.xml";
    }

    XmlNode Resolved(const std::string& objects) {
        EXPECT_TRUE(WriteText(folders.data / "mission.scene.xml", "<scene>\n" + objects + "</scene>"));
        return *XmlNode::Read(ResolveSource(folders.data / "mission.scene.xml", folders.data)).Root();
    }

    // Other exceptions pass through and fail the test. The text "no fault" contains none of the
    // expected ones, so a plan wrongly accepted is noticed.
    static std::string FaultOf(const std::function<void()>& work) try {
        work();
        return "no fault";
    } catch (const std::runtime_error& error) {
        return error.what();
    }
};

TEST_F(TownMakerTest, AFaultOfThePlanIsToldWithFileAndLine) {
    struct Fault {
        const char *old, *changed, *told;
    };
    const Fault faults[] = {
        {"SouthEast East NorthEast", "SouthEast East (120 60)",
         "plan.xml:22: street EastStreet: it ends nowhere"},
        {"SouthEast East NorthEast", "SouthEast East", "plan.xml:18: street NorthStreet: it ends nowhere"},
        {"SouthEast East NorthEast", "SouthEast East East NorthEast",
         "plan.xml:22: street EastStreet: a stretch has no length"},
        {"SouthEast East NorthEast", "SouthEast Eest NorthEast",
         "plan.xml:22: street EastStreet: there is no junction Eest"},
        {"South Cross North\"", "South North\"", "plan.xml:21: street MiddleStreet: it runs into HighStreet"},
        {"height=\"4\"", "height=\"10.4\"", "plan.xml:20: street WestStreet: it is steeper than 12 %"},
        {"name=\"Slow\"", "name=\"Slow\" middle=\"oneway\" lanes=\"2\"", "street NorthStreet: "},
        {"</town>", "<set template=\"Cottage\" at=\"60 -2\"/></town>",
         "plan.xml:29: set: Town/House/Cottage at 60 -2 stands on the lane"},
        {"</town>", "<place name=\"Cut\" on=\"High", "plan.xml:29: "},
        {"South+40", "South+12", "plan.xml:27: place Bakery: it reaches into a junction"},
        {"at=\"0 120\"", "at=\"0 1e30\"", "plan.xml:8: junction North: \"1e30\" is no number"},
    };
    for (const Fault& fault : faults) {
        std::string told = FaultOf([&] { Made made(Changed("small.xml", fault.old, fault.changed)); });
        EXPECT_TRUE(Contains(told, fault.told)) << fault.changed << " gave " << told;
    }
}

TEST_F(TownMakerTest, NamesInASourceBecomeCoordinates) {
    Changed("small.xml");
    XmlNode scene = Resolved(R"(
        <object place="HighStreet 160 lane 1" offset="1 2 3" turn="90"><object place="Cross"/></object>
        <object><Any at="@HighStreet Cross-30 back" yaw="@Bakery:yaw" lane="@Bakery:guid" size="@Bakery.bay1:size"
                     closed="@WestStreet 50:guids" out="@WestStreet 50:oneway"><way><item value="@Bakery>East>Cross:guids"/></way></Any></object>
        <row from="Cross" to="HighStreet 160" every="20" template="Cone"/>
        <route via="Bakery East Stop1" every="100" template="Gate" component="Gate"/>)");
    // HighStreet heads along x, so of the offset 3 goes ahead from x 40 to 43, and its heading of
    // 90 with the turn of 90 gives 180. The inner object is written relative to the outer one:
    // turned by 180, 43 -2 -3 becomes -43 -2 3, which added to 43 2 -3 is Cross at 0 0 0.
    EXPECT_EQ(scene.children[0].Write(), R"(<object position="43 2 -3" rotation="0 180 0">)"
                                         R"(<object position="43 -2 -3" rotation="0 180 0"/></object>)");
    const XmlNode& fields = scene.children[1].children[0];
    for (auto [name, value] : {std::pair("at", "-30 0 6"),
                               {"yaw", "90"},
                               {"lane", "SouthStreet.South.SouthEast.0"},
                               {"size", "2.8 4 6.5"}})
        EXPECT_EQ(*fields.Attribute(name), value);
    EXPECT_EQ(fields.Child("closed")->children.size(), 4); // two GPS groups each way
    EXPECT_EQ(fields.Child("out")->children.size(), 2);
    EXPECT_EQ(fields.Child("way")->Write(), R"(<way><item value="SouthStreet.South.SouthEast.0"/>)"
                                            R"(<item value="EastStreet.SouthEast.East.0"/>)"
                                            R"(<item value="HighStreet.East.Cross.1"/></way>)");
    // The row follows the two objects: its cones at x 0, 20 and 40 are children 2 to 4.
    EXPECT_EQ(*scene.children[4].Attribute("position"), "40 0 -6");
    const XmlNode& last = scene.children.back();
    // The gates follow from child 5 on and are numbered from 0, so the last has the index size - 1
    // - 5.
    EXPECT_EQ(*last.Attribute("position"), "50 0 -6");
    EXPECT_EQ(*last.Child("at")->Child("Gate")->Attribute("index"),
              std::to_string(scene.children.size() - 6));

    EXPECT_TRUE(Contains(FaultOf([&] { Resolved("<object place='Bakry'/>"); }),
                         "mission.scene.xml:2: object: there is no place, junction or street Bakry"));
    EXPECT_TRUE(Contains(
        FaultOf([&] { Resolved("<object place='Bakery' offset='-40 0 0'><GPSWaypoint/></object>"); }),
        "7 m"));
}

TEST_F(TownMakerTest, AMovedPlaceTakesAllWithItAndLeavesOtherStreetsAlone) {
    Made before(Changed("plan.xml"));
    Path plan = Changed("plan.xml", "ElmCorner+90", "ElmCorner+130");
    Made after(plan);
    Pose old = before.town.Find("Bakery", {}).pose, moved = after.town.Find("Bakery", {}).pose;
    EXPECT_NEAR(Distance(old.at, moved.at), 40, 1);

    Pose bay = after.town.Find("Bakery.bay2", {}).pose;
    EXPECT_LT(Distance(bay.at, moved.at), 20);
    // By now plan.xml holds the moved plan, so the mission gets the new place of the bay by its
    // name alone.
    EXPECT_EQ(*Resolved("<object place='Bakery.bay2'/>").children[0].Attribute("position"),
              Written(bay.Position()));
    JsonValue config =
        JsonResolver(plan).Resolve(JsonValue::Read(R"({"at": "@Bakery.bay2", "mail": "@home"})"), "");
    EXPECT_NEAR(config["at"]["z"].Number(), bay.at.y, 0.001);
    EXPECT_EQ(config["mail"].Text(), "@home");

    // The key holds the item, tint and place of a house, so one that moves, is swapped or is
    // repainted counts as one gone and one new. The map sorts by this key, which the set
    // difference below needs.
    auto housesOf = [](const Made& made) {
        std::map<std::string, Vector2> houses;
        for (const Piece& piece : made.scenery.pieces) {
            if (piece.kind == Piece::Kind::House)
                houses[piece.item->path + piece.tint + Written(piece.pose.at)] = piece.pose.at;
        }
        return houses;
    };
    std::vector<std::pair<std::string, Vector2>> changed;
    std::ranges::set_symmetric_difference(housesOf(before), housesOf(after), std::back_inserter(changed),
                                          [](auto& a, auto& b) { return a.first < b.first; });
    const Line& street = after.town.Find("Bakery", {}).station.way->line;
    EXPECT_EQ(std::ranges::count_if(changed, [](auto& house) { return Contains(house.first, "Bakery"); }), 2);
    for (const auto& [name, at] : changed)
        EXPECT_LT(Distance(street.At(street.Nearest(at)).at, at), 24) << name;
}

TEST_F(TownMakerTest, TheGroundHasNoGapsAndTheMapShowsEveryLaneOnAStreet) {
    Made made("tools/town/sources/plan.xml");
    // An edge that no other face shares is the rim of a hole, unless water or the end of the land lies there.
    std::map<std::array<float, 6>, int> edges;
    // Faces are wound the same way round, so neighbours run along their shared edge in opposite
    // directions. Corners are compared exactly: one that is off by a hair counts as a gap.
    for (const Ground::Triangle& triangle : made.ground.triangles) {
        for (int i = 0; i < 3; i++) {
            const Vector3 &a = triangle.corners[i], &b = triangle.corners[(i + 1) % 3];
            edges[{a.x, a.y, a.z, b.x, b.y, b.z}]++;
        }
    }
    Region roads = made.town.areas.asphalt.Grown(1);
    for (const auto& [e, count] : edges) {
        // The length leaves out the height, so upright edges are passed over as well as tiny ones.
        if (edges.contains({e[3], e[4], e[5], e[0], e[1], e[2]}) ||
            Vector2{e[3] - e[0], e[5] - e[2]}.Length() < 0.02f)
            continue;
        Vector2 middle{(e[0] + e[3]) / 2, (e[2] + e[5]) / 2};
        EXPECT_FALSE(roads.Contains(middle)) << "a gap at " << Written(middle);
    }

    content::Picture map = DrawMap(made.town, made.scenery.pieces);
    ASSERT_EQ(map.width, 2048);
    ASSERT_EQ(map.height, 1536);
    for (const Lane& lane : made.town.lanes.all) {
        for (const Lane::Point& point : lane.points) {
            // 1.6 pixels to the metre from the middle of the map, with rows counted downwards: a
            // point at 100 50 is pixel 1184 688.
            Color32 pixel = map.At(int(1024 + point.pose.at.x * 1.6f), int(768 - point.pose.at.y * 1.6f));
            ASSERT_TRUE(lane.network == Network::Pavement || pixel.b > 0xe4) << lane.guid;
        }
    }
}

TEST_F(TownMakerTest, PaintsThatCrossLieFarEnoughApartNotToFlicker) {
    constexpr float apart = 0.0009f, sliver = 0.01f; // metres
    Town town("tools/town/sources/plan.xml");
    const std::vector<Marking> markings = MarkingsOf(town);
    Grid<const Marking*> known;
    for (const Marking& marking : markings) {
        const Rect bounds = BoundsOf(marking.outline);
        known.ForEach(bounds, [&](const Marking* other) {
            // Two paints of one colour look the same whichever is drawn on top, and more than 0.9
            // mm of height keeps the others apart.
            if (other->color == marking.color || std::abs(other->height - marking.height) > apart) return;
            const Region common = Region(marking.outline) & Region(other->outline);
            // Shrunk by 1 cm from each side, an overlap narrower than 2 cm vanishes, so outlines
            // that merely touch pass.
            EXPECT_TRUE(common.Widened(-sliver).IsEmpty()) << Written(bounds.Centre());
        });
        // Added only after the search, so that a marking is compared with earlier ones and not
        // with itself.
        known.Add(bounds, &marking);
    }
}

} // namespace town
