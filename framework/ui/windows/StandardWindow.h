#pragma once

#include "framework/ui/windows/FocusableWindow.h"

namespace Nembrio::UI {

// A screen: it hides when the next standard window shows, and comes back when that one hides.
class StandardWindow : public FocusableWindow, public IHistoryTrigger {
    DESCRIBED(StandardWindow)

public:
    bool supportsSimultaneousTransition = false; // two that do fade into each other

    bool SupportsSimultaneousTransition() const override { return supportsSimultaneousTransition; }
    bool HidesWhenNextWindowShows() const override { return true; }
    void ReactOnShowCall(engine::Handle<IHistoryTrigger> newTopWindow, Callback continueTransitionCallback,
                         Callback failAction) override;
    void ReactOnHideCall(engine::Handle<IHistoryTrigger> prevTopWindow) override;

protected:
    void RunExecuteShow(const engine::Ref<ShowCallArgs>& args) override;
    void ShowSuccessful(const engine::Ref<ShowCallArgs>& args) override;
    void ExecuteHide(const engine::Ref<HideCallArgs>& args) override;
    void HideSuccessful(const engine::Ref<HideCallArgs>& args) override;

private:
    void ContinueShow(const engine::Ref<ShowCallArgs>& args);
    void GiveUpShow(const engine::Ref<ShowCallArgs>& args); // the window before it did not make way
    void LeaveHistory(const engine::Ref<HideCallArgs>& args);
    bool IsInHistory();
    void EnableIfVisible();

    engine::Subscription coveringWindowHidden;
    bool wasStray = false; // was up without a place in the history when its last hide began: an error
};

} // namespace Nembrio::UI
