#pragma once

#include "framework/networking/Networking.h"
#include "framework/networking/connection/NetworkInstantiateData.h"
#include "framework/networking/connection/SharedTemplates.h"

#include <set>

namespace Nembrio::Networking {
class NetworkingView;
}

namespace Nembrio::Networking::VeltranCore {

class VeltranConnection;

// The networked objects of one connection: it creates them, here and on request, and lists their views.
class SharedObjects {
public:
    explicit SharedObjects(VeltranConnection& connection) : connection(connection) {}

    // A view that has ended stays until its object is destroyed, so a loop over them may end some.
    const ViewList& Views() const { return views; }
    NetworkingView* Find(int viewID) const; // none once it has ended

    engine::Handle<engine::SceneObject> Create(const NetworkInstantiateData& wanted, bool sceneObject,
                                               const std::string& variantSuffix);
    void ShowOwnTo(int actorID); // who ignores what he has already
    // Refuses what is not listed in SharedTemplates, with one warning for each sender.
    void CreateOnRequest(const NetworkInstantiateData& request, int sender);

    void Forget(const INetworkingView& destroyed);
    void ForgetDestroyed(); // an object that never was active goes without a word
    // Ends, for all players, the views of the scene and of its own whose objects this client does not have.
    void DestroyWithoutCopy();

private:
    bool IsAllowed(const NetworkInstantiateData& request);
    void Add(NetworkingView& view, engine::SceneObject& root);
    void Release(int viewID);

    VeltranConnection& connection;
    ViewList views;
    std::optional<SharedTemplates> allowed; // read at the first request
    std::set<int> warnedSenders;
};

} // namespace Nembrio::Networking::VeltranCore
