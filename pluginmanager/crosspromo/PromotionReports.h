#pragma once

#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/Types.h"
#include "pluginmanager/crosspromo/PMCrossPromoApplication.h"

namespace PM {

// What the counters and the ad tracker hear of promoted games.
PMImpressionType ImpressionOf(PromotionKind kind);
std::string VariantOf(PromotionKind kind); // that of the game's last request of this kind
void ReportRequest(const Promotion& promotion, const std::string& variant);
void ReportDisplay(const Promotion& promotion);
void ReportClick(const Promotion& promotion);

} // namespace PM
