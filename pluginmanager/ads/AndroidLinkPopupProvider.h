#pragma once

#include "engine/device/Dialogs.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// An advert without a network: a popup whose title, text and address the configuration sets with
// "LINK_POPUP_TITLE", "LINK_POPUP_TEXT" and "LINK_POPUP_URL".
class AndroidLinkPopupProvider : public IProvider, public IAdsProvider {
    DESCRIBED(AndroidLinkPopupProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return isAdShow; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string&) override { return false; }

private:
    void CheckContent();
    void OnAnswer(const engine::Answer<engine::AlertAnswer>& answer);
    void OnButton(const std::string& caption);

    bool isAdShow = false; // one was shown
    bool haveContent = false;
};

} // namespace PM
