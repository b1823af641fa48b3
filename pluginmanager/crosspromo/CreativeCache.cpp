/*
 * Keeps one loaded picture per location, together with the promotion it belongs to. Cache asks the
 * location's campaign for the next promotion and loads its picture; Find hands it out later, as
 * long as the campaign still allows it.
 */
#include "pluginmanager/crosspromo/CreativeCache.h"

#include "pluginmanager/crosspromo/CreativeDownload.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PromotionReports.h"

namespace PM {

using namespace engine;

DESCRIBE(CreativeCache) {
    c.Base<Component>();
}

void CreativeCache::Cache(const std::string& location, const std::string& variant) {
    if (loading.contains(location)) return; // its answer is for both
    PMCrossPromoCampaign* campaign = PMCrossPromoMechanism::Instance()->Campaign(location);
    // An entry that Find refuses doesn't count as ready, so a promotion that may no longer be
    // shown is replaced here by the next one.
    if (campaign && Find(location)) return CacheFinishedEvent.Raise(location);
    std::optional<Promotion> next = campaign ? campaign->GetNext(kind) : std::nullopt;
    if (!next) return CacheFailEvent.Raise(location);
    loading.insert(location);
    ReportRequest(*next, kind == PromotionKind::Banner ? VariantOf(kind) : variant);
    LoadCreative(*next).Then(this, [=, this](const PictureAnswer& picture) {
        // The mark goes before the events are raised, so that a listener may call Cache for the
        // same location again.
        loading.erase(location);
        if (!picture.Value()) return CacheFailEvent.Raise(location);
        loaded[location] = {*next, picture.Value()};
        CacheFinishedEvent.Raise(location);
    });
}

const CreativeCache::Loaded* CreativeCache::Find(const std::string& location) const {
    const PMCrossPromoCampaign* campaign = PMCrossPromoMechanism::Instance()->Campaign(location);
    auto found = loaded.find(location);
    return campaign && found != loaded.end() && campaign->CanShow(found->second.promotion) ? &found->second
                                                                                           : nullptr;
}

} // namespace PM
