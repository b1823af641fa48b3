/*
 * Counts the attempts used today and starts afresh when the local date changes, which is noticed
 * only when AttemptsLeft is asked.
 */
#include "game/missions/requirements/AttemptsRequirement.h"

#include "engine/base/Clock.h"
#include "engine/base/DateTime.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AttemptsRequirementData) {
    c.Base<Nembrio::Missions::RequirementData>().FIELD(attempts).FIELD(lastUpdateDate);
}
DESCRIBE(AttemptsRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(maxAttempts);
}

void AttemptsRequirementData::Reset() {
    RequirementData::Reset();
    attempts = 0;
    lastUpdateDate = engine::ToText(Clock::LocalNow(), "MM/dd/yyyy HH:mm:ss");
}

int AttemptsRequirement::AttemptsLeft() const {
    std::optional<engine::DateTime> last = ParseDateTime(data->lastUpdateDate);
    // A stored date that can't be read also brings a reset.
    if (!last || Clock::LocalNow().Date() != last->Date()) data->Reset();
    return maxAttempts - data->attempts;
}

void AttemptsRequirement::AddAttempt() {
    // Asking AttemptsLeft first applies a due reset. With 5 allowed and 2 used, 3 are left, and 1
    // counts as used afterwards.
    data->attempts = maxAttempts - AttemptsLeft() - 1;
    Update();
}

void AttemptsRequirement::ConsumeResources() {
    data->attempts = maxAttempts - AttemptsLeft() + 1;
    Update();
}

} // namespace Lotmark
