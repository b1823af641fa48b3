/*
 * Runs the testers' overlay: a strip of buttons at the top and, below it, one of four screen
 * components that OnCreated adds to the same object. F11 through GetInput and the corner stroke
 * through OnFrame both lead to ShowTesterGUI, which enables the object, takes the game's touches
 * and opens the config editor; HideTesterGUI closes the screens and gives the touches back.
 * displayScreen remembers which content is open, and HideAllScreens runs before a change so that
 * two screens do not overlap. PM_TESTER_GUI_ON reaches Enable or Disable through UpdateParameters,
 * and keepEnabled holds off the latter.
 */
#include "tools/debug/tester/TesterGUI.h"

#include "engine/base/Culture.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Apps.h"
#include "engine/device/Billing.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/input/Input.h"
#include "engine/net/Web.h"
#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMPopup.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/config/XmlLoader.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/TesterScreens.h"
#include "pluginmanager/platform/TouchOwners.h"
#include "pluginmanager/services/NativeDataStorage.h"
#include "tools/debug/tester/ButtonArranger.h"
#include "tools/debug/tester/ConfigEditorGUI.h"
#include "tools/debug/tester/Console.h"
#include "tools/debug/tester/FPSCounter.h"
#include "tools/debug/tester/MemoryCounter.h"
#include "tools/debug/tester/ProvidersGUI.h"
#include "tools/debug/tester/TesterLook.h"
#include "tools/debug/tester/TextDisplayGUI.h"
#include "tools/debug/tester/XmlDisplayGUI.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(TesterGUI) {
    c.Base<Component, GuiHook>().FIELD(EnableGUI).FIELD(sequence).FIELD(testConfigSuffix).FIELD(cornerSize);
}

namespace {

// Set by the first screen that is created and empty until then, which is why IsShown and GetInput
// test it before they use it.
Handle<TesterGUI> testerScreen;

// A key also counts while one types into a field of these screens.
bool WasPressed(Key key) {
    return input.WentDown(key) ||
           (Gui::IsOperated() &&
            std::ranges::any_of(input.TypedKeys(), [&](auto& typed) { return typed.key == key; }));
}

// Looks at the end of the lowercased name, so "AppKey" and "loginSalt" count and "keyName" does
// not. The invariant culture keeps the result the same whatever language the device uses.
bool IsSecret(const std::string& key) {
    std::string name = Culture::Invariant().Lower(key);
    return name.ends_with("key") || name.ends_with("salt");
}

// Fills a new map, so LocalParameters keeps the real values while the table gets dots for a
// secret. An empty secret stays empty, which lets a tester see that it has not been set.
TextMap ShownParameters() {
    TextMap shown;
    for (const auto& [key, value] : PlatformPluginManager::Instance()->LocalParameters())
        shown.Set(key, IsSecret(key) && !value.empty() ? "••••••" : value);
    return shown;
}

} // namespace

Handle<TesterGUI> TesterGUI::Instance() {
    return testerScreen;
}

bool TesterGUI::IsShown() {
    return testerScreen && testerScreen->showsGui;
}

void TesterGUI::GetInput() {
    if (!testerScreen) return;
    // This is static and does not wait for the object's own frames, so F11 can also open a screen
    // that Disable has switched off.
    if (WasPressed(Key::F11)) IsShown() ? testerScreen->HideTesterGUI() : testerScreen->ShowTesterGUI(true);
    if (WasPressed(Key::F10)) ToggleConsole();
}

void TesterGUI::OnCreated() {
    // Cleared before the early returns: OnDisabled calls HideTesterGUI while this is set, and that
    // needs the four screens added further down.
    showsGui = false;
    if (testerScreen) return Object().Destroy(); // there is one already
    testerScreen = this;
    PluginManager::StartPluginManager(); // where a designer shows this screen alone
    if (!PlatformPluginManager::Instance()) {
        LogWarning("The tester screen shows nothing without --partners");
        return Object().Destroy();
    }
    providersGUI = Object().Add<ProvidersGUI>();
    configEditorGUI = Object().Add<ConfigEditorGUI>();
    xmlDisplayGUI = Object().Add<XmlDisplayGUI>();
    textDisplayGUI = Object().Add<TextDisplayGUI>();
    // The campaign's name and address become the headings over the two columns of the table.
    configEditorGUI->CampaignDownloadedEvent.Add(
        this, [this](const std::string& name, const std::string& url, const TextMap& values) {
            HideAllScreens();
            displayScreen = DisplayScreen::Campaign;
            xmlDisplayGUI->Show(values, name, url);
        });
    configEditorGUI->CrossPromoConfigDownloadedEvent.Add(
        this, [this](const std::string& url, const std::string& text) {
            ShowText("Cross Promo Config", url, text);
        });
    // The stroke gets its settings once, here; a later change of cornerSize or sequence does not
    // reach it.
    stroke.cornerSize = cornerSize;
    stroke.SetSequence(sequence);
    CreateCounters();
    // The button only raises the event in ResetInapps; this listener does the work for the store,
    // and a game can add its own beside it.
    ResetInappsEvent.Add(this, [] { ConsumePurchases(); });
    PluginManager::PluginManagerIsReadyEvent.Add(this, &TesterGUI::UpdateParameters);
    PlatformPluginManager::ConfigurationWasChangedEvent.Add(this, &TesterGUI::UpdateParameters);
}

// They stand elsewhere, so they also work while this screen is switched off.
void TesterGUI::CreateCounters() const {
    Handle<SceneObject> parent = &PMProvidersManager::Instance()->Object();
    FPSCounter::Create(parent);
    MemoryCounter::Create(parent);
}

// "TRUE" in any case of letters enables the screen. Every other value, an empty one included,
// disables it unless keepEnabled is set.
void TesterGUI::UpdateParameters() {
    std::string isOn = PluginManager::GetRemoteParameter("PM_TESTER_GUI_ON");
    PMLogger::Info(*this, "UpdateParameters - PM_TESTER_GUI_ON: " + isOn, LogPriority::High);
    PMLogger::Info(
        *this,
        [] {
            return "Config url in plist: " +
                   XmlLoader::DeleteUrlParameters(PluginManager::GetLocalParameter("xmlUrl"));
        },
        LogPriority::High);
    if (EqualsIgnoringCase(isOn, "TRUE"))
        Enable();
    else if (!keepEnabled)
        Disable();
}

void TesterGUI::Enable() {
    EnableGUI = true;
    Object().SetActive(true);
}

void TesterGUI::Disable() {
    EnableGUI = false;
    Object().SetActive(false);
}

// When the configuration switches the object off while the screen is open, this gives the touches
// back and lets listeners hear WasHiddenEvent.
void TesterGUI::OnDisabled() {
    if (showsGui) HideTesterGUI();
}

void TesterGUI::ShowTesterGUI(bool keeps) {
    PMLogger::Info(*this, "ShowTesterGUI");
    // Comes first because the object may be inactive, for example when F11 is pressed after the
    // configuration said no.
    Enable();
    // Each opening sets this anew, so a stroke after an F11 opening lets the configuration disable
    // the screen again.
    keepEnabled = keeps;
    showsGui = true;
    Console::ChangeDebugButtonPosition(true);
    ShowScreen(DisplayScreen::ConfigEditor);
    PlatformPluginManager::Instance()->touchOwners->Take(this);
    PMLogger::Info(*this, "WasShownEvent");
    // Set before the event, so that a listener which asks WasShown already gets true.
    wasShown = true;
    WasShownEvent.Raise();
}

void TesterGUI::HideTesterGUI() {
    PMLogger::Info(*this, "HideTesterGUI");
    showsGui = false;
    HideAllScreens();
    Console::ChangeDebugButtonPosition(false);
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->touchOwners->GiveBack(this);
    if (FPSCounter::IsFpsShown()) FPSCounter::ResetMinimumFPS(1.5f, 3);
    WasHiddenEvent.Raise();
}

void TesterGUI::HideAllScreens() {
    configEditorGUI->HideConfigEditorGUI();
    providersGUI->HideProvidersGUI();
    xmlDisplayGUI->Hide();
    textDisplayGUI->Hide();
}

// Opens the three screens that need no download. Campaign and CrossPromoConfig depend on content
// that has just arrived, so the handlers in OnCreated and ShowText set displayScreen for them
// themselves.
void TesterGUI::ShowScreen(DisplayScreen next) {
    HideAllScreens();
    displayScreen = next;
    switch (next) {
    case DisplayScreen::Plist: return xmlDisplayGUI->Show(ShownParameters());
    case DisplayScreen::ProvidersList: return providersGUI->ShowProvidersGUI();
    default: return configEditorGUI->ShowConfigEditorGUI(testConfigSuffix);
    }
}

// Serves the help text as well as the cross promo configuration; both count as CrossPromoConfig,
// so DrawSwitches offers the same buttons for either.
void TesterGUI::ShowText(const std::string& title, const std::string& url, const std::string& text) {
    HideAllScreens();
    displayScreen = DisplayScreen::CrossPromoConfig;
    textDisplayGUI->Show(title, url, text);
}

void TesterGUI::OnFrame() {
    // While EnableGUI is false the stroke is not even followed. The same stroke closes an open
    // screen, and one opened this way passes false, so a later configuration can take it away.
    if (EnableGUI && stroke.FollowTouch()) showsGui ? HideTesterGUI() : ShowTesterGUI(false);
}

void TesterGUI::OnGui(Gui& gui) {
    // The strip takes 0.15 of the screen's height, and the arranger gets half of that, 0.075. A
    // press runs its action in the middle of drawing; the buttons after it are still drawn in this
    // pass, even after HideTesterGUI.
    gui.Box(PMUtils::MakeRect(0, 0, 1, TesterLook::stripHeightRatio), "", TesterLook::Background());
    ButtonArranger buttons(6, TesterLook::stripHeightRatio / 2, TesterLook::Button(), 0);
    if (buttons.FirstGUIButton(gui, "Open HELP")) OpenHelp();
    if (buttons.NextGUIButton(gui, "Clear all Prefs")) AskToClearAllPrefs();
    if (buttons.NextGUIButton(gui, "Back From Background Event")) PluginManager::TriggerBackFromBackground();
    if (buttons.NextGUIButton(gui, "Toggle FPS")) ToggleFps();
    if (buttons.NextGUIButton(gui, "HIDE Tester GUI 3.1.0")) HideTesterGUI();
    if (PMLogger::Debug())
        buttons.SkipButton();
    else if (buttons.NextGUIButton(gui, "FORCE DEBUG LOG"))
        ForceDebugLog();
    if (buttons.NextGUIButton(gui, "Reset\nInapps")) ResetInapps();
    DrawSwitches(gui, buttons);
    if (buttons.NextGUIButton(gui, "Quit game")) {
        PMLogger::Info(*this, "QuitGame", LogPriority::Low);
        application.Quit();
    }
    if (buttons.NextGUIButton(gui, "Log Last 10 Ads (" + PMActivityTracker::LastAdDisplayed() + ")"))
        LogLastAds();
}

// To the two of the three main screens that are not open.
void TesterGUI::DrawSwitches(Gui& gui, ButtonArranger& buttons) {
    struct Switch {
        DisplayScreen screen;
        const char* caption;
    };
    constexpr Switch editor = {DisplayScreen::ConfigEditor, "Show Config Editor"};
    constexpr Switch providers = {DisplayScreen::ProvidersList, "Show Providers"};
    constexpr Switch parameters = {DisplayScreen::Plist, "Show Plist"};
    // The editor comes first unless it is open, and the parameters second unless they are. With
    // the editor open the pair is providers and parameters, with the parameters open it is editor
    // and providers, and in the remaining cases it is editor and parameters.
    Switch first = displayScreen == DisplayScreen::ConfigEditor ? providers : editor;
    Switch second = displayScreen == DisplayScreen::Plist ? providers : parameters;
    for (const Switch& each : {first, second}) {
        if (buttons.NextGUIButton(gui, each.caption)) ShowScreen(each.screen);
    }
}

void TesterGUI::OpenHelp() {
    std::string url = PluginManager::GetLocalParameter("PM_TESTER_HELP_URL");
    // What Web::IsContent turns down is handed to the device to open; the rest is fetched and
    // shown as text below the strip.
    if (!Web::IsContent(url)) return (void)Device::Get<Apps>().OpenAddress(url);
    Web::Get(url).Then(this, [this, url](const Answer<HttpAnswer>& answer) {
        // The tester may have closed the screen before the answer came, and the text would then
        // appear over the game without its strip. A failed fetch leaves the open screen as it is.
        if (showsGui && answer.Value().Ok()) ShowText("HELP", url, answer.Value().Text());
    });
}

void TesterGUI::AskToClearAllPrefs() {
    PMPopup::ShowNativePopup("Clear all Prefs", "Really delete all settings and all progress?",
                             {"CLEAR", "CANCEL"})
        .Then(this, [this](const Answer<AlertAnswer>& answer) {
            // CANCEL and a popup that failed both leave the data alone.
            if (answer.Succeeded() && answer.Value().caption == "CLEAR") ClearAllPrefs();
        });
}

// The running game would store its old state again, so it begins anew.
void TesterGUI::ClearAllPrefs() {
    // Hiding gives the touches back before the game starts over. Both stores are emptied before
    // ClearAllAndReinitialize, so that the new start does not pick up old values from them.
    HideTesterGUI();
    preferences.DeleteAll();
    NativeDataStorage::ResetValues();
    PMLogger::Info(*this, "Prefs cleared!");
    Core::Data()->ClearAllAndReinitialize();
}

void TesterGUI::ToggleFps() {
    FPSCounter::IsFpsShown() ? FPSCounter::HideFPS() : FPSCounter::ShowFPS();
}

void TesterGUI::ForceDebugLog() {
    PMLogger::EnableDebug();
    TesterScreens::Open("PMSDKConsole", &PlatformPluginManager::Instance()->Object());
    PMLogger::Info("Force enabled DEBUG log");
    // Follows the opening of the console, so that its button takes the place that suits the strip
    // being open or not.
    Console::ChangeDebugButtonPosition(IsShown());
}

void TesterGUI::ToggleConsole() {
    // ForceDebugLog opens the console, so the instance is fetched after this line and not before.
    if (!PMLogger::Debug() || !Console::Instance()) ForceDebugLog();
    Handle<Console> console = Console::Instance();
    console->IsShown() ? console->HideConsole() : console->ShowConsole();
}

void TesterGUI::ResetInapps() const {
    PMLogger::Info(*this, "ResetInapps not implemented for PM on this platform!");
    ResetInappsEvent.Raise();
}

// What the store no longer knows as bought can be bought anew.
void TesterGUI::ConsumePurchases() {
    Billing& billing = Device::Get<Billing>();
    for (const StorePurchase& purchase : billing.Purchases())
        billing.Consume(purchase.productId, purchase.purchaseToken);
}

void TesterGUI::LogLastAds() {
    const std::deque<std::string>& last = PMActivityTracker::Last10AdsDisplayed();
    // An empty list gets this one line, and the loop below then does nothing. Otherwise the
    // numbers start at 0, so three adverts are logged as Ad[0] to Ad[2].
    if (last.empty()) PMLogger::Info("Last 10 ads: NONE");
    for (std::size_t i = 0; i < last.size(); ++i)
        PMLogger::Info("Ad[" + engine::ToText(int(i)) + "]: " + last[i]);
}

} // namespace PM::Testing
