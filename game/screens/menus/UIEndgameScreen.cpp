#include "game/screens/menus/UIEndgameScreen.h"

#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIEndgameScreen) {
    c.Base<Nembrio::UI::StandardWindow>();
}

void UIEndgameScreen::SetMissionData(Ref<LotmarkMission> ended) {
    mission = std::move(ended);
}

} // namespace Lotmark
