#pragma once

#include "engine/base/Vector2.h"
#include "framework/core/services/IPluginsService.h"

#include <memory>

namespace engine {
class SceneObject;
}

// The adverts of a plug-in, by its own names for them, the variants. The game goes through `Core::Adverts()`.
namespace Nembrio::Plugins {

using VariantEvent = engine::Event<const std::string&>;

enum class BannerPlacement : std::int32_t {
    BottomLeft = 0,
    BottomCenter = 1,
    BottomRight = 2,
    TopLeft = 3,
    TopCenter = 4,
    TopRight = 5
};

// What is known of an advert that was shown.
class IAdInfo {
public:
    virtual ~IAdInfo() = default;
    virtual const std::string& ProviderId() const = 0; // empty: nobody showed it
    virtual const std::string& Variant() const = 0;
    virtual bool WasClicked() const = 0;
};

// A strip at the edge of the screen.
class IBanner : public IPlugin {
public:
    VariantEvent BannerShowSuccess;
    VariantEvent BannerShowFail;
    engine::Event<> BannerHide;

    virtual const std::string& ShownVariant() const = 0;
    virtual bool IsShown() const = 0;

    // What the largest strip takes of a screen of this size, from its edge.
    virtual engine::Vector2 RoomIn(engine::Vector2 screen) const = 0;

    virtual void Show(const std::string& variant, BannerPlacement placement) = 0;
    void Show(const std::string& variant = "") { Show(variant, BannerPlacement::BottomCenter); }
    virtual void Hide() = 0;
};

// An advert that takes the whole screen. A plug-in may also show one unasked.
class IInterstitial : public IPlugin {
public:
    VariantEvent InterstitialWillShow;
    VariantEvent InterstitialShowFail;
    VariantEvent InterstitialHide;

    virtual std::shared_ptr<const IAdInfo> LastShown() const = 0; // none before the first
    virtual const std::string& ShownVariant() const = 0;
    virtual bool IsShown() const = 0;

    virtual void Show(const std::string& variant) = 0;
    virtual void ShowCached(const std::string& variant) = 0;
    void Show() { Show(""); }
    void ShowCached() { ShowCached(""); }
    virtual void Cache(const std::string& variant) = 0;

    virtual void ShowMoreGames() = 0;
    virtual bool IsMoreGamesAvailable() const = 0;
};

// A video that the player asks for in return for a reward.
class IVideo : public IPlugin {
public:
    VariantEvent ShowingStart;
    VariantEvent ShowingSuccess;
    VariantEvent ShowingFail;
    VariantEvent ShowingCancel;
    engine::Event<const std::string&, bool> AvailabilityChange;

    virtual std::shared_ptr<const IAdInfo> LastShown() const = 0; // none before the first
    virtual const std::string& ShownVariant() const = 0;
    virtual bool IsShowing() const = 0;

    virtual void Show(const std::string& variant, const std::string& placement) = 0;
    virtual void Show(const std::string& variant) = 0;
    void Show() { Show(""); }
    virtual void Cache(const std::string& variant) = 0;
    virtual bool IsAvailable(const std::string& variant) = 0;
};

// Small pictures of other games that lead to their store pages. Places and sizes are pixels.
class IInteractiveIcons : public IPlugin {
public:
    VariantEvent IconsShown;
    VariantEvent IconsHidden;

    virtual const Texts& ShownVariants() const = 0; // one entry for each Show
    virtual bool IsShown() const = 0;
    virtual bool IsAvailable() const = 0;

    virtual void RegisterSceneInteractiveIcon(int iconId) = 0;
    virtual void UnregisterSceneInteractiveIcon(int iconId, float secondsToHide) = 0;
    virtual void RegisterInteractiveIconPlacement(int x, int y, int size) = 0;
    virtual void UnregisterInteractiveIconPlacement(int x, int y, float secondsToHide) = 0;
    // Makes an icon of this object, which lies in a window.
    virtual void InitializeCoreUIInteractiveIcon(engine::SceneObject& iconObject) = 0;

    virtual void Show(const std::string& variant) = 0;
    virtual void Hide(const std::string& variant) = 0;
};

// All kinds of adverts: `Core::Plugins()->Ads()`.
class IAds : public IPlugin {
public:
    virtual IBanner& Banner() = 0;
    virtual IInterstitial& Interstitial() = 0;
    virtual IVideo& Video() = 0;
    virtual IInteractiveIcons& InteractiveIcons() = 0;

    // Whether an advert may greet the player who comes back from the background.
    virtual bool IsBackgroundAdActive() const = 0;
    virtual void SetIsBackgroundAdActive(bool isActive) = 0;

    virtual void BlockAdsAfterInapp() = 0; // the player has paid for that
    // For a while; one on the screen is closed where that works.
    virtual void SetAreBlocked(bool areBlocked) = 0;
    virtual void SetUserId(const std::string& userId) = 0;
};

} // namespace Nembrio::Plugins
