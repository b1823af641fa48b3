#pragma once

#include "engine/base/Files.h"
#include "engine/online/client/Carrier.h"

#include <map>
#include <memory>

namespace server {

// Whether players get in at the addresses of the other servers. Each is knocked at from here now and then;
// but players may reach what this machine does not, so what happens to them counts for more.
class Doors {
public:
    using Time = engine::online::Time;
    using Endpoint = engine::online::Endpoint;

    // The key that all servers have.
    explicit Doors(engine::Path keyFile);
    ~Doors();

    // A server says that it is there; one of which that was not said for a while is forgotten.
    void Note(const Endpoint&, Time now);
    // A player who was sent there has got in, or has come back.
    void NoteMove(const Endpoint&, bool hasArrived, Time now);
    void Advance(Time now);

    bool IsShut(const Endpoint&) const;
    // Whether to send a player there if there is nothing else. Behind a shut door that is one at times, who
    // finds out whether it is open.
    bool MayTry(const Endpoint&, Time now);

private:
    struct Door {
        Time noted{};
        std::shared_ptr<engine::online::Carrier> knock = {}; // while the answer is awaited
        Time nextKnock{};
        Time opened{};
        Time nextTry{};
        bool isShut = false;
        bool isKnownToPlayers = false; // the last who was sent there has got in
        bool isReported = false;       // that it is shut
    };

    void Knock(const Endpoint&, Door&, Time now);
    void TakeKnock(const Endpoint&, Door&, Time now);

    const engine::Path keyFile;
    const engine::online::PublicKey key;
    std::map<Endpoint, Door> doors;
    Time nextLook{};
};

} // namespace server
