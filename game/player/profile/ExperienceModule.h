#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/RunningService.h"
#include "game/player/profile/RoomPlayer.h"

namespace Lotmark {

class ExperienceConfigNode;
class PlayerNameGeneratorConfigNode;
class VehicleInfo;

// Keeps the player's name and what he has done in all his time.
class ExperienceModule : public Nembrio::RunningService<ExperienceModule> {
    DESCRIBED(ExperienceModule)

public:
    static constexpr const char* wasNameChosenKey = "WasNameChosen"; // a player property
    static constexpr int MaxNameLength = 24; // letters of a name that comes from the room

    engine::Ref<ExperienceConfigNode> experienceConfigNode;
    engine::Ref<Nembrio::SmartProperty<std::string>> GeneratedName; // the last one made up

    // Short, on one line, and valid UTF-8, whatever a peer has sent.
    static std::string Tame(std::string_view text);

    // A local player without a name gets one now. A name may hold anything: show it without rich text.
    static std::string GetPlayername(const RoomPlayer& player = nullptr);
    static void SetPlayername(const std::string& name);
    static std::string GetRandomPlayerName();

    static float TotalDistance(); // metres
    static void SaveDistance(float distanceToAdd);
    static void SaveCompletedMissions();
    static void SaveCraftedVehicles(const engine::Ref<VehicleInfo>& crafted);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    engine::Ref<PlayerNameGeneratorConfigNode> names; // none when there are no words
    engine::Subscription vehicleCrafted, gameFinished;
};

} // namespace Lotmark
