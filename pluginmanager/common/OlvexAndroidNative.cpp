/*
 * Hands links, shared messages and copied text to the services of the device. Each way of sharing
 * ends in the OpenSharePanel that takes a picture, so a change there reaches all of them.
 */
#include "pluginmanager/common/OlvexAndroidNative.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/Sharing.h"
#include "engine/input/Input.h"
#include "engine/render/PictureFile.h"

namespace PM {

using namespace engine;

DESCRIBE(OlvexAndroidNative) {
    c.Base<AbstractManager>();
}

void OlvexAndroidNative::LoadURL(const std::string& url) {
    Device::Get<Apps>().OpenAddress(url);
}

void OlvexAndroidNative::OpenSharePanel(const std::string& message, const std::string& subject,
                                        const std::string& panelTitle) {
    // The nullptr picks the overload with a picture and tells it that there is none.
    OpenSharePanel(message, subject, nullptr, panelTitle);
}

void OlvexAndroidNative::OpenSharePanel(const std::string& message, const std::string& subject,
                                        const Picture& picture, const std::string& panelTitle) {
    // Stays empty without a picture, which keeps "no picture" apart from a picture of no bytes.
    std::optional<Bytes> png;
    if (picture) png = WritePng(*picture);
    Device::Get<Sharing>().Share(subject, message, panelTitle, std::move(png));
}

// The panel offers every way that this machine has, so the messengers open it too.
void OlvexAndroidNative::ShareWithWhatsApp(const std::string& message) {
    // Only the message is given; subject and panel title stay empty.
    OpenSharePanel(message, "", "");
}

void OlvexAndroidNative::ShareWithSMS(const std::string& message) {
    OpenSharePanel(message, "", "");
}

void OlvexAndroidNative::ShareByFacebook(const std::string& message, const std::string& subject,
                                         const Picture& picture, const std::string& panelTitle) {
    OpenSharePanel(message, subject, picture, panelTitle);
}

void OlvexAndroidNative::CopyToClipboard(const std::string& message) {
    // Goes through the input member, not through a service of Device as the others do.
    input.SetClipboard(message);
}

} // namespace PM
