/*
 * Offers a text and perhaps a picture in a panel and carries out the button that the player chose.
 * Share builds the captions, shows the panel or, when headless, an alert, and returns an answer
 * that is given after the chosen action has been started.
 */
#include "engine/device/Sharing.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/PercentEncoding.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/ScreenDialogs.h"
#include "engine/input/Input.h"
#include "engine/scene/Application.h"

namespace engine {

namespace {

void SavePicture(const Bytes& picture) {
    // Dots stand between the hours, minutes and seconds because some file systems do not allow
    // colons in names.
    std::string now = ToText(Clock::LocalNow(), "yyyy-MM-dd HH.mm.ss");
    Path file = folders.data / "Pictures" / (now + ".png");
    FileResult result = WriteBytes(file, picture);
    if (result)
        LogInfo("The picture lies in " + file.string());
    else
        LogWarning("The picture could not be saved: " + result.Why());
}

class DesktopSharing : public Sharing {
public:
    Answer<> Share(std::string subject, std::string text, std::string panelTitle,
                   std::optional<Bytes> picture) override {
        std::vector<std::string> buttons = {"Copy the text", "Write a mail"};
        // Goes in before the closing button, so index 2 is the picture button only if there is a
        // picture. Without one it is "Close", which is why the check below asks for the picture
        // too.
        if (picture) buttons.push_back("Save the picture");
        buttons.push_back("Close");
        Answer<> closed;
        Answer<AlertAnswer> choice = application.isHeadless
                                         ? Device::Get<Dialogs>().Alert(panelTitle, text, buttons)
                                         : ScreenDialogs::SharePanel(panelTitle, text, buttons, picture);
        // Captures copies, as Share has returned by the time the player chooses.
        choice.Then([=](const Answer<AlertAnswer>& answer) {
            const std::string& chosen = answer.Value().caption;
            if (chosen == buttons[0]) input.SetClipboard(text);
            // Both parts are encoded so that an ampersand or a space in them cannot break up the
            // address.
            if (chosen == buttons[1])
                Device::Get<Apps>().OpenAddress("mailto:?subject=" + PercentEncode(subject) +
                                                "&body=" + PercentEncode(text));
            if (picture && chosen == buttons[2]) SavePicture(*picture);
            closed.Give();
        });
        return closed;
    }
};

} // namespace

Sharing& Sharing::StandIn() {
    static Sharing& sharing = *new DesktopSharing;
    return sharing;
}

} // namespace engine
