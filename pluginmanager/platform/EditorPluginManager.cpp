/*
 * Runs the plug-in manager inside the editor: it reads a local configuration, starts a few
 * in-house providers and draws popups and prompts itself. An advert request hides the banner,
 * looks its provider up by name and marks the advert as showed only if the provider accepts. A
 * popup or prompt is stored by the Show call, skipped for one OnGui pass, then drawn on each pass
 * until it is answered. The answer clears the stored dialog first and raises the matching
 * PluginManager event after that.
 */
#include "pluginmanager/platform/EditorPluginManager.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "pluginmanager/ads/OlvexAdsProvider.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/crosspromo/InteractiveIconsProvider.h"
#include "pluginmanager/crosspromo/StudioMoreGamesProvider.h"
#include "pluginmanager/platform/EditorDialog.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "pluginmanager/platform/Sessions.h"

namespace PM {

using namespace engine;

DESCRIBE(EditorPluginManager) {
    c.Base<PlatformPluginManager, GuiHook>();
}

void EditorPluginManager::Initialize() {
    PMLogger::Info("initialize editor");
    ReadLocalParameters();
    // Subscribed before the base class initializes, so that a ready event raised in there would
    // still find this handler.
    PluginManager::PluginManagerIsReadyEvent.Add(this,
                                                 [] { PublisherConfig::Instance().doubleAdsOn = false; });
    PlatformPluginManager::Initialize();
}

void EditorPluginManager::ReadLocalParameters() {
    const std::string name = "PluginManager/Editor/editorConfig.xml";
    LogInfo("Load config from path: " + name);
    std::optional<Path> file = folders.FindContent(name);
    std::string text = file ? ReadText(*file).value_or("") : "";
    // A file that is missing, unreadable or empty ends here, and localParameters keeps what it
    // had. Text that is present but does not parse replaces it with an empty map instead.
    if (text.empty()) return LogWarning("WARNING!!! editorConfig not found! Place it under: " + name);
    localParameters = PlistLocalConfig::Instance().LoadAndParsePlist(text).value_or(TextMap());
}

void EditorPluginManager::InitUtilityProviders() {
    StartProvider<OlvexAdsProvider>("OlvexAdsProvider", {"STUDIO"});
}

void EditorPluginManager::InitAdProviders() {
    providerStart->InitCrossPromoMechanism();
    // Each of the two is started only if its tag is not among the started providers, which avoids
    // a second one under the same tag.
    if (!providers->Started().Contains("MG"))
        StartProvider<StudioMoreGamesProvider>("MoreGamesProvider", {"MG"});
    if (!providers->Started().Contains("II"))
        StartProvider<InteractiveIconsProvider>("InteractiveIconsProvider", {"II"});
}

void EditorPluginManager::BlockBackFromBackground() {
    LogInfo("BlockBackFromBackground IS NOT IMPLEMENTED FOR EDITOR");
}

Handle<IProvider> EditorPluginManager::ProviderOf(const Ad& ad) const {
    // Hidden before the lookup, so the banner goes even when no provider is found.
    // InterstitialAdverts allows it again when the advert ends or fails.
    bannersMechanism->HideBannerIfShowed();
    Handle<IProvider> provider = (*providers)[ad.Name()];
    // A provider that exists but offers no full-screen adverts counts as none, so callers may use
    // the cast result without a further check.
    return provider && As<IAdsProvider>(provider) ? provider : nullptr;
}

bool EditorPluginManager::TryShowAd(const SharedAd& ad) {
    Handle<IProvider> provider = ProviderOf(*ad);
    if (!provider || !As<IAdsProvider>(provider)->ShowAd(ad->Variant())) return false;
    // Reached only after the provider has accepted, so a refused advert is not marked.
    ad->AdShowed();
    return true;
}

bool EditorPluginManager::TryShowMoreGames(const SharedAd& ad) {
    PMLogger::Info(*this, [&] { return "TryShowMoreGames: " + ad->Name(); });
    Handle<IProvider> provider = ProviderOf(*ad);
    if (!provider || !As<IAdsProvider>(provider)->ShowMoreGames(ad->Variant())) return false;
    ad->AdShowed();
    return true;
}

void EditorPluginManager::OnPaused(bool isPaused) {
    PMLogger::Info("OVERRIDED ON APPLICATION PAUSE");
    sessions->OnBackFromBackground();
    sessions->OnApplicationPause(isPaused);
}

void EditorPluginManager::ShowNativePopup(const std::string& title, const std::string& message,
                                          const Texts& buttons) {
    alert = {title, message, buttons};
    isNew = true;
}

void EditorPluginManager::ShowNativePrompt(const std::string& title, const std::string& message,
                                           const Texts& placeholders, const std::string& buttonsOk,
                                           const std::string& buttonsCancel) {
    // The placeholders become the starting text of the fields, so accepting without typing returns
    // them unchanged.
    prompt = {title, message, placeholders, buttonsOk, buttonsCancel};
    isNew = true;
}

void EditorPluginManager::OnGui(Gui& gui) {
    if (std::exchange(isNew, false)) return; // or the key that has opened it would answer it
    // While an alert is open the prompt is neither drawn nor asked for keys. It appears on the
    // pass after the alert is answered, so one key press cannot answer both.
    if (alert)
        DrawAlert(gui);
    else if (prompt)
        DrawPrompt(gui);
}

void EditorPluginManager::DrawAlert(Gui& gui) {
    EditorDialog::Box(gui, 0.25f, 0.5f, alert->title, alert->message);
    std::optional<std::size_t> pressed = EditorDialog::Buttons(gui, alert->buttons);
    if (!pressed) return;
    // The caption is copied and the alert cleared before the event is raised. A handler may open
    // another popup, which a later reset would wipe out.
    std::string caption = alert->buttons[*pressed];
    alert.reset();
    PluginManager::PopupButtonClickEvent.Raise(caption);
}

void EditorPluginManager::DrawPrompt(Gui& gui) {
    EditorDialog::Box(gui, 0.25f, 0.5f, prompt->title, prompt->message);
    // The fields share the row from 0.5 to 0.6, above the buttons, and each pass stores the edited
    // text back for the next one.
    for (std::size_t i = 0; i < prompt->fields.size(); ++i)
        prompt->fields[i] = gui.TextField(EditorDialog::Column(i, prompt->fields.size()), prompt->fields[i]);
    bool accepts = gui.Button(PMUtils::MakeRect(0.3f, 0.6f, 0.18f, 0.1f), prompt->ok);
    bool cancels = gui.Button(PMUtils::MakeRect(0.52f, 0.6f, 0.18f, 0.1f), prompt->cancel);
    // Accepting is tested first, so it wins when both happen in one pass.
    if (accepts || EditorDialog::IsAccepted(gui)) {
        // The texts are moved out before the reset destroys the prompt, and the event comes last
        // so that its handler can open a new prompt.
        Texts typed = std::move(prompt->fields);
        prompt.reset();
        TellTyped(typed);
    } else if (cancels || EditorDialog::IsCancelled(gui)) {
        prompt.reset();
        PluginManager::PromptCancelledEvent.Raise();
    }
}

void EditorPluginManager::TellTyped(const Texts& fields) {
    // The number of fields picks the event, since each event has a fixed number of arguments. Any
    // count other than one or two raises neither.
    if (fields.size() == 1) PluginManager::PromptWithOneFieldFinishedEvent.Raise(fields[0]);
    if (fields.size() == 2) PluginManager::PromptWithTwoFieldFinishedEvent.Raise(fields[0], fields[1]);
}

} // namespace PM
