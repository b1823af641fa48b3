/*
 * Checks how conflicts between two stored copies of a container are collected, offered and
 * resolved. The constructor leaves differing copies behind, and Report then plays the part of a
 * provider: it raises the start of a check and the conflict, with the possible choices as actions.
 * The offer comes when the checks under way have been reported as finished, and the final status
 * when the containers concerned have a choice. Both are caught by subscriptions and kept in fields
 * for the tests to inspect.
 */
#include "framework/data/conflicts/IDataConflict.h"
#include "tests/framework/data/DataTest.h"

namespace Nembrio::Data {

using engine::Ref;

// "Local" lies in the preferences and holds 1 coin. The other copy, in memory, holds 2.
class ConflictsTest : public DataTest {
protected:
    ConflictsTest() {
        Configure(Container("Local", Definition(OneText, "Binary", InMemory)));
        StartCore();
        Number("coins")->SetValue(2);
        Save();
        // The first copy lies in a static map and outlives the restart. From here on "Local" uses
        // the preferences, so the next save leaves that copy at 2.
        Configure(Container("Local", Definition(OneText), R"("initializeConflictingContainers": true)") +
                  "," + Container("B", Definition(OneText)));
        RestartCore();
        Number("coins")->SetValue(1);
        Save();
        offers = Data().DataConflict.Add([this](const Ref<IDataConflict>& offered) { conflict = offered; });
        ends = Data().DataConflictResolutionFinished.Add(
            [this](const Ref<IDataConflictResolutionStatus>& reported) { status = reported; });
    }

    static Ref<IDataProvider> Provider(const std::string& container) {
        return engine::As<DataService>(Core::Data())->GetDataProvider(container);
    }
    // Begins a check that finds a conflict. Taking the alternative fails, and asks for a restart.
    void Report(const std::string& container, const std::string& profile = "") {
        Ref<IDataProvider> provider = Provider(container);
        Ref<IDataProvider> other = engine::Make<MemoryProvider>();
        // With the same identifier, the second provider stands for the same data in another
        // storage.
        other->dataIdentifier = provider->dataIdentifier;
        auto choice = [=, this](std::string name, std::string error) -> Action {
            // Captures copies, since the choice is made long after Report has returned.
            return [=, this] {
                chosen.push_back(container + " " + name);
                // "offline" raises (true, "offline"), which arrives as a failure that needs a
                // restart. An empty text raises (false, ""), a success.
                provider->DataConflictResolutionFinished.Raise(!error.empty(), error);
            };
        };
        // Opens the check. Closing it with DataConflictChecked is left to the caller, so that
        // several checks can overlap.
        provider->WillCheckDataConflict.Raise();
        provider->DataUpdateConflict.Raise(
            {{profile, {provider, other}}},
            {choice("current", ""), choice("alternative", "offline"), choice("failed", "")});
    }

    Ref<IDataConflict> conflict;
    Ref<IDataConflictResolutionStatus> status;
    Texts chosen;
    engine::Subscription offers, ends;
};

TEST_F(ConflictsTest, OverlappingChecksAreOfferedTogether) {
    Report("Local");
    Report("B");
    Provider("Local")->DataConflictChecked.Raise();
    // The check of "B" is still open, so the offer has to wait.
    EXPECT_FALSE(conflict);
    Provider("B")->DataConflictChecked.Raise();
    ASSERT_TRUE(conflict);
    EXPECT_TRUE(Data().IsResolvingConflict());
    EXPECT_EQ(conflict->GetCurrentReadOnlyDataContainer("Local")->GetPropertyValue<int>("coins"), 1);
    Ref<IReadonlyDataContainer> other =
        conflict->GetAlternativeReadOnlyDataContainer("Local", "DefaultProfile");
    EXPECT_TRUE(other->IsInitialized());
    EXPECT_EQ(other->GetPropertyValue<int>("coins"), 2);
    // "B" was never saved in memory, so its alternative exists but is not initialized. "Internal"
    // has no part in the conflict and gives null.
    EXPECT_FALSE(conflict->GetAlternativeReadOnlyDataContainer("B")->IsInitialized());
    EXPECT_FALSE(conflict->GetCurrentReadOnlyDataContainer("Internal"));

    conflict->DataContainersConflicts().At("Local")->UseCurrentData();
    EXPECT_FALSE(status);
    // Applies only to containers without a choice: "Local" keeps its current data and "B" takes
    // the alternative.
    conflict->UseAlternativeData();
    EXPECT_EQ(chosen, (Texts{"Local current", "B alternative"}));
    ASSERT_TRUE(status);
    EXPECT_FALSE(status->IsSuccessful());
    EXPECT_TRUE(status->IsCoreRestartRequired());
    EXPECT_TRUE(status->IsDataContainerConflictResolutionSuccessful("Local"));
    EXPECT_EQ(status->GetDataContainerConflictResolutionError("B"), "offline");
    EXPECT_FALSE(Data().IsResolvingConflict());
}

TEST_F(ConflictsTest, AChoiceInsideTheOfferOfOneContainerCounts) {
    engine::Subscription legacy =
        Data().DataConflictLegacy.Add([](const std::string&, const auto&, const auto&,
                                         const Action& useCurrent, const Action&) { useCurrent(); });
    Report("Local");
    Provider("Local")->DataConflictChecked.Raise();
    ASSERT_TRUE(status);
    EXPECT_TRUE(status->IsSuccessful());
    EXPECT_FALSE(Data().IsResolvingConflict());

    Expect("DataConflictLegacy does not support projects with multiple profiles");
    Report("Local", "p1");
    Provider("Local")->DataConflictChecked.Raise();
    // The legacy event can't describe a conflict of a named profile, so its handler makes no
    // choice here and the conflict stays open.
    EXPECT_FALSE(conflict->IsResolved());
}

TEST_F(ConflictsTest, AChangeInTheStorageReachesTheGame) {
    Ref<SmartProperty<int>> coins = Number("coins");
    // Puts the memory copy with 2 coins into the preferences without telling the service. The
    // property held since before has to show it after DataUpdated.
    engine::preferences.SetText("chunk_0_0", MemoryProvider::texts["chunk_0_0"]);
    Provider("Local")->DataUpdated.Raise();
    EXPECT_EQ(coins->Value(), 2);
}

} // namespace Nembrio::Data
