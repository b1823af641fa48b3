/*
 * Tests how containers reach disk and come back: cut into text chunks, kept entry by entry, moved
 * between storage definitions, or refused when damaged. The first two tests drive a provider and
 * its formatter directly through Store. The later ones run the whole core, spoil or delete stored
 * text between runs, and look at what the next start makes of it. Messages are announced with
 * Expect ahead of the step that should bring them, so the order of those lines matters.
 */
#include "framework/data/storage/KestroveDataProvider.h"
#include "tests/framework/data/DataTest.h"

namespace Nembrio::Data {

using engine::preferences;
using Chunker = StringContainerToDictionaryProviderFormatter;

// Counts the starts in a property, and refuses the first.
class PickyProvider : public MemoryProvider, public IDataContainerControllerPropertiesLoadedCallback {
    DESCRIBED(PickyProvider)

public:
    void OnPropertiesLoaded(IDataContainerController& controller, Callback callback) override {
        engine::Ref<SmartProperty<int>> starts = controller.GetProperty<int>("starts");
        starts->SetValue(starts->Value() + 1);
        // The answer waits for the save, so a refused start still leaves its count behind. The
        // first start stores 1 and answers false; the next one loads 1, stores 2 and answers true.
        // Capturing by value keeps the property referenced until the callback runs.
        controller.SaveProperty(
            "starts", [=](const std::string&, bool isSaved) { callback(isSaved && starts->Value() > 1); });
    }
};
DESCRIBE(PickyProvider) {
    c.Base<MemoryProvider>();
}

class StorageTest : public DataTest {
protected:
    // Each call builds a new provider that loads what is stored at that moment. The identifier "0"
    // is the one that shows up in the stored keys, as in "chunk_0_3" and "dict_formatter_meta_0".
    static engine::Ref<IDataProvider> Provider() {
        engine::Ref<IDataProvider> provider = engine::Make<KestroveDataProvider>();
        provider->formatter = engine::Make<Chunker>();
        provider->dataIdentifier = "0";
        provider->LoadAll();
        return provider;
    }
    // Writes with one provider, opens the preferences again and reads with a second provider, so
    // the comparison cannot be met by text still held in the first formatter.
    void Store(const std::string& text) {
        engine::Ref<IDataProvider> provider = Provider();
        engine::As<Chunker>(provider->formatter)->PushData(text, "0");
        EXPECT_TRUE(Await([&](Callback done) { provider->SaveAll(done); }));
        preferences.Open(engine::folders.data / "preferences");
        EXPECT_TRUE(engine::As<Chunker>(Provider()->formatter)->PullData() == text);
    }
};

TEST_F(StorageTest, ALongTextIsCutIntoChunksAndSurplusOnesGo) {
    std::string text;
    for (int i = 0; text.size() < 3'000'000; ++i) text += std::to_string(i);
    text.resize(3'000'000);
    Store(text);
    // 3,000,000 is 11 × 262,139 + 116,471, so chunks 0 to 10 are full and chunk 11 holds the
    // remainder.
    for (int i = 0; i < 11; ++i)
        EXPECT_EQ(preferences.GetText(engine::Format("chunk_0_{0}", i)).size(), 262'139u);
    EXPECT_TRUE(preferences.Has("chunk_0_11"));
    EXPECT_FALSE(preferences.Has("chunk_0_12"));

    // The shorter text fits in one chunk. Chunks 1 to 11 of the longer text have to go, and the
    // list must name chunk 0 alone.
    Store(text.substr(0, 100'000));
    for (int i = 1; i < 12; ++i) EXPECT_FALSE(preferences.Has(engine::Format("chunk_0_{0}", i)));
    EXPECT_EQ(preferences.GetText("dict_formatter_meta_0"), "chunk_0_0");

    Store("");
    EXPECT_TRUE(Disk().starts_with("{}"));
}

TEST_F(StorageTest, AChunkEndsBetweenCharacters) {
    struct Case {
        std::size_t lettersBefore;
        std::string end;
        std::string secondChunk;
    };
    constexpr std::size_t Full = Chunker::MaxStringLength;
    // The expected splits count length in UTF-16 units, not bytes: "é" and "ß" take one each and
    // the car takes two. Full - 2 letters plus "éß" or the car therefore fill a chunk exactly, and
    // "b" moves on. After Full - 1 letters one unit is free, so the car moves on whole instead of
    // being halved.
    for (const auto& [before, end, second] : {Case{Full, "", ""},
                                              {Full, "b", "b"},
                                              {Full - 2, "éßb", "b"},
                                              {Full - 2, "🚗b", "b"},
                                              {Full - 1, "🚗", "🚗"}}) {
        Store(std::string(before, 'a') + end);
        // A missing chunk reads as empty text, which is how the first case shows that exactly Full
        // letters need no second chunk.
        EXPECT_EQ(preferences.GetText("chunk_0_1"), second) << end;
    }
}

TEST_F(StorageTest, AnUnreadableContainerIsNeverSavedOver) {
    StartCore();
    Number("coins")->SetValue(5);
    Save();
    Expect("Unable to deserialize data");
    Expect("Saved invalid data dump");
    Expect("Marking container as corrupted");
    CrashWithHalf("chunk_0_0");
    // Taken after the damage, as the reference for everything below: the dump must equal it, and
    // the stored chunk must still equal it at the end.
    std::string damaged = preferences.GetText("chunk_0_0");
    EXPECT_EQ(Dumps(), Texts{damaged});
    EXPECT_FALSE(Data().IsDataFormatCorrect("Local"));
    EXPECT_TRUE(Data().IsContainerInitialized("Cloud"));

    // Once more, for the events.
    Texts& errors = Listen(Data().DataFormatError);
    Expect("Unable to deserialize data");
    Expect("Marking container as corrupted");
    EXPECT_FALSE(Await([](Callback done) { Data().InitializeDataContainer("Local", done); }));
    EXPECT_EQ(Dumps(), Texts{damaged}) << "the same text is dumped once";
    EXPECT_EQ(errors, Texts{"Local"});

    // CanSave is asked directly, then a changed value meets a pause and a quit, the moments when
    // the application would otherwise save. None of them may write over the damaged text.
    for (int i = 0; i < 3; ++i) Expect("Saving is not possible after data has been corrupted");
    EXPECT_FALSE(Await([](KeyCallback done) { Data().CanSave("Local", done); }));
    Number("coins")->SetValue(6);
    engine::application.Pause();
    engine::application.Quit();
    RunFrames();
    preferences.Open(engine::folders.data / "preferences");
    EXPECT_EQ(preferences.GetText("chunk_0_0"), damaged);
}

TEST_F(StorageTest, ChunksThatDisagreeWithTheirListAreNoEmptyContainer) {
    // Either half may vanish: the list without its chunk, or the chunk without its list. Both must
    // count as damage, because taking them for a new, empty container would let the next save
    // replace what is left.
    for (const char* lost : {"dict_formatter_meta_0", "chunk_0_0"}) {
        SCOPED_TRACE(lost);
        StartCore();
        Number("coins")->SetValue(5);
        Save();
        StopCore();
        preferences.Delete(lost);
        Expect("Unable to deserialize data");
        Expect("Saved invalid data dump");
        Expect("Marking container as corrupted");
        StartCore();
        EXPECT_FALSE(Data().IsDataFormatCorrect("Local"));

        Expect("Saving is not possible after data has been corrupted");
        // Clearing is the way out of the corrupted state. It also lets the second round of the
        // loop begin with a container that can be saved.
        EXPECT_TRUE(Await([](Callback done) { Data().ClearAndReinitialize("Local", done); }));
        WaitUntil([] { return Core::IsInitialized(); });
        EXPECT_TRUE(Data().IsDataFormatCorrect("Local"));
        StopCore();
    }
}

TEST_F(StorageTest, ABadEntryCostsOnlyItself) {
    Configure(Container("Local", Definition(Entries, "Json"), R"("serializeOnThread": false)"));
    StartCore();
    for (const char* key : {"a", "b", "c"}) Number(key)->SetValue(1);
    Save();
    Expect("Unable to deserialize data");
    Expect("Saved invalid data dump");
    CrashWithHalf("b");
    // With one stored entry for each property, the damage to "b" leaves "a" and "c". No message
    // about a corrupted container is expected here, and saving goes on working.
    EXPECT_EQ(Data().GetProperties("Local").Size(), 2u);
    EXPECT_EQ(Dumps(), Texts{preferences.GetText("b")});
    Number("a")->SetValue(2);
    EXPECT_TRUE(Save());
    Crash();
    // "a" was saved as 2 after the damage and "c" is still 1 from before it, which makes 3.
    EXPECT_EQ(Number("a")->Value() + Number("c")->Value(), 3);
}

TEST_F(StorageTest, AKeyThatTheListCannotHoldIsRefused) {
    Configure(Container("Local", Definition(Entries)));
    StartCore();
    // Asking for the property is enough to create it; it needs no value to be part of the save.
    Number("a;b");
    Number("c")->SetValue(1);
    Expect("Unable to save property 'a;b'");
    // The save reports failure for the refused key, yet "c" is still written and listed.
    EXPECT_FALSE(Save());
    EXPECT_EQ(preferences.GetText("dict_formatter_meta_0"), "c");
}

TEST_F(StorageTest, DataMoveOnFromAnEarlierDefinitionUntilTheyAreCleared) {
    std::string history = Definition(Entries, "Binary", InMemory);
    Configure(Container("Local", history));
    StartCore();
    Number("coins")->SetValue(5);
    Save();

    // Definitions are appended, with the newest last. The value saved under the first one must
    // turn up under the second, now as JSON in a chunk.
    history += "," + Definition(OneText, "Json");
    Configure(Container("Local", history));
    RestartCore();
    EXPECT_EQ(Number("coins")->Value(), 5);
    std::string json = preferences.GetText("chunk_0_0");
    EXPECT_TRUE(json.starts_with("{"));

    // The same place in another format: the text is kept before it is replaced.
    Configure(Container("Local", history + "," + Definition(OneText)));
    Expect("Unable to deserialize data");
    Expect("Saved invalid data dump");
    RestartCore();
    EXPECT_EQ(Dumps(), Texts{json});
    // No message is expected this time: the first start under the new definition has already
    // replaced the JSON with text it can read.
    RestartCore();
    EXPECT_EQ(Number("coins")->Value(), 5);

    // Clearing has to reach the earlier definitions too. Otherwise the next start would find no
    // data in the newest place and fetch the old 5 again.
    EXPECT_TRUE(Await([](Callback done) { Data().Clear("Local", done); }));
    Crash();
    EXPECT_FALSE(Data().ContainsPropertyKey("coins"));
}

TEST_F(StorageTest, AProviderMayHaveTheLastWordOnALoad) {
    Configure(Container("Local", Definition(Entries, "Binary", "Nembrio.Data.PickyProvider")));
    StartCore();
    EXPECT_FALSE(Data().IsContainerInitialized("Local"));
    RestartCore();
    EXPECT_TRUE(Data().IsContainerInitialized("Local"));
    EXPECT_EQ(Number("starts")->Value(), 2);
}

TEST_F(StorageTest, ContainersWithoutTheirStorage) {
    MemoryProvider::isAvailable = false;
    // "Broken" is kept out of the automatic start, so its formatter error comes from the explicit
    // call further down and not from StartCore.
    Configure(Container("Local", Definition(Entries, "Json", InMemory)) + "," +
              Container("Broken", Definition("Missing"), R"("initializeAutomatically": false)"));
    Expect("Data provider 'Nembrio.Data.MemoryProvider' is unavailable");
    StartCore();
    EXPECT_FALSE(Data().IsContainerAvailable("Local"));
    // A container whose provider is unavailable does not turn the whole save into a failure.
    EXPECT_TRUE(Save());
    EXPECT_TRUE(preferences.Has("chunk_0_0"));

    Texts& failed = Listen(Data().ContainerInitializationFailed);
    Expect("Invalid formatter type.");
    EXPECT_FALSE(Await([](Callback done) { Data().InitializeDataContainer("Broken", done); }));
    EXPECT_EQ(failed, Texts{"Broken"});
}

} // namespace Nembrio::Data
