/*
 * Gathers the nearest windows below a group, depth first, and makes their objects inactive as soon
 * as the group is created.
 */
#include "framework/ui/windows/WindowGroup.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(WindowGroup) {
    c.Base<Component>();
}

DESCRIBE(PurgeableUIHierarchy) {
    c.Base<Component>();
}

namespace {

void Collect(const engine::SceneObject& object, std::vector<Handle<Window>>& found) {
    for (const Ref<engine::SceneObject>& child : object.Children()) {
        if (Handle<Window> window = child->Get<Window>()) {
            // The search ends at a window. In Group > Panel > Shop > Popup, where the last two are
            // windows, Shop is found and Popup is not.
            found.push_back(window);
        } else {
            Collect(*child, found);
        }
    }
}

} // namespace

std::vector<Handle<Window>> WindowGroup::Windows() const {
    std::vector<Handle<Window>> found;
    Collect(Object(), found);
    return found;
}

void WindowGroup::OnCreated() {
    for (const Handle<Window>& window : Windows()) window->Object().SetActive(false);
}

} // namespace Nembrio::UI
