/*
 * Rotates banners of other apps in one widget, loading their pictures one by one while it already
 * shows the first. StartBannerSequence hides the banner and starts MainLoop, which in each round
 * requests one more picture, picks the next banner with Advance, shows it and waits for the
 * refresh time or a tap. OnPicture ends the wait for a picture through a shared flag. The first
 * picture unfolds the banner; later ones slide in.
 */
#include "pluginmanager/crosspromo/AppBanner.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/render/Screen.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/MoreGamesChoice.h"
#include "pluginmanager/crosspromo/PMMGAppList.h"

namespace PM {

using namespace engine;

DESCRIBE(AppBanner) {
    c.Base<AppButton>();
    c.FIELD(bannerImgRoot).FIELD(shown).FIELD(next).FIELD(area);
    c.FIELD(enableBannerStartAnimation).FIELD(bannerExpandAnimFrames);
}

namespace {

constexpr float slideSeconds = 0.3f;

// No value means 20 seconds, an unreadable one 0, which changes the banner from frame to frame.
float RefreshSeconds() {
    std::string text = PluginManager::GetRemoteParameter("PM_MG_REFRESH_RATE");
    return text.empty() ? 20 : NumberIn(text).value_or(0);
}

} // namespace

void AppBanner::StartBannerSequence(const std::vector<PMMGAppInfo>& records, Handle<RectTransform> canvas) {
    StopBannerSequence();
    apps.assign(records.begin(), records.end());
    canvasRectTransform = canvas;
    std::string animation = PluginManager::GetParameter("PM_MG_FIRST_BANNER_ANIM");
    // Only a parameter that is present overrules the field's own setting.
    if (!animation.empty()) enableBannerStartAnimation = EqualsIgnoringCase(animation, "TRUE");
    SetHeight(0);
    SetInteractable(false);
    bannerImgRoot->Object().SetActive(false);
    mainLoop = Start(MainLoop());
}

void AppBanner::StopBannerSequence() {
    // The routines stop before the banners they work on are destroyed.
    StopRoutines();
    mainLoop = {};
    isWaitingForBannerToLoad = false;
    requested = nullptr;
    banners.clear();
    currentBanner = -1;
    isSetUp = false;
    isBannerCollapsed = true;
}

// A picture that can't be had is passed over at once, or the window would wait for it.
Routine AppBanner::MainLoop() {
    while (true) {
        // One new picture per round: with the apps A, B and C, the first three rounds load and
        // show A, B and C, and the fourth has nothing to request and returns to A.
        RequestNext();
        while (isWaitingForBannerToLoad) co_await NextFrame();
        // The move leaves requested empty, so a later round without a request can't add the same
        // banner twice.
        if (requested && requested->picture.Picture()) banners.push_back(std::move(requested));
        if (banners.empty() && apps.empty()) co_return;
        if (banners.empty()) continue;
        // Null means that the picture stays, either because it is the same app or because none is
        // left. The texture and appId are copied before the slide, during which the routine is
        // suspended.
        const Banner* chosen = Advance();
        if (chosen) {
            Ref<Texture> texture = chosen->picture.Picture();
            appId = chosen->appId;
            if (std::exchange(isSetUp, true))
                co_await SlideIn(texture);
            else
                shown->SetTexture(texture);
        }
        ShowBannerTexture();
        double due = Clock::RealTime() + RefreshSeconds();
        // Waits at least one frame, so a refresh time of 0 can't block the game. A tap ends the
        // wait early, and the exchange clears it for the next round.
        do {
            co_await NextFrame();
        } while (Clock::RealTime() < due && !std::exchange(bannerClicked, false));
    }
}

bool AppBanner::IsGone(const std::string& id) const {
    return !MoreGamesChoice::ShowsBannersOfInstalledApps() && PluginManager::AppIsInstalled(id);
}

void AppBanner::RequestNext() {
    while (!apps.empty() && IsGone(apps.front().appId)) apps.pop_front();
    if (apps.empty()) return PMLogger::Info("Can't request next banner resource. All resources requested.");
    PMMGAppInfo app = std::move(apps.front());
    apps.pop_front();
    // The flag and requested are set before Load, since OnPicture uses both and would otherwise
    // find them unprepared if the answer came at once.
    isWaitingForBannerToLoad = true;
    requested = std::make_unique<Banner>();
    requested->appId = app.appId;
    requested->picture.Load(
        app.iconInResources, [this](const Ref<Texture>& loaded) { OnPicture(loaded); }, true);
}

void AppBanner::OnPicture(const Ref<Texture>& loaded) {
    // Cleared for a failure too, or MainLoop would wait forever.
    isWaitingForBannerToLoad = false;
    std::string tag = PMMGAppList::IB_PREFIX + requested->appId;
    if (!loaded) return PMLogger::Warning([&] { return "FAILED to load banner: " + tag; });
    PMLogger::Info([&] {
        return Format("OnBannerLoaded: {0}, size: {1}, {2}", tag, loaded->Width(), loaded->Height());
    });
    bannerTextureSize = {float(loaded->Width()), float(loaded->Height())};
}

const AppBanner::Banner* AppBanner::Advance() {
    auto wrap = [&](int index) { return std::size_t(index) < banners.size() ? index : 0; };
    currentBanner = wrap(currentBanner + 1);
    // After an erase the same index points to the next banner. With A, B, C at index 1 and B gone,
    // index 1 is C; if C is gone as well, the index wraps to 0 and A is chosen.
    while (!banners.empty() && IsGone(banners[std::size_t(currentBanner)]->appId)) {
        banners.erase(banners.begin() + currentBanner);
        currentBanner = wrap(currentBanner);
    }
    if (banners.empty()) {
        PMLogger::Warning("SetBannerTexture - NO MORE TEXTURES! Not changing texture.");
        return nullptr;
    }
    const Banner& chosen = *banners[std::size_t(currentBanner)];
    return chosen.appId == appId && isSetUp ? nullptr : &chosen;
}

Routine AppBanner::SlideIn(Ref<Texture> texture) {
    next->SetTexture(texture);
    float width = bannerImgRoot->Size().x;
    for (float t = 0; t < 1;) {
        // Unscaled time keeps the slide going while the game's time is slowed or stopped. With
        // frames of 0.15 s, t is 0.5 and then 1, so the root moves by half its width and then all
        // of it.
        t += Clock::UnscaledFrameTime() / slideSeconds;
        bannerImgRoot->SetAnchoredPosition({-width * Clamp01(t), 0});
        co_await NextFrame();
    }
    // The root jumps back and shown takes over the texture in the same frame, so the exchange
    // isn't seen.
    bannerImgRoot->SetAnchoredPosition({});
    shown->SetTexture(texture);
}

void AppBanner::ShowBannerTexture() {
    if (!isSetUp) return;
    // Counted in each round, also when the picture has not changed.
    PMActivityTracker::TrackAppImpression(appId, PMImpressionType::MoreGamesBanner);
    bannerImgRoot->Object().SetActive(true);
    SetInteractable(true);
    // Unfolds once per sequence; StopBannerSequence sets the flag again.
    if (!std::exchange(isBannerCollapsed, false)) return;
    Unfolding.Raise();
    if (enableBannerStartAnimation && bannerExpandAnimFrames >= 1)
        Start(AnimateExpandBanner());
    else
        SetHeight(CalculateBannerTargetHeight());
}

float AppBanner::CalculateBannerTargetHeight() const {
    float width = Rect().Size().x;
    // Keeps the picture's proportions: 640 by 100 in a width of 320 gives 100 * 320 / 640 = 50.
    // Without a width, an upright screen takes the picture's own height and a wide one a third of
    // the larger of screen and canvas height.
    if (width != 0 && bannerTextureSize.x != 0) return bannerTextureSize.y * width / bannerTextureSize.x;
    if (Screen::Width() <= Screen::Height()) return bannerTextureSize.y;
    return std::max(float(Screen::Height()), canvasRectTransform->Size().y) / 3;
}

Routine AppBanner::AnimateExpandBanner() {
    // Counts from 1 so that the last step reaches the full height: for 50 in 10 frames, 5, 10 and
    // so on up to 50. The target is worked out anew each frame, as the layout's width may change
    // meanwhile.
    for (int frame = 1; frame <= bannerExpandAnimFrames; ++frame) {
        SetHeight(CalculateBannerTargetHeight() * float(frame) / float(bannerExpandAnimFrames));
        co_await EndOfFrame();
    }
}

void AppBanner::SetHeight(float height) {
    area->SetSmallestSize({area->SmallestSize(Axis::Horizontal), height});
    area->SetPreferredSize({area->PreferredSize(Axis::Horizontal), height});
}

void AppBanner::Tap() {
    // MainLoop sees the flag only when it next resumes, so appId still names the tapped banner
    // during AppButton::Tap.
    bannerClicked = true;
    AppButton::Tap();
}

} // namespace PM
