/*
 * Tests that a piece kept from one work tree is found from another with equal sources, and no
 * longer once a source differs.
 */
#include "tools/content/PieceCache.h"

#include "tools/content/Picture.h"

#include <gtest/gtest.h>

namespace content {

namespace fs = std::filesystem;

// A second work tree gets the piece, until one of the files it was made from is another.
TEST(PieceCacheTest, FindsAPieceByAllItsSources) {
    fs::path folder = fs::temp_directory_path() / ("pieces" + std::to_string(getpid()));
    // Keeps the cache inside the test's own folder, so pieces from elsewhere cannot be found. It
    // has to be set before the first PieceCache is made.
    setenv("XDG_CACHE_HOME", (folder / "cache").c_str(), true);
    auto write = [&](const std::string& tree, const std::string& palette) {
        WriteFile(folder / tree / "sources/Cars/hatch.xml", "<model palette='red'/>");
        WriteFile(folder / tree / "sources/Shared/palette.xml", palette);
    };
    auto filesOf = [&](const std::string& tree) {
        fs::path sources = folder / tree / "sources";
        return PieceCache::Files{sources / "Cars/hatch.xml", sources / "Shared/palette.xml"};
    };
    write("first", "red");
    write("second", "red");
    WriteFile(folder / "made.glb", "a car");

    EXPECT_FALSE(PieceCache("model", folder / "first/sources/Cars/hatch.xml").Fetch(folder / "got.glb"));
    PieceCache("model", folder / "first/sources/Cars/hatch.xml").Keep(folder / "made.glb", filesOf("first"));
    PieceCache second("model", folder / "second/sources/Cars/hatch.xml");
    // The piece was kept with the first tree's files, but the answer names those of the second.
    EXPECT_EQ(second.Fetch(folder / "got.glb"), filesOf("second"));
    EXPECT_EQ(fs::file_size(folder / "got.glb"), 5);

    // Only the shared palette changes; the model's own source stays the same, and the piece must
    // still be refused.
    write("second", "blue");
    EXPECT_FALSE(second.Fetch(folder / "got.glb"));
    fs::remove_all(folder);
}

} // namespace content
