/*
 * Adds the traces of use to a way: wheel tracks, gutters, repairs and mown stripes. AddTo picks
 * what suits the kind of way, and tracks and gutters both go through AddStrip, which shades a band
 * along a line and lets it fade out at its ends. Results are appended to a list owned by the
 * caller. Heights come from Marking, so that things that cross do not lie in one plane. Repairs
 * and verges draw from one random sequence, so their order matters for the result.
 */
#include "tools/town/ground/Wear.h"

#include "tools/town/ground/Palette.h"

namespace town {

using namespace engine;

namespace {

constexpr float longest = 45;    // metres of a face: the haze is worked out at its corners
constexpr float shortest = 4.5f; // on a slope, where the ground has as short faces

// Whether a street goes straight on beyond the end of a way.
bool GoesOn(const Junction& junction, int side) {
    // The arm opposite side 3 is (3 + 2) % 4 = 1.
    return junction.arriving[size_t(side + 2) % 4] != nullptr;
}

} // namespace

Color32 Toned(Color32 color, float tone) {
    Color toned = Color(color) * tone;
    // Multiplying scales the alpha as well, so it is set back to opaque.
    toned.a = 1;
    return toned.To32();
}

void Wear::AddStrip(const Line& line, float from, float to, const Strip& strip) {
    // Both fades must fit with half a metre between them: with a fade of 6 m, a strip under 12.5 m
    // is left out.
    if (to - from < 2 * strip.fade + 0.5f) return;
    std::vector<float> stations;
    for (auto [a, b] :
         {std::pair{from, from + strip.fade}, {from + strip.fade, to - strip.fade}, {to - strip.fade, to}}) {
        // Without a fade the outer two sections have no length, and only the middle one is used.
        if (b - a < 0.01f) continue;
        // Each section begins where the last one ended; keeping both stations would make a face
        // without length.
        if (!stations.empty()) stations.pop_back();
        bool isSloping = std::abs(line.At(a).height - line.At(b).height) > 0.01f;
        std::ranges::copy(line.Stations(a, b, isSloping ? shortest : longest), std::back_inserter(stations));
    }
    // Tracks may leave a bend by a hand's breadth.
    for (size_t i = 1; strip.height > Marking::tone && i + 1 < stations.size(); i++) {
        if (line.RadiusAt(stations[i]) > 0 && line.RadiusAt(stations[i + 1]) > 0)
            stations.erase(stations.begin() + std::ptrdiff_t(i));
    }
    auto corner = [&](float along, float right) { return line.At(along, right).at; };
    auto shade = [&](float along, float darkest) {
        // With a fade of 2 m and a darkest shade of 0.75, the strip is at 1 at its end, 0.875 one
        // metre in and 0.75 from two metres on.
        float strength = strip.fade > 0 ? Clamp01(std::min(along - from, to - along) / strip.fade) : 1;
        return Lerp(1.0f, darkest, strength);
    };
    for (size_t i = 1; i < stations.size(); i++) {
        float a = stations[i - 1], b = stations[i];
        markings.push_back(
            {{corner(a, strip.left), corner(a, strip.right), corner(b, strip.right), corner(b, strip.left)},
             strip.color,
             strip.height,
             {shade(a, strip.leftShade), shade(a, strip.rightShade), shade(b, strip.rightShade),
              shade(b, strip.leftShade)}});
    }
}

void Wear::AddTracks(const Line& line, float from, float to, float right, Color32 ground, float darkest,
                     float fade) {
    constexpr float fromMiddle = 0.8f, half = 0.42f;
    Vector2 ahead = line.At((from + to) / 2).ahead;
    // Streets that run mostly along x and those along y get different heights, so their tracks can
    // cross on a junction.
    float height = std::abs(ahead.x) > std::abs(ahead.y) ? Marking::track : Marking::crossingTrack;
    // Each wheel's track is two strips that are darkest where they meet, which makes it soft on
    // both sides.
    for (float side : {-fromMiddle, fromMiddle}) {
        float middle = right + side;
        AddStrip(line, from, to, {middle - half, middle, 1, darkest, ground, height, fade});
        AddStrip(line, from, to, {middle, middle + half, darkest, 1, ground, height, fade});
    }
}

// They run on to the middle of junctions, and meet those of the other side.
void Wear::AddLaneTracks(const Way& way) {
    constexpr float darkest = 0.94f, beyondLane = 4;
    bool comesFrom = GoesOn(*way.from, way.fromSide), goesTo = GoesOn(*way.to, way.toSide);
    float from = comesFrom ? 0 : way.begin - beyondLane;
    float to = goesTo ? way.line.Length() : way.end + beyondLane;
    for (int lane = 0; lane < way.lanes; lane++)
        AddTracks(way.line, from, to, way.LaneOffset(lane), palette::asphalt, darkest,
                  comesFrom && goesTo ? 0 : 6);
}

std::vector<std::pair<float, float>> Wear::FreeKerbOf(const Way& way, float margin) const {
    // The stretch behind the stop line counts as taken from the start, which makes the last free
    // piece end there.
    std::vector<std::pair<float, float>> taken{{way.end - stopLine, way.end}}, free;
    for (const Site& site : town.sites) {
        if (site.door.way == &way) taken.emplace_back(site.from - margin, site.to + margin);
    }
    std::ranges::sort(taken);
    float from = way.begin + stopLine;
    for (auto [start, end] : taken) {
        if (start > from) free.emplace_back(from, start);
        // The maximum matters where sites overlap: a short one inside a long one must not move the
        // start back.
        from = std::max(from, end);
    }
    return free;
}

void Wear::AddGutter(const Way& way) {
    constexpr float width = 0.7f, darkest = 0.75f, fromKerb = 0.04f, fade = 2, drainEvery = 22;
    float kerb = way.HalfWidth() - fromKerb;
    for (auto [from, to] : FreeKerbOf(way, 0.5f)) {
        AddStrip(way.line, from, to, {kerb - width, kerb, 1, darkest, palette::asphalt, Marking::tone, fade});
        // The first drain stands half a step in: 50 m of free kerb have them at 11 and 33 m. They
        // lie a millimetre above the height of patches, which may reach beneath them.
        for (float along = from + drainEvery / 2; along < to - 1; along += drainEvery)
            markings.push_back({way.line.At(along).Corners({kerb - 0.4f, 0, 0.34f, 0.6f}),
                                {0x38, 0x3b, 0x41},
                                Marking::patch + 0.001f});
    }
}

// Mended patches, and covers between them.
void Wear::AddRepairs(const Way& way, Random& chance) {
    constexpr float coverRadius = 0.42f;
    for (int lane = 0; lane < way.lanes; lane++) {
        float along = way.begin + stopLine + chance.Range(0.0f, 20.0f);
        while (along < way.end - stopLine - 6) {
            float length = chance.Range(1.5f, 6.0f), width = chance.Range(0.9f, 2.6f);
            // How far a patch may shift sideways and still stay 0.2 m inside its lane. It needs a
            // lane of at least 3 m for the widest patch.
            float free = (laneWidth - width) / 2 - 0.2f, gap = chance.Range(9.0f, 26.0f);
            Pose middle = way.line.At(along + length / 2, way.LaneOffset(lane) + chance.Range(-free, free));
            markings.push_back({middle.Around(width, length),
                                Toned(palette::asphalt, chance.Value() < 0.5f ? 0.9f : 1.1f),
                                Marking::patch});
            Pose cover =
                way.line.At(along + length + gap / 2, way.LaneOffset(lane) + chance.Range(-1.2f, 1.2f));
            Outline corners;
            for (int i = 0; i < 6; i++)
                corners.push_back(cover.Turned(60 * float(i)).Moved(0, coverRadius).at);
            // Only long gaps get a cover, a hexagon halfway along. Its place is drawn from chance
            // in any case, so this limit can change without shifting what comes after.
            if (gap > 18) markings.push_back({std::move(corners), {0x38, 0x3b, 0x41}, Marking::patch});
            along += length + gap;
        }
    }
}

// Slanted lengths of mown grass.
void Wear::AddVerge(const Way& way, Random& chance) {
    constexpr float slant = 1.2f;
    // Starts just outside the kerb's top and ends short of the outer 2.5 m where the slabs lie.
    float near = way.HalfWidth() + 0.36f, far = way.HalfWidth() + way.Kind().walk - 2.84f;
    for (auto [from, to] : FreeKerbOf(way, 1.6f)) {
        bool isDark = false;
        // Each stripe starts where the last one ended. The slant is taken off the end, because the
        // far corners lie that much further along.
        for (float along = from + 2.2f, next; (next = along + chance.Range(2.5f, 6.5f)) < to - 2.2f - slant;
             along = next) {
            isDark = !isDark;
            auto corner = [&](float place, float right) { return way.line.At(place, right).at; };
            markings.push_back(
                {{corner(along, near), corner(along + slant, far), corner(next + slant, far),
                  corner(next, near)},
                 Toned(palette::grass, isDark ? chance.Range(0.84f, 0.9f) : chance.Range(0.98f, 1.06f)),
                 Marking::tone});
        }
    }
}

void Wear::AddTo(const Way& way) {
    // The word in the seed differs from that of the slabs, so the two patterns of one street are
    // independent.
    Random chance(StableHash(way.Name() + " wear") + town.plan.seed);
    AddLaneTracks(way);
    AddRepairs(way, chance);
    if (way.Kind().walk > 0) AddGutter(way);
    if (way.Kind().hasVerge) AddVerge(way, chance);
}

} // namespace town
