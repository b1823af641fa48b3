/*
 * Simulates saved games in the cloud with JSON files below one folder, in which each player has a
 * folder of his own. Activate also puts SimulatedPlatform in place, whose sign-in state and player
 * decide what the other calls may do and where they look. The operations on saved games first ask
 * StatusOf and touch the files only on success. Commit writes a file; Opened, Saved, Read and
 * Cover get their values back through Stored. Select hands the list to a SavedGamesScreen and is
 * answered when that closes, while the other operations answer at once.
 */
#include "pluginmanager/partners/SimulatedGameServices.h"

#include "engine/base/Base64.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/PercentEncoding.h"
#include "engine/device/Device.h"
#include "pluginmanager/partners/SavedGamesScreen.h"
#include "pluginmanager/partners/SimulatedPlatform.h"

namespace partners {

using namespace engine;

namespace {

constexpr std::string_view suffix = ".json";

SavedGame ReadSavedGame(const std::string& name, const JsonValue& stored) {
    return {name, stored["description"].Text(), DateTime(stored["lastModified"].Integer())};
}

} // namespace

GameServices& GameServices::StandIn() {
    return SimulatedGameServices::Get();
}

SimulatedGameServices& SimulatedGameServices::Get() {
    static SimulatedGameServices& services = *new SimulatedGameServices;
    return services;
}

SimulatedGameServices::SimulatedGameServices()
    : SimulatedPartner("GameServices"), cloud(folders.data / "cloud") {}

void SimulatedGameServices::Activate(GameServicesSettings settings) {
    Note("Activate", settings.savesGames, settings.scopes, settings.asksForServerCode,
         settings.asksForIdToken);
    Device::Use<SocialPlatform>(SimulatedPlatform::Get());
}

std::string SimulatedGameServices::ServerCode() {
    return Device::Get<SocialPlatform>().IsSignedIn() ? "simulated-code" : "";
}

Answer<std::string> SimulatedGameServices::NewServerCode(bool signsInAgain) {
    Note("NewServerCode", signsInAgain);
    SocialPlatform& platform = Device::Get<SocialPlatform>();
    // Gives the current code at once, which is empty when nobody is signed in and signsInAgain is
    // false.
    if (platform.IsSignedIn() || !signsInAgain) return Answer<std::string>::Given(ServerCode());
    Answer<std::string> code;
    // The outcome of the sign-in is ignored, since ServerCode looks at the state itself: a refused
    // one gives an empty code.
    platform.SignIn().Then([this, code](const Answer<bool>&) { code.Give(ServerCode()); });
    return code;
}

// Being offline outranks a planned failure, and that outranks the sign-in state. With
// failures["Open"] set to InternalError, Open and OpenWithoutSettling both give it, because both
// ask through Opened, while Read is untouched.
SavedGameStatus SimulatedGameServices::StatusOf(const std::string& operation) const {
    if (isOffline) return SavedGameStatus::TimeoutError;
    if (auto failure = failures.find(operation); failure != failures.end()) return failure->second;
    return Device::Get<SocialPlatform>().IsSignedIn() ? SavedGameStatus::Success
                                                      : SavedGameStatus::AuthenticationError;
}

Path SimulatedGameServices::Folder() const {
    return cloud / ("player-" + PercentEncode(Device::Get<SocialPlatform>().PlayerId()));
}

Path SimulatedGameServices::FileOf(const std::string& game) const {
    // Saved turns this file name back into the name of the game, so both must change together.
    return Folder() / (PercentEncode(game) + std::string(suffix));
}

// A missing file and one with broken JSON both come back as none, so a damaged game disappears
// from the list and can be committed anew.
JsonValue SimulatedGameServices::Stored(const std::string& game) const {
    try {
        std::optional<std::string> text = ReadText(FileOf(game));
        return text ? JsonValue::Read(*text) : JsonValue();
    } catch (const JsonError& error) {
        LogWarning(std::string("A saved game of the simulated cloud cannot be read: ") + error.what());
        return {};
    }
}

SavedGameAnswer SimulatedGameServices::Opened(const std::string& game) const {
    SavedGameStatus status = StatusOf("Open");
    if (status != SavedGameStatus::Success) return {status, {}};
    // A game never committed opens successfully too; nothing is written until Commit.
    return {status, ReadSavedGame(game, Stored(game))};
}

Answer<SavedGameAnswer> SimulatedGameServices::Open(std::string game) {
    Note("Open", game);
    return Answer<SavedGameAnswer>::Given(Opened(game));
}

// No conflict is ever found here, so the callback goes unused.
Answer<SavedGameAnswer> SimulatedGameServices::OpenWithoutSettling(std::string game, std::function<void()>) {
    Note("OpenWithoutSettling", game);
    return Answer<SavedGameAnswer>::Given(Opened(game));
}

std::vector<SavedGame> SimulatedGameServices::Saved() const {
    std::vector<SavedGame> games;
    for (const std::string& file : engine::List(Folder())) {
        if (!file.ends_with(suffix)) continue;
        // For example "a%20b.json" has 10 characters; without the 5 of the suffix it is "a%20b",
        // which decodes to "a b".
        std::string name = PercentDecode(file.substr(0, file.size() - suffix.size()));
        if (JsonValue stored = Stored(name); !stored.IsNone()) games.push_back(ReadSavedGame(name, stored));
    }
    std::ranges::sort(games, std::greater(), &SavedGame::lastModified);
    return games;
}

Answer<SavedGamesAnswer> SimulatedGameServices::List() {
    Note("List");
    SavedGamesAnswer answer{StatusOf("List"), {}};
    if (answer.status == SavedGameStatus::Success) answer.games = Saved();
    return Answer<SavedGamesAnswer>::Given(answer);
}

Answer<SavedDataAnswer> SimulatedGameServices::Read(SavedGame game) {
    Note("Read", game.name);
    SavedDataAnswer answer{StatusOf("Read"), {}};
    // Missing or undecodable data reads as empty bytes, still with the status Success.
    if (answer.status == SavedGameStatus::Success)
        answer.data = FromBase64(Stored(game.name)["data"].Text()).value_or(Bytes());
    return Answer<SavedDataAnswer>::Given(answer);
}

Answer<SavedGameAnswer> SimulatedGameServices::Commit(SavedGame game, SavedGameUpdate update, Bytes data) {
    Note("Commit", game.name, update.description);
    SavedGameStatus status = StatusOf("Commit");
    if (status != SavedGameStatus::Success) return Answer<SavedGameAnswer>::Given({status, {}});
    // The former version supplies the lower bound for the time: with 500 stored and the clock at
    // 480 ticks the new time is 501, at 900 it is 900. It also supplies the cover when the update
    // has none.
    JsonValue before = Stored(game.name);
    // Another version has another time, whatever the clock does.
    std::int64_t time = std::max(Clock::UtcNow().Ticks(), before["lastModified"].Integer() + 1);
    JsonValue stored =
        JsonValue::Object({{"description", update.description},
                           {"lastModified", time},
                           {"data", ToBase64(data)},
                           {"cover", update.cover ? ToBase64(*update.cover) : before["cover"]}});
    if (!WriteText(FileOf(game.name), stored.Write()))
        return Answer<SavedGameAnswer>::Given({SavedGameStatus::InternalError, {}});
    return Answer<SavedGameAnswer>::Given({status, ReadSavedGame(game.name, stored)});
}

void SimulatedGameServices::Delete(SavedGame game) {
    Note("Delete", game.name);
    if (StatusOf("Delete") == SavedGameStatus::Success) engine::Delete(FileOf(game.name));
}

Answer<SavedGameAnswer> SimulatedGameServices::Select(std::string title, int mostShown, bool canCreate,
                                                      bool canDelete) {
    Note("Select", title, mostShown, canCreate, canDelete);
    SavedGameStatus status = StatusOf("Select");
    if (status != SavedGameStatus::Success) return Answer<SavedGameAnswer>::Given({status, {}});
    std::vector<SavedGamesScreen::Offer> offers;
    // Saved puts the latest first, so those are kept. A negative mostShown turns into a huge
    // unsigned number and limits nothing; 0 leaves the list empty.
    for (const SavedGame& game : Saved())
        if (offers.size() < static_cast<std::size_t>(mostShown)) offers.push_back({game, Cover(game)});
    Answer<SavedGameAnswer> selected;
    OutsideScreen::Show(std::make_shared<SavedGamesScreen>(std::move(title), std::move(offers), selected));
    return selected;
}

std::optional<Bytes> SimulatedGameServices::Cover(const SavedGame& game) {
    std::string cover = Stored(game.name)["cover"].Text();
    return cover.empty() ? std::nullopt : FromBase64(cover);
}

} // namespace partners
