#include "pluginmanager/platform/PartnersPage.h"

#include "engine/device/OutsideScreen.h"
#include "engine/input/Input.h"
#include "engine/scene/Application.h"
#include "engine/scene/Template.h"
#include "engine/ui/EventDispatcher.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/platform/EditorPluginManager.h"

namespace PM {

using namespace engine;

DESCRIBE(PartnersPage) {
    c.Base<Component>();
    c.METHOD(ShowAdvert).METHOD(ShowStrip).METHOD(ShowIcons).METHOD(ShowMoreGames);
    c.METHOD(ShowAlert).METHOD(ShowPrompt).METHOD(ShowToolkit);
}

void PartnersPage::OnStarted() {
    PluginManager::StartPluginManager(); // the first press shows something
    auto answered = [this](const auto&...) { Start(EndQuestion()); };
    PluginManager::PopupButtonClickEvent.Add(this, answered);
    PluginManager::PromptWithOneFieldFinishedEvent.Add(this, answered);
    PluginManager::PromptCancelledEvent.Add(this, answered);
}

void PartnersPage::OnFrame() {
    bool isCovered = isAsking || OutsideScreen::IsAnyOpen();
    bool wasFree = !std::exchange(wasCovered, isCovered);
    if (wasFree && !isCovered && input.WentDown(Key::Escape)) GoBack();
}

void PartnersPage::GoBack() {
    if (!takeAway) return application.Quit();
    std::exchange(takeAway, nullptr)();
}

void PartnersPage::ShowAdvert() {
    PluginManager::ShowAdWithVariant("", true); // without the rests between adverts
}

void PartnersPage::ShowStrip() {
    PluginManager::ShowBanner();
    takeAway = [] { PluginManager::HideBanner(); };
}

void PartnersPage::ShowIcons() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    auto icons = platform ? As<IBannerProvider>((*platform->providers)["II"]) : nullptr;
    if (!icons || !icons->ShowBanner(BannerPosition::BottomCenter)) return;
    takeAway = [icons] { icons->HideBanner(); };
}

void PartnersPage::ShowMoreGames() {
    PluginManager::ShowMoreGames();
}

void PartnersPage::ShowAlert() {
    if (Handle<EditorPluginManager> manager = BeginQuestion())
        manager->ShowNativePopup("Alert", "This is how the game asks.", {"Yes", "No"});
}

void PartnersPage::ShowPrompt() {
    if (Handle<EditorPluginManager> manager = BeginQuestion())
        manager->ShowNativePrompt("Prompt", "This is how the game asks for a text.", {"Text"}, "OK",
                                  "Cancel");
}

// The keys belong to the question as long as it is open.
Handle<EditorPluginManager> PartnersPage::BeginQuestion() {
    auto manager = As<EditorPluginManager>(PlatformPluginManager::Instance());
    if (!manager) return nullptr;
    isAsking = true;
    EventDispatcher::Current()->SetSendsNavigation(false);
    return manager;
}

Routine PartnersPage::EndQuestion() {
    co_await NextFrame(2); // the key that has answered it presses nothing here
    isAsking = false;
    EventDispatcher::Current()->SetSendsNavigation(true);
}

void PartnersPage::ShowToolkit() {
    Handle<SceneObject> sampler = resources.Load<Template>("PluginManager/Toolkit/Sampler")->Create();
    Handle<SceneObject> page = Object().Child("Page");
    Handle<SceneObject> button = EventDispatcher::Current()->Selected();
    page->SetActive(false);
    takeAway = [sampler, page, button] {
        sampler->Destroy();
        page->SetActive(true);
        EventDispatcher::Current()->SetSelected(button);
    };
}

} // namespace PM
