#pragma once

namespace OlvexStore {

// Lets the simulated store speak the player's language, in its question and in its prices.
void WordSimulatedStore();

} // namespace OlvexStore
