/*
 * On start, fits the list's window to the screen if wanted, then hands over the elements one by
 * one. Derived classes change what the elements are by overriding CreateListElements.
 */
#include "pluginmanager/toolkit/ListManagerPMGUI.h"

#include "pluginmanager/toolkit/OlvexCameraScript.h"
#include "pluginmanager/toolkit/PlacementManagerPMGUI.h"
#include "pluginmanager/toolkit/UtilPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(ListManagerPMGUI) {
    c.Base<Component>().FIELD(list).FIELD(matchListWidthToScreen).FIELD(widthMargin);
}

void ListManagerPMGUI::OnStarted() {
    if (!list) return;
    if (matchListWidthToScreen) {
        // Comes before the elements are created, because pages may take their size from the
        // visible area. Later changes of the screen size run only this step.
        MatchListSizeToScreen();
        OlvexCameraScript::SizeChanged.Add(this, &ListManagerPMGUI::MatchListSizeToScreen);
    }
    for (const Handle<ListElementPMGUI>& element : CreateListElements()) list->AddElement(element);
}

void ListManagerPMGUI::MatchListSizeToScreen() {
    if (!list) return;
    // A screen 1000 wide with a margin of 20 leaves 960. The height stays as it is.
    float width = PlacementManagerPMGUI::ScreenWorldSize().x - 2 * widthMargin;
    list->SetVisibleArea({UtilPMGUI::InUnitsOf(list->Transform(), {width, 0}).x, list->VisibleArea().y});
}

std::vector<Handle<SceneObject>> ListManagerPMGUI::Children() const {
    // A copy, so callers may add or reparent children while they go through it.
    return {Object().Children().begin(), Object().Children().end()};
}

std::vector<Handle<ListElementPMGUI>> ListManagerPMGUI::CreateListElements() {
    std::vector<Handle<ListElementPMGUI>> elements;
    for (const Handle<SceneObject>& child : Children()) elements.push_back(child->Add<ListElementPMGUI>());
    return elements;
}

void ListManagerPMGUI::ClearList() {
    if (list) list->ClearList();
}

} // namespace PM
