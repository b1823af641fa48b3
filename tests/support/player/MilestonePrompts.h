#pragma once

namespace Lotmark {

// Most tests win missions for reasons of their own, and no milestone's window must get in their way. Who
// plays as a person does sets this before the game starts.
inline bool milestonesOpenByThemselves = false;

} // namespace Lotmark
