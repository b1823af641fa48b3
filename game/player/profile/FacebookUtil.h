#pragma once

#include "engine/render/Texture.h"
#include "engine/scene/Routine.h"

namespace Lotmark::Social {

// Fetches the pictures of the social network's users.
class FacebookUtil {
public:
    // With none when there is none.
    using PictureCallback = engine::Delegate<void(engine::Ref<engine::Texture>)>;

    static void GetProfileImage(const std::string& facebookID, PictureCallback callback);
    static void GetMyProfileImage(PictureCallback callback);
    static std::string GetPictureURL(const std::string& facebookID, int width, int height,
                                     const std::string& type = "");

private:
    static engine::Routine DownloadImage(std::string facebookID, PictureCallback callback);
};

} // namespace Lotmark::Social
