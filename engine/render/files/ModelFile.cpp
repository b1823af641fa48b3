/*
 * Reads model files and shares the result between those who ask for the same path. Read looks on a
 * shelf under a lock, reads and prepares a missing model outside it, then puts the model there
 * unless another thread was quicker.
 */
#include "engine/render/files/ModelFile.h"

#include "engine/render/files/GltfReader.h"

namespace engine {

namespace {

// Made at the first call and never destroyed, so static initialisers in other files can add to it
// in whatever order they run.
std::vector<std::function<void(const ModelFile&)>>& Preparations() {
    static auto& all = *new std::vector<std::function<void(const ModelFile&)>>;
    return all;
}

// The last few stay, because who asks for one part of a model mostly asks for the next one too.
constexpr std::size_t recentCount = 8;

// The weak pointers find a model as long as somebody holds it; the strong ones in recent keep the
// last eight alive when nobody else does.
struct Shelf {
    std::mutex lock;
    std::unordered_map<std::string, std::weak_ptr<const ModelFile>> known;
    std::deque<std::shared_ptr<const ModelFile>> recent;
};

Shelf& TheShelf() {
    static auto& shelf = *new Shelf;
    return shelf;
}

} // namespace

bool ModelFile::WhenRead(std::function<void(const ModelFile&)> work) {
    Preparations().push_back(std::move(work));
    return true;
}

std::shared_ptr<const ModelFile> ModelFile::Read(const std::filesystem::path& file) {
    auto& [lock, known, recent] = TheShelf();
    std::string path = file.string();
    {
        std::lock_guard guard(lock);
        if (auto model = known[path].lock()) return model;
    }
    std::shared_ptr<const ModelFile> model = GltfReader::Read(file);
    // Preparations run before the model is on the shelf, so no other thread can get it from there
    // half prepared. Two threads that miss at once both read and prepare; the later one drops its
    // own copy.
    for (const auto& prepare : Preparations()) prepare(*model);
    std::lock_guard guard(lock);
    if (auto other = known[path].lock()) return other; // read by another thread meanwhile
    known[path] = model;
    recent.push_back(model);
    if (recent.size() > recentCount) recent.pop_front();
    return model;
}

void ModelFile::LetGoOfRecent() {
    std::lock_guard guard(TheShelf().lock);
    TheShelf().recent.clear();
}

Ref<Mesh> ModelFile::FindMesh(std::string_view wanted) const {
    for (const Ref<Mesh>& mesh : meshes) {
        if (mesh->name == wanted) return mesh;
    }
    return nullptr;
}

// The root gives an empty text and is left out of the paths below it: Wheel under Body under the
// root is "Body/Wheel".
std::string ModelFile::PathOf(int node) const {
    if (nodes[node].parent < 0) return "";
    std::string above = PathOf(nodes[node].parent);
    return above.empty() ? nodes[node].name : above + "/" + nodes[node].name;
}

} // namespace engine
