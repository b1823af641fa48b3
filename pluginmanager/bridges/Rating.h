#pragma once

#include "framework/plugins/interfaces/ISocial.h"
#include "pluginmanager/bridges/Relaying.h"

namespace PM::CoreModule {

// Opens the game's page in the store. The store does not tell whether the player has rated, so a while on
// that page counts as a rating.
class Rating : public Relaying<Nembrio::Plugins::IRating> {
public:
    bool IsAvailable() const override { return true; }
    void OpenRatePage(Callback callback) override;
};

} // namespace PM::CoreModule
