#pragma once

#include "framework/core/config/PropertyTree.h"

namespace Nembrio::Config {

// Keeps the last patch for later starts, as long as the delivered text stays the same and the game starts.
class PatchStore {
public:
    // The stored text; none when there is none. One that belongs to another build is dropped here.
    static std::optional<std::string> Load();
    static bool Knows(const std::string& patchText); // it is stored, or has been refused

    // The counter-patch tells what the patch hides of the delivered text.
    static void Save(const std::string& patchText, PropertyTree& counterPatch);
    static void SaveCounterPatch(PropertyTree& counterPatch);
    static void Drop();

    // Unless the core reports success from now on, the next start goes without the patch. One that has failed
    // twice is no longer stored, however often it comes; a single failure may have had another cause.
    static void PutOnTrial(const std::string& patchText);
    static void DropIfStartFailed();
};

} // namespace Nembrio::Config
