/*
 * Starts and runs the server program. Run collects options and values into a map and hands it to
 * Serve, which builds the host and, with --nats, the directory that joins it to other servers,
 * then stays in host.Run until SIGTERM or SIGINT. A runtime_error on the way becomes one line on
 * stderr and status 1, while arguments that can't be read give the usage and status 2.
 */
#include "engine/base/CallStack.h"
#include "engine/base/Log.h"
#include "engine/online/link/Host.h"
#include "server/Figures.h"
#include "server/NatsDirectory.h"

#include <csignal>
#include <iostream>
#include <unistd.h>

namespace server {

using namespace engine;

namespace {

constexpr std::string_view Usage =
    "Arguments:\n"
    "  --listen ADDR   [HOST][:PORT]; at first every address of this machine, UDP port 7450\n"
    "  --key FILE      the server's key, made if missing and without --nats; at first "
    "~/.local/share/room-server/server.key\n"
    "  --rights FILE   what players may send; at first content/Online/rights.json\n"
    "To act as one with other servers that have the same key:\n"
    "  --nats URLS         the nodes of NATS, joined by commas\n"
    "  --region NAME       only servers of one region send each other players\n"
    "  --public ADDR       HOST[:PORT] to which players are sent; at first that of --listen\n"
    "  --nats-login FILE   user and password on a line each, or a credentials file of NATS\n"
    "  --nats-ca FILE      for TLS: the certificate that has signed those of the nodes\n"
    "  --nats-cert FILE --nats-key FILE   for nodes that want to see a certificate\n";

using Arguments = std::map<std::string, std::string>;

// A signal handler is a plain function pointer and can't capture the host, so it finds it here.
// Set before the handlers are installed.
online::Host* running = nullptr;

// The program lies in build/PRESET.
Path ContentFolder() {
    // From /src/build/release/server the three steps up lead to /src, and so to /src/content.
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path().parent_path() /
           "content";
}

online::Endpoint PublicAddress(const std::string& text, const online::Endpoint& own) {
    online::Endpoint address = text.empty() ? own : online::ServerAddress::ParseOwn(text);
    // An address that means every interface is fine to listen on, but nobody can be sent to it.
    if (address.IsAny() || address.port == 0)
        throw std::runtime_error("With --nats, --public must say where players reach this server.");
    return address;
}

NatsDirectory::Settings DirectorySettings(const Arguments& arguments, const online::Endpoint& own) {
    // Values go by position, in the order of the fields of Settings; two swapped texts would still
    // compile.
    return {{arguments.at("--nats"), arguments.at("--nats-login"), arguments.at("--nats-ca"),
             arguments.at("--nats-cert"), arguments.at("--nats-key")},
            arguments.at("--region"),
            PublicAddress(arguments.at("--public"), own),
            arguments.at("--key")};
}

int Serve(const Arguments& arguments) {
    folders.content = {ContentFolder()};
    bool isOneOfSeveral = !arguments.at("--nats").empty();
    // Has to come before the host, which makes a key file if there is none: a fresh key would
    // match no other server.
    if (isOneOfSeveral && !Exists(arguments.at("--key")))
        throw std::runtime_error("There is no key file " + arguments.at("--key") +
                                 ". With --nats it must be a copy of the one that the other servers have.");
    online::Host host(arguments.at("--listen"), arguments.at("--key"), arguments.at("--rights"));
    // Declared after the host and so destroyed before it, because its wake function calls the
    // host.
    std::optional<NatsDirectory> directory;
    if (isOneOfSeveral)
        host.Rooms().UseDirectory(
            directory.emplace(DirectorySettings(arguments, host.Own()), [&] { host.Wake(); }));
    Figures figures;
    host.eachMinute = [&] {
        LogInfo(figures.NextLine(host) + (directory ? "; " + directory->Summary() : ""));
    };
    running = &host;
    for (int signal : {SIGTERM, SIGINT}) std::signal(signal, [](int) { running->Stop(); });
    std::cout << "Players join with: " << host.JoinCommand() << std::endl;
    host.Run();
    // From here on the host is about to be destroyed, and the directory may take a second to go. A
    // late signal must not reach Stop through `running`.
    for (int signal : {SIGTERM, SIGINT}) std::signal(signal, SIG_IGN);
    return 0;
}

int Run(std::span<char*> texts) {
    PrintCallStackOnCrash();
    ShowLogPlace(LogKind::Warning, false);
    const char* home = getenv("HOME");
    Arguments arguments{{"--key", Path(home ? home : ".") / ".local/share/room-server/server.key"}};
    // With each name in the map from the start, contains() tells known options from unknown ones,
    // and at() can't throw out_of_range, which the catch below would not take.
    for (const char* name : {"--listen", "--rights", "--nats", "--region", "--public", "--nats-login",
                             "--nats-ca", "--nats-cert", "--nats-key"})
        arguments[name] = "";
    for (std::size_t i = 0; i < texts.size(); i += 2) {
        // Options come in pairs. A last option without a value, as in "--listen" alone, gives the
        // usage, and so does "--help", which is not in the map. Of an option given twice the later
        // value holds.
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
    // _exit runs no destructors of statics and flushes no streams, so the log is flushed just
    // before and Run flushes its own output.
    _exit(status);
}
