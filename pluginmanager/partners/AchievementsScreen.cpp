/*
 * Adds a row for each achievement to the list, in the order of Achievement::All(), and marks those
 * that the player has completed according to own.
 */
#include "pluginmanager/partners/AchievementsScreen.h"

#include "engine/scene/NamedValues.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "framework/ui/kit/ScrollList.h"
#include "framework/ui/localization/Label.h"
#include "pluginmanager/partners/Achievement.h"

namespace partners {

using namespace engine;
using Nembrio::UI::Label;

void AchievementsScreen::OnOpened() {
    ResultsScreen::OnOpened();
    auto list = Root().GetBelow<Nembrio::UI::ScrollList>();
    Ref<Template> pattern = resources.Load<Template>("Partners/Screens/AchievementRow");
    for (const Achievement& achievement : Achievement::All()) {
        Handle<SceneObject> row = list->Add(*pattern);
        // Text() is translated already, so it is set directly, whereas "partners.done" below is a
        // key.
        row->Child("Goal")->Get<Label>()->SetTextDirectly(achievement.Text());
        // At 99 percent the row stays as the template made it; from 100 on it gets the coloured
        // star and the state.
        if (own[achievement.id]["percent"].Number() < 100) continue;
        row->Child("Star")->Get<Image>()->SetColor(NamedValues::Get<Color>("yellow"));
        Handle<Label> state = row->Child("State")->Get<Label>();
        state->SetText("partners.done");
        state->SetColor(NamedValues::Get<Color>("green"));
    }
}

} // namespace partners
