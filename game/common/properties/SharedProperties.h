#pragma once

#include "framework/core/properties/SmartProperty.h"

// Values of the data service that several features use. Each has its key and type here and nowhere else.
namespace Lotmark::SharedProperties {

engine::Ref<Nembrio::SmartProperty<bool>> UsesMph();      // saved; set through PlayerProfileManager
engine::Ref<Nembrio::SmartProperty<bool>> InvertCamera(); // saved
engine::Ref<Nembrio::SmartProperty<float>> ElapsedTime(); // seconds of game time since the level started

// A wait or a count that a level asks of the player. Components may name other keys.
constexpr const char* waitingTimeKey = "waitingTime";
constexpr const char* waitingTimeElapsedKey = "waitingTimeElapsed";
engine::Ref<Nembrio::SmartProperty<float>> WaitingTime(std::string_view key = waitingTimeKey); // seconds
engine::Ref<Nembrio::SmartProperty<float>> WaitingTimeElapsed(std::string_view key = waitingTimeElapsedKey);
engine::Ref<Nembrio::SmartProperty<int>> TapCount();
engine::Ref<Nembrio::SmartProperty<std::string>> UpdatingText(); // what the message "counter" shows

} // namespace Lotmark::SharedProperties
