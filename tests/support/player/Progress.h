#pragma once

#include "tests/support/player/CarMeasures.h"
#include "tests/support/player/Way.h"

namespace Lotmark {

// Where a car is on a leg, and how fast it may go there. All speeds are metres a second.
class Progress {
public:
    static constexpr float sideways = 5.2f;  // m/s² that he allows in a bend
    static constexpr float creeping = 0.35f; // for the last hand's breadth

    explicit Progress(const Leg& leg); // which outlives it

    void MoveTo(const engine::Vector3& place);
    float Way() const { return way; } // metres
    float Left() const { return ways.back() - way; }
    WayPoint Here() const;
    const WayPoint& Ahead(float metres) const;

    float SpeedForBends(float speed) const;
    // Which heeds only the others.
    float SpeedByRules(float speed, const CarMeasures& car, bool rushes = false);

private:
    void VisitAhead(float speed, const auto& visit) const;
    bool MustStop(std::size_t line, float metres, float speed);

    const Leg& leg;
    std::vector<float> ways; // metres to each point
    std::size_t index = 0;   // of the last point that was passed
    float way = 0;
    std::size_t passedLine = 0;
    float stood = 0; // seconds
};

} // namespace Lotmark
