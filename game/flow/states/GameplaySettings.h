#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/CoreService.h"

namespace Lotmark {

enum class GameplayType : std::int32_t {
    SinglePlayer = 0,
    AsyncMultiplayer = 1,
    AsyncMultiplayerTournament = 2
};

// What is being played: GameplaySettings::LevelName->Value(). All are none while the service does not run.
class GameplaySettings final : public Nembrio::CoreService {
    DESCRIBED(GameplaySettings)

public:
    using Text = engine::Ref<Nembrio::SmartProperty<std::string>>;

    inline static Text LevelGroup;
    inline static Text LevelName;
    inline static Text SceneryName;
    inline static Text VehicleType;
    inline static Text Difficulty;
    inline static engine::Ref<Nembrio::SmartProperty<Lotmark::GameplayType>> GameplayType;
    inline static Text DeviceId; // the only one that is saved

    static bool IsMultiplayer();
    static bool IsInServerRoom(); // false offline, whatever the type says

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    engine::Ref<engine::Described> miscConfig; // a node that nobody holds is read anew for each caller
};

} // namespace Lotmark
