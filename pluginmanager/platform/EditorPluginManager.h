#pragma once

#include "engine/ui/Gui.h"
#include "pluginmanager/platform/EditorServices.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

// The platform manager for designers, who look at a single scene or template. It has our own promotion, but
// no partner and no service, and draws its dialogs in immediate controls.
class EditorPluginManager : public PlatformPluginManager, public engine::GuiHook {
    DESCRIBED(EditorPluginManager)

public:
    void Initialize() override;
    void BlockBackFromBackground() override;
    bool TryShowAd(const SharedAd& ad) override;
    bool TryShowMoreGames(const SharedAd& ad) override;
    PlatformServices& Services() override { return services; }

    // The answers are the events that a device's dialogs raise. A second call replaces the first.
    void ShowNativePopup(const std::string& title, const std::string& message, const Texts& buttons);
    void ShowNativePrompt(const std::string& title, const std::string& message, const Texts& placeholders,
                          const std::string& buttonsOk, const std::string& buttonsCancel);

    void OnPaused(bool isPaused) override;
    void OnGui(engine::Gui& gui) override;

protected:
    void InitUtilityProviders() override;
    void InitAdProviders() override;

private:
    struct Alert {
        std::string title, message;
        Texts buttons;
    };
    struct Prompt {
        std::string title, message;
        Texts fields; // as typed so far
        std::string ok, cancel;
    };

    void ReadLocalParameters();
    engine::Handle<IProvider> ProviderOf(const Ad& ad) const; // one with full-screen adverts
    void DrawAlert(engine::Gui& gui);
    void DrawPrompt(engine::Gui& gui);
    static void TellTyped(const Texts& fields);

    EditorServices services;
    std::optional<Alert> alert; // lies over the prompt
    std::optional<Prompt> prompt;
    bool isNew = false; // one of them has opened in this frame
};

} // namespace PM
