/*
 * Keeps an index of tagged resources and hands them out with a count of their uses. Pictures from
 * the net wait in a queue, are fetched one at a time and written to files, from which later
 * requests read them. Load counts each request in awaited; Deliver then settles all requests for a
 * tag together, by moving their count to loaded or by raising the failure event. Pictures whose
 * file isn't written yet are served from unsaved. OnFrame saves the changed index and starts the
 * next download.
 */
#include "pluginmanager/toolkit/PMNewResourceManager.h"

#include "engine/base/Background.h"
#include "engine/base/Clock.h"
#include "engine/base/FilesLater.h"
#include "engine/base/Text.h"
#include "engine/net/Address.h"
#include "engine/net/Web.h"
#include "engine/render/Mesh.h"
#include "engine/render/PictureFile.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/XmlLoader.h"

namespace PM {

using namespace engine;

DESCRIBE(PMNewResourceManager) {
    c.Base<AbstractManager>();
}

namespace {

void LogResource(const std::string& tag, std::string_view what) {
    PMLogger::Info([&] { return "PMNewResourcesManager RESOURCE " + tag + " " + std::string(what); });
}

Ref<Described> FromContent(const PMResource& resource) {
    switch (resource.type) {
    case PMNResourceType::Texture: return resources.Load<Texture>(resource.path);
    case PMNResourceType::TextAsset: return resources.Load<TextResource>(resource.path);
    case PMNResourceType::Mesh: return resources.Load<Mesh>(resource.path);
    }
    return nullptr;
}

// The port counts too, and an address that can't be parsed matches nothing, not even itself.
bool AreOfOneServer(std::string_view one, std::string_view other) {
    std::optional<Address> first = Address::Parse(one), second = Address::Parse(other);
    return first && second && first->host == second->host && first->port == second->port;
}

// None for anything but a picture.
Answer<Ref<Texture>> Decode(Bytes file) {
    // The bytes move into the task, so they live as long as the decoding does.
    return InBackground([file = std::move(file)] {
        Ref<Texture> picture = ReadPictureNow(file);
        if (picture) picture->SetWrap(TextureWrap::Clamp);
        return picture;
    });
}

} // namespace

void PMNewResourceManager::OnCreated() {
    index = ResourceIndex::Load();
    for (const auto& [tag, resource] : index.resources) {
        // An entry that is still a Url has no file yet, so it queues again with no failed tries.
        if (resource.place == PMNResourcePlace::Url) Enqueue(tag, 0);
    }
}

void PMNewResourceManager::OnFrame() {
    // One save runs at a time. Changes made meanwhile leave the flag set and go out together with
    // the next save.
    if (isIndexChanged && saving.IsDone()) {
        saving = index.Save();
        isIndexChanged = false;
    }
    if (!queue.empty() && fetching.empty()) FetchNext();
}

bool PMNewResourceManager::AddResourceFromOrvane(PMNResourceType type, const std::string& tag,
                                                 const std::string& path) {
    return Instance()->Register(tag, {type, PMNResourcePlace::Content, path});
}

// True means that the tag is registered or already has its file, not that a download has
// succeeded. For types other than Texture, Enqueue only logs and queues nothing.
bool PMNewResourceManager::AddResourceFromInternet(PMNResourceType type, const std::string& tag,
                                                   const std::string& url, bool reloadIfExist) {
    Handle<PMNewResourceManager> self = Instance();
    const PMResource* old = self->index.resources.Find(tag);
    if (old && old->place == PMNResourcePlace::File && !reloadIfExist) {
        LogResource(tag, "IS EXIST AND NO NEED TO DOWNLOAD HIM AGAIN");
        return true;
    }
    if (!self->Register(tag, {type, PMNResourcePlace::Url, url})) return false;
    self->Enqueue(tag, 0);
    return true;
}

bool PMNewResourceManager::AddResourceAsObject(PMNResourceType type, const std::string& tag,
                                               const Resource& object) {
    // The class has to be Texture itself; one derived from it is refused.
    bool isPicture = object && &object->GetClass() == &ClassOf<Texture>();
    if (!isPicture) {
        LogResource(tag, "HAVE TYPE THAT IS NOT RECOGNIZED, PM WILL NOT ADD THIS RESOURCE");
        return false;
    }
    Handle<PMNewResourceManager> self = Instance();
    if (!self->Register(tag, {type, PMNResourcePlace::File, "/" + tag})) return false;
    auto picture = As<Texture>(object);
    self->Keep(tag, picture);
    // Packing takes as long as several frames.
    std::span<const Color32> pixels = picture->Pixels();
    // The packer gets its own copy of the pixels, so that the picture can be used and changed
    // while the task runs.
    auto copy = Make<Texture>(picture->Width(), picture->Height(), std::vector(pixels.begin(), pixels.end()));
    InBackground([copy] { return WritePng(*copy); }).Then(self.Get(), [=](const Answer<Bytes>& packed) {
        // The tag may have been deleted or given another picture during the packing. The result is
        // then dropped, as it would overwrite what is newer.
        const Ref<Texture>* kept = self->unsaved.Find(tag);
        if (kept && *kept == picture) self->WriteFile(tag, picture, packed.Value());
    });
    return true;
}

bool PMNewResourceManager::Register(const std::string& tag, const PMResource& resource) {
    if (!ResourceIndex::IsGoodTag(tag)) {
        LogWarning("a promoted picture can't be called '" + tag + "'");
        return false;
    }
    // A tag in use can't be replaced, since its holders share the loaded entry and its count.
    if (loaded.Contains(tag)) {
        LogResource(tag, "IS IN USE, ADDING RESOURCE IMPOSSIBLE");
        return false;
    }
    // Removes the old file, queue entry and unsaved picture, and also sets isIndexChanged, so the
    // new entry is saved without doing so here.
    Forget(tag);
    index.resources.Set(tag, resource);
    return true;
}

void PMNewResourceManager::Forget(const std::string& tag) {
    // The entry has to be read before it is erased, as it tells whether there is a file to delete.
    // Requests in awaited are left alone; settling them is up to the caller.
    const PMResource* resource = index.resources.Find(tag);
    bool hasFile = resource && resource->place == PMNResourcePlace::File;
    if (hasFile && !Delete(ResourceIndex::FileOf(tag))) LogResource(tag, "KEEPS ITS FILE");
    unsaved.Erase(tag);
    Unqueue(tag);
    index.resources.Erase(tag);
    isIndexChanged = true;
}

bool PMNewResourceManager::IsResourceExist(const std::string& tag) {
    return Instance()->index.resources.Contains(tag);
}

void PMNewResourceManager::DeleteResource(const std::string& tag) {
    Handle<PMNewResourceManager> self = Instance();
    if (!IsResourceExist(tag)) return LogResource(tag, "IS NOT EXIST, DELETING RESOURCE IMPOSSIBLE");
    if (IsResourceLoaded(tag)) return LogResource(tag, "IS IN USE, DELETING RESOURCE IMPOSSIBLE");
    self->Forget(tag);
    // Whoever still waits for the tag is told that it failed. If nobody does, this does nothing.
    self->Deliver(tag, nullptr);
}

bool PMNewResourceManager::CacheOnlyOnDemand() {
    return Instance()->index.cacheOnlyOnDemand;
}

void PMNewResourceManager::SetCacheOnlyOnDemand(bool onlyOnDemand) {
    Instance()->index.cacheOnlyOnDemand = onlyOnDemand;
}

void PMNewResourceManager::LoadResource(const std::string& tag, bool useFifo) {
    PMLogger::Info([&] { return "LoadResource: " + tag; });
    Instance()->Load(tag, useFifo);
}

// Answers from the quickest source that has the tag: loaded, unsaved, content, and only then a
// file or the net. Except for a loaded tag, the answer comes through Deliver.
void PMNewResourceManager::Load(const std::string& tag, bool useFifo) {
    if (Loaded* found = loaded.Find(tag)) {
        ++found->uses;
        return ResourceLoadedEvent.Raise(Resource(found->object), tag);
    }
    const PMResource* resource = index.resources.Find(tag);
    if (!resource) PMLogger::Info([&] { return "DON'T HAVE RESOURCE: " + tag; });
    // Counted before any Deliver, which ignores tags that nobody awaits.
    bool isFirst = ++awaited[tag] == 1;
    if (!resource) return Deliver(tag, nullptr);
    // Looked up before the place, because the index says File as soon as the picture is kept, when
    // the file may not exist yet.
    if (const Ref<Texture>* picture = unsaved.Find(tag)) return Deliver(tag, *picture);
    if (resource->place == PMNResourcePlace::Content) return Deliver(tag, FromContent(*resource));
    if (resource->type != PMNResourceType::Texture) {
        PMLogger::Info([&] { return "PMNewResourceManager CAN'T LOAD RESOURCE " + tag; });
        return Deliver(tag, nullptr);
    }
    if (resource->place == PMNResourcePlace::Url) return Hurry(tag, useFifo);
    // Later requests join the first read. Three calls before it ends make awaited 3, read the file
    // once, and leave a loaded entry with 3 uses.
    if (isFirst) Start(ReadStored(tag));
}

void PMNewResourceManager::Deliver(const std::string& tag, const Resource& object) {
    const int* waiting = awaited.Find(tag);
    if (!waiting) return;
    int uses = *waiting;
    // Erased before the events, so that a listener that asks for the tag again starts a new count.
    awaited.Erase(tag);
    if (!object) return FailToLoadResourceEvent.Raise(tag);
    loaded.Set(tag, {object, uses});
    ResourceLoadedEvent.Raise(object, tag);
}

// Gives back one use, or withdraws one request that is still waiting. A download that has begun
// goes on regardless.
void PMNewResourceManager::ReleaseResource(const std::string& tag) {
    Handle<PMNewResourceManager> self = Instance();
    if (Loaded* found = self->loaded.Find(tag)) {
        if (--found->uses == 0) self->loaded.Erase(tag);
    } else if (int* waiting = self->awaited.Find(tag)) {
        if (--*waiting == 0) self->awaited.Erase(tag);
    }
}

bool PMNewResourceManager::IsResourceLoaded(const std::string& tag) {
    return Instance()->loaded.Contains(tag);
}

// Gives an answer at once and raises no event. Only content can be loaded this way; a picture from
// a file or the net is found only if it is loaded already. Each object returned counts as a use
// and needs a ReleaseResource.
PMNewResourceManager::Resource PMNewResourceManager::TryGetLoadedResource(const std::string& tag) {
    Handle<PMNewResourceManager> self = Instance();
    if (Loaded* found = self->loaded.Find(tag)) {
        ++found->uses;
        return found->object;
    }
    const PMResource* resource = self->index.resources.Find(tag);
    if (!resource) PMLogger::Info([&] { return "PMNewResourcesManager DON'T HAVE RESOURCE " + tag; });
    if (!resource || resource->place != PMNResourcePlace::Content) return nullptr;
    Resource object = FromContent(*resource);
    if (object) self->loaded.Set(tag, {object, 1});
    return object;
}

// Behind all that have failed less often, or as often. What keeps failing waits longer each time.
void PMNewResourceManager::Enqueue(const std::string& tag, int tries) {
    const PMResource* resource = index.resources.Find(tag);
    if (!resource || resource->type != PMNResourceType::Texture)
        return LogResource(tag, "HAVE TYPE NOT SUPPORTED TO DOWNLOAD");
    constexpr double firstWait = 5, longestWait = 3600; // seconds
    // The wait doubles with each failure: 5 seconds after the first, 10 after the second, 2560
    // after the tenth. The eleventh would give 5120 and is held at 3600.
    double wait = tries == 0 ? 0 : std::min(std::ldexp(firstWait, tries - 1), longestWait);
    auto behind = std::ranges::find_if(queue, [&](const Queued& queued) { return queued.tries > tries; });
    queue.insert(behind, {tag, tries, Clock::RealTime() + wait});
}

void PMNewResourceManager::Unqueue(const std::string& tag) {
    std::erase_if(queue, [&](const Queued& queued) { return queued.tag == tag; });
}

// What is asked for comes before all else: in turn, or before the others that were asked for.
void PMNewResourceManager::Hurry(const std::string& tag, bool useFifo) {
    // Nothing to do for a tag that is being fetched, as Fetch delivers to all who wait by then.
    if (fetching == tag) return;
    Unqueue(tag);
    // If A and B are awaited and C is not, D makes A, B, D, C with useFifo and D, A, B, C without.
    auto place = queue.begin();
    while (useFifo && place != queue.end() && awaited.Contains(place->tag)) ++place;
    queue.insert(place, {tag, 0, 0});
}

// A tag that somebody awaits ignores both its wait and cacheOnlyOnDemand. Others need their wait
// to be over, and after a failure also a PMNRM_AUTOMATIC_CACHE that isn't "FALSE".
bool PMNewResourceManager::IsDue(const Queued& queued) const {
    if (awaited.Contains(queued.tag)) return true;
    if (index.cacheOnlyOnDemand || queued.due > Clock::RealTime()) return false;
    return queued.tries == 0 ||
           !EqualsIgnoringCase(PluginManager::GetRemoteParameter("PMNRM_AUTOMATIC_CACHE"), "FALSE");
}

void PMNewResourceManager::FetchNext() {
    auto next = std::ranges::find_if(queue, [&](const Queued& queued) { return IsDue(queued); });
    if (next == queue.end()) return;
    // Copied, because erasing the entry invalidates the iterator.
    Queued chosen = *next;
    queue.erase(next);
    fetching = chosen.tag;
    // The index has each queued tag, since Forget takes a tag out of both.
    Start(Fetch(chosen.tag, index.resources.At(chosen.tag).path, chosen.tries));
}

// Tag and url are taken by value, as the routine outlives the call that started it.
Routine PMNewResourceManager::Fetch(std::string tag, std::string url, int tries) {
    PMLogger::Info([&] { return "PMNewResourcesManager START DOWNLOAD RESOURCE " + tag; });
    constexpr double longestSilence = 4; // seconds, in which all others wait
    HttpRequest request = Web::Request(url);
    request.stallLimit = longestSilence;
    Answer<HttpAnswer> download = Web::Send(std::move(request));
    HttpAnswer answer = co_await download;
    Ref<Texture> picture;
    if (answer.Ok()) {
        Answer<Ref<Texture>> decoding = Decode(answer.body);
        picture = co_await decoding;
    }
    // Cleared before the early return below, or OnFrame would never start another download.
    fetching.clear();
    const PMResource* resource = index.resources.Find(tag);
    // The index may have changed during the waits. The result is then dropped: a deletion has
    // already answered those who waited, and a new url has its own place in the queue.
    bool isReplaced = !resource || resource->place != PMNResourcePlace::Url || resource->path != url;
    if (isReplaced) co_return;
    Unqueue(tag); // it was registered once more meanwhile
    if (picture)
        PMLogger::Info(
            [&] { return "ResourceDownloadComplete: " + tag + " - " + XmlLoader::DeleteUrlParameters(url); });
    else
        PMLogger::Warning([&] { return "PMNewResourcesManager WARNING DOWNLOAD RESOURCE " + tag; });
    // A url for which IsContent holds gets no file. Its entry stays a Url and is fetched again
    // when it is next asked for.
    if (picture && !Web::IsContent(url)) {
        Keep(tag, picture);
        WriteFile(tag, picture, std::move(answer.body));
    }
    // Queued before Deliver raises its event. A listener that asks again at once makes Hurry
    // replace this entry; in the other order the tag would be queued twice.
    if (!picture) Enqueue(tag, tries + 1);
    Deliver(tag, picture);
    if (answer.fault == HttpFault::TimedOut) PassOver(url);
}

// A server that kept silent once is not asked for its other pictures now, as each would cost the same wait.
void PMNewResourceManager::PassOver(const std::string& url) {
    // Walks over a copy, because Unqueue, Enqueue and the listeners of Deliver change the queue.
    for (const Queued& queued : std::vector(queue)) {
        const PMResource* resource = index.resources.Find(queued.tag);
        // Entries that are already waiting after a failure are left alone, or they would be set
        // back further without having been tried.
        if (!resource || !AreOfOneServer(resource->path, url) || queued.due > Clock::RealTime()) continue;
        Unqueue(queued.tag);
        Enqueue(queued.tag, queued.tries + 1);
        Deliver(queued.tag, nullptr);
    }
}

// Until its file is written, and when it can't be, the picture stays in memory.
void PMNewResourceManager::Keep(const std::string& tag, const Ref<Texture>& picture) {
    index.resources.Set(tag, {PMNResourceType::Texture, PMNResourcePlace::File, "/" + tag});
    isIndexChanged = true;
    unsaved.Set(tag, picture);
}

void PMNewResourceManager::WriteFile(const std::string& tag, const Ref<Texture>& picture, Bytes file) {
    WriteBytesLater(ResourceIndex::FileOf(tag), std::move(file))
        .Then(this, [this, tag, picture](const Answer<FileResult>& written) {
            // Only the picture that was written is let go. If the tag has received another one
            // meanwhile, that one stays until its own file is done.
            const Ref<Texture>* kept = unsaved.Find(tag);
            if (!written.Value())
                LogWarning("RESOURCE '" + tag + "' CAN'T BE SAVED on disk! Keeping in MEMORY. " +
                           written.Value().Why());
            else if (kept && *kept == picture)
                unsaved.Erase(tag);
        });
}

// A file that is gone or damaged is forgotten, so that it can be fetched anew.
Routine PMNewResourceManager::ReadStored(std::string tag) {
    Answer<std::optional<Bytes>> reading = ReadBytesLater(ResourceIndex::FileOf(tag));
    std::optional<Bytes> file = co_await reading;
    // A file that can't be read becomes empty bytes, so that missing and damaged files take the
    // same way.
    Answer<Ref<Texture>> decoding = Decode(file.value_or(Bytes()));
    Ref<Texture> picture = co_await decoding;
    // Forgotten before the failure is told, so that a listener can register the tag again without
    // losing the new entry.
    if (!picture) Forget(tag);
    Deliver(tag, picture);
}

} // namespace PM
