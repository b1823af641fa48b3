/*
 * Runs frames of a started core and checks that the host's events, delayed calls and calls from
 * other threads arrive as they should. A second fixture starts the core under different system
 * languages and checks which privacy address is chosen.
 */
#include "engine/scene/Routines.h"
#include "framework/core/Platform.h"
#include "framework/core/metadata/IApplicationMetadataService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/spare/ThreadUtility.h"
#include "tests/support/CoreTest.h"

namespace Nembrio {

namespace {

class HostTest : public CoreTest {
protected:
    HostTest() { StartCore("{}"); }
};

TEST_F(HostTest, AThrowingSubscriberHoldsNobodyUp) {
    int updates = 0;
    // Added before the counter, so its exception would keep the counter from running if it were
    // let through.
    auto thrower = Core::TarselHost()->Update.Add([] { throw std::runtime_error("each frame"); });
    auto counter = Core::TarselHost()->Update.Add([&] { ++updates; });
    bool arrived = false;
    // The thread is joined before the frame runs, so the action is already waiting for the main
    // thread.
    std::thread([&] { Utility::ThreadUtility::ExecuteOnMainThread([&] { arrived = true; }); }).join();
    Expect("each frame");
    RunFrames();
    EXPECT_TRUE(arrived);
    EXPECT_EQ(updates, 1);
}

TEST_F(HostTest, DelaysWhileGameTimeStandsStill) {
    // Game time stops, so a wait in game time cannot end, while one in real time can.
    engine::Clock::SetTimeScale(0);
    RunFrames();
    const std::size_t others = engine::Routines::All().size();
    std::string fired;
    // Kept in a variable because the cancelling call needs the same delegate.
    engine::Delegate<void()> cancelled = [&] { fired += "cancelled "; };
    Core::TarselHost()->InvokeAfter([&] { fired += "now "; }, 0);
    Core::TarselHost()->InvokeAfter([&] { fired += "game "; }, 1);
    Core::TarselHost()->InvokeAfterRealtime([&] { fired += "real "; }, 1);
    Core::TarselHost()->InvokeAfterRealtime([&] { fired += "never "; }, -1);
    Core::TarselHost()->InvokeAfterRealtime(cancelled, 0.5f);
    Core::TarselHost()->CancelInvokeAfter(cancelled);
    // Even a delay of 0 waits for a frame.
    EXPECT_EQ(fired, "");
    RunFrames();
    EXPECT_EQ(fired, "now ");
    RunSeconds(0.9);
    EXPECT_EQ(fired, "now ");
    // 0.9 and 0.12 seconds make 1.02, just past the real wait of 1.
    RunSeconds(0.12);
    EXPECT_EQ(fired, "now real ");
    // Of five waits two have run and one was cancelled, which leaves the game wait and the
    // negative one.
    EXPECT_EQ(engine::Routines::All().size(), others + 2) << "the cancelled wait is not kept";
}

TEST_F(HostTest, TheWindowsEventsArrive) {
    std::string told;
    auto pause =
        Core::TarselHost()->ApplicationPause.Add([&](bool on) { told += on ? "paused " : "resumed "; });
    auto focus =
        Core::TarselHost()->ApplicationFocus.Add([&](bool on) { told += on ? "front " : "behind "; });
    auto quit = Core::TarselHost()->ApplicationQuit.Add([&] { told += "quit "; });
    auto disable = Core::TarselHost()->Disable.Add([&] { told += "disabled"; });
    engine::application.SetFocus(false);
    engine::application.Pause();
    engine::application.Resume();
    engine::application.Quit();
    RunFrames();
    EXPECT_EQ(told, "behind paused resumed quit disabled");
    EXPECT_EQ(Platform::CurrentPlatformName(), "Linux");
}

struct Page {
    const char* language;
    const char* address;
};
class LegalPageTest : public CoreTest, public testing::WithParamInterface<Page> {};

TEST_P(LegalPageTest, FollowsTheMachinesLanguage) {
    // Must be set before the core starts, so that the core finds this language from the beginning.
    setenv("LC_ALL", GetParam().language, 1);
    StartCore(R"({"core_applicationMetadata": {"privacyPolicyUrl": "default", "localizedUrls": [
        {"isoLanguageCode": "en", "privacyPolicyUrl": "english"},
        {"isoLanguageCode": "DE", "privacyPolicyUrl": "german"}]}})");
    EXPECT_EQ(Core::GetService<Metadata::IApplicationMetadataService>()->GetPrivacyPolicyUrl(),
              GetParam().address);
}
// "de_AT.UTF-8" finds the entry "DE", so country, encoding and letter case don't matter. "C" and
// "xx_YY" match no entry and get the general address.
INSTANTIATE_TEST_SUITE_P(, LegalPageTest,
                         testing::Values(Page{"de_AT.UTF-8", "german"}, Page{"C", "default"},
                                         Page{"xx_YY", "default"}));

} // namespace

} // namespace Nembrio
