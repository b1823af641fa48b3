/*
 * Tests the services around the game under a clock, network and plugins that the tests control:
 * day ends and waits, reminders, remote values, the crash log, accounts and the rating prompt. The
 * tests about time go through a fixture that restarts the game at a chosen local time, so that
 * saved times meet a clock that has moved forward, back or into another offset. Other tests lay
 * plugin settings or files in place, mostly before the start, and then run frames until an answer
 * arrives. What a test checks is usually saved state, such as properties, planned reminders or the
 * text of the crash log.
 */
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/Reminders.h"
#include "engine/render/PictureFile.h"
#include "engine/ui/Image.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"
#include "game/common/properties/PropertyManager.h"
#include "game/common/util/AppTime.h"
#include "game/common/util/RemoteConfig.h"
#include "game/missions/generation/SingleplayerMissionsGenerator.h"
#include "game/player/profile/FacebookUtil.h"
#include "game/player/profile/LotmarkFacebook.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/drops/DropLootCratesButton.h"
#include "game/services/CrashlyticsCrashLog.h"
#include "game/services/RateMe.h"
#include "game/spare/PrefNames.h"
#include "game/store/StoreOfferedItems.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/support/TestServer.h"

namespace Lotmark {
namespace {

using namespace engine;
using Misc::AppTime;

class AppServicesTest : public FlowTest {
protected:
    // The first call only starts the game; later ones stop it first, so each stands for a new
    // session on the same saved data. The clock is set while the game is down, so the change looks
    // like time spent away.
    void StartOn(engine::DateTime localTime) {
        if (std::exchange(hasStarted, true)) StopCore();
        Clock::SetUtcNow(localTime.ToUtc());
        StartCore();
        // The year is 1 as long as no server time has arrived, and the timers must not be set up
        // before that.
        RunUntil([] { return AppTime::ServerTime().Year() > 1; });
        AppTime::Instance()->InitializeTimers();
    }
    // The planned reminders as one text of day, hour and minute, so that a whole plan can be
    // compared at once.
    static std::string Planned() {
        std::string times;
        for (const Reminder& reminder : Device::Get<Reminders>().Waiting())
            times += ToText(reminder.time, "dd HH:mm; ");
        return times;
    }

    bool hasStarted = false;
};

TEST_F(AppServicesTest, OneDayEndsHoweverLongThePlayerWasAway) {
    int days = 0, minutes = 0;
    // Subscribed before the start, so that a day's end raised while starting is counted too.
    subscriptions.push_back(AppTime::OnDayEnded.Add([&] { ++days; }));
    subscriptions.push_back(AppTime::OnGameplayMinutePassed.Add([&] { ++minutes; }));
    StartOn({2030, 6, 3, 15});
    RunFrames(100, 0.1);
    int saves = 0;
    Subscription counting = Core::Data()->SavingContainerSucceeded.Add([&](auto&) { ++saves; });
    RunFrames(1730, 0.1);
    EXPECT_LT(saves, 20); // a few a minute, as usual, and not one a second
    counting.End();
    // The very first start counts as the end of a day, though the clock has only gone from 15:00
    // to 15:03.
    EXPECT_EQ(std::exchange(days, 0), 1);
    // 100 and 1730 frames of 0.1 s are 183 s, which hold three full minutes.
    EXPECT_EQ(minutes, 3);

    StartOn({2030, 6, 6, 10});
    // From 15:00 on the 3rd to 10:00 on the 6th are 67 hours. The tolerance of 200 s covers the
    // 183 s that were played.
    EXPECT_NEAR(AppTime::AbsenceTime(), 67 * 3600, 200);
    RunSeconds(3);
    // Three midnights have passed, but they are reported as one day's end.
    EXPECT_EQ(std::exchange(days, 0), 1);
    EXPECT_NEAR(AppTime::TimeToDayEnd().TotalHours(), 14, 0.1);

    // Now the clock stands a year earlier, ten seconds before midnight. The absence must be 0 and
    // not negative, and the day ends when midnight comes, between the two runs of 2 and 15 s.
    StartOn({2029, 6, 6, 23, 59, 50});
    EXPECT_EQ(AppTime::AbsenceTime(), 0);
    RunSeconds(2);
    EXPECT_EQ(days, 0);
    RunSeconds(15);
    EXPECT_EQ(days, 1);
}

TEST_F(AppServicesTest, AMachineThatHasSleptKnowsTheTimeAgain) {
    int days = 0;
    subscriptions.push_back(AppTime::OnDayEnded.Add([&] { ++days; }));
    StartOn({2030, 6, 3, 23});
    RunSeconds(5);
    LootHandler::GiveCrateLocked("BigCargoCrate");
    LootHandler::Locked crate = LootHandler::CargoCratesLocked()[0];
    crate->StartUnlocking();
    // Forgets the day's end that the start may have raised, so that only the one after the sleep
    // is counted.
    days = 0;
    RunSeconds(5);
    EXPECT_GT(crate->TimeToUnlockLeft(), 3000);
    // The clock jumps from 23:00 to 9:00 while the game keeps running, unlike in StartOn. The wait
    // for the crate and the change of day both have to notice.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(10));
    RunSeconds(5);
    EXPECT_LE(crate->TimeToUnlockLeft(), 0);
    EXPECT_EQ(days, 1);
}

TEST_F(AppServicesTest, RemindersKeepOutOfTheNightAndGoWithTheirReason) {
    StartOn({2030, 6, 5, 21, 30, 1}); // a Wednesday
    Core::Localization()->SetActiveLanguage("German");
    LootHandler::GiveCrateLocked("GoldenCargoCrate");
    LootHandler::Locked crate = LootHandler::CargoCratesLocked()[0];
    crate->StartUnlocking();
    crate->DecreaseUnlockTime(15 * 60 - 30);
    Core::TarselHost()->ApplicationPause.Raise(true);
    // The first reminder is the one for the crate and is put off to the morning. It is missing
    // from the plan below once the crate is removed, while the other three stay.
    EXPECT_EQ(Planned(), "06 07:16; 06 20:00; 15 18:00; 19 18:00; ");
    LootHandler::RemoveCargoCrateLocked(crate);
    Core::TarselHost()->ApplicationQuit.Raise();
    EXPECT_EQ(Planned(), "06 20:00; 15 18:00; 19 18:00; ");
    EXPECT_TRUE(Contains(Device::Get<Reminders>().Waiting()[0].text, "Stadt"));
    // A reminder from another channel must survive the restart, which clears those that the game
    // had planned itself.
    Reminder ofOthers;
    ofOthers.channel = "channel_id";
    ofOthers.time = {2030, 6, 20, 12};
    Device::Get<Reminders>().Schedule(ofOthers);
    RestartCore();
    EXPECT_EQ(Planned(), "20 12:00; ");
}

TEST_F(AppServicesTest, NoWaitOutgrowsItsLengthWhateverTheClockDoes) {
    const struct {
        const char* zone;
        // `began` is when the waits start, `now` when the game is next opened. In spring, 00:50
        // and 01:10 UTC are 1:50 and 3:10 local time, so 20 minutes look like 80; in autumn they
        // are 2:50 and 2:10, so local time runs backwards. In these zone strings the sign is
        // reversed: JST-9 lies nine hours ahead of UTC.
        engine::DateTime began, now; // UTC
    } cases[] = {
        {"JST-9", {2030, 6, 5, 1}, {2030, 6, 5, 1, 10}},
        {"UTC", {2030, 6, 5, 11}, {2030, 6, 5, 11, 10}},
        {"CET-1CEST,M3.5.0,M10.5.0/3", {2030, 3, 31, 0, 50}, {2030, 3, 31, 1, 10}},
        {"CET-1CEST,M3.5.0,M10.5.0/3", {2030, 10, 27, 0, 50}, {2030, 10, 27, 1, 10}},
        {"UTC", {2030, 6, 5, 21}, {2030, 6, 5, 11}}, // ten hours ahead, and put right
    };
    using Jobs = SingleplayerMissionsGenerator;
    for (const auto& each : cases) {
        setenv("TZ", each.zone, true);
        tzset();
        const std::string name = Format("{0} {1}", each.zone, ToText(each.now));
        StartOn(each.began.ToLocal());
        for (const char* id : {"BigCargoCrate", "FreeSocialCrate"}) LootHandler::GiveCrateLocked(id);
        LootHandler::CargoCratesLocked()[0]->StartUnlocking();
        DropLootCratesButton::SetEndTime(60);
        auto job = Make<GeneratedMissionData>();
        job->disapearTime = Jobs::CurrentTime() + TimeSpan::FromSeconds(Jobs::Config().durationTime);
        // Called for its effect, as the result is not used: the offers must have been made before
        // their renewal can be tested.
        Shop::StoreOfferedItems::GetFreeItemsOffers();

        StartOn(each.now.ToLocal());
        // The first round checks the moment of return, the second a further restart 20 minutes
        // later.
        for (int run = 0; run < 2; ++run) {
            RunSeconds(1.5);
            LootHandler::Locked big = LootHandler::CargoCratesLocked()[0];
            const int left = big->TimeToUnlockLeft();
            // The wait may be neither longer than its full hour nor overdue by more than one. In
            // the last case the clock falls back from 21:00 to 11:00, and a wait reckoned from the
            // old start would last 11 hours.
            EXPECT_TRUE(left <= 3600 && left > -3600) << name;
            EXPECT_LE(LootHandler::FreeSocialCrateLocked()->TimeToUnlockLeft(), 3600) << name;
            EXPECT_LE(DropLootCratesButton::RemainingTime().TotalMinutes(), 60) << name;
            Jobs::FitToClock(*job);
            EXPECT_LE((job->disapearTime - Jobs::CurrentTime()).TotalSeconds(), Jobs::Config().durationTime);
            EXPECT_LE(AppTime::TimeToDayEnd().TotalHours(), 24) << name;
            Core::TarselHost()->ApplicationPause.Raise(true);
            const engine::DateTime first = Device::Get<Reminders>().Waiting().at(0).time;
            const bool isByDay = Clock::LocalNow().Hour() >= 7 && Clock::LocalNow().Hour() < 20;
            // Checked by day only, since reminders are moved out of the night, and only with more
            // than six minutes left on the crate. The first reminder then has to come within the
            // hour, with a minute to spare.
            EXPECT_TRUE(!isByDay || left <= 360 || (first - Clock::LocalNow()).TotalMinutes() <= 61) << name;
            // The rest of a wait that began anew is kept.
            if (run == 0) StartOn((each.now + TimeSpan::FromMinutes(20)).ToLocal());
        }
        // A wait of at most 60 minutes, 20 minutes later, leaves at most 40. If the restart had
        // begun the wait anew, 60 would be left.
        EXPECT_LE(LootHandler::CargoCratesLocked()[0]->TimeToUnlockLeft(), 40 * 60) << name;
        // The first call may say yes, but must then note the change, so that the second says no.
        // The second is made only after a yes.
        EXPECT_FALSE(Shop::StoreOfferedItems::IsTimeToChangePartsOffer() &&
                     Shop::StoreOfferedItems::IsTimeToChangePartsOffer());
        StartOn((each.now + TimeSpan::FromHours(2)).ToLocal());
        EXPECT_TRUE(Shop::StoreOfferedItems::IsTimeToChangePartsOffer()) << name;
        // Both crates are removed and the removal saved at once, because the next case starts from
        // the same saved data and takes the first crate in the list.
        LootHandler::RemoveCargoCrateLocked(LootHandler::CargoCratesLocked()[0]);
        LootHandler::RemoveSocialCrateLocked(LootHandler::FreeSocialCrateLocked());
        LootHandler::SaveNow();
    }
    // The zone is set for the whole process, so the last case has to be UTC to leave later tests
    // without an offset.
    EXPECT_EQ(Clock::LocalNow(), Clock::UtcNow());
}

TEST_F(AppServicesTest, RemoteValuesReadTheSameInEveryLanguage) {
    AddContent("device/remote-values.json", R"({"speed": "12.5", "on": "TRUE", "blank": ""})");
    StartCore();
    Core::Localization()->SetActiveLanguage("German");
    RunUntil([] { return RemoteConfig::HasParameter("speed"); });
    // German writes a decimal comma, yet the point in the file must be read as one. Asked for as
    // an int, 12.5 does not fit and the default of 60 comes back.
    EXPECT_EQ(RemoteConfig::GetParameter("speed", 1.f), 12.5f);
    EXPECT_EQ(RemoteConfig::GetParameter("speed", 60), 60);
    EXPECT_TRUE(RemoteConfig::GetParameter("on", false) && RemoteConfig::GetParameter("blank", true));
    EXPECT_EQ(RemoteConfig::GetParameter("blank", "x"), "");
}

TEST_F(AppServicesTest, ASavedValueIsFoundByPartsOfItsName) {
    StartCoreWith(R"({"PrefNames": {"elements": [{"key": "Car", "elements": ["rimColor", "bodyColor"]},
                                                 {"key": "Town", "elements": ["colorOfBody"]}]}})");
    // Upper and lower case do not matter. "Town.colorOfBody" would match as well, but the entry
    // listed first is returned.
    EXPECT_EQ(Prefs::PrefNames::TryGetValue("BODY"), "Car.bodyColor");
    EXPECT_EQ(Prefs::PrefNames::TryGetValue("wheel"), "");
    // "Car.rimColor" is the only name that contains both parts.
    EXPECT_EQ(Prefs::PrefNames::TryGetValues({"color", "rim"}).front(), "Car.rimColor");
}

TEST_F(AppServicesTest, ACutFileOfRemoteValuesGivesTheDefaults) {
    AddContent("device/remote-values.json", R"({"speed": "12.5", "on": "TR)");
    // The message is expected twice, because the file is read twice.
    for (int reading = 0; reading < 2; ++reading) Expect("remote values cannot be read");
    StartCore();
    // There is no success to wait for here, so a fixed number of frames runs. The short sleeps
    // give the worker real time, which simulated frames do not.
    for (int frame = 0; frame < 250; ++frame) {
        RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(1)); // a worker reads the file
    }
    // The speed stands complete before the cut, but a file that cannot be read as a whole counts
    // for nothing.
    EXPECT_EQ(RemoteConfig::GetParameter("speed", 1.f), 1);
}

TEST_F(AppServicesTest, EarlyErrorsAndLaterExceptionsReachTheCrashLogOnce) {
    // Has to exist before the first error is logged, since the crash log itself starts later, with
    // the game.
    Crashlytics::CrashlyticsLogCache cache;
    for (const char* line : {"too early", "too late", "mere error"}) Expect(line);
    LogError("too early");
    GiveConsent();
    StartCore();
    LogException("test", std::make_exception_ptr(std::runtime_error("too late")));
    LogError("mere error");
    RunSeconds(1.5);
    auto noted = [] { return ReadText(folders.data / "crashes.txt").value_or(""); };
    RunUntil([&] { return Contains(noted(), "too early") && Contains(noted(), "too late"); });
    // Splitting at "too " gives three parts when it occurs twice, so each of the two messages was
    // noted once.
    EXPECT_EQ(Split(noted(), "too ").size(), 3) << noted();
    EXPECT_FALSE(Contains(noted(), "mere error"));
}

TEST_F(AppServicesTest, ASecondAccountGetsNothingOfTheFirst) {
    using Social::LotmarkFacebook;
    auto name = [] { return PropertyManager::Load<std::string>("Name"); };
    LayOverPlugins(
        R"({"social": {"facebook": {"isAvailable": true, "loginResult": "Success", "userId": "42", "userName": "Ann"}}})");
    StartCore();
    // The name made up for the player before any login. Logging out has to bring it back.
    std::string generated = name();
    LotmarkFacebook::Login();
    RunUntil([&] { return name() == "Ann"; });
    EXPECT_EQ(PropertyManager::Load<std::string>("FacebookID"), "42");
    LotmarkFacebook::Logout();
    EXPECT_EQ(name(), generated);
    EXPECT_EQ(PropertyManager::Load<std::string>("FacebookID"), "");
    LayOverPlugins(R"({"social": {"facebook": {"userName": "Bob"}}})");
    LotmarkFacebook::Login();
    RunUntil([&] { return name() == "Bob"; });
    // The slash and question mark of an id are encoded, so that it stays one part of the path and
    // cannot begin the query early.
    EXPECT_EQ(Social::FacebookUtil::GetPictureURL("../x?", 128, 128),
              "/..%2Fx%3F/picture?g&width=128&height=128");
}

TEST_F(AppServicesTest, APictureIsFetchedUntilOneArrivesAndLeavesWithItsAccount) {
    using Social::LotmarkFacebook;
    TestServer network;
    LayOverPlugins(
        R"({"social": {"facebook": {"isAvailable": true, "loginResult": "Success", "userId": "42", "userName": "Ann"}}})");
    StartCoreWith(R"({"lotmark_appServices": {"pictureAddress": ")" + network.Address("") + "\"}}");
    LotmarkFacebook::Login();
    RunUntil([] { return LotmarkFacebook::Instance()->IsLoggedIn(); });
    Handle<Image> face = scenes.Active()->Create("Face")->Add<Image>();
    Bytes picture = WritePng(Texture(128, 128));
    std::atomic<int> answers = 0;
    // The first answer is not a picture, so it must lead to another request; the second one is
    // real.
    network.On("/42/picture", [&](const TestRequest&) {
        return ++answers == 1 ? "no picture" : std::string(picture.begin(), picture.end());
    });
    RunUntil([&] {
        LotmarkFacebook::Instance()->SetMyProfileImage(face);
        return bool(face->OverrideSprite());
    });
    // The loop asks for the image again and again, yet two requests are all that may go out: none
    // while another is on its way.
    EXPECT_EQ(network.Requests().size(), 2u);
    LotmarkFacebook::Logout();
    // Asking again after the logout must not bring back the picture fetched before.
    LotmarkFacebook::Instance()->SetMyProfileImage(face);
    EXPECT_FALSE(face->OverrideSprite());
}

TEST_F(AppServicesTest, ThePromptIsDeclinedByBackAndAnsweredByKeys) {
    LayOverPlugins(R"({"config": {"parameters": {"VESTREL_RATE_ME_THRESHOLD": "10"}}})");
    DriveOff();
    auto ask = [&] {
        // Exactly the threshold set above, which is enough for the prompt to appear.
        PropertyManager::Save("RateMePoints", 10);
        RateMe::TryDisplayRateMePopup();
        player.WaitFor("UIRatemeModal");
    };
    auto outcome = [&] {
        player.Wait(1);
        EXPECT_FALSE(RateMe::RateMeInProgress);
        return std::pair(PropertyManager::Load<int>("RateMePoints"),
                         PropertyManager::Load<int>("RateMeShown"));
    };
    Core::Localization()->SetActiveLanguage("Arabic");
    ask();
    player.Picture("services/rate-Arabic");
    player.Back();
    // Back sets the points to zero, so they have to be earned again, and marks the prompt as
    // shown.
    EXPECT_EQ(outcome(), std::pair(0, 1));
    Core::Localization()->SetActiveLanguage("German");
    ask();
    player.GoTo("Star3");
    player.Wait(1.5);
    player.Picture("services/rate-German");
    player.Press("Rate");
    EXPECT_EQ(outcome(), std::pair(1000, 1));
    // Three stars lead to a mail with feedback. It is the only entry, so declining the first
    // prompt opened nothing.
    EXPECT_EQ(DesktopApps::Get().opened,
              std::vector<std::string>{"mailto:feedback@drive.example?subject=Feedback"});
}

using RatingTest = OfferTest;

TEST_F(RatingTest, AWonMissionMayLeadToTheQuestionInTown) {
    DriveOffAt("bakery-run");
    // Lowers the threshold to 2, so that one won mission is enough to bring up the question back
    // in town.
    LayOverPlugins(R"({"config": {"parameters": {"VESTREL_RATE_ME_THRESHOLD": "2"}}})");
    StartMission("bakery-run");
    WinIn(20);
    Continue();
    player.WaitFor("UIRatemeModal");
    player.Picture("services/rate-in-town");
    player.Press("NotNow");
    player.Wait(1);
    // "NotNow" leaves the same state as the Back key does in the test above.
    EXPECT_EQ(PropertyManager::Load<int>("RateMeShown"), 1);
    EXPECT_EQ(PropertyManager::Load<int>("RateMePoints"), 0);
}

} // namespace
} // namespace Lotmark
