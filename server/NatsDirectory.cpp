#include "server/NatsDirectory.h"

#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "engine/online/server/RoomServer.h"

#include <algorithm>
#include <charconv>
#include <utility>

namespace server {

using namespace engine;
using namespace engine::online;
using namespace std::chrono_literals;

namespace {

constexpr Time AskingTime = 250ms;
constexpr Time HeirTime = 500ms; // a late answer would part friends
constexpr Time PauseWithoutNats = 100ms;
constexpr int MostPausesOfHeir = 80; // servers and nodes may have restarted together
constexpr Time ClaimingTime = 3s;
constexpr Time ClaimsInterval = 20ms;
constexpr Time LeavingTime = 1s;
// Who has just won a name needs a moment until he answers for it. One who never does has died.
constexpr Time PauseAfterTaken = 25ms, LongestPause = 400ms;
constexpr int MostRefusals = 25; // by then a server that has died is known to be dead
constexpr int MostCallsForSpace = 3;
constexpr Time TimeToSettle = 15s; // before the first complaints
constexpr Time ComplaintInterval = 1min;

// How subjects begin; an alias follows.
const std::string NameSubjects = "rooms.name.", LobbySubjects = "rooms.lobby.",
                  SpaceSubjects = "rooms.space.";
const std::string ReplySubjects = "rooms.reply.";
const std::string HeirSubject = "rooms.heir"; // for all servers

Bytes SecretOf(const Path& keyFile) {
    std::optional<Bytes> secret = ReadBytes(keyFile);
    if (!secret) throw std::runtime_error("The key file " + keyFile.string() + " cannot be read.");
    return *secret;
}

bool IsAboutName(const Directory::Question& question) {
    using enum Directory::Question::Kind;
    return question.kind == Name || question.kind == NameOrClaim || question.kind == Heir;
}

std::string SubjectOf(const Directory::Question& question, const std::string& alias) {
    using enum Directory::Question::Kind;
    if (question.kind == Heir) return HeirSubject;
    if (question.kind == Space) return SpaceSubjects + alias;
    return (question.kind == Seat ? LobbySubjects : NameSubjects) + alias;
}

} // namespace

NatsDirectory::NatsDirectory(const Settings& settings, std::function<void()> wake)
    : region(settings.region), address(settings.address), seal(SecretOf(settings.keyFile)),
      id(NewGuid().Text()), replies(ReplySubjects + id + "."), bus(settings.bus, std::move(wake)),
      neighbours(bus, seal, {id, region, address, settings.keyFile}),
      claims(bus, id, settings.bus.NodeCount(),
             [this](const std::string& holder, Time now) { return neighbours.HasEnded(holder, now); }) {
    bus.Subscribe(replies + "*");
    bus.Subscribe(HeirSubject);
}

NatsDirectory::~NatsDirectory() {
    claims.GiveUpAll();
    for (Time end = SteadyNow() + LeavingTime; !claims.IsEmpty() && bus.IsUp() && SteadyNow() < end;) {
        claims.Advance(SteadyNow());
        std::this_thread::sleep_for(1ms);
        for (const Bus::Message& message : bus.Take())
            if (claims.IsReply(message)) claims.TakeReply(message, SteadyNow());
    }
}

std::string NatsDirectory::AliasOf(const Realm& realm, const std::string& text) const {
    return seal.Alias(writer.Encode(region, realm[0], realm[1], realm[2], text));
}

// What this server offers.

void NatsDirectory::AddRoom(const RoomKey& key, bool isClaimed) {
    std::string alias = AliasOf(key.first, key.second);
    if (rooms.insert_or_assign(alias, NamedRoom{key, isClaimed}).second) bus.Subscribe(NameSubjects + alias);
}

void NatsDirectory::RemoveRoom(const RoomKey& key) {
    std::string alias = AliasOf(key.first, key.second);
    if (rooms.erase(alias) == 0) return;
    bus.Unsubscribe(NameSubjects + alias);
    GiveUpUnlessNeeded(alias);
}

bool NatsDirectory::Holds(const RoomKey& key, Time now) const {
    return HoldsAlias(AliasOf(key.first, key.second), now);
}

bool NatsDirectory::HoldsAlias(const std::string& alias, Time now) const {
    auto room = rooms.find(alias);
    return room != rooms.end() && (!room->second.isClaimed || claims.Holds(alias, now));
}

void NatsDirectory::CountOpenRoom(const Realm& realm, const std::string& lobby, int change) {
    std::string alias = AliasOf(realm, lobby);
    int& count = openRoomsOfLobbies[alias];
    if (count == 0) bus.Subscribe(LobbySubjects + alias);
    if ((count += change) > 0) return;
    bus.Unsubscribe(LobbySubjects + alias);
    openRoomsOfLobbies.erase(alias);
}

void NatsDirectory::SetHasSpace(bool has) {
    if (std::exchange(hasSpace, has) == has) return;
    std::string subject = SpaceSubjects + AliasOf({}, {});
    has ? bus.Subscribe(subject) : bus.Unsubscribe(subject);
}

int NatsDirectory::PlayersElsewhere(const Realm& realm) const {
    return neighbours.PlayersIn(AliasOf(realm, {}));
}

Neighbours::Crowds NatsDirectory::CrowdsOf(const RoomServer& server) const {
    Neighbours::Crowds crowds;
    for (const auto& [realm, players] : server.Players()) {
        if (players == 0) continue;
        crowds[AliasOf(realm, {})] += players;
        if (!realm[1].empty()) crowds[AliasOf({realm[0], "", realm[2]}, {})] += players;
    }
    return crowds;
}

void NatsDirectory::NoteMove(const Endpoint& to, bool hasArrived, Time now) {
    neighbours.doors.NoteMove(to, hasArrived, now);
}

// A question is sealed for its two subjects, and an answer for its one, so neither serves anywhere else.
void NatsDirectory::TakeQuestion(RoomServer& server, const Bus::Message& message, Time now) {
    std::optional<Bytes> question = seal.Open(message.bytes, message.subject + " " + message.reply);
    if (!question || !message.reply.starts_with(ReplySubjects)) return;
    Help help = message.subject == HeirSubject ? HelpHeir(server, message.reply, *question, now)
                                               : HelpFor(server, message.subject, *question, now);
    if (help == Help::None) return;
    ByteView own = writer.Encode(help, address.HostText(), std::int32_t(address.port));
    bus.Publish({message.reply, {}, seal.Close(own, message.reply)});
}

// Of the servers that would open the same lost room, the one with the lowest id does. It needs no claim,
// which would have to wait for the nodes' leaders. Where several have it already, he goes to the heavier.
NatsDirectory::Help NatsDirectory::HelpHeir(RoomServer& server, const std::string& reply, ByteView question,
                                            Time now) {
    std::string alias;
    if (!WireReader(question).ReadLast(alias)) return Help::None;
    if (HoldsAlias(alias, now)) {
        const RoomKey& key = rooms.at(alias).key;
        server.ExpectFriends(key, now);
        return server.WeightOf(key, now) > LightestRoom ? Help::Sure : Help::IfNobodyElse;
    }
    bool isHeir = false;
    for (auto& [ticket, errand] : errands) {
        if (errand.question.kind != Question::Kind::Heir || errand.alias != alias) continue;
        isHeir = true;
        if (reply < replies) Send(ticket, errand, now); // he may not have heard the first time
    }
    return isHeir && replies < reply ? Help::Sure : Help::None;
}

NatsDirectory::Help NatsDirectory::HelpFor(RoomServer& server, const std::string& subject, ByteView question,
                                           Time now) const {
    if (subject.starts_with(SpaceSubjects)) return hasSpace ? Help::Sure : Help::None;
    if (subject.starts_with(NameSubjects)) {
        std::string alias = subject.substr(NameSubjects.size()), told;
        auto room = rooms.find(alias);
        if (room == rooms.end()) return Help::None;
        RoomWeight twins;
        const bool isAboutTwins = WireReader(question).ReadLast(told, twins.first, twins.second);
        if (isAboutTwins && server.WeightOf(room->second.key, now) < twins) return Help::None;
        server.ExpectFriends(room->second.key, now);
        return isAboutTwins || HoldsAlias(alias, now) ? Help::Sure : Help::IfNobodyElse;
    }
    WireReader in(question);
    Realm realm;
    bool isForCompany = false;
    in.Read(realm[0], realm[1], realm[2], isForCompany);
    std::optional<RoomSearch> search = RoomSearch::Read(in);
    if (search) search->isForCompany = isForCompany;
    return search && server.HasSeat(realm, *search, now) ? Help::Sure : Help::None;
}

// What this server asks.

void NatsDirectory::Ask(Ticket ticket, Question question, Time now) {
    std::string alias =
        AliasOf(question.room.first, question.search ? question.search->lobby : question.room.second);
    Send(ticket, errands[ticket] = {std::move(question), std::move(alias)}, now);
}

void NatsDirectory::Send(Ticket ticket, Errand& errand, Time now) {
    const auto& [kind, room, search, missed, weight] = errand.question;
    bool isHeir = kind == Question::Kind::Heir;
    if (isHeir && !bus.IsUp() && ++errand.attempts < MostPausesOfHeir) {
        errand.stage = Errand::Stage::Pausing;
        errand.due = now + PauseWithoutNats;
        return;
    }
    errand.stage = Errand::Stage::Asking;
    errand.due = !bus.IsUp() ? now : now + (isHeir ? HeirTime : AskingTime);
    const Realm& realm = room.first;
    std::string subject = SubjectOf(errand.question, errand.alias);
    std::string reply = replies + std::to_string(ticket);
    ByteView plain = search ? writer.Encode(realm[0], realm[1], realm[2], search->isForCompany, search->lobby,
                                            search->query, search->capacity, search->avoided)
                     : kind == Question::Kind::Twin ? writer.Encode(errand.alias, weight.first, weight.second)
                                                    : writer.Encode(errand.alias);
    bus.Publish({subject, reply, seal.Close(plain, subject + " " + reply)});
}

void NatsDirectory::Advance(RoomServer& server, Time now) {
    neighbours.Advance(now);
    if (neighbours.IsDueToSpeak(now)) neighbours.Speak(CrowdsOf(server), now);
    for (const Bus::Message& message : bus.Take()) {
        if (message.subject.starts_with(replies))
            TakeReply(server, message, now);
        else if (neighbours.IsWord(message))
            neighbours.TakeWord(message, now);
        else if (!claims.IsReply(message))
            TakeQuestion(server, message, now);
        else if (std::optional<NameClaims::Outcome> outcome = claims.TakeReply(message, now))
            TakeOutcome(server, *outcome, now);
    }
    for (auto next = errands.begin(); next != errands.end();)
        if (auto errand = next++; now >= errand->second.due) EndStage(server, errand->first, now);
    if (now < nextLookAtClaims) return;
    nextLookAtClaims = now + ClaimsInterval;
    claims.Advance(now);
    Complain(now);
}

void NatsDirectory::Complain(Time now) {
    bool isFirst = !nextComplaints;
    if (!isFirst && now < *nextComplaints) return;
    nextComplaints = now + (isFirst ? TimeToSettle : ComplaintInterval);
    if (isFirst || !bus.IsUp()) return;
    for (const std::string& complaint : neighbours.Complaints(now)) LogWarning(complaint);
    if (!claims.HasBucket())
        LogWarning(
            "New named rooms fail: NATS has not made the bucket of names. It takes one node with JetStream, "
            "or three of which two run.");
}

void NatsDirectory::TakeReply(RoomServer& server, const Bus::Message& message, Time now) {
    const std::string& subject = message.subject;
    Ticket ticket = 0;
    std::from_chars(subject.data() + replies.size(), subject.data() + subject.size(), ticket);
    auto errand = errands.find(ticket);
    if (errand == errands.end()) return; // late, or the second
    if (message.foundNobody && errand->second.stage == Errand::Stage::Asking)
        return EndStage(server, ticket, now);
    std::optional<Bytes> plain = seal.Open(message.bytes, subject);
    Help help{};
    std::string host;
    std::int32_t port = 0;
    if (!plain || !WireReader(*plain).ReadLast(help, host, port) || !std::in_range<std::uint16_t>(port))
        return;
    std::optional<Endpoint> elsewhere = Endpoint::OfNumbers(host, std::uint16_t(port));
    if (!elsewhere || elsewhere == address) return;
    const Question& question = errand->second.question;
    // Only one server has a named room, and is worth a second try.
    if (!IsAboutName(question) && elsewhere == question.missed) return;
    if (help == Help::Sure && !neighbours.doors.IsShut(*elsewhere))
        Finish(server, ticket, {elsewhere}, now);
    else if (help != Help::None && question.kind != Question::Kind::Twin)
        errand->second.lastResort = elsewhere;
}

void NatsDirectory::EndStage(RoomServer& server, Ticket ticket, Time now) {
    Errand& errand = errands.at(ticket);
    if (errand.stage == Errand::Stage::Pausing) return Send(ticket, errand, now);
    // When NATS comes back all claims have run out. Nobody is to take a name just by being quicker than its
    // room.
    if (errand.lastResort && !(IsAboutName(errand.question) && rooms.contains(errand.alias))) {
        bool isWorthIt = neighbours.doors.MayTry(*errand.lastResort, now);
        return Finish(server, ticket, isWorthIt ? Answer{errand.lastResort} : Answer(), now);
    }
    // Silence is no answer for who would be refused.
    if (errand.question.kind == Question::Kind::Space && bus.IsUp() && ++errand.attempts < MostCallsForSpace)
        return Send(ticket, errand, now);
    if (errand.question.kind == Question::Kind::Heir) return Finish(server, ticket, {.isOurs = true}, now);
    if (errand.stage == Errand::Stage::Claiming || errand.question.kind != Question::Kind::NameOrClaim ||
        errand.attempts == MostRefusals || !bus.IsUp())
        return Finish(server, ticket, {}, now);
    if (claims.Holds(errand.alias, now)) return Finish(server, ticket, {.isOurs = true}, now);
    errand.stage = Errand::Stage::Claiming;
    errand.due = now + ClaimingTime;
    claims.Want(errand.alias, now);
}

void NatsDirectory::TakeOutcome(RoomServer& server, const NameClaims::Outcome& outcome, Time now) {
    if (auto room = rooms.find(outcome.key); room != rooms.end() && !outcome.isOurs) {
        server.LoseName(RoomKey(room->second.key));
        LogWarning("Another server has taken the name of a room here, which plays on without it.");
    }
    for (Ticket ticket : Claimants(outcome.key)) {
        if (outcome.isOurs) {
            Finish(server, ticket, {.isOurs = true}, now);
        } else {
            Errand& errand = errands.at(ticket);
            errand.stage = Errand::Stage::Pausing;
            errand.due = now + std::min(PauseAfterTaken * ++errand.attempts, LongestPause);
        }
    }
}

// The player may have left, and then nothing comes of the claim.
void NatsDirectory::Finish(RoomServer& server, Ticket ticket, const Answer& answer, Time now) {
    Errand errand = std::move(errands.extract(ticket).mapped());
    server.TakeAnswer(ticket, answer, now);
    if (errand.question.kind == Question::Kind::NameOrClaim) GiveUpUnlessNeeded(errand.alias);
}

void NatsDirectory::GiveUpUnlessNeeded(const std::string& alias) {
    if (!rooms.contains(alias) && Claimants(alias).empty()) claims.GiveUp(alias);
}

std::vector<Ticket> NatsDirectory::Claimants(const std::string& alias) const {
    std::vector<Ticket> tickets;
    for (const auto& [ticket, errand] : errands)
        if (errand.stage == Errand::Stage::Claiming && errand.alias == alias) tickets.push_back(ticket);
    return tickets;
}

} // namespace server
