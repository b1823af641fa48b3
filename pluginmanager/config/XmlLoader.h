#pragma once

#include "engine/base/Files.h"
#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Loads the documents of the configuration, one at a time, and keeps the last good copy of each for a start
// without a server. A document is `<config>` with an element for each key.
class XmlLoader : public engine::Component {
    DESCRIBED(XmlLoader)

public:
    static engine::Handle<XmlLoader> Instance();

    // Each load ends with one of these.
    engine::Event<const TextMap&> XmlLoadEvent;
    engine::Event<const std::string&> XmlLoadFailEvent; // the address that gave nothing
    // The network alone. Neither comes when the server was too slow.
    engine::Event<> XmlDownloadSuccessEvent;
    engine::Event<> XmlDownloadFailEvent;

    void Init();
    void LoadXml(const std::string& url); // in place of what it loads now; the answer comes in a later frame

    static std::string DeleteUrlParameters(const std::string& url);
    // The last good copy of a document. Files of the game are never kept.
    static engine::Path CopyOf(const std::string& url);
    static void KeepCopy(const std::string& url, std::string text);
    static engine::Path GetXmlDirectoryPath();

private:
    engine::Routine Load(std::string url);

    engine::RunningRoutine loading;
};

} // namespace PM
