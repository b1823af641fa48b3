#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Files.h"
#include "engine/base/OrderedMap.h"

namespace PM {

enum class PMNResourceType : std::int32_t { Texture = 0, TextAsset = 1, Mesh = 2 };

// Where a promoted picture is now.
enum class PMNResourcePlace : std::int32_t {
    Content = 0, // it came with the game
    File = 1,    // it was fetched or handed over, and kept
    Url = 2      // it is still to be fetched
};

// What a tag stands for.
struct PMResource {
    PMResource() = default;
    PMResource(PMNResourceType type, PMNResourcePlace place, std::string path)
        : type(type), place(place), path(std::move(path)) {}

    PMNResourceType type = PMNResourceType::Texture;
    PMNResourcePlace place = PMNResourcePlace::Url;
    std::string path; // below content/, "/" and the tag, or an address
};

// All that the resource manager knows, by tag, as it lasts from start to start.
class ResourceIndex {
public:
    bool cacheOnlyOnDemand = true; // nothing is fetched before somebody asks for it
    engine::OrderedMap<std::string, PMResource> resources;

    // Tags come from outside and name files.
    static bool IsGoodTag(std::string_view tag);
    static engine::Path Folder();
    static engine::Path FileOf(const std::string& tag) { return Folder() / tag; }

    // As it was left. An unreadable one counts as empty, and then all is fetched anew by itself.
    static ResourceIndex Load();
    engine::Answer<engine::FileResult> Save() const; // in the background

private:
    void Read(const std::string& text);
};

} // namespace PM
