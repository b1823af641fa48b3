#pragma once

#include "engine/base/Files.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <thread>

namespace server {

// How NATS is reached. All but the addresses may be empty.
struct BusSettings {
    std::string urls;              // joined by commas
    engine::Path login = {};       // user and password on a line each, or a credentials file of NATS
    engine::Path authority = {};   // the certificate that has signed those of the nodes
    engine::Path certificate = {}; // our own, and its key
    engine::Path certificateKey = {};

    int NodeCount() const { return int(std::ranges::count(urls, ',')) + 1; }
};

// The connection to NATS, for a thread that must never wait. A thread of its own connects, again and again,
// and subscribes anew; what is published while there is no connection is lost.
class Bus {
public:
    struct Message {
        std::string subject;
        std::string reply = {};
        engine::Bytes bytes = {};
        std::optional<std::uint64_t> revision = {}; // outgoing: a bucket takes it only on top of this one
        bool foundNobody = false;                   // incoming: nobody listens where the question went
    };

    // `wake` is called from other threads when messages have come. Throws a line that tells what is wrong
    // with the settings.
    Bus(const BusSettings&, std::function<void()> wake);
    ~Bus(); // sends what waits

    bool IsUp() const;
    // Of those who subscribe with the same group only one gets each message. Nobody gets his own.
    void Subscribe(std::string subject, std::string group = {});
    void Unsubscribe(std::string subject);
    void Publish(Message);
    std::vector<Message> Take();

private:
    struct Order;
    struct Mailbox;
    class Connection;

    void Give(Order);
    void Work(std::stop_token);

    std::shared_ptr<Mailbox> mailbox; // the library's threads may outlast the bus
    std::unique_ptr<Connection> connection;
    std::jthread worker;
};

} // namespace server
