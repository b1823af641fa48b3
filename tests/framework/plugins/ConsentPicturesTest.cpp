/*
 * Renders the consent question, a window with a video button and the privacy notice, and writes
 * each as a PNG for people to look at. Three languages are gone through in turn, and simulated key
 * presses close each question before the next opens. The checks cover the keys and the answers,
 * not how the pictures look.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/render/PictureFile.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IUIService.h"
#include "framework/plugins/consent/IConsentService.h"
#include "framework/plugins/consent/PrivacyPolicyView.h"
#include "framework/ui/windows/FreeWindow.h"
#include "tests/support/CoreTest.h"
#include "tests/support/WindowTest.h"

namespace Nembrio::Privacy {
namespace {

// Saves the questions below build/play/pictures/consent, to be looked at after changes.
class ConsentPictures : public WithCore<engine::WindowTest> {
protected:
    ConsentPictures() : WithCore(1280, 720) { LayOverPlugins("{}", R"({"noAdsStoreItem": ""})"); }

    void Save(const std::string& name) {
        RunFrames(3, 0.1);
        // Found from the running program, so the working directory does not matter.
        engine::Path build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        EXPECT_TRUE(
            engine::WriteBytes(build / "pictures/consent" / (name + ".png"), engine::WritePng(*Picture())));
    }
    void Hit(engine::Key key) {
        // A frame runs between press and release so that the press is seen. The frames after the
        // release, 0.3 s, leave time for the answer.
        engine::DeviceEvents::KeyDown(key);
        RunFrames();
        engine::DeviceEvents::KeyUp(key);
        RunFrames(3, 0.1);
    }
};

TEST_F(ConsentPictures, OfTheQuestionAndTheVideoButton) {
    StartCore();
    auto window =
        FromText(
            "<template><object name='Offer'><RectTransform sizeDelta='1200 960'/><FreeWindow key='Offer'/>"
            "<use template='UI/Controls/VideoButton' anchor='0.5 0'/></object></template>")
            ->Get<UI::Window>();
    Core::UI()->RegisterWindow(window);
    window->SetSourceScene("");
    window->ShowWithoutTransition();
    for (std::string language : {"German", "Arabic", "Japanese"}) {
        Core::Localization()->SetActiveLanguage(language);
        Save("button-" + language);
        auto answer = Core::GetService<IConsentService>()->AskForConsentAsync(PlayerConsentTypes);
        Save("question-" + language);
        // Escape ends the question, which must be over before the next language is set.
        Hit(engine::Key::Escape);
        EXPECT_TRUE(answer.IsDone());
    }
}

TEST_F(ConsentPictures, OfTheNoticeThatCanOnlyBeAccepted) {
    StartCoreWith(R"({"consent": {"consentTypeViewConfigurations": [
        {"consentViewTypeName": "Nembrio.Privacy.PrivacyPolicyView", "askForConsentAutomatically": true}]}})");
    auto status = [] {
        return Core::GetService<IConsentService>()->GetConsentStatus(ConsentType::Over16YearsOld);
    };
    RunFrames(3);
    // Escape must not close this notice: its picture is taken afterwards and the status is still
    // Unknown.
    Hit(engine::Key::Escape);
    Save("notice");
    EXPECT_EQ(status(), ConsentStatus::Unknown);
    Hit(engine::Key::Return);
    EXPECT_EQ(status(), ConsentStatus::Granted);

    for (std::string language : {"German", "Arabic", "Japanese"}) {
        Core::Localization()->SetActiveLanguage(language);
        // The view is a temporary that is gone at the end of this line, so the answer must not
        // depend on it.
        auto answer = PrivacyPolicyView().Show({});
        RunFrames(3);
        Save("notice-" + language);
        Hit(engine::Key::Return);
        EXPECT_TRUE(answer.IsDone());
    }
}

} // namespace
} // namespace Nembrio::Privacy
