/*
 * Names the moments at which a player might be called back: crates that become ready, the next
 * evening and a longer absence. The controller creates the trackers through reflection and calls
 * GatherNotifications on them, so a tracker is found by its description and not by a call from
 * here. They hold no state; they read crates and clock during the call and register a text key
 * with a local time.
 */
#include "engine/base/Clock.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/progression/crates/LootHandler.h"
#include "game/services/NotificationsController.h"

namespace Lotmark::Notifications {

using namespace engine;

namespace {

// The minute that has begun counts whole: a reminder must not come too early.
engine::DateTime WhenReady(const LootCrateLocked& crate) {
    // The time left is in seconds and is rounded up to minutes: 61 gives (61 + 59) / 60 = 2, and
    // 60 gives 1. A negative rest counts as 0, which means now.
    return NotificationsController::CalculateDateTime(0, 0,
                                                      (std::max(crate.TimeToUnlockLeft(), 0) + 59) / 60);
}

engine::DateTime DaysAheadAt(int days, int hour) {
    // Hours are counted from last midnight, so 1 day at hour 20 is 44 hours after it.
    return Clock::LocalNow().Date() + TimeSpan::FromHours(days * 24 + hour);
}

} // namespace

// When a crate on the shelves has been unlocked.
class CrateIsReady final : public INotificationTracker {
    DESCRIBED(CrateIsReady)

    void GatherNotifications(NotificationsController& controller) const override {
        for (const LootHandler::Shelf& shelf :
             {LootHandler::SocialCratesLocked(), LootHandler::CargoCratesLocked()}) {
            for (const LootHandler::Locked& crate : shelf) {
                // A place on the shelf can be empty, and a crate that is not activated is passed
                // over.
                if (crate && crate->activated)
                    controller.RegisterNotification("notificationCrateIsReady", WhenReady(*crate),
                                                    ExperienceModule::GetPlayername());
            }
        }
    }
};
DESCRIBE(CrateIsReady) {
    c.Base<INotificationTracker>();
}

// When a free crate can be had again.
class FreeCrate final : public INotificationTracker {
    DESCRIBED(FreeCrate)

    void GatherNotifications(NotificationsController& controller) const override {
        for (const LootHandler::Locked& crate :
             {LootHandler::FreeCargoCrateLocked(), LootHandler::FreeSocialCrateLocked()}) {
            // A crate with no time left is skipped, since it can be had already.
            if (crate && crate->TimeToUnlockLeft() > 0)
                controller.RegisterNotification("notificationFreeCrate", WhenReady(*crate));
        }
    }
};
DESCRIBE(FreeCrate) {
    c.Base<INotificationTracker>();
}

// Tomorrow evening.
class NextDayReminder final : public INotificationTracker {
    DESCRIBED(NextDayReminder)

    void GatherNotifications(NotificationsController& controller) const override {
        controller.RegisterNotification("notificationDaily", DaysAheadAt(1, 20));
    }
};
DESCRIBE(NextDayReminder) {
    c.Base<INotificationTracker>();
}

// On the Saturday of next week, and on the Wednesday after it.
class LongAbsenceReminder final : public INotificationTracker {
    DESCRIBED(LongAbsenceReminder)

    void GatherNotifications(NotificationsController& controller) const override {
        // With Sunday as day 0 and Saturday as day 6, 13 is the Saturday of the following week. On
        // a Wednesday (3) this gives 10 days, on a Saturday 7, on a Sunday 13. Four days more lead
        // to the Wednesday.
        int saturday = 13 - Clock::LocalNow().DayOfWeek();
        for (int days : {saturday, saturday + 4})
            controller.RegisterNotification("notificationReminder", DaysAheadAt(days, 18),
                                            ExperienceModule::GetPlayername());
    }
};
DESCRIBE(LongAbsenceReminder) {
    c.Base<INotificationTracker>();
}

} // namespace Lotmark::Notifications
