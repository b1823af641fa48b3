#pragma once

#include "tools/town/layout/Plan.h"

#include <array>

namespace town {

// Metres.
inline constexpr float laneWidth = 4;
inline constexpr float kerbHeight = 0.14f;
inline constexpr float kerbRadius = 10;    // at junctions; lanes end as far before the crossing street
inline constexpr float zebraMiddle = 2.5f; // before the ends of the lanes
inline constexpr float zebraWidth = 3;
inline constexpr float stopLine = 5; // before the ends of the lanes
inline constexpr float walkingStrip = 2.5f;
inline constexpr float noseSweep = 1; // taken from it beside a lay-by: a bus pulls in over the kerb

struct Junction;

// A street between two junctions, seen in one direction. The two sides of a street are the right-hand sides
// of its two ways; that against a one-way street has no lanes.
struct Way {
    const Plan::Street* street = nullptr;
    const Plan::Quarter* quarter = nullptr;
    const Way* opposite = nullptr;
    bool isBack = false; // against the order in which the plan names the junctions
    Junction *from = nullptr, *to = nullptr;
    int fromSide = 0, toSide = 0; // arms of those
    Line line;                    // from centre to centre
    float begin = 0, end = 0;     // of the lanes along it
    float start = 0;              // metres of the street at the first of its two junctions
    int lanes = 0;
    float limit = 0; // km/h

    const Plan::Kind& Kind() const { return *street->kind; }
    std::string Name() const;
    float HalfWidth() const;
    // How far right of the middle a lane runs; 0 is that at the kerb.
    float LaneOffset(int lane) const;
    // The same for the middle of the strip on which people walk beside a lay-by.
    float WalkOffset() const { return HalfWidth() + Kind().walk - walkingStrip / 2 - 0.15f; }
    // Elsewhere they walk nearer to the kerb, where a driver sees them.
    float StrollOffset() const { return WalkOffset() - (Kind().hasVerge ? 0 : 1.1f); }
    // Whether its lanes end at a stop sign.
    bool MustStop() const;
    bool HasZebraAtEnd() const;
};

// A level crossing of two to four arms.
struct Junction {
    static constexpr std::array sideNames = {"Bottom", "Right", "Top", "Left"};

    const Plan::Junction* plan = nullptr;
    std::array<Way*, 4> arriving{}; // by arm; none where there is no street

    Pose Centre() const { return {plan->at, {0, 1}, plan->height}; }
    bool HasLights() const { return plan->control == Plan::Control::Lights; }
    // Half the width of the street that crosses an arm.
    float CrossingHalfWidth(int side) const;
    // From the ends of the lanes on one side to those on the other, along x and z.
    Vector2 Footprint() const;
    // How wide the pavement round it is; 0 without one.
    float Walk() const;
};

// A position along a way.
struct Station {
    const Way* way = nullptr;
    float along = 0;

    Station Opposite() const { return {way->opposite, way->line.Length() - along}; }
};

// The streets of a plan as junctions and the ways between them.
class Streets {
public:
    explicit Streets(const Plan& plan);
    Streets(const Streets&) = delete;

    // "120" metres along a street, or "Cross+40" from one of its junctions. None for an unknown street.
    std::optional<Station> Find(std::string_view street, const std::string& where,
                                const Origin& asking) const;

    std::deque<Junction> junctions;
    std::deque<Way> ways;

private:
    void AddWays(const Plan& plan, const Plan::Street& street, std::span<const Plan::Point> points,
                 float start);
};

} // namespace town
