/*
 * Asks a yes-or-no question in the device's own alert, with all but the refusal built from one
 * key: "a" gives "a.title", "a.text" and "a.yes".
 */
#include "pluginmanager/partners/Questions.h"

#include "engine/device/Device.h"
#include "engine/device/Dialogs.h"
#include "framework/ui/localization/Translation.h"

namespace partners {

using namespace engine;
using Nembrio::Localization::Translate;

Answer<bool> AskPlayer(const std::string& key, const std::vector<std::string>& parameters) {
    Answer<bool> answered;
    Answer<AlertAnswer> choice = Device::Get<Dialogs>().Alert(
        Translate(key + ".title", true), Translate(key + ".text", true, parameters),
        {Translate(key + ".yes", true), Translate("partners.notNow", true)});
    choice.Then([answered](const Answer<AlertAnswer>& given) {
        // Index 0 is the yes button, first in the list above. A failed alert counts as no, and its
        // value isn't read.
        answered.Give(given.Succeeded() && given.Value().index == 0);
    });
    return answered;
}

} // namespace partners
