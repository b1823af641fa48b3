/*
 * Opens the window for choosing a name at the start if no choice is on record.
 */
#include "game/spare/PlayerNameSpatula.h"

#include "framework/ui/windows/UICommands.h"
#include "game/common/properties/PropertyManager.h"
#include "game/player/profile/ExperienceModule.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerNameSpatula) {
    c.Base<Component>().FIELD(ChooseNameWindowKey);
}

void PlayerNameSpatula::OnStarted() {
    // The record is only read here, so the window can return on a later start until it is set.
    if (!PropertyManager::Load<bool>(ExperienceModule::wasNameChosenKey))
        Nembrio::UI::UICommands::ShowWindow(ChooseNameWindowKey);
}

} // namespace Lotmark
