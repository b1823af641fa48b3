/*
 * Does exact arithmetic on areas of the town, as rings of whole millimetres that Clipper unites,
 * cuts and offsets. Adding just collects rings, which may overlap; outer rings run anticlockwise
 * and holes clockwise, and the winding number tells what is inside. Pieces cuts an area until no
 * ring needs a hole, which is the form that Triangulate can take, as it knows a single ring and
 * clips its corners one by one.
 */
#include "tools/town/geometry/Region.h"

#include <numeric>
#include <polyclipping/clipper.hpp>

namespace town {
namespace {

namespace Clipper = ClipperLib;

Clipper::Paths PathsOf(const std::vector<Ring>& rings) {
    Clipper::Paths paths;
    for (const Ring& ring : rings) {
        Clipper::Path& path = paths.emplace_back();
        for (const ExactPoint& point : ring) path.emplace_back(point.x, point.y);
    }
    return paths;
}

std::vector<Ring> RingsOf(const Clipper::Paths& paths) {
    std::vector<Ring> rings;
    for (const Clipper::Path& path : paths) {
        // Fewer than three points hold no area, and Contains relies on rings that aren't empty.
        if (path.size() < 3) continue;
        Ring& ring = rings.emplace_back();
        for (const Clipper::IntPoint& point : path) ring.push_back({point.X, point.Y});
    }
    return rings;
}

// Twice the area, above 0 when the corners run anticlockwise.
std::int64_t AreaOf(const ExactPoint& a, const ExactPoint& b, const ExactPoint& c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

std::int64_t AreaOf(const Ring& ring) {
    std::int64_t sum = 0;
    // A fan of signed triangles from the first corner. Where the ring has dents, the parts outside
    // it cancel out. Fewer than three corners give 0.
    for (size_t i = 2; i < ring.size(); i++) sum += AreaOf(ring[0], ring[i - 1], ring[i]);
    return sum;
}

Outline MetresOf(const Ring& ring) {
    Outline outline;
    for (const ExactPoint& point : ring) outline.push_back(point.Metres());
    return outline;
}

// The corner whose triangle can be cut off with the shortest new edge, or -1.
int BestEar(const Ring& ring, const std::vector<int>& rest) {
    int count = int(rest.size()), best = -1;
    std::int64_t shortest = 0;
    for (int i = 0; i < count; i++) {
        const ExactPoint &a = ring[rest[(i + count - 1) % count]], &b = ring[rest[i]];
        const ExactPoint& c = ring[rest[(i + 1) % count]];
        std::int64_t length = (a.x - c.x) * (a.x - c.x) + (a.y - c.y) * (a.y - c.y);
        // Dents and straight corners are no ears. The squared length is compared before the search
        // for corners in the way, which is the costly part.
        if (AreaOf(a, b, c) <= 0 || (best >= 0 && length >= shortest)) continue;
        bool isFree = std::ranges::none_of(rest, [&](int other) {
            const ExactPoint& p = ring[other];
            // Corners on the triangle's border block it too. Those at the same place as a, b or c
            // don't, as a ring may touch itself there.
            return p != a && p != b && p != c && AreaOf(a, b, p) >= 0 && AreaOf(b, c, p) >= 0 &&
                   AreaOf(c, a, p) >= 0;
        });
        if (!isFree) continue;
        best = i;
        shortest = length;
    }
    return best;
}

// The corner that matters least, for a ring that rounding has tangled.
int FlattestCorner(const Ring& ring, const std::vector<int>& rest) {
    int count = int(rest.size()), flattest = 0;
    auto area = [&](int i) {
        return std::abs(
            AreaOf(ring[rest[(i + count - 1) % count]], ring[rest[i]], ring[rest[(i + 1) % count]]));
    };
    for (int i = 1; i < count; i++) {
        if (area(i) < area(flattest)) flattest = i;
    }
    return flattest;
}

} // namespace

ExactPoint ExactPoint::Of(const Vector2& metres) {
    // Widened to double first, so that the product isn't rounded to a float: 12.3456 metres become
    // 12346.
    return {std::llround(double(metres.x) * 1000), std::llround(double(metres.y) * 1000)};
}

void Region::Add(const Outline& outline) {
    Ring ring;
    for (const Vector2& point : outline) ring.push_back(ExactPoint::Of(point));
    std::int64_t area = AreaOf(ring);
    // Rings of one direction add up where they overlap. If one ran the other way, the winding
    // there would be 0 and the overlap would turn into a hole.
    if (area < 0) std::ranges::reverse(ring);
    if (area != 0) rings.push_back(std::move(ring));
}

void Region::Add(const Region& other) {
    rings.insert(rings.end(), other.rings.begin(), other.rings.end());
}

Region Region::operator+(const Region& other) const {
    return Combined(other, Clipper::ctUnion);
}

Region Region::operator-(const Region& other) const {
    return Combined(other, Clipper::ctDifference);
}

Region Region::operator&(const Region& other) const {
    return Combined(other, Clipper::ctIntersection);
}

Region Region::Combined(const Region& other, int operation) const {
    // Nothing can be cut from or shared with an empty region, while a union still has the other
    // one to return.
    if (IsEmpty() && operation != Clipper::ctUnion) return {};
    Clipper::Clipper clipper;
    clipper.AddPaths(PathsOf(rings), Clipper::ptSubject, true);
    clipper.AddPaths(PathsOf(other.rings), Clipper::ptClip, true);
    Clipper::Paths paths;
    clipper.Execute(Clipper::ClipType(operation), paths, Clipper::pftNonZero, Clipper::pftNonZero);
    Region result;
    result.rings = RingsOf(paths);
    return result;
}

Region Region::Grown(float metres) const {
    return Offset(metres, true);
}

Region Region::Widened(float metres) const {
    return Offset(metres, false);
}

Region Region::Offset(float metres, bool isRound) const {
    constexpr double pointedLimit = 3, arcTolerance = 50, needless = 4; // times the offset; millimetres twice
    Clipper::ClipperOffset offset(pointedLimit, arcTolerance);
    // The rings go through Joined first, because an offset moves the border of each ring: two
    // squares side by side, shrunk by 1 metre one by one, would end up 2 metres apart. Pointed
    // corners that would reach beyond 3 times the offset are cut off.
    offset.AddPaths(PathsOf(Joined().rings), isRound ? Clipper::jtRound : Clipper::jtMiter,
                    Clipper::etClosedPolygon);
    Clipper::Paths paths;
    offset.Execute(paths, double(metres) * 1000);
    Clipper::CleanPolygons(paths, needless);
    Region result;
    result.rings = RingsOf(paths);
    return result;
}

bool Region::Contains(const Vector2& point) const {
    ExactPoint p = ExactPoint::Of(point);
    int winding = 0;
    for (const Ring& ring : rings) {
        const ExactPoint* a = &ring.back();
        for (const ExactPoint& b : ring) {
            // Counts the edges that pass the point's height with the point on their left when
            // rising, or on their right when falling. Two overlapping rings give 2, a ring with a
            // hole around the point 1 - 1 = 0. An end at exactly this height counts as below, so a
            // shared corner isn't counted twice.
            if (a->y <= p.y && b.y > p.y && AreaOf(*a, b, p) > 0) winding++;
            if (a->y > p.y && b.y <= p.y && AreaOf(*a, b, p) < 0) winding--;
            a = &b;
        }
    }
    return winding != 0;
}

std::vector<Outline> Region::Outlines() const {
    std::vector<Outline> outlines;
    for (const Ring& ring : rings) outlines.push_back(MetresOf(ring));
    return outlines;
}

std::vector<Ring> Region::Pieces() const {
    constexpr std::int64_t speck = 20000; // holes below a square decimetre are filled
    Clipper::Paths simple;
    Clipper::SimplifyPolygons(PathsOf(rings), simple, Clipper::pftNonZero);
    std::vector<Ring> pieces = RingsOf(simple);
    auto hole = std::ranges::find_if(pieces, [](const Ring& ring) { return AreaOf(ring) < -speck; });
    if (hole == pieces.end()) {
        // Holes that are left here are specks, and dropping their rings fills them.
        std::erase_if(pieces, [](const Ring& ring) { return AreaOf(ring) <= 0; });
        return pieces;
    }
    constexpr float far = 10000;
    // An upright cut through the middle of the hole opens it to the border of both halves, so it
    // is a hole in neither and the recursion comes to an end. The left half is a rectangle that
    // reaches 10 km from the origin, and the region has to lie within that for the cut to pass
    // right through.
    float cut = BoundsOf(MetresOf(*hole)).Centre().x;
    Region left(Outline{{-far, -far}, {cut, -far}, {cut, far}, {-far, far}});
    pieces = (*this & left).Pieces();
    for (Ring& piece : (*this - left).Pieces()) pieces.push_back(std::move(piece));
    return pieces;
}

std::vector<std::array<int, 3>> Triangulate(const Ring& ring) {
    std::vector<std::array<int, 3>> triangles;
    std::vector<int> rest(ring.size());
    std::iota(rest.begin(), rest.end(), 0);
    while (rest.size() >= 3) {
        int count = int(rest.size()), ear = BestEar(ring, rest);
        // Some corner goes in each round even when no ear is free, so the loop ends after two less
        // than the number of corners.
        if (ear < 0) ear = FlattestCorner(ring, rest);
        std::array triangle{rest[(ear + count - 1) % count], rest[ear], rest[(ear + 1) % count]};
        // A forced corner may be flat or a dent. It is removed without a triangle, so the
        // triangles returned run anticlockwise and may be fewer than the rounds.
        if (AreaOf(ring[triangle[0]], ring[triangle[1]], ring[triangle[2]]) > 0)
            triangles.push_back(triangle);
        rest.erase(rest.begin() + ear);
    }
    return triangles;
}

} // namespace town
