#pragma once

namespace OlvexStore {

// Lets the simulated store ask its question in the player's language, with the name of the item.
void WordSimulatedStore();

} // namespace OlvexStore
