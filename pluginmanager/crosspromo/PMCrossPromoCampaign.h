#pragma once

#include "pluginmanager/crosspromo/PMCrossPromoApplication.h"

namespace PM {

// The games that are promoted in one location, and whose turn it is: one of those with the best priority that
// may be shown now.
class PMCrossPromoCampaign {
public:
    // A row that can't be read ends the list; the log names the fault.
    PMCrossPromoCampaign(const engine::JsonValue& applications, const std::string& imageDomain,
                         const std::string& trackerDomain);

    // None when no game may be shown. `lastAppId` is not chosen.
    SharedApplication GetNextApp(PromotionKind kind, const std::string& lastAppId = "");
    // The same with one of its creatives.
    std::optional<Promotion> GetNext(PromotionKind kind, const std::string& lastAppId = "");

    // One that was chosen earlier: the game belongs to this campaign, is not installed by now, and the
    // picture fits the screen.
    bool CanShow(const Promotion& promotion) const;

private:
    void Add(SharedApplication app);

    std::vector<SharedApplication> queue; // by priority
};

} // namespace PM
