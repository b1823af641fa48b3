#pragma once

#include "engine/base/Event.h"
#include "engine/reflect/Describe.h"

namespace Tutorials {

class TutorialNode;

// What a step waits for. Most goals name one event:
//
//     void StartTrackingGoal() override { FinishOn(Horn::Sounded); }
class BaseTutorialGoal : public engine::Described {
    DESCRIBED(BaseTutorialGoal)

public:
    void Initialize(engine::Handle<TutorialNode> step); // which ends at once if the goal is reached already
    void StopTrackingGoal() { listening.End(); }
    void FinishNode();

protected:
    virtual bool IsReached() const { return false; }
    virtual void StartTrackingGoal() = 0;

    template <class... A, class Condition>
    void FinishOn(engine::Event<A...>& event, Condition counts) {
        listening = event.Add([this, counts](A... arguments) {
            if (counts(arguments...)) FinishNode();
        });
    }
    template <class... A>
    void FinishOn(engine::Event<A...>& event) {
        FinishOn(event, [](const auto&...) { return true; });
    }
    void FinishOnId(engine::Event<const std::string&>& event, const std::string& id);
    virtual void BeforeFinish() {}

    engine::Handle<TutorialNode> node;

private:
    engine::Subscription listening;
};

} // namespace Tutorials
