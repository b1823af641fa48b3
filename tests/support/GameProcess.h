#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace engine {

// The game program running beside the test, without window and with a data folder of its own. It is ended
// with this object.
class GameProcess {
public:
    explicit GameProcess(std::vector<std::string> arguments = {});
    ~GameProcess();
    GameProcess(const GameProcess&) = delete;

    void AskToQuit(); // as its system would
    // The exit status; none when it still runs after that time.
    std::optional<int> WaitForEnd(double seconds = 10);

private:
    int process = 0;
    std::filesystem::path data;
};

} // namespace engine
