/*
 * Shows its button only while there are other games to list, and opens the list on request. Show()
 * listens to the events of the interstitials first; a failure or the closing of the list then
 * leads to End(), which stops listening and, after a failure, brings up a message.
 */
#include "game/screens/menus/MoreGamesButton.h"

#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/IUIService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "framework/plugins/adverts/IMoreGames.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MoreGamesButton) {
    c.Base<Component>().FIELD(button).METHOD(Show);
}

// The plug-ins get ready while the screen is seen, and each profile brings new ones.
void MoreGamesButton::OnFrame() {
    bool isReady = Core::Plugins() && Core::Plugins()->IsInitialized() && Core::Adverts();
    // The order matters: the adverts are asked for their list only once they are known to exist.
    button->Object().SetActive(isReady && Core::Adverts()->MoreGames().IsAvailable());
}

// The list ends as an advert does.
void MoreGamesButton::Show() {
    Nembrio::Advertisements::IInterstitials& adverts = Core::Adverts()->Interstitials();
    // Both have to be in place before the list is opened, or a failure that comes at once would be
    // missed.
    failing = adverts.ShowFailed.Add([this](const std::string&) { End(false); });
    hiding = adverts.Hidden.Add([this](const std::string&) { End(true); });
    Core::Adverts()->MoreGames().Show();
}

void MoreGamesButton::End(bool wasShown) {
    // Other adverts raise the same events, and would lead to End() too if it kept listening.
    failing.End();
    hiding.End();
    if (wasShown) return;
    Core::UI()->PredefinedWindows().MessageDialogWindow()->Show("partners.moreGames", "partners.noMoreGames",
                                                                {"ok"});
}

} // namespace Lotmark
