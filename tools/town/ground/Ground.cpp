/*
 * Turns the plan of a town into one skin of coloured triangles and answers how high it lies at a
 * point. CoatsOf lists what covers the land, topmost first, and Cutter divides it into cells and
 * leaves each spot to the first coat there. ShareCorners and MergeCorners then make neighbouring
 * patches agree on their corners to the millimetre, because the constructor looks heights up by
 * exact position. Triangles are kept in a list with a grid of their indices beside it, which
 * HeightAt and ForEachUnder search. Drape reuses Cutter to lay another region over the result.
 */
#include "tools/town/ground/Ground.h"

#include "tools/town/ground/Palette.h"

namespace town {

using namespace engine;

namespace {

// Only Asphalt lies at the height of the relief; the other painted covers stand higher by a kerb.
// Nothing leaves a hole in the skin.
enum class Cover { Nothing, Asphalt, Paving, Verge, PavedLand, Grass };

// What is painted onto the land. An earlier coat covers a later one.
struct Coat {
    Region region;
    Cover cover;
    Color32 color;
};

// A part of one coat, without holes.
struct Patch {
    Ring ring;
    Cover cover;
    Color32 color;
};

// Each side is a whole number of tiles, and the middle is the origin. A plan 1000 m wide gets a
// margin of min(230, 200) = 200 m; (500 + 200) / 80 = 8.75 is rounded up to 9 tiles, so the land
// reaches 720 m to either side.
Rect ExtentOf(const Plan& plan) {
    float margin = std::min(230.0f, plan.size.x / 5);
    auto half = [&](float size) { return std::ceil((size / 2 + margin) / Tile::size) * Tile::size; };
    Vector2 corner{half(plan.size.x), half(plan.size.y)};
    return Rect::FromMinMax(-corner, corner);
}

// Where a kerb is lowered, its face reaches far into the pavement. The notches give that face its lower
// corners.
void LowerKerbsAtZebras(const Town& town, Region& faces, Region& notches) {
    for (const Way& way : town.streets.ways) {
        if (!way.HasZebraAtEnd()) continue;
        for (float turn : {-90, 90}) {
            Pose kerb = ZebraOf(way).Turned(turn).Moved(0, way.HalfWidth());
            float half = zebraWidth / 2;
            // The face is a trapezoid: as wide as the zebra 1.3 m into the pavement, and 0.7 m
            // wider on either side at the street. Its outer corners stay low and its inner ones
            // high, which makes a ramp of it.
            faces.Add({kerb.Moved(-half - 0.7f, 0).at, kerb.Moved(-half, 1.3f).at, kerb.Moved(half, 1.3f).at,
                       kerb.Moved(half + 0.7f, 0).at});
            notches.Add(kerb.Around(zebraWidth, 0.08f));
        }
    }
}

// The order decides what is seen, so a new coat must stand before whatever it is to cover. Open
// water comes first and takes its area from all the rest, and grass over the whole extent comes
// last to fill what remains.
std::vector<Coat> CoatsOf(const Town& town) {
    const Areas& areas = town.areas;
    Region kerbed = areas.pavements + areas.yards.Widened(1), lowered, notches;
    LowerKerbsAtZebras(town, lowered, notches);
    std::vector<Coat> coats{{areas.openWater, Cover::Nothing, {}},
                            {areas.streets + notches, Cover::Asphalt, palette::asphalt}};
    for (const Site& site : town.sites) {
        if (!site.HasYard()) continue;
        const Plan::Quarter& quarter = town.plan.QuarterAt(site.frame.at);
        coats.push_back({site.Apron(), Cover::Asphalt, quarter.yards});
        coats.push_back({site.Yard(), Cover::Asphalt, quarter.yardRoads});
    }
    coats.push_back({areas.layBys, Cover::Asphalt, palette::layBy});
    // The kerb takes two coats of one colour. This one, 8 cm wide, is its face: it shares low
    // corners with the asphalt and high ones with the next coat, which is left with the level top
    // from 8 to 32 cm. As a single coat it would slope over its whole width.
    coats.push_back({(areas.asphalt.Widened(0.08f) & kerbed) + lowered, Cover::Paving, palette::kerb});
    coats.push_back({areas.asphalt.Widened(0.32f) & kerbed, Cover::Paving, palette::kerb});
    coats.push_back({areas.verges, Cover::Verge, palette::grass});
    coats.push_back({areas.pavements, Cover::Paving, palette::pavement});
    coats.push_back({(areas.streets + areas.layBys).Widened(1.6f), Cover::Paving, palette::gravel});
    coats.push_back({areas.water.Widened(2.5f), Cover::Paving, palette::kerb});
    for (const Plan::Paving& paving : areas.pavings)
        coats.push_back({Region(paving.outline), Cover::Paving, paving.color});
    for (const Plan::Quarter& quarter : town.plan.quarters) {
        if (quarter.paving) coats.push_back({Region(quarter.outline), Cover::PavedLand, *quarter.paving});
    }
    coats.push_back({Region(ExtentOf(town.plan)), Cover::Grass, palette::grass});
    return coats;
}

// Halves the land again and again, until each cell is flat enough to be drawn with few faces.
class Cutter {
public:
    explicit Cutter(const Relief& relief) : relief(relief) {}

    // Passes on only the parts of the coats that lie in the cell, so the work shrinks with each
    // cut. Where to cut depends on the cell and the relief alone, not on the coats, so the same
    // extent is divided along the same lines for the ground and for Drape.
    void Cut(const Rect& cell, const std::vector<Coat>& coats) {
        std::vector<Coat> within;
        for (const Coat& coat : coats) {
            Region part = coat.region & Region(cell);
            if (!part.IsEmpty()) within.push_back({std::move(part), coat.cover, coat.color});
        }
        if (within.empty()) return;
        if (cell.width <= Tile::size && cell.height <= Tile::size && IsFlatEnough(cell)) return Paint(within);
        int axis = cell.width >= cell.height ? 0 : 1;
        float side = cell.Size()[axis];
        Vector2 firstEnd = cell.Max(), secondStart = cell.Min();
        // While a cell is longer than a tile it is cut on a tile's edge: 400 m holds 5 tiles and
        // becomes 160 m and 240 m. This needs sides of whole tiles, as the extent has; 120 m would
        // give a cut at 0 and a cell that stays as it is. Below that size it is simply halved.
        firstEnd[axis] = secondStart[axis] =
            cell.Min()[axis] +
            (side > Tile::size ? std::floor(side / Tile::size / 2) * Tile::size : side / 2);
        Cut(Rect::FromMinMax(cell.Min(), firstEnd), within);
        Cut(Rect::FromMinMax(secondStart, cell.Max()), within);
    }

    std::vector<Patch> patches;

private:
    bool IsFlatEnough(const Rect& cell) const {
        float side = std::max(cell.width, cell.height), beyond = relief.Beyond(cell.Centre());
        // Streets on a slope get short faces whatever the relief looks like, as wheels run on
        // them.
        if (relief.HasSlopingStreet(cell)) return side <= 5;
        if (side <= (beyond > 90 ? 40 : beyond > 0 ? 20 : 10)) return true;
        // Far from the town the land may be coarser: 60 m beyond the edge, 0.3 + 60 / 40 = 1.8 m
        // of error will do.
        float tolerance = 0.3f + std::max(beyond, 0.0f) / 40;
        float corner = relief.At(cell.Min());
        Vector2 rise{relief.At({cell.Max().x, cell.y}) - corner, relief.At({cell.x, cell.Max().y}) - corner};
        // Compares 5 by 5 samples with the plane through three corners of the cell. A bump between
        // the samples goes unnoticed.
        for (int i = 0; i < 25; i++) {
            Vector2 share{float(i % 5) / 4, float(i / 5) / 4};
            float off = relief.At(cell.Min() + Scale(cell.Size(), share)) - corner - Dot(rise, share);
            if (std::abs(off) > tolerance) return false;
        }
        return true;
    }

    void Paint(const std::vector<Coat>& coats) {
        Region covered;
        for (const Coat& coat : coats) {
            if (coat.cover != Cover::Nothing) {
                for (Ring& ring : (coat.region - covered).Pieces())
                    patches.push_back({std::move(ring), coat.cover, coat.color});
            }
            // Coats without paint are added too, which is how water keeps the grass out. The coat
            // has to be added after its own patches are taken, or it would cover itself.
            covered.Add(coat.region);
        }
    }

    const Relief& relief;
};

// Makes neighbours share all corners along their common edges, so that no gap opens once these have heights.
void ShareCorners(std::vector<Patch>& patches) {
    constexpr float onEdge = 0.006f; // metres
    std::set<ExactPoint> all;
    for (const Patch& patch : patches) all.insert(patch.ring.begin(), patch.ring.end());
    Grid<ExactPoint> corners(8);
    for (const ExactPoint& point : all) corners.Add(BoundsOf(std::array{point.Metres()}), point);
    for (Patch& patch : patches) {
        Ring whole;
        for (size_t i = 0; i < patch.ring.size(); i++) {
            ExactPoint a = patch.ring[i], b = patch.ring[(i + 1) % patch.ring.size()];
            // The key -1 keeps the edge's own start in front when sorted; its end is left out
            // because it starts the next edge. If a neighbour has a corner 4 m along an edge of 10
            // m, the edge becomes the start and then that corner, with share 0.4.
            std::vector<std::pair<float, ExactPoint>> between{{-1, a}};
            corners.ForEach(
                Grown(BoundsOf(std::array{a.Metres(), b.Metres()}), onEdge), [&](const ExactPoint& p) {
                    float share = ShareAlong(p.Metres(), a.Metres(), b.Metres());
                    if (share > 0 && share < 1 && DistanceToLine(p.Metres(), a.Metres(), b.Metres()) < onEdge)
                        between.emplace_back(share, p);
                });
            std::ranges::sort(between);
            for (const auto& [share, point] : between) whole.push_back(point);
        }
        patch.ring = std::move(whole);
    }
}

// Drops corners that stand twice in a row, and those from which the ring comes straight back.
void RemoveSpikes(Ring& ring) {
    for (size_t i = 0; ring.size() >= 3 && i < ring.size(); i++) {
        const ExactPoint &before = ring[(i + ring.size() - 1) % ring.size()],
                         &after = ring[(i + 1) % ring.size()];
        if (ring[i] != after && before != after) continue;
        ring.erase(ring.begin() + std::ptrdiff_t(i));
        // Starts again from the front, since a removal can bring forth a new spike. A, B, C, B
        // loses A, then C, and ends as B, B, where the loop stops for want of three corners.
        return RemoveSpikes(ring);
    }
}

// Corners that only rounding has parted become one.
void MergeCorners(std::vector<Patch>& patches) {
    constexpr float same = 0.015f; // metres
    Grid<ExactPoint> corners(8);
    for (Patch& patch : patches) {
        for (ExactPoint& point : patch.ring) {
            std::optional<ExactPoint> known;
            corners.ForEachNear(point.Metres(), same,
                                [&](const ExactPoint& other) { known = known.value_or(other); });
            if (!known) corners.Add(BoundsOf(std::array{point.Metres()}), point);
            point = known.value_or(point);
        }
        RemoveSpikes(patch.ring);
    }
}

// Grass gives way to rock where it is steep, and darkens towards the woods.
Color32 ColorOfLand(const Ground::Triangle& triangle, const Relief& relief) {
    const auto& [a, b, c] = triangle.corners;
    Vector3 middle = (a + b + c) / 3, normal = Cross(b - a, c - a);
    float rise = std::max({a.y, b.y, c.y}) - std::min({a.y, b.y, c.y});
    float outside = InverseLerp(0, 60, relief.Beyond(middle.XZ()));
    // An upward share of 0.76 means a slope of about 40 degrees. Faces that rise by a metre or
    // less stay green even when steeper.
    if (rise > 1 && normal.y < 0.76f * normal.Length())
        return Lerp(Color(palette::rock), Color(palette::wood), outside * 0.75f)
            .To32(); // bare rock is pale from afar
    // The stronger of distance and height counts: 15 m outside gives 0.25, a height of 13 m gives
    // 0.5 * 0.7 = 0.35, so the result is 0.35.
    float wooded = std::max(outside, InverseLerp(1, 25, middle.y) * 0.7f);
    return Lerp(Color(palette::grass), Color(palette::wood), wooded).To32();
}

} // namespace

// Keeps a reference to the town, whose relief On and Drape read later, so the town must outlive
// the ground. Corners are shared before they are merged, and both must be done before heights are
// given out.
Ground::Ground(const Town& town) : extent(ExtentOf(town.plan)), town(town) {
    Cutter cutter(town.relief);
    cutter.Cut(extent, CoatsOf(town));
    ShareCorners(cutter.patches);
    MergeCorners(cutter.patches);
    std::map<ExactPoint, float> heights;
    // Asphalt goes first, and a height once set is kept. A corner between street and kerb
    // therefore stays at street level in both patches, and the kerb's face rises from there; the
    // other way round, the street's rim would be lifted.
    for (bool isLow : {true, false}) {
        for (const Patch& patch : cutter.patches) {
            if ((patch.cover == Cover::Asphalt) != isLow) continue;
            for (const ExactPoint& point : patch.ring) {
                if (!heights.contains(point))
                    heights[point] = town.relief.At(point.Metres()) + (isLow ? 0 : kerbHeight);
            }
        }
    }
    for (const Patch& patch : cutter.patches) {
        auto corner = [&](int i) { return Raised(patch.ring[i].Metres(), heights.at(patch.ring[i])); };
        for (auto [a, b, c] : Triangulate(patch.ring)) {
            // The second and third corners change places, as Triangle wants them clockwise. Verges
            // count as grass but not as land to build on, and paved land the other way round.
            Triangle triangle{{corner(a), corner(c), corner(b)},
                              patch.color,
                              patch.cover == Cover::Grass || patch.cover == Cover::Verge,
                              patch.cover == Cover::Asphalt,
                              patch.cover == Cover::Grass || patch.cover == Cover::PavedLand};
            if (triangle.isGrass) triangle.color = ColorOfLand(triangle, town.relief);
            byPlace.Add(BoundsOf(std::array{corner(a).XZ(), corner(b).XZ(), corner(c).XZ()}),
                        int(triangles.size()));
            triangles.push_back(triangle);
        }
    }
}

// Weighs the heights of the corners by the areas opposite them: weights 1, 1, 2 and heights 0, 0,
// 4 give 8 / 4 = 2. A triangle without area has a sum of 0 and is passed over. The small negative
// tolerance lets a point on a common edge find at least one of its triangles; if several match,
// the last one visited counts.
std::optional<float> Ground::HeightAt(const Vector2& point) const {
    std::optional<float> height;
    byPlace.ForEachNear(point, 0.001f, [&](int index) {
        const auto& [a, b, c] = triangles[index].corners;
        auto weight = [&](const Vector3& p, const Vector3& q) {
            return Turning(q.XZ() - point, p.XZ() - point);
        };
        Vector3 weights{weight(b, c), weight(c, a), weight(a, b)};
        float sum = weights.x + weights.y + weights.z;
        if (sum > 0 && std::min({weights.x, weights.y, weights.z}) >= -1e-4f * sum)
            height = Dot(weights, {a.y, b.y, c.y}) / sum;
    });
    return height;
}

Vector3 Ground::On(const Vector2& point) const {
    std::optional<float> height = HeightAt(point);
    return Raised(point, height ? *height : town.relief.At(point));
}

void Ground::ForEachUnder(const Outline& outline, const std::function<void(const Triangle&)>& visit) const {
    // The grid only knows bounding boxes, so the exact test has to follow.
    byPlace.ForEach(BoundsOf(outline), [&](int index) {
        const auto& [a, b, c] = triangles[index].corners;
        if (Overlap(outline, {a.XZ(), b.XZ(), c.XZ()})) visit(triangles[index]);
    });
}

content::Facets Ground::Drape(const Region& region) const {
    Cutter cutter(town.relief);
    // Any cover but Nothing would do here, since Paint skips that one; the colour is not used.
    cutter.Cut(extent, {{region, Cover::Paving, {}}});
    content::Facets facets;
    for (const Patch& patch : cutter.patches) {
        auto corner = [&](int i) { return On(patch.ring[i].Metres()); };
        for (auto [a, b, c] : Triangulate(patch.ring)) facets.push_back({{corner(a), corner(c), corner(b)}});
    }
    return facets;
}

} // namespace town
