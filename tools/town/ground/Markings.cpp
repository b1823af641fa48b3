/*
 * Collects everything that is painted on the streets and sites as flat outlines with a colour and
 * a height. MarkingsOf goes through the ways and then the sites, and Painter, Wear and YardPaint
 * all append to the same list. Positions are given along a way's line and to the right of its
 * middle, so negative values lie to the left. DoubleLinesOf stands apart from Painter so that
 * others can ask where a double line runs.
 */
#include "tools/town/ground/Markings.h"

#include "tools/town/ground/Palette.h"
#include "tools/town/ground/Wear.h"
#include "tools/town/ground/YardPaint.h"

namespace town {

using namespace engine;

namespace {

constexpr float paintWidth = 0.15f; // metres

// Paints one street or place after the other.
class Painter {
public:
    explicit Painter(const Town& town) : town(town) {}

    void PaintWay(const Way& way) {
        float first = way.begin + stopLine, last = way.end - stopLine;
        // A street with traffic both ways has a way for each direction; the one marked as back is
        // skipped, or its middle would be painted twice.
        if (!way.isBack && !way.Kind().isOneWay) PaintMiddle(way, first, last);
        for (int lane = 1; lane < way.lanes; lane++)
            Dashes(way, first, last, way.LaneOffset(lane) + laneWidth / 2);
        if (way.Kind().walk == 0) {
            Solid(way, first, last, way.HalfWidth() - 0.3f);
        } else {
            PaintPavement(way);
        }
        if (way.HasZebraAtEnd()) PaintZebra(way);
        if (way.lanes > 0 && (way.to->HasLights() || way.MustStop())) {
            // On a one-way street the stop line spans the whole width. Otherwise it begins just
            // right of the middle, so that oncoming traffic has none.
            float left = way.Kind().isOneWay ? 0.3f - way.HalfWidth() : 0.25f;
            Add(way.line.Band(last - 0.4f, last, left, way.HalfWidth() - 0.4f));
        }
        for (int lane = 0; lane < way.lanes && (way.to->HasLights() || way.Kind().isOneWay); lane++)
            PaintArrow(way, lane);
    }

    void PaintSite(const Site& site) {
        Color32 color = town.plan.QuarterAt(site.frame.at).paint;
        for (const Spot& spot : site.spots) {
            // Spots are named after their plan with a suffix, so for a plan "stop" the spot
            // "stop.mark" gives ".mark". A name shorter than the plan's makes substr throw.
            std::string_view part = std::string_view(spot.name).substr(site.plan->name.size());
            Vector2 half = spot.size / 2;
            if (part == ".mark" && site.plan->isBusStop) PaintZigzag(spot);
            if (part.starts_with(".start"))
                Add(spot.pose.Corners({-half.x, half.y, spot.size.x, 0.25f}), color);
            if (!spot.isBay && !part.starts_with(".ramp")) continue;
            float line = paintWidth * 0.7f;
            // Bays that belong to a place along a way get lines across their two ends; the others
            // get them along both sides.
            if (spot.station.way) {
                for (float end : {-half.y, half.y - line})
                    Add(spot.pose.Corners({-half.x, end, spot.size.x - 0.1f, line}), color);
            } else {
                for (float side : {-half.x, half.x - line})
                    Add(spot.pose.Corners({side, -half.y, line, spot.size.y}), color);
            }
        }
    }

    std::vector<Marking> markings;

private:
    void Add(Outline outline, Color32 color = palette::paint) {
        markings.push_back({std::move(outline), color});
    }

    void Solid(const Way& way, float from, float to, float right) {
        // Cut into straight strokes at the stations of the line, so that the paint follows a bend.
        std::vector<float> stations = way.line.Stations(from, to, 30);
        for (size_t i = 1; i < stations.size(); i++) Stroke(way, stations[i - 1], stations[i], right);
    }

    void Stroke(const Way& way, float from, float to, float right) {
        auto corner = [&](float along, float side) {
            return way.line.At(along, right + side * paintWidth / 2).at;
        };
        Add({corner(from, -1), corner(from, 1), corner(to, 1), corner(to, -1)});
    }

    void Dashes(const Way& way, float from, float to, float right) {
        // Rounding down stretches the gaps a little, so that the dashes fill the length evenly. At
        // a limit of 50, 40 m hold 6 dashes of 2.5 m, one every 6.67 m. A length shorter than one
        // step gives a count of 0 or less and no dashes.
        int count = int((to - from) / (way.limit > 50 ? 10 : 6));
        float half = way.limit > 50 ? 2 : 1.25f;
        for (int i = 0; i < count; i++) {
            float middle = Lerp(from, to, (float(i) + 0.5f) / float(count));
            Stroke(way, middle - half, middle + half, right);
        }
    }

    void PaintMiddle(const Way& way, float first, float last) {
        constexpr float solid = 5; // metres before a stop line
        // Yields nothing for a kind without a double line, so a way gets either this or the single
        // line below.
        for (auto [from, to] : DoubleLinesOf(town, way)) {
            for (float side : {-0.15f, 0.15f}) Solid(way, from, to, side);
        }
        if (way.Kind().hasDoubleLine) return;
        Solid(way, first, first + solid, 0);
        Dashes(way, first + solid, last - solid, 0);
        Solid(way, last - solid, last, 0);
    }

    void PaintZebra(const Way& way) {
        // Bars of half a metre with equal gaps. With a half width of 4 m they begin at -3.75,
        // -2.75 and so on up to 3.25, which leaves 0.25 m free at both kerbs.
        for (float right = 0.25f - way.HalfWidth(); right < way.HalfWidth(); right += 1)
            Add(ZebraOf(way).Corners({right, -zebraWidth / 2, 0.5f, zebraWidth}));
    }

    // A shaft with a head for each turn that the lane has.
    void PaintArrow(const Way& way, int number) {
        Pose foot = way.line.At(way.end - stopLine - 9, way.LaneOffset(number));
        auto head = [&](const Pose& at) {
            Add({at.Moved(-0.45f, 0).at, at.Moved(0.45f, 0).at, at.Moved(0, 1.2f).at});
        };
        // A set, since several links of a lane may take the same turn, and one head is enough.
        std::set<Turn> turns;
        for (const Lane::Link& link : town.lanes.Of(way, number).links) turns.insert(link.turn);
        Add(foot.Corners({-0.11f, 0, 0.22f, turns.contains(Turn::Straight) ? 3.6f : 1.9f}));
        // Erasing tells whether the lane goes straight on, and also leaves only the side turns for
        // the loop. Their branches start at 1.8 m, just inside the short shaft of 1.9 m.
        if (turns.erase(Turn::Straight)) head(foot.Moved(0, 3.6f));
        for (Turn turn : turns) {
            Pose branch = foot.Moved(0, 1.8f).Turned(turn == Turn::Right ? 50 : -50);
            Add(branch.Corners({-0.11f, 0, 0.22f, 0.8f}));
            head(branch.Moved(0, 0.8f));
        }
    }

    void PaintZigzag(const Spot& mark) {
        constexpr int strokes = 8;
        auto corner = [&](int i, float shift) {
            // Nine corners swing 1.1 m to either side over 95% of the mark's length: on a mark of
            // 20 m they run from -9.5 to 9.5 m. The shift lies along the way and gives each stroke
            // its width.
            return mark.pose
                .Moved(i % 2 ? 1.1f : -1.1f, mark.size.y * (float(i) / strokes - 0.5f) * 0.95f + shift)
                .at;
        };
        for (int i = 0; i < strokes; i++)
            Add({corner(i, -0.1f), corner(i, 0.1f), corner(i + 1, 0.1f), corner(i + 1, -0.1f)},
                palette::yellow);
    }

    // Half of the slabs between the joints are a little lighter or darker.
    void PaintPavement(const Way& way) {
        constexpr float slab = 5, joint = 0.07f;
        // Seeded by the way's name and the town's seed, so a street keeps its slabs when others
        // are added or reordered.
        Random chance(StableHash(way.Name() + " slabs") + town.plan.seed);
        for (float along = way.begin + stopLine + 1; along < way.end - stopLine; along += slab) {
            float far = way.HalfWidth() + way.Kind().walk - 0.05f, tone = chance.Range(0.93f, 1.07f);
            std::optional<float> near = PavementFrom(way, along);
            if (!near) continue;
            // The joint is drawn even where the slab after it is left plain.
            Add(way.line.At(along).Corners({*near, 0, far - *near, joint}), palette::joint);
            // A slab is toned only if the pavement begins equally far out at its next joint, as it
            // would otherwise run across a driveway or over a verge.
            if (chance.Value() < 0.5f || along + slab > way.end - stopLine ||
                near != PavementFrom(way, along + slab))
                continue;
            markings.push_back({way.line.Band(along + joint, along + slab, *near, far),
                                Toned(palette::pavement, tone), Marking::tone});
        }
    }

    // How far right of the middle its slabs begin there; none at driveways.
    std::optional<float> PavementFrom(const Way& way, float along) const {
        bool isNarrow = way.Kind().hasVerge;
        for (const Site& site : town.sites) {
            if (site.door.way != &way || along < site.from || along > site.to) continue;
            if (site.HasYard()) return {};
            isNarrow = true;
        }
        // A narrow pavement keeps only its outer 2.5 m. A full one begins at 0.35 m, just clear of
        // the kerb's 0.32 m. A yard at this place rules out both.
        return way.HalfWidth() + (isNarrow ? way.Kind().walk - 2.5f : 0.35f);
    }

    const Town& town;
};

} // namespace

std::vector<Marking> MarkingsOf(const Town& town) {
    Painter painter(town);
    for (const Way& way : town.streets.ways) {
        painter.PaintWay(way);
        Wear(town, painter.markings).AddTo(way);
    }
    for (const Site& site : town.sites) {
        painter.PaintSite(site);
        if (site.HasYard()) YardPaint(town, site, painter.markings).Add();
    }
    // A member is not moved by a plain return, so without std::move the whole list would be
    // copied.
    return std::move(painter.markings);
}

std::vector<std::pair<float, float>> DoubleLinesOf(const Town& town, const Way& way) {
    constexpr float halfGap = 11; // a bus that turns needs more than the driveway's width
    if (way.isBack || !way.Kind().hasDoubleLine) return {};
    // An artificial gap whose near edge falls exactly on the last stop line, so that the loop
    // closes the final line without a special case.
    std::vector<float> gaps{way.end - stopLine + halfGap};
    for (const Site& site : town.sites) {
        if (!site.HasYard() || (site.door.way != &way && site.door.way != way.opposite)) continue;
        // Driveways across the street are measured along the opposite way, which runs from the
        // other end.
        for (float along : site.Driveways())
            gaps.push_back(site.door.way == &way ? along : way.line.Length() - along);
    }
    std::ranges::sort(gaps);
    std::vector<std::pair<float, float>> lines;
    float from = way.begin + stopLine;
    for (float gap : gaps) {
        // Lines of a metre or less are dropped, as are the negative lengths that arise where two
        // gaps overlap.
        if (gap - halfGap > from + 1) lines.emplace_back(from, gap - halfGap);
        from = gap + halfGap;
    }
    return lines;
}

} // namespace town
