/*
 * Shows alerts, share panels, prompts and privacy notices as screens and hands back what the
 * player did as an answer. Each call makes an Answer, gives a copy to a new screen, shows it and
 * returns at once. The screen fills its template in OnOpened, watches Escape and keeps an element
 * selected in OnFrame. Buttons record a result and then call Close, and OnClosed settles the
 * answer if that has not been done before.
 */
#include "engine/device/ScreenDialogs.h"

#include "engine/base/Clock.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/DialogScreen.h"
#include "engine/device/OutsideField.h"
#include "engine/input/Input.h"
#include "engine/render/PictureFile.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/TextElement.h"

namespace engine {

namespace {

// A title, a text and a row of buttons. The caller learns the index and caption of the button that
// closed the screen.
class AlertScreen : public DialogScreen {
public:
    AlertScreen(std::string templatePath, std::string title, std::string text,
                std::vector<std::string> captions, Answer<AlertAnswer> answer)
        : DialogScreen(std::move(templatePath)), title(std::move(title)), text(std::move(text)),
          captions(std::move(captions)), answer(std::move(answer)) {}

protected:
    void OnOpened() override {
        SetText("Title", title);
        SetText("Text", text);
        Handle<SceneObject> pattern = Root().FindBelow("Button");
        // The template has one button, which serves the first caption, so the loop starts at 1:
        // three captions need two clones.
        for (std::size_t i = 1; i < captions.size(); ++i) pattern->Clone(pattern->Parent());
        for (std::size_t i = 0; i < captions.size(); ++i) {
            // Finds the buttons by their place, so the template must keep its button as the first
            // child of its parent, with no other children there.
            Handle<SceneObject> object = pattern->Parent()->Children()[i];
            Handle<OutsideButton> button = SetButton(object, captions[i], [this, i] {
                // Set before Close, because OnClosed hands over whatever is in chosen.
                chosen = AlertAnswer(static_cast<int>(i), captions[i]);
                Close();
            });
            if (i == 0) first = button;
        }
    }

private:
    void OnFrame() override {
        if (EscapeWasTyped()) return Close();
        KeepSelected(first);
    }
    // Answers on every way of closing. After Escape the caller gets chosen as it was constructed,
    // not a failure.
    void OnClosed() override { answer.Give(chosen); }

    std::string title;
    std::string text;
    std::vector<std::string> captions;
    Answer<AlertAnswer> answer;
    AlertAnswer chosen;
    Handle<Selectable> first;
};

// Adds a preview to the alert. The buttons and the answer work as in AlertScreen.
class ShareScreen : public AlertScreen {
public:
    ShareScreen(std::string title, std::string text, std::vector<std::string> captions,
                std::optional<Bytes> picture, Answer<AlertAnswer> answer)
        : AlertScreen("device/Share", std::move(title), std::move(text), std::move(captions),
                      std::move(answer)),
          picture(std::move(picture)) {}

private:
    void OnOpened() override {
        AlertScreen::OnOpened();
        // Without a picture, or with one that cannot be read, the preview stays as the template
        // has it and the rest of the panel still works.
        Ref<Texture> texture = picture ? ReadPictureNow(*picture) : nullptr;
        if (!texture) return;
        Handle<RawImage> preview = Root().GetBelow<RawImage>(true);
        Vector2 room = preview->Rect().SizeDelta();
        Vector2 size{float(texture->Width()), float(texture->Height())};
        // The smaller ratio makes the whole picture fit and keeps its proportions. A picture of
        // 800 by 400 in a room of 400 by 300 has the ratios 0.5 and 0.75 and is shown at 400 by
        // 200. Small pictures grow in the same way.
        preview->Rect().SetSizeDelta(size * std::min(room.x / size.x, room.y / size.y));
        preview->SetTexture(texture);
        preview->Object().Parent()->SetActive(true);
    }

    std::optional<Bytes> picture;
};

// Asks for a line of text. The answer is empty if the player cancels, and holds the text, even one
// without characters, if he accepts.
class PromptScreen : public DialogScreen {
public:
    PromptScreen(std::array<std::string, 5> texts, Answer<std::optional<std::string>> answer)
        : DialogScreen("device/Prompt"), texts(std::move(texts)), answer(std::move(answer)) {}

private:
    void OnOpened() override {
        // The order must match the array that ScreenDialogs::Prompt builds, as all five are plain
        // strings and a swap would still compile.
        const auto& [title, text, placeholder, accept, cancel] = texts;
        SetText("Title", title);
        SetText("Text", text);
        field = Root().GetBelow<OutsideField>();
        field->placeholder = placeholder;
        // Submitting in the field does the same as the accept button.
        submitting = field->submitted.Add([this] { Accept(); });
        SetButton("Accept", accept, [this] { Accept(); });
        SetButton("Cancel", cancel, [this] { Close(); });
        field->Select();
    }
    void OnFrame() override {
        if (EscapeWasTyped()) return Close();
        KeepSelected(field);
    }
    void Accept() {
        // The text is taken from the field before the screen closes, and OnClosed passes it on.
        typed = field->Text();
        Close();
    }
    void OnClosed() override { answer.Give(typed); }

    std::array<std::string, 5> texts;
    Answer<std::optional<std::string>> answer;
    std::optional<std::string> typed;
    Handle<OutsideField> field;
    Subscription submitting;
};

// A notice that only its accept button answers. Escape does not close it but shows the text about
// leaving.
class NoticeScreen : public DialogScreen {
public:
    NoticeScreen(PrivacyNotice notice, Answer<> answer)
        : DialogScreen("device/Notice", false), notice(std::move(notice)), answer(std::move(answer)) {}

private:
    void OnOpened() override {
        SetText("Title", notice.title);
        SetText("Text", notice.text);
        SetText("Leaving", "");
        accept = SetButton("Accept", notice.accept, [this] {
            // Given before Close, so that OnClosed finds the answer done and does not let it fail.
            answer.Give();
            Close();
        });
        for (std::size_t i = 0; i < 2; ++i) {
            Handle<SceneObject> link = Root().FindBelow(i == 0 ? "First link" : "Second link");
            SetButton(link, notice.linkCaptions[i],
                      [this, i] { Device::Get<Apps>().OpenAddress(notice.linkAddresses[i]); });
            // A link without an address is hidden, so a notice may have none, one or two.
            link->SetActive(!notice.linkAddresses[i].empty());
        }
        if (notice.stopsGameTime) {
            // Remembered first, so that closing brings back the earlier speed, which need not be
            // 1.
            timeScale = Clock::TimeScale();
            Clock::SetTimeScale(0);
        }
    }
    void OnFrame() override {
        if (EscapeWasTyped()) SetText("Leaving", notice.leaving);
        KeepSelected(accept);
    }
    void OnClosed() override {
        // Empty if this notice did not stop the time, and then the scale is left alone.
        if (timeScale) Clock::SetTimeScale(*timeScale);
        if (!answer.IsDone()) answer.Fail("the notice could not be shown");
    }

    PrivacyNotice notice;
    Answer<> answer;
    Handle<Selectable> accept;
    std::optional<float> timeScale; // before the notice
};

} // namespace

Answer<AlertAnswer> ScreenDialogs::Alert(std::string title, std::string text,
                                         std::vector<std::string> buttons) {
    // Without this the alert would have a button with no caption and no way to choose it.
    if (buttons.empty()) buttons.push_back("OK");
    Answer<AlertAnswer> answer;
    OutsideScreen::Show(std::make_shared<AlertScreen>("device/Alert", std::move(title), std::move(text),
                                                      std::move(buttons), answer));
    return answer;
}

Answer<std::optional<std::string>> ScreenDialogs::Prompt(std::string title, std::string text,
                                                         std::string placeholder, std::string accept,
                                                         std::string cancel) {
    Answer<std::optional<std::string>> answer;
    OutsideScreen::Show(
        std::make_shared<PromptScreen>(std::array{std::move(title), std::move(text), std::move(placeholder),
                                                  std::move(accept), std::move(cancel)},
                                       answer));
    return answer;
}

Answer<> ScreenDialogs::Notice(PrivacyNotice notice) {
    Answer<> answer;
    OutsideScreen::Show(std::make_shared<NoticeScreen>(std::move(notice), answer));
    return answer;
}

Answer<AlertAnswer> ScreenDialogs::SharePanel(std::string title, std::string text,
                                              std::vector<std::string> buttons,
                                              std::optional<Bytes> picture) {
    Answer<AlertAnswer> answer;
    OutsideScreen::Show(std::make_shared<ShareScreen>(std::move(title), std::move(text), std::move(buttons),
                                                      std::move(picture), answer));
    return answer;
}

} // namespace engine
