#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

class PlatformPluginManager;

// Knows what the player is doing, counts how long he plays, and greets him when he comes back to the game.
class Sessions : public engine::Component {
    DESCRIBED(Sessions)

public:
    void SetGameState(PM::GameState state);
    PM::GameState GetGameState() const { return gameState; }
    void SetInGameplay(bool isInGameplay) { inGameplay = isInGameplay; } // nothing depends on it

    void OnApplicationPause(bool isPaused);
    void OnBackFromBackground(); // he was away by himself, not in a screen that the game has opened
    float PlayTime() const;      // seconds, over all starts of the game

    void OnCreated() override;
    void OnQuitting() override;

private:
    PlatformPluginManager& Platform() const;
    void CountPlayTime();
    void RefreshConfigIfPossible();
    void RefreshCrossPromoAndIconsIfPossible();
    bool IsDriving() const;
    bool MayAdvertGreet() const;
    void HandleBackFromBackground();
    void ShowGreeting();

    PM::GameState gameState = PM::GameState::MainMenu;
    bool inGameplay = false;
    float sessionTime = 0;              // seconds that are counted already
    std::optional<double> playingSince; // real time; none while the game is left
    double leftAt = 0;                  // real time
    engine::Subscription campaignsKnown;
};

} // namespace PM
