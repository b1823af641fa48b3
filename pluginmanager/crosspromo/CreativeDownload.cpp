/*
 * Gets the picture of a promotion, from the device if it was kept there and otherwise from the
 * net. A kept picture lies under a tag made from the game's id, and a preference of the same name
 * holds its address. KeepCreative writes both and LoadCreative compares them, so a game whose
 * creative has a new address is downloaded again.
 */
#include "pluginmanager/crosspromo/CreativeDownload.h"

#include "engine/device/Preferences.h"
#include "engine/net/Web.h"
#include "engine/render/PictureFile.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/PromotionReports.h"
#include "pluginmanager/toolkit/PMNewResourceManager.h"
#include "pluginmanager/toolkit/ResourceUse.h"

namespace PM {

using namespace engine;

namespace {

// Names the kept picture of a game, and the preference with the address from which it came.
std::string KeptTag(const Promotion& promotion) {
    return "PMCPFIRST_" + promotion.app->AppId();
}

PictureAnswer LoadKept(const std::string& tag) {
    PictureAnswer answer;
    auto use = std::make_shared<ResourceUse>();
    // The callback holds the use, which keeps it alive until the picture is there. Its release is
    // posted, so that it doesn't happen inside the use's own callback.
    use->Load(tag, [=](const Ref<Texture>& picture) {
        answer.Give(picture);
        Post([use] { use->Release(); });
    });
    return answer;
}

} // namespace

// Returns at once; the callbacks fill the answer later. Each way through them gives something, a
// null picture for a failed request or an unreadable body, so whoever waits for the answer isn't
// left hanging.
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
            else
                PMLogger::Info([&] { return "Downloading success: " + url; });
            picture.Give(read.Succeeded() ? read.Value() : nullptr);
        });
    });
    return picture;
}

PictureAnswer LoadCreative(const Promotion& promotion) {
    std::string tag = KeptTag(promotion);
    bool isKept =
        PMNewResourceManager::IsResourceExist(tag) && preferences.GetText(tag) == promotion.creative.link;
    if (isKept) return LoadKept(tag);
    // Only a request that goes to the net is tracked; a kept picture has returned above.
    PMActivityTracker::TrackAppRequest(promotion.app->AppId(), ImpressionOf(promotion.creative.Kind()));
    return DownloadPicture(promotion.creative.link);
}

void KeepCreative(const Promotion& promotion, const Ref<Texture>& picture) {
    std::string tag = KeptTag(promotion);
    if (preferences.GetText(tag) == promotion.creative.link && PMNewResourceManager::IsResourceExist(tag))
        return;
    // The address is noted only once the picture is stored. Noted without it, the new address
    // could vouch for an older picture under the same tag, and LoadCreative would show that one.
    if (PMNewResourceManager::AddResourceAsObject(PMNResourceType::Texture, tag, picture))
        preferences.SetText(tag, promotion.creative.link);
}

} // namespace PM
