#include "server/NameClaims.h"

#include "engine/base/Base64.h"
#include "engine/base/Guid.h"

namespace server {

using namespace engine;
using namespace std::chrono_literals;

namespace {

constexpr std::chrono::seconds ClaimLife = 15s;
constexpr auto Renewal = 5s;
constexpr auto ClockMargin = 1s; // the nodes' clocks say when a claim ends
constexpr auto ReplyTime = 500ms;

const std::string Stream = "KV_room-names", Keys = "$KV.room-names.";
const std::string BucketReply = "bucket";

// Error codes of JetStream.
constexpr int NoSuchMessage = 10037, NoSuchStream = 10059, WrongRevision = 10071;

std::int64_t ErrorIn(const JsonValue& reply) {
    return reply["error"]["err_code"].Integer();
}

JsonValue ReadReply(ByteView bytes) try { return JsonValue::Read(AsText(bytes)); } catch (const JsonError&) {
    return {};
}

// A key-value bucket is a stream that keeps one message for each subject.
std::string BucketSettings(int replicas) {
    return JsonValue::Object({{"name", Stream},
                              {"subjects", JsonValue::List({Keys + ">"})},
                              {"max_msgs_per_subject", 1},
                              {"max_age", std::int64_t(std::chrono::nanoseconds(ClaimLife).count())},
                              {"max_msg_size", 256},
                              {"num_replicas", replicas},
                              {"storage", "file"},
                              {"discard", "new"},
                              {"allow_rollup_hdrs", true}})
        .Write();
}

} // namespace

NameClaims::NameClaims(Bus& bus, std::string given, int nodes, HasEnded hasEnded)
    : bus(bus), id(std::move(given)), nodes(nodes), hasEnded(std::move(hasEnded)),
      replies("rooms.claims." + id + ".") {
    bus.Subscribe(replies + ">");
}

void NameClaims::Want(const std::string& key, Time now) {
    auto claim = claims.try_emplace(key).first;
    claim->second.isWanted = true;
    if (claim->second.step == Step::None) Continue(claim, now);
}

void NameClaims::GiveUp(const std::string& key) {
    auto found = claims.find(key);
    if (found == claims.end()) return;
    Claim& claim = found->second;
    claim.isWanted = false;
    claim.heldUntil = {};
    if (claim.step == Step::None) claim.due = {};
}

void NameClaims::GiveUpAll() {
    for (const auto& [key, claim] : claims) GiveUp(key);
}

bool NameClaims::Holds(const std::string& key, Time now) const {
    auto found = claims.find(key);
    return found != claims.end() && now < found->second.heldUntil;
}

void NameClaims::Advance(Time now) {
    if (!hasBucket && bus.IsUp() && now >= nextBucketLook) {
        // Servers that start together must not all make it at once.
        nextBucketLook = now + ReplyTime + 2ms * SecureRandomBytes(1).front();
        CallStream("INFO", replies + BucketReply, "");
    }
    for (auto next = claims.begin(); next != claims.end();)
        if (auto claim = next++; now >= claim->second.due) Continue(claim, now);
}

// A write without reply may have been taken all the same, so only a read tells what there is to delete.
void NameClaims::Continue(Claims::iterator found, Time now) {
    Claim& claim = found->second;
    if (claim.isWanted) return Begin(*found, Step::Write, now);
    bool isSure = claim.step == Step::None;
    if ((isSure && claim.revision == 0) || now - claim.lastWrite > ClaimLife)
        claims.erase(found);
    else
        Begin(*found, isSure ? Step::Delete : Step::Read, now);
}

void NameClaims::Begin(Claims::value_type& entry, Step step, Time now) {
    auto& [key, claim] = entry;
    claim.step = step;
    claim.request = ++lastRequest;
    claim.due = now + ReplyTime;
    std::string reply = replies + key + "." + std::to_string(claim.request);
    if (step == Step::Write) {
        claim.lastWrite = now;
        bus.Publish({Keys + key, reply, {id.begin(), id.end()}, claim.revision});
    } else if (step == Step::Read) {
        CallStream("MSG.GET", reply, JsonValue::Object({{"last_by_subj", Keys + key}}).Write());
    } else {
        CallStream("MSG.DELETE", reply,
                   JsonValue::Object({{"seq", std::int64_t(claim.revision)}, {"no_erase", true}}).Write());
    }
}

void NameClaims::CallStream(std::string_view operation, const std::string& reply, const std::string& text) {
    bus.Publish(
        {"$JS.API.STREAM." + std::string(operation) + "." + Stream, reply, {text.begin(), text.end()}});
}

std::optional<NameClaims::Outcome> NameClaims::TakeReply(const Bus::Message& message, Time now) {
    std::string about = message.subject.substr(replies.size());
    JsonValue reply = ReadReply(message.bytes);
    if (message.foundNobody) hasBucket = false;
    if (about == BucketReply) TakeBucketReply(reply);
    auto found = claims.find(about.substr(0, about.find('.')));
    if (found == claims.end() || about != found->first + "." + std::to_string(found->second.request))
        return {};

    Claim& claim = found->second;
    if (claim.step == Step::Write) return TakeWritten(*found, reply, now);
    if (claim.step == Step::Read) return TakeRead(found, reply, now);
    if (claim.step == Step::Delete && reply["success"].Bool()) {
        claim = {.isWanted = claim.isWanted};
        Continue(found, now);
    }
    return {};
}

std::optional<NameClaims::Outcome> NameClaims::TakeWritten(Claims::value_type& entry, const JsonValue& reply,
                                                           Time now) {
    auto& [key, claim] = entry;
    if (ErrorIn(reply) == WrongRevision) {
        claim.heldUntil = {};
        Begin(entry, Step::Read, now);
    }
    if (reply.Has("error") || reply["seq"].Integer() <= 0) return {};
    claim.revision = reply["seq"].Integer();
    claim.step = Step::None;
    claim.due = claim.isWanted ? claim.lastWrite + Renewal : now;
    if (!claim.isWanted) return {};
    claim.heldUntil = claim.lastWrite + ClaimLife - ClockMargin;
    return Outcome{key, true};
}

std::optional<NameClaims::Outcome> NameClaims::TakeRead(Claims::iterator found, const JsonValue& reply,
                                                        Time now) {
    const JsonValue& stored = reply["message"];
    std::int64_t revision = stored["seq"].Integer();
    if (revision <= 0 && ErrorIn(reply) != NoSuchMessage) return {};
    Bytes holder = FromBase64(stored["data"].Text()).value_or(Bytes());
    // Who has held the name himself leaves it to who has it now.
    bool isFree = found->second.revision == 0 && hasEnded(std::string(AsText(holder)), now);
    if (revision > 0 && AsText(holder) != id && !isFree) return Outcome{claims.extract(found).key(), false};
    found->second.revision = std::max<std::int64_t>(revision, 0);
    found->second.step = Step::None;
    Continue(found, now);
    return {};
}

void NameClaims::TakeBucketReply(const JsonValue& reply) {
    if (reply.Has("config") && !reply.Has("error")) hasBucket = true;
    if (ErrorIn(reply) == NoSuchStream)
        return CallStream("CREATE", replies + BucketReply, BucketSettings(replicas));
    // Never with fewer replicas than there are nodes, of which some may still be starting.
    if (reply.Has("error") && reply["type"].Text().ends_with("create_response"))
        replicas = std::min(replicas, nodes);
}

} // namespace server
