#pragma once

#include "pluginmanager/toolkit/MenuWindowPMGUI.h"

#include <map>

namespace PM {

// Opens and closes the overlay's windows by name, one at a time, and leads back to the one before. The one
// that is replaced leaves to the side from which it comes back.
class MenuManagerPMGUI {
public:
    using Window = engine::Handle<MenuWindowPMGUI>;

    static MenuManagerPMGUI& Instance();

    engine::Event<MenuWindowPMGUI&> MenuOpen; // begins to open
    engine::Event<MenuWindowPMGUI&> MenuOpened;
    engine::Event<MenuWindowPMGUI&> MenuClose; // begins to close
    engine::Event<MenuWindowPMGUI&> MenuClosed;

    // Nothing for one that is open already. Without `overrideCurrent` it lies over the others, outside of the
    // history.
    void OpenMenu(Window menu, bool animate = true, bool overrideCurrent = true);
    void OpenMenu(const std::string& name, bool animate = true, bool overrideCurrent = true) {
        OpenMenu(GetMenu(name), animate, overrideCurrent);
    }
    void CloseMenu(Window menu, bool animate = true);
    void CloseMenu(const std::string& name, bool animate = true) { CloseMenu(GetMenu(name), animate); }
    void GoBack(bool animate = true);

    Window GetMenu(const std::string& name) const; // none if there is none
    Window CurrentMenu() const { return current; }
    void SetCurrentMenu(Window menu) { current = std::move(menu); } // neither opens nor closes one
    int WindowsInCycle() const { return int(menuCycle.size()); }
    bool IsAnimating() const; // a window that locks the touches

    // Windows tell these themselves.
    void RegisterElement(Window menu);
    void RemoveElement(const Window& menu);

private:
    static void Open(const Window& menu, bool animate);
    static void Close(const Window& menu, bool animate);
    static void ReverseAnimationEdge(const Window& menu);

    std::map<std::string, Window, std::less<>> menus;
    std::vector<Window> menuCycle; // the current one is the last
    Window current;
};

} // namespace PM
