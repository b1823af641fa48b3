/*
 * Puts the studio's network name into the general advert screen and strip, and turns the closing
 * of a card and a click on a strip into events.
 */
#include "pluginmanager/ads/StudioAdverts.h"

#include "pluginmanager/partners/AdvertScreen.h"

namespace PM {

using namespace engine;

DESCRIBE(StudioAdverts) {
    c.Base<Component>();
}

bool StudioAdverts::ShowCard() {
    partners::Advert advert;
    advert.network = partners::studio;
    // The screen can outlive this component, so the callback holds a handle and raises nothing
    // once the component is gone.
    advert.closed = [self = Handle<StudioAdverts>(this)](bool) {
        if (self) self->cardClosed.Raise();
    };
    OutsideScreen::Show(std::make_shared<partners::AdvertScreen>(std::move(advert)));
    return true;
}

bool StudioAdverts::ShowStrip(BannerPosition position) {
    strip.Show(std::string(partners::studio), position, [this] { stripClicked.Raise(); });
    return strip.IsShown();
}

void StudioAdverts::HideStrip() {
    strip.Hide();
}

} // namespace PM
