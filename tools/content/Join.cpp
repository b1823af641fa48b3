#include "tools/content/Join.h"

#include "tools/content/Shapes.h"

#include <algorithm>

namespace content {
namespace {

void AddJoiningFace(Facets& facets, const std::vector<Vector3>& points, const Finish& finish) {
    std::vector<Vector3> distinct;
    for (const Vector3& point : points) {
        if (distinct.empty() || Distance(distinct.back(), point) > 1e-5f) distinct.push_back(point);
    }
    while (distinct.size() > 1 && Distance(distinct.back(), distinct.front()) <= 1e-5f) distinct.pop_back();
    if (distinct.size() >= 3) facets.push_back({std::move(distinct), finish});
}

} // namespace

Facets Join::Make() const {
    int placeCount = static_cast<int>(places.size());
    int railCount = static_cast<int>(rails.size());
    int stripCount = closed ? railCount : railCount - 1;

    auto regionOf = [&](int place, int strip) -> const JoinRegion* {
        if (place < 0 || place >= placeCount - 1 || strip < 0 || strip >= stripCount) return nullptr;
        float middle = (places[place] + places[place + 1]) / 2;
        for (auto region = regions.rbegin(); region != regions.rend(); ++region) {
            if (strip >= region->firstStrip && strip <= region->lastStrip && middle > region->from &&
                middle < region->to) {
                return &*region;
            }
        }
        return nullptr;
    };
    auto cornersOf = [&](int place, int strip) {
        int next = (strip + 1) % railCount;
        return std::array<Vector3, 4>{rails[strip][place], rails[next][place], rails[next][place + 1],
                                      rails[strip][place + 1]};
    };

    // Panes sink along one direction, so that neighbouring cells of a region stay joined.
    std::vector<Vector3> directions(regions.size());
    Facets whole;
    for (int place = 0; place < placeCount - 1; place++) {
        for (int strip = 0; strip < stripCount; strip++) {
            auto corners = cornersOf(place, strip);
            AddJoiningFace(whole, {corners.begin(), corners.end()}, {});
        }
    }
    auto endOf = [&](int place) {
        std::vector<Vector3> ring;
        for (const auto& rail : rails) ring.push_back(rail[place]);
        if (place == 0) std::reverse(ring.begin(), ring.end());
        return ring;
    };
    for (int place : {0, placeCount - 1}) AddJoiningFace(whole, endOf(place), {});
    float turn = Volume(whole) < 0 ? -1.0f : 1.0f;
    for (int place = 0; place < placeCount - 1; place++) {
        for (int strip = 0; strip < stripCount; strip++) {
            const JoinRegion* region = regionOf(place, strip);
            if (!region || !region->isPane) continue;
            auto c = cornersOf(place, strip);
            directions[region - regions.data()] += Cross(c[2] - c[0], c[3] - c[1]) * turn;
        }
    }

    Facets facets;
    for (int place = 0; place < placeCount - 1; place++) {
        for (int strip = 0; strip < stripCount; strip++) {
            auto corners = cornersOf(place, strip);
            const JoinRegion* region = regionOf(place, strip);
            if (!region) {
                AddJoiningFace(facets, {corners.begin(), corners.end()}, finishes[strip]);
                continue;
            }
            if (region->remove) continue;
            if (!region->isPane) {
                AddJoiningFace(facets, {corners.begin(), corners.end()}, region->finish);
                continue;
            }
            // Edge i leads from corner i to the next. Edges inside the region and on the mirror plane have no
            // border.
            auto isOnMirror = [&](int edge) {
                return isHalf && std::abs(corners[edge].x) < 1e-4f &&
                       std::abs(corners[(edge + 1) % 4].x) < 1e-4f;
            };
            int stripBefore = closed ? (strip + stripCount - 1) % stripCount : strip - 1;
            int stripAfter = closed ? (strip + 1) % stripCount : strip + 1;
            const JoinRegion* neighbours[4] = {regionOf(place - 1, strip), regionOf(place, stripAfter),
                                               regionOf(place + 1, strip), regionOf(place, stripBefore)};
            bool hasBorder[4];
            for (int edge = 0; edge < 4; edge++) {
                hasBorder[edge] = neighbours[edge] != region && !isOnMirror(edge);
            }
            Vector3 sink = directions[region - regions.data()];
            if (isHalf) {
                // The other half sinks the same way.
                bool reachesMirror = false;
                for (int s = region->firstStrip; s <= region->lastStrip + 1 && s < railCount; s++) {
                    reachesMirror |= std::abs(rails[s][place].x) < 1e-4f;
                }
                if (reachesMirror) sink.x = 0;
            }
            sink = sink.Normalized() * -region->depth;

            std::array<Vector3, 4> inner;
            for (int i = 0; i < 4; i++) {
                int before = (i + 3) % 4;
                Vector3 along = (corners[(i + 1) % 4] - corners[i]).Normalized();
                Vector3 back = (corners[before] - corners[i]).Normalized();
                inner[i] = corners[i];
                if (hasBorder[i]) inner[i] += back * region->border;
                if (hasBorder[before]) inner[i] += along * region->border;
            }
            for (int i = 0; i < 4; i++) {
                if (!hasBorder[i]) continue;
                int next = (i + 1) % 4;
                if (region->border > 0) {
                    AddJoiningFace(facets, {corners[i], corners[next], inner[next], inner[i]},
                                   region->frame.value_or(finishes[strip]));
                }
                if (region->depth != 0) {
                    AddJoiningFace(facets, {inner[i], inner[next], inner[next] + sink, inner[i] + sink},
                                   region->reveal);
                }
            }
            AddJoiningFace(facets, {inner[0] + sink, inner[1] + sink, inner[2] + sink, inner[3] + sink},
                           region->finish);
        }
    }
    if (firstEnd) AddJoiningFace(facets, endOf(0), endFinish);
    if (lastEnd) AddJoiningFace(facets, endOf(placeCount - 1), endFinish);
    if (turn < 0) FlipAll(facets);
    return facets;
}

} // namespace content
