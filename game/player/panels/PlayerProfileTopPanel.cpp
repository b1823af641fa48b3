/*
 * Shows the player's milestone level and profile picture, filling in both when the panel is
 * enabled and the level again when a milestone is completed.
 */
#include "game/player/panels/PlayerProfileTopPanel.h"

#include "framework/core/Core.h"
#include "game/player/profile/LotmarkFacebook.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/progression/milestones/MilestonesHandler.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerProfileTopPanel) {
    c.Base<Component>().FIELD(milestonesLevelLabel).FIELD(playerAvatar);
}

void PlayerProfileTopPanel::OnCreated() {
    // Subscribed at creation, so that enabling the panel again doesn't add a second subscription.
    Milestones::MilestonesHandler::MilestoneCompleted.Add(this,
                                                          &PlayerProfileTopPanel::RefreshMilestonesAmount);
}

void PlayerProfileTopPanel::OnEnabled() {
    // Before the core is ready nothing is filled in; the next enabling does it or, for the level,
    // the next milestone.
    if (!Core::IsInitialized()) return;
    RefreshMilestonesAmount();
    Handle<Social::LotmarkFacebook> network = Social::LotmarkFacebook::Instance();
    if (playerAvatar && network) network->SetMyProfileImage(playerAvatar);
}

void PlayerProfileTopPanel::RefreshMilestonesAmount() {
    if (milestonesLevelLabel)
        milestonesLevelLabel->SetContent(PlayerProfileManager::GetPlayerMilestoneLevel());
}

} // namespace Lotmark
