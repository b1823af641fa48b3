#include "framework/core/config/PluginsRemoteConfigHandler.h"

#include "framework/core/Core.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/services/IPluginsService.h"

namespace Nembrio::Initialization {

using namespace engine;

DESCRIBE(PluginsRemoteHandlerConfig) {
    c.Base<Config::ConfigNode>().FIELD(coreDiffKey);
}

DESCRIBE(PluginsRemoteConfigHandler) {
    c.Base<Described, IRemoteConfigHandler>();
}

void PluginsRemoteConfigHandler::Initialize(std::function<void()> callback) {
    using Node = PluginsRemoteHandlerConfig;
    coreDiffKey = Core::Config()->GetDeserializedPropertyTree<Node>(Node::DefaultConfigKey)->coreDiffKey;
    if (!coreDiffKey.empty())
        coreInitialized = Core::InitializationSucceeded.Add([this] { OnCoreInitialized(); });
    if (callback) callback();
}

void PluginsRemoteConfigHandler::Deinitialize(std::function<void()> callback) {
    coreInitialized.End();
    pluginsInitialized.End();
    downloaded.End();
    if (callback) callback();
}

void PluginsRemoteConfigHandler::OnCoreInitialized() {
    if (!Core::Plugins()) return;
    if (Core::Plugins()->IsInitialized()) return OnPluginsInitialized();
    pluginsInitialized = Core::Plugins()->Initialized.Add([this] { OnPluginsInitialized(); });
}

void PluginsRemoteConfigHandler::OnPluginsInitialized() {
    pluginsInitialized.End();
    TryPatch();
    downloaded = Core::Plugins()->Config().NewConfigDownloaded.Add([this] { TryPatch(); });
}

void PluginsRemoteConfigHandler::TryPatch() {
    std::string patch = Core::Plugins()->Config().GetParameter(coreDiffKey, "");
    if (!patch.empty()) Config::ConfigTools::ApplyPatch(patch, true);
}

} // namespace Nembrio::Initialization
