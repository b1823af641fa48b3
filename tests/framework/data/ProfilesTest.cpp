/*
 * Checks that profiles keep their values apart and that the chosen profile outlives a restart. A
 * switch replaces the data service, so tests wait for the new one before they read values through
 * it. Where a test crashes, what it expects afterwards has to be on the disk by then. The second
 * profile has the identifier "p1", which shows up as a prefix of its storage keys.
 */
#include "tests/framework/data/DataTest.h"

namespace Nembrio::Data {

class ProfilesTest : public DataTest {
protected:
    void Start(const std::string& moreSettings = "") {
        Configure(Container("Local", Definition(OneText)) + "," +
                      Container("Unused", Definition(OneText), R"("initializeAutomatically": false)"),
                  R"("profiles": [{"key": "first"}, {"key": "second", "uniqueIdentifier": "p1"}])" +
                      moreSettings);
        StartCore();
    }
    void SwitchTo(const std::string& profile) {
        // Holding the old service keeps its address in use, so the comparison below can't mistake
        // a new one for it.
        engine::Ref<IDataService> before = Core::Data();
        Data().SwitchProfile(profile);
        // Being initialized is not enough, as that may still be true of the old core right after
        // the call.
        WaitUntil([&] { return Core::IsInitialized() && Core::Data() != before; });
    }
    static engine::Ref<SmartProperty<int>> Level() { return Data().GetProperty<int>("level", 1); }
    static Texts UsedProfiles() {
        Texts used;
        // The callback has to come inside this call, because the list it fills is a local that is
        // returned straight after.
        Data().GetProfilesStates([&](bool, const std::vector<ProfileState>& states) {
            for (const ProfileState& state : states) {
                if (!state.isEmpty) used.push_back(state.key);
            }
        });
        return used;
    }
};

TEST_F(ProfilesTest, EachKeepsItsOwnValues) {
    StartCore(R"({"data": {"saveAllDataOnDeinitialization": true,
                           "profiles": [{"key": "first"}, {"key": "second", "uniqueIdentifier": "p1"}]}})");
    // Not saved explicitly: the setting for saving on deinitialization has to store it when the
    // switch takes the service down.
    Level()->SetValue(5);
    SwitchTo("second");
    EXPECT_EQ(Level()->Value(), 1);
    // "second" has been read but not saved yet, so it still counts as empty.
    EXPECT_EQ(UsedProfiles(), Texts{"first"});
    Save();
    EXPECT_TRUE(engine::preferences.Has("p1#chunk_0_0"));
    Crash();
    EXPECT_EQ(Data().CurrentProfileKey(), "second");
    Expect("Profile already set to 'second'");
    Data().SwitchProfile("second");
    Expect("Profile does not exist 'third'");
    Data().SwitchProfile("third");
    SwitchTo("first");
    EXPECT_EQ(Level()->Value(), 5);
}

TEST_F(ProfilesTest, TheChoiceIsSavedAfterAClearAndAwaitedAtTheStart) {
    MemoryProvider::startsLate = true;
    // The choice of profile lies in a storage that starts a frame late, so the start has to wait
    // for it before loading the profile's data.
    Start(R"(, "internalDataContainer": )" + Container("Internal", Definition(Entries, "Binary", InMemory)));
    EXPECT_TRUE(Await([](Callback done) { Data().ClearAll(done); }));
    SwitchTo("second");
    Save();
    EXPECT_TRUE(engine::preferences.Has("p1#chunk_0_0"));
}

TEST_F(ProfilesTest, AnUnreadableChoiceMeansTheDefaultProfile) {
    Start();
    SwitchTo("second");
    Expect("Unable to deserialize data");
    Expect("Saved invalid data dump");
    Expect("Unable to load data from container 'Internal'");
    // Half of the text can't be decoded. The start reports that and falls back to the first
    // profile in the list.
    CrashWithHalf("dataServiceCurrentProfileId");
    EXPECT_EQ(Data().CurrentProfileKey(), "first");
}

TEST_F(ProfilesTest, ClearingOneLeavesTheOthersAndLaterSavesWhole) {
    Start();
    Save();
    SwitchTo("second");
    Save();
    // Not awaited, so this save is still under way when the profile is cleared and must not bring
    // it back.
    Data().Save("Local");
    EXPECT_TRUE(Await([](Callback done) { Data().ClearProfileData("second", done); }));
    EXPECT_TRUE(Await([](Callback done) { Data().DeinitializeDataContainer("Local", done); }));
    EXPECT_EQ(UsedProfiles(), Texts{"first"}) << "though a save was on its way";
    Data().InitializeDataContainer("Local");
    Level()->SetValue(3);
    Save();
    Crash();
    EXPECT_EQ(Level()->Value(), 3);
}

TEST_F(ProfilesTest, ClearAndReinitializeStartsAnewEvenWhenClearingIsForbidden) {
    StartCore();
    for (bool isAllowed : {false, true}) {
        Level()->SetValue(5);
        if (!isAllowed) {
            // No later line takes the patch back, yet the second round expects clearing to work,
            // so the patch must not outlast the restart.
            Config::ConfigTools::ApplyPatch(R"({"data": {"allowClear": false}})", false);
            Expect("clearing properties is disabled");
        }
        engine::Ref<IDataService> before = Core::Data();
        EXPECT_EQ(Await([](Callback done) { Data().ClearAllAndReinitialize(done); }), isAllowed);
        EXPECT_NE(Core::Data(), before);
        // A refused clear still gives a new service, which loads the 5 again. A permitted one
        // leaves the default of 1.
        EXPECT_EQ(Level()->Value(), isAllowed ? 1 : 5);
    }
}

} // namespace Nembrio::Data
