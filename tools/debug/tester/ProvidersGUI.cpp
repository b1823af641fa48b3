/*
 * Lists the advert providers on screen, with buttons that load and show their adverts for a test.
 * While the window shows, OnFrame has the started providers asked about every two seconds what is
 * loaded, and DrawTests picks the buttons from cachedAds, availableVideoProviders and bannerShown.
 * ShowAd runs TryShow, which sets adIsCurrentlyDisplayed; this keeps OnGui from drawing until an
 * event or a failure clears it. ShowProvidersGUI has to come first, because it subscribes to those
 * events. A loaded configuration text takes the list's place until it is cleared.
 */
#include "tools/debug/tester/ProvidersGUI.h"

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Guarded.h"
#include "engine/base/Text.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMPopup.h"
#include "pluginmanager/common/PMUtils.h"
#include "tools/debug/tester/TesterLook.h"

#include <map>

namespace PM::Testing {

using namespace engine;

DESCRIBE(ProvidersGUI) {
    c.Base<Component, GuiHook>();
}

namespace {

constexpr const char* adVariant = "TesterGUI";
constexpr double cacheRefreshInterval = 2; // real seconds
constexpr float listWidthRatio = 0.8f;     // of the screen's width
constexpr float labelWidthRatio = 0.11f;
constexpr float providerHeightRatio = 0.08f; // of its height

const char* NameOf(PMAdType type) {
    if (type == PMAdType::Banner) return "banner";
    return type == PMAdType::Video ? "video" : "interstitial";
}

GuiPlace Cell() {
    return GuiPlace::Size(float(PMUtils::GetPixelWidth(labelWidthRatio)),
                          float(PMUtils::GetPixelHeight(providerHeightRatio)));
}

void DrawTruth(Gui& gui, bool isTrue) {
    Color color = isTrue ? Color{0, 1, 0} : Color{1, 0, 0};
    gui.Label(Cell(), isTrue ? "TRUE" : "FALSE",
              PMUtils::CreateStyle(Gui::Skin().label, color, Color::Black(), TextAlignment::MiddleCentre));
}

void DrawName(Gui& gui, const std::string& text) {
    GuiStyle style = PMUtils::CreateStyle(Gui::Skin().label, Color::Black(), TextAlignment::MiddleCentre);
    gui.Label(Cell(), text, PMUtils::Fitted(style, text, Cell().size));
}

// Sorted, without the one that stands for none.
std::map<std::string, Handle<IProvider>> StartedProviders() {
    // The map orders by key, so rows keep their order between frames.
    std::map<std::string, Handle<IProvider>> sorted;
    for (const auto& [key, provider] : PMProvidersManager::Instance()->Started()) {
        if (!EqualsIgnoringCase(key, "empty")) sorted.emplace(key, provider);
    }
    return sorted;
}

} // namespace

void ProvidersGUI::OnCreated() {
    guiDepth = 1;
    showsGui = false;
}

void ProvidersGUI::ShowProvidersGUI() {
    PMLogger::Info(*this, "2.9.0. ShowProvidersGUI");
    FollowAdverts();
    // Cleared so that the window draws again even if an earlier advert never told of its end;
    // cachedAds, availableVideoProviders and bannerShown keep their contents.
    adIsCurrentlyDisplayed = false;
    providersConfigText.clear();
    showsGui = true;
}

void ProvidersGUI::HideProvidersGUI() {
    following.clear();
    failing.End();
    showsGui = false;
}

void ProvidersGUI::FollowAdverts() {
    // ShowProvidersGUI may be called repeatedly; without this each call would add another set of
    // subscriptions.
    following.clear();
    auto back = [this](auto&&...) { adIsCurrentlyDisplayed = false; };
    auto tellBack = [this](const std::string& why) {
        PMLogger::Info(*this, why);
        adIsCurrentlyDisplayed = false;
    };
    // [=] copies tellBack into the handler, because the local one is gone when this method
    // returns.
    following.push_back(PluginManager::EnableAllTouchesEvent.Add(
        [=] { tellBack("Received EnableAllTouchesEvent (Ad closed) - show providers list."); }));
    following.push_back(PluginManager::BackFromBackgroundEvent.Add([=] {
        // Coming to the foreground ends nothing while the manager still reports an advert in the
        // background.
        if (!PluginManager::IsBackgroundAdActive()) tellBack("BackFromBackground - show providers list.");
    }));
    following.push_back(PluginManager::InterstitialClickedEvent.Add([=](const std::string& provider) {
        tellBack("InterstitialClickedEvent: " + provider + ". Show providers list.");
    }));
    following.push_back(
        PluginManager::EndOfAdEvent.Add([=] { tellBack("EndOfAdEvent. Show providers list."); }));
    following.push_back(PluginManager::VideoWatchedWithSuccessEvent.Add(back));
    following.push_back(PluginManager::VideoWatchingCancelledEvent.Add(back));
    following.push_back(PluginManager::FailWhileWatchingVideoEvent.Add(back));
}

// The plug-in manager tells of no failure of an advert that it has not asked for itself.
void ProvidersGUI::FollowFailure(const Handle<IProvider>& provider) {
    // One subscription is held, so the new one takes the place of that for the provider tried
    // before.
    if (auto adverts = As<IAdsProvider>(provider))
        failing = adverts->AdFailEvent.Add([this] { adIsCurrentlyDisplayed = false; });
}

void ProvidersGUI::CacheAd(const std::string& key, Handle<IProvider> provider) {
    PMLogger::Info(*this, "CacheAd: " + key);
    // Needs a provider that is an ICachedInterstitial; DrawTests offers the button for those
    // alone.
    As<ICachedInterstitial>(provider)->CacheInterstitial(adVariant);
}

void ProvidersGUI::ShowAd(const std::string& key, Handle<IProvider> provider, PMAdType type) {
    std::string what = std::string("ShowAd ") + NameOf(type);
    PMLogger::Info(*this, what + ", provider: " + key);
    // Stays false if TryShow does not run to its end, so that also counts as a failure.
    bool isShown = false;
    Guarded(what, [&] { isShown = TryShow(key, provider, type); });
    PMLogger::Info(*this, what + (isShown ? " SUCCESS for " : " FAIL for ") + key);
    if (isShown) return;
    // For adverts other than banners TryShow sets this before it asks the provider, so a refusal
    // has to take it back or the window would stay hidden.
    adIsCurrentlyDisplayed = false;
    PMPopup::ShowNativePopup("ShowAd FAIL", what + " FAILED for " + key + "\nCheck log for more info.",
                             {"OK"});
}

// It counts as shown before its partner is asked, because it may have ended when the call returns.
bool ProvidersGUI::TryShow(const std::string& key, const Handle<IProvider>& provider, PMAdType type) {
    // A banner leaves adIsCurrentlyDisplayed alone, so the window stays in view with the button
    // that hides it.
    if (type == PMAdType::Banner) {
        bool isShown = As<IBannerProvider>(provider)->ShowBanner(BannerPosition::BottomCenter);
        if (isShown) bannerShown = key;
        return isShown;
    }
    FollowFailure(provider);
    adIsCurrentlyDisplayed = true;
    if (type != PMAdType::Video) return As<IAdsProvider>(provider)->ShowAd(adVariant);
    // The video counts as used up: the row offers Cache VIDEO again until RefreshCachedStatus
    // finds one available.
    availableVideoProviders.erase(key);
    As<IVideoAds>(provider)->ShowVideoForCoin(adVariant);
    // No answer is taken from ShowVideoForCoin, so true means only that the call returned; a later
    // failure comes through the events.
    return true;
}

void ProvidersGUI::HideBanner() {
    const Handle<IProvider>* provider = PMProvidersManager::Instance()->Started().Find(bannerShown);
    // Cleared even when the provider is no longer started, so that the rows offer Show BANNER
    // again; the lookup before it needs the key.
    bannerShown.clear();
    if (provider) As<IBannerProvider>(*provider)->HideBanner();
}

void ProvidersGUI::OnFrame() {
    // Real time runs on while the game stands. After a refresh at 10.0, 11.9 is too early and 12.1
    // is due.
    bool isDue = Clock::RealTime() - lastCacheRefreshTime > cacheRefreshInterval;
    if (showsGui && isDue && PMProvidersManager::Instance()) RefreshCachedStatus();
}

void ProvidersGUI::RefreshCachedStatus() {
    lastCacheRefreshTime = Clock::RealTime();
    PMLogger::Info(
        *this, [&] { return Format("RefreshCachedStatus at: {0}", lastCacheRefreshTime); }, LogPriority::Low);
    for (const auto& [key, provider] : StartedProviders()) {
        if (!provider->isProviderEnable || cachedAds.contains(key)) continue;
        auto adverts = As<ICachedInterstitial>(provider);
        // cachedAds and availableVideoProviders only grow here; pressing Show AD or showing a
        // video takes a key out.
        if (adverts && adverts->IsInterstitialCached()) cachedAds.insert(key);
        auto videos = As<IVideoAds>(provider);
        if (videos && !availableVideoProviders.contains(key) && videos->IsVideoAvailable())
            availableVideoProviders.insert(key);
    }
}

void ProvidersGUI::LoadProvidersConfig(std::string_view platform) {
    std::string name = "PluginManager/common/pm_" + std::string(platform) + "_providers_data.csv";
    std::optional<Path> file = folders.FindContent(name);
    // A missing, unreadable or empty file gives an empty text, with which OnGui draws the list.
    providersConfigText = file ? ReadText(*file).value_or("") : "";
    scrollPosition = {};
    if (providersConfigText.empty())
        PMLogger::Warning(*this, "Providers file not found in Resources catalog! " + name);
}

void ProvidersGUI::OnGui(Gui& gui) {
    if (adIsCurrentlyDisplayed) return;
    Rect area = PMUtils::MakeRect(0, TesterLook::stripHeightRatio, 1, 0.7f);
    gui.Box(area, "", PMUtils::CreateBackgroundBoxStyle({0, 1, 1}, 0.85f));
    DrawSideButtons(gui);
    // Narrowed after the box, so the background reaches behind the side buttons while the list
    // stops at 0.8 of the width.
    area.width *= listWidthRatio;
    TesterLook::WideScrollbars wide(0.05f);
    // Readiness is asked first: a configuration loaded earlier appears once the manager is ready.
    if (!PluginManager::IsPluginManagerReady())
        DrawWaiting(gui);
    else if (!providersConfigText.empty())
        DrawConfig(gui, area);
    else
        DrawList(gui, area);
}

void ProvidersGUI::DrawSideButtons(Gui& gui) {
    Rect place = PMUtils::MakeRect(0.8f, 0.15f, 0.2f, 0.1f, true);
    auto button = [&](const char* caption) {
        bool isPressed =
            gui.Button(place, caption, PMUtils::Fitted(TesterLook::Button(), caption, place.Size()));
        // Each button stands below the one before, so the order of the calls is the order on the
        // screen.
        place.y += place.height;
        return isPressed;
    };
    // An empty text brings back the list, which DrawList reads anew from the manager each time.
    if (button("Refresh Providers")) providersConfigText.clear();
    if (button("Show Android Configuration")) LoadProvidersConfig("android");
    if (button("Show iOS Configuration")) LoadProvidersConfig("ios");
    if (button("Show Amazon Configuration")) LoadProvidersConfig("amazon");
}

void ProvidersGUI::DrawWaiting(Gui& gui) const {
    GuiStyle text = TesterLook::Text();
    text.textColor = Color::Black();
    gui.Label(PMUtils::MakeRect(0.3f, 0.3f, 0.3f, 0.1f), "Waiting for PM ready event", text);
    if (gui.Button(PMUtils::MakeRect(0.3f, 0.4f, 0.3f, 0.1f), "Start PM again", TesterLook::Button()))
        PluginManager::StartPluginManager();
}

void ProvidersGUI::DrawConfig(Gui& gui, const Rect& area) {
    GuiStyle style = PMUtils::CreateStyle(Gui::Skin().label, Color::Black());
    scrollPosition = gui.Scroll(area, scrollPosition, [&] { gui.TextArea({}, providersConfigText, style); });
}

void ProvidersGUI::DrawList(Gui& gui, const Rect& area) {
    // A separate map, so a test button pressed in a row cannot upset the loop over it.
    std::map<std::string, Handle<IProvider>> started = StartedProviders();
    std::set<std::string> others;
    for (const auto& [key, record] : PMProvidersManager::Instance()->ProvidersData()) {
        if (!started.contains(key)) others.insert(key);
    }
    gui.Area(area, [&] {
        gui.Row([&] {
            for (const char* title : {"Provider", "Initialized", "Available"}) DrawName(gui, title);
            GuiPlace rest = GuiPlace::Size(0.3f * area.width, Cell().size.y);
            gui.Label(rest, "TEST SHOW (BETA)",
                      PMUtils::CreateStyle(Gui::Skin().label, Color::Black(), TextAlignment::MiddleCentre));
        });
        // Below the title row with a gap of 4: an area 700 high with cells of 80 leaves a list at
        // 84, 616 high.
        Rect list = {0, Cell().size.y + 4, area.width, area.height - Cell().size.y - 4};
        scrollPosition = gui.Scroll(list, scrollPosition, [&] {
            for (const auto& [key, provider] : started) gui.Row([&] { DrawRow(gui, key, provider); });
            for (const std::string& key : others) {
                gui.Row([&] {
                    DrawName(gui, key);
                    DrawTruth(gui, false);
                    DrawTruth(gui, true);
                });
            }
        });
    });
}

void ProvidersGUI::DrawRow(Gui& gui, const std::string& key, const Handle<IProvider>& provider) {
    DrawName(gui, key + " " + provider->pluginVersion);
    DrawTruth(gui, true);
    DrawTruth(gui, provider->isProviderEnable);
    if (provider->isProviderEnable) DrawTests(gui, key, provider);
}

void ProvidersGUI::DrawTests(Gui& gui, const std::string& key, const Handle<IProvider>& provider) {
    // Up to three buttons of 0.12 and three cells of 0.11 take 0.69 of the screen's width, within
    // the list's 0.8, spacing not counted.
    GuiPlace place = GuiPlace::Size(0.12f * float(PMUtils::GetPixelWidth(1)), Cell().size.y);
    auto button = [&](const char* caption) {
        return gui.Button(place, caption, PMUtils::Fitted(TesterLook::Button(), caption, place.size));
    };
    bool canCache = static_cast<bool>(As<ICachedInterstitial>(provider));
    if (As<IAdsProvider>(provider)) {
        if (canCache && !cachedAds.contains(key)) {
            if (button("Cache AD")) CacheAd(key, provider);
        } else if (button("Show AD")) {
            // Forgotten before the attempt, so a provider that caches offers Cache AD until
            // RefreshCachedStatus finds a loaded advert.
            cachedAds.erase(key);
            ShowAd(key, provider, PMAdType::Interstitial);
        }
    }
    if (As<IBannerProvider>(provider)) {
        // One banner is tracked for the whole list, so while it shows, each row with banners
        // offers to hide that same one.
        if (!bannerShown.empty()) {
            if (button("Hide BANNER")) HideBanner();
        } else if (button("Show BANNER")) {
            ShowAd(key, provider, PMAdType::Banner);
        }
    }
    if (auto videos = As<IVideoAds>(provider)) {
        if (!availableVideoProviders.contains(key)) {
            // The button stays until RefreshCachedStatus sees the video as available, since
            // nothing here waits for it.
            if (button("Cache VIDEO")) videos->CacheVideo(adVariant);
        } else if (button("Show VIDEO")) {
            ShowAd(key, provider, PMAdType::Video);
        }
    }
}

} // namespace PM::Testing
