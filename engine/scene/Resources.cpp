/*
 * Loads resources in two halves and shares them through one locked shelf. Fetch looks up an entry
 * or reads its file on whichever thread calls; Load, on the main thread, waits for that, runs the
 * finishing step and marks the entry ready. ReadAhead does the first half only, and LoadLater
 * joins both through the pool and a post. A resource that cannot be read or finished leaves the
 * shelf, so the next request tries again.
 */
#include "engine/scene/Resources.h"

#include "engine/base/Check.h"
#include "engine/base/Files.h"
#include "engine/base/Guarded.h"
#include "engine/base/WorkerPool.h"
#include "engine/scene/TemplateReader.h"
#include "engine/scene/UnfinishedResource.h"

#include <condition_variable>
#include <mutex>

namespace engine {

namespace {

// Both pointers lead into memory owned elsewhere: the attributes of the class or the shelf's
// addedForms.
struct Form {
    const Class* type;
    const ReadFrom* how;
};

// An entry passes through these in order. When finishing fails, it goes back to Read with no
// resource, which means missing.
enum class Stage { Reading, Read, Finishing, Ready };

// Held by shared_ptr, so a thread that waits for an entry can still look at it after it has left
// the shelf.
struct Entry {
    const Class* type; // that was asked for
    Stage stage = Stage::Reading;
    Ref<Resource> resource = {};
    std::function<void(Resource&)> finish = {};
    // The thread that made the entry. Load compares it with its own to notice that it would wait
    // for itself.
    std::thread::id reader = std::this_thread::get_id();
};

// What is loaded, or on its way. The lock guards all of it; what is ready changes on the main thread only.
struct Shelf {
    std::mutex lock;
    std::condition_variable changed;
    std::unordered_multimap<std::string, std::shared_ptr<Entry>> entries;
    std::vector<std::pair<const Class*, ReadFrom>> addedForms;
    std::unordered_map<const Class*, std::vector<Form>> forms;

    std::shared_ptr<Entry> Find(const std::string& path, const Class& type) const {
        auto [entry, end] = entries.equal_range(path);
        for (; entry != end; ++entry) {
            const Entry& found = *entry->second;
            if (found.type == &type) return entry->second;
            // A resource of a derived class serves too, but only once it is ready: during Reading
            // another thread writes the field without the lock.
            if (found.stage == Stage::Ready && found.resource->GetClass().DerivesFrom(type))
                return entry->second;
        }
        return nullptr;
    }
    // Compares addresses, because one path can have entries of several types. An entry that is
    // already gone is no error.
    void Remove(const std::string& path, const Entry& removed) {
        auto [entry, end] = entries.equal_range(path);
        while (entry != end && entry->second.get() != &removed) ++entry;
        if (entry != end) entries.erase(entry);
    }
    // How files become resources of this class or of one derived from it.
    const std::vector<Form>& FormsOf(const Class& type) {
        // The list is built at the first request for a class and kept. A form added after that
        // would be missed.
        auto [entry, isNew] = forms.try_emplace(&type);
        if (!isNew) return entry->second;
        for (const Class* described : Registry::Classes()) {
            if (!described->DerivesFrom(type)) continue;
            for (const ReadFrom* how : described->GetAttributes().All<ReadFrom>()) {
                entry->second.push_back({described, how});
            }
            for (const auto& [target, how] : addedForms) {
                if (target == described) entry->second.push_back({described, &how});
            }
        }
        return entry->second;
    }
};

Shelf& TheShelf() {
    // Made at first use, so AddForm can be called while globals are still being initialised, in
    // whatever order. It is never destroyed.
    static Shelf& shelf = *new Shelf;
    return shelf;
}

std::string WithoutEnding(const std::string& name) {
    // Cuts at the first dot behind the last slash: "Cars/hatch.asset.xml" gives "Cars/hatch", and
    // dots in folder names stay. Without a slash, npos + 1 is 0 and the search begins at the
    // front.
    return name.substr(0, name.find('.', name.rfind('/') + 1));
}

// The first file of this path whatever its ending.
std::optional<Path> FindAny(const std::string& path) {
    std::size_t slash = path.rfind('/');
    std::string folder = slash == path.npos ? "" : path.substr(0, slash);
    // The dot belongs to the comparison, or "car" would also find "cart.png".
    std::string start = path.substr(slash + 1) + ".";
    for (const std::string& name : folders.ListContent(folder)) {
        if (name.starts_with(start)) return folders.FindContent(folder.empty() ? name : folder + "/" + name);
    }
    return std::nullopt;
}

Ref<Resource> ReadWith(const ReadFrom& form, const std::string& path) {
    // Endings are tried in order, and for each the whole file comes before a part of one. The
    // first file found settles the result for this form, even if its reader returns none.
    for (const std::string& ending : form.endings) {
        std::optional<Path> file = ending.empty() ? FindAny(path) : folders.FindContent(path + ending);
        if (file && form.read) return form.read(*file);
        std::size_t slash = form.readPart ? path.rfind('/') : path.npos;
        // Shortens the path from the right. For "Cars/hatch/model/Hood1" it tries
        // "Cars/hatch/model" with part "Hood1", then "Cars/hatch" with "model/Hood1", then "Cars"
        // with "hatch/model/Hood1". The test for 0 keeps slash - 1 from wrapping round at a
        // leading slash.
        for (; slash != path.npos && slash > 0; slash = path.rfind('/', slash - 1)) {
            file = folders.FindContent(path.substr(0, slash) + ending);
            if (file) return form.readPart(*file, std::string_view(path).substr(slash + 1));
        }
    }
    return nullptr;
}

// A record of described fields. They are set on the main thread, because they may name other resources.
Ref<Resource> ReadAsset(const std::string& path, const Class& wanted,
                        std::function<void(Resource&)>& finish) {
    std::optional<Path> file = folders.FindContent(path + ".asset.xml");
    if (!file) return nullptr;
    std::shared_ptr<const XmlNode> document = ReadXmlFile(*file);
    const XmlNode* top = document->Root();
    const Class* type = top ? Registry::FindAny(top->name) : nullptr;
    // The top element names the class. A file that names no resource class is an error, while a
    // resource of another class than the wanted one just counts as not found.
    if (!type || !type->DerivesFrom<Resource>()) {
        throw std::runtime_error(file->string() + ": " + (top ? top->name : "nothing") + " is no data asset");
    }
    if (!type->DerivesFrom(wanted)) return nullptr;
    TemplateReader::ReadAheadFields(*top, *type);
    // The lambda holds the document because top points into it and is read only later, in Load.
    finish = [document, top, name = file->string()](Resource& resource) {
        XmlFields(name, nullptr).Read(*top, resource.GetClass(), resource.Data());
    };
    return As<Resource>(type->Create());
}

void ReadInto(Entry& entry, const std::string& path, const std::vector<Form>& forms) {
    Guarded("resource " + path, [&] {
        // The first form that yields a resource wins, and its finishing step stays with the entry.
        // An exception ends the whole search, so later forms are not tried.
        for (const Form& form : forms) {
            entry.resource = ReadWith(*form.how, path);
            entry.finish = form.how->finish;
            if (entry.resource) return;
        }
        // The last resort, for classes without forms as well as for those whose forms found
        // nothing.
        entry.resource = ReadAsset(path, *entry.type, entry.finish);
    });
}

// The entry for the resource, read by this call if nobody else did. None when there is no such file.
std::shared_ptr<Entry> Fetch(const std::string& path, const Class& type) {
    Shelf& shelf = TheShelf();
    std::unique_lock guard(shelf.lock);
    // The entry may be at any stage, even still being read by another thread. Load waits for it;
    // ReadAhead does not.
    if (std::shared_ptr<Entry> found = shelf.Find(path, type)) return found;
    auto entry = std::make_shared<Entry>(Entry{&type});
    // On the shelf before the reading begins, so that others who ask meanwhile find it and do not
    // read the file a second time.
    shelf.entries.emplace(path, entry);
    const std::vector<Form>& forms = shelf.FormsOf(type);
    // Files are read without the lock, so other threads can go on. The reference to the forms
    // stays valid: the map does not move its elements, and a finished list is not changed again.
    guard.unlock();
    ReadInto(*entry, path, forms);
    guard.lock();
    entry->stage = Stage::Read;
    // A missing file is not remembered. Threads that wait hold the entry themselves and see that
    // its resource is empty.
    if (!entry->resource) shelf.Remove(path, *entry);
    // Waiters for different entries share this one condition, so all must wake and look at their
    // own.
    shelf.changed.notify_all();
    return entry;
}

Ref<Resource> ReadTextFile(const Path& file) {
    Ref<TextResource> made = Make<TextResource>();
    std::optional<std::string> text = ReadText(file);
    if (!text) return nullptr;
    made->text = std::move(*text);
    return made;
}

Ref<Resource> ReadBytesFile(const Path& file) {
    Ref<BytesResource> made = Make<BytesResource>();
    std::optional<Bytes> bytes = ReadBytes(file);
    if (!bytes) return nullptr;
    made->bytes = std::move(*bytes);
    return made;
}

} // namespace

Resources& resources = *new Resources;

DESCRIBE(Resource) {
    c.Name("Resource");
}
DESCRIBE(TextResource) {
    c.Name("TextResource").Base<Resource>();
    c.With(ReadFrom{{".txt", ".xml", ".json", ".csv", ".html"}, ReadTextFile});
}
DESCRIBE(BytesResource) {
    c.Name("BytesResource").Base<Resource>();
    // The empty ending goes through FindAny, so the first listed file of that name is taken.
    c.With(ReadFrom{{""}, ReadBytesFile});
}

Ref<Resource> Resources::Load(std::string_view name, const Class& type) {
    Check(IsMainThread(), "resources are loaded on the main thread; see ReadAhead");
    std::string path(name);
    std::shared_ptr<Entry> entry = Fetch(path, type);
    Shelf& shelf = TheShelf();
    {
        std::unique_lock guard(shelf.lock);
        // The resource is asked for from within its own reading or finishing, as in a cycle of
        // references. Waiting would never end, since this very thread has to complete it, so the
        // inner call gets none.
        bool needsItself = entry->stage == Stage::Finishing ||
                           (entry->stage == Stage::Reading && entry->reader == std::this_thread::get_id());
        if (needsItself) return nullptr;
        shelf.changed.wait(guard, [&] { return entry->stage != Stage::Reading; });
        if (entry->stage == Stage::Ready || !entry->resource) return entry->resource;
        // Set under the lock, so TakeUnfinished no longer takes the resource and a nested Load
        // recognises the cycle.
        entry->stage = Stage::Finishing;
    }
    entry->resource->path = path;
    // Runs without the lock, because finishing may load other resources and the mutex cannot be
    // locked twice by one thread.
    if (entry->finish && !Guarded("resource " + path, [&] { entry->finish(*entry->resource); }))
        entry->resource = nullptr;
    std::lock_guard guard(shelf.lock);
    // Frees what the step captured, such as the XML document of a data asset.
    entry->finish = nullptr;
    entry->stage = entry->resource ? Stage::Ready : Stage::Read;
    if (!entry->resource) shelf.Remove(path, *entry);
    return entry->resource;
}

void Resources::ReadAhead(std::string_view path, const Class& type) {
    Fetch(std::string(path), type);
}

Ref<Resource> TakeUnfinished(std::string_view name, const Class& type,
                             const std::function<bool(const Resource&)>& isWanted) {
    std::string path(name);
    Shelf& shelf = TheShelf();
    std::lock_guard guard(shelf.lock);
    std::shared_ptr<Entry> entry = shelf.Find(path, type);
    if (!entry || entry->stage != Stage::Read || !entry->resource) return nullptr;
    // Only the exact class will do, not a derived one. isWanted is called under the lock and must
    // not ask for resources itself.
    if (&entry->resource->GetClass() != &type || !isWanted(*entry->resource)) return nullptr;
    // The finishing step is not run for the taker, and a later Load of the path reads the file
    // anew.
    shelf.Remove(path, *entry);
    return entry->resource;
}

void Resources::LoadLater(std::string_view path, const Class& type,
                          std::function<void(Ref<Resource>)> loaded) {
    // The path is copied, because the caller's view may be gone when the pool gets to it; the
    // class is kept by reference and must live on.
    RunOnPool([=, this, path = std::string(path), &type] {
        ReadAhead(path, type);
        // Load insists on the main thread, hence the post. The callback is also called for a
        // missing resource, with none.
        Post([=, this, &type] { loaded(Load(path, type)); });
    });
}

std::vector<std::string> Resources::Names(std::string_view folder) const {
    std::vector<std::string> names;
    for (const std::string& name : folders.ListContent(folder)) {
        if (name.find('.') == name.npos) continue; // a folder
        std::string path = folder.empty() ? "" : std::string(folder) + "/";
        path += WithoutEnding(name);
        // Files that differ only in their ending give one path. Only the last path is compared, so
        // this relies on such files being neighbours in the listing.
        if (names.empty() || names.back() != path) names.push_back(std::move(path));
    }
    return names;
}

void Resources::Add(std::string path, Ref<Resource> resource) {
    resource->path = path;
    Shelf& shelf = TheShelf();
    std::lock_guard guard(shelf.lock);
    // Ready at once: a resource made by code has no finishing step, and Load returns it as it is.
    auto entry = std::make_shared<Entry>(Entry{&resource->GetClass(), Stage::Ready, resource});
    if (auto old = shelf.Find(path, resource->GetClass())) shelf.Remove(path, *old);
    shelf.entries.emplace(std::move(path), std::move(entry));
}

// What a freed resource held is free only after the end of the frame, so this goes on until nothing leaves.
Answer<> Resources::FreeUnused() {
    FreeingUnused.Raise();
    Answer<> answer;
    // The lambda gets itself as a parameter, since it cannot name itself. The copies in the posts
    // keep it and the answer alive after this method has returned.
    auto drop = [answer](const auto& self) -> void {
        std::unique_lock guard(TheShelf().lock);
        std::size_t dropped = std::erase_if(TheShelf().entries, [](auto& item) {
            Entry& entry = *item.second;
            // Entries that are still being read or finished are in use by a loading call.
            if (entry.stage != Stage::Ready) return false;
            // Tests for other holders by letting go: if the handle is empty afterwards, the shelf
            // had the last reference and the entry goes. Otherwise the reference is put back.
            Handle<Resource> left = entry.resource;
            entry.resource = nullptr;
            if (!left) return true;
            entry.resource = Ref<Resource>(left.Get());
            return false;
        });
        // If A holds B, one pass drops A, a later one B, and the answer comes with the first pass
        // that drops nothing.
        if (dropped == 0)
            answer.Give();
        else
            Post([self] { Post([self] { self(self); }); });
    };
    drop(drop);
    return answer;
}

bool Resources::AddForm(const Class& type, ReadFrom form) {
    // Takes no lock, and forms point into this vector. It must not grow once FormsOf has used it.
    TheShelf().addedForms.emplace_back(&type, std::move(form));
    // The result lets a global variable be initialised with the call, which runs it before main.
    return true;
}

} // namespace engine
