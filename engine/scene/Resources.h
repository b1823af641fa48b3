#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Bytes.h"
#include "engine/reflect/Describe.h"

#include <filesystem>

namespace engine {

// Something read from the content folders and shared by all who use it. Rooms derive their own kinds and
// describe with ReadFrom how a file becomes one. A kind without ReadFrom is a record of its fields in a
// *.asset.xml.
class Resource : public Described {
    DESCRIBED(Resource)

public:
    const std::string& Path() const { return path; } // below the content folder, without ending

private:
    friend class Resources;
    std::string path;
};

// Attribute of a resource class: the endings it is made from, and the reader. The first half may run on any
// thread; the second, if any, finishes on the main thread. An exception is logged and the resource is
// missing.
struct ReadFrom {
    std::vector<std::string> endings; // ".png"; "" takes any
    std::function<Ref<Resource>(const std::filesystem::path& file)> read;
    std::function<void(Resource&)> finish = {};
    // For files that hold several: reads the part behind the file's own path ("Cars/hatch/model" + "Hood1").
    std::function<Ref<Resource>(const std::filesystem::path& file, std::string_view part)> readPart = {};
};

// A text file of the content folders.
class TextResource final : public Resource {
    DESCRIBED(TextResource)

public:
    std::string text;
};

// Any file of the content folders as it is.
class BytesResource final : public Resource {
    DESCRIBED(BytesResource)

public:
    Bytes bytes;
};

// Finds resources by path without ending and by type, below all content roots, those that the build makes
// included.
class Resources {
public:
    // None when it is missing or of another type, without a log line.
    template <class T>
    Ref<T> Load(std::string_view path) {
        return As<T>(Load(path, ClassOf<T>()));
    }
    Ref<Resource> Load(std::string_view path, const Class& type);
    template <class T>
    Answer<Ref<T>> LoadLater(std::string_view path) {
        Answer<Ref<T>> answer;
        LoadLater(path, ClassOf<T>(), [answer](Ref<Resource> loaded) { answer.Give(As<T>(loaded)); });
        return answer;
    }
    void LoadLater(std::string_view path, const Class& type, std::function<void(Ref<Resource>)> loaded);
    // Does the part of the loading that needs no main thread. Any thread may call it; Load finishes the work.
    void ReadAhead(std::string_view path, const Class& type);

    std::vector<std::string> Names(std::string_view folder) const; // paths without ending, in order
    template <class T>
    std::vector<Ref<T>> LoadAll(std::string_view folder) {
        std::vector<Ref<T>> found;
        for (const std::string& path : Names(folder)) {
            if (Ref<T> resource = Load<T>(path)) found.push_back(resource);
        }
        return found;
    }

    // Lets a resource that was made by code be found under a path.
    void Add(std::string path, Ref<Resource> resource);
    // Drops all that nobody else holds.
    Answer<> FreeUnused();
    Event<> FreeingUnused; // others let go of theirs too

    // A further kind of file for resources of a class that another room describes. For use before `main`.
    static bool AddForm(const Class& type, ReadFrom form);
};

extern Resources& resources;

} // namespace engine
