#pragma once

#include "engine/base/OnlyOne.h"
#include "framework/core/properties/SmartProperty.h"

namespace Lotmark {

// The clock of the level. It stands at 0 until the game starts, and runs on after its end.
class GameplayTime final : public engine::Described, public engine::OnlyOne<GameplayTime> {
    DESCRIBED(GameplayTime)

public:
    engine::Ref<Nembrio::SmartProperty<float>> ElapsedTime; // game seconds
    engine::Event<bool> PauseChanged;                       // true: it stands

    void Initialize();
    void Deinitialize();

    bool IsRunning() const { return isRunning; }
    void PauseGameTime(bool pause);
    void SuspendedGameStart(bool suspended); // meanwhile it stands at 0, whether the game starts or not

private:
    void Count(double frame); // its seconds
    void Rewind();
    void HandleGameStarted();

    double seconds = 0; // as in ElapsedTime, which is too coarse to add a frame to after some days
    bool isRunning = false;
    bool isGameStartSuspended = false;
    engine::Subscription counting;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark
