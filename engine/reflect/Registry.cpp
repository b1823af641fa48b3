#include "engine/reflect/Registry.h"

#include "engine/base/CallStack.h"
#include "engine/base/Check.h"
#include "engine/base/Log.h"
#include "engine/reflect/Describe.h"

#include <mutex>
#include <sstream>
#include <unordered_map>

namespace engine {

namespace {

struct Note {
    Class* record;
    const std::type_info* type;
    const char* file;
    void (*fill)(Class&);
};

struct Module {
    std::string folder;
    std::string firstPart;
    std::string name;
};

struct Books {
    std::vector<Note> notes;
    std::vector<Module> modules;
    std::vector<const Class*> classes;
    std::unordered_map<std::string, const Class*> byName;      // full, stored and former names
    std::unordered_map<std::string, const Class*> byShortName; // none where several share one
    std::vector<Class*> unnamedGenerics;                       // those inside others stand before them
    std::mutex genericsLock; // the first use of a generic may happen on any thread
    std::unordered_map<std::string, const Class*> generics;
    std::map<std::string, const Class*> genericsInOrder; // by stored name
    bool described = false;
    bool named = false; // the names of all classes are final
};

Books& TheBooks() {
    static auto* books = new Books; // DESCRIBE fills it before `main`
    return *books;
}

std::string FolderOf(std::string_view file) {
    std::size_t end = file.find_last_of('/');
    return std::string(end == file.npos ? "" : file.substr(0, end));
}

// Rooms in the order of the build's own list; folders outside it, such as tests, come last.
std::size_t RankOf(const std::string& folder) {
    static const std::vector<std::string> rooms = [] {
        std::istringstream list(ROOM_ORDER);
        std::vector<std::string> found;
        for (std::string room; list >> room;) found.push_back(room);
        return found;
    }();
    for (std::size_t i = 0; i < rooms.size(); ++i) {
        if (folder == rooms[i] || folder.starts_with(rooms[i] + "/")) return i;
    }
    return rooms.size();
}

// By room, then by full name.
void SortByRoom(std::vector<const Class*>& classes) {
    std::vector<std::tuple<std::size_t, std::string_view, const Class*>> ranked;
    for (const Class* described : classes) {
        ranked.emplace_back(RankOf(described->Room()), described->Name(), described);
    }
    std::ranges::sort(ranked);
    std::ranges::transform(ranked, classes.begin(), [](const auto& entry) { return std::get<2>(entry); });
}

std::string NameFromType(const std::type_info& type) {
    std::string name = ReadableName(type.name());
    static constexpr std::string_view unnamed = "(anonymous namespace)::";
    for (std::size_t at; (at = name.find(unnamed)) != name.npos;) name.erase(at, unnamed.size());
    for (std::size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, ".");
    return name;
}

std::string ModuleOf(const std::string& folder, std::string_view name) {
    if (folder.starts_with("engine")) return "Base";
    std::string_view firstPart = name.substr(0, name.find_first_of("./`"));
    const Module* best = nullptr;
    for (const Module& module : TheBooks().modules) {
        if (!folder.starts_with(module.folder)) continue;
        if (!module.firstPart.empty() && module.firstPart != firstPart) continue;
        if (!best || module.firstPart.size() > best->firstPart.size()) best = &module;
    }
    return best ? best->name : "";
}

// In names a list of references is a list of what they refer to.
const Class& Named(const Class& element) {
    return element.GetKind() == Kind::Reference ? *element.Element() : element;
}

bool Enter(const std::string& name, const Class& described) {
    auto [entry, isNew] = TheBooks().byName.emplace(name, &described);
    return isNew || entry->second == &described;
}

} // namespace

Noted::Noted(const char* file, const std::type_info& type, Class& record, void (*fill)(Class& record)) {
    Registry::Note(record, type, file, fill);
}

void Registry::Note(Class& record, const std::type_info& type, const char* file, Fill fill) {
    TheBooks().notes.push_back({&record, &type, file, fill});
}

const Class& Registry::MakeGeneric(Kind kind, const char* genericName, const ValueOperations& values,
                                   Fill fill) {
    auto* made = new Class; // classes live as long as the program
    made->genericName = genericName;
    made->kind = kind;
    made->module = "Base";
    made->values = values;
    fill(*made);
    NameGeneric(*made);
    return *made;
}

bool Registry::AddModule(std::string folder, std::string firstPart, std::string module) {
    TheBooks().modules.push_back({std::move(folder), std::move(firstPart), std::move(module)});
    return true;
}

void Registry::DescribeAll() {
    Books& books = TheBooks();
    if (books.described) return;
    books.described = true;
    for (const auto& note : books.notes) {
        Class& record = *note.record;
        note.fill(record);
        record.room = FolderOf(note.file);
        if (record.name.empty()) record.name = NameFromType(*note.type);
        record.module = ModuleOf(record.room, record.name);
        if (record.module.empty()) {
            LogError("class " + record.name + " belongs to no module: its first name part is unknown");
            continue;
        }
        books.classes.push_back(&record);
    }
    SortByRoom(books.classes);
    for (const auto& note : books.notes) Complete(*note.record);
    books.named = true;
    for (Class* generic : std::exchange(books.unnamedGenerics, {})) NameGeneric(*generic);
    for (const Class* described : books.classes) {
        if (!Enter(described->name, *described)) LogError("class " + described->name + " is described twice");
        Enter(described->StoredName(), *described);
        auto [entry, isNew] = books.byShortName.emplace(std::string(described->ShortName()), described);
        if (!isNew) entry->second = nullptr;
    }
    for (const Class* described : books.classes) {
        for (const std::string& former : described->formerNames) AddFormerName(former, *described);
    }
}

// Brings together what the class has from its bases.
void Registry::Complete(Class& record) {
    if (!record.ancestors.empty()) return;
    record.ancestors.push_back(&record);
    for (std::size_t i = 0; i < record.bases.size(); ++i) {
        auto& base = const_cast<Class&>(*record.bases[i]);
        if (base.kind == Kind::Unknown) {
            LogError("class " + record.name + " names a base that is not described");
            continue;
        }
        Complete(base);
        for (const Class* ancestor : base.ancestors) {
            if (!record.DerivesFrom(*ancestor)) record.ancestors.push_back(ancestor);
        }
        for (Field field : base.fields) {
            field.offset += record.baseOffsets[i];
            record.fields.push_back(std::move(field));
        }
        record.methods.insert(record.methods.end(), base.methods.begin(), base.methods.end());
    }
}

void Registry::NameGeneric(Class& record) {
    Books& books = TheBooks();
    std::lock_guard guard(books.genericsLock);
    if (!books.named) {
        books.unnamedGenerics.push_back(&record);
        return;
    }
    Complete(record);
    if (record.kind == Kind::Array) {
        record.name = Named(*record.element).Name() + record.genericName;
        record.module = Named(*record.element).module;
    } else {
        std::string elements = "[" + Named(*record.element).StoredName() + "]";
        if (record.key) elements = "[" + record.key->StoredName() + "]," + elements;
        record.name = std::string(record.genericName) + "[" + elements + "]";
    }
    books.generics.emplace(record.name, &record);
    bool isNew = books.generics.emplace(record.StoredName(), &record).second;
    books.genericsInOrder.emplace(record.StoredName(), &record);
    if (!isNew && record.kind == Kind::Object) LogError("two classes are stored as " + record.StoredName());
    // Former names are those without elements.
    std::string elements = record.name.substr(std::min(record.name.find('`'), record.name.size()));
    for (std::string former : record.formerNames) {
        former.insert(std::min(former.find(','), former.size()), elements);
        books.generics.emplace(std::move(former), &record);
    }
}

const std::vector<const Class*>& Registry::Classes() {
    DescribeAll();
    return TheBooks().classes;
}

std::vector<const Class*> Registry::Generics() {
    DescribeAll();
    std::lock_guard guard(TheBooks().genericsLock);
    std::vector<const Class*> inOrder;
    for (const auto& [name, generic] : TheBooks().genericsInOrder) inOrder.push_back(generic);
    return inOrder;
}

const Class* Registry::Find(std::string_view name) {
    DescribeAll();
    const auto& byName = TheBooks().byName;
    auto found = byName.find(std::string(name));
    if (found != byName.end()) return found->second;
    if (name.find('[') == name.npos) return nullptr;
    std::lock_guard guard(TheBooks().genericsLock);
    const auto& generics = TheBooks().generics;
    auto generic = generics.find(std::string(name));
    return generic == generics.end() ? nullptr : generic->second;
}

const Class* Registry::FindShort(std::string_view shortName) {
    DescribeAll();
    const auto& names = TheBooks().byShortName;
    auto found = names.find(std::string(shortName));
    return found == names.end() ? nullptr : found->second;
}

const Class* Registry::FindAny(std::string_view name) {
    const Class* found = Find(name);
    return found ? found : FindShort(name);
}

std::vector<const Class*> Registry::CreatableFrom(const Class& base) {
    std::vector<const Class*> found;
    for (const Class* described : Classes()) {
        if (described->IsCreatable() && described->DerivesFrom(base)) found.push_back(described);
    }
    return found;
}

Ref<Described> Registry::Create(std::string_view name, const Class& base) {
    const Class* described = FindAny(name);
    if (!described || !described->DerivesFrom(base)) return nullptr;
    return described->Create();
}

bool Registry::AddFormerName(std::string_view name, const Class& described) {
    if (Enter(std::string(name), described)) return true;
    LogError("the former name " + std::string(name) + " of " + described.Name() +
             " belongs to another class");
    return false;
}

} // namespace engine
