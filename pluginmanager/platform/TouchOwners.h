#pragma once

#include "pluginmanager/common/IProvider.h"

namespace PM {

// Whoever covers the game takes its touches. It gets them back when all have given them back or died, however
// often each took them.
class TouchOwners : public engine::Component {
    DESCRIBED(TouchOwners)

public:
    void Take(engine::Handle<engine::Component> owner);
    void GiveBack(engine::Handle<engine::Component> owner);
    void Follow(engine::Handle<IProvider> provider); // where it may take them

    void OnFrame() override { GiveBack(nullptr); } // what the dead had

private:
    std::vector<engine::Handle<engine::Component>> owners;
};

} // namespace PM
