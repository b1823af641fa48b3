#pragma once

#include "game/ui/visibility/ShowElementWithConditionFullfiled.h"

namespace Nembrio::UI {
class Window;
}

namespace Lotmark {

// Asks its condition anew each time its window is about to show. Outside a window it does nothing.
class UIShowElementWithConditionFullfiled : public ShowElementWithConditionFullfiled {
    DESCRIBED(UIShowElementWithConditionFullfiled)

public:
    using ShowElementWithConditionFullfiled::SetState;
    void SetState() override;

    void OnCreated() override;

protected:
    virtual void Core_UI_WindowWillShow() { SetState(); }
    virtual void MyWindow_WillHide() {}

    engine::Handle<Nembrio::UI::Window> myWindow;
};

} // namespace Lotmark
