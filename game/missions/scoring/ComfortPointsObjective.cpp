/*
 * Fails a mission as soon as the negative points pass a limit. While the objective is tracked,
 * changes announced by ComfortPoints go to Count, which stores the total and then either updates
 * or fails the objective. It reports itself completed from the start and loses that only by
 * failing.
 */
#include "game/missions/scoring/ComfortPointsObjective.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "game/missions/model/ParkingMissionPresentation.h"
#include "game/missions/scoring/ComfortPoints.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ComfortPointsData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(isFailed).FIELD(negativePoints);
}
DESCRIBE(ComfortPointsObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(maxNegativePoints).FIELD(scoreTextLocalKey);
}

void ComfortPointsObjective::Reset() {
    data->isFailed = false;
    data->negativePoints = 0;
    WithRecord::Reset();
}

bool ComfortPointsObjective::IsExceeded() const {
    auto points = ComfortPoints::Instance();
    // The stored failure keeps the answer true even if the total has sunk again since.
    return data->isFailed || (points && points->NegativePoints() > maxNegativePoints);
}

std::string ComfortPointsObjective::GetCompletionValue() const {
    auto shown = GetPresentation<ParkingMissionPresentation>();
    return shown ? Core::Localization()->GetString(shown->title) : ToText(maxNegativePoints);
}

void ComfortPointsObjective::TrackingStarts() {
    // Subscribed before the first count: should that count fail the objective and stop the
    // tracking, there is already a subscription to end.
    counting = ComfortPoints::NegativePointsChanged.Add({this, &ComfortPointsObjective::Count});
    if (ComfortPoints::Instance()) Count(ComfortPoints::Instance()->NegativePoints());
}

void ComfortPointsObjective::Count(int negativePoints) {
    if (!IsTracking()) return; // another limit has ended the mission at this very change
    data->negativePoints = negativePoints;
    // The limit itself is still allowed: with 10, a total of 10 passes and 11 fails.
    if (negativePoints <= maxNegativePoints) return Update();
    data->isFailed = true;
    Fail();
}

} // namespace Lotmark
