/*
 * Runs the service that keeps the player's name and lifetime statistics in player properties.
 * Initialize loads the configuration and the generated name, then subscribes to vehicle crafting
 * and the end of a game, upon which the matching counts are saved; Deinitialize ends both
 * subscriptions. A remote player's name is read from the room and cut down by Tame, while the
 * local player's comes from storage.
 */
#include "game/player/profile/ExperienceModule.h"

#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IDataService.h"
#include "framework/networking/IPlayer.h"
#include "game/common/GameplayEvents.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/player/profile/ExperienceConfigNode.h"
#include "game/player/profile/PlayerNameGeneratorConfigNode.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ExperienceModule) {
    // Initialize reads a stored property and the saving methods go through PropertyManager, hence
    // these two requirements.
    c.Base<Nembrio::CoreService>().With(
        Nembrio::RequiredServices{ClassOf<Nembrio::Data::IDataService>(), ClassOf<PropertyManager>()});
}

void ExperienceModule::Initialize() {
    using Names = PlayerNameGeneratorConfigNode;
    auto& config = *Core::Config();
    experienceConfigNode =
        config.GetDeserializedPropertyTree<ExperienceConfigNode>(ExperienceConfigNode::configKey);
    // The word lists are optional. Without them names stays null, and GetRandomPlayerName falls
    // back to its fixed name.
    if (config.ContainsPropertyTreeKey(Names::configKey))
        names = config.GetDeserializedPropertyTree<Names>(Names::configKey);
    GeneratedName = Core::Data()->GetProperty<std::string>(MiscConfigNode::generatedNamePropertyKey, "",
                                                           Core::Data()->DefaultLocalContainerKey());
    vehicleCrafted = Garage::CarStateManager::VehicleInfoCrafted.Add(&SaveCraftedVehicles);
    gameFinished = GameplayEvents::GameFinished.Add(&SaveCompletedMissions);
}

void ExperienceModule::Deinitialize() {
    vehicleCrafted.End();
    gameFinished.End();
}

std::string ExperienceModule::Tame(std::string_view text) {
    std::string tame;
    int letters = 0;
    for (char32_t letter : CodePoints(text)) {
        // Code points are counted, not bytes, so the cut never splits a letter: 30 letters of two
        // bytes each come out as 24 letters in 48 bytes.
        if (++letters > MaxNameLength) break;
        // A line break or tab becomes one space, which keeps the text on one line.
        AppendCodePoint(tame, letter < U' ' || IsWhiteSpace(letter) ? U' ' : letter);
    }
    return tame;
}

std::string ExperienceModule::GetPlayername(const RoomPlayer& player) {
    const char* key = MiscConfigNode::playerNamePropertyKey;
    if (!IsLocal(player)) return Tame(PropertyManager::LoadMultiPlayerProperty<std::string>(player, key));

    std::string name = PropertyManager::Load<std::string>(key);
    Ref<BrimHoltProperty> definition = PropertyManager::GetBrimHoltProperty(key);
    // A stored name that differs from the property's default is kept. Only the default, or an
    // empty name when the property has no definition, leads to a made-up one.
    if (name != (definition ? definition->defaultValue : "")) return name;
    name = GetRandomPlayerName();
    Current().GeneratedName->SetValue(name);
    // Saving makes the next call return this same name instead of drawing another.
    SetPlayername(name);
    return name;
}

void ExperienceModule::SetPlayername(const std::string& name) {
    PropertyManager::Save(MiscConfigNode::playerNamePropertyKey, name);
}

std::string ExperienceModule::GetRandomPlayerName() {
    return Current().names ? Current().names->RandomName() : "John Doe";
}

float ExperienceModule::TotalDistance() {
    return PropertyManager::Load<float>(MiscConfigNode::distanceDriverPropertyKey);
}

void ExperienceModule::SaveDistance(float distanceToAdd) {
    // This adds to the stored sum, so the caller must hand in each stretch only once, as
    // DistanceMeter does by zeroing its counter.
    PropertyManager::ChangeFloatValueBy(MiscConfigNode::distanceDriverPropertyKey, distanceToAdd, true);
}

void ExperienceModule::SaveCompletedMissions() {
    // Both numbers are counted afresh instead of raised by one, so a repeated event does not count
    // a mission twice.
    PropertyManager::Save(MiscConfigNode::SinglePlayerMissionsCompletedKey,
                          LevelsConfigHelper::CountCompletedSingleplayerConfigMissions());
    PropertyManager::Save(MiscConfigNode::MultiPlayerMissionsCompletedKey,
                          LevelsConfigHelper::CountCompletedMultiplayerConfigMissions());
}

void ExperienceModule::SaveCraftedVehicles(const Ref<VehicleInfo>&) {
    // The event's vehicle is not needed, because the whole number is counted again.
    PropertyManager::Save(MiscConfigNode::craftedVehiclesPropertyKey,
                          Garage::CarStateManager::GetCraftedVehiclesNumber());
}

} // namespace Lotmark
