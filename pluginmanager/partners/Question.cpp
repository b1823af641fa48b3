/*
 * Shows a partner's question on a dialog screen and gives the player's choice as a later answer.
 * AskPlayer hands one copy of the answer to the screen and returns the other. The buttons and
 * Escape only close the screen; the answer is given in OnClosed.
 */
#include "pluginmanager/partners/Question.h"

#include "engine/base/MainThread.h"
#include "engine/net/Web.h"
#include "engine/render/PictureFile.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"

namespace partners {

using namespace engine;
using Nembrio::UI::Label;

namespace {

class QuestionScreen : public DialogScreen {
public:
    QuestionScreen(Question question, Answer<bool> answer)
        : DialogScreen("Partners/Screens/Question"), question(std::move(question)),
          answer(std::move(answer)) {}

private:
    void OnOpened() override {
        Root().FindBelow("Partner")->Get<Label>()->SetText(question.partner);
        Root().FindBelow("Yes")->GetBelow<Label>()->SetText(question.yes);
        ShowTitle();
        ShowText("Name", question.name);
        ShowText("Text", question.text);
        ShowText("Link", question.link);
        ShowText("People", question.people);
        ShowPicture();
        yes = SetButton(Root().FindBelow("Yes"), [this] {
            // Set before Close, because OnClosed reads it. Every other way out leaves it false,
            // which counts as "Not now".
            isAccepted = true;
            Close();
        });
        SetButton(Root().FindBelow("NotNow"), [this] { Close(); });
    }
    void OnFrame() override {
        if (EscapeWasTyped()) return Close();
        KeepSelected(yes);
    }
    void OnClosed() override { answer.Give(isAccepted); }

    void ShowTitle() {
        Handle<Label> title = Root().FindBelow("Title")->Get<Label>();
        title->Object().SetActive(!question.title.empty());
        // The title is a key to be looked up, so an empty one is never passed on; ShowText can
        // write an empty text, as it sets it directly.
        if (!question.title.empty()) title->SetText(question.title);
    }
    void ShowText(const char* name, const std::string& text) {
        Handle<Label> label = Root().FindBelow(name)->Get<Label>();
        label->Object().SetActive(!text.empty());
        label->SetTextDirectly(text);
    }
    void ShowPicture() {
        if (question.picture.empty()) return;
        Handle<Image> image = Root().FindBelow("Picture")->Get<Image>();
        // The question can be answered before the picture comes. If the download isn't Ok or its
        // body yields no picture, the image stays as the template made it. The `answer` in here is
        // that of the download, not the player's.
        Web::Get(question.picture).Then(image.Get(), [image](const Answer<HttpAnswer>& answer) {
            Ref<Texture> picture = answer.Value().Ok() ? ReadPictureNow(answer.Value().body) : nullptr;
            if (!picture) return;
            image->SetSprite(Make<Sprite>(picture));
            image->Object().SetActive(true);
        });
    }

    Question question;
    Answer<bool> answer;
    bool isAccepted = false;
    Handle<OutsideButton> yes;
};

} // namespace

Answer<bool> AskPlayer(Question question) {
    Answer<bool> answer;
    OutsideScreen::Show(std::make_shared<QuestionScreen>(std::move(question), answer));
    return answer;
}

} // namespace partners
