#pragma once

#include "engine/base/Xml.h"
#include "tools/content/sound/Stage.h"

namespace soundmaker {

// Music: `Voice` elements are the instruments, `Section` elements give the chords of each bar and one `Part`
// for each voice that plays, and `order` names the sections one after the other.
//
// A part's text has one word per step. A dot rests, a dash holds the note before, `E5` or `Bb3` is that note,
// `*` the whole chord, a digit one tone of the chord (1 its root, 0 its bass; beyond the last tone it goes on
// an octave higher) and `x` a hit. `!` behind a word makes it louder, `?` softer. The text starts anew when
// it ends before its section. Chord tones lie in the octave above `from`.
Samples RenderSong(const engine::XmlNode& song, const Stage& stage);

double SongSeconds(const engine::XmlNode& song);

} // namespace soundmaker
