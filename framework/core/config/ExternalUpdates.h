#pragma once

#include <string>

namespace Nembrio {

// For objects in configuration nodes that want a say in patches: these change them while the game runs.
class IExternalUpdateController {
public:
    virtual ~IExternalUpdateController() = default;
    virtual bool WantsExternalUpdates() const = 0; // false: no patch ever changes the object
};

// Is told once, after a patch has changed the object.
class IExternalUpdateNotifier {
public:
    virtual ~IExternalUpdateNotifier() = default;
    virtual void OnUpdatedExternally() = 0;
};

// An entry of a list that is known by a key. It stays itself when a patch adds others or takes them out, and
// returns when it is put back. Any other entry is what stands at its place.
class IKeyedEntry {
public:
    virtual ~IKeyedEntry() = default;
    virtual std::string EntryKey() const = 0;
};

// An object that was read from the whole configuration is told of each change to it: through this interface
// first, then through the next.
class IContainerUpdateWatcher {
public:
    virtual ~IContainerUpdateWatcher() = default;
    virtual void OwnerContainerUpdated() = 0;
};

class IPropertyTreeUpdateWatcher {
public:
    virtual ~IPropertyTreeUpdateWatcher() = default;
    virtual void OwnerPropertyTreeUpdated() = 0;
};

} // namespace Nembrio
