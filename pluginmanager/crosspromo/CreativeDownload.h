#pragma once

#include "engine/base/Answer.h"
#include "engine/render/Texture.h"
#include "pluginmanager/crosspromo/PMCrossPromoApplication.h"

namespace PM {

using PictureAnswer = engine::Answer<engine::Ref<engine::Texture>>; // none when it can't be had

PictureAnswer DownloadPicture(const std::string& url);

// From the net, or the one that was kept at an earlier start.
PictureAnswer LoadCreative(const Promotion& promotion);
void KeepCreative(const Promotion& promotion, const engine::Ref<engine::Texture>& picture);

} // namespace PM
