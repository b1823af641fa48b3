/*
 * Shows one kind of promotion per method and takes it away again. A method that opens something
 * lasting first calls TakeAway, then leaves in takeAway the function that undoes it. OnFrame turns
 * the back key into GoBack, which runs that function or, when there is none, quits. Questions go
 * another way: BeginQuestion blocks the keys, and the popup and prompt events start EndQuestion,
 * which frees them.
 */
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

namespace {

constexpr int posterId = 1; // as in the page's scene

} // namespace

DESCRIBE(PartnersPage) {
    c.Base<Component>().FIELD(world);
    c.METHOD(ShowAdvert).METHOD(ShowStrip).METHOD(ShowIcons).METHOD(ShowMoreGames);
    c.METHOD(ShowPoster).METHOD(ShowAlert).METHOD(ShowPrompt).METHOD(ShowToolkit);
}

void PartnersPage::OnStarted() {
    PluginManager::StartPluginManager(); // the first press shows something
    auto answered = [this](const auto&...) { Start(EndQuestion()); };
    PluginManager::PopupButtonClickEvent.Add(this, answered);
    PluginManager::PromptWithOneFieldFinishedEvent.Add(this, answered);
    PluginManager::PromptCancelledEvent.Add(this, answered);
}

void PartnersPage::OnFrame() {
    // A press counts when neither this frame nor the last was covered, so the key that closes an
    // outside screen does not also leave the page.
    bool isCovered = isAsking || OutsideScreen::IsAnyOpen();
    bool wasFree = !std::exchange(wasCovered, isCovered);
    bool wantsBack = input.WentDown(Key::Escape) || input.ButtonWentDown("Back");
    if (wasFree && !isCovered && wantsBack) GoBack();
}

void PartnersPage::GoBack() {
    if (!takeAway) return application.Quit();
    TakeAway();
}

void PartnersPage::TakeAway() {
    // The field is emptied before the old function runs, so a repeated call finds nothing to do.
    if (takeAway) std::exchange(takeAway, nullptr)();
}

void PartnersPage::ShowAdvert() {
    PluginManager::ShowAdWithVariant("", true); // without the rests between adverts
}

void PartnersPage::ShowStrip() {
    TakeAway();
    PluginManager::ShowBanner();
    takeAway = [] { PluginManager::HideBanner(); };
}

void PartnersPage::ShowIcons() {
    TakeAway();
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    auto icons = platform ? As<IBannerProvider>((*platform->providers)["II"]) : nullptr;
    // On this return takeAway stays empty, so the back key would quit.
    if (!icons || !icons->ShowBanner(BannerPosition::BottomCenter)) return;
    takeAway = [icons] { icons->HideBanner(); };
}

void PartnersPage::ShowMoreGames() {
    PluginManager::ShowMoreGames();
}

void PartnersPage::ShowPoster() {
    TakeAway(); // the icons would leave it no game
    world->SetActive(true);
    PluginManager::RegisterSceneInteractiveIcon(posterId);
    ShowInPlaceOfPage([world = world] {
        PluginManager::UnregisterSceneInteractiveIcon(posterId, 0);
        world->SetActive(false);
    });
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
    // Null with another kind of manager: no question begins, and the keys stay with the page.
    auto manager = As<EditorPluginManager>(PlatformPluginManager::Instance());
    if (!manager) return nullptr;
    isAsking = true;
    EventDispatcher::Current()->SetSendsNavigation(false);
    return manager;
}

Routine PartnersPage::EndQuestion() {
    co_await NextFrame(2); // the key that has answered it presses nothing here
    // The first OnFrame to see false here still finds wasCovered true, so back works again one
    // frame later.
    isAsking = false;
    EventDispatcher::Current()->SetSendsNavigation(true);
}

void PartnersPage::ShowToolkit() {
    TakeAway();
    Handle<SceneObject> sampler = resources.Load<Template>("PluginManager/Toolkit/Sampler")->Create();
    ShowInPlaceOfPage([sampler] { sampler->Destroy(); });
}

// Callers run TakeAway first, since the assignment to takeAway would drop an earlier removal
// without running it.
void PartnersPage::ShowInPlaceOfPage(std::function<void()> takeOtherAway) {
    Handle<SceneObject> page = Object().Child("Page");
    // Read while the page is still active; the removal activates the page before it selects this
    // button again.
    Handle<SceneObject> button = EventDispatcher::Current()->Selected();
    page->SetActive(false);
    takeAway = [takeOtherAway = std::move(takeOtherAway), page, button] {
        takeOtherAway();
        page->SetActive(true);
        EventDispatcher::Current()->SetSelected(button);
    };
}

} // namespace PM
