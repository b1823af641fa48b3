#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/RunningService.h"
#include "game/common/config/AppScenario.h"

namespace Lotmark {

// A list of app scenarios beside the one that counts, which is MiscConfigNode's.
class GameModuleConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(GameModuleConfigNode)

public:
    static constexpr const char* key = "GameModuleConfig";
    std::string Key() const override { return key; }

    std::vector<engine::Ref<AppScenario>> scenarios;

    engine::Ref<AppScenario> GetScenario(std::string_view id) const {
        return AppScenario::Find(scenarios, id);
    }
};

// The same under another key.
class AppScenariosConfigNode : public GameModuleConfigNode {
    DESCRIBED(AppScenariosConfigNode)

public:
    static constexpr const char* DefaultConfigKey = "AppScenariosConfig";
    std::string Key() const override { return DefaultConfigKey; }
};

// Holds the GameModuleConfigNode while the services run.
class GameModule : public Nembrio::RunningService<GameModule> {
    DESCRIBED(GameModule)

public:
    static const engine::Ref<GameModuleConfigNode>& Config() { return Current().config; }

protected:
    void Initialize() override;
    void Deinitialize() override {}

private:
    engine::Ref<GameModuleConfigNode> config;
};

} // namespace Lotmark
