/*
 * Binds an object to one view id in the client's room. Attach registers the observed component's
 * snapshot callbacks, with End as the closing one. Before Attach and after End the connection is
 * null, and ownerID answers from its cached owner.
 */
#include "framework/networking/connection/VeltranView.h"

#include "framework/networking/NetworkingView.h"
#include "framework/networking/connection/VeltranConnection.h"

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

DESCRIBE(VeltranView) {
    c.Base<Component>();
}

void VeltranView::Attach(VeltranConnection& to, int viewID, NetworkingView& observed) {
    connection = &to;
    id = viewID;
    owner = online::CreatorOf(id);
    online::ViewObserver observer = {.write = {&observed, &NetworkingView::WriteSnapshot},
                                     .read = {&observed, &NetworkingView::ReadSnapshot},
                                     .ended = {this, &VeltranView::End}};
    online::Group group = allowConnectAfterGameStart ? VeltranConnection::ConnectAfterStartGroup : 0;
    // A refused observation ends the view right here, so IsInRoom can already be false when Attach
    // returns.
    if (!to.Client().Observe(id, group, std::move(observer))) End();
}

int VeltranView::ownerID() const {
    if (!online::IsSceneView(id) || !connection) return owner; // only scene views change hands
    if (const online::Room* room = connection->Client().Current()) {
        // An id the room doesn't list leaves the cached owner as it was.
        if (auto found = room->owners.find(id); found != room->owners.end()) owner = found->second;
    }
    return owner;
}

void VeltranView::End() {
    connection = nullptr;
    Object().Destroy();
}

} // namespace Nembrio::Networking::VeltranCore
