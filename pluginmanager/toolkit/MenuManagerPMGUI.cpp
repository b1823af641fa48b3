/*
 * Keeps the registered windows by name, and a history whose last entry is normally the current
 * one. OpenMenu closes the current window and puts the new one at the end; GoBack takes that off
 * again and reopens the one before it.
 */
#include "pluginmanager/toolkit/MenuManagerPMGUI.h"

namespace PM {

using namespace engine;

MenuManagerPMGUI& MenuManagerPMGUI::Instance() {
    // Never destroyed, so windows that go late in the shutdown can still reach it.
    static MenuManagerPMGUI& instance = *new MenuManagerPMGUI;
    return instance;
}

void MenuManagerPMGUI::RegisterElement(Window menu) {
    // A second window of the same name takes the place of the first.
    menus[menu->Object().Name()] = menu;
    if (menu->isDefault) OpenMenu(menu, false);
}

void MenuManagerPMGUI::RemoveElement(const Window& menu) {
    // Compares the window, not the name, so a namesake that took its place stays registered.
    std::erase_if(menus, [&](const auto& entry) { return entry.second == menu; });
    std::erase(menuCycle, menu);
    if (current == menu) current = nullptr;
}

MenuManagerPMGUI::Window MenuManagerPMGUI::GetMenu(const std::string& name) const {
    auto found = menus.find(name);
    return found != menus.end() ? found->second : nullptr;
}

bool MenuManagerPMGUI::IsAnimating() const {
    return std::ranges::any_of(menus, [](const auto& entry) {
        return entry.second && entry.second->isLockingMenu && entry.second->IsAnimating();
    });
}

void MenuManagerPMGUI::OpenMenu(Window menu, bool animate, bool overrideCurrent) {
    if (!menu || menu->CurrentMenuState() == MenuState::Open ||
        menu->CurrentMenuState() == MenuState::Opening)
        return;
    if (overrideCurrent) {
        if (current) {
            // Must come before Close, so that the window leaves by the other edge.
            ReverseAnimationEdge(current);
            Close(current, animate);
        }
        current = menu;
        // Each window is in the history once: opening A, B and A again leaves B, A.
        std::erase(menuCycle, menu);
        menuCycle.push_back(menu);
    }
    Open(menu, animate);
}

void MenuManagerPMGUI::CloseMenu(Window menu, bool animate) {
    // Only closing the current window brings back the one before; any other just closes.
    if (menu && menu == current)
        GoBack(animate);
    else if (menu)
        Close(menu, animate);
}

void MenuManagerPMGUI::GoBack(bool animate) {
    // `current` is empty while the window closes, and remains so when the history has run out.
    if (Window closing = std::exchange(current, nullptr)) {
        std::erase(menuCycle, closing);
        Close(closing, animate);
    }
    if (menuCycle.empty()) return;
    current = menuCycle.back();
    // Opens with the edge still reversed from when the window was replaced: one that comes from
    // the left left to the right, and returns from there. Only then is the edge turned back for
    // next time.
    Open(current, animate);
    ReverseAnimationEdge(current); // as it was before it left
}

void MenuManagerPMGUI::Open(const Window& menu, bool animate) {
    if (animate)
        menu->Open();
    else
        menu->OpenImmediate();
}

void MenuManagerPMGUI::Close(const Window& menu, bool animate) {
    if (animate)
        menu->Close();
    else
        menu->CloseImmediate();
}

void MenuManagerPMGUI::ReverseAnimationEdge(const Window& menu) {
    AnimationDataPMGUI* move =
        menu->velkanAnimation ? menu->velkanAnimation->GetDataOfType(AnimationType::Move) : nullptr;
    // Other kinds of start have no edge to turn.
    if (move && move->positionFromType == PositionType::ScreenEdgeOutside)
        move->positionFromEdge = PlacementManagerPMGUI::GetOppositeEdge(move->positionFromEdge);
}

} // namespace PM
