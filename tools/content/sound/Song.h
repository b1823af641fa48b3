#pragma once

#include "engine/base/Xml.h"
#include "tools/content/sound/Stage.h"

namespace soundmaker {

// Music: `Voice` elements are the instruments, `Section` elements give the chords of each bar and one `Part`
// for each voice that plays, and `order` names the sections one after the other.
//
// A part's text has one word per step:
//   .        rests
//   -        holds the note before
//   E5 Bb3   that note
//   x        a hit, for drums
//   *        the chord; from four tones on without its root, which is left to the bass
//   0 1 2 3  one tone of the chord: its bass, its root, the next one; beyond the last one it goes on an
//   octave higher
// `!` behind a word makes it louder, `?` softer. The text starts anew when it ends before its section. Chord
// tones lie in the octave above `from`.
Samples RenderSong(const engine::XmlNode& song, const Stage& stage);

double SongSeconds(const engine::XmlNode& song);

} // namespace soundmaker
