/*
 * Declares a panel that gives singleplayer and multiplayer missions buttons of different colours;
 * StartMission() is public and turns away an empty key.
 */
#pragma once

#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// Starts any mission, whatever it requires.
class MissionsDebugPanel final : public DebugPanel {
    DESCRIBED(MissionsDebugPanel)

public:
    engine::Color singleplayerMissionColor;
    engine::Color multiplayerMissionColor;

    void StartMission(const std::string& key);

private:
    void Build(const Form& form) override;
};

} // namespace Lotmark::Performance
