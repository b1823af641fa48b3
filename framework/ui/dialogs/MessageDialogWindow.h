#pragma once

#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/windows/ModalWindow.h"

namespace engine {
class Selectable;
}

namespace Nembrio::UI {

class Label;

// A title, a message and buttons. As the origin of a pool it hands each question to an instance.
class MessageDialogWindow : public ModalWindow, public IMessageDialogWindow, public IMessageDialog {
    DESCRIBED(MessageDialogWindow)

public:
    struct WindowButton {
        engine::Handle<engine::Selectable> button; // its click calls ButtonPressed with its index
        engine::Handle<Label> label;
    };

    engine::Handle<Label> title;
    engine::Handle<Label> message;
    std::vector<WindowButton> buttons;

    using ModalWindow::Hide;
    using ModalWindow::Show;
    std::string Show(const MessageDialogContent& content, PressCallback callback = nullptr) override;
    std::string Show(const std::string& titleText, const std::string& messageText,
                     const std::vector<std::string>& buttonsText,
                     PressCallback dialogPressCallback = nullptr) override;
    void Hide(const engine::Ref<HideCallArgs>& args) override;

    void ButtonPressed(int buttonIndex); // answers and hides; an origin means its latest instance

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    // A button as the template has it.
    struct DesignedButton {
        bool isActive = false;
        MessageDialogContent::Text text;
    };

    void Ask(const MessageDialogContent& content, PressCallback callback);
    void FillButtons(const MessageDialogContent& content);
    void ProcessButtonAction(PressCallback callback, int buttonIndex);
    void Close(int askedQuestion);

    std::vector<DesignedButton> designedButtons;
    PressCallback showCallback; // of the question that waits for its answer
    int backButtonIndex = 0;
    int question = 0; // changes with each show and hide; a callback may put the next one on this window
};

} // namespace Nembrio::UI
