/*
 * Tells the player about trouble with his save in a fixed order: first the preferences file, then
 * the data containers, and from then on a failure to store. Each step gets the next one as a
 * delegate, so an open dialog holds up the rest until it is answered. Failed saves are watched
 * only once that chain has reached its end.
 */
#include "game/flow/states/SaveNotices.h"

#include "engine/device/Preferences.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/data/DataService.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"
#include "game/flow/states/LoadingCover.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SaveNotices) {
    c.Base<Nembrio::CoreService>();
}

namespace {

Handle<Nembrio::UI::IMessageDialogWindow> NoticeDialog() {
    return Core::UI()->PredefinedWindows().MessageDialogWindow();
}

} // namespace

void SaveNotices::Tell(Done done) {
    // The flag is set before the first step, so a second call only runs its own `done`, even while
    // a dialog of the first still waits.
    if (std::exchange(hasAsked, true)) return done();
    TellOfFile(
        {this, [this, done] {
             AskAboutContainers(
                 {this, [this, done] {
                      watching = Core::TarselHost()->Update.Add({this, &SaveNotices::TellOfFailedSave});
                      if (done) done();
                  }});
         }});
}

void SaveNotices::TellOfFile(Done done) {
    using enum Preferences::Finding;
    Preferences::Finding found = preferences.Found();
    // The exchange stands last so that the flag is set only when there is something to tell.
    if ((found != Restored && found != Lost) || std::exchange(hasToldOfFile, true)) return done();
    Core::Data()->SaveAll(); // so that the next start finds a sound file
    NoticeDialog()->Show("save.damaged", found == Restored ? "save.restored" : "save.lost", {"ok"},
                         {this, [done](int) { done(); }});
}

void SaveNotices::AskAboutContainers(Done done) {
    auto data = Core::GetService<Nembrio::Data::DataService>();
    const std::string& progress = data->DefaultLocalContainerKey();
    std::vector<std::string> damaged = {progress, data->DefaultCloudContainerKey()};
    std::erase_if(damaged, [&](const std::string& key) { return data->IsDataFormatCorrect(key); });
    if (damaged.empty()) return done();

    // Starting anew is offered only if a copy of every damaged container is kept. With two damaged
    // and one copy, the player gets a single button.
    bool isKept =
        std::ranges::all_of(damaged, [&](const std::string& key) { return data->IsUnreadableDataKept(key); });
    const char* title = damaged.size() > 1       ? "save.unreadable.all"
                        : damaged[0] == progress ? "save.unreadable.progress"
                                                 : "save.unreadable.money";
    std::vector<std::string> buttons = {"save.playWithout"};
    if (isKept) buttons.push_back("save.startAnew");
    NoticeDialog()->Show(
        title, isKept ? "save.copyKept" : "save.noCopy", buttons,
        {this, [this, done, damaged](int button) { button == 1 ? StartAnew(damaged) : done(); }});
}

// Clears one container per call, from the back of the list, and goes on in the callback. The last
// key is left to ClearAndReinitialize, so the services start again only after the others were
// cleared: with both damaged, the cloud container goes first and the progress last. The list must
// not be empty.
void SaveNotices::StartAnew(std::vector<std::string> damaged) {
    std::string key = damaged.back();
    damaged.pop_back();
    LoadingCover::Raise();
    if (damaged.empty()) return Core::Data()->ClearAndReinitialize(key);
    Core::Data()->Clear(key, {this, [this, damaged](bool) { StartAnew(damaged); }});
}

void SaveNotices::TellOfFailedSave() {
    // The flag outlives the service, so after a restart the new one ends its watch at the first
    // update.
    if (hasToldOfFailure) return watching.End();
    if (!preferences.HasFailedToStore() && preferences.Found() != Preferences::Finding::Unreadable) return;
    // Returns without setting the flag, so the notice still comes at a later update, when no load
    // hides it.
    if (Core::States()->IsSwitchingState() || LoadingCover::IsUp()) return;
    hasToldOfFailure = true;
    NoticeDialog()->Show("save.failing", "save.failingText", {"ok"});
}

} // namespace Lotmark
