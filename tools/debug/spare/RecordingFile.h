#pragma once

#include "framework/core/serialization/Json.h"

namespace Lotmark::Multiplayer {

// A recording as a JSON list in the data folder.
class RecordingFile {
public:
    template <class T>
    static void Save(std::string_view path, const std::vector<T>& records) {
        Write(path, Nembrio::Serialization::Json::SerializeToString(records));
    }
    // A file that is missing or damaged logs one error, and the records stay.
    template <class T>
    static void Load(std::string_view path, std::vector<T>& records) {
        if (auto list = ReadList(path))
            if (auto read = Nembrio::Serialization::Json::DeserializeFromPropertyTree<std::vector<T>>(list))
                records = *read;
    }

private:
    static void Write(std::string_view path, std::string_view text);
    static engine::Ref<Nembrio::PropertyTree> ReadList(std::string_view path);
};

} // namespace Lotmark::Multiplayer
