#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Loads the documents of the configuration, one at a time, and keeps the last good copy of each for a start
// without a server.
class XmlLoader : public engine::Component {
    DESCRIBED(XmlLoader)

public:
    static engine::Handle<XmlLoader> Instance();

    engine::Event<const TextMap&> XmlLoadEvent;
    engine::Event<const std::string&> XmlLoadFailEvent; // the address that gave nothing
    engine::Event<> XmlDownloadSuccessEvent;            // the network alone
    engine::Event<> XmlDownloadFailEvent;

    void Init();
    void LoadXml(const std::string& url); // the answer is an event, in a later frame

    static std::string DeleteUrlParameters(const std::string& url);

private:
    engine::Routine Load(std::string url);

    engine::RunningRoutine loading;
};

} // namespace PM
