#pragma once

#include "engine/base/Event.h"

#include <string>
#include <string_view>
#include <vector>

// What routes, stops and bays say to the player.
namespace Lotmark::DriverHints {

// What he is doing wrong, the text with its values; comes as often as it is called.
inline engine::Event<const std::string&, const std::vector<std::string>&> Corrected;

// May be called at every step: it shows again only after a while. `kind` is a predefined message; all but
// "default" correct the driver, and keep silent while he doesn't drive. Who counts time for one of these asks
// Moment::PlayerDrives() too.
void Remind(std::string_view kind, std::string textKey, std::vector<std::string> textParams = {});

void Tell(std::string textKey); // at once, in the place of any other hint
void AskToStop();               // with the counter, which follows the waiting time
void LetGo();
void HideCounter();
void HideHint();

void SetWindowShown(std::string_view windowKey, bool shown); // nothing where there is no such window

} // namespace Lotmark::DriverHints
