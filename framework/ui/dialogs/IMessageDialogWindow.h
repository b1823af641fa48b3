#pragma once

#include "framework/core/services/IWindow.h"
#include "framework/ui/dialogs/MessageDialogContent.h"

namespace Nembrio::UI {

// Marks a window as a message dialog.
class IMessageDialog : public virtual IWindow {};

// Asks the player a question. Its callback gets exactly one answer: the index of a button.
//
//     Core::UI()->PredefinedWindows().MessageDialogWindow()->Show("quit.title", "quit.text", {"no", "yes"},
//                                                                 {this, &Menu::QuitAnswered});
class IMessageDialogWindow : public virtual IWindow {
public:
    using PressCallback = engine::Delegate<void(int)>;

    engine::Event<int> ButtonWasPressed; // after the callback of this very window, if it had one

    using IWindow::Show;
    // Each answers the key of the window that shows the question.
    virtual std::string Show(const MessageDialogContent& content, PressCallback callback = nullptr) = 0;
    // All texts are keys; the back key presses the first button.
    virtual std::string Show(const std::string& titleText, const std::string& messageText,
                             const std::vector<std::string>& buttonsText,
                             PressCallback dialogPressCallback = nullptr) = 0;
};

} // namespace Nembrio::UI
