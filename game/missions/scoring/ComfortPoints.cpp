#include "game/missions/scoring/ComfortPoints.h"

#include "framework/core/logging/Log.h"
#include "game/missions/scoring/ComfortRules.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ComfortPoints) {
    c.Base<Described>();
}

void ComfortPoints::Initialize() {
    Nembrio::Log::Info("<color=olive> ComfortPoints init </color>");
    config = ComfortPointsConfig::Get();
    if (!config) config = Make<ComfortPointsConfig>();
    currentPositivePoints = config->PositivePoints();
    currentNegativePoints = config->NegativePoints();
    watching.push_back(currentNegativePoints->ValueChanged.Add({this, &ComfortPoints::Announce}));
    for (const Ref<BasePoints>& rule : ComfortRules::All()) rule->Init();
    ResetAllPoints();
}

void ComfortPoints::Deinitialize() {
    watching.clear();
    for (const Ref<BasePoints>& rule : ComfortRules::All()) rule->Enable(false);
}

void ComfortPoints::ResetAllPoints() {
    Nembrio::Log::Info("<color=olive> ComfortPoints reset all</color>");
    for (const Ref<BasePoints>& rule : ComfortRules::All()) rule->Reset();
    currentNegativePoints->SetValue(0);
    currentPositivePoints->SetValue(0);
}

void ComfortPoints::Announce(int negativePoints) {
    constexpr int pedestrianExcess = 300;
    NegativePointsChanged.Raise(negativePoints);
    if (negativePoints >= config->maxNegativePoints)
        OnMaxNegativePointsReached.Raise(negativePoints > config->maxNegativePoints + pedestrianExcess);
}

} // namespace Lotmark
