#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/RawImage.h"
#include "pluginmanager/crosspromo/AppButton.h"
#include "pluginmanager/crosspromo/PMMGAppList.h"
#include "pluginmanager/toolkit/ResourceUse.h"

#include <deque>

namespace PM {

// The strip of one game on top of the window "More games". The games take turns; the next one slides in.
class AppBanner : public AppButton {
    DESCRIBED(AppBanner)

public:
    engine::Handle<engine::RectTransform> bannerImgRoot; // holds both pictures
    engine::Handle<engine::RawImage> shown;
    engine::Handle<engine::RawImage> next;      // to the right of it
    engine::Handle<engine::LayoutElement> area; // whose height is that of the strip
    bool enableBannerStartAnimation = true;     // the strip unfolds
    int bannerExpandAnimFrames = 5;

    engine::Event<> Unfolding; // the first picture is there, and with it the height

    std::string AppId() const override { return appId; }

    void StartBannerSequence(const std::vector<PMMGAppInfo>& records,
                             engine::Handle<engine::RectTransform> canvas);
    void StopBannerSequence();
    float CalculateBannerTargetHeight() const; // units
    bool IsSetUp() const { return isSetUp; }   // there is something to see
    bool MayStillCome() const { return mainLoop.IsRunning(); }

protected:
    void Tap() override;

private:
    struct Banner {
        std::string appId;
        ResourceUse picture;
    };

    engine::Routine MainLoop();
    void RequestNext();
    void OnPicture(const engine::Ref<engine::Texture>& loaded);
    bool IsGone(const std::string& id) const; // installed games have no strip
    const Banner* Advance();                  // none: the one that is seen stays
    engine::Routine SlideIn(engine::Ref<engine::Texture> texture);
    void ShowBannerTexture();
    engine::Routine AnimateExpandBanner();
    void SetHeight(float height);

    engine::Handle<engine::RectTransform> canvasRectTransform;
    std::deque<PMMGAppInfo> apps; // not asked for yet
    std::vector<std::unique_ptr<Banner>> banners;
    std::unique_ptr<Banner> requested;
    int currentBanner = -1;
    std::string appId; // of the one that is seen
    engine::Vector2 bannerTextureSize;
    bool isWaitingForBannerToLoad = false;
    bool isSetUp = false;
    bool isBannerCollapsed = true;
    bool bannerClicked = false;
    engine::RunningRoutine mainLoop;
};

} // namespace PM
