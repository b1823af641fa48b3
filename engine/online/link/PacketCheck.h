#pragma once

#include "engine/base/Bytes.h"

namespace engine::online {

// Whether one of our own ends may have written this opened packet. ngtcp2 0.12 aborts at some that a changed
// end sends, such as one that takes a connection id back twice or has TLS change its keys.
bool IsOfOurEnds(ByteView opened);

} // namespace engine::online
