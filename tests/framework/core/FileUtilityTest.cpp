/*
 * Writes, moves, deletes and reads files in the persistent, cache and installed folders, and
 * checks both the returned value and the logged message. Each Expect comes just before the call
 * that should log its text. A full disk is imitated by a size limit on the files of the whole
 * process.
 */
#include "framework/core/utilities/FileUtility.h"

#include "tests/support/EngineTest.h"

#include <csignal>
#include <sys/resource.h>

namespace Nembrio::Utility {

namespace {

using enum TargetDirectory;

class FileUtilityTest : public engine::EngineTest {};

// From here on no file of this process may grow beyond this many bytes, as on a full disk.
void FillDisk(rlim_t bytes) {
    // Left alone, this signal would end the process at the limit; ignored, it lets the write fail
    // with an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    // Only the soft limit is lowered. The hard one stays unlimited, so a later call can raise the
    // soft one again.
    rlimit limit{bytes, RLIM_INFINITY};
    ASSERT_EQ(setrlimit(RLIMIT_FSIZE, &limit), 0);
}

TEST_F(FileUtilityTest, FailedWriteKeepsTheOldFile) {
    ASSERT_TRUE(FileUtility::WriteTextFile("saves/one.txt", "old", PersistentDataPath));
    FillDisk(1000);
    Expect("Cannot write");
    EXPECT_FALSE(FileUtility::WriteTextFile("saves/one.txt", std::string(100000, 'n'), PersistentDataPath));
    FillDisk(RLIM_INFINITY);
    EXPECT_EQ(FileUtility::ReadTextFile("saves/one.txt", PersistentDataPath), "old");
    // One entry means that the failed write left no partial file beside the old one.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(
                                FileUtility::GetGlobalPathToFile("saves", PersistentDataPath)),
                            {}),
              1);
}

TEST_F(FileUtilityTest, MovesAndDeletesAndSaysWhetherItWorked) {
    EXPECT_TRUE(FileUtility::WriteTextFile("a", "a", Cache));
    // Nothing above makes the folder, so the move has to.
    EXPECT_TRUE(FileUtility::MoveFile("a", "folder/b", Cache));
    EXPECT_TRUE(FileUtility::WriteTextFile("c", "c", Cache));
    Expect("Cannot move file to the occupied path.");
    // An occupied path is refused, not overwritten.
    EXPECT_FALSE(FileUtility::MoveFile("c", "folder/b", Cache));
    Expect("Cannot move");
    EXPECT_FALSE(FileUtility::MoveFile("missing", "d", Cache));
    Expect("Not a file");
    EXPECT_FALSE(FileUtility::DeleteFile("folder", Cache));
    EXPECT_TRUE(FileUtility::FileExists("folder/b", Cache));
    EXPECT_TRUE(FileUtility::DeleteDirectory("folder", Cache));
    EXPECT_FALSE(FileUtility::DirectoryExists("folder", Cache));
    EXPECT_TRUE(FileUtility::DeleteFile("folder", Cache)); // is gone already
}

TEST_F(FileUtilityTest, InstalledDataCanOnlyBeRead) {
    EXPECT_TRUE(FileUtility::ReadTextFile("app.xml", StreamingAssets));
    Expect("You can't write to Streaming assets in runtime!");
    EXPECT_FALSE(FileUtility::WriteTextFile("app.xml", "", StreamingAssets));
    Expect("You can't modify Streaming Assets in runtime!");
    EXPECT_FALSE(FileUtility::DeleteFile("app.xml", StreamingAssets));
}

TEST_F(FileUtilityTest, WritesInTheBackground) {
    engine::Answer<bool> written = FileUtility::WriteTextFileAsync("later", "text", Cache);
    // The value is asked for only once the background write is done.
    RunUntil([&] { return written.IsDone(); });
    EXPECT_TRUE(written.Value());
    EXPECT_EQ(FileUtility::ReadTextFile("later", Cache), "text");
}

} // namespace

} // namespace Nembrio::Utility
