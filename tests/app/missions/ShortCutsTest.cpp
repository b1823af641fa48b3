/*
 * Checks that missions are won by what stands at the goal, not by the way there: the car or the
 * towed object is put straight into place and the win must follow.
 */
#include "game/missions/finish/PrecisionParkingElement.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "tests/app/rewind/RaceTest.h"

namespace Lotmark {
namespace {

using ShortCutsTest = RaceTest;

TEST_F(ShortCutsTest, WhatIsBroughtCountsWithoutTheGatesOnTheWay) {
    auto expectWin = [&] {
        player.WaitUntil(
            "the win", [] { return Mission().IsCompleted(); }, 10);
        player.WaitFor("UIEndgameScreen");
    };
    Enter("last-space");
    const auto bay = scenes.Find<PrecisionParkingElement>()->Get<VehicleVisualPlacement>()->CabOutline();
    // The slight lift keeps the car from starting inside the ground.
    Vehicle().PlaceAt(bay->Transform().Position() + Vector3::Up() * 0.01f, bay->Transform().Rotation());
    expectWin();
    for (const char* id : {"tow-away", "breakdown"}) {
        SCOPED_TRACE(id);
        Enter(id, "pickup");
        // Here the towed object alone is moved, while the car stays where it is.
        scenes.FindObject("Towable")->Transform().SetPosition(
            scenes.FindObject("Pound")->Transform().Position());
        expectWin();
    }
}

} // namespace
} // namespace Lotmark
