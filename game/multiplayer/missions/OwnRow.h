#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// In a list of players one row has the local player's look, and goes wherever he is. The rows are the first
// children of their parent. A place outside the list changes nothing.
template <class Row>
void MoveOwnRow(std::vector<engine::Handle<Row>>& rows, int& ownIndex, std::ptrdiff_t place) {
    if (place < 0 || place >= std::ssize(rows)) return;
    engine::Handle<Row> own = rows.at(ownIndex);
    rows.erase(rows.begin() + ownIndex);
    rows.insert(rows.begin() + place, own);
    own->Object().SetIndex(ownIndex = int(place));
}

} // namespace Lotmark
