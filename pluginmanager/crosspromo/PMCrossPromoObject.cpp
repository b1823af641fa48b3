/*
 * Holds one slot, shown, for the creative that is on the screen, and keeps others out while it is
 * taken. The Show methods check the slot, fill it through Begin and open either a CrossPromoScreen
 * or a strip on the game's own screen. OnFrame then fits the creative to the window.
 * EndInterstitial and TakeAway empty the slot before they raise an event, so a listener may show
 * the next creative at once; clicks go through LeadToStore.
 */
#include "pluginmanager/crosspromo/PMCrossPromoObject.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "framework/ui/localization/Label.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/CreativeDownload.h"
#include "pluginmanager/crosspromo/CrossPromoScreen.h"
#include "pluginmanager/crosspromo/PromotionReports.h"
#include "pluginmanager/partners/OnGameScreen.h"
#include "pluginmanager/partners/PromotedGame.h"
#include "pluginmanager/services/AppsFlyerReporter.h"

namespace PM {

using namespace engine;

DESCRIBE(PMCrossPromoObject) {
    c.Base<Component>();
}

namespace {

// Of the shade behind an interstitial, 0 to 1. What a configuration once said counts until another does.
float Dimness() {
    constexpr std::string_view key = "PM_CP_DIMNESS";
    std::string remote = PluginManager::GetRemoteParameter(key);
    if (NumberIn(remote)) preferences.SetText(key, remote);
    float dimness = std::clamp(NumberIn(preferences.GetText(key)).value_or(0.7f), 0.0f, 1.0f);
    PMLogger::Info([=] { return "DIMNESS=" + engine::ToText(dimness); });
    return dimness;
}

} // namespace

// Fills the slot and counts the impression, also when a strip is reloaded. The window size is
// noted here so that FollowWindow reacts only to later changes.
void PMCrossPromoObject::Begin(const Promotion& promotion, const std::string& location) {
    shown = {promotion, location};
    window = {Screen::Width(), Screen::Height()};
    PMActivityTracker::TrackAppImpression(promotion.app->AppId(), ImpressionOf(shown->Kind()));
    if (shown->Kind() != PromotionKind::ScreenAd) promotion.app->WasDisplayed();
}

void PMCrossPromoObject::ShowInterstitial(const Promotion& promotion, const std::string& location,
                                          const Picture& picture) {
    // The slot may be taken or the picture missing; either way the caller gets a fail event and
    // what is on the screen stays untouched.
    if (shown || !picture) {
        PMLogger::Warning(picture ? "ATTENTION ShowInterstitial can't display Interstitial, still displaying "
                                    "other creative"
                                  : "ShowInterstitial - can't show! The texture is null!");
        return InterstitialFailEvent.Raise(location, promotion.app);
    }
    PMLogger::Info([&] {
        return Format(
            "ShowInterstitial : Creative app, id, link: {0}, {1}, {2}. Texture width x height: {3} x {4}",
            promotion.app->AppId(), promotion.creative.id, promotion.creative.link, picture->Width(),
            picture->Height());
    });
    // Must come before the screen opens, since EndInterstitial reads the slot without checking it.
    Begin(promotion, location);
    CrossPromoScreen::Look look{.picture = picture,
                                .cross = cross,
                                .isFramed = promotion.creative.type == PMCrossPromoCreativeType::Rect,
                                .dimness = Dimness(),
                                .closesBeside =
                                    PluginManager::GetRemoteParameter("PM_DIMNESS_IS_COLLIDER") != "FALSE"};
    auto opened =
        std::make_shared<CrossPromoScreen>(look, [self = Handle<PMCrossPromoObject>(this)](bool wasClicked) {
            if (self) self->EndInterstitial(wasClicked);
        });
    // Only a weak pointer is kept, so a closed screen isn't held in memory and a late picture
    // finds nothing to change.
    interstitial = opened;
    OutsideScreen::Show(opened);
}

// A window of another shape has a picture of its own.
void PMCrossPromoObject::FollowWindow() {
    IntVector2 size{Screen::Width(), Screen::Height()};
    // Stores the new size and compares the old one in a single step, so each change of size is
    // handled once.
    if (std::exchange(window, size) == size) return;
    PMCrossPromoCreative& creative = shown->promotion.creative;
    std::optional<PMCrossPromoCreative> fitting = shown->promotion.app->Refit(creative);
    // Without a fitting creative, or with one that has the same link, the present picture stays
    // and nothing is downloaded.
    if (!fitting || fitting->link == creative.link) return;
    // Replaced before the picture has come, so the old picture may still be visible while a click
    // already counts for the new creative.
    creative = *fitting;
    DownloadPicture(creative.link).Then(this, [this, link = creative.link](const PictureAnswer& answer) {
        std::shared_ptr<CrossPromoScreen> screen = interstitial.lock();
        // If the window changes twice in a row, the first download no longer matches the link and
        // is ignored, whichever arrives last.
        bool isStillWanted = shown && shown->promotion.creative.link == link;
        if (screen && isStillWanted && answer.Value()) screen->SetPicture(answer.Value());
    });
}

void PMCrossPromoObject::EndInterstitial(bool wasClicked) {
    Shown ended = *std::exchange(shown, std::nullopt);
    if (!wasClicked) return ended.Tell(InterstitialCloseEvent);
    LeadToStore(ended.promotion);
    ended.Tell(InterstitialClickEvent);
}

void PMCrossPromoObject::ShowBanner(const Promotion& promotion, const std::string& location,
                                    const Picture& picture, bool isReload) {
    // A strip gives way only to a reload, whereas an interstitial or a screen ad blocks a reload
    // too. PutOnGameScreen isn't called then, so the visible picture stays.
    bool isInTheWay = shown && !(isReload && shown->Kind() == PromotionKind::Banner);
    if (isInTheWay || !PutOnGameScreen(picture)) {
        PMLogger::Info("ATTENTION PMCrossPromoObject DisplayBanner can't display banner, reason: still don't "
                       "ended diaplaying other creative");
        return BannerFailEvent.Raise(location, promotion.app);
    }
    Begin(promotion, location);
    FitToScreen();
}

void PMCrossPromoObject::ShowScreenAd(const Promotion& promotion, const std::string& location,
                                      const Picture& picture) {
    if (shown || !PutOnGameScreen(picture)) return ScreenAdFailEvent.Raise(location, promotion.app);
    Begin(promotion, location);
    FitToScreen();
}

// In place of the last one, where that is still there.
bool PMCrossPromoObject::PutOnGameScreen(const Picture& picture) {
    // The handle is empty after TakeAway or when the object is gone. A new strip gets its own
    // click subscription; an existing one just gets another picture.
    if (!strip) {
        Handle<SceneObject> object =
            partners::CreateOnGameScreen(*resources.Load<Template>("Partners/Screens/Strip"));
        if (!object) return false;
        object->GetBelow<Nembrio::UI::Label>()->SetParameter(0, std::string(partners::studio));
        strip = object->Get<OutsideButton>();
        pressing = strip->clicked.Add([this] { OnClick(); });
    }
    strip->TargetImage()->SetSprite(Make<Sprite>(picture));
    return true;
}

// A strip lies in the middle of the lower edge, a tenth of the screen high or as wide as the screen. A screen
// ad has its own height and lies in the middle, or beside it.
void PMCrossPromoObject::FitToScreen() {
    constexpr float highest = 0.1f; // of the screen
    const PMCrossPromoCreative& creative = shown->promotion.creative;
    Vector2 screen = strip->Canvas()->Root()->Rect().Size();
    Vector2 picture = strip->TargetImage()->GetSprite()->rect.Size();
    float widthPerHeight = picture.x / picture.y;
    RectTransform& rect = strip->Rect();
    if (creative.Kind() == PromotionKind::Banner) {
        // The smaller limit wins. On a canvas of 1000 x 2000 a 640 x 100 picture could be 200
        // high, but the width allows 156.25, so it becomes 1000 x 156.25. On 2000 x 1000 it is 640
        // x 100.
        float height = std::min(highest * screen.y, screen.x / widthPerHeight);
        rect.SetAnchors({0.5f, 0}, {0.5f, 0});
        rect.SetPivot({0.5f, 0});
        rect.SetAnchoredPosition({});
        rect.SetSize({height * widthPerHeight, height});
        return;
    }
    using Alignment = PMCrossPromoCreativeAlignment;
    // With a screenAdHeight of 0.4 on a canvas 1000 high, a 600 x 300 picture becomes 800 x 400;
    // Left moves it by -400 and Right by 400. Anchors and pivot stay those of the template.
    float height = creative.screenAdHeight * screen.y;
    float aside = creative.alignment == Alignment::Left    ? -0.5f
                  : creative.alignment == Alignment::Right ? 0.5f
                                                           : 0;
    rect.SetSize({height * widthPerHeight, height});
    rect.SetAnchoredPosition({aside * height * widthPerHeight, 0});
}

void PMCrossPromoObject::OnFrame() {
    if (shown && shown->Kind() == PromotionKind::Interstitial) return FollowWindow();
    // The strip can vanish without TakeAway; the slot then stays taken until one of the Hide
    // methods frees it.
    if (!shown || !strip) return;
    // Repeated each frame, so the strip follows a turned or resized screen.
    FitToScreen();
    if (shown->Kind() == PromotionKind::ScreenAd && input.WentUp(Key::Escape))
        TakeAway(PromotionKind::ScreenAd, InterstitialCloseEvent);
}

void PMCrossPromoObject::HideBanner() {
    TakeAway(PromotionKind::Banner, BannerHideEvent);
}

void PMCrossPromoObject::HideScreenAd() {
    TakeAway(PromotionKind::ScreenAd, ScreenAdHideEvent);
}

// Does nothing unless the slot holds this very kind, so HideBanner can't remove a screen ad. The
// strip goes first, then the slot is emptied, and the event is raised last.
void PMCrossPromoObject::TakeAway(PromotionKind kind, Outcome& outcome) {
    if (!shown || shown->Kind() != kind) return;
    if (strip) partners::RemoveFromGameScreen(&strip->Object());
    strip = nullptr;
    std::exchange(shown, std::nullopt)->Tell(outcome);
}

void PMCrossPromoObject::OnClick() {
    // Works on a copy, because a listener may hide the strip and so empty the slot while the event
    // is still being raised.
    Shown clicked = *shown;
    LeadToStore(clicked.promotion);
    clicked.Tell(clicked.Kind() == PromotionKind::Banner ? BannerClickEvent : ScreenAdClickEvent);
}

// The way to the store counts for the place that promoted the game. Only an interstitial may lead elsewhere.
void PMCrossPromoObject::LeadToStore(const Promotion& promotion) {
    PMLogger::Info([&] { return "PMCrossPromoObject :: DisplayStoreOrLink :: " + promotion.app->AppId(); });
    PromotionKind kind = promotion.creative.Kind();
    bool isBanner = kind == PromotionKind::Banner;
    // An interstitial with a link of its own opens that address and skips the AppsFlyer report;
    // ReportClick below counts the click on both ways.
    if (kind == PromotionKind::Interstitial && !promotion.app->Link().empty()) {
        PMLogger::Info([&] {
            return "PMCrossPromoObject :: DisplayStoreOrLink :: display link :: " + promotion.app->Link();
        });
        Device::Get<Apps>().OpenAddress(promotion.app->Link());
    } else {
        std::string campaign = kind == PromotionKind::ScreenAd
                                   ? "screen_ad"
                                   : (isBanner ? "banner_" : "inter_") + VariantOf(kind);
        AppsFlyerReporter::OpenStoreAndReport(promotion.app->AppId(), "af_cross_promotion",
                                              isBanner ? "banner" : "interstitial", campaign);
    }
    ReportClick(promotion);
}

} // namespace PM
