/*
 * Gives tests of the crate and shop windows a known hour and short steps through those windows.
 * Both ways of starting, afresh or after a kill, end in GoOnAt, which sets the clock, has the
 * server's time refreshed, registers the windows and only then starts the timers.
 */
#pragma once

#include "engine/base/Clock.h"
#include "framework/core/time/ServerDateTimeService.h"
#include "game/common/util/AppTime.h"
#include "game/progression/crates/LootHandler.h"
#include "game/ui/windows/UIPopup.h"
#include "tests/app/shop/ShopTest.h"

namespace Lotmark {

// The windows of crates and shop on the delivered configuration, without a town behind them.
class CratesTest : public Shop::ShopTest {
protected:
    void StartAt(int hour, int minute, std::string_view changes = "{}") {
        Start(changes);
        GoOnAt(hour, minute);
    }
    void KillAndStartAt(int hour, int minute) {
        KillAndStart();
        GoOnAt(hour, minute);
    }
    void OpenShelf() {
        Core::UI()->ShowWindow("LootWindow");
        player.WaitFor("LootWindow");
    }
    void Ask(std::string_view control, std::string_view popup) {
        player.Press(control);
        player.WaitFor("UIPopupWindow");
        EXPECT_EQ(UIPopup::Displayed(), popup);
    }
    void Collect() {
        player.WaitFor("UILootOpenWindow");
        player.Wait(2.2);
        player.Press("Collect");
        player.Wait(0.6);
    }
    // Slots are told in their order, with a blank after each and a dash for an empty one, as in
    // "BigCargoCrate - - ".
    static std::string Cargo() {
        std::string all;
        for (const LootHandler::Locked& crate : LootHandler::CargoCratesLocked())
            all += crate ? crate->crateID + " " : "- ";
        return all;
    }
    static std::string Selected() { return engine::EventDispatcher::Current()->Selected()->Name(); }

private:
    void GoOnAt(int hour, int minute) {
        auto time = Core::GetService<Nembrio::ServerDateTimeService>();
        engine::Clock::SetUtcNow(engine::DateTime(2030, 6, 5, hour, minute).ToUtc());
        time->RefreshDateTimeFromServer();
        // The refresh is answered later, so nothing goes on, least of all the timers, while the
        // request is pending.
        player.WaitUntil("the time", [&] { return !time->IsDateTimeRequestPending(); });
        for (std::string name : {"LootWindow", "UILootOpenWindow", "UIPacksTooltipWindow", "UIInventory"})
            Core::UI()->LoadAndRegisterWindow("Crates/" + name);
        Misc::AppTime::Instance()->InitializeTimers();
    }
};

} // namespace Lotmark
