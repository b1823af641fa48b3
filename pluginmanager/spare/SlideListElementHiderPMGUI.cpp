#include "pluginmanager/spare/SlideListElementHiderPMGUI.h"

#include "engine/ui/CanvasGroup.h"

namespace PM {

using namespace engine;

DESCRIBE(SlideListElementHiderPMGUI) {
    c.Base<Component>().FIELD(list).FIELD(hideOutsideAreaOnly);
}

namespace {

// Keys still lead to it.
void ShowElement(const Handle<ListElementPMGUI>& element, bool isShown) {
    if (!element) return;
    Handle<CanvasGroup> group = element->Object().GetOrAdd<CanvasGroup>();
    group->SetOpacity(isShown ? 1 : 0);
    group->SetBlocksRaycasts(isShown);
}

} // namespace

void SlideListElementHiderPMGUI::OnCreated() {
    if (!list) list = Get<SlideListPMGUI>();
    if (!list) return;
    list->BeginMove.Add(this, &SlideListElementHiderPMGUI::ShowAll);
    list->FocusChange.Add(this, &SlideListElementHiderPMGUI::HideOthers);
}

void SlideListElementHiderPMGUI::ShowAll() {
    for (const Handle<ListElementPMGUI>& element : list->Elements()) ShowElement(element, true);
}

void SlideListElementHiderPMGUI::HideOthers(int focused) {
    for (std::size_t i = 0; i < list->Elements().size(); ++i) {
        const Handle<ListElementPMGUI>& element = list->Elements()[i];
        ShowElement(element, element && (hideOutsideAreaOnly ? IsInWindow(*element) : int(i) == focused));
    }
}

bool SlideListElementHiderPMGUI::IsInWindow(const ListElementPMGUI& element) const {
    int axis = int(list->alignment);
    float place = list->Transform().ToLocal(element.Transform().Position())[axis];
    return std::abs(place) <= (list->VisibleArea()[axis] + element.Size()[axis]) / 2;
}

} // namespace PM
