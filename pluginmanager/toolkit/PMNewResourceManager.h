#pragma once

#include "engine/render/Texture.h"
#include "pluginmanager/common/AbstractManager.h"
#include "pluginmanager/toolkit/ResourceIndex.h"

namespace PM {

// Fetches each picture of promoted games once, keeps it for later starts and shares it among all who show it.
// A tag names a picture. Who only wants to show one takes a ResourceUse.
class PMNewResourceManager : public AbstractManager {
    DESCRIBED(PMNewResourceManager)

public:
    using Resource = engine::Ref<engine::Described>;

    // To everybody, for every tag.
    inline static engine::Event<const Resource&, const std::string&> ResourceLoadedEvent;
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
    static void ReleaseResource(const std::string& tag); // also one that is still to come
    static bool IsResourceLoaded(const std::string& tag);
    static Resource TryGetLoadedResource(const std::string& tag); // one use more unless it is none

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Loaded {
        Resource object;
        int uses = 0;
    };
    struct Queued {
        std::string tag;
        int tries = 0;
        double due = 0; // real seconds; who asks for it need not wait so long
    };

    static engine::Handle<PMNewResourceManager> Instance() { return Shared<PMNewResourceManager>(); }

    bool Register(const std::string& tag, const PMResource& resource);
    void Forget(const std::string& tag);
    void Load(const std::string& tag, bool useFifo);
    void Deliver(const std::string& tag, const Resource& object); // all who wait for it

    void Enqueue(const std::string& tag, int tries);
    void Unqueue(const std::string& tag);
    void Hurry(const std::string& tag, bool useFifo);
    bool IsDue(const Queued& queued) const;
    void FetchNext();
    engine::Routine Fetch(std::string tag, std::string url, int tries);
    void PassOver(const std::string& url);
    void Keep(const std::string& tag, const engine::Ref<engine::Texture>& picture);
    void WriteFile(const std::string& tag, const engine::Ref<engine::Texture>& picture, engine::Bytes file);
    engine::Routine ReadStored(std::string tag);

    ResourceIndex index;
    bool isIndexChanged = false;
    engine::Answer<engine::FileResult> saving = engine::Answer<engine::FileResult>::Given({}); // the last one
    std::vector<Queued> queue; // what is still to be fetched, the next one first
    std::string fetching;      // one at a time
    engine::OrderedMap<std::string, Loaded> loaded;
    engine::OrderedMap<std::string, int> awaited;                          // how many wait for it
    engine::OrderedMap<std::string, engine::Ref<engine::Texture>> unsaved; // whose file is not written (yet)
};

} // namespace PM
