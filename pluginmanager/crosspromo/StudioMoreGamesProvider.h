#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Opens the window "More games" when its turn comes. The game's own touches are off meanwhile.
class StudioMoreGamesProvider : public IProvider, public IAdsProvider, public ITouchesDisablingPossible {
    DESCRIBED(StudioMoreGamesProvider)

public:
    engine::Event<> StartOfMoreGamesEvent;

    static engine::Handle<StudioMoreGamesProvider> Instance(); // none before it has started
    static bool IsShowed();
    static void EndOfMoreGames(); // without the window

    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    bool IsAdShowed() const override { return isMoreGamesShowed; }
    bool ShowAd(const std::string&) override { return false; }
    bool ShowMoreGames(const std::string& variant) override;

private:
    engine::Routine End(bool wasShown); // at the end of the frame

    bool isMoreGamesShowed = false;
};

} // namespace PM
