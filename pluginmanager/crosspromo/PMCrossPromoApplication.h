#pragma once

#include "engine/base/DateTime.h"
#include "pluginmanager/config/Ad.h"
#include "pluginmanager/crosspromo/PMCrossPromoCreative.h"

namespace PM {

// A streamed video of a promoted game. What the texts mean its player knows.
struct PMCrossPromoVideoData {
    float chance = 1;
    std::string videoUrl;
    int videoDuration = 0;
    int videoExitTime = 0;
    std::string loop;
};

// A game that a campaign promotes, with its creatives and the rules for when it may be shown again. The
// moment of its last display is kept between runs.
class PMCrossPromoApplication {
public:
    // One row of the document; none when it says that the game is not to be shown. Throws when something in
    // it can't be read.
    static std::shared_ptr<PMCrossPromoApplication>
    Read(const engine::JsonValue& row, const std::string& imageDomain, const std::string& trackerDomain);

    const std::string& AppId() const { return appId; }
    int Priority() const { return priority; }        // a smaller one is preferred
    const std::string& Link() const { return link; } // opened in place of the store page; may be empty
    const std::string& TrackingLink() const { return trackingLink; } // told of clicks; may be empty
    bool AnswersTo(const std::string& keyword) const;                // without keywords of its own, to all
    bool HasStarted() const;                                         // its campaign
    bool IsInstalled() const;

    bool Has(PromotionKind kind) const;
    // By their chances; none when there is none for this screen.
    std::optional<PMCrossPromoCreative> GetCreative(PromotionKind kind) const;
    // The same creative as it fits the screen now.
    std::optional<PMCrossPromoCreative> Refit(const PMCrossPromoCreative& creative) const;
    std::optional<PMCrossPromoVideoData> GetVideo(PromotionKind kind) const;
    bool HasPicture(const PMCrossPromoCreative& creative) const; // it is still the one for this screen

    bool CanBeDisplayed() const; // its last display is long enough ago
    void WasDisplayed();

    int id = -1;          // counts the games of one campaign
    SharedAd lastKeyword; // with which it was chosen last; may be none

private:
    std::vector<PMCrossPromoCreative> CreativesFor(PromotionKind kind) const;
    const std::vector<PMCrossPromoVideoData>& VideosFor(PromotionKind kind) const;
    void ReadExtras(const engine::JsonValue& extras);
    std::string DisplayKey() const;

    std::string appId;
    std::vector<CreativeRow> creatives;
    std::vector<PMCrossPromoVideoData> videoAds;
    std::vector<PMCrossPromoVideoData> interstitialVideoAds;
    int priority = 0;
    engine::DateTime startTime;        // local
    std::optional<double> restSeconds; // between two displays; none: it is shown every time
    std::string link;
    std::string trackingLink;
    std::optional<std::set<std::string>> keywords;
};

using SharedApplication = std::shared_ptr<PMCrossPromoApplication>;

// A game with the creative that was chosen for it.
struct Promotion {
    SharedApplication app;
    PMCrossPromoCreative creative;
};

} // namespace PM
