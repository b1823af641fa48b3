#pragma once

#include "engine/base/Xml.h"
#include "tools/content/sound/Stage.h"

// The elements that make sound out of nothing.
namespace soundmaker {

// A wave of one pitch, alone or as several detuned copies. Elements within a tone bend its phase, in turns.
Samples RenderTone(const engine::XmlNode& element, const Stage& stage);

Samples RenderNoise(const engine::XmlNode& element, const Stage& stage);

// Short bumps one after the other: cylinders that fire, pebbles, drops. `levels` go round, `scatter` moves
// each by a part of the distance to its neighbours, `spread` changes its level at random.
Samples RenderPulses(const engine::XmlNode& element, const Stage& stage);

} // namespace soundmaker
