#pragma once

#include "engine/base/Handle.h"
#include "engine/base/Quaternion.h"

namespace Kordyn {

class TowObject;

// Remembers what the player has on the hook while his truck is made anew.
struct TowControllerManager {
    inline static bool HookAvailable = false; // something is hooked, or was when the truck went
    inline static engine::Handle<TowObject> Parent;
    inline static engine::Vector3 TrailerPosition; // when the truck went
    inline static engine::Quaternion TrailerRotation;

    static void Clear() {
        HookAvailable = false;
        Parent = nullptr;
    }
};

} // namespace Kordyn
