/*
 * Stores settings in a file and checks that they outlive restarts, killed processes, a full disk
 * and damage. Values change in memory first; Flush writes them and answers through RunPosted,
 * while FlushNow returns the result directly. Opening the same path with a second object plays the
 * next start of the game. Beside the file lie ".previous" with the save before it and ".broken"
 * with a damaged file put aside. Open returns a Finding: intact, restored from the save before, or
 * lost.
 */
#include "engine/device/Preferences.h"

#include "engine/base/Text.h"
#include "tests/support/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>

namespace engine {

namespace {

class PreferencesTest : public testing::Test {
protected:
    void SetUp() override { stored.Open(file); }

    // The answer arrives through posted work, so sleeping alone would never end this loop. There
    // is no time limit.
    void WaitFor(const Answer<bool>& answer) {
        while (!answer.IsDone()) {
            RunPosted();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    // Has to stand before file, whose initializer uses it: members are built in the order of their
    // declaration.
    TemporaryFolder folder;
    Path file = folder / "preferences.json";
    Preferences stored;
};

} // namespace

TEST_F(PreferencesTest, KeepTheirTypeAcrossARestart) {
    stored.SetInt("int", -7);
    // A whole number on purpose: it must come back as a float and not turn into an int on the way
    // through the file.
    stored.SetFloat("float", 2);
    stored.SetText("text", "12 \"é\"\n");
    stored.SetInt("gone", 1);
    stored.Delete("gone");
    Answer<bool> first = stored.Flush();
    // Set after the first Flush and still part of its write, because the values are gathered later
    // than the call.
    stored.SetInt("late", 1);
    Answer<bool> second = stored.Flush();
    WaitFor(first);
    EXPECT_TRUE(first.Value());
    EXPECT_TRUE(second.IsDone()) << "two flushes in one frame are one write";

    Preferences again;
    again.Open(file);
    EXPECT_EQ(again.GetInt("int"), -7);
    EXPECT_EQ(again.GetFloat("float"), 2);
    EXPECT_EQ(again.GetText("text"), "12 \"é\"\n");
    EXPECT_EQ(again.GetInt("late"), 1);
    EXPECT_FALSE(again.Has("gone"));
    EXPECT_EQ(again.GetInt("float", 5), 5) << "another type gives the default";
    EXPECT_EQ(again.GetFloat("int", 5), 5);
    EXPECT_EQ(again.GetText("int", "none"), "none");
}

TEST_F(PreferencesTest, AKilledFlushLeavesTheOldOrTheNewValues) {
    // Three megabytes each, so that a write takes long enough to be hit in the middle.
    std::string texts[] = {std::string(3'000'000, 'a'), std::string(3'000'000, 'b')};
    stored.SetText("big", texts[0]);
    stored.SetText("same", texts[0]);
    ASSERT_TRUE(stored.FlushNow());
    for (int round = 0; round < 30; ++round) {
        pid_t child = fork();
        if (child == 0) {
            // The child never leaves this loop and so never runs on into the rest of the test;
            // only the kill ends it. It starts at 1, so the first thing it writes is the 'b' text.
            for (int i = 1;; ++i) {
                stored.SetText("big", texts[i % 2]);
                stored.SetText("same", texts[i % 2]);
                stored.FlushNow();
            }
        }
        // The delay grows from 1 ms to about 50 ms (1000 + 29 * 1700 microseconds), so the kill
        // falls at different moments of a write.
        usleep(static_cast<useconds_t>(1000 + round * 1700));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        Preferences next;
        next.Open(file);
        std::string big = next.GetText("big");
        ASSERT_TRUE(big == texts[0] || big == texts[1]);
        // Both keys get the same text before each flush. A difference here would mean a file mixed
        // from two saves.
        ASSERT_EQ(big, next.GetText("same"));
    }
}

TEST_F(PreferencesTest, AFullDiskIsAnsweredWithFalse) {
    stored.SetText("big", "old");
    ASSERT_TRUE(stored.FlushNow());
    // Writing past the limit raises this signal, which ends the process by default. Once it is
    // ignored, the write fails with an error instead, as it would on a full disk.
    signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit goes down, to 100,000 bytes against a value of 3,000,000. The hard limit
    // stays, so the old value can be set again.
    rlimit small{100'000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    stored.SetText("big", std::string(3'000'000, 'x'));
    Answer<bool> answer = stored.Flush();
    WaitFor(answer);
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_FALSE(answer.Value());
    EXPECT_TRUE(stored.HasFailedToStore());
    Preferences next;
    next.Open(file);
    EXPECT_EQ(next.GetText("big"), "old");
    EXPECT_TRUE(stored.FlushNow()) << "the next flush tries again";
    EXPECT_FALSE(stored.HasFailedToStore());
}

TEST_F(PreferencesTest, ABrokenFileIsPutAside) {
    WriteText(file, "{\"a\":1,");
    Preferences next;
    EXPECT_EQ(next.Open(file), Preferences::Finding::Lost);
    EXPECT_FALSE(next.Has("a"));
    // A second broken file gets a name of its own, so the first one put aside isn't lost.
    WriteText(file, "{");
    next.Open(file);
    EXPECT_EQ(ReadText(file.string() + ".broken"), "{\"a\":1,");
    EXPECT_EQ(ReadText(file.string() + ".broken2"), "{");
}

TEST_F(PreferencesTest, AnyDamageCostsAtMostTheLastSave) {
    stored.SetText("dict_formatter_meta_0", "chunk_0_0");
    for (int coins : {100, 200}) {
        stored.SetInt("coins", coins);
        // After both rounds the file holds 200 coins and ".previous" holds 100, which is what a
        // restore should bring back.
        ASSERT_TRUE(stored.FlushNow());
    }
    const std::string last = *ReadText(file), before = *ReadText(file.string() + ".previous");
    // "meta_8" for "meta_0" is still valid JSON and differs in a single bit, so only the checksum
    // can tell.
    std::vector<std::string> damages = {"[]", "7", Replace(last, "meta_0", "meta_8")};
    for (std::size_t length = 0; length < last.size(); ++length) damages.push_back(last.substr(0, length));
    // Flips each bit of the file once: bit 11, for example, is bit 3 of byte 1.
    for (std::size_t bit = 0; bit < last.size() * 8; ++bit)
        damages.emplace_back(last)[bit / 8] ^= char(1 << bit % 8);

    for (const std::string& damaged : damages) {
        SCOPED_TRACE(damaged);
        // Clears the name first, or the file put aside in this round would get a numbered one and
        // the check below would read an older file.
        engine::Delete(file.string() + ".broken");
        std::ofstream(file) << damaged;
        std::ofstream(file.string() + ".previous") << before;
        bool isWhole = stored.Open(file) == Preferences::Finding::Intact; // cut just before its checksum
        ASSERT_EQ(stored.GetInt("coins"), isWhole ? 200 : 100);
        ASSERT_EQ(stored.GetText("dict_formatter_meta_0"), "chunk_0_0");
        if (isWhole) continue;
        ASSERT_EQ(stored.Found(), Preferences::Finding::Restored);
        ASSERT_EQ(ReadText(file.string() + ".broken"), damaged);
        ASSERT_EQ(stored.Open(file), Preferences::Finding::Intact) << "the player is told once";
    }
    stored.SetInt("coins", 300);
    ASSERT_TRUE(stored.FlushNow());
    stored.Open(file);
    EXPECT_EQ(stored.GetInt("coins"), 300);
}

TEST_F(PreferencesTest, AFileWithoutChecksumStillLoads) {
    WriteText(file, R"({"coins":7})");
    EXPECT_EQ(stored.Open(file), Preferences::Finding::Intact);
    EXPECT_EQ(stored.GetInt("coins"), 7);
}

TEST_F(PreferencesTest, AFileThatCouldNotBeReadIsNotWrittenOver) {
    stored.SetInt("coins", 500);
    ASSERT_TRUE(stored.FlushNow());

    // Rights would not stop root, so a folder stands in the file's place while it is opened.
    std::filesystem::rename(file, folder / "away");
    // With a folder in its place the file can't be read, which is neither a missing file nor a
    // broken one.
    std::filesystem::create_directory(file);
    stored.Open(file);
    std::filesystem::remove(file);
    std::filesystem::rename(folder / "away", file);

    stored.SetInt("coins", 0);
    // The object remembers that it couldn't read the file and refuses to store, even though the
    // file is back. Otherwise 0 would replace the 500 coins it never saw.
    EXPECT_FALSE(stored.FlushNow());
    stored.Open(file);
    EXPECT_EQ(stored.GetInt("coins"), 500);
}

} // namespace engine
