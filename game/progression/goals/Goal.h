#pragma once

#include "engine/base/Event.h"
#include "engine/reflect/Describe.h"

#include <vector>

namespace Lotmark {

class LotmarkMission;

// Counts events of the game towards an amount: the base of daily missions and milestones.
class Goal : public engine::Described {
    DESCRIBED(Goal)

public:
    virtual void IncreaseObjectiveDone(float step) = 0;

protected:
    // These three last until StopListening.
    template <class... A, class F>
    void Listen(engine::Event<A...>& event, F handler) {
        listening.push_back(event.Add(std::move(handler)));
    }
    template <class... A>
    void Count(engine::Event<A...>& event) {
        Listen(event, [this](A...) { IncreaseObjectiveDone(1); });
    }
    void CountMissions(bool (*counts)(const LotmarkMission&));
    void StopListening() { listening.clear(); }

    // A distance counts in kilometres, ten metres at a time. The rest is carried to the next call.
    void CountMetres(float metres);
    void DropCarriedMetres() { distanceCompleted = 0; }
    static bool IsWorthALogLine(float before, float after) { return int(before) != int(after); }

private:
    std::vector<engine::Subscription> listening;
    float distanceCompleted = 0; // metres
};

} // namespace Lotmark
