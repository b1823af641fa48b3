#pragma once

#include <stdexcept>

namespace engine::online {

// Comes out of a function of ngtcp2 whose own check has failed; otherwise that ends the program. A changed
// end can cause it: in a late packet it acknowledges what was sent after a newer one, or it moves to a third
// address as soon as the second was checked.
class QuicFault : public std::logic_error {
    using std::logic_error::logic_error;
};

} // namespace engine::online
