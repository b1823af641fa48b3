/*
 * Turns a Join into faces. Two neighbouring rails and two neighbouring places enclose a cell,
 * which becomes a plain quad, a recessed pane or nothing, as the last region that covers it says.
 * Join::Make hands the join to a Skin, whose Lay first measures the body without regions to learn
 * whether it is inside out, then finds the direction in which panes sink, and then lays cells and
 * ends. Faces keep the winding of the rails until one flip at the end.
 */
#include "tools/content/Join.h"

#include "tools/content/Shapes.h"

#include <algorithm>

namespace content {
namespace {

constexpr float touching = 1e-4f; // metres from the mirror plane

// Equal corners next to each other become one.
void AddJoiningFace(Facets& facets, const std::vector<Vector3>& points, const Finish& finish) {
    // Where two rails meet in a point, a quad with the corners a, a, b, c is stored as the
    // triangle a, b, c. The ring closes, so the last corner is compared with the first as well. A
    // cell that shrinks to a line or a point adds no face.
    std::vector<Vector3> distinct;
    for (const Vector3& point : points) {
        if (distinct.empty() || Distance(distinct.back(), point) > 1e-5f) distinct.push_back(point);
    }
    while (distinct.size() > 1 && Distance(distinct.back(), distinct.front()) <= 1e-5f) distinct.pop_back();
    if (distinct.size() >= 3) facets.push_back({std::move(distinct), finish});
}

// Edge i leads from corner i to the next one.
using Corners = std::array<Vector3, 4>;
using Edges = std::array<bool, 4>;

void AddQuad(Facets& facets, const Corners& corners, const Finish& finish) {
    AddJoiningFace(facets, {corners.begin(), corners.end()}, finish);
}

// The corners moved inwards from each edge that has a border.
Corners Inset(const Corners& corners, const Edges& hasBorder, float border) {
    // A border on edge i pushes its two ends along the sides that meet it. In a unit square with a
    // border of 0.1 on edge 0 alone, (0,0) moves to (0,0.1) and (1,0) to (1,0.1). An edge without
    // a border keeps its corners on its own line, so the pane in the next cell still meets it.
    Corners inner = corners;
    for (int i = 0; i < 4; i++) {
        int before = (i + 3) % 4;
        Vector3 along = (corners[(i + 1) % 4] - corners[i]).Normalized();
        Vector3 back = (corners[before] - corners[i]).Normalized();
        if (hasBorder[i]) inner[i] += back * border;
        if (hasBorder[before]) inner[i] += along * border;
    }
    return inner;
}

// Lays the skin of one join, cell by cell. A cell lies between two neighbouring places and two neighbouring
// rails.
class Skin {
public:
    // Four rails give three strips, or four when closed. The join is kept by reference and must
    // outlive the skin.
    explicit Skin(const Join& join)
        : join(join), placeCount(static_cast<int>(join.places.size())),
          railCount(static_cast<int>(join.rails.size())),
          stripCount(join.closed ? railCount : railCount - 1) {}

    Facets Lay() {
        // A volume needs a closed body, so it is taken before regions cut into it. The sign is
        // needed for the sink directions, which have to be known before the first pane is laid.
        bool isInsideOut = Volume(Whole()) < 0;
        FindSinkDirections(isInsideOut ? -1.0f : 1.0f);
        ForEachCell([&](int place, int strip) { AddCell(place, strip); });
        if (join.firstEnd) AddJoiningFace(facets, EndAt(0), join.endFinish);
        if (join.lastEnd) AddJoiningFace(facets, EndAt(placeCount - 1), join.endFinish);
        if (isInsideOut) FlipAll(facets);
        return std::move(facets);
    }

private:
    template <class Action>
    void ForEachCell(Action&& action) const {
        for (int place = 0; place < placeCount - 1; place++) {
            for (int strip = 0; strip < stripCount; strip++) action(place, strip);
        }
    }

    Corners CornersOf(int place, int strip) const {
        const auto& rail = join.rails[strip];
        const auto& next = join.rails[(strip + 1) % railCount];
        // Edge 0 lies at this place, edge 1 on the next rail, edge 2 at the next place and edge 3
        // on this rail. BordersOf lists its neighbours in the same order.
        return {rail[place], next[place], next[place + 1], rail[place + 1]};
    }

    std::vector<Vector3> EndAt(int place) const {
        std::vector<Vector3> ring;
        for (const auto& rail : join.rails) ring.push_back(rail[place]);
        // The first edge of a cell runs from rail to rail at place 0, so the end there must run
        // the other way for the shared edges to cancel. At the last place the cells already run
        // backwards.
        if (place == 0) std::reverse(ring.begin(), ring.end());
        return ring;
    }

    // The closed body without any regions.
    Facets Whole() const {
        Facets whole;
        ForEachCell([&](int place, int strip) { AddQuad(whole, CornersOf(place, strip), {}); });
        for (int place : {0, placeCount - 1}) AddJoiningFace(whole, EndAt(place), {});
        return whole;
    }

    // Null for a cell that looks like its strip, or lies outside.
    const JoinRegion* RegionOf(int place, int strip) const {
        if (place < 0 || place >= placeCount - 1 || strip < 0 || strip >= stripCount) return nullptr;
        // A region takes whole cells by their middle and does not split them. With places 0, 1 and
        // 2, a region from 0.9 to 2 misses the cell with middle 0.5 and takes the one with 1.5.
        float middle = (join.places[place] + join.places[place + 1]) / 2;
        for (auto region = join.regions.rbegin(); region != join.regions.rend(); ++region) {
            if (strip >= region->firstStrip && strip <= region->lastStrip && middle > region->from &&
                middle < region->to) {
                return &*region;
            }
        }
        return nullptr;
    }

    // A pane sinks along one direction, so that its neighbouring cells stay joined.
    void FindSinkDirections(float outwards) {
        sinkDirections.resize(join.regions.size());
        ForEachCell([&](int place, int strip) {
            const JoinRegion* region = RegionOf(place, strip);
            if (!region || !region->isPane) return;
            Corners c = CornersOf(place, strip);
            // The cross product of the diagonals is as long as twice the area of a flat cell, so
            // large cells count for more in the sum. The pointer from RegionOf leads into
            // join.regions, which gives the index.
            sinkDirections[region - join.regions.data()] += Cross(c[2] - c[0], c[3] - c[1]) * outwards;
        });
    }

    void AddCell(int place, int strip) {
        const JoinRegion* region = RegionOf(place, strip);
        // A cell under a cut matches no branch and adds nothing, even if the region is also a
        // pane.
        if (!region) {
            AddQuad(facets, CornersOf(place, strip), join.finishes[strip]);
        } else if (region->isPane && !region->remove) {
            AddPane(place, strip, *region);
        } else if (!region->remove) {
            AddQuad(facets, CornersOf(place, strip), region->finish);
        }
    }

    void AddPane(int place, int strip, const JoinRegion& region) {
        Corners outer = CornersOf(place, strip);
        Edges hasBorder = BordersOf(place, strip, region);
        Corners inner = Inset(outer, hasBorder, region.border);
        Corners sunk = inner;
        Vector3 sink = SinkOf(place, region);
        for (Vector3& corner : sunk) corner += sink;

        // A bordered edge gets up to two quads: the frame from the outer to the inner corners and
        // the wall from there down to the sunk ones. Without border or depth the matching quad
        // would have no width and is left out.
        for (int i = 0; i < 4; i++) {
            if (!hasBorder[i]) continue;
            int next = (i + 1) % 4;
            if (region.border > 0) {
                AddQuad(facets, {outer[i], outer[next], inner[next], inner[i]},
                        region.frame.value_or(join.finishes[strip]));
            }
            if (region.depth != 0) {
                AddQuad(facets, {inner[i], inner[next], sunk[next], sunk[i]}, region.reveal);
            }
        }
        AddQuad(facets, sunk, region.finish);
    }

    // Edges inside the region and on the mirror plane have no border.
    Edges BordersOf(int place, int strip, const JoinRegion& region) const {
        // In a closed join of four strips, strip 0 has strip 3 before it. In an open one the
        // number becomes -1, for which RegionOf gives null, so the pane gets a border at the rim
        // of the skin.
        int stripBefore = join.closed ? (strip + stripCount - 1) % stripCount : strip - 1;
        int stripAfter = join.closed ? (strip + 1) % stripCount : strip + 1;
        std::array neighbours = {RegionOf(place - 1, strip), RegionOf(place, stripAfter),
                                 RegionOf(place + 1, strip), RegionOf(place, stripBefore)};
        Corners corners = CornersOf(place, strip);
        Edges hasBorder;
        for (int edge = 0; edge < 4; edge++) {
            bool isOnMirror = IsOnMirror(corners[edge]) && IsOnMirror(corners[(edge + 1) % 4]);
            // Regions are compared by address, so two panes side by side from different regions
            // both get a border.
            hasBorder[edge] = neighbours[edge] != &region && !isOnMirror;
        }
        return hasBorder;
    }

    bool IsOnMirror(const Vector3& point) const { return join.isHalf && std::abs(point.x) < touching; }

    Vector3 SinkOf(int place, const JoinRegion& region) const {
        Vector3 direction = sinkDirections[&region - join.regions.data()];
        // A strip also touches the rail after it, hence one rail more than there are strips.
        int lastRail = std::min(region.lastStrip + 1, railCount - 1);
        for (int rail = region.firstStrip; rail <= lastRail; rail++) {
            if (IsOnMirror(join.rails[rail][place])) direction.x = 0; // the other half sinks the same way
        }
        // Normalized after x is cleared, so that the pane still sinks by the full depth. A
        // negative depth raises it.
        return direction.Normalized() * -region.depth;
    }

    const Join& join;
    int placeCount;
    int railCount;
    int stripCount;
    // Has the same order as join.regions, and stays zero for a region that is no pane.
    std::vector<Vector3> sinkDirections; // of each region
    Facets facets;
};

} // namespace

Facets Join::Make() const {
    return Skin(*this).Lay();
}

} // namespace content
