#pragma once

#include "framework/core/events/Event.h"
#include "framework/core/services/RunningService.h"

namespace Nembrio::UI {
class Button;
class UIConfigNode;
class Window;
} // namespace Nembrio::UI

namespace Lotmark {

// What the back key does while this lies on top of the stack.
struct BackRequestData {
    engine::Handle<Nembrio::UI::Button> buttonToExecute;       // none: the key does nothing
    bool simulate = false;                                     // a whole click, not only the button's events
    engine::Handle<Nembrio::UI::Window> buttonToExecuteWindow; // if there is one, it must be visible
    Nembrio::Events::Event<> customEvents;                     // run with every press, whatever becomes of it
};

// Lets the back key, Escape or the gamepad's, press the button of the newest request. While there is one, the
// framework does not hear the key. A window makes its request with a BlockRequestBack.
class UIBackManager final : public Nembrio::RunningService<UIBackManager> {
    DESCRIBED(UIBackManager)

public:
    // While the service does not run, these do nothing.
    static void AddRequest(const engine::Ref<BackRequestData>& requestData);
    static void RemoveRequest(const engine::Ref<BackRequestData>& requestData);
    static void ReplaceRequest(const engine::Ref<BackRequestData>& old,
                               const engine::Ref<BackRequestData>& requestData);
    static void EnableBack(bool state); // each false needs its true
    static void SetBlockers(int count);

    static int Blockers(); // how many keep the key from the framework
    static engine::Ref<BackRequestData> TopMostButtonToExecute();
    static engine::Ref<Nembrio::UI::UIConfigNode> Config();

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void AnswerBackKey();
    void UpdateFrameworkSwitches();

    std::vector<engine::Ref<BackRequestData>> buttonToExecuteQueue; // the top is last
    engine::Ref<Nembrio::UI::UIConfigNode> config;
    int blockers = 0;
    std::int64_t takenInFrame = -1; // when the key was last taken from the framework
    double blockedUntil = 0;        // real time
    bool switchesAreStale = false;
};

} // namespace Lotmark
