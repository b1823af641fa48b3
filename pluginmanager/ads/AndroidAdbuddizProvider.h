#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// A network that tells nothing about its adverts: each ends with its screen, or counts as ended a few seconds
// after it began.
class AndroidAdbuddizProvider : public IProvider, public IAdsProvider {
    DESCRIBED(AndroidAdbuddizProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return isAdShow; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string& variant) override;

private:
    void Show();
    engine::Routine EndLater();

    bool isAdShow = false;
    double endAdTime = 0; // of the last one, in real time
};

} // namespace PM
