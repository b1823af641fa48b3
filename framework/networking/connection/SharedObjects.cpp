/*
 * Creates networked objects from templates: for this client's game, which then tells the other
 * players to create the same, or at another player's request, once it has been checked. Objects
 * whose view has its place in the room are entered in one map from view id to view, which lookups,
 * announcements to a single player and clean-up all work from. An entry leaves the map when its
 * view reports its destruction, or when the sweep of each frame finds its handle empty. Either way
 * its id is then released at the room client.
 */
#include "framework/networking/connection/SharedObjects.h"

#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/NetworkingView.h"
#include "framework/networking/connection/CallNames.h"
#include "framework/networking/connection/VeltranConnection.h"

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

namespace {

// Local and requested creation both end here. The rotation is normalized, so a quaternion from a
// caller or from the network need not have unit length. Null means that the template could not be
// loaded or gave no object.
Handle<SceneObject> CreateFromTemplate(const NetworkInstantiateData& data) {
    Ref<Template> source = resources.Load<Template>(data.templatePath);
    if (!source) {
        Log::WarningFormat("Can't load object at path '{0}'.", data.templatePath);
        return nullptr;
    }
    Handle<SceneObject> object = source->Create(data.position, data.rotation.Normalized());
    if (!object) Log::WarningFormat("The template '{0}' gave no object.", data.templatePath);
    return object;
}

// With the path "Cars/hatch" and the suffix "Remote" the others get "Cars/hatchRemote" if that
// template loads here, and otherwise "Cars/hatch". An empty suffix is not looked up.
std::string PathForOthers(const std::string& path, const std::string& suffix) {
    if (suffix.empty() || resources.Load<Template>(path + suffix)) return path + suffix;
    Log::WarningFormat("The template '{0}' has no variant '{1}'.", path, suffix);
    return path;
}

} // namespace

NetworkingView* SharedObjects::Find(int viewID) const {
    auto found = views.find(viewID);
    // The cast holds because Add is what fills the map, and it takes only a NetworkingView.
    auto* view = found == views.end() ? nullptr : static_cast<NetworkingView*>(found->second.Get());
    return view && view->IsInRoom() ? view : nullptr;
}

Handle<SceneObject> SharedObjects::Create(const NetworkInstantiateData& wanted, bool sceneObject,
                                          const std::string& variantSuffix) {
    if (!connection.Client().Current()) {
        Log::WarningFormat("'{0}' can't be created outside a room.", wanted.templatePath);
        return nullptr;
    }
    Handle<SceneObject> object = CreateFromTemplate(wanted);
    if (!object) return nullptr;
    std::string path = PathForOthers(wanted.templatePath, variantSuffix);
    auto tellOthers = [&](int viewID) {
        connection.Client().Call(online::Target::Others(), CallNames::Instantiate,
                                 {path, wanted.position, wanted.rotation, viewID});
    };

    Handle<NetworkingView> view = object->GetBelow<NetworkingView>(true);
    if (!view) {
        // An object without a view is announced with the id -1. The receiver then creates it
        // without looking for a view or listing it.
        tellOthers(-1);
        return object;
    }
    sceneObject ? view->InitializeAsSceneObject(connection, path) : view->Initialize(connection, path);
    if (!view->IsInRoom()) {
        Log::WarningFormat("'{0}' got no view, so the other players don't have it.", path);
        return object;
    }
    // The id exists only after the initialization above. The others are told before Add raises its
    // event, so what a listener sends about the view goes out after the announcement.
    tellOthers(view->viewID());
    Add(*view, *object);
    return object;
}

void SharedObjects::ShowOwnTo(int actorID) {
    for (const auto& entry : views) {
        const NetworkingView* view = Find(entry.first);
        if (!view || view->isScene() || !view->isMine()) continue;
        // The position and rotation are those of this moment, not those the object was created
        // with.
        connection.Client().Call(online::Target::One(actorID), CallNames::Instantiate,
                                 {view->TemplatePath(), view->Transform().Position(),
                                  view->Transform().Rotation(), view->viewID()});
    }
}

void SharedObjects::CreateOnRequest(const NetworkInstantiateData& request, int sender) {
    if (!IsAllowed(request)) {
        if (warnedSenders.insert(sender).second)
            Log::WarningFormat("Player {0} asked for '{1}' as view {2}, which is refused.", sender,
                               request.templatePath, request.viewID);
        return;
    }
    if (request.viewID < 0) return void(CreateFromTemplate(request));
    if (Find(request.viewID)) return Log::Info("View with this is allready exist?!?!?");
    const online::Room* room = connection.Client().Current();
    // An id for which the room lists no owner creates nothing.
    if (!room || !room->owners.contains(request.viewID)) return;

    Handle<SceneObject> object = CreateFromTemplate(request);
    Handle<NetworkingView> view = object ? object->GetBelow<NetworkingView>(true) : nullptr;
    if (!view) return;
    view->Initialize(request.viewID, connection, request.templatePath);
    if (view->IsInRoom()) Add(*view, *object);
}

bool SharedObjects::IsAllowed(const NetworkInstantiateData& request) {
    if (!allowed) allowed = LoadSharedTemplates();
    auto listed = allowed->find(request.templatePath);
    if (listed == allowed->end() || !IsBelievablePose(request.position, request.rotation)) return false;
    Ref<Template> source = resources.Load<Template>(request.templatePath);
    bool hasView = source && source->Root().GetBelow<NetworkingView>(true);
    // A template with a view needs an id, and one without a view needs a negative id. If the
    // template can't be loaded this check is passed over, and CreateFromTemplate logs the failure.
    if (source && hasView != (request.viewID >= 0)) return false;
    return online::IsSceneView(request.viewID) == (listed->second == ObjectSort::Scene);
}

void SharedObjects::Add(NetworkingView& view, SceneObject& root) {
    if (root.GetAllBelow<NetworkingView>(true).size() > 1)
        Log::WarningFormat("'{0}' has several views; those below its root are not supported.",
                           view.TemplatePath());
    // A newer view under the same id takes the place of the older one, which is why Forget
    // compares the pointers before it erases.
    views[view.viewID()] = &view;
    connection.objectInstantiated.Raise(&view);
}

void SharedObjects::Forget(const INetworkingView& destroyed) {
    auto found = views.find(destroyed.viewID());
    if (found == views.end()) return Log::Info("This view id don't exist in list?");
    if (found->second.Get() != &destroyed) return; // its id has a new bearer already
    views.erase(found);
    Release(destroyed.viewID());
}

void SharedObjects::ForgetDestroyed() {
    std::erase_if(views, [this](auto& entry) {
        // Forget has not removed this entry, so the id is released here instead.
        if (!entry.second) Release(entry.first);
        return !entry.second;
    });
}

// Nobody would move the copies of an object that its controller has destroyed, and its id would stay taken.
void SharedObjects::Release(int viewID) {
    online::RoomClient& client = connection.Client();
    // Only the controlling client ends the view for the room; the others just stop observing it.
    if (client.Controls(viewID)) client.Destroy(viewID);
    client.StopObserving(viewID);
}

void SharedObjects::DestroyWithoutCopy() {
    const online::Room* room = connection.Client().Current();
    if (!room) return;
    // The ids are collected first, so that the owners are not being walked while Destroy may
    // change them.
    std::vector<int> lost;
    for (auto [viewID, owner] : room->owners) {
        bool isOurs = online::IsSceneView(viewID) || owner == connection.myID();
        if (isOurs && !Find(viewID)) lost.push_back(viewID);
    }
    for (int viewID : lost) connection.Client().Destroy(viewID);
}

} // namespace Nembrio::Networking::VeltranCore
