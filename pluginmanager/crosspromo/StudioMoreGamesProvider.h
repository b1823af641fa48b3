#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Opens the window "More games" when its turn comes.
class StudioMoreGamesProvider : public IProvider, public IAdsProvider, public ITouchesDisablingPossible {
    DESCRIBED(StudioMoreGamesProvider)

public:
    engine::Event<> StartOfMoreGamesEvent;

    static engine::Handle<StudioMoreGamesProvider> Instance();
    static bool IsShowed();
    static void EndOfMoreGames();

    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    bool IsAdShowed() const override { return false; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string& variant) override;
};

} // namespace PM
