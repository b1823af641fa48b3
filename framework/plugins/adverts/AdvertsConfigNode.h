#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/plugins/interfaces/IAds.h"
#include "framework/ui/dialogs/MessageDialogContent.h"

namespace Nembrio::Advertisements {

// One advert, by the game's name for it and the plug-in's.
struct AdvertConfig {
    std::string key;
    std::string pmVariant;
};

// The first entry with this key, or none.
template <std::derived_from<AdvertConfig> Entry>
const Entry* FindAdvert(const std::vector<Entry>& entries, const std::string& key) {
    auto entry = std::ranges::find(entries, key, &AdvertConfig::key);
    return entry == entries.end() ? nullptr : &*entry;
}

// A state of the game in which an advert may show.
struct AdvertContext {
    bool isEnabled = true; // nothing reads it
    std::string stateKey;
};

enum class WindowContext : std::int32_t { None = 0, ExcludedWindows = 1, SpecifiedWindows = 2 };

// A state in which a banner shows: over all its windows, over all but some, or over some only.
struct BannerContext : AdvertContext {
    WindowContext uiWindowContext = WindowContext::None;
    std::vector<std::string> excludedWindows;
    std::vector<std::string> specifiedWindows;

    bool Allows(const std::string& state, const std::optional<std::string>& windowKey) const;
};
struct BannerConfig : AdvertConfig {
    Plugins::BannerPlacement bannerPlacement = Plugins::BannerPlacement::BottomCenter;
    std::vector<BannerContext> contexts;
};
struct BannersConfig {
    std::vector<BannerConfig> configs; // the first that fits is shown
};

struct InterstitialConfig : AdvertConfig {
    std::uint32_t interval = 0; // it shows on every n-th request; 0: on each
};
struct InterstitialsConfig {
    std::vector<InterstitialConfig> configs = {{{"crosspromo", "CROSS_PROMO"}, 1}};
};

struct VideoConfig : AdvertConfig {
    bool showFailurePopups = true;
};
struct VideosConfig {
    std::vector<VideoConfig> configs;
    UI::MessageDialogContent failPopup;
    UI::MessageDialogContent cancelPopup;
};

// The adverts that the game has.
class AdvertsConfigNode : public Config::ConfigNode {
    DESCRIBED(AdvertsConfigNode)

public:
    static constexpr std::string_view ConfigKey = "advertisements";
    std::string Key() const override { return std::string(ConfigKey); }

    std::string noAdsStoreItem; // its owner sees no banner and no interstitial; empty: there is none
    BannersConfig banners;
    InterstitialsConfig interstitials;
    VideosConfig video;
};

} // namespace Nembrio::Advertisements
