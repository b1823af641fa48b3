#pragma once

#include "bench/support/RunningCore.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "tests/support/TestGroundLevel.h"

namespace Lotmark {

// Answers how many milliseconds it took until the player may drive.
inline double FinishLoading() {
    auto began = std::chrono::steady_clock::now();
    auto state = GameplayState::Instance;
    while (!state() || state()->levelLoader->IsLoading() || LoadingCover::IsUp())
        engine::Frame::Run(1 / 60.0);
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - began).count();
}

// From the start screen into the open world, and how many milliseconds that took. The first caller in a
// process chooses between town and test ground.
inline double DriveOff(bool onTestGround) {
    TutorialsHandler::SetTutorialsDisabled(true); // they keep parts of the HUD back
    StartCoreOnce(true);
    if (GameplayState::Instance()) return 0;
    static engine::Subscription testGround = onTestGround ? PlayOnTestGround() : engine::Subscription();
    FinishSwitch();
    Garage::GarageLoader::SkipGarage = [] { return true; };
    Core::States()->SwitchState("menu");
    return FinishLoading();
}

} // namespace Lotmark
