/*
 * Downloads a user's profile picture and hands it to a callback, with null when there is no
 * address or no good answer. GetProfileImage either calls back at once or starts DownloadImage as
 * a routine, which waits frame by frame for the answer, so callers must cope with both.
 */
#include "game/player/profile/FacebookUtil.h"

#include "engine/base/Format.h"
#include "engine/base/PercentEncoding.h"
#include "engine/net/Web.h"
#include "engine/render/PictureFile.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/plugins/interfaces/IFacebook.h"
#include "framework/plugins/interfaces/ISocial.h"
#include "game/common/config/AppServicesConfig.h"

namespace Lotmark::Social {

using namespace engine;

void FacebookUtil::GetProfileImage(const std::string& facebookID, PictureCallback callback) {
    // Dots need no escaping, but these two would lead out of the path.
    if (AppServicesConfig::Get()->pictureAddress.empty() || facebookID == "." || facebookID == "..")
        return callback(nullptr);
    Core::TarselHost()->StartRoutine(DownloadImage(facebookID, callback));
}

void FacebookUtil::GetMyProfileImage(PictureCallback callback) {
    GetProfileImage(Core::Plugins()->Social().Facebook().GetUserId(), callback);
}

std::string FacebookUtil::GetPictureURL(const std::string& facebookID, int width, int height,
                                        const std::string& type) {
    // The id "42" at 128 by 128 ends in "/42/picture?g&width=128&height=128". Encoding keeps a
    // slash or question mark in the id from changing the path or the query.
    return Format("{0}/{1}/picture?g&width={2}&height={3}{4}", AppServicesConfig::Get()->pictureAddress,
                  PercentEncode(facebookID), width, height,
                  type.empty() ? "" : "&type=" + PercentEncode(type));
}

// The parameters are taken by value because the routine outlives the call that started it;
// references could dangle after the first wait.
Routine FacebookUtil::DownloadImage(std::string facebookID, PictureCallback callback) {
    constexpr int side = 128; // pixels
    HttpRequest request = Web::Request(GetPictureURL(facebookID, side, side));
    // The answer's size is bounded here and the picture's pixels below, since a small file can
    // unpack into a very large picture.
    request.sizeLimit = 1 << 20;
    Answer<HttpAnswer> call = Web::Send(std::move(request));
    while (!call.IsDone()) co_await NextFrame();
    bool hasArrived = call.Succeeded() && call.Value().Ok();
    callback(hasArrived ? ReadPictureNow(call.Value().body, {.maxPixels = 1024 * 1024}) : nullptr);
}

} // namespace Lotmark::Social
