/*
 * Exercises the file helpers on a real disk, inside a folder that each test's fixture object owns.
 * The tests go from plain round trips to the awkward cases: a write that fails, two processes
 * saving at once, names that try to climb out of a folder, and content looked up through several
 * folders in turn. Results double as truth values, so a missing file shows up as false rather than
 * as an exception.
 */
#include "engine/base/Files.h"

#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <sys/wait.h>

namespace engine {

namespace {

// A folder of its own for each test.
class Files : public testing::Test {
protected:
    TemporaryFolder folder;
};

} // namespace

TEST_F(Files, WritesReadsAndMoves) {
    Path file = folder / "new" / "a.txt";
    EXPECT_TRUE(WriteText(file, "\xEF\xBB\xBFone"));
    EXPECT_TRUE(Append(file, " two"));
    EXPECT_EQ(ReadText(file), "one two") << "the byte-order mark is dropped";
    // Length counts the bytes on disk, mark included: 3 for the mark, 3 for "one" and 4 for " two"
    // make 10, while ReadText hands back 7.
    EXPECT_EQ(Length(file), 10u);
    EXPECT_TRUE(WriteText(file, "short"));
    EXPECT_TRUE(Move(file, folder / "b.txt"));
    EXPECT_EQ(List(folder), (std::vector<std::string>{"b.txt", "new"}));
    EXPECT_EQ(ReadText(folder / "b.txt"), "short");
    EXPECT_TRUE(Delete(folder / "new"));
    EXPECT_FALSE(Exists(folder / "new"));
    EXPECT_FALSE(ReadText(folder / "none"));
    EXPECT_FALSE(ReadBytes(folder)) << "a folder is no file";
}

TEST_F(Files, AFailedWriteLeavesTheOldFileAlone) {
    EXPECT_TRUE(WriteText(folder / "a", "old"));
    const std::string beside =
        "a." + std::to_string(getpid()) + ".new"; // where the new text would be written
    // A folder sitting on that name makes the write fail before the old file is touched.
    EXPECT_TRUE(MakeFolder(folder / beside));
    FileResult result = WriteText(folder / "a", "new");
    EXPECT_FALSE(result);
    EXPECT_FALSE(result.Why().empty());
    EXPECT_EQ(ReadText(folder / "a"), "old");

    // On Linux each write to this device fails with "no space left", which no ordinary folder can
    // be made to do on demand.
    FileResult full = Append("/dev/full", "x");
    EXPECT_TRUE(full.DiskFull()) << full.Why();
}

TEST_F(Files, TwoGamesMayWriteTheSameFile) {
    const std::string texts[] = {std::string(100'000, 'a'), std::string(50'000, 'b')};
    std::vector<pid_t> games;
    for (const std::string& text : texts) {
        games.push_back(fork());
        if (games.back() != 0) continue;
        bool wentWell = true;
        for (int i = 0; i < 50; ++i) wentWell &= bool(WriteText(folder / "save", text));
        // _exit ends the child here, without destructors or the test runner's own exit work, which
        // belong to the parent.
        _exit(wentWell ? 0 : 1);
    }
    for (pid_t game : games) {
        int status = 0;
        waitpid(game, &status, 0);
        EXPECT_EQ(status, 0);
    }
    // Just one of the two texts may match; a file mixed from both would match neither.
    EXPECT_EQ(std::ranges::count(texts, ReadText(folder / "save").value()), 1);
    EXPECT_EQ(List(folder), std::vector<std::string>{"save"});
}

TEST_F(Files, NamesFromOutsideStayInside) {
    for (const char* name : {"", ".", "..", "../x", "a/../../x", "/etc/passwd", "a/..", "./../x"})
        EXPECT_FALSE(Inside(folder, name)) << name;
    EXPECT_FALSE(Inside(folder, std::string_view("a\0b", 3)));
    EXPECT_EQ(Inside(folder, "a/../b..c"), folder / "b..c");
}

TEST_F(Files, ContentIsFoundBelowSeveralFolders) {
    Folders all{.content = {folder / "hand", folder / "made"}, .data = {}, .cache = {}};
    WriteText(folder / "hand/Cars/a.xml", "by hand");
    WriteText(folder / "made/Cars/a.xml", "made");
    WriteText(folder / "made/Cars/b.xml", "made");
    EXPECT_EQ(ReadText(all.FindContent("Cars/a.xml").value()), "by hand");
    EXPECT_TRUE(all.FindContent("Cars/b.xml"));
    EXPECT_FALSE(all.FindContent("../made/Cars/b.xml"));
    // A name found in both folders is listed once.
    EXPECT_EQ(all.ListContent("Cars"), (std::vector<std::string>{"a.xml", "b.xml"}));
    EXPECT_EQ(all.ListContent(""), (std::vector<std::string>{"Cars"}));
}

} // namespace engine
