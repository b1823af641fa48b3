/*
 * Finds out whether a window that is open when a patch arrives ends up with the same texts as one
 * that is opened after it. PatchOfAmounts walks the delivered settings and builds one patch out of
 * changed amounts. For each window the test then shows it, reads it, applies the patch, reads it
 * again, and compares that with what it says once closed and reopened. The empty patch at the end
 * of each round puts the amounts back, so that the next window starts from the delivered settings.
 */
#include "framework/core/config/ConfigTools.h"
#include "framework/core/serialization/Json.h"
#include "framework/ui/windows/FocusableWindow.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/ui/UIMissionReqNotMetPanel.h"
#include "tests/app/garage/GarageTest.h"
#include "tests/app/services/Patch.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {
namespace {

using namespace engine;
using Nembrio::PropertyTree;
using Nembrio::Config::ConfigTools;
using Nembrio::Serialization::Json;

// Changes all that is paid, by him or to him.
std::string PatchOfAmounts(PropertyTree& tree) {
    std::string members;
    auto add = [&](const std::string& key, const std::string& value) {
        members += (members.empty() ? "" : ",") + Json::Enquote(key) + ":" + value;
    };
    for (auto& [key, property] : tree.Properties()) {
        // The missing first letter lets both "amount" and "rewardAmount" match.
        const bool isAmount = key.ends_with("mount") || key == "cost" || key == "currencyValue";
        // The 7 goes before the digits as text, so 50 becomes 750 and the value surely differs. A
        // zero stays zero.
        if (isAmount && property->Value() != "0") add(key, "7" + property->Value());
    }
    for (auto& [key, inner] : tree.PropertyTrees()) {
        // A branch without amounts comes back as "{}" and is dropped, so the patch names just the
        // paths that lead to an amount.
        if (std::string change = PatchOfAmounts(*inner); change != "{}") add(key, change);
    }
    return "{" + members + "}";
}

// What a window says, but for its clocks.
std::string TextsBelow(const SceneObject& object) {
    // A hidden object ends the walk here, and its children are not read either.
    if (!Sight::IsShown(object)) return "";
    std::string text = Sight::TextOf(object);
    // A text with a colon is passed over, but the children below it are still read. The name goes
    // along, so the same words in another object count as a difference.
    std::string all = text.empty() || Contains(text, ":") ? "" : object.Name() + " " + text + "\n";
    for (const Ref<SceneObject>& child : object.Children()) all += TextsBelow(*child);
    return all;
}

class PatchedWindowsTest : public Garage::GarageTest {
protected:
    // The mission panel needs its mission chosen before it is shown, while the offer is filled
    // after it has been shown.
    static void Show(const std::string& window) {
        if (window == "UIMissionPanel")
            SelectedMissionController::SetMission(LevelsConfigHelper::GetMission("cones"));
        Core::UI()->ShowWindow(window);
        if (auto offer = Core::UI()->GetWindow<UIMissionReqNotMetPanel>(window))
            offer->Populate("saloon", nullptr);
    }
    std::string Read(const std::string& window) {
        player.WaitFor(window);
        player.Wait(1);
        return TextsBelow(Core::UI()->GetWindow<Nembrio::UI::Window>(window)->Object());
    }
    void Hide(const std::string& window) {
        Core::UI()->HideWindow(window);
        // Without this wait the next Show could meet a window that is still closing.
        player.WaitUntil("the window to close", [&] { return Core::UI()->GetWindow(window)->IsHidden(); });
    }
};

TEST_F(PatchedWindowsTest, AnOpenOneSaysWhatItWouldSayWhenItOpens) {
    DriveOffOwning({"hatch"});
    const std::string patch = PatchOfAmounts(*Json::GetPropertyTreeFromJson(*ConfigTools::LoadConfigText()));
    int changed = 0;
    for (const char* window :
         {"UIMissionPanel", "UIMissionReqNotMetPanel", "UITicketWindow", "UISpawnCratesWindow",
          "UIStoreWindow", "UIMilestonesWindow", "UIPlayerProfileWindow", "DailyRewardsWindow"}) {
        SCOPED_TRACE(window);
        Show(window);
        const std::string before = Read(window);
        ConfigTools::ApplyPatch(patch, true);
        const std::string patched = Read(window);
        Hide(window);
        Show(window);
        EXPECT_EQ(patched, Read(window));
        Hide(window);
        // Counts the windows whose texts the patch altered.
        changed += patched != before;
        ConfigTools::ApplyPatch("{}", true);
    }
    // Equal texts prove nothing if the patch reaches nothing that can be seen, so at least six of
    // the eight windows must have changed.
    EXPECT_GE(changed, 6);
}

} // namespace
} // namespace Lotmark
