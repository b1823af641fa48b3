#pragma once

#include "engine/base/JsonValue.h"
#include "pluginmanager/partners/ResultsScreen.h"

namespace partners {

// Shows what the player is praised for, and what is still to be done.
class AchievementsScreen : public ResultsScreen {
public:
    explicit AchievementsScreen(engine::JsonValue own) // his percentages by achievement
        : ResultsScreen("Partners/Screens/Achievements"), own(std::move(own)) {}

private:
    void OnOpened() override;

    engine::JsonValue own;
};

} // namespace partners
