#pragma once

namespace engine::online {

// A property that a player gives himself while he can't change rooms. Friends who were parted from him come
// to where he is.
constexpr const char* StaysKey = "#Stays";

} // namespace engine::online
