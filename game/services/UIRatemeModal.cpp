/*
 * Lets the player pick a number of stars and sends him on accordingly. Opening the window forgets
 * the last choice and hides the rate button; SetStar stores a choice and reveals the button, and
 * Rate acts on it. Closing without Rate is passed to RateMe as a refusal.
 */
#include "game/services/UIRatemeModal.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/plugins/interfaces/ISocial.h"
#include "framework/ui/effects/Effect.h"
#include "game/common/config/AppServicesConfig.h"
#include "game/services/RateMe.h"

namespace Lotmark::UI::Game {

using namespace engine;

DESCRIBE(UIRatemeModal) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(rateButton).FIELD(icons).FIELD(effect);
    c.METHOD(SetStar).METHOD(Rate).METHOD(OnButtonNo);
}

void UIRatemeModal::SetStar(int rating) {
    stars = rating;
    ShowStars(rating, 1);
    effect->StopLoop();
    rateButton->SetActive(true);
}

void UIRatemeModal::Rate() {
    constexpr int satisfied = 4; // stars
    // This must come before Hide: it clears RateMeInProgress, or else OnWillHide would count a
    // refusal and put the points back to 0.
    RateMe::SetRateMeToMax();
    Hide();
    if (stars >= satisfied) return Core::Plugins()->Social().Rating().OpenRatePage();
    Device::Get<Apps>().OpenAddress("mailto:" + AppServicesConfig::Get()->feedbackAddress +
                                    "?subject=Feedback");
}

// Keys and gamepad choose by moving along the stars.
void UIRatemeModal::OnFrame() {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    for (int rating = 1; dispatcher && rating <= std::ssize(icons); ++rating) {
        // The comparison with stars keeps a star that stays selected from being set again in every
        // frame.
        if (rating != stars && dispatcher->Selected() == icons[rating - 1]->Object().Parent())
            SetStar(rating);
    }
}

void UIRatemeModal::OnWillShow() {
    ModalWindow::OnWillShow();
    stars = 0;
    // All stars show at half strength until one is chosen.
    ShowStars(int(icons.size()), 0.5f);
    effect->Restart();
    rateButton->SetActive(false);
}

void UIRatemeModal::OnWillHide() {
    ModalWindow::OnWillHide();
    if (RateMe::RateMeInProgress) RateMe::ResetRateMePoints();
}

void UIRatemeModal::ShowStars(int count, float opacity) {
    for (int i = 0; i < std::ssize(icons); ++i) {
        Color color = icons[i]->Color();
        color.a = opacity;
        icons[i]->SetColor(color);
        // A count of 3 leaves icons 0 to 2 visible and hides the rest.
        icons[i]->Object().SetActive(i < count);
    }
}

} // namespace Lotmark::UI::Game
