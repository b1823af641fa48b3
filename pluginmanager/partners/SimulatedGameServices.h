#pragma once

#include "engine/base/Files.h"
#include "pluginmanager/partners/GameServices.h"
#include "pluginmanager/partners/SimulatedPartner.h"

#include <map>

namespace partners {

// Keeps saved games in a folder, one below it for each player. A saved game is listed once something was
// committed to it.
class SimulatedGameServices : public GameServices, public SimulatedPartner {
public:
    static SimulatedGameServices& Get();

    void Activate(GameServicesSettings settings) override;
    void SetDebugLog(bool isOn) override { Note("SetDebugLog", isOn); }

    std::string ServerCode() override;
    engine::Answer<std::string> NewServerCode(bool signsInAgain) override;

    engine::Answer<SavedGameAnswer> Open(std::string game) override;
    engine::Answer<SavedGameAnswer> OpenWithoutSettling(std::string game,
                                                        std::function<void()> conflict) override;
    engine::Answer<SavedGamesAnswer> List() override;
    engine::Answer<SavedDataAnswer> Read(SavedGame game) override;
    engine::Answer<SavedGameAnswer> Commit(SavedGame game, SavedGameUpdate update,
                                           engine::Bytes data) override;
    void Delete(SavedGame game) override;
    engine::Answer<SavedGameAnswer> Select(std::string title, int mostShown, bool canCreate,
                                           bool canDelete) override;

    std::optional<engine::Bytes> Cover(const SavedGame& game); // PNG

    engine::Path cloud;                              // two installations may share it
    bool isOffline = false;                          // all answers are timeouts
    std::map<std::string, SavedGameStatus> failures; // of single operations, by their names

private:
    SimulatedGameServices();

    SavedGameStatus StatusOf(const std::string& operation) const;
    engine::Path Folder() const;
    engine::Path FileOf(const std::string& game) const;
    engine::JsonValue Stored(const std::string& game) const; // none before the first commit
    SavedGameAnswer Opened(const std::string& game) const;
    std::vector<SavedGame> Saved() const; // the latest first
};

} // namespace partners
