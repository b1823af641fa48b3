#pragma once

#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace PM {

enum class PMNResourceType : std::int32_t { Texture = 0, TextAsset = 1, Mesh = 2 };

// Fetches each picture of promoted games once, keeps it for later starts and shares it among all who show it.
// A tag names a picture. Who only wants to show one takes a ResourceUse.
class PMNewResourceManager : public engine::Component {
    DESCRIBED(PMNewResourceManager)

public:
    using Resource = engine::Ref<engine::Described>;

    inline static engine::Event<const Resource&, const std::string&>
        ResourceLoadedEvent; // to everybody, for every tag
    inline static engine::Event<const std::string&> FailToLoadResourceEvent;

    // These answer whether it was taken: what is on screen is not replaced.
    static bool AddResourceFromOrvane(PMNResourceType type, const std::string& tag, const std::string& path);
    static bool AddResourceFromInternet(PMNResourceType type, const std::string& tag, const std::string& url,
                                        bool reloadIfExist);
    static bool AddResourceAsObject(PMNResourceType type, const std::string& tag, const Resource& object);
    static bool IsResourceExist(const std::string& tag);
    static void DeleteResource(const std::string& tag);

    static bool CacheOnlyOnDemand();
    static void SetCacheOnlyOnDemand(bool onlyOnDemand);

    // One use more for who asked. The answer is an event, perhaps inside the call.
    static void LoadResource(const std::string& tag, bool useFifo = true);
    static void ReleaseResource(const std::string& tag);
    static bool IsResourceLoaded(const std::string& tag);
    static Resource TryGetLoadedResource(const std::string& tag); // one use more unless it is none
};

} // namespace PM
