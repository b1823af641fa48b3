/*
 * Shows a question and hands its answer to a callback. Show picks a window instance, and Ask
 * stores the callback, fills the labels and buttons and shows the window. A press, a hide, a
 * removal or the next Ask then takes the callback out of `showCallback` before running it, so
 * whichever comes first answers and the rest find nothing. `question` tells a late Close whether
 * the window still shows the question it was meant for.
 */
#include "framework/ui/dialogs/MessageDialogWindow.h"

#include "engine/base/Guarded.h"
#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Label.h"

namespace Nembrio::UI {

using namespace engine;
using Localization::LocalizedEntry;
using Localization::LocalizedText;

namespace {

constexpr const char* NoInstances =
    "Methods of a window that uses pooling cannot be used when there are no active instances.";

void Feed(const Handle<Label>& label, const Ref<LocalizedText>& text) {
    if (!label) return;
    LocalizedEntry entry = text ? text->Entry() : LocalizedEntry();
    const std::string& value = entry.isValueLocalizedStringKey ? entry.localizedStringKey : entry.rawString;
    label->Object().SetActive(!value.empty());
    // Besides leaving the hidden label as it is, this keeps a text that is none from being read
    // below.
    if (value.empty()) return;
    std::vector<std::string> parameters = text->Parameters();
    if (entry.isValueLocalizedStringKey)
        label->SetText(value, parameters);
    else
        label->SetTextDirectly(value, parameters);
}

// Also of a label that has never been shown.
Ref<LocalizedText> TextOf(const Handle<Label>& label) {
    if (!label) return nullptr;
    LocalizedText::Entries parameters;
    for (const std::string& parameter : label->Parameters()) parameters.emplace_back(parameter, false);
    if (label->UseNonLocalizedTextInput())
        return Make<LocalizedText>(label->NonLocalizedText(), false, parameters);
    // A label with neither direct input nor a key keeps the words of its text element as raw text.
    if (label->LocalizedStringKey().empty())
        return Make<LocalizedText>(label->TextElement::Text(), false, parameters);
    return Make<LocalizedText>(label->LocalizedStringKey(), true, parameters);
}

} // namespace

DESCRIBE(MessageDialogContent) {
    c.Name("Nembrio.UI.PredefinedWindows.MessageDialogContent");
    c.Formerly("Nembrio.UI.DefinedWindows.MessageDialogContent");
    c.FIELD(titleContent).FIELD(textContent).FIELD(buttonsContent).FIELD(buttonToPressWhenHiding);
}
DESCRIBE(MessageDialogWindow::WindowButton) {
    c.FIELD(button).FIELD(label);
}
DESCRIBE(MessageDialogWindow) {
    c.Name("Nembrio.UI.PredefinedWindows.MessageDialogWindow");
    c.Base<ModalWindow, IMessageDialogWindow, IMessageDialog>();
    c.FIELD(title).FIELD(message).FIELD(buttons);
    c.METHOD(ButtonPressed);
}

void MessageDialogWindow::Initialize() {
    if (!designedButtons.empty()) return; // an instance is initialised each time it leaves its pool
    // Records the template's look before a question changes it. FillButtons relies on both lists
    // having the same indices.
    for (const auto& [button, label] : buttons)
        designedButtons.push_back({button && button->Object().IsActiveSelf(), TextOf(label)});
}

// Taken away without a hide. When the whole game ends, nobody wants the answer any more.
void MessageDialogWindow::Deinitialize() {
    // Taken out before it is called, so a hide from within the callback cannot answer a second
    // time.
    PressCallback callback = std::exchange(showCallback, nullptr);
    ++question;
    if (!Core::IsShuttingDown() && !Core::IsDeinitializing()) ProcessButtonAction(callback, backButtonIndex);
}

std::string MessageDialogWindow::Show(const MessageDialogContent& content, PressCallback callback) {
    Handle<MessageDialogWindow> dialog = GetNewWindowInstance<MessageDialogWindow>();
    // Read before Ask, which may run the callback of a displaced question, and that may do
    // anything to this window.
    std::string shownKey = dialog->Key();
    dialog->Ask(content, std::move(callback));
    return shownKey;
}

std::string MessageDialogWindow::Show(const std::string& titleText, const std::string& messageText,
                                      const std::vector<std::string>& buttonsText,
                                      PressCallback dialogPressCallback) {
    MessageDialogContent content{Make<LocalizedText>(titleText), Make<LocalizedText>(messageText), {}};
    // An empty list is not the same as none: it hides the designed buttons instead of keeping them
    // as the template has them.
    content.buttonsContent.emplace();
    for (const std::string& text : buttonsText) content.buttonsContent->push_back(Make<LocalizedText>(text));
    Handle<MessageDialogWindow> dialog = GetNewWindowInstance<MessageDialogWindow>();
    // Ask adds one to `question`, so this is the number the new question will get. If it is 4 now,
    // the callback closes the window only while the number is 5, and leaves a later question
    // alone.
    int asked = dialog->question + 1;
    return dialog->Show(content, [=](int buttonIndex) {
        if (dialogPressCallback) dialogPressCallback(buttonIndex);
        if (dialog) dialog->Close(asked);
    });
}

void MessageDialogWindow::Ask(const MessageDialogContent& content, PressCallback callback) {
    // A question still waiting here is displaced. Its callback and its own default answer are
    // saved together before the new ones replace them.
    PressCallback displaced = std::exchange(showCallback, std::move(callback));
    int displacedAnswer = std::exchange(backButtonIndex, content.buttonToPressWhenHiding);
    ++question;
    Feed(title, content.titleContent);
    Feed(message, content.textContent);
    FillButtons(content);
    Show();
    // Comes last, so the displaced callback finds the new question fully set up and may itself
    // hide or replace it.
    ProcessButtonAction(displaced, displacedAnswer);
}

void MessageDialogWindow::FillButtons(const MessageDialogContent& content) {
    for (std::size_t i = 0; i < designedButtons.size(); ++i) {
        DesignedButton shown = designedButtons[i];
        if (content.buttonsContent) {
            // With three designed buttons and two texts, buttons 0 and 1 are shown and 2 is
            // hidden. Texts beyond the designed buttons are not used.
            shown.isActive = i < content.buttonsContent->size();
            if (shown.isActive) shown.text = (*content.buttonsContent)[i];
        }
        if (buttons[i].button) buttons[i].button->Object().SetActive(shown.isActive);
        if (shown.isActive) Feed(buttons[i].label, shown.text);
    }
}

void MessageDialogWindow::ButtonPressed(int buttonIndex) {
    if (IsPoolOrigin()) {
        Handle<MessageDialogWindow> instance = GetLastWindowInstance<MessageDialogWindow>();
        if (instance) return instance->ButtonPressed(buttonIndex);
        throw std::invalid_argument(NoInstances);
    }
    // Remembered because the callback may put another question on this window; Close then sees a
    // different number and does not hide it.
    int asked = question;
    ProcessButtonAction(std::exchange(showCallback, nullptr), buttonIndex);
    Close(asked);
}

void MessageDialogWindow::Close(int askedQuestion) {
    if (!IsDestroyed() && question == askedQuestion) Hide();
}

// A hide may end at once and the next question take this window, so the callback is taken out first.
void MessageDialogWindow::Hide(const Ref<HideCallArgs>& args) {
    if (IsPoolOrigin() && !GetLastWindowInstance()) throw std::invalid_argument(NoInstances);
    PressCallback callback = std::exchange(showCallback, nullptr);
    // Copied before the base call, since an Ask during the hide overwrites backButtonIndex.
    int answer = backButtonIndex;
    // From here on a Close with the old number does nothing, so a callback that closes its own
    // dialog does not start a second hide.
    ++question;
    ModalWindow::Hide(args);
    ProcessButtonAction(callback, answer);
}

// Without a callback there is no question to answer, so the event stays silent as well. For an
// index outside the buttons, such as 5 of 2, the callback gets -1.
void MessageDialogWindow::ProcessButtonAction(PressCallback callback, int buttonIndex) {
    if (!callback) return;
    bool exists = buttonIndex >= 0 && buttonIndex < std::ssize(buttons);
    if (!exists) Log::ErrorFormat("Button index '{0}' is out of bounds.", buttonIndex);
    Guarded("the callback of a dialog", [&] { callback(exists ? buttonIndex : -1); });
    // The callback may have destroyed the window.
    if (!IsDestroyed()) ButtonWasPressed.Raise(buttonIndex);
}

} // namespace Nembrio::UI
