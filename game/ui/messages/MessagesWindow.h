#pragma once

#include "framework/ui/windows/HudWindow.h"
#include "game/ui/messages/MessageBase.h"

#include <map>

namespace Lotmark {

class MessageLabel;

// Shows short messages over the game, one at a time in each rect group. "uiMessages" gives each kind its look
// and place.
//
//     auto hint = engine::Make<MessageBase>();
//     hint->SetText("parking.stop");
//     MessagesWindow::Init()->DisplayMessage("default", hint);
class MessagesWindow final : public Nembrio::UI::HudWindow, public IConfigUpdate<UIMessagesConfig> {
    DESCRIBED(MessagesWindow)

public:
    using Message = engine::Ref<MessageBase>;
    static constexpr const char* defaultWindowKey = "UIMessages";

    // The window, shown; it is made when there is none.
    static engine::Handle<MessagesWindow> Init(const std::string& windowKey = defaultWindowKey);
    static void Deinit(const std::string& windowKey = defaultWindowKey);

    // Each answers whether the message is on the screen now. It displaces one of lower priority, and waits
    // for any other.
    bool DisplayMessage(std::string_view predefinedMessageKey, const Message& message);
    bool DisplayMessage(std::string_view predefinedMessageKey, const Message& message,
                        engine::Vector3 position);
    bool DisplayMessage(std::string_view predefinedMessageKey, const Message& message, float duration,
                        float textAnimationTime);
    bool DisplayMessage(std::string_view predefinedMessageKey, const Message& message,
                        engine::Vector3 position, float duration, float textAnimationTime);
    bool DisplayMessage(std::string_view predefinedMessageKey, const Message& message,
                        std::string rectGroupKey);
    bool DisplayMessageForced(std::string_view predefinedMessageKey, const Message& message); // displaces any

    // Dropped while the interval of an earlier one runs: game seconds, else its duration, else 3.
    bool DisplayMessageInIntervals(std::string_view predefinedMessageKey, const Message& message,
                                   std::optional<float> interval = {});
    void ResetCanShowWarning() { throttledUntil = 0; }

    // No waiting message follows one that is hidden.
    void HideMessage(std::string_view messageStyleKey);
    void HideMessage(Message message);
    static void HideAllMessages();

    void AddToQueue(const Message& message);
    void ClearMessagesQueue() { queue.clear(); }
    void ClearMessagesInQueue(std::string_view predefinedMessageKey);
    static void ForgetSender(int actorID); // he has left the room

    // Of those on display; none when there is no such one.
    Message GetMessageInGroup(int groupID) const;
    Message GetMessageInPosition(engine::Vector3 position) const;

    void UpdateConfig(engine::Ref<UIMessagesConfig> newConfig) override { config = std::move(newConfig); }
    int RenderLayer() const override { return 4; }

protected:
    void OnHidden() override;

private:
    enum class Turn { Waits, Forced, FromQueue };

    // The labels of one style, which take turns.
    struct Pool {
        std::vector<engine::Handle<MessageLabel>> labels;
        std::size_t next = 0;
    };

    void BuildPools();
    bool Display(std::string_view predefinedMessageKey, const Message& message, Turn turn);
    bool MakeRoom(const MessageBase& message, Pool& pool, Turn turn);
    void HideDisplayed();
    void OnAnimationFinished(const Message& message);
    void DisplayWaiting();
    engine::Handle<MessageLabel> LabelOf(const Message& message) const;

    engine::Ref<UIMessagesConfig> config;
    std::map<std::string, Pool, std::less<>> pools; // by style
    std::vector<Message> displayed;
    std::vector<Message> queue; // the highest priority first
    double throttledUntil = 0;  // game time
};

} // namespace Lotmark
