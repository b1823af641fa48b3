#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"
#include "pluginmanager/partners/AdvertStrip.h"

namespace PM {

// The studio's own set of adverts: one of its games as a card over the whole screen, or as a strip.
class StudioAdverts : public engine::Component {
    DESCRIBED(StudioAdverts)

public:
    engine::Event<> cardClosed;
    engine::Event<> stripClicked;

    bool ShowCard();
    bool ShowStrip(BannerPosition position);
    void HideStrip();

private:
    partners::AdvertStrip strip;
};

} // namespace PM
