/*
 * Puts a yes or no question in the message dialog and turns the pressed button into new consent
 * states. Show looks up whether Analytics is granted now, RecordsQuestion words the dialog to
 * match, and AfterPress works out the states for the answer. Without an initialized UI or a
 * dialog, the answer is given at once with an error text.
 */
#include "framework/plugins/consent/LocalRecordsConsentView.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"

namespace Nembrio::Privacy {

using namespace engine;
using Localization::LocalizedEntry;
using Localization::LocalizedText;

DESCRIBE(LocalRecordsConsentView) {
    c.Base<Described, IConsentView>();
}

namespace {

// The back key presses a third button, which is not shown.
enum RecordsButton { RecordsNo, RecordsYes, RecordsBack };

UI::MessageDialogContent RecordsQuestion(bool areKept) {
    UI::MessageDialogContent content;
    content.titleContent = Make<LocalizedText>("consent.title");
    LocalizedText::Entries lines = {LocalizedEntry("consent.question"),
                                    LocalizedEntry(areKept ? "consent.kept" : "consent.notKept")};
    content.textContent = Make<LocalizedText>("{0}\n{1}", false, lines);
    // The order must match RecordsButton, since the callback gets an index: "no" is 0 and "yes" is
    // 1.
    content.buttonsContent = {Make<LocalizedText>("no"), Make<LocalizedText>("yes")};
    // This is index 2, past both buttons, so AfterPress takes it for neither yes nor no.
    content.buttonToPressWhenHiding = RecordsBack;
    return content;
}

// Works on its own copy. With Analytics at Unknown, button 1 makes it Granted, 0 makes it Denied
// and 2 leaves it Unknown. If Analytics is not among the states, it is not added.
ConsentStates AfterPress(ConsentStates states, int button) {
    for (auto& [type, status] : states) {
        if (type != ConsentType::Analytics) continue;
        if (button == RecordsYes) status = ConsentStatus::Granted;
        if (button == RecordsNo) status = ConsentStatus::Denied;
    }
    return states;
}

} // namespace

Answer<ConsentViewResult> LocalRecordsConsentView::Show(const ConsentStates& states) {
    Handle<UI::IMessageDialogWindow> dialog;
    if (Core::UI() && Core::UI()->IsInitialized())
        dialog = Core::UI()->PredefinedWindows().MessageDialogWindow();
    if (!dialog) return Answer<ConsentViewResult>::Given(ConsentViewResult("There is no message dialog."));

    // Only an exact Granted counts, so Unknown and Denied both show the "not kept" line.
    bool areKept =
        std::ranges::count(states, ConsentState{ConsentType::Analytics, ConsentStatus::Granted}) > 0;
    Answer<ConsentViewResult> answer;
    dialog->Show(RecordsQuestion(areKept), [answer, states](int button) {
        answer.Give(ConsentViewResult(AfterPress(states, button)));
    });
    return answer;
}

} // namespace Nembrio::Privacy
