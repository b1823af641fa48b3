#pragma once

#include "engine/base/JsonValue.h"
#include "engine/online/wire/Protocol.h"
#include "server/Bus.h"

#include <map>

namespace server {

// The keys that this server holds in the bucket of names. It speaks the bucket's protocol itself, since the
// library's calls for it block, and none of them deletes at a revision.
class NameClaims {
public:
    using Time = engine::online::Time;
    struct Outcome {
        std::string key;
        bool isOurs;
    };

    using HasEnded = std::function<bool(const std::string& id, Time now)>;

    // The id is this process's alone. The names of another that has ended are free.
    NameClaims(Bus&, std::string id, int nodes, HasEnded);

    // Takes the key if it is free, and keeps it. Each renewal has an outcome too.
    void Want(const std::string& key, Time now);
    void GiveUp(const std::string& key);
    void GiveUpAll();
    // False once the claim may have run out, also when nobody has said so.
    bool Holds(const std::string& key, Time now) const;
    bool IsEmpty() const { return claims.empty(); }
    bool HasBucket() const { return hasBucket; }

    bool IsReply(const Bus::Message& message) const { return message.subject.starts_with(replies); }
    std::optional<Outcome> TakeReply(const Bus::Message&, Time now);
    void Advance(Time now);

private:
    enum class Step { None, Write, Read, Delete };
    struct Claim {
        bool isWanted = true;
        std::uint64_t revision = 0; // the newest that is known to be ours
        Time heldUntil{};
        Time lastWrite{};

        Step step = Step::None; // whose reply is awaited
        std::uint64_t request = 0;
        Time due{}; // of the next step
    };
    using Claims = std::map<std::string, Claim>;

    void Begin(Claims::value_type&, Step, Time now);
    void Continue(Claims::iterator, Time now);
    std::optional<Outcome> TakeWritten(Claims::value_type&, const engine::JsonValue&, Time now);
    std::optional<Outcome> TakeRead(Claims::iterator, const engine::JsonValue&, Time now);
    void TakeBucketReply(const engine::JsonValue&);
    void CallStream(std::string_view operation, const std::string& reply, const std::string& text);

    Bus& bus;
    const std::string id;
    const int nodes; // that were named to us
    const HasEnded hasEnded;
    const std::string replies; // how their subjects begin
    Claims claims;
    std::uint64_t lastRequest = 0;

    bool hasBucket = false;
    int replicas = 3; // of the bucket
    Time nextBucketLook{};
};

} // namespace server
