#pragma once

#include "engine/base/Files.h"
#include "engine/base/Xml.h"
#include "engine/scene/Component.h"

namespace PM::Testing {

// Fetches configurations and other texts, one at a time, and keeps edited configurations as files.
class ConfigDownloader : public engine::Component {
    DESCRIBED(ConfigDownloader)

public:
    using Failure = engine::Event<const std::string&, const std::string&>; // the address, and why
    engine::Event<const std::string&, const engine::XmlNode&> ConfigDownloadedEvent;
    Failure ConfigDownloadFailedEvent;
    engine::Event<const std::string&, const std::string&> FileDownloadedEvent; // the address and the text
    Failure FileDownloadFailedEvent;

    // Nothing while another download runs.
    void DownloadConfig(const std::string& url);
    void DownloadFile(const std::string& url);

    // None when there is no such file or it is damaged. The log says so.
    static std::optional<engine::XmlNode> LoadConfigFromFile(const std::string& fileName);
    static void SaveConfigToFile(const std::string& fileName, const std::string& xml);
    static engine::Path GetLocalConfigFullPath(const std::string& fileName); // empty for a name that is none

private:
    void Download(const std::string& what, const std::string& url,
                  const std::function<void(const std::string& text)>& succeeded, const Failure& failed);
    void ReadConfig(const std::string& url, const std::string& text);

    std::string downloadingUrl; // empty while nothing is
};

} // namespace PM::Testing
