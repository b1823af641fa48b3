/*
 * Checks when data is written, in what order requests are answered, and what the disk holds after
 * a failure, a crash or a quit. Tests often start a save and overtake it in the same frame with
 * another request, a change or a removal. A crash then returns to the disk contents of that
 * moment, so a value that comes back was really written. Part of the tests run for two formatters,
 * and listeners on the save events supply the number and order of writes.
 */
#include "framework/core/services/ITarselHostService.h"
#include "tests/framework/data/DataTest.h"

#include <csignal>
#include <sys/resource.h>

namespace Nembrio::Data {

using engine::application;
using engine::Ref;
using SavingTest = DataTest;

// A long chain of these is too deep to be encoded.
class Link : public engine::Described {
    DESCRIBED(Link)

public:
    // Each link owns the next, so encoding a chain nests one level deeper for every link.
    Ref<Link> next;
};
DESCRIBE(Link) {
    c.Base<engine::Described>().FIELD(next);
}

// For both kinds of container. What the worker has encoded arrives in the next frame at the earliest, so
// that whatever a test does in the same frame overtakes it.
class AnyContainerTest : public DataTest, public testing::WithParamInterface<const char*> {
protected:
    AnyContainerTest() {
        // Both containers use the same formatter, so a property that moves between them stays in
        // one kind of container.
        Configure(Container("Local", Definition(GetParam())) + "," + Container("B", Definition(GetParam())));
        StartCore();
    }
};
INSTANTIATE_TEST_SUITE_P(Kinds, AnyContainerTest, testing::Values(OneText, Entries),
                         [](const auto& info) { return info.index == 0 ? "OneText" : "Entries"; });

TEST_P(AnyContainerTest, AnOlderSaveNeverReplacesANewerOne) {
    int answers = 0;
    // Counts successes only, so the waits below also require that no request was answered with
    // false.
    KeyCallback count = [&](const std::string&, bool succeeded) { answers += succeeded; };
    Number("coins")->SetValue(10);
    Data().Save("Local", count);
    Number("coins")->SetValue(20);
    // The save of 10 is still being encoded when 20 is written. Both must succeed, but the older
    // result must not land on top.
    Data().SaveImmediately("Local", count);
    WaitUntil([&] { return answers == 2; });
    Crash();
    EXPECT_EQ(Number("coins")->Value(), 20);

    // Present only in the older save of the whole container. The newer write covers "coins" alone,
    // so the older one can't simply be dropped.
    Number("onlyInTheOlder")->SetValue(1);
    Data().Save("Local", count);
    Number("coins")->SetValue(30);
    Data().SavePropertyImmediately("coins", count);
    WaitUntil([&] { return answers == 4; });
    Crash();
    EXPECT_EQ(Number("coins")->Value(), 30);
    EXPECT_EQ(Number("onlyInTheOlder")->Value(), 1);
}

TEST_P(AnyContainerTest, NothingBringsBackWhatWasCleared) {
    // When Clear comes, the three properties are at different stages: "stored" is on the disk,
    // "encoding" is in a save under way, and the save of "waiting" has just been requested.
    Number("stored");
    Save();
    Number("encoding");
    Data().Save("Local");
    Number("waiting");
    Data().SaveProperty("waiting");
    Data().Clear("Local");
    Number("new")->SetValue(1);
    // Waits for a request made after the clear, which gives the older ones the chance to do harm
    // before the crash.
    EXPECT_TRUE(SaveProperty("new"));
    EXPECT_TRUE(Data().ContainsPropertyKey("new"));
    Crash();
    EXPECT_EQ(Data().GetProperties("Local").Size(), 1u);
    EXPECT_EQ(Number("new")->Value(), 1);
}

TEST_P(AnyContainerTest, NothingBringsBackWhatWasDeleted) {
    Texts& deleted = Listen(Data().PropertyDeleted);
    for (const char* key : {"a", "b", "c"}) Number(key);
    Data().Save("Local");
    Expect("Trying to remove properties that do not exist");
    // One unknown key makes the whole request fail, so "c" is still there at the end.
    Data().DeleteProperties({"c", "unknown"});
    Data().DeleteProperties({"a", "b"});
    // The earlier save still contains "a" and "b". This newer one has to win over it.
    EXPECT_TRUE(Await([](KeyCallback done) { Data().SaveImmediately("Local", done); }));
    WaitUntil([&] { return !deleted.empty(); });
    EXPECT_EQ(deleted, (Texts{"a", "b"}));
    Crash();
    EXPECT_EQ(Data().GetProperties("Local").Size(), 1u);
    EXPECT_TRUE(Data().ContainsPropertyKey("c"));
}

TEST_P(AnyContainerTest, ValuesAreTakenInsideTheCall) {
    using List = Ref<std::vector<int>>;
    // The vector constructor makes one element with the value 7.
    List cars = Data().GetProperty<List>("cars", engine::Make<std::vector<int>>(1, 7))->Value();
    Number("first");
    EXPECT_TRUE(Await([&](KeyCallback done) {
        Data().Save("Local", done);
        // Runs right after Save has returned and before the next frame. The disk must still get
        // the 7, so the contents have to be taken within the call.
        cars->clear();
    }));
    Crash();
    EXPECT_EQ(*Data().GetProperty<List>("cars")->Value(), std::vector{7});
}

TEST_P(AnyContainerTest, AFailedEncodingAnswersFalseAndBlocksNothing) {
    auto chain = Data().GetProperty<Ref<Link>>("chain");
    for (int i = 0; i < 5000; ++i) {
        Ref<Link> link = engine::Make<Link>();
        // Puts the new link in front of the chain so far, which ends up 5000 levels deep.
        link->next = chain->Value();
        chain->SetValue(link);
    }
    Expect("Serialization");
    Expect("Unable to serialize");
    EXPECT_FALSE(Save());
    Expect("Unable to serialize");
    EXPECT_FALSE(Await([](KeyCallback done) { Data().SaveImmediately("Local", done); }));
    // Without the chain the container can be encoded again, which shows that the failures have
    // left no request in the way.
    chain->SetValue(nullptr);
    EXPECT_TRUE(Save());
}

TEST_P(AnyContainerTest, AMovedPropertyIsAlwaysOnTheDisk) {
    // By request from the first container to the second, and back by a change of the settings.
    Number("coins")->SetValue(5);
    Save();
    Crash();
    for (std::string destination : {"B", "Local"}) {
        std::string source = destination == "B" ? "Local" : "B";
        Texts disks;
        Texts& saved = Listen(Data().SavingContainerSucceeded);
        // Keeps the disk contents after each container that was saved, so that the test can later
        // return to a point between two writes.
        engine::Subscription watching =
            Data().SavingContainerSucceeded.Add([&](const std::string&) { disks.push_back(Disk()); });
        Number("coins", destination)->SetValue(6);
        EXPECT_TRUE(Save(source));
        // The destination comes first. If the source were written first, a crash in between would
        // leave the property in neither container.
        ASSERT_EQ(saved, (Texts{destination, source, source}));

        // Both containers hold "coins" at this point: the source still has 5 and the destination
        // 6. The destination has to win.
        CrashWith(disks[0]); // between the two writes
        EXPECT_EQ(Number("coins", destination)->Value(), 6);
        EXPECT_TRUE(Save(source));
        Crash();
        EXPECT_EQ(Number("coins", destination)->Value(), 6);
        // Back to 5, so that the next round again starts with a value that differs from the 6 it
        // sets.
        Number("coins", destination)->SetValue(5);
        Save(destination);

        // The definition assigns "coins" to "Local" while it lies in "B", so the second round
        // begins with a move caused by the settings.
        Configure(
            Container("Local", Definition(GetParam()), R"("propertiesDefinitions": [{"key": "coins"}])") +
            "," + Container("B", Definition(GetParam())));
        Crash();
    }
}

TEST_F(SavingTest, SaveAllAnswersOnceWithBatchedAndMovedContainers) {
    std::string definition = Definition(OneText);
    Configure(Container("Local", definition) + "," + Container("B", definition) + "," +
              Container("C", definition) + "," +
              Container("Batched", definition, R"("enableSaveBatching": true)"));
    StartCore();
    Number("moved")->SetValue(1);
    Save();
    Crash();
    // Asks for the move from "Local" to "B" without saving it, so that SaveAll has to carry it
    // out.
    Number("moved", "B");
    Texts& saved = Listen(Data().SavingContainerSucceeded);
    EXPECT_TRUE(Await([&](Callback done) {
        // True only if exactly four saves had succeeded when the answer came, as many as there are
        // containers.
        Data().SaveAll([&, done](bool succeeded) { done(succeeded && saved.size() == 4); });
    }));

    EXPECT_TRUE(Await([](Callback done) { Data().MoveProperties("B", "C", done); }));
    Expect("Unknown Data Container 'Nowhere'");
    // An unknown destination is refused, and the property stays in "C".
    EXPECT_FALSE(Await([](Callback done) { Data().MoveProperties("C", "Nowhere", done); }));
    Crash();
    EXPECT_TRUE(Data().GetProperties("C").Contains("moved"));
    EXPECT_TRUE(Data().GetProperties("B").Empty());
}

TEST_F(SavingTest, AFullDiskIsReportedAndKeepsTheLastSave) {
    StartCore();
    Data().GetProperty<std::string>("text", "old");
    Save();
    Texts& failed = Listen(Data().SavingContainerFailed);
    Texts& errors = Listen(Data().DataSaveError);
    Data().GetProperty<std::string>("text")->SetValue(std::string(1'000'000, 'x'));

    // A write beyond the limit raises this signal, which ends the process by default. Once it is
    // ignored, the write fails with an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Lowers only the soft limit, since a process without privileges couldn't raise the hard one
    // again. The text of 1,000,000 characters exceeds it.
    rlimit small{500'000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    Expect("The preferences could not be stored");
    EXPECT_FALSE(Save());
    // Lifted before the crash, which writes the preferences file itself.
    setrlimit(RLIMIT_FSIZE, &before);

    EXPECT_EQ(failed, Texts{"Local"});
    EXPECT_EQ(errors, Texts{"DataService failed to save data container 'Local' with error:\n"
                            "Save failed becase of provider error.."});
    Crash();
    EXPECT_EQ(Data().GetProperty<std::string>("text")->Value(), "old");
}

TEST_F(SavingTest, ABatchIsOneWriteAndAnswersInOrder) {
    StartCore();
    Texts& writes = Listen(Data().WillSaveContainer);
    Texts answers;
    // Notes the name on success and "failed" otherwise, so one comparison covers both the order
    // and the results.
    auto note = [&](std::string name) -> KeyCallback {
        return [&answers, name](const std::string&, bool succeeded) {
            answers.push_back(succeeded ? name : "failed");
        };
    };
    RunFrames(1, 0.001);
    for (const char* name : {"1", "2", "3"}) {
        Data().Save("Cloud", note(name));
        RunFrames(4, 0.001);
    }
    Number("coins", "Cloud");
    Data().SaveProperty("coins", note("property"));
    // Since the first request 3 × 4 + 20 frames of 1 ms have passed, 32 ms in all. Two more close
    // the window, so later requests don't extend it.
    RunFrames(20, 0.001);
    EXPECT_TRUE(writes.empty()) << "after 32 ms";
    RunFrames(2, 0.001);
    EXPECT_EQ(writes.size(), 1u);
    WaitUntil([&] { return !answers.empty(); });
    // The request for the single property is answered first, although it was made last. The others
    // keep their order.
    EXPECT_EQ(answers, (Texts{"property", "1", "2", "3"}));

    Data().Save("Cloud", note("4"));
    // Takes the waiting request along, so both are served by one write, which begins inside this
    // call.
    Data().SaveImmediately("Cloud", note("5"));
    EXPECT_EQ(writes.size(), 2u);
    WaitUntil([&] { return answers.size() == 6; });
    RunSeconds(1);
    EXPECT_EQ(writes.size(), 2u) << "the window was closed";

    application.Pause();
    EXPECT_TRUE(Save("Cloud")) << "though no window would ever close";
}

TEST_F(SavingTest, ACallbackThatThrowsStrandsNoRequest) {
    StartCore();
    Expect("careless");
    // The exception has to be reported and must not keep the save that follows from being
    // answered.
    Data().Save("Local", [](const std::string&, bool) { throw std::runtime_error("careless"); });
    EXPECT_TRUE(Save());
}

TEST_F(SavingTest, LookingAwayAndPlayingOnBothSave) {
    using List = Ref<std::vector<int>>;
    Configure(Container("Local", Definition(OneText)) + "," +
              Container("Manual", Definition(OneText), R"("savingMode": "ManualOnly")"));
    StartCore();
    // Losing the focus, a pause, and 600 × 0.1 = 60 seconds of play must each lead to a save
    // without a request.
    std::function<void()> occasions[] = {
        [] { application.SetFocus(false); },
        [] { application.Pause(), application.Resume(); },
        [&] { RunFrames(600, 0.1); },
    };
    std::size_t count = 0;
    for (const auto& occasion : occasions) {
        Texts& saved = Listen(Data().SavingContainerSucceeded);
        // The list grows in place, so no change is announced and the save has to find it by
        // itself.
        Data().GetProperty<List>("cars", engine::Make<std::vector<int>>())->Value()->push_back(1);
        occasion();
        WaitUntil([&] { return !saved.empty(); });
        // "Manual" must not show up, whatever the occasion.
        EXPECT_EQ(saved, Texts{"Local"});
        Crash();
        // Each crash brings back the list of the round before, so its length goes 1, 2, 3.
        EXPECT_EQ(Data().GetProperty<List>("cars")->Value()->size(), ++count);
    }
}

TEST_F(SavingTest, APatchChangesTheMode) {
    Configure(Container("Local", Definition(OneText), R"("savingMode": "ManualOnly")"));
    StartCore();
    Texts& saved = Listen(Data().WillSaveProperty);
    auto patch = [](const std::string& mode) {
        Config::ConfigTools::ApplyPatch(
            R"({"data": {"dataContainers": [{"savingMode": ")" + mode + R"("}]}})", false);
    };
    // Still manual, so this change is not saved.
    Number("old")->SetValue(1);
    patch("Aggresive");
    Number("old")->SetValue(2);
    Number("new")->SetValue(1);
    patch("Minimal");
    Number("old")->SetValue(3);
    // In the second mode the change of "old" to 2 counts once, and "new" twice, for its creation
    // and its change. The change to 3 under "Minimal" adds no entry.
    EXPECT_EQ(saved, (Texts{"old", "new", "new"}));
}

TEST_F(SavingTest, WhatTheGameChangesWhileItQuitsIsSaved) {
    StartCore();
    // Changes values while the quit is being announced, in an ordinary container and in the one
    // that batches its saves. The test itself asks for no save.
    engine::Subscription leaving = Core::TarselHost()->ApplicationQuit.Add([] {
        Number("secondsPlayed")->SetValue(7);
        Number("coins", "Cloud")->SetValue(8);
    });
    application.Quit();
    RunFrames();
    Crash();
    EXPECT_EQ(Number("secondsPlayed")->Value(), 7);
    EXPECT_EQ(Number("coins", "Cloud")->Value(), 8);
}

TEST_F(SavingTest, QuittingFinishesEverySave) {
    std::string manual = R"("savingMode": "ManualOnly")";
    std::string definition = Definition(OneText);
    Configure(Container("Local", definition) + "," + Container("Encoding", definition, manual) + "," +
              Container("Batched", definition,
                        manual + R"(, "enableSaveBatching": true, "saveBatchingDuration": 9)") +
              "," + Container("Late", definition, manual));
    StartCore();
    Texts containers = {"Local", "Encoding", "Batched", "Late"};
    for (const std::string& key : containers) Number(key, key)->SetValue(1);
    // From here each container is at another stage: "Local" has no request, "Encoding" a save
    // under way, "Batched" one that waits for its window, and "Late" gets its own after the quit
    // event.
    Data().Save("Encoding");
    Data().Save("Batched");
    application.Quit();
    // No frame runs between here and the crash, so the saves have to reach the disk inside these
    // calls.
    Core::TarselHost()->ApplicationQuit.Raise();
    Data().Save("Late");
    Crash();
    for (const std::string& key : containers) EXPECT_EQ(Number(key, key)->Value(), 1) << key;
}

} // namespace Nembrio::Data
