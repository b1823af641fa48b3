/*
 * Shows the player, the state of the storage and both copies of its values, with buttons to change
 * them, choose a saved game or redeem a code. Build makes the labels and then starts Refresh,
 * which rewrites them about four times a second, so the buttons for values needn't update
 * anything. Answers about saved games and codes arrive through events instead, and their
 * subscriptions last until the panel is disabled.
 */
#include "tools/debug/panels/CloudDebugPanel.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/services/NativeDataStorage.h"

namespace Lotmark::Performance {

using namespace engine;
using PM::NativeDataStorage;
using PM::PluginManager;

namespace {

std::string ListOf(const NativeDataStorage::Values& copy) {
    std::vector<std::string> lines;
    for (const auto& [key, value] : copy.Members()) lines.push_back(Format("{0}: {1}", key, value.Text()));
    // A copy without members reads "nothing", so that it can be told from a label not yet filled.
    return lines.empty() ? "nothing" : Join(lines, "\n");
}

} // namespace

DESCRIBE(CloudDebugPanel) {
    c.Base<DebugPanel>();
}

bool CloudDebugPanel::IsOffered() const {
    return PM::Surroundings::IsPermitted();
}

void CloudDebugPanel::Build(const Form& form) {
    NativeDataStorage::GetString(""); // any use starts it
    player = form.Pair("Player", "");
    state = form.Pair("State", "");
    user = form.Pair("Kind of user", "");
    AddValues(form);
    AddOthers(form);
    // Refresh writes to labels made in the steps above, so it has to start after them.
    Start(Refresh());
}

void CloudDebugPanel::AddValues(const Form& form) {
    Form copies = form.Columns();
    Form cloud = copies.Share("Cloud"), device = copies.Share("Device");
    cloud.Heading("In the cloud");
    cloudCopy = cloud.Label("");
    device.Heading("On this machine");
    deviceCopy = device.Label("");

    Form setting = form.Row(), whole = form.Row();
    Handle<UI::InputField> key = setting.Field("Key"), value = setting.Field("Value");
    // Both fields are read at the press; the handler holds copies of their handles, as the local
    // ones end with this method.
    setting.Button("Set", [key, value] { NativeDataStorage::SetString(key->Text(), value->Text()); });
    whole.Button("Synchronise", &NativeDataStorage::Synchronize);
    whole.Button("Fetch anew", &NativeDataStorage::Reinitialize);
    whole.Button("Reset", &NativeDataStorage::ResetValues);
}

void CloudDebugPanel::AddOthers(const Form& form) {
    Form row = form.Row();
    row.Button("Choose a saved game", &PluginManager::ShowSelectUI);
    row.Button("Redeem a code", [] { PluginManager::GetRewardForCode(""); });
    Handle<KeyValueLabel> answer = form.Pair("Answer", "-");
    // Holds the label's handle by value, since the events call it long after this method has
    // returned. All four handlers write to the same line, so the latest answer replaces the one
    // before.
    auto tell = [answer](const std::string& text) { answer->SetLabels("Answer", text); };
    following.push_back(PluginManager::SelectCloudSuccessEvent.Add(tell));
    following.push_back(PluginManager::SelectCloudFailEvent.Add([tell] { tell("no saved game"); }));
    following.push_back(PluginManager::GetRewardSuccessEvent.Add(
        [tell](const std::string& what, int amount) { tell(Format("{0}: {1}", what, amount)); }));
    following.push_back(PluginManager::FailToGetRewardEvent.Add(tell));
}

Routine CloudDebugPanel::Refresh() {
    while (true) {
        bool isSignedIn = PluginManager::GameCenterIsSignedIn();
        // The name is asked for only while somebody is signed in.
        player->SetLabels("Player", isSignedIn ? PluginManager::GetGameCenterPlayerName() : "not signed in");
        state->SetLabels("State", Value::Of(NativeDataStorage::State()).ToText());
        user->SetLabels("Kind of user", Value::Of(NativeDataStorage::TypeOfUser()).ToText());
        cloudCopy->SetTextDirectly(ListOf(NativeDataStorage::CloudCopy()));
        deviceCopy->SetTextDirectly(ListOf(NativeDataStorage::DeviceCopy()));
        // The loop has no end of its own; this wait is where it hands control back between rounds.
        co_await RealSeconds(0.25);
    }
}

} // namespace Lotmark::Performance
