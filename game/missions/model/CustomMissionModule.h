#pragma once

#include "framework/core/properties/SmartProperty.h"

namespace Lotmark {

// How many missions of each kind the player has won, replays included. All three are saved.
struct CustomMissionModule {
    static engine::Ref<Nembrio::SmartProperty<int>> CareerMissionsFinishedCount();
    static engine::Ref<Nembrio::SmartProperty<int>> QuickJobsFinishedCount();
    static engine::Ref<Nembrio::SmartProperty<int>> MultiplayerMissionsFinishedCount();
};

} // namespace Lotmark
