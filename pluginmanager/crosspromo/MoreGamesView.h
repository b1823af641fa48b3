#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "pluginmanager/crosspromo/AppBanner.h"

namespace PM {

// What the template of the window "More games" consists of.
class MoreGamesView : public engine::Component {
    DESCRIBED(MoreGamesView)

public:
    engine::Handle<engine::Canvas> canvas; // off until there is something to see
    engine::Handle<engine::Image> dimmer;
    engine::Handle<AppBanner> banner;
    engine::Handle<engine::ScrollView> scrollView; // the grid, whose content holds the games
    engine::Handle<engine::LayoutElement> scrollViewLayout;
    engine::Handle<engine::OutsideButton> close;
};

} // namespace PM
