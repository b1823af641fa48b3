/*
 * Starts the program on a Japanese and then on a German machine with the same data folder, and
 * expects the saved preferences to still say Japanese.
 */
#include "tests/support/GameProcess.h"
#include "tests/support/TextTest.h"

namespace Nembrio {
namespace {

TEST_F(TextTest, TheProgramKeepsTheLanguageOfItsFirstStart) {
    for (const char* lang : {"ja_JP.UTF-8", "de_DE.UTF-8"}) {
        MachineLanguage machine(lang);
        EXPECT_EQ(engine::GameProcess({"--frames", "3", "--data", engine::folders.data}).WaitForEnd(60), 0);
    }
    engine::preferences.Open(engine::folders.data / "preferences");
    StartCore();
    EXPECT_EQ(Texts().ActiveLanguage()->Name(), "Japanese");
}

} // namespace
} // namespace Nembrio
