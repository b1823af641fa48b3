#pragma once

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

} // namespace Nembrio
