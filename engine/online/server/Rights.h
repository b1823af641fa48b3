#pragma once

#include "engine/base/Files.h"
#include "engine/online/Room.h"

#include <array>
#include <set>

namespace engine::online {

// What players may send, as a rights file lists it; content/Online/README.md tells its form.
class Rights {
public:
    // Any of these, as bits.
    enum Who : unsigned {
        Nobody = 0,
        Anyone = 1,
        Master = 2,
        Controller = 4,
        NamedActor = 8,
        AnyoneWithoutView = 16,
        AnyoneForSceneView = 32,
        MasterForSceneView = 64,
    };
    enum class Operation {
        Open,
        Visible,
        SetMaster,
        RoomProperty,
        OwnProperty,
        OthersProperty,
        Transfer,
        Destroy,
        Snapshot,
        Count
    };

    // Where a number stands: in which value, and in which part of it if that is a vector or an array.
    struct Place {
        std::size_t value = 0;
        std::size_t part = 0;

        std::optional<std::int32_t> NumberIn(std::span<const Value>) const;
    };

    // For one call, message id or event.
    struct Rule {
        unsigned who = Nobody;
        // Of each value, a bit for each ValueKind; any further value must be none.
        std::vector<unsigned> kinds;
        Place view;
        Place actor;
        bool isLimited = false;     // to one a second
        bool announcesView = false; // as an object that all have
        bool grantsView = false;    // the actor may then take the view once
        std::string answer;         // the call that the master owes the sender
        bool hasId = false;         // the call's first value is the id; kinds and places count from the next

        bool Accepts(std::span<const Value>) const;
    };

    // With an empty path those of the content. Throws when the file is missing or wrong.
    static Rights Load(const Path& file = {});

    // Null for what is not listed.
    const Rule* ForCall(const std::string& name, const Value& first) const;
    const Rule* ForEvent(std::uint8_t code) const;
    bool IsAnswer(const std::string& call) const { return answers.contains(call); }
    unsigned WhoMay(Operation operation) const { return operations[std::size_t(operation)]; }
    unsigned WhoMayWriteRoom(std::string_view key, const Value&) const;
    // A property of another player.
    unsigned WhoMayWriteOthers(std::string_view key, const Value&) const;

    // The view and the actor are those that the message is about.
    static bool Allows(unsigned who, const Room&, Actor sender, std::optional<ViewId> view = {},
                       std::optional<Actor> named = {});

private:
    struct PropertyRule {
        std::string suffix;
        Rule rule;
    };

    std::array<unsigned, std::size_t(Operation::Count)> operations{};
    std::vector<PropertyRule> roomProperties;
    std::map<std::string, Rule, std::less<>> othersProperties;
    std::set<std::string> answers; // that masters owe
    std::map<std::pair<std::string, std::optional<std::int32_t>>, Rule> calls;
    std::map<std::uint8_t, Rule> events;
};

} // namespace engine::online
