#pragma once

#include "framework/networking/NetworkingTypes.h"

#include <optional>
#include <set>

namespace Nembrio::Networking::VeltranCore {

class SharedObjects;
class VeltranConnection;

// How a player who comes late gets all objects: he asks, and the master lists them. What is created meanwhile
// he takes as it comes; snapshots reach him only afterwards.
class FullSync {
public:
    FullSync(VeltranConnection& connection, SharedObjects& objects)
        : connection(connection), objects(objects) {}

    bool IsRunning() const { return isRunning; }
    bool WantsNewObjects() const;

    void Begin();
    // Asks again, gives up, or tells the end: a frame after it, when the new objects have started.
    void Update();
    void Answer(int requester);
    void TakeAnswer(const Value& answer);

    void OnJoined();
    void OnNormalStart();
    void OnMasterChanged();
    // Ids come round again, so a record of the answer may be of an earlier bearer of its id.
    void OnUnknownViewDestroyed(int viewID) { zombieViewIds.insert(viewID); }
    void OnViewAnnounced(int viewID) { zombieViewIds.erase(viewID); }

private:
    void Ask();
    void Succeed();

    VeltranConnection& connection;
    SharedObjects& objects;
    bool isRunning = false;
    bool syncDone = false; // this client has all objects
    std::optional<bool> untoldResult;
    double beganAt = 0; // real time
    double askedAt = 0;
    std::set<int> zombieViewIds;
};

} // namespace Nembrio::Networking::VeltranCore
