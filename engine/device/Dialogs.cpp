/*
 * Chooses between dialogs on the screen and scripted ones, and implements the latter. A scripted
 * dialog notes its title and text in asked, shows an UnseenScreen and returns an answer that is
 * still open. When that screen closes, it takes the next entry of the matching list and gives the
 * answer, so callers have to wait for it just as with a real dialog.
 */
#include "engine/device/Dialogs.h"

#include "engine/device/OutsideScreen.h"
#include "engine/device/ScreenDialogs.h"
#include "engine/scene/Application.h"

namespace engine {

namespace {

// An outside screen that nobody sees and that closes in the next frame.
class UnseenScreen : public OutsideScreen {
public:
    UnseenScreen(bool pausesGame, std::function<void()> answer)
        : OutsideScreen("", pausesGame), answer(std::move(answer)) {}

private:
    void OnFrame() override { Close(); }
    // Answering on closing rather than on opening means that the caller already holds the answer
    // and the screen is done.
    void OnClosed() override { answer(); }

    std::function<void()> answer;
};

// Removes what it returns, so each entry serves one dialog. None means an empty list, which
// differs from an entry that is itself none.
template <class T>
std::optional<T> TakeFirst(std::deque<T>& list) {
    if (list.empty()) return std::nullopt;
    T first = std::move(list.front());
    list.pop_front();
    return first;
}

} // namespace

Dialogs& Dialogs::StandIn() {
    static ScreenDialogs& seen = *new ScreenDialogs;
    // Asked at each call, so the choice follows isHeadless even after the first use.
    if (application.isHeadless) return ScriptedDialogs::Get();
    return seen;
}

ScriptedDialogs& ScriptedDialogs::Get() {
    static ScriptedDialogs& dialogs = *new ScriptedDialogs;
    return dialogs;
}

Answer<AlertAnswer> ScriptedDialogs::Alert(std::string title, std::string text,
                                           std::vector<std::string> captions) {
    asked.push_back(title + "\n" + text);
    if (captions.empty()) captions.push_back("OK");
    Answer<AlertAnswer> answer;
    OutsideScreen::Show(std::make_shared<UnseenScreen>(true, [this, answer, captions = std::move(captions)] {
        // Taken when the screen closes, so a test may still add the button after the alert was
        // asked.
        int index = TakeFirst(buttons).value_or(-1);
        // With the captions "No" and "Yes", 1 answers "Yes", while 2 or -1 dismiss the alert. An
        // index without a button is used up all the same.
        bool exists = index >= 0 && index < static_cast<int>(captions.size());
        answer.Give(exists ? AlertAnswer(index, captions[static_cast<std::size_t>(index)]) : AlertAnswer());
    }));
    return answer;
}

Answer<std::optional<std::string>> ScriptedDialogs::Prompt(std::string title, std::string text, std::string,
                                                           std::string, std::string) {
    asked.push_back(title + "\n" + text);
    Answer<std::optional<std::string>> answer;
    // An empty list and an entry of none both end as none, which is a cancelled prompt.
    OutsideScreen::Show(std::make_shared<UnseenScreen>(
        true, [this, answer] { answer.Give(TakeFirst(texts).value_or(std::nullopt)); }));
    return answer;
}

Answer<> ScriptedDialogs::Notice(PrivacyNotice notice) {
    asked.push_back(notice.title + "\n" + notice.text);
    Answer<> answer;
    // Takes nothing from the lists, and unlike the other two does not pause the game.
    OutsideScreen::Show(std::make_shared<UnseenScreen>(false, [answer] { answer.Give(); }));
    return answer;
}

} // namespace engine
