/*
 * Ties buttons to the emoticon service by an id: one component sends its emoticon on a click, the
 * other shows its object while the service offers that emoticon. Both look the service up at each
 * use, and so can do without it.
 */
#include "game/multiplayer/emoticons/EmoticonButtons.h"

#include "framework/core/Core.h"
#include "framework/plugins/firebase/IFirebaseService.h"
#include "framework/ui/audio/AudioCommands.h"
#include "framework/ui/controls/Button.h"
#include "game/multiplayer/emoticons/EmoticonService.h"
#include "game/multiplayer/emoticons/SlideList.h"

namespace Lotmark::Emoticons {

using namespace engine;

DESCRIBE(EmoticonButtonBinding) {
    c.Base<Component>().FIELD(emoticonId).FIELD(binding).FIELD(glow);
}

DESCRIBE(EmoticonVisibilityCheck) {
    c.Base<Component>().FIELD(emoticonId);
}

void EmoticonButtonBinding::OnStarted() {
    Get<Nembrio::UI::Button>()->Click.Add(this, [this](Nembrio::UI::Button&) { OnClick(); });
}

void EmoticonButtonBinding::OnClick() {
    Nembrio::Audio::AudioCommands::PlayPredefinedButtonSound();
    // A button outside a list, or in one that is already folded, just sends.
    if (auto list = Object().GetAbove<SlideList>(true); list && list->IsExpanded()) list->FoldAutomatically();
    if (auto service = Core::GetService<EmoticonService>()) service->SendMessage(emoticonId);
    if (auto statistics = Core::GetService<Nembrio::Firebase::IFirebaseService>())
        statistics->LogEvent("emoticon_" + emoticonId);
}

void EmoticonVisibilityCheck::RunCheck() {
    Ref<EmoticonService> service = Core::GetService<EmoticonService>();
    // Without the service the object is hidden too. It stays as this call leaves it until the next
    // check.
    Object().SetActive(service && service->IsAvailable(emoticonId));
}

} // namespace Lotmark::Emoticons
