#include "pluginmanager/crosspromo/CreativeDownload.h"

#include "engine/render/PictureFile.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Web.h"
#include "pluginmanager/crosspromo/PromotionReports.h"

namespace PM {

using namespace engine;

PictureAnswer DownloadPicture(const std::string& url) {
    PictureAnswer picture;
    PMLogger::Info([&] { return "PMCrossPromoMechanism START DOWNLOAD URL=" + url; });
    Web::Get(url).Then([=](const Answer<HttpAnswer>& download) {
        const HttpAnswer& answer = download.Value();
        if (!answer.Ok()) {
            PMLogger::Warning([&] { return "PMCrossPromoMechanism WARNING DOWNLOAD RESOURCE " + url; });
            picture.Give(nullptr);
            return;
        }
        ReadPicture(answer.body, {.mipmaps = false}).Then([=](const PictureAnswer& read) {
            if (!read.Succeeded())
                PMLogger::Warning(
                    [&] { return "PMCrossPromoMechanism WARNING DOWNLOAD LINK " + url + " IS NULL"; });
            picture.Give(read.Succeeded() ? read.Value() : nullptr);
        });
    });
    return picture;
}

PictureAnswer DownloadCreative(const Promotion& promotion) {
    PMActivityTracker::TrackAppRequest(promotion.app->AppId(), ImpressionOf(promotion.creative.Kind()));
    return DownloadPicture(promotion.creative.link);
}

} // namespace PM
