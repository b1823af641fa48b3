/*
 * Drives the real game into the cabin view and shows its messages and popups over it, in three
 * languages and at two window sizes. For each language SaveMessages runs once for each of four
 * bands, then SavePopups goes through the configured popups. Both end in Save, which writes the
 * picture and checks the labels of the window. Each of them hides what it has shown, so that the
 * next picture begins without it.
 */
#include "engine/render/PictureFile.h"
#include "engine/render/Quality.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ILocalizationService.h"
#include "game/common/properties/SharedProperties.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/ui/windows/UIPopup.h"
#include "game/ui/windows/UIPopupWindow.h"
#include "tests/app/screens/KeyPlayer.h"
#include "tests/support/WindowTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// Saves all popups and messages below build/play/pictures/windows, and sees to it that their texts fit.
class LongGameWindowsPictures : public KeyPlayer<WindowTest>,
                                public testing::WithParamInterface<std::pair<int, int>> {
protected:
    LongGameWindowsPictures() : KeyPlayer(GetParam().first, GetParam().second) {
        Quality::Set(0);
        Screen::SetWorldScale(0.25f);
    }

    void Save(const std::string& name, const SceneObject& window) {
        // The link leads to the running test program, so the pictures land beside it whatever the
        // working directory is.
        Path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures/windows";
        // The width in the name keeps the two window sizes apart, as in
        // "1024-English-default.png".
        EXPECT_TRUE(WriteBytes(folder / Format("{0}-{1}.png", GetParam().first, name), WritePng(*Picture())));
        for (auto label : window.GetAllBelow<Nembrio::UI::Label>()) {
            // A label may shrink its font to fit its text, but only to 70 percent: from 40 down to
            // 28 at the least.
            EXPECT_GE(label->FontSize(), 0.7 * label->DefaultFontSize())
                << name << ": " << label->UnfittedText();
            // A brace that is left over shows a placeholder that got no value.
            EXPECT_EQ(label->UnfittedText().find('{'), std::string::npos) << name;
        }
    }

    void SavePopups(const std::string& language) {
        auto config =
            Core::Config()->GetDeserializedPropertyTree<UIPopupConfigNode>(UIPopupConfigNode::configKey);
        for (const UIPopupData& popup : config->uiPopups) {
            UIPopup::Show(popup.ID);
            // Title, Message and the button labels are reached without naming a popup, so the
            // popup has to be shown before they are filled. The sample values take the place of
            // what the game would put in.
            UIPopup::Title().SetParameters("Cargo");
            UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), "1h 5m 3s", "Legendary", "Gearboxes");
            UIPopup::Button1Label().SetParameters("10", "25");
            UIPopup::Button3Label().SetParameters("15", "");
            // Three frames of 0.2 seconds give the window 0.6 seconds to settle before its picture
            // is taken.
            RunFrames(3, 0.2);
            Save(language + "-" + popup.ID, Core::UI()->GetWindow<UIPopupWindow>()->Object());
        }
        // Otherwise the last popup would still stand in the message pictures of the next language.
        Core::UI()->GetWindow<UIPopupWindow>()->HideWithoutTransition();
    }

    void SaveMessages(const std::string& language, const std::string& band, int points) {
        Handle<MessagesWindow> window = MessagesWindow::Init();
        auto show = [&](const std::string& kind, const char* header, const char* text) {
            auto message = Make<MessagePoints>(points, "", "");
            message->SetHeader(header);
            message->SetText(text);
            window->DisplayMessageForced(kind, message);
        };
        show(band, "", "popup.noGold.text");
        show("info", "popup.lesson.title", "popup.locked.transport.text");
        // The sign of the points picks the kind: 10 and 120 are shown as positive, -60 and -150 as
        // negative.
        show(points > 0 ? "PositivePoints" : "NegativePoints", "garage", "popup.lesson.text");
        show("UITextPopup", "", "settings");
        SharedProperties::UpdatingText()->SetValue("10/10");
        window->DisplayMessageForced("counter", Make<UpdatingBase>());
        window->DisplayMessageForced("countdown", Make<MessageBase>("3"));
        RunFrames(4, 0.1);
        Save(language + "-" + band, window->Object());
        // Clears the window for the next band, whose picture would otherwise show these messages
        // as well.
        MessagesWindow::HideAllMessages();
    }
};

TEST_P(LongGameWindowsPictures, InThreeLanguages) {
    Begin();
    StartDriving();
    while (View() != "cabin") Press(Key('v')); // with the mirrors
    Hold({}, 1);
    for (std::string language : {"English", "German", "Arabic"}) {
        // The language is switched before anything is shown, so the windows are filled in the new
        // one.
        Core::Localization()->SetActiveLanguage(language);
        for (auto [band, points] :
             {std::pair{"default", 10}, {"warning", -60}, {"failed", -150}, {"WindowPopupOrange", 120}})
            SaveMessages(language, band, points);
        SavePopups(language);
    }
}

// One size is 4:3, the other 21:9, so the texts must fit in a narrow and in a very wide window.
INSTANTIATE_TEST_SUITE_P(, LongGameWindowsPictures,
                         testing::Values(std::pair{1024, 768}, std::pair{1260, 540}));

} // namespace

} // namespace Lotmark
