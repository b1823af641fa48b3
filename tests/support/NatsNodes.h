/*
 * Prepares a login, a self-signed certificate and a home folder for each node, then runs
 * nats-server processes in those homes. Construction only writes files and picks ports; nothing
 * listens until one of the start methods is called. Ports and homes stay the same for the life of
 * the object, so a node that was killed comes back at its old address with the files it left.
 */
#pragma once

#include "engine/base/Check.h"
#include "engine/base/Guid.h"
#include "tests/support/ChildProcess.h"

#include <netinet/in.h>

namespace engine::online {

// Three nodes of NATS on 127.0.0.1, with the delivered configuration, set up as server/README.md has it.
class NatsNodes {
public:
    static constexpr int Count = 3;

    explicit NatsNodes(const Path& folder) : folder(folder), ports(FreePorts()) {
        WriteText(Login(), "rooms\n" + password + "\n");
        ChildProcess openssl({"openssl", "req", "-x509", "-newkey", "ed25519", "-nodes", "-subj", "/CN=nodes",
                              "-addext", "subjectAltName=IP:127.0.0.1", "-keyout", "nodes.key", "-out",
                              "nodes.pem"},
                             {folder, folder / "openssl.log"});
        // Signal 0 ends nothing: this waits for openssl, whose files are copied below, and 0 means
        // that it succeeded.
        Check(openssl.End(0) == 0, "no certificate");
        for (int node = 0; node < Count; ++node) {
            WriteText(Home(node) / "login.conf",
                      "authorization { user: rooms, password: \"" + password + "\" }\n");
            for (const Path& file : {folder / "nodes.key", Authority(), Path("server/nats.conf")})
                std::filesystem::copy(file, Home(node));
        }
    }

    // Node 1 serves clients on ports[1] and the other nodes on ports[4]; the routes name ports[3]
    // to ports[5], its own among them.
    void Start(int node) { Start(node, {"--cluster", Url(Count + node), "--routes", Urls(Count)}); }
    // As the only one that there is.
    void StartAlone(int node) { Start(node, {}); }
    // Destroying the ChildProcess sends SIGKILL and reaps it. A node that isn't running is left as
    // it is.
    void Kill(int node) { nodes[node].reset(); }
    void StartAll() {
        for (int node = 0; node < Count; ++node) Start(node);
    }
    void KillAll() {
        for (int node = 0; node < Count; ++node) Kill(node);
    }

    // From 0 these are the addresses for clients, from Count those between the nodes.
    std::string Urls(int first = 0) const { return Url(first) + "," + Url(first + 1) + "," + Url(first + 2); }
    Path Login() const { return folder / "login"; }
    Path Authority() const { return folder / "nodes.pem"; }
    // With which ./serve joins them.
    std::vector<std::string> Arguments() const {
        return {"--nats", Urls(), "--region", "eu", "--nats-login", Login(), "--nats-ca", Authority()};
    }

    const std::string password = NewGuid().Text();

    std::string Url(int index) const { return "nats://127.0.0.1:" + std::to_string(ports[index]); }

private:
    void Start(int node, const std::vector<std::string>& more) {
        const char* program = Exists("/usr/sbin/nats-server") ? "/usr/sbin/nats-server" : "nats-server";
        std::vector<std::string> arguments{program,
                                           "-c",
                                           "nats.conf",
                                           "--name",
                                           Home(node).filename(),
                                           "--addr",
                                           "127.0.0.1",
                                           "--port",
                                           std::to_string(ports[node])};
        arguments.insert(arguments.end(), more.begin(), more.end());
        // A node that still runs under this number is killed and reaped before the new one starts,
        // which frees its port. The home is the working folder, so "nats.conf" above means the
        // copy in it.
        nodes[node].emplace(std::move(arguments), ChildProcess::Setup{Home(node), Home(node) / "log"});
    }
    using Ports = std::array<int, 2 * Count>; // for clients, then for each other

    static Ports FreePorts() {
        Ports sockets, found;
        for (std::size_t i = 0; i < found.size(); ++i) {
            // Port 0 lets the system choose a free one, which getsockname then tells.
            sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
            auto* any = reinterpret_cast<sockaddr*>(&address);
            socklen_t size = sizeof address;
            sockets[i] = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
            Check(bind(sockets[i], any, size) == 0 && getsockname(sockets[i], any, &size) == 0,
                  "no free port");
            found[i] = ntohs(address.sin_port);
        }
        // Closed only after the last is found, as a port released earlier could be handed out
        // twice.
        for (int each : sockets) close(each);
        return found;
    }
    Path Home(int node) const { return folder / ("node" + std::to_string(node)); }

    const Path folder;
    const Ports ports;
    std::array<std::optional<ChildProcess>, Count> nodes;
};

} // namespace engine::online
