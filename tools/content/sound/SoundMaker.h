#pragma once

#include "engine/base/Bytes.h"

#include <string_view>

namespace soundmaker {

// Makes the WAV file of a source, the same bytes on every machine.
//
// A source is a `Sound` with the elements that are heard together. It lasts `seconds`, or as long as its
// song. `loop` lets its end run on into its start. `loudness` in decibels is the same for all unless it says
// otherwise. `pitch` is the one at which the game mostly plays it: the sound is written as it is heard then.
// Throws SourceError or engine::XmlError for a source with a mistake.
engine::Bytes MakeWaveFile(std::string_view source);

} // namespace soundmaker
