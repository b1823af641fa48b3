#pragma once

#include "game/common/timers/TimerItem.h"

namespace Lotmark::Gameplay {

// The time for which the player may drive any car that is for rent.
class RentCarTimer : public TimerItem<RentCarTimer> {
    DESCRIBED(RentCarTimer)

public:
    RentCarTimer() { SetPaused(true); } // until he drives such a car

    // Offers the car that the dealer shows; while a rental runs, the player gets it at once.
    static void ShowRentalPopup();
    static void ShowRentalPopup(std::string_view carID, Callback rentForCurrency, Callback rentForVideo);
    static void RentSelectedCarForCurrency();
    static void RentSelectedCarForVideo();
    static void ChangeCar(); // drives off in the car that the dealer shows

    // Puts a car's picture into the open popup, and minutes and price on its buttons. TryGettingForCurrency
    // then takes what they say, whatever a patch changes meanwhile.
    static void FillPopup(std::string_view carID, const TimerEntry& offer, bool hasVideoButton);
};

} // namespace Lotmark::Gameplay
