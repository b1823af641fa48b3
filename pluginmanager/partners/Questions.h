#pragma once

#include "engine/base/Answer.h"

#include <vector>

namespace partners {

// A question of a partner to the player, whose texts are KEY.title, KEY.text and KEY.yes; he may always
// answer "Not now".
engine::Answer<bool> AskPlayer(const std::string& key, const std::vector<std::string>& parameters = {});

} // namespace partners
