/*
 * Lines the streets with houses, fences and garden plants. Each way is handled by itself: it sets
 * the house at the corner where it starts, then fills the stretches between its places with rows.
 * A row is chosen by the room it has, stretched to fit and put back onto the curve of the street.
 * Random choices are drawn from streams named after the way and the row, and in an order that does
 * not depend on which pieces found room.
 */
#include "tools/town/scenery/Scenery.h"

namespace town {

using namespace engine;

namespace {

constexpr float houseDepth = 12; // metres that a row may take from the street round the corner

// At least 6 m are kept from the street's edge: with a half width of 4 m, a pavement of 3 m gives
// 10 and one of 8 m gives 12.
float FrontOf(const Way& way) {
    return way.HalfWidth() + std::max(way.Kind().walk, 6.0f);
}

// The houses along the right-hand side of one way. Where they would stand depends on nothing but that way and
// its places; one that finds no room is left out.
class Frontage {
public:
    // The quarter is looked up at the house fronts halfway along the way, so the two sides of a
    // street can differ. It must be set before front, which adds its setback.
    Frontage(Scenery& scenery, const Way& way)
        : scenery(scenery), way(way),
          quarter(scenery.town.plan.QuarterAt(way.line.At(way.line.Length() / 2, FrontOf(way)).at)),
          front(FrontOf(way) + quarter.setback) {}

    void Build() {
        constexpr float fastest = 50; // km/h past front doors
        if (quarter.houses.empty() || way.limit > fastest) return;
        float from = 0, to = way.line.Length();
        // The arm on the right as the way leaves the junction. Its corner belongs to this way.
        if (const Way* before = way.from->arriving[(way.fromSide + 3) % 4]) from = SetCorner(*before);
        // The corner at the far end is set by the way that leaves there to the right, so the row
        // stops short of it. With a front of 10 m and a setback of 3 m that takes 25.5 m.
        if (const Way* next = way.to->arriving[(way.toSide + 1) % 4])
            to -= FrontOf(*next) + quarter.setback + houseDepth + 0.5f;
        int row = 0;
        // The stretches come sorted by their start. They may overlap, which is why from never goes
        // back; a row left without length gets no houses but still uses up its number.
        for (auto [start, end] : TakenByPlaces()) {
            BuildRow(from, std::min(start, to), row++);
            from = std::max(from, end);
        }
        BuildRow(from, to, row);
    }

private:
    // Answers where the row can begin.
    float SetCorner(const Way& before) {
        constexpr float clear = 0.2f; // of the pavement, which is rounded there
        float start = FrontOf(before) + quarter.setback;
        if (quarter.corners.empty() || before.Kind().walk == 0) return start + 2;
        Random chance = scenery.ChanceFor(way.Name() + " corner");
        Piece house = scenery.Choose(quarter.corners, quarter, chance);
        const Rect& bounds = house.item->bounds;
        house.pose = way.line.At(start - bounds.x + clear, front + bounds.Max().y + clear).Turned(-90);
        // The row begins at the same place whether or not the house found room. A start of 13 m
        // and a width of 10 m give 23.22.
        scenery.Try(house, Scenery::Footing::Land);
        return start + bounds.width + clear + 0.02f;
    }

    std::multimap<float, float> TakenByPlaces() {
        std::multimap<float, float> taken;
        for (const Site& site : scenery.town.sites) {
            if (site.door.way != &way) continue;
            // Left and right are in the place's axes, whose x runs against the way, so they change
            // ends: a door at 50 with -4 and 10 takes 39.9 to 54.1.
            auto take = [&](float left, float right) {
                taken.emplace(site.door.along - right - 0.1f, site.door.along - left + 0.1f);
            };
            if (site.HasYard()) {
                take(-site.plan->yard.x / 2 - 2, site.plan->yard.x / 2 + 2);
            } else if (!site.plan->building.empty()) {
                const Rect& bounds = scenery.catalogue.Get(site.plan->building, site.plan->origin).bounds;
                // The building's x runs against that of the place: bounds from -4 to 6 and a gap
                // of 2 m take -7 to 5.
                take(-bounds.Max().x - quarter.gap / 2, -bounds.x + quarter.gap / 2);
            }
            for (const Plan::Paving& paving : site.plan->furnishing.pavings) {
                Rect bounds = BoundsOf(paving.outline);
                // Paving that begins deeper than a house lies behind the row and does not
                // interrupt it.
                if (bounds.y < houseDepth) take(bounds.x, bounds.Max().x);
            }
        }
        return taken;
    }

    // Places along the way (y) by the metres of room for houses up to them (x). Inside a bend there is less
    // of it.
    std::vector<Vector2> RoomBetween(float from, float to) const {
        std::vector<Vector2> marks{{0, from}};
        for (float along = from; along < to; along += 1) {
            float next = std::min(along + 1, to);
            auto length = [&](float right) {
                return Distance(way.line.At(along, right).at, way.line.At(next, right).at);
            };
            // Measured at the front and the back of the houses, and the shorter counts. Inside a
            // bend of 50 m radius with the front at 13 m, a metre of street leaves about 0.74 m in
            // front and 0.5 m behind, so 0.475 m are gained.
            float gained = std::min(length(front), length(front + houseDepth));
            marks.push_back({marks.back().x + gained * (way.line.RadiusAt(along) > 0 ? 0.95f : 1), next});
        }
        return marks;
    }

    std::vector<Piece> ChooseRow(float room, Random& chance) {
        std::vector<Piece> row;
        while (true) {
            Piece house = scenery.Choose(quarter.houses, quarter, chance);
            // Up to three new draws to avoid the model or the colour of the house before. If both
            // are still the same, the colour is switched below.
            for (int i = 0;
                 i < 3 && !row.empty() && (house.item == row.back().item || house.tint == row.back().tint);
                 i++)
                house = scenery.Choose(quarter.houses, quarter, chance);
            bool isTwin = !row.empty() && house.item == row.back().item && house.tint == row.back().tint;
            // The comparison serves as an index: the first colour gives way to the second, any
            // other to the first.
            if (isTwin && quarter.colours.size() > 1)
                house.tint = quarter.colours[house.tint == quarter.colours[0]];
            // A house is taken even if it must be squeezed somewhat. With lots of 10 m, 27 m of
            // room take a third house since 7 is not below 6, and all shrink to 0.9; 25 m take
            // two. The first needs 8.5 m.
            if (room < LotOf(house) * (row.empty() ? 0.85f : 0.6f)) return row;
            room -= LotOf(house);
            row.push_back(house);
        }
    }

    // The minimum of 1 m makes the room shrink with every house, so that ChooseRow comes to an
    // end.
    float LotOf(const Piece& house) const { return std::max(house.item->bounds.width, 1.0f) + quarter.gap; }

    // The lots are stretched to fill the row, and in a closed row the houses with them.
    void BuildRow(float from, float to, int number) {
        std::vector<Vector2> marks = RoomBetween(from, to);
        float room = marks.back().x, wanted = 0, used = 0;
        Random chance = scenery.ChanceFor(way.Name() + " row " + std::to_string(number));
        std::vector<Piece> row = ChooseRow(room, chance);
        for (const Piece& house : row) wanted += LotOf(house);
        for (Piece& house : row) {
            // The limit of 1.3 can leave the end of a row empty: one lot of 10 m in 15 m of room
            // grows to 13. An empty row never gets here, so wanted is not 0.
            float stretch = std::min(room / wanted, 1.3f), lot = LotOf(house) * stretch,
                  middle = used + lot / 2;
            // The middle of a lot is above 0 and below the whole room, so there is a mark on
            // either side of it. Between them the room is turned back into metres along the way.
            auto after = std::ranges::lower_bound(marks, middle, {}, &Vector2::x), before = after - 1;
            float along = Lerp(before->y, after->y, InverseLerp(before->x, after->x, middle));
            used += lot;
            // In a closed row the house fills its lot but for a sliver. Otherwise it keeps its
            // width and the gaps take up the stretch.
            if (quarter.gap == 0) house.scale.x = stretch * 0.998f;
            bool isBent = way.line.RadiusAt(along - lot / 2) + way.line.RadiusAt(along + lot / 2) > 0;
            // In a bend the lot stands 1 m further back, as its straight front cannot follow the
            // curve.
            Pose edge = way.line.At(along, FrontOf(way) + (isBent ? 1 : 0.02f)).Turned(-90);
            const Rect& bounds = house.item->bounds;
            // The bounds are those of the unscaled house, so its centre is scaled to bring it to
            // the middle of the lot.
            house.pose = edge.Moved(-bounds.Centre().x * house.scale.x, -quarter.setback - bounds.Max().y);
            // Drawn before the house is tried, so a house that finds no room does not change the
            // choices for those after it.
            Random own(chance.Next());
            if (scenery.Try(house, Scenery::Footing::Land)) PlantGarden(edge, lot, own);
        }
    }

    // The pose lies in the middle of the lot's front and looks at the street.
    void PlantGarden(const Pose& edge, float lot, Random& chance) {
        if (!quarter.fences.empty()) {
            Piece fence = scenery.Choose(quarter.fences, quarter, chance);
            fence.pose = edge.Moved(0, -0.1f - fence.item->bounds.Max().y);
            // Stretched to 97 % of the lot: a fence of 4 m on a lot of 10 m is scaled by 2.425 to
            // 9.7 m.
            fence.scale.x = lot / fence.item->bounds.width * 0.97f;
            scenery.Try(fence, Scenery::Footing::Land);
        }
        float side = lot / 2 - 2.2f;
        // Two plants near the front corners and one behind the house: on a lot of 10 m they stand
        // 2.8 m from its middle, and with a setback of 3 m the last is 17 m back.
        for (Vector2 at : {Vector2{-side, -3}, {side, -3}, {side, -quarter.setback - houseDepth - 2}}) {
            if (quarter.gardens.empty()) return;
            Piece plant = scenery.Choose(quarter.gardens, quarter, chance);
            plant.pose = edge.Moved(at.x, at.y)
                             .Turned(plant.kind == Piece::Kind::Tree ? chance.Range(0.0f, 360.0f) : 0);
            scenery.Try(plant, Scenery::Footing::Land);
        }
    }

    Scenery& scenery;
    const Way& way;
    const Plan::Quarter& quarter;
    float front; // from the street's middle to the houses
};

} // namespace

// Where houses of two ways want the same ground, the way that comes first in the list tries first.
void AddHouses(Scenery& scenery) {
    for (const Way& way : scenery.town.streets.ways) Frontage(scenery, way).Build();
}

} // namespace town
