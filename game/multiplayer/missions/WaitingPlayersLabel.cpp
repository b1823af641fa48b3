/*
 * Writes taken and allowed places on a label, such as "2/4", once at the start and again when a
 * room property of the slot table changes.
 */
#include "game/multiplayer/missions/WaitingPlayersLabel.h"

#include "engine/base/Format.h"
#include "framework/networking/Networking.h"
#include "framework/ui/localization/Label.h"
#include "game/missions/requirements/PlayerCountRequirement.h"
#include "game/missions/start/MissionTrigger.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/multiplayer/missions/SlotTable.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(WaitingPlayersLabel) {
    c.Base<Component>().FIELD(label);
}

void WaitingPlayersLabel::OnStarted() {
    Nembrio::Networking::RoomPropertyChangedEvent.Add(this, [this](const std::string& key, const auto&) {
        if (key.starts_with(SlotTable::keyPrefix)) Show();
    });
    Show();
}

void WaitingPlayersLabel::Show() {
    Handle<MissionTrigger> trigger = GetAbove<MissionTrigger>();
    // Without a trigger above it, or a mission assigned to that, the label keeps its text, as it
    // does for a mission that has no player count requirement.
    if (!trigger || !trigger->AssignedMission()) return;
    if (auto count = MissionFacts::Requirement<PlayerCountRequirement>(*trigger->AssignedMission()))
        label->SetTextDirectly(Format("{0}/{1}", count->Assigned(), count->maxPlayers));
}

} // namespace Lotmark
