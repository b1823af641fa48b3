#pragma once

#include "engine/base/Xml.h"
#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM::Testing {

// Fetches a campaign, one at a time, and reads its values.
class XmlDownloader : public engine::Component {
    DESCRIBED(XmlDownloader)

public:
    engine::Event<const std::string&, const TextMap&> XmlDownloadedEvent; // the address and the values
    engine::Event<const std::string&, const std::string&> XmlDownloadFailedEvent; // the address, and why

    void DownloadXml(const std::string& url); // nothing while another one runs

    // By the names of the elements below the root; of several with one name the last counts.
    static TextMap GetDictionaryFromXml(const engine::XmlNode& document);

private:
    void Read(const std::string& url, const std::string& text);

    std::string urlToDownload; // empty while nothing is
};

} // namespace PM::Testing
