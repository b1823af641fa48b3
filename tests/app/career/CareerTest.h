#pragma once

#include "framework/core/services/IDataService.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/vehicles/cameras/CameraController.h"
#include "tests/app/career/Solutions.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {

inline std::string NameOfTest(const CareerMission& mission) {
    std::string name = mission.id;
    std::ranges::replace(name, '-', '_');
    return name;
}

// A player who has come as far as one mission, and has its car as it is crafted. In town he has missed a stop
// sign, and he has chosen a view of his own.
class CareerTest : public OfferTest {
protected:
    std::string view = "top";

    void ArriveAt(const CareerMission& next) {
        Begin([&] {
            OpenCareerUpTo(next.id);
            if (next.car != "trainer" && next.car != "truck") Core::Store()->UnlockStoreItem(next.car);
            Core::Data()->GetProperty<int>("TownPenaltyPoints")->SetValue(60);
            Core::Data()
                ->GetProperty<std::string>(
                    OrbitingFollowCamera::CameraController::selectedRelativePositionKey,
                    Core::Data()->DefaultLocalContainerKey())
                ->SetValue(view);
        });
        PressDrive();
        WaitForLevel();
        if (next.car != "truck") return;
        Gameplay::RentCarTimer::Instance().Prolong(3600);
        ChangeCarOnGameplay::SwapFor("truck");
        player.Wait(1);
        WaitForLevel();
    }

    void Restart() {
        player.Tap("Pause");
        player.Press("Restart");
        player.WaitUntil("the load", [] { return Loader().IsLoading(); });
        WaitForGreen();
    }

    // Traffic and people would make its time a matter of chance.
    static void EmptyTheStreets(std::string_view id) {
        Mission(id).localTrafficEnabled = Mission(id).localPedestriansEnabled = false;
    }
};

} // namespace Lotmark
