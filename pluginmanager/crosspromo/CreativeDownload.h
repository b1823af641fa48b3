#pragma once

#include "engine/base/Answer.h"
#include "engine/render/Texture.h"
#include "pluginmanager/crosspromo/PMCrossPromoApplication.h"

namespace PM {

using PictureAnswer = engine::Answer<engine::Ref<engine::Texture>>; // none when it can't be had

PictureAnswer DownloadPicture(const std::string& url);
// It counts as a request of the promoted game.
PictureAnswer DownloadCreative(const Promotion& promotion);

} // namespace PM
