#pragma once

#include "framework/core/Core.h"
#include "framework/plugins/adverts/IMoreGames.h"
#include "framework/plugins/interfaces/IAds.h"

namespace Nembrio::Advertisements {

// Opens the plug-in's list of other games, also for a player who has paid to see no adverts.
class MoreGames : public IMoreGames {
public:
    void Show() override {
        WillShow.Raise();
        Core::Plugins()->Ads().Interstitial().ShowMoreGames();
    }
    bool IsAvailable() const override { return Core::Plugins()->Ads().Interstitial().IsMoreGamesAvailable(); }
};

} // namespace Nembrio::Advertisements
