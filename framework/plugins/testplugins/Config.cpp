/*
 * Answers parameter requests from a part of the game's configuration that is looked up once, at
 * the start.
 */
#include "framework/plugins/testplugins/Config.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Nembrio::TestPlugins {

void Config::Initialize() {
    if (auto settings = Core::Config()->GetPropertyTree(TestPluginsConfigNode::ConfigKey))
        parametersPropertyTree = settings->GetPropertyTree("config/parameters");
    TestPart::Initialize();
}

std::string Config::GetParameter(const std::string& key, const std::string& defaultValue) {
    // A missing tree and a missing key end alike, with the caller's default; before Initialize
    // there is no tree yet.
    auto* parameter = parametersPropertyTree ? parametersPropertyTree->Properties().Find(key) : nullptr;
    return parameter ? (*parameter)->Value() : defaultValue;
}

} // namespace Nembrio::TestPlugins
