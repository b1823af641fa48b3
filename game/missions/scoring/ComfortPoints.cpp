/*
 * Follows the two totals that all rules add to, and tells the game when the penalty changes or
 * reaches the maximum. Initialize expects rules that are already bound, starts them, sets the
 * totals to zero and then subscribes. From then on a change of the penalty total runs Announce,
 * which in the town also writes it to the saved TownPenaltyPoints. Deinitialize ends the
 * subscriptions and switches the rules off.
 */
#include "game/missions/scoring/ComfortPoints.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "game/common/Moment.h"
#include "game/missions/scoring/ComfortRules.h"
#include "game/missions/scoring/PointsRecorder.h"
#include "game/rewind/recorders/BaseGameRecorder.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ComfortPoints) {
    c.Base<Described>();
}

void ComfortPoints::Initialize() {
    instance = this;
    Nembrio::Log::Info("<color=olive> ComfortPoints init </color>");
    config = ComfortPointsConfig::Get();
    if (!config) config = Make<ComfortPointsConfig>();
    currentPositivePoints = config->PositivePoints();
    currentNegativePoints = config->NegativePoints();
    townPoints = Core::Data()->GetProperty<int>("TownPenaltyPoints");
    for (const Ref<BasePoints>& rule : ComfortRules::All()) rule->Init();
    // Done before Announce is subscribed, since in the town a change to zero would overwrite the
    // saved penalty that BringBackTownPoints reads at the end.
    ResetAllPoints();
    watching.push_back(currentNegativePoints->ValueChanged.Add({this, &ComfortPoints::Announce}));
    watching.push_back(Moment::isOpenWorld.Changed.Add({this, [this](bool) { BringBackTownPoints(); }}));
    watching.push_back(Moment::WentBack.Add({this, [] {
                                                 for (const auto& rule : ComfortRules::All())
                                                     rule->ForgetWhatIsAhead();
                                             }}));
    watching.push_back(BaseGameRecorder::Initialized.Add({this, &ComfortPoints::FollowRewinds}));
    BringBackTownPoints();
}

void ComfortPoints::Deinitialize() {
    watching.clear();
    for (const Ref<BasePoints>& rule : ComfortRules::All()) rule->Enable(false);
}

void ComfortPoints::ResetAllPoints() {
    Nembrio::Log::Info("<color=olive> ComfortPoints reset all</color>");
    // A rule's Reset clears just its own counts, so the two shared totals are set to zero
    // separately.
    for (const Ref<BasePoints>& rule : ComfortRules::All()) rule->Reset();
    currentNegativePoints->SetValue(0);
    currentPositivePoints->SetValue(0);
}

// Who has left before a ticket gets it at his next fault.
void ComfortPoints::BringBackTownPoints() {
    // With a maximum of 500, a saved 520 comes back as 499, which does not raise
    // OnMaxNegativePointsReached by itself.
    if (Moment::isOpenWorld)
        currentNegativePoints->SetValue(std::min(townPoints->Value(), config->maxNegativePoints - 1));
}

void ComfortPoints::FollowRewinds() {
    // Each new game recorder gets fresh recorders, one for each total. It is given a Handle, while
    // this vector holds the Ref.
    recorders.clear();
    for (const auto& total : {currentPositivePoints, currentNegativePoints}) {
        recorders.push_back(Make<PointsRecorder>());
        recorders.back()->total = total;
        BaseGameRecorder::Instance()->RegisterRecorder(Handle<IObjectStateRecorder>(recorders.back().Get()));
    }
}

void ComfortPoints::Announce(int negativePoints) {
    constexpr int pedestrianExcess = 300;
    if (Moment::isOpenWorld) townPoints->SetValue(negativePoints);
    NegativePointsChanged.Raise(negativePoints);
    // With a maximum of 500, a total from 500 to 800 raises false, and 801 or more raises true.
    if (negativePoints >= config->maxNegativePoints)
        OnMaxNegativePointsReached.Raise(negativePoints > config->maxNegativePoints + pedestrianExcess);
}

} // namespace Lotmark
