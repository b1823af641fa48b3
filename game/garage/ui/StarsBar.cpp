/*
 * Spreads a level over a row of stars, from the first to the last and then round again one tier
 * higher. SetStars finds or makes the stars at its first use and draws them; SetNextUpgradeStar
 * marks one on top of that, so it has to follow it and does nothing before there are stars.
 */
#include "game/garage/ui/StarsBar.h"

#include "game/garage/cars/CarStateManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StarsBar) {
    c.Base<Component>();
    c.FIELD(stars).FIELD(starTemplate).FIELD(starsNumber).FIELD(startsWithOneStar).FIELD(level);
}
DESCRIBE(UITemplateConfiguration) {
    c.FIELD(templateName);
}
DESCRIBE(UIStarsBarConfiguration) {
    c.Base<UITemplateConfiguration>().FIELD(numberOfStars).FIELD(numberOfLevels);
}

// A window may fill its bar before it is first shown, so what was set stays.
void StarsBar::Init() {
    SetStars(level);
}

void StarsBar::FindOrMakeStars() {
    // Children are destroyed at once because the loop waits for the list to shrink.
    if (std::ssize(Object().Children()) != starsNumber) {
        while (!Object().Children().empty()) Object().Children().back()->DestroyNow();
        for (int i = 0; starTemplate && i < starsNumber; ++i) starTemplate->Create(&Object());
    }
    stars = Object().GetAllBelow<UIStar>(true);
}

void StarsBar::SetStars(int val, int maxStars) {
    if (stars.empty()) FindOrMakeStars();
    level = val;
    if (maxStars != -1) starsNumber = maxStars;
    int count = StarsInUse();
    for (int i = 0; i < count; ++i) {
        // With 5 stars and 7 filled, each star has one pass and the first two have a second. The
        // last image is the limit.
        int passes = Filled() / count + (i < Filled() % count ? 1 : 0);
        stars[i]->SetLevel(std::min(passes, int(stars[i]->starImages.size()) - 1));
    }
}

void StarsBar::SetNextUpgradeStar() {
    if (StarsInUse() < 1) return;
    // With 7 filled of 5 this is index 2, the third star. One that is already gold stays so.
    UIStar& next = *stars[Filled() % StarsInUse()];
    if (next.Level() < UIStar::Gold) next.SetLevel(UIStar::Special);
}

void StarsBar::SetVehicleId(std::string id) {
    vehicleId = std::move(id);
    SetStars(Garage::CarStateManager::GetVehicleUpgradeNumber(vehicleId));
}

} // namespace Lotmark
