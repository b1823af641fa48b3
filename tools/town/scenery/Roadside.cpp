/*
 * Lines each way with lamps, trees, props, rails and markers, then lights the yards. Everything is
 * offered to Scenery::Try, so a refusal leaves a gap or leads to the next place on a short list. A
 * setter works on one way between two marks just inside its stop lines, and all its draws come
 * from one chance, so the order of its calls decides what stands where. Lamps and trees come first
 * and hold their ground against the rails and markers.
 */
#include "tools/town/scenery/Scenery.h"

namespace town {

using namespace engine;

namespace {

// What stands along the right-hand side of one way.
class RoadsideSetter {
public:
    RoadsideSetter(Scenery& scenery, const Way& way)
        : scenery(scenery), way(way), chance(scenery.ChanceFor(way.Name() + " roadside")),
          first(way.begin + stopLine + 3), last(way.end - stopLine - 3) {}

    // The two sides take turns, and each begins with a lamp at its junction. Trees and props stand between.
    void SetLampsAndTrees() {
        // Here lamps is the distance wanted between two of them. Zero also ends the trees and
        // props, and keeps the division below from it.
        if (way.Kind().lamps == 0) return;
        int count = std::max(int(std::lround((last - first) / way.Kind().lamps)), 1);
        // The half step left over at the end makes the sides alternate. With 105 metres and a lamp
        // wanted every 30, count is 4 and step is 30: the lamps stand at 0, 30, 60 and 90, and
        // those of an equal way running back at 105, 75, 45 and 15.
        float step = (last - first) / (float(count) - 0.5f);
        for (int i = 0; i < count; i++) SetLamp(first + step * float(i));
        for (int i = 0; i + 1 < count && way.Kind().walk > 0; i++) {
            float along = first + step * float(i);
            SetTree(along + step * 0.33f);
            SetTree(along + step * 0.72f);
            SetProp(along + step * 0.52f);
        }
        if (way.Kind().walk > 0) SetProp(last - 3);
    }

    // Where the land falls away beside the road.
    void SetGuardRails() {
        constexpr float length = 8, fromKerb = 2.2f;
        for (float along = first; along < last; along += length) {
            Pose a = way.line.At(along, way.HalfWidth() + fromKerb),
                 b = way.line.At(along + length, way.HalfWidth() + fromKerb);
            // The land 20 metres out is compared with the road: at a road height of 10, land at
            // 9.5 needs no rail and land at 8.8 gets one.
            if (scenery.town.relief.At(way.line.At(along + length / 2, way.HalfWidth() + 20).at) >
                a.height - 1)
                continue;
            Piece rail = Named("GuardRail");
            rail.pose = Pose{(a.at + b.at) / 2, (b.at - a.at).Normalized()}.Turned(-90);
            // The rail spans the straight line between its ends, which is longer than 8 metres on
            // the outside of a bend: 8.4 metres give a scale of 1.04. The last hundredth keeps its
            // feet off those of the rail before, which are claimed by then.
            rail.scale.x = Distance(a.at, b.at) / length * 0.99f;
            rail.slope = (b.height - a.height) / Distance(a.at, b.at);
            rail.isTilted = true;
            scenery.Try(rail, Scenery::Footing::OffAsphalt);
        }
    }

    // On the outside of bends.
    void SetBendMarkers() {
        // Tight bends get markers closer together: a radius of 100 gives 20 metres, and one of 40
        // would give 8 but is held at 12. A straight stretch is stepped over in the same way.
        for (float along = first; along < last;
             along += std::clamp(way.line.RadiusAt(along) / 5, 12.0f, 30.0f)) {
            if (Turning(way.line.At(along).ahead, way.line.At(along + 2).ahead) < 0.005f) continue;
            Piece marker = Named("BendMarker");
            marker.pose = way.line.At(along, way.HalfWidth() + 3.2f);
            scenery.Try(marker, Scenery::Footing::OffAsphalt);
        }
    }

    // Over the street from side to side.
    void SetAcross() {
        constexpr float every = 35;
        // The test for an empty list belongs here, since Choose picks an entry without asking
        // whether there is one.
        for (float along = first + 12; along < last && !way.quarter->across.empty(); along += every) {
            Piece piece = scenery.Choose(way.quarter->across, *way.quarter, chance);
            piece.pose = way.line.At(along);
            // Only the feet have to be off the asphalt, so a piece that spans the street passes if
            // its bodies leave the lanes free.
            scenery.Try(piece, Scenery::Footing::OffAsphalt);
        }
    }

private:
    Piece Named(const std::string& name) {
        const Item& item = scenery.catalogue.Get(name, way.street->origin);
        return {&item, item.kind};
    }

    // The piece is a copy, so a caller can offer the same one again elsewhere after a refusal.
    bool TryBeside(Piece piece, float along, float fromKerb, float turn = -90) {
        piece.pose = way.line.At(along, way.HalfWidth() + fromKerb).Turned(turn);
        return scenery.Try(piece, Scenery::Footing::OffAsphalt);
    }

    // Failing the kerb, behind a lay-by or beside a driveway.
    void SetLamp(float along) {
        Piece lamp = Named("StreetLamp");
        // The slope is only noted; isTilted stays false, so the lamp itself stands upright.
        lamp.slope = way.line.SlopeAt(along);
        float fromKerb = way.Kind().walk > 0 ? 0.8f : 1.7f;
        // Each shift is metres along the way and metres further from the kerb. The first that fits
        // wins, and if none does the lamp is left out.
        for (Vector2 shift : {Vector2{0, 0}, {2, 0}, {0, 2.33f}, {7, 0}, {-7, 0}}) {
            if (TryBeside(lamp, along + shift.x, fromKerb + shift.y)) return;
        }
    }

    void SetTree(float along) {
        constexpr float viewOfSigns = 12; // metres that stay free before the end
        bool isOnBridge = scenery.town.areas.water.Contains(way.line.At(along).at);
        if (way.Kind().trees.empty() || along > last - viewOfSigns || isOnBridge) return;
        Piece tree = Named(way.Kind().trees);
        tree.scale *= chance.Range(1.0f, 1.2f);
        // Drawn once, so that all three distances try the same tree; the chain below stops at the
        // first that fits.
        float turn = chance.Range(0.0f, 360.0f);
        TryBeside(tree, along, 1.3f, turn) || TryBeside(tree, along, 1.9f, turn) ||
            TryBeside(tree, along, 2.5f, turn);
    }

    void SetProp(float along) {
        // The quarter is looked up at the edge of the road, because it may differ from the one the
        // way itself belongs to.
        const Plan::Quarter& quarter = scenery.town.plan.QuarterAt(way.line.At(along, way.HalfWidth()).at);
        float fromKerb = way.Kind().trees.empty() ? 1 : 1.3f; // in line with the trees or lamps
        if (!quarter.props.empty())
            TryBeside(scenery.Choose(quarter.props, quarter, chance), along, fromKerb);
    }

    Scenery& scenery;
    const Way& way;
    Random chance;
    float first, last;
};

// Lamps look into a yard from both its sides.
void LightYard(Scenery& scenery, const Site& site) {
    Piece lamp{&scenery.catalogue.Get("StreetLamp", site.plan->origin)};
    Vector2 half = site.plan->yard / 2;
    int steps = int(half.y / 10);
    for (float side : {-1, 1}) {
        for (int i = 0; i <= steps; i++) {
            lamp.pose =
                site.frame.Moved(side * (half.x + 1), Lerp(4 - half.y, half.y - 4, float(i) / float(steps)))
                    .Turned(-90 * side);
            scenery.Try(lamp, Scenery::Footing::OffAsphalt);
        }
    }
    // The rows along the front and back keep away from the corners: a yard 60 metres wide has
    // lamps at -16, 2 and 20.
    for (float across = 14 - half.x; across < half.x - 8; across += 18) {
        lamp.pose = site.frame.Moved(across, -half.y - 1);
        scenery.Try(lamp, Scenery::Footing::OffAsphalt);
        lamp.pose = site.frame.Moved(across, half.y + 1).Turned(180);
        scenery.Try(lamp, Scenery::Footing::Land);
    }
}

} // namespace

void AddRoadside(Scenery& scenery) {
    for (const Way& way : scenery.town.streets.ways) {
        RoadsideSetter setter(scenery, way);
        setter.SetLampsAndTrees();
        // Ways without a pavement get rails and markers; things hang across only where there is a
        // pavement, a single lane and no back way.
        if (way.Kind().walk == 0) {
            setter.SetGuardRails();
            setter.SetBendMarkers();
        } else if (!way.isBack && way.Kind().lanes == 1) {
            setter.SetAcross();
        }
    }
    // Yards come after all the ways, so a lamp at the kerb keeps its place and one of a yard gives
    // way.
    for (const Site& site : scenery.town.sites) {
        if (site.HasYard()) LightYard(scenery, site);
    }
}

} // namespace town
