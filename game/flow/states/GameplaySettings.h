#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/RunningService.h"

namespace Lotmark {

enum class GameplayType : std::int32_t {
    SinglePlayer = 0,
    AsyncMultiplayer = 1,
    AsyncMultiplayerTournament = 2
};

// What is being played: GameplaySettings::Current().LevelName->Value(). All are none while the service does
// not run.
class GameplaySettings final : public Nembrio::RunningService<GameplaySettings> {
    DESCRIBED(GameplaySettings)

public:
    using Text = engine::Ref<Nembrio::SmartProperty<std::string>>;

    Text LevelGroup;
    Text LevelName;
    Text SceneryName;
    Text VehicleType;
    Text Difficulty;
    engine::Ref<Nembrio::SmartProperty<Lotmark::GameplayType>> GameplayType;
    Text DeviceId; // the only one that is saved

    static bool IsMultiplayer();
    static bool IsInServerRoom(); // false offline, whatever the type says

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    engine::Ref<engine::Described> miscConfig; // a node that nobody holds is read anew for each caller
};

} // namespace Lotmark
