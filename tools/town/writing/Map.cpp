/*
 * Draws the town from above as pictures and lists its names as text. DrawLand paints the ground,
 * woods, water, houses and streets in layers, each over the last, and both pictures start from it.
 * DrawMap returns that as it is, while DrawSheet goes on to add lanes, spots, metres and names.
 * ListNames counts metres along a street just as the marks on the sheet do, so the two can be used
 * together.
 */
#include "tools/town/writing/Map.h"

namespace town {

using namespace engine;

namespace {

// A fourth value below 255 lets the layers beneath show through.
constexpr Color32 mapLand{0xb4, 0xcf, 0x9a}, mapWoods{0x7d, 0xac, 0x78, 150}, mapWater{0x86, 0xbd, 0xe0};
constexpr Color32 mapRim{0x8a, 0x90, 0x96}, mapStreet{0xff, 0xff, 0xff}, mapYard{0xec, 0xec, 0xe8};
constexpr Color32 mapHouse{0xb3, 0xa6, 0x9c}, mapWall{0x8d, 0x82, 0x7a};
constexpr Color32 sheetInk{0x10, 0x10, 0x10}, sheetRed{0xc0, 0x10, 0x10}, sheetBlue{0x10, 0x30, 0xc0};

Region HousesOf(std::span<const Piece> scenery) {
    Region houses;
    for (const Piece& piece : scenery) {
        if (piece.kind != Piece::Kind::House && piece.kind != Piece::Kind::Landmark) continue;
        for (const Outline& foot : piece.InWorld(piece.item->feet)) houses.Add(foot);
    }
    return houses;
}

// Each crown is an octagon with a radius of 2.6 metres times the tree's scale. One region for them
// all lets the half-transparent green go on in a single fill instead of tree by tree.
Region WoodsOf(std::span<const Piece> scenery) {
    Region woods;
    for (const Piece& piece : scenery) {
        if (piece.item->kind != Piece::Kind::Tree) continue;
        Outline crown;
        for (int i = 0; i < 8; i++)
            crown.push_back(piece.pose.Turned(45 * float(i)).Moved(0, 2.6f * piece.scale.x).at);
        woods.Add(crown);
    }
    return woods;
}

Drawing DrawLand(const Town& town, std::span<const Piece> scenery, float pixelsPerMetre) {
    Drawing map(town.plan.mapSize, pixelsPerMetre, mapLand);
    // Goes backwards so that earlier quarters are painted over later ones. A quarter without an
    // outline stands for all the reachable land.
    for (auto quarter = town.plan.quarters.rbegin(); quarter != town.plan.quarters.rend(); ++quarter)
        map.Fill(quarter->outline.empty() ? town.areas.reachable : Region(quarter->outline), quarter->tint);
    map.Fill(WoodsOf(scenery), mapWoods);
    for (const Plan::Paving& paving : town.areas.pavings)
        map.Fill(Region(paving.outline), {0xff, 0xff, 0xff, 110});
    map.Fill(town.areas.water, mapWater);
    Region houses = HousesOf(scenery);
    // The full outline in the wall colour and then a smaller one on top leave a wall 0.7 metres
    // wide.
    map.Fill(houses, mapWall);
    map.Fill(houses.Widened(-0.7f), mapHouse);
    // The rim goes 2 metres out and the fills after it 1 metre, so 1 metre of rim stays visible.
    // Streets and yards must both come after the rim, or it would cut through the places where
    // they meet.
    map.Fill((town.areas.streets + town.areas.yards).Widened(2), mapRim);
    map.Fill(town.areas.yards.Widened(1), mapYard);
    map.Fill(town.areas.streets.Widened(1), mapStreet);
    return map;
}

// Ends in an arrowhead 3 metres long with its tip on the last point, so the lane must have at
// least one point. Links are thin straight strokes, even where the real connection curves.
void DrawLane(Drawing& sheet, const Lane& lane) {
    Color32 color = lane.way ? Color32{0xe0, 0x80, 0x10} : Color32{0x10, 0xa0, 0x40};
    for (size_t i = 1; i < lane.points.size(); i++)
        sheet.Stroke(lane.points[i - 1].pose.at, lane.points[i].pose.at, 0.5f, color);
    const Pose& last = lane.points.back().pose;
    sheet.Fill(Region(Outline{last.Moved(-1, -3).at, last.Moved(1, -3).at, last.at}), color);
    for (const Lane::Link& link : lane.links) sheet.Stroke(last.at, link.to->points[0].pose.at, 0.2f, color);
}

void WriteMetres(Drawing& sheet, const Way& way) {
    constexpr float every = 50;
    // Metres count along the whole street, not from this way's beginning. A way that starts at 130
    // and is 100 long gets marks at 150 and 200, which lie 20 and 70 metres along it.
    for (float metres = std::ceil(way.start / every) * every; metres < way.start + way.line.Length();
         metres += every) {
        Pose pose = way.line.At(metres - way.start);
        sheet.Stroke(pose.Moved(-4, 0).at, pose.Moved(4, 0).at, 0.5f, sheetBlue);
        sheet.Write(pose.at + Vector2{5, -5}, Written(metres), 1, sheetBlue);
    }
    sheet.Write(way.line.At(way.line.Length() / 2).at + Vector2{-18, 4}, way.street->name, 2, sheetBlue);
}

} // namespace

content::Picture DrawMap(const Town& town, std::span<const Piece> scenery) {
    return DrawLand(town, scenery, 1.6f).picture;
}

content::Picture DrawSheet(const Town& town, std::span<const Piece> scenery) {
    // The scale follows from the town's width, so the sheet is 2560 pixels wide whatever the size
    // of the town.
    Drawing sheet = DrawLand(town, scenery, 2560 / town.plan.mapSize.x);
    for (const Lane& lane : town.lanes.all) {
        if (lane.network == Network::GPS) DrawLane(sheet, lane);
    }
    for (const Spot& spot : town.spots) {
        if (spot.junction || spot.name.ends_with(".yard")) continue;
        // Taking off 0.6 metres leaves a gap between spots that touch, but no side falls below 2
        // metres: 2.2 is drawn as 2, not 1.6.
        Vector2 size = Max(spot.size - Vector2{0.6f, 0.6f}, {2, 2});
        sheet.Fill(Region(spot.pose.Around(size.x, size.y)),
                   spot.isBay ? Color32{0x20, 0x60, 0xe0, 140} : Color32{0xd0, 0x20, 0x20, 140});
    }
    for (const Way& way : town.streets.ways) {
        if (!way.isBack) WriteMetres(sheet, way);
    }
    for (const Junction& junction : town.streets.junctions)
        sheet.Write(junction.plan->at + Vector2{8, 17},
                    junction.plan->name + (junction.HasLights() ? "*" : ""), 2, sheetInk);
    for (const Site& site : town.sites)
        sheet.Write(site.frame.Moved(0, 6).at + Vector2{-14, 2}, site.plan->name, 2, sheetRed);
    return sheet.picture;
}

std::string ListNames(const Town& town) {
    std::string text = "Streets, with the metres of their junctions and places\n";
    for (const Plan::Street& street : town.plan.streets) {
        // Sorted by metres, and a multimap so that two places at the same rounded metre are both
        // kept.
        std::multimap<long, std::string> stops;
        for (const Way& way : town.streets.ways) {
            if (way.street != &street || way.isBack) continue;
            // Only the first way adds the junction it comes from, at 0, so the ways of a street
            // must be stored from its start onwards.
            if (stops.empty()) stops.emplace(0, way.from->plan->name);
            stops.emplace(std::lround(way.start + way.line.Length()), way.to->plan->name);
        }
        for (const Site& site : town.sites) {
            // A door on the back way is moved to the opposite one, whose metres run in the
            // street's direction; the name keeps a note of the side.
            Station door = site.door.way->isBack ? site.door.Opposite() : site.door;
            if (door.way->street == &street)
                stops.emplace(std::lround(door.way->start + door.along),
                              site.plan->name + (site.door.way->isBack ? " (back)" : ""));
        }
        text += "  " + street.name + ":";
        for (const auto& [metres, name] : stops) text += "  " + std::to_string(metres) + " " + name;
        text += "\n";
    }
    text += "\nSpots: position, yaw, size\n";
    for (const Spot& spot : town.spots)
        text += "  " + spot.name + ":  " + Written(spot.pose.Position()) + ",  " + Written(spot.pose.Yaw()) +
                ",  " + Written(spot.size) + "\n";
    return text;
}

} // namespace town
