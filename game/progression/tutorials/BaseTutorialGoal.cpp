/*
 * Ends a tutorial step at once if its goal is already reached, and otherwise listens for an event
 * that ends it.
 */
#include "game/progression/tutorials/BaseTutorialGoal.h"

#include "game/progression/tutorials/TutorialNode.h"

namespace Tutorials {

using namespace engine;

DESCRIBE(BaseTutorialGoal) {
    c.Base<Described>();
}

void BaseTutorialGoal::Initialize(Handle<TutorialNode> step) {
    node = step;
    IsReached() ? FinishNode() : StartTrackingGoal();
}

void BaseTutorialGoal::FinishNode() {
    // Comes first, so that a value changed in BeforeFinish cannot finish the step a second time.
    StopTrackingGoal();
    BeforeFinish();
    node->FinishNode();
}

void BaseTutorialGoal::FinishOnId(Event<const std::string&>& event, const std::string& id) {
    FinishOn(event, [id](const std::string& told) { return told == id; });
}

} // namespace Tutorials
