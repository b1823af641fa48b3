#pragma once

#include "engine/online/link/Seal.h"
#include "engine/online/server/Directory.h"
#include "engine/online/wire/WireWriter.h"
#include "server/NameClaims.h"
#include "server/Neighbours.h"

namespace server {

// Finds the rooms of other servers through NATS. A server listens on a subject for each thing that it can
// offer: a room's name, a lobby with a free seat, space for new rooms. Who is asked and can help answers with
// his address. Subjects and messages are sealed with the key that the servers share.
class NatsDirectory final : public engine::online::Directory {
public:
    using Time = engine::online::Time;
    using Ticket = engine::online::Ticket;
    using RoomKey = engine::online::RoomKey;
    using RoomServer = engine::online::RoomServer;

    struct Settings {
        BusSettings bus;
        std::string region;
        engine::online::Endpoint address; // to which players are sent
        engine::Path keyFile;
    };

    // `wake` asks, from any thread, for an Advance. Throws a line that tells what is wrong with the settings.
    NatsDirectory(const Settings&, std::function<void()> wake);
    ~NatsDirectory() override; // frees all names, which takes a second at most

    void Ask(Ticket, Question, Time now) override;
    void Advance(RoomServer&, Time now) override;
    void AddRoom(const RoomKey&, bool isClaimed) override;
    void RemoveRoom(const RoomKey&) override;
    bool Holds(const RoomKey&, Time now) const override;
    void CountOpenRoom(const engine::online::Realm&, const std::string& lobby, int change) override;
    void SetHasSpace(bool) override;
    int PlayersElsewhere(const engine::online::Realm&) const override;
    void NoteMove(const engine::online::Endpoint&, bool hasArrived, Time now) override;

    // For the operator: NATS, and who is heard there.
    std::string Summary() const { return neighbours.Summary(); }

private:
    // A question of our server on its way.
    struct Errand {
        enum class Stage { Pausing, Asking, Claiming };

        Question question;
        std::string alias; // of the name or lobby
        Stage stage = Stage::Pausing;
        Time due{}; // the end of this stage
        int attempts = 0;
        // Says that he can help, but his claim has run out, his door is shut or his room is the lightest.
        std::optional<engine::online::Endpoint> lastResort = {};
    };
    struct NamedRoom {
        RoomKey key;
        bool isClaimed;
    };

    std::string AliasOf(const engine::online::Realm&, const std::string& text) const;
    bool HoldsAlias(const std::string&, Time now) const;
    void Send(Ticket, Errand&, Time now);
    void EndStage(RoomServer&, Ticket, Time now);
    void Complain(Time now);
    void Finish(RoomServer&, Ticket, const Answer&, Time now);
    void GiveUpUnlessNeeded(const std::string& alias);
    std::vector<Ticket> Claimants(const std::string& alias) const;
    Neighbours::Crowds CrowdsOf(const RoomServer&) const;

    void TakeReply(RoomServer&, const Bus::Message&, Time now);
    void TakeOutcome(RoomServer&, const NameClaims::Outcome&, Time now);
    void TakeQuestion(RoomServer&, const Bus::Message&, Time now);
    enum class Help : std::uint8_t { None, Sure, IfNobodyElse };
    Help HelpHeir(RoomServer&, const std::string& reply, engine::ByteView question, Time now);
    Help HelpFor(RoomServer&, const std::string& subject, engine::ByteView question, Time now) const;

    const std::string region;
    const engine::online::Endpoint address;
    const engine::online::Seal seal;
    const std::string id;      // of this process
    const std::string replies; // how their subjects begin
    Bus bus;
    Neighbours neighbours;
    NameClaims claims;
    mutable engine::online::WireWriter writer;

    std::map<Ticket, Errand> errands;
    std::map<std::string, NamedRoom> rooms; // by alias, as below
    std::map<std::string, int> openRoomsOfLobbies;
    bool hasSpace = false;
    Time nextLookAtClaims{};
    std::optional<Time> nextComplaints;
};

} // namespace server
