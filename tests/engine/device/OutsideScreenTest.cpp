/*
 * Covers the game with adverts, dialogs, a share panel and other programs, and checks the pauses
 * this causes. The fixture adds "(" to told for a pause and ")" for a resume, so one string shows
 * how often and in which order the game stopped. Dialogs open and answer in later frames, which is
 * why the tests run frames before they look. ScriptedDialogs answers in place of the player, and
 * DesktopApps notes the addresses that were opened.
 */
#include "engine/device/OutsideScreen.h"
#include "engine/base/Files.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/Dialogs.h"
#include "engine/device/Sharing.h"
#include "engine/input/Input.h"
#include "engine/scene/Application.h"

#include "tests/support/EngineTest.h"

namespace engine {

namespace {

// Notes each "paused" and "resumed", and whatever a test adds.
class OutsideScreenTest : public EngineTest {
protected:
    OutsideScreenTest() {
        listening = application.paused.Add([this](bool paused) { told += paused ? "(" : ")"; });
    }

    std::string told;
    // Its callback writes into told. Being declared after told, it is destroyed first.
    Subscription listening;
};

class Page : public OutsideScreen {
public:
    // A page with opensOverOthers set opens on top of the one that is showing; without it, the
    // page waits for its turn.
    explicit Page(bool isStore = false) { opensOverOthers = isStore; }
    bool isOpen = false;

private:
    void OnOpened() override { isOpen = true; }
    void OnClosed() override { isOpen = false; }
};

} // namespace

TEST_F(OutsideScreenTest, AStorePageOpensOverItsAdvertWithinTheSamePause) {
    auto advert = std::make_shared<Page>(), next = std::make_shared<Page>();
    auto store = std::make_shared<Page>(true);
    OutsideScreen::Show(advert);
    OutsideScreen::Show(next);
    RunFrames(2);
    OutsideScreen::Show(store);
    RunFrames(2);
    // next was shown before store but keeps waiting, since only store may open over the advert.
    EXPECT_TRUE(advert->isOpen && store->isOpen && !next->isOpen);
    store->Close();
    RunFrames(2);
    // Closing the store leads back to the advert, which still holds the pause, so neither the next
    // page nor the game gets its turn yet.
    EXPECT_FALSE(next->isOpen);
    EXPECT_EQ(told, "(");
    advert->Close();
    // The resume comes within Close itself, before any further frame and before the next page
    // opens.
    EXPECT_EQ(told, "()");
    RunFrames(2);
    EXPECT_TRUE(next->isOpen);
}

TEST_F(OutsideScreenTest, EachDialogPausesOnceAndTheNextOneWaits) {
    // Button 1 is "Yes", counted from 0, and the text goes to the prompt. The third dialog has no
    // buttons and finds no scripted answer left, so its index is -1.
    ScriptedDialogs::Get().buttons = {1};
    ScriptedDialogs::Get().texts = {"ab c"};
    Dialogs& dialogs = Device::Get<Dialogs>();
    auto alert = dialogs.Alert("Title", "Text", {"No", "Yes"});
    auto prompt = dialogs.Prompt("Redeem", "Enter the code", "", "OK", "Cancel");
    auto dismissed = dialogs.Alert("Again", "Text", {});
    alert.Then([&](const auto& answer) { told += answer.Value().caption; });
    prompt.Then([&](const auto& answer) { told += *answer.Value(); });
    dismissed.Then([&](const auto& answer) { told += std::to_string(answer.Value().index); });
    EXPECT_EQ(told, "") << "nothing happens inside the call";
    RunFrames(12);
    std::string marks = told;
    // Answers and marks share one string. The marks are picked out first, so the test doesn't
    // depend on whether an answer comes before or after the resume.
    std::erase_if(marks, [](char letter) { return letter != '(' && letter != ')'; });
    EXPECT_EQ(marks, "()()()");
    EXPECT_NE(told.find("Yes"), std::string::npos);
    EXPECT_NE(told.find("ab c"), std::string::npos);
    EXPECT_NE(told.find("-1"), std::string::npos);
    EXPECT_FALSE(OutsideScreen::IsAnyOpen());

    told.clear();
    Answer<> notice = dialogs.Notice(PrivacyNotice());
    RunFrames(4);
    EXPECT_TRUE(notice.Succeeded());
    EXPECT_EQ(told, "") << "the notice belongs into the game";
}

TEST_F(OutsideScreenTest, OnlySafeAddressesStartAProgram) {
    // A program of that name, found first, notes what it was started with.
    Path bin = folders.data / "bin";
    Path note = folders.data / "started";
    // The script notes how many arguments it got and the first of them. A leading "1|" shows that
    // the address came as a single argument, not split or run by a shell.
    WriteText(bin / "xdg-open", "#!/bin/sh\nprintf '%s|%s' \"$#\" \"$1\" > '" + note.string() + "'\n");
    std::filesystem::permissions(bin / "xdg-open", std::filesystem::perms::owner_all);
    // The folder goes in front of the search path, so this script is found before a real program
    // of the same name.
    setenv("PATH", (bin.string() + ":" + getenv("PATH")).c_str(), 1);
    application.isHeadless = false;
    Apps& apps = Device::Get<Apps>();

    for (const char* address : {"javascript:x", "file:///etc/passwd", "--help", "http://a.example/\nb", "",
                                "market://details?id=a.b"}) {
        // Announces the log line to come. Only the first ten characters of the address are named,
        // so "javascript:x" appears as "javascript".
        Expect("This address is not opened: " + std::string(address).substr(0, 10));
        EXPECT_FALSE(apps.OpenAddress(address)) << address;
        told.clear();
        RunFrames(2);
        EXPECT_EQ(told, "()") << "the pair comes all the same";
    }
    EXPECT_FALSE(Exists(note));

    std::string address = "https://a.example/?q=$(id)&r=a b;ls";
    EXPECT_TRUE(apps.OpenAddress(address));
    told.clear();
    // The started program runs on its own, so its note is polled for: 500 rounds of 10 ms, about 5
    // seconds at most.
    for (int i = 0; i < 500 && ReadText(note).value_or("").empty(); ++i) usleep(10'000);
    EXPECT_EQ(ReadText(note), "1|https://a.example/?q=$(id)&r=a%20b;ls");
    RunSeconds(0.9);
    // The focus goes while the pause still lasts. From then on the passing of time no longer ends
    // the pause, only the return of the focus does.
    application.SetFocus(false);
    EXPECT_EQ(told, "(");
    RunSeconds(3);
    EXPECT_EQ(told, "(") << "the player is still elsewhere";
    application.SetFocus(true);
    RunFrames(2);
    EXPECT_EQ(told, "()");
    application.isHeadless = true;
}

TEST_F(OutsideScreenTest, AppsAreInstalledAsTheFileSays) {
    EXPECT_FALSE(Device::Get<Apps>().IsInstalled("a.b"));
    // Names are compared as whole lines, with the carriage return left out: "x.a.b" must not count
    // for "a.b", nor "a.b" for "a". The file didn't exist at the first question, so its absence
    // means not installed.
    WriteText(folders.data / "installed-apps.txt", "x.a.b\r\na.b\r\n");
    EXPECT_TRUE(Device::Get<Apps>().IsInstalled("a.b"));
    EXPECT_FALSE(Device::Get<Apps>().IsInstalled("a"));
    EXPECT_FALSE(Device::Get<Apps>().Open(""));
}

TEST_F(OutsideScreenTest, ATextIsSharedAsThePlayerChooses) {
    Answer<> mailed = Device::Get<Sharing>().Share("My car", "a&b c", "Share");
    Answer<> saved = Device::Get<Sharing>().Share("My car", "a&b c", "Share", Bytes{1, 2, 3});
    // Set after both calls, which works because the panels open in later frames. Button 1 mails
    // the first text, button 2 saves the picture of the second.
    ScriptedDialogs::Get().buttons = {1, 2};
    RunSeconds(2);
    EXPECT_TRUE(mailed.IsDone() && saved.IsDone());
    // The "&" in the text becomes %26; left as it is, it would begin another field of the mail
    // address.
    EXPECT_EQ(DesktopApps::Get().opened, std::vector<std::string>{"mailto:?subject=My%20car&body=a%26b%20c"});
    std::vector<std::string> pictures = List(folders.data / "Pictures");
    ASSERT_EQ(pictures.size(), 1u);
    EXPECT_EQ(Length(folders.data / "Pictures" / pictures[0]), 3u);
}

} // namespace engine
