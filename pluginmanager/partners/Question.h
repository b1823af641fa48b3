#pragma once

#include "engine/device/DialogScreen.h"

namespace partners {

// What a partner asks the player. Partner, title and yes are keys; the rest is shown as it stands, and what
// is empty is left out.
struct Question {
    std::string partner;
    std::string title;
    std::string picture; // its address
    std::string name;    // of an account, or the headline of what is sent
    std::string text;
    std::string link;
    std::string people; // who gets it
    std::string yes;
};

// Asks it; the player may always answer "Not now".
engine::Answer<bool> AskPlayer(Question question);

} // namespace partners
