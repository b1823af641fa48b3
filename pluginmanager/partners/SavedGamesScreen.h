/*
 * Holds the offered games and the answer that the caller waits for, and gives that answer on
 * closing, with whatever the rows have selected by then.
 */
#pragma once

#include "engine/device/DialogScreen.h"
#include "pluginmanager/partners/GameServices.h"

namespace partners {

// Lets the player choose one of his saved games.
class SavedGamesScreen : public engine::DialogScreen {
public:
    struct Offer {
        SavedGame game;
        std::optional<engine::Bytes> cover; // PNG
    };
    SavedGamesScreen(std::string title, std::vector<Offer> offers, engine::Answer<SavedGameAnswer> answer)
        : DialogScreen("Partners/Screens/SavedGames"), title(std::move(title)), offers(std::move(offers)),
          answer(std::move(answer)) {}

private:
    void OnOpened() override;
    void OnFrame() override;
    // Leaving without a choice is a success too, only with an empty selection, so callers must
    // check the game as well.
    void OnClosed() override { answer.Give({SavedGameStatus::Success, selected}); }
    engine::Handle<engine::OutsideButton> AddRow(const Offer& offer);

    std::string title;
    std::vector<Offer> offers;
    engine::Answer<SavedGameAnswer> answer;
    std::optional<SavedGame> selected;
    engine::Handle<engine::OutsideButton> first;
};

} // namespace partners
