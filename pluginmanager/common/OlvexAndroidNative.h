/*
 * Declares the calls that hand a web address, a text, or a text with a picture over to the system.
 * Callers reach them through the shared object that Instance returns. All of them return nothing,
 * so a caller learns no outcome here.
 */
#pragma once

#include "engine/render/Texture.h"
#include "pluginmanager/common/AbstractManager.h"

namespace PM {

// Opens the system's panels for sharing, and web pages.
class OlvexAndroidNative : public AbstractManager {
    DESCRIBED(OlvexAndroidNative)

public:
    using Picture = engine::Ref<engine::Texture>;

    // Made on first use.
    static engine::Handle<OlvexAndroidNative> Instance() { return Shared<OlvexAndroidNative>(); }

    void LoadURL(const std::string& url);
    void OpenSharePanel(const std::string& message, const std::string& subject,
                        const std::string& panelTitle);
    // With four arguments the picture comes third and the title moves to the end.
    void OpenSharePanel(const std::string& message, const std::string& subject, const Picture& picture,
                        const std::string& panelTitle);
    void ShareWithWhatsApp(const std::string& message);
    void ShareWithSMS(const std::string& message);
    void ShareByFacebook(const std::string& message, const std::string& subject, const Picture& picture,
                         const std::string& panelTitle);
    void CopyToClipboard(const std::string& message);
};

} // namespace PM
