/*
 * Checks the helpers that talk to the device: machine data, popups, vibration, sharing, the
 * clipboard and calls by name. The fixture puts its own machine and sharing in the place of the
 * real ones and turns the log on, so that a test can set what the device reports and read what was
 * asked of it. Doorbell is a component made to be found by its name and its described members.
 */
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/device/Sharing.h"
#include "engine/input/Input.h"
#include "pluginmanager/common/AndroidUtilitiesManager.h"
#include "pluginmanager/common/DeviceInfo.h"
#include "pluginmanager/common/OlvexAndroidNative.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/common/Vibration.h"
#include "pluginmanager/spare/JavaWrapper.h"
#include "tests/support/CoreTest.h"

namespace PM::UtilitiesTests {

using namespace engine;

namespace {

// It has three cores where four count as good.
class WeakMachine : public Machine {
public:
    std::string Model() override { return "Netbook"; }
    std::string Processor() override { return "slow"; }
    int ProcessorCount() override { return 3; }
    int ProcessorMHz() override { return 900; }
    int MemoryMB() override { return 1000; }
    std::string System() override { return "Debian GNU/Linux 12 (bookworm)"; }
    std::string SystemFamily() override { return "Linux"; }
    std::string SystemVersion() override { return version; }

    // Open to the tests, which change it while the machine is already in use.
    std::string version = "12.4.1";
};

class SharingNotes : public Sharing {
public:
    // Notes the request and answers at once, so no frames have to run.
    Answer<> Share(std::string subject, std::string text, std::string title, std::optional<Bytes>) override {
        shared.push_back(subject + "|" + text + "|" + title);
        return Answer<>::Given();
    }
    std::vector<std::string> shared;
};

} // namespace

// What others reach by its name alone.
class Doorbell : public Component {
    DESCRIBED(Doorbell)

public:
    // The handle is empty until a test creates the bell, which is how the missing object is tried.
    static Handle<Doorbell> TheOne() { return only; }
    int Ring(int times) { return rung += times; }

    inline static Handle<Doorbell> only;
    int rung = 0;
};
// A name works from outside only if it is described here. The field called only is left out and
// can be reached from C++ alone.
DESCRIBE(Doorbell) {
    c.Base<Component>().FIELD(rung).METHOD(TheOne).METHOD(Ring);
}

class UtilitiesTest : public Nembrio::CoreTest {
protected:
    UtilitiesTest() {
        // Both are members of the fixture, so they are ready before this body runs and last as
        // long as the test.
        Device::Use<Machine>(machine);
        Device::Use<Sharing>(sharing);
        Surroundings::isForTesters = true;
        PMLogger::EnableDebug();
    }
    // Taking the lines empties the collector, so a second call returns only what was written in
    // between.
    static std::string Logged(LogCollector& log) {
        std::string text;
        for (const LogLine& line : log.Take()) text += line.text + "\n";
        return text;
    }

    WeakMachine machine;
    SharingNotes sharing;
};

TEST_F(UtilitiesTest, AWeakMachineIsTold) {
    LogCollector log;
    EXPECT_FALSE(DeviceInfo::IsGoodDevice(true));
    EXPECT_EQ(
        Logged(log),
        "INFO : DeviceInfo : Weak device, has only 3 cores, good is: 4. Device: PC, Desktop, Netbook\n");
    // The space is dropped, and nothing from the slash on is kept.
    EXPECT_EQ(DeviceInfo::GetDeviceInfoData().deviceOSShort, "DebianGNU");
    EXPECT_EQ(DeviceInfo::GetScreenWidthNative(), 1920);
    EXPECT_EQ(DeviceInfo::GetFontSizeForGUI(), 27);
}

TEST_F(UtilitiesTest, TheSystemsVersionIsANumber) {
    Handle<AndroidUtilitiesManager> utilities = AndroidUtilitiesManager::Instance();
    // Only the first two parts count, so 12.4.1 becomes 12.4, and a text without a number becomes
    // 0. The comparison is exact, without any tolerance.
    for (auto [text, number] : {std::pair("12.4.1", 12.4f), {"8.1", 8.1f}, {"13", 13.f}, {"rolling", 0.f}}) {
        machine.version = text;
        EXPECT_EQ(utilities->GetOSVersion(), number) << text;
    }
}

TEST_F(UtilitiesTest, APopupShowsAnyNumberOfButtonsAndCountsAsOneScreenOfTheGame) {
    Handle<AndroidUtilitiesManager> utilities = AndroidUtilitiesManager::Instance();
    int falseReturns = 0;
    Subscription counting = utilities->FalseBackFromBackgroundEvent.Add([&] { ++falseReturns; });
    // The presses are used in the order in which the popups were opened. Index 2 of A, B and C is
    // C, and index 0 of the popup without buttons is the OK that it gets by itself.
    ScriptedDialogs::Get().buttons = {2, 0};
    Answer<AlertAnswer> ofThree = utilities->ShowPopUp("Which", "one?", {"A", "B", "C"});
    Answer<AlertAnswer> ofNone = utilities->ShowPopUp("Go on", "then", {});
    RunUntil([&] { return ofThree.IsDone() && ofNone.IsDone(); });
    EXPECT_EQ(ofThree.Value().caption, "C");
    EXPECT_EQ(ofNone.Value().caption, "OK");
    // Each of the two popups raises the event once, so that the game can tell them from a real
    // return from the background.
    EXPECT_EQ(falseReturns, 2);
}

TEST_F(UtilitiesTest, VibrationCanBeSwitchedOff) {
    LogCollector log;
    Vibration::Vibrate(VibrationLevel::Highest);
    EXPECT_EQ(Logged(log), "INFO : Vibration level: Highest (4)\n");
    // Once switched off, a call leaves no line either.
    Vibration::DisableVibration();
    Vibration::Vibrate(VibrationLevel::Highest);
    EXPECT_EQ(Logged(log), "");
}

TEST_F(UtilitiesTest, TextsAreSharedAndCopied) {
    Handle<OlvexAndroidNative> native = OlvexAndroidNative::Instance();
    native->OpenSharePanel("Come and drive", "A game", "Tell a friend");
    native->ShareWithSMS("Come");
    native->CopyToClipboard("copied");
    // The text goes in first but is handed on after the subject. A short message has neither
    // subject nor title, so both stay empty.
    EXPECT_EQ(sharing.shared, (Texts{"A game|Come and drive|Tell a friend", "|Come|"}));
    EXPECT_EQ(input.Clipboard(), "copied");
}

TEST_F(UtilitiesTest, AnObjectIsReachedByNamesAlone) {
    // The wrapper is made before any Doorbell exists. It asks TheOne again at each call, so the
    // first call gives an empty value and the next one finds the object.
    JavaWrapper bell("PM.UtilitiesTests.Doorbell", "TheOne");
    Expect("its getter gives no object");
    EXPECT_TRUE(bell.Call("Ring", {Value::Of(2)}).IsNone());
    Doorbell::only = Create()->Add<Doorbell>();
    EXPECT_EQ(bell.Call("Ring", {Value::Of(2)}).Get<int>(), 2) << "it asks again";
    bell.Set("rung", 5);
    EXPECT_EQ(bell.Get<int>("rung"), 5);
    Expect("there is no such method that takes this");
    // A text is not turned into a number to suit Ring, so the call finds no method that fits.
    bell.Call("Ring", {Value::Of(std::string("twice"))});
    Expect("there is no such field");
    // A missing field gives the zero of the type asked for, besides the report.
    EXPECT_EQ(bell.Get<int>("volume"), 0);
}

} // namespace PM::UtilitiesTests
