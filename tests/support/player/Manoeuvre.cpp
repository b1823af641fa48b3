#include "tests/support/player/Manoeuvre.h"

#include <queue>

namespace Lotmark {

using namespace engine;

namespace {

constexpr float lockShare = 0.85f; // the rest is kept for corrections
constexpr float stride = 0.8f;     // metres of one move of the search
constexpr float pointGap = 0.2f;   // metres between the points of a leg
constexpr float reversalCost = 6;  // in metres of way
constexpr int mostPoses = 6000;    // that one search looks at
constexpr int posesToBetter = 400; // after it has found a way

// Metres that stay free around the car, and below which nothing counts as in its way.
struct Clearance {
    float room = 0;
    float floor = 0;
};

// He takes the first that leads to a way; with the last he may hang over a kerb.
constexpr Clearance clearances[] = {{0.35f, 0.09f}, {0.15f, 0.09f}, {0.1f, 0.25f}};

// So many metres with the wheel held still; negative for backwards.
struct Arc {
    float metres = 0;
    float curvature = 0;
};
using Arcs = std::vector<Arc>;

// A turn, a straight and a turn, all in one direction; `first` and `last` are 1 for right and -1 for left.
std::optional<Arcs> TurnStraightTurn(GroundPose from, GroundPose to, float curvature, float first, float last,
                                     float direction) {
    if (direction < 0) from.yaw += Pi, to.yaw += Pi;
    const float radius = 1 / curvature;
    Vector3 between = to.place + to.Right() * (last * radius) - from.place - from.Right() * (first * radius);
    between.y = 0;
    const float aside = (last - first) * radius;
    if (between.Length() < std::abs(aside)) return std::nullopt;
    const float straight = std::sqrt(std::max(between.LengthSquared() - aside * aside, 0.0f));
    const float yaw = YawOf(between) - Atan2(aside, straight);
    auto turn = [&](float side, float angle) {
        return Arc{(Repeat(side * angle + 0.002f, 2 * Pi) - 0.002f) * radius * direction,
                   side * curvature * direction};
    };
    return Arcs{turn(first, yaw - from.yaw), {straight * direction, 0}, turn(last, to.yaw - yaw)};
}

// Feels its way out of one pose in short moves, until a turn, a straight and a turn lead to the other.
class ManoeuvreSearch {
public:
    // `sense` is -1 when the way will be driven from `target` to `root`.
    ManoeuvreSearch(const CarMeasures& car, Clearance clearance, const GroundPose& root,
                    const GroundPose& target, float sense)
        : car(car), clearance(clearance), target(target), sense(sense), nodes{{root, {}, -1, 0}} {}

    // The first move goes in this direction; 0: in either.
    std::optional<Arcs> Run(float firstDirection) {
        Expand(0, firstDirection);
        if (sense > 0) TryToFinish(0);
        for (int left = mostPoses; left > 0 && !open.empty() && -open.top().first < bestCost; --left) {
            int index = open.top().second;
            open.pop();
            if (TryToFinish(index)) left = std::min(left, posesToBetter);
            Expand(index, 0);
        }
        return best;
    }

private:
    struct Node {
        GroundPose pose;
        Arc arc; // that led here
        int parent;
        float cost;
    };

    float CostOf(const Arc& before, const Arc& arc) const {
        return std::abs(arc.metres) * (arc.metres * sense < 0 ? 1.4f : 1) +
               (before.metres * arc.metres < 0 ? reversalCost : 0) +
               (before.curvature != arc.curvature ? 0.4f : 0);
    }

    bool IsFree(GroundPose& pose, const Arc& arc) const {
        int steps = int(std::abs(arc.metres) / 0.41f) + 1;
        for (int i = 0; i < steps; ++i) {
            pose = pose.After(arc.metres / float(steps), arc.curvature);
            if (!car.Fits(pose, clearance.room, clearance.floor)) return false;
        }
        return true;
    }

    void Expand(int index, float onlyDirection) {
        for (float metres : {stride, -stride}) {
            if (metres * onlyDirection < 0) continue;
            for (float side : {0.f, -1.f, 1.f}) {
                const Node& from = nodes[std::size_t(index)];
                Node next = {from.pose, {metres, side * sharpest}, index, from.cost};
                if (!IsFree(next.pose, next.arc) || !seen.insert(CellOf(next)).second) continue;
                bool endsInTurn = sense < 0 && from.cost < 2 * stride && side != 0; // which is less exact
                next.cost += CostOf(from.arc, next.arc) + (endsInTurn ? 1.5f : 0);
                open.push({-next.cost - FlatDistance(next.pose.place, target.place), int(nodes.size())});
                nodes.push_back(next);
            }
        }
    }

    static std::array<int, 4> CellOf(const Node& node) {
        auto cell = [](float value, float size) { return int(std::floor(value / size)); };
        return {cell(node.pose.place.x, 0.4f), cell(node.pose.place.z, 0.4f),
                cell(Repeat(node.pose.yaw, 2 * Pi), 0.1f), node.arc.metres > 0};
    }

    bool TryToFinish(int index) {
        const Node& node = nodes[std::size_t(index)];
        bool isBetter = false;
        for (int kind = 0; kind < 8; ++kind) {
            auto sign = [kind](int bit) { return kind & bit ? -1.f : 1.f; };
            std::optional<Arcs> rest =
                TurnStraightTurn(node.pose, target, sharpest, sign(1), sign(2), sign(4));
            if (!rest) continue;
            std::erase_if(*rest, [](const Arc& arc) { return std::abs(arc.metres) < 0.02f; });
            float cost = node.cost;
            for (Arc before = node.arc; const Arc& arc : *rest)
                cost += CostOf(std::exchange(before, arc), arc);
            GroundPose pose = node.pose;
            if (cost >= bestCost ||
                !std::ranges::all_of(*rest, [&](const Arc& arc) { return IsFree(pose, arc); }))
                continue;
            for (const Node* on = &node; on->parent >= 0; on = &nodes[std::size_t(on->parent)])
                rest->insert(rest->begin(), on->arc);
            best = rest;
            bestCost = cost;
            isBetter = true;
        }
        return isBetter;
    }

    const CarMeasures& car;
    const Clearance clearance;
    const GroundPose target;
    const float sense;
    const float sharpest = Tan(car.lock * lockShare) / car.wheelbase;
    std::deque<Node> nodes;
    std::priority_queue<std::pair<float, int>> open; // the cheapest on top
    std::set<std::array<int, 4>> seen;
    std::optional<Arcs> best;
    float bestCost = std::numeric_limits<float>::infinity();
};

std::vector<Leg> LegsOf(GroundPose pose, const Arcs& arcs) {
    std::vector<Leg> legs;
    for (const Arc& arc : arcs) {
        if (legs.empty() || legs.back().isBackwards != (arc.metres < 0))
            legs.push_back({{{pose, arc.curvature}}, arc.metres < 0});
        int steps = int(std::abs(arc.metres) / pointGap) + 1;
        for (int i = 0; i < steps; ++i) {
            pose = pose.After(arc.metres / float(steps), arc.curvature);
            legs.back().points.push_back({pose, arc.curvature});
        }
    }
    return legs;
}

// The goal is mostly the tighter end, and a way out of a tight place is easier to find than a way into it.
std::optional<Arcs> FindArcs(const CarMeasures& car, Clearance clearance, GroundPose from, GroundPose to,
                             BayEntry entry) {
    if (!car.Fits(to, clearance.room, clearance.floor)) return std::nullopt;
    bool isStartFree = car.Fits(from, clearance.room, clearance.floor);
    float wayOut = entry == BayEntry::Forwards ? -1.f : entry == BayEntry::Backwards ? 1.f : 0.f;
    std::optional<Arcs> arcs =
        isStartFree ? ManoeuvreSearch(car, clearance, to, from, -1).Run(wayOut) : std::nullopt;
    if (!arcs)
        return entry == BayEntry::AnyWay ? ManoeuvreSearch(car, clearance, from, to, 1).Run(0) : std::nullopt;
    std::ranges::reverse(*arcs);
    for (Arc& arc : *arcs) arc.metres = -arc.metres;
    return arcs;
}

} // namespace

std::vector<Leg> PlanManoeuvre(const CarMeasures& car, GroundPose from, GroundPose to, BayEntry entry) {
    for (const Clearance& clearance : clearances) {
        if (std::optional<Arcs> arcs = FindArcs(car, clearance, from, to, entry)) return LegsOf(from, *arcs);
    }
    return {};
}

} // namespace Lotmark
