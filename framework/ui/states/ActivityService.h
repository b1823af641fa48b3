#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/CoreService.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/worker/Semaphore.h"
#include "framework/ui/states/SubState.h"

namespace Nembrio {

// Which sub-state of the node "states" stands for the activity.
class ActivityConfig : public Config::ConfigNode {
    DESCRIBED(ActivityConfig)

public:
    static constexpr const char* ConfigKey = "activityConfig";
    std::string Key() const override { return ConfigKey; }

    std::string activityStateKey = "activity";
};

// Keeps the activity window up and its sub-state on top while anybody is inside, across switches of state.
class ActivityService final : public AsyncCoreService, public IActivityService {
    DESCRIBED(ActivityService)

public:
    bool IsEntered() const override { return entered.IsLocked(); }
    void Enter(bool withTransition, Callback callback) override;
    void Exit(bool withTransition, Callback callback) override;

protected:
    void Initialize(std::function<void(bool)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;

private:
    // What must happen before the window can be shown.
    enum class Awaiting { Nothing, StartUp, Transition, Substate };

    void EnterActivityState();
    bool TryEnterSubstate();
    void OnStatesStarted();
    void OnActiveStateChanged(engine::Ref<States::State> previous, engine::Ref<States::State> current);
    void OnActivityStateBecameActive(const engine::Ref<States::State>& state);
    void OnActivityStateExited(engine::Ref<States::State> next);
    void LeaveActivityState();

    void ShowWindow();
    void OnShowFailed();
    void FinishEntering(bool succeeded);

    bool TryRelease();
    void HideWindow();
    void OnHideEnded(bool succeeded);
    void FinishExiting(bool succeeded);

    engine::Ref<ActivityConfig> config;
    engine::Ref<States::State> activityState; // while it is on the stack for this service
    std::vector<engine::Subscription> subscriptions;
    Semaphore entered;
    Callbacks<bool> enterCallbacks;
    Callbacks<bool> exitCallbacks;
    Awaiting awaiting = Awaiting::Nothing;
    bool enterWithTransition = true;
    bool exitWithTransition = true;
    bool isEntering = false; // the first caller has not heard back yet
    bool isHiding = false;
    bool wasActivityStateAborted = false;
};

} // namespace Nembrio
