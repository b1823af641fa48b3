#include "engine/base/CallStack.h"
#include "engine/base/Log.h"
#include "engine/online/link/Host.h"

#include <csignal>
#include <iostream>
#include <unistd.h>

namespace server {

using namespace engine;

namespace {

constexpr std::string_view Usage =
    "Arguments:\n"
    "  --listen ADDR   [HOST][:PORT]; at first every address of this machine, UDP port 7450\n"
    "  --key FILE      the server's key, made if missing; at first ~/.local/share/room-server/server.key\n"
    "  --rights FILE   what players may send; at first content/Online/rights.json\n";

online::Host* running = nullptr;

// The program lies in build/PRESET.
Path ContentFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path().parent_path() /
           "content";
}

int Serve(const std::map<std::string, std::string>& arguments) {
    folders.content = {ContentFolder()};
    online::Host host(arguments.at("--listen"), arguments.at("--key"), arguments.at("--rights"));
    running = &host;
    for (int signal : {SIGTERM, SIGINT}) std::signal(signal, [](int) { running->Stop(); });
    std::cout << "Players join with: " << host.JoinCommand() << std::endl;
    host.Run();
    for (int signal : {SIGTERM, SIGINT}) std::signal(signal, SIG_IGN);
    return 0;
}

int Run(std::span<char*> texts) {
    PrintCallStackOnCrash();
    const char* home = getenv("HOME");
    std::map<std::string, std::string> arguments{
        {"--listen", ""},
        {"--key", Path(home ? home : ".") / ".local/share/room-server/server.key"},
        {"--rights", ""}};
    for (std::size_t i = 0; i < texts.size(); i += 2) {
        if (!arguments.contains(texts[i]) || i + 1 == texts.size()) {
            bool wantsHelp = texts[i] == std::string_view("--help");
            (wantsHelp ? std::cout : std::cerr) << Usage << std::flush;
            return wantsHelp ? 0 : 2;
        }
        arguments[texts[i]] = texts[i + 1];
    }
    try {
        return Serve(arguments);
    } catch (const std::runtime_error& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}

} // namespace

} // namespace server

int main(int count, char** texts) {
    int status = server::Run({texts + 1, texts + count});
    engine::FlushLog();
    _exit(status);
}
