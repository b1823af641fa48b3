#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Bytes.h"

namespace engine {

// Hands a text or picture of the game to other people. The stand-in shows a panel that copies the text, saves
// the picture or writes a mail; without a window an alert stands for it.
class Sharing {
public:
    virtual ~Sharing() = default;
    static Sharing& StandIn();

    // The picture is a PNG file; the answer comes when the panel is closed.
    virtual Answer<> Share(std::string subject, std::string text, std::string panelTitle,
                           std::optional<Bytes> picture = {}) = 0;
};

} // namespace engine
