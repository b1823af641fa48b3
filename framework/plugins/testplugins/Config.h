#pragma once

#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// Remote parameters that stand in the game's own configuration, below "testPlugins/config/parameters".
class Config : public TestPart<Plugins::IConfig> {
public:
    void Initialize() override;

    bool IsConfigDownloaded() const override { return true; }
    bool IsInReview() const override { return node && node->config.isInReview; }
    std::string GetParameter(const std::string& key, const std::string& defaultValue) override;

private:
    engine::Ref<PropertyTree> parametersPropertyTree;
};

} // namespace Nembrio::TestPlugins
