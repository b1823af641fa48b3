/*
 * Keeps the page of the chosen tab active and turns between tabs by button. A Tab without a group
 * joins the Tabs above it when enabled, and from then on a change of its value runs Follow, which
 * switches the page and, for the tab that is now on, reports the choice. Indices are counted among
 * the tabs found below the group at that moment, so they are not fixed numbers of tabs.
 */
#include "framework/ui/kit/Tabs.h"

#include "engine/input/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ReadingDirection.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(Tab) {
    c.Base<Toggle>().FIELD(page);
}
DESCRIBE(Tabs) {
    c.Base<ToggleGroup>().METHOD(Choose);
}

void Tab::OnEnabled() {
    Toggle::OnEnabled();
    if (Group()) return;
    SetGroup(Object().GetAbove<Tabs>());
    ValueChanged.Add(this, &Tab::Follow);
}

void Tab::OnStarted() {
    if (Group() && !Group()->AnyTogglesOn()) SetIsOn(true);
    // Follow hears only of changes, so a page whose tab starts off is hidden here.
    if (page) page->SetActive(IsOn());
    Toggle::OnStarted();
}

void Tab::Follow(bool isChosen) {
    if (page) page->SetActive(isChosen);
    Handle<Tabs> tabs = As<Tabs>(Group());
    if (isChosen && tabs) tabs->Changed.Raise(tabs->Chosen());
}

int Tabs::Chosen() const {
    std::vector<Handle<Tab>> tabs = Object().GetAllBelow<Tab>();
    auto found = std::ranges::find_if(tabs, [](const Handle<Tab>& tab) { return tab->IsOn(); });
    return found == tabs.end() ? -1 : int(found - tabs.begin());
}

void Tabs::Choose(int index) {
    std::vector<Handle<Tab>> tabs = Object().GetAllBelow<Tab>();
    if (index >= 0 && index < std::ssize(tabs)) tabs[std::size_t(index)]->SetIsOn(true);
}

void Tabs::OnFrame() {
    int by = int(input.ButtonWentDown("Next")) - int(input.ButtonWentDown("Previous"));
    if (ReadingDirection::IsFromRight()) by = -by;
    if (by != 0 && CanvasGroup::IsInteractableAbove(Object())) Turn(by);
}

// The selection comes along, because what it stood on may have gone with the old page.
void Tabs::Turn(int by) {
    std::vector<Handle<Tab>> tabs = Object().GetAllBelow<Tab>();
    const int count = int(tabs.size());
    const int chosen = std::max(Chosen(), 0);
    for (int steps = 1; steps < count; ++steps) {
        // Adding count keeps the index from going negative: from tab 0 of 4 one step back gives (0
        // - 1 + 4) % 4 = 3.
        Handle<Tab> next = tabs[std::size_t((chosen + by * steps + count) % count)];
        if (!next->IsUsable()) continue;
        if (next->CanBeSelected()) next->Select();
        return next->Flip();
    }
}

} // namespace Nembrio::UI
