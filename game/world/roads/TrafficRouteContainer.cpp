#include "game/world/roads/TrafficRouteContainer.h"

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "game/common/GameplayEvents.h"
#include "game/world/roads/TrafficLineGroup.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficRouteContainer) {
    c.Base<Component>().FIELD(routes).FIELD(disabledGroups).FIELD(unguidedGroups);
}

namespace {

void Resolve(TrafficRoute& route) {
    auto isPavement = [](const std::string& guid) {
        return bool(TrafficLineGroup::FindGroup(PointType::Pavement, guid));
    };
    route.pointType =
        std::ranges::any_of(route.groupsGUIDS, isPavement) ? PointType::Pavement : PointType::Traffic;
    for (const std::string& guid : route.groupsGUIDS) {
        if (Handle<TrafficLineGroup> group = TrafficLineGroup::FindGroup(route.pointType, guid))
            route.groups.push_back(group);
        else
            LogWarning("Traffic group with GUID: " + guid + " not found!");
    }
}

} // namespace

void TrafficRouteContainer::CacheRoutes() {
    for (int i = 0; i < std::ssize(routes); ++i) {
        TrafficRoute& route = *routes[i];
        if (std::exchange(route.isResolved, true)) continue;
        if (route.groups.empty()) Resolve(route);
        for (const Ref<SpawnPoint>& spawnPoint : route.spawnPoints) {
            spawnPoint->routeId = i;
            if (!route.groups.empty() && std::size_t(spawnPoint->pointId) < route.groups[0]->points.size())
                spawnPoint->data = route.groups[0]->points[spawnPoint->pointId];
        }
    }
}

void TrafficRouteContainer::CloseStreets() {
    const auto containers = scenes.FindAll<TrafficRouteContainer>();
    for (int type = 0; type < PointTypeCount; ++type) {
        std::set<std::string> closed;
        for (const Handle<TrafficRouteContainer>& container : containers) {
            closed.insert(container->disabledGroups.begin(), container->disabledGroups.end());
            if (PointType(type) == PointType::GPS)
                closed.insert(container->unguidedGroups.begin(), container->unguidedGroups.end());
        }
        const auto& groups = TrafficLineGroup::TrafficLineGroups(PointType(type));
        for (const Handle<TrafficLineGroup>& group : groups) group->Disabled = closed.contains(group->GUID);
        for (const Handle<TrafficLineGroup>& group : groups) group->CacheNextGroups();
    }
}

void TrafficRouteContainer::OnCreated() {
    Lotmark::GameplayEvents::LevelPreload.Add(this, [] { CloseStreets(); });
}

} // namespace TrafficSystem
