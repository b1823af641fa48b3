/*
 * Ties the condition to the window above the object, which is looked up once on creation; its
 * WillShow event leads back to SetState.
 */
#include "game/ui/visibility/UIShowElementWithConditionFullfiled.h"

#include "framework/ui/windows/Window.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIShowElementWithConditionFullfiled) {
    c.Base<ShowElementWithConditionFullfiled>();
}

void UIShowElementWithConditionFullfiled::OnCreated() {
    myWindow = Object().GetAbove<Nembrio::UI::Window>(true);
    if (!myWindow) return;
    myWindow->WillShow.Add(this, &UIShowElementWithConditionFullfiled::Core_UI_WindowWillShow);
    myWindow->WillHide.Add(this, &UIShowElementWithConditionFullfiled::MyWindow_WillHide);
}

void UIShowElementWithConditionFullfiled::SetState() {
    // The base calls this from OnEnabled too, so without a window the object keeps the state it
    // has.
    if (myWindow) ShowElementWithConditionFullfiled::SetState();
}

} // namespace Lotmark
