#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Bytes.h"
#include "engine/base/DateTime.h"

#include <vector>

namespace partners {

// What the client library is asked to offer.
struct GameServicesSettings {
    bool savesGames = false;
    std::vector<std::string> scopes; // what the player shares, as "profile"
    bool asksForServerCode = false;
    bool asksForIdToken = false;
};

// A game that was saved in the cloud.
struct SavedGame {
    std::string name;
    std::string description;
    engine::DateTime lastModified; // UTC, to the tick
};

enum class SavedGameStatus : std::int32_t {
    Success = 1,
    TimeoutError = -1,
    InternalError = -2,
    AuthenticationError = -3,
    BadInputError = -4,
};

// An answer about one saved game, which is there with success; a failed commit may bring it too. These have
// constructors, because without them g++ 12 destroys a temporary one twice in a routine.
struct SavedGameAnswer {
    SavedGameAnswer() = default;
    SavedGameAnswer(SavedGameStatus status, std::optional<SavedGame> game)
        : status(status), game(std::move(game)) {}

    SavedGameStatus status = SavedGameStatus::InternalError;
    std::optional<SavedGame> game;
};
struct SavedGamesAnswer {
    SavedGamesAnswer() = default;
    SavedGamesAnswer(SavedGameStatus status, std::vector<SavedGame> games)
        : status(status), games(std::move(games)) {}

    SavedGameStatus status = SavedGameStatus::InternalError;
    std::vector<SavedGame> games;
};
struct SavedDataAnswer {
    SavedDataAnswer() = default;
    SavedDataAnswer(SavedGameStatus status, engine::Bytes data) : status(status), data(std::move(data)) {}

    SavedGameStatus status = SavedGameStatus::InternalError;
    engine::Bytes data;
};

// What a commit changes beside the data.
struct SavedGameUpdate {
    std::string description;
    std::optional<engine::Bytes> cover; // PNG; none: the old one stays
};

// The client library of the game services: its set-up, codes for servers, and saved games. Sign-in, results
// and panels go through engine::SocialPlatform, which Activate puts in place.
class GameServices {
public:
    virtual ~GameServices() = default;
    static GameServices& StandIn();

    virtual void Activate(GameServicesSettings settings) = 0;
    virtual void SetDebugLog(bool isOn) = 0;

    virtual std::string ServerCode() = 0; // empty when nobody is signed in
    virtual engine::Answer<std::string> NewServerCode(bool signsInAgain) = 0;

    // From the network only. In a conflict the version of the server stays.
    virtual engine::Answer<SavedGameAnswer> Open(std::string name) = 0;
    // From the cache or the network. `conflict` is told of a conflict, and nobody settles it.
    virtual engine::Answer<SavedGameAnswer> OpenWithoutSettling(std::string name,
                                                                std::function<void()> conflict) = 0;
    virtual engine::Answer<SavedGamesAnswer> List() = 0; // those that were committed
    virtual engine::Answer<SavedDataAnswer> Read(SavedGame game) = 0;
    virtual engine::Answer<SavedGameAnswer> Commit(SavedGame game, SavedGameUpdate update,
                                                   engine::Bytes data) = 0;
    virtual void Delete(SavedGame game) = 0;
    // The player chooses; no game when he closes the panel.
    virtual engine::Answer<SavedGameAnswer> Select(std::string title, int mostShown, bool canCreate,
                                                   bool canDelete) = 0;
};

} // namespace partners
