#pragma once

#include "tools/debug/window/Form.h"

namespace Lotmark::Performance {

// One tool of the debug window. It makes its rows anew at each opening, from what the game holds then.
class DebugPanel : public engine::Component {
    DESCRIBED(DebugPanel)

public:
    std::string id;
    bool isCheat = false; // stays shut in a room on a server

    virtual bool IsOffered() const { return true; } // in this run of the game
    virtual void Open();
    virtual void Close() { Object().SetActive(false); }

protected:
    virtual void Build(const Form&) {}
};

} // namespace Lotmark::Performance
