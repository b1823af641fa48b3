#pragma once

#include "engine/scene/Component.h"

namespace PM {

// The window that lists all promoted games.
class OlvexMoreGamesWindowManager : public engine::Component {
    DESCRIBED(OlvexMoreGamesWindowManager)

public:
    static engine::Handle<OlvexMoreGamesWindowManager> Instance(); // none until the window can be made

    engine::Event<> MoreGamesOpened;
    engine::Event<> MoreGamesFailed;
    engine::Event<> MoreGamesClosed;

    void ShowMoreGames();
    void Exit();
    static int CountMoreGamesAppsToShow();
};

} // namespace PM
