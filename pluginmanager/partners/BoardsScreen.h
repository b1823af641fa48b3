#pragma once

#include "engine/base/JsonValue.h"
#include "pluginmanager/partners/People.h"
#include "pluginmanager/partners/ResultsScreen.h"

namespace partners {

// Shows how the player stands among his friends and rivals, with a tab for each board.
class BoardsScreen : public ResultsScreen {
public:
    // His own results by board; the first board that is seen, or an empty text.
    BoardsScreen(engine::JsonValue ownResults, std::string firstBoard)
        : ResultsScreen("Partners/Screens/Boards"), ownResults(std::move(ownResults)),
          firstBoard(std::move(firstBoard)) {}

private:
    void OnOpened() override;
    void AddTab(const Board& board);
    void Show(const Board& board);
    std::int64_t ResultOf(const Person& person, const Board& board) const;

    engine::JsonValue ownResults;
    std::string firstBoard;
};

} // namespace partners
