/*
 * Plays the whole career with a day's end after every third mission, then works on through the
 * milestones until the one for dropped crates is behind him. The career calls back after each
 * mission, which is where crates are seen to and days are ended. Afterwards a loop looks at the
 * current milestone and chooses between claiming, grabbing crates, upgrading and doing a job. The
 * finished save is kept at the end.
 */
#include "game/progression/crates/drops/DropCrate.h"
#include "game/progression/crates/shelf/LootCrateButton.h"
#include "game/progression/crates/shelf/LootWindow.h"
#include "game/progression/crates/shelf/MissingPartsCratesHelper.h"
#include "game/progression/daily/DailyMissions.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "tests/app/endurance/WholeCareer.h"

namespace Lotmark {

namespace {

using namespace engine;
using Garage::CarStateManager;

// A player who comes back each day for a week. He takes what it brings, and then goes for the milestones that
// the career leaves open, as far as that for crates from the sky. The last of all is weeks away.
class SevenDaysTest : public WholeCareerTest {
protected:
    void LiveThroughTheWeek() {
        constexpr int missionsADay = 3;
        int won = 0;
        // Called after career missions, not after lessons or jobs. Wins 3, 6, 9 and so on end a
        // day, and the crates are seen to before that.
        justWon = [&] {
            SeeToTheCrates();
            if (++won % missionsADay == 0) EndTheDay();
        };
        PlayItAll();
        ReachTheDroppedCrates();
    }

    void EndTheDay() {
        // Claimed first, while the old day still lasts and the game still runs.
        ClaimDailyMissions();
        End();
        Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(1));
        Begin();
        // The game has begun anew, so the streets have to be emptied again.
        if (!hasCompany) KeepTheStreetsEmpty();
        PressDrive();
        WaitForLevel();
        Write("Day " + std::to_string(++day));
        player.Wait(4);
        SeeToTheCrates();
    }

    void ReachTheDroppedCrates() {
        constexpr int jobsADay = 3, mostDays = 30;
        auto isForDroppedCrates = [](const auto& each) {
            return each->GetClass().Name().ends_with("GrabCrates");
        };
        const auto last = std::ranges::find_if(Chain::All(), isForDroppedCrates) - Chain::All().begin();
        for (int jobs = 0; Chain::CurrentMilestoneID() <= last;) {
            const Milestones::BaseMilestone& next = *Chain::CurrentMilestone();
            const std::string_view kind = next.GetClass().Name();
            // The days of the career count too, so this bounds the whole playthrough and keeps the
            // loop from running on for ever.
            if (day > mostDays) player.Fail("out of reach: " + std::string(kind));
            if (next.Finished()) {
                // Opening the window is enough, since Settle at the end of the turn claims what it
                // offers.
                OpenFromSidePanel("MilestonesEntry", Chain::windowKey);
            } else if (kind.ends_with("GrabCrates")) {
                GrabCrates();
            } else if (!Contains(kind, "UpgradeCars") || !Upgrade()) {
                // Upgrade is tried only when the milestone asks for it. If it gains nothing, a job
                // brings in money and the next turn tries again.
                DoTheNearestJob();
                SeeToTheCrates();
                if (++jobs % jobsADay == 0) EndTheDay();
            }
            Settle();
        }
    }

    using Chain = Milestones::MilestonesHandler;

    // He opens what is ready, and starts what is not.
    void SeeToTheCrates() {
        Settle();
        OpenFromSidePanel("Crates", "LootWindow");
        player.Wait(1);
        for (const auto& slot :
             Core::UI()->GetWindow<LootWindow>()->Object().GetAllBelow<LootCrateButton>()) {
            // Read before the press, which changes what the slot can do. Only a slot that was
            // ready leads to the loot window.
            const bool opens = slot->CanBeOpened();
            if (!opens && !slot->CanBeStarted()) continue;
            player.Press(slot->Object().Path());
            if (opens) Collect();
        }
        player.Press("LootWindow/Head/Back");
        Settle();
    }
    void Collect() {
        player.WaitFor("UILootOpenWindow");
        Answer("UILootOpenWindow");
    }

    void ClaimDailyMissions() {
        using Daily = DailyMissions::DailyMissions;
        OpenFromSidePanel("DailyEntry", "DailyMissionsWindow");
        // Counted anew after each press, so the loop ends once no reward is left unclaimed.
        while (std::ranges::count(Daily::RewardsToClaim(), false, &DailyMissions::RewardData::claimed) > 0)
            Spend("daily mission", [&] { player.Press("Claim"); });
        player.Press("DailyMissionsWindow/Head/Back");
        Settle();
    }

    void GrabCrates() {
        player.Tap("Map");
        player.WaitFor("UINavigationMap");
        player.Press("DropCrates");
        player.WaitFor("UISpawnCratesWindow");
        player.Press("ForDiamonds");
        player.WaitUntil("a crate", [] { return scenes.Find<DropCrate>() != nullptr; });
        // Closed from the top down: the crates' window lies over the map.
        for (const char* window : {"UISpawnCratesWindow", "UINavigationMap"}) {
            player.WaitFor(window);
            player.Wait(0.4);
            player.Back();
        }
        player.Wait(7); // it falls
        while (Handle<DropCrate> crate = scenes.Find<DropCrate>()) {
            // The handle turns empty once the crate is gone, which calls off the drive. That
            // failure then means success, and only one with the crate still there is passed on.
            driver.isCalledOff = [crate] { return !crate; };
            try {
                driver.DriveTo(GroundPose{crate->Transform().Position()});
            } catch (const PlayerFailure&) {
                if (crate) throw;
            }
            // The driver is shared with missions and jobs, which must not be called off by a crate
            // long gone.
            driver.isCalledOff = nullptr;
            Collect();
            Settle();
        }
    }

    // As far as his means go. Answers whether that was anything.
    bool Upgrade() {
        const int before = CarStateManager::GetVehicleUpgradeNumber("hatch");
        LookAtTheFirstCar();
        player.Press("OpenUpgrades");
        player.Wait(1);
        // Buys while he can pay, and fills up missing parts with diamonds when that is what holds
        // him back. It ends at the highest upgrade or when neither can be afforded.
        while (!CarStateManager::IsVehicleMaxUpgraded("hatch")) {
            if (CarStateManager::IsVehicleUpgradeAffordable("hatch"))
                Spend("upgrades hatch", [&] { player.Press("BuyUpgrade"), player.Wait(4); });
            else if (CanBuyMissingParts())
                player.Press("MissingParts"), player.WaitFor("UIPopupWindow"), player.Press("Button1"),
                    Collect();
            else
                break;
        }
        player.Back();
        player.Wait(1.6);
        player.Press("Drive");
        WaitForLevel();
        return CarStateManager::GetVehicleUpgradeNumber("hatch") > before;
    }
    static bool CanBuyMissingParts() {
        const auto offer = MissingPartsCratesHelper::GetDiamondsCostForUpgrade("hatch");
        // The gold for the upgrade itself has to be there as well, or the diamonds would go on
        // parts he cannot use yet. With an offer of 12 diamonds, 15 in hand and 800 gold against a
        // cost of 900, the answer is no.
        return offer.diamonds > 0 && Core::Store()->GetCurrencyCount("Diamonds") >= offer.diamonds &&
               Gold() >= CarStateManager::GetVehicleUpgradeCurrencyCost("hatch").currencyValue;
    }

    // The first day is under way from the start, so the first EndTheDay writes "Day 2".
    int day = 1;
};

using LongWeek = SevenDaysTest;

TEST_F(LongWeek, TheWholeCareerLeadsFarAlongTheMilestones) {
    LiveThroughTheWeek();
    KeepTheSave("tests/app/endurance/finished-week.save");
}

} // namespace

} // namespace Lotmark
