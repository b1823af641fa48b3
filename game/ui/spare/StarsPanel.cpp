/*
 * Makes stars from a template and lights them by rank. SetRank reaches only stars already in the
 * list, so SetNumberOfStars comes first where the list is empty.
 */
#include "game/ui/spare/StarsPanel.h"

#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StarsPanel) {
    c.Base<Component>().FIELD(stars).FIELD(starTemplate).FIELD(maxRank);
    c.METHOD(SetNumberOfStars).METHOD(SetRank);
}

void StarsPanel::SetNumberOfStars(int n) {
    // The exchange empties the list first, so no handle to a destroyed star stays in it.
    for (const Handle<UIStar>& star : std::exchange(stars, {})) {
        if (star) star->Object().Destroy();
    }
    for (int i = 0; i < n; ++i) stars.push_back(starTemplate->Create(&Object())->Get<UIStar>());
}

void StarsPanel::SetRank(int n) {
    constexpr int ranksPerTier = 5;
    if (n < 0 || n > maxRank)
        Nembrio::Log::InfoFormat("StarsPanel.SetRank({0}) invalid stars rank to set", n);
    Nembrio::Log::InfoFormat("StarsPanel.SetRank({0}),r={1}i={2}", n, n % ranksPerTier, n / ranksPerTier);
    // Gold is 3, so a rank above 15 changes no star.
    if (n > UIStar::Gold * ranksPerTier) return;
    // Rank 7 gives (7 - 1) / 5 = 1, so silver on up to seven stars; the minus 1 keeps rank 5 in
    // bronze.
    for (int i = 0; i < std::min(n, int(stars.size())); ++i)
        stars[i]->SetOn(UIStar::Tier(UIStar::Bronze + (n - 1) / ranksPerTier), true);
}

} // namespace Lotmark
