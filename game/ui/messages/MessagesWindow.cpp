/*
 * Takes messages by key, looks up their style and rect group in the config, and shows them on a
 * label from that style's pool or queues them. The DisplayMessage overloads store their extras in
 * the message and end in Display, which asks MakeRoom whether the place can be freed. When a label
 * finishes, OnAnimationFinished takes the message out of displayed and may start waiting ones.
 * Listeners can call back into the window at such moments, so lists are copied and conditions
 * checked again. The config must be set and the pools built before anything is displayed.
 */
#include "game/ui/messages/MessagesWindow.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/base/Text.h"
#include "engine/scene/Resources.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "game/ui/messages/MessageLabel.h"
#include "game/ui/windows/TemplateLoader.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MessagesWindow) {
    c.Base<Nembrio::UI::HudWindow>();
}

namespace {

constexpr float usualThrottleSeconds = 3;

template <class Condition>
Ref<MessageBase> FirstMessage(const std::vector<Ref<MessageBase>>& messages, Condition holds) {
    auto found =
        std::ranges::find_if(messages, [&](const Ref<MessageBase>& message) { return holds(*message); });
    return found == messages.end() ? nullptr : *found;
}

void TakeOut(std::vector<Ref<MessageBase>>& messages, const Ref<MessageBase>& message) {
    auto found = std::ranges::find(messages, message);
    if (found != messages.end()) messages.erase(found);
}

} // namespace

Handle<MessagesWindow> MessagesWindow::Init(const std::string& windowKey) {
    if (auto window = Core::UI()->GetWindow<MessagesWindow>(windowKey)) {
        if (!window->IsVisible()) window->ShowWithoutTransition();
        return window;
    }
    auto config = Core::Config()->GetDeserializedPropertyTree<UIMessagesConfig>(UIMessagesConfig::configKey);
    Handle<MessagesWindow> window;
    if (config)
        window =
            As<MessagesWindow>(Core::UI()->LoadAndRegisterWindow(config->messageWindowTemplate, windowKey));
    if (!window) {
        Nembrio::Log::Error("[MessagesWindow] Could not load config");
        return nullptr;
    }
    // Has to come before BuildPools, which reads the styles from the config.
    window->UpdateConfig(config);
    window->ShowWithoutTransition();
    window->BuildPools();
    return window;
}

void MessagesWindow::Deinit(const std::string& windowKey) {
    Handle<MessagesWindow> window = Core::UI()->GetWindow<MessagesWindow>(windowKey);
    if (!window) return;
    window->ClearMessagesQueue();
    window->HideDisplayed();
    // Hiding runs the finish callbacks, which may have removed the window already, so the handle
    // is tested again.
    if (window) Core::UI()->UnloadAndUnregisterWindow(window);
    (void)resources.FreeUnused();
}

void MessagesWindow::BuildPools() {
    for (const MessageStyle& style : config->styles) {
        // A pool size of 0 or less still gives one label.
        for (int i = 0; i < std::max(style.messageElementPool, 1); ++i) {
            auto label = TemplateLoader::LoadObject<MessageLabel>(style.styleTemplatePath, &Object());
            // The pool entry is made only along with its first label, so a pool is never empty and
            // the modulo in Display never divides by zero. A style whose template gives no label
            // has no pool at all.
            if (!label) break;
            label->Effect().Initialize();
            label->Object().SetActive(false);
            label->AnimationFinished.Add(this, &MessagesWindow::OnAnimationFinished);
            pools[style.key].labels.push_back(label);
        }
    }
}

bool MessagesWindow::DisplayMessage(std::string_view predefinedMessageKey, const Message& message) {
    return Display(predefinedMessageKey, message, Turn::Waits);
}

bool MessagesWindow::DisplayMessage(std::string_view predefinedMessageKey, const Message& message,
                                    Vector3 position) {
    // Kept in the message itself, so it still holds if the message has to wait and is displayed
    // later.
    message->position = position;
    return DisplayMessage(predefinedMessageKey, message);
}

bool MessagesWindow::DisplayMessage(std::string_view predefinedMessageKey, const Message& message,
                                    float duration, float textAnimationTime) {
    message->duration = duration;
    message->textAnimationTime = textAnimationTime;
    return DisplayMessage(predefinedMessageKey, message);
}

bool MessagesWindow::DisplayMessage(std::string_view predefinedMessageKey, const Message& message,
                                    Vector3 position, float duration, float textAnimationTime) {
    message->position = position;
    return DisplayMessage(predefinedMessageKey, message, duration, textAnimationTime);
}

bool MessagesWindow::DisplayMessage(std::string_view predefinedMessageKey, const Message& message,
                                    std::string rectGroupKey) {
    // Takes precedence over the rect group of the predefined message when Display looks the group
    // up.
    message->chosenRectGroup = std::move(rectGroupKey);
    return DisplayMessage(predefinedMessageKey, message);
}

bool MessagesWindow::DisplayMessageForced(std::string_view predefinedMessageKey, const Message& message) {
    return Display(predefinedMessageKey, message, Turn::Forced);
}

bool MessagesWindow::DisplayMessageInIntervals(std::string_view predefinedMessageKey, const Message& message,
                                               std::optional<float> interval) {
    if (Clock::GameTime() < throttledUntil) return false;
    // The interval starts even if the message then has to wait in the queue. At game time 10, with
    // no interval given and a duration of 2, further calls are refused until 12.
    throttledUntil = Clock::GameTime() + interval.value_or(message->duration.value_or(usualThrottleSeconds));
    return DisplayMessage(predefinedMessageKey, message);
}

bool MessagesWindow::Display(std::string_view predefinedMessageKey, const Message& message, Turn turn) {
    PredefinedMessage kind = config->TryGetPredefinedMessage(predefinedMessageKey);
    message->style = config->TryGetStyle(kind.style);
    message->rectGroup =
        config->TryGetRectGroup(message->chosenRectGroup.empty() ? kind.rectGroup : message->chosenRectGroup);
    auto found = pools.find(message->style.key);
    // Without a pool there is no label to draw with, so the message is neither shown nor queued.
    if (found == pools.end()) return false;
    if (!IsVisible()) ShowWithoutTransition(); // labels count their time only in an active window
    Pool& pool = found->second;
    if (!MakeRoom(*message, pool, turn)) {
        // A message tried from the queue is still in it, so adding it again would disturb its
        // place.
        if (turn != Turn::FromQueue) AddToQueue(message);
        return false;
    }
    // Takes the label whose turn it is and moves the turn on, wrapping at the end: with three
    // labels, index 2 is followed by 0.
    message->index = int(std::exchange(pool.next, (pool.next + 1) % pool.labels.size()));
    // HideMessage may have set this on an earlier showing of the same object; left set, it would
    // keep the queue from moving on when the message ends.
    message->skipQueueCheck = false;
    displayed.push_back(message);
    pool.labels[message->index]->ShowMessage(message);
    return true;
}

// Frees the message's rect group and the next label of the pool, as far as it may.
bool MessagesWindow::MakeRoom(const MessageBase& message, Pool& pool, Turn turn) {
    int group = message.rectGroup.groupId;
    if (Message shown = GetMessageInGroup(group)) {
        // Equal priority is not enough: against a shown 5, a 5 is refused and a 6 displaces it.
        if (turn != Turn::Forced && shown->priority >= message.priority) return false;
        HideMessage(shown);
    }
    // Priority plays no part here. With two labels busy in other groups, a third message ends the
    // one on the label whose turn has come.
    if (Message shown = pool.labels[pool.next]->CurrentMessage()) HideMessage(shown);
    // Those who heard of these ends may have shown others.
    return !GetMessageInGroup(group) && !pool.labels[pool.next]->CurrentMessage();
}

void MessagesWindow::HideMessage(std::string_view messageStyleKey) {
    HideMessage(FirstMessage(displayed, [&](const MessageBase& message) {
        return EqualsIgnoringCase(message.style.key, messageStyleKey);
    }));
}

// Passed by value, so the message stays alive while its entry in displayed is erased.
void MessagesWindow::HideMessage(Message message) {
    if (!message) return;
    TakeOut(displayed, message);
    // Tells OnAnimationFinished not to start a waiting message in its place. It must be set before
    // StopAnimation, which raises that event.
    message->skipQueueCheck = true;
    if (Handle<MessageLabel> label = LabelOf(message)) label->StopAnimation();
}

void MessagesWindow::HideAllMessages() {
    Handle<MessagesWindow> window = Core::UI()->GetWindow<MessagesWindow>();
    if (!window) return Nembrio::Log::Warning("No MessagesWindow found. Will hide no messages");
    window->HideDisplayed();
}

void MessagesWindow::HideDisplayed() {
    // Goes through a copy, because HideMessage erases from displayed.
    for (const Message& message : std::vector(displayed)) HideMessage(message);
}

void MessagesWindow::OnHidden() {
    HudWindow::OnHidden();
    // The queue is kept, so waiting messages can still follow once the window is in use again.
    HideDisplayed();
}

void MessagesWindow::AddToQueue(const Message& message) {
    // A sender has at most one waiting message of each style, the latest. Sender 0 is exempt, so
    // such messages pile up side by side.
    if (message->sender != 0) {
        std::erase_if(queue, [&](const Message& other) {
            return other->sender == message->sender && other->style.key == message->style.key;
        });
    }
    // Goes in before the first lower priority, so equals keep their order of arrival: into 5, 3, 3
    // a new 4 goes second and a new 3 last.
    queue.insert(std::ranges::find_if(
                     queue, [&](const Message& other) { return other->priority < message->priority; }),
                 message);
}

void MessagesWindow::ClearMessagesInQueue(std::string_view predefinedMessageKey) {
    // Compares with the style key, since that is what a waiting message carries. Case matters
    // here, unlike in HideMessage.
    std::erase_if(queue, [&](const Message& message) { return message->style.key == predefinedMessageKey; });
}

void MessagesWindow::ForgetSender(int actorID) {
    Handle<MessagesWindow> window = Core::UI()->GetWindow<MessagesWindow>();
    if (!window) return;
    std::erase_if(window->queue, [&](const Message& message) { return message->sender == actorID; });
    for (const Message& message : std::vector(window->displayed)) {
        if (message->sender == actorID) window->HideMessage(message);
    }
}

MessagesWindow::Message MessagesWindow::GetMessageInGroup(int groupID) const {
    return FirstMessage(displayed,
                        [&](const MessageBase& message) { return message.rectGroup.groupId == groupID; });
}

MessagesWindow::Message MessagesWindow::GetMessageInPosition(Vector3 position) const {
    return FirstMessage(displayed, [&](const MessageBase& message) { return message.position == position; });
}

Handle<MessageLabel> MessagesWindow::LabelOf(const Message& message) const {
    for (const auto& [style, pool] : pools) {
        for (const Handle<MessageLabel>& label : pool.labels) {
            // Matches the very same message object, not an equal one. A label that has ended its
            // message holds none and is passed over.
            if (label->CurrentMessage() == message) return label;
        }
    }
    return nullptr;
}

void MessagesWindow::OnAnimationFinished(const Message& message) {
    // Runs before the bookkeeping, so the callback may show the same message again; LabelOf then
    // finds it and it stays in displayed.
    if (message->OnFinished) Guarded("the end of a message", message->OnFinished);
    if (!LabelOf(message)) TakeOut(displayed, message); // unless that has shown it anew
    if (!message->skipQueueCheck) DisplayWaiting();
}

void MessagesWindow::DisplayWaiting() {
    // A copy, because Display can set off callbacks that change the queue.
    std::vector<Message> waiting = queue;
    for (const Message& message : waiting) {
        // Only the top priority gets a try. With 5, 5, 3 waiting, the 3 stays in the queue even if
        // both 5s are refused.
        if (message->priority != waiting.front()->priority) return;
        // Skips messages that a callback has taken out of the queue in the meantime.
        if (std::ranges::count(queue, message) == 0) continue;
        // The key is copied because Display receives a view of it and overwrites the message's
        // style.
        if (Display(std::string(message->style.key), message, Turn::FromQueue)) TakeOut(queue, message);
    }
}

} // namespace Lotmark
