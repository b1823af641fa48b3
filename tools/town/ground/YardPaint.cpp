/*
 * Turns a site's plan into flat coloured outlines on its yard and appends them to the list of
 * markings that the caller lends. Shapes are put together as regions, then clipped to the yard and
 * split into outlines by AddRegion; wheel tracks go through Wear, and oil spills straight into the
 * list. Heights keep overlapping layers apart. Chance is seeded from the plan's name and the
 * town's seed, so a yard looks the same each time it is built.
 */
#include "tools/town/ground/YardPaint.h"

#include "engine/base/Number.h"
#include "tools/town/ground/Palette.h"
#include "tools/town/ground/Wear.h"

#include <ranges>

namespace town {

using namespace engine;

namespace {
constexpr float inside = 0.2f; // metres that all stays away from the kerb
}

// Both sides give way, so a yard 30 m wide is painted over 29.6 m. The apron is clipped by the
// yard, which therefore has to be declared before it.
YardPaint::YardPaint(const Town& town, const Site& site, std::vector<Marking>& markings)
    : town(town), site(site), quarter(town.plan.QuarterAt(site.frame.at)),
      yard(site.frame.Around(site.plan->yard.x - 2 * inside, site.plan->yard.y - 2 * inside)),
      apron(site.Apron() & yard), markings(markings) {}

void YardPaint::Add() {
    AddConcrete();
    AddRoads();
    AddBays();
    AddSigns();
}

void YardPaint::AddRegion(const Region& region, Color32 color, float height) {
    // A region can fall into several pieces, each a marking of its own; one wholly off the yard
    // adds nothing.
    for (const Ring& ring : (region & yard).Pieces()) {
        Outline outline;
        for (const ExactPoint& point : ring) outline.push_back(point.Metres());
        markings.push_back({std::move(outline), color, height});
    }
}

void YardPaint::AddRoads() {
    constexpr float edge = 0.14f, darkest = 0.93f, dash = 2.4f, dashEvery = 5;
    // Lines of bays cross it.
    AddRegion((apron.Widened(edge) - apron) & yard, palette::paint, Marking::line - 0.001f);
    for (const Plan::YardRoad& road : site.YardRoads()) {
        float length = road.line.Length();
        // Tracks run down the middle of each lane: 1.5 m to either side on a road 6 m wide, or at
        // 0 where there are no lanes.
        for (float right : road.hasLanes ? std::vector{-road.width / 4, road.width / 4} : std::vector{0.0f})
            Wear(town, markings).AddTracks(road.line, 3, length - 3, right, quarter.yardRoads, darkest, 6);
        if (!road.hasLanes) continue;
        for (float along = dashEvery; along < length - dashEvery; along += dashEvery)
            AddRegion(Region(road.line.Band(along, along + dash, -0.07f, 0.07f)), palette::paint,
                      Marking::line);
        for (float along : {length * 0.12f, length * 0.4f, length * 0.62f, length * 0.9f}) {
            for (float right : {-road.width / 4, road.width / 4}) {
                Pose foot = road.line.At(along, right);
                AddRegion(Region(foot.Corners({-0.11f, 0, 0.22f, 2})) +
                              Region(Outline{foot.Moved(-0.5f, 2).at, foot.Moved(0.5f, 2).at,
                                             foot.Moved(0, 3.3f).at}),
                          palette::paint, Marking::line);
            }
        }
    }
}

// Slabs that were not all cast on one day.
void YardPaint::AddConcrete() {
    constexpr float slab = 7, joint = 0.07f, darkest = 0.74f;
    Random chance(StableHash(site.plan->name + " slabs") + town.plan.seed);
    Vector2 half = site.plan->yard / 2;
    Region joints, light, dark;
    // The grid starts at one corner, so the far slabs may hang over: a yard 30 m wide has columns
    // from -15, -8, -1, 6 and 13, the last cut to 2 m by clipping.
    for (float x = -half.x; x < half.x; x += slab) {
        joints.Add(site.frame.Corners({x, -half.y, joint, 2 * half.y}));
        for (float y = -half.y; y < half.y; y += slab) {
            float tone = chance.Value();
            if (tone < 0.5f) (tone < 0.25f ? light : dark).Add(site.frame.Corners({x, y, slab, slab}));
        }
    }
    for (float y = -half.y; y < half.y; y += slab)
        joints.Add(site.frame.Corners({-half.x, y, 2 * half.x, joint}));
    AddRegion(light & apron, Toned(quarter.yards, 1.05f), Marking::tone);
    AddRegion(dark & apron, Toned(quarter.yards, 0.94f), Marking::tone);
    AddRegion(joints & apron, Toned(quarter.yards, darkest), Marking::track);
}

void YardPaint::AddBays() {
    Random chance(StableHash(site.plan->name + " oil") + town.plan.seed);
    for (const Spot& spot : site.spots) {
        if (!spot.isBay || spot.station.way) continue;
        Pose middle = spot.pose.Moved(chance.Range(-0.3f, 0.3f), chance.Range(0.3f, 1.4f));
        float radius = chance.Range(0.45f, 0.8f);
        // The darker stain stays within the paler one: its corners reach at most 0.45 of the
        // radius, while the outer one's edges, between corners at 0.75 or more, keep beyond 0.67
        // of it.
        for (auto [size, tone] : {std::pair{radius, 0.84f}, {radius * 0.45f, 0.66f}}) {
            Outline spill;
            for (int i = 0; i < 7; i++)
                spill.push_back(
                    middle.Turned(360 * float(i) / 7).Moved(0, size * chance.Range(0.75f, 1.0f)).at);
            // The inner spill lies a millimetre higher, as two surfaces at one height would
            // flicker through each other.
            markings.push_back({std::move(spill), Toned(quarter.yards, tone),
                                tone > 0.8f ? Marking::patch : Marking::patch + 0.001f});
        }
        // The number follows the site's name and four more characters; text that is no number
        // counts as 0. A name shorter than that makes substr throw std::out_of_range.
        int number = ParseInt(std::string_view(spot.name).substr(site.plan->name.size() + 4)).value_or(0);
        AddRegion(FiguresOf(number, spot.pose.Moved(0, 0.9f - spot.size.y / 2)), quarter.paint,
                  Marking::line);
    }
}

// They lie at one height, so each is cut out of those below it.
void YardPaint::AddSigns() {
    constexpr float height = (Marking::patch + Marking::line) / 2;
    std::vector<std::pair<Region, Color32>> coats;
    for (const Plan::Sign& sign : site.plan->signs) {
        Pose pose = site.frame.Moved(sign.at.x, sign.at.y);
        coats.emplace_back(ShapeOf(sign, pose), sign.color);
        if (sign.number > 0)
            coats.emplace_back(FiguresOf(sign.number, pose.Moved(0, 0.9f - sign.size.y / 2)), quarter.paint);
    }
    Region covered;
    // Going from the top down, each coat loses what those above it have taken. A sign's number was
    // added after its shape, so the shape gets holes where the figures are.
    for (const auto& [region, color] : coats | std::views::reverse) {
        AddRegion(region - covered, color, height);
        covered.Add(region);
    }
}

Region YardPaint::ShapeOf(const Plan::Sign& sign, const Pose& pose) {
    constexpr float line = 0.12f;
    Region whole(pose.Around(sign.size.x, sign.size.y)), painted;
    using Shape = Plan::Sign::Shape;
    if (sign.shape == Shape::Box) painted = whole;
    if (sign.shape == Shape::Disc) {
        Outline disc;
        for (int i = 0; i < 18; i++) disc.push_back(pose.Turned(20 * float(i)).Moved(0, sign.size.x / 2).at);
        painted = Region(disc);
    }
    if (sign.shape == Shape::Zebra) {
        // Bars of 0.5 m with equal gaps: at a width of 4 m they begin at -1.75, -0.75, 0.25 and
        // 1.25, which leaves 0.25 m free at both sides.
        for (float x = 0.25f - sign.size.x / 2; x < sign.size.x / 2 - 0.4f; x += 1)
            painted.Add(pose.Corners({x, -sign.size.y / 2, 0.5f, sign.size.y}));
    }
    if (sign.shape == Shape::Hatch || sign.shape == Shape::Frame) painted = whole - whole.Widened(-line);
    if (sign.shape == Shape::Hatch) {
        // Each stripe moves right by the sign's height on its way up, so it leans at 45 degrees.
        // The first starts a whole height left of the sign, or the upper left corner would stay
        // bare.
        for (float x = -sign.size.x / 2 - sign.size.y; x < sign.size.x / 2; x += 1.2f)
            painted =
                painted + (whole & Region(Outline{pose.Moved(x, -sign.size.y / 2).at,
                                                  pose.Moved(x + 0.2f, -sign.size.y / 2).at,
                                                  pose.Moved(x + 0.2f + sign.size.y, sign.size.y / 2).at,
                                                  pose.Moved(x + sign.size.y, sign.size.y / 2).at}));
    }
    return painted;
}

// Figures as on a calculator, read by who drives in.
Region YardPaint::FiguresOf(int number, const Pose& middle) {
    constexpr float width = 0.5f, tall = 0.95f, stroke = 0.13f, apart = 0.75f;
    // Top, upper left and right, middle, lower left and right, bottom.
    constexpr const char* lit[] = {"1110111", "0010010", "1011101", "1011011", "0111010",
                                   "1101011", "1101111", "1010010", "1111111", "1111011"};
    constexpr Rect strokes[] = {{0, tall - stroke, width, stroke},
                                {0, tall / 2, stroke, tall / 2},
                                {width - stroke, tall / 2, stroke, tall / 2},
                                {0, (tall - stroke) / 2, width, stroke},
                                {0, 0, stroke, tall / 2},
                                {width - stroke, 0, stroke, tall / 2},
                                {0, 0, width, stroke}};
    std::string text = std::to_string(number);
    Region figures;
    // Centres the row: 12 starts at -0.625, its second figure at 0.125, and it ends at 0.625. The
    // number must not be negative, since each character serves as an index into lit.
    float left = -(apart * float(text.size() - 1) + width) / 2;
    for (char figure : text) {
        for (int i = 0; i < 7; i++) {
            if (lit[figure - '0'][i] == '1') figures.Add(middle.Moved(left, -tall / 2).Corners(strokes[i]));
        }
        left += apart;
    }
    return figures.Joined();
}

} // namespace town
