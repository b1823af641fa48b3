#include "pluginmanager/common/OlvexAndroidNative.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"

namespace PM {

using namespace engine;

DESCRIBE(OlvexAndroidNative) {
    c.Base<AbstractManager>();
}

void OlvexAndroidNative::LoadURL(const std::string& url) {
    Device::Get<Apps>().OpenAddress(url);
}

void OlvexAndroidNative::OpenSharePanel(const std::string&, const std::string&, const std::string&) {}

void OlvexAndroidNative::OpenSharePanel(const std::string&, const std::string&, const Picture&,
                                        const std::string&) {}

void OlvexAndroidNative::ShareWithWhatsApp(const std::string&) {}

void OlvexAndroidNative::ShareWithSMS(const std::string&) {}

void OlvexAndroidNative::ShareByFacebook(const std::string&, const std::string&, const Picture&,
                                         const std::string&) {}

void OlvexAndroidNative::CopyToClipboard(const std::string&) {}

} // namespace PM
