/*
 * Runs the drive program through a shell and compares what it prints, together with its exit
 * status. A server started by the test first occupies a port, then ends and leaves it to the game.
 */
#include "engine/base/Files.h"
#include "tests/support/EngineTest.h"
#include "tests/support/ServerProcess.h"

namespace engine {

class HostingTest : public EngineTest {
protected:
    // All that a short game prints, and its status behind it.
    static std::string Play(const std::string& arguments) {
        Path program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "drive";
        // Error output is merged into the normal one, and echo adds the status as the last line,
        // so a success ends with "\n0\n".
        std::string command = "\"" + program.string() + "\" --headless --frames 1 --data \"" +
                              folders.data.string() + "\" " + arguments + " 2>&1; echo $?";
        FILE* output = popen(command.c_str(), "r");
        std::string printed;
        // An int, since a char could not tell the byte 255 from EOF.
        for (int letter; (letter = fgetc(output)) != EOF;) printed += char(letter);
        pclose(output);
        return printed;
    }
};

TEST_F(HostingTest, TheHostPrintsTheCommandWithHisKeyOrOnePlainLine) {
    // The key lies in the data folder that Play also passes on, so the game later prints the same
    // address and key as this server.
    online::ServerProcess earlier(folders.data / "server.key");
    std::string port = std::to_string(earlier.Address().port);
    EXPECT_EQ(Play("--host 127.0.0.1:" + port),
              "UDP port " + port + " is in use. Name another, as in :7451.\n1\n");
    // The port must be free again before the next game can host on it.
    earlier.End(SIGTERM);

    std::string printed = Play("--host 127.0.0.1:" + port);
    EXPECT_TRUE(printed.starts_with("Others join with: ./play --join " + earlier.Address().Text() + "\n"))
        << printed;
    EXPECT_TRUE(printed.ends_with("\n0\n")) << printed;
    EXPECT_EQ(Play("--join 192.0.2.1"),
              "192.0.2.1 is a public address: add #KEY, as its server has printed it.\n1\n");
}

} // namespace engine
