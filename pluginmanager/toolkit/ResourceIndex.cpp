#include "pluginmanager/toolkit/ResourceIndex.h"

#include "engine/base/FilesLater.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace PM {

using namespace engine;

namespace {

constexpr std::string_view indexName = "resourcesInfo";
constexpr std::string_view indexVersion = "version 2";

// The lines of an index, each of which must be there.
class IndexLines {
public:
    explicit IndexLines(const std::string& text) : lines(Split(Replace(text, "\r", ""), "\n")) {}

    const std::string& Next() {
        if (next >= lines.size()) throw std::runtime_error("a line is missing");
        return lines[next++];
    }
    int NextNumber() {
        std::optional<int> number = ParseInt(Next());
        if (!number) throw std::runtime_error("a number is missing");
        return *number;
    }

private:
    std::vector<std::string> lines;
    std::size_t next = 0;
};

} // namespace

bool ResourceIndex::IsGoodTag(std::string_view tag) {
    bool isPlain = tag.find_first_of("/\\\n\r") == std::string_view::npos && tag.size() < 200;
    return isPlain && tag != indexName && Inside(Folder(), tag);
}

Path ResourceIndex::Folder() {
    return folders.cache / "PMResources";
}

ResourceIndex ResourceIndex::Load() {
    ResourceIndex index;
    if (!Exists(FileOf(std::string(indexName)))) return index;
    try {
        index.Read(ReadText(FileOf(std::string(indexName))).value_or(""));
    } catch (const std::exception& error) {
        LogInfo("Exception during deserialize and load " + std::string(error.what()));
        index = {};
        index.cacheOnlyOnDemand = false;
    }
    return index;
}

void ResourceIndex::Read(const std::string& text) {
    IndexLines lines(text);
    const std::string& flag = lines.Next();
    if (flag.empty()) throw std::runtime_error("it is empty");
    cacheOnlyOnDemand = flag[0] == '1';
    if (lines.Next() != indexVersion) return;
    for (int left = lines.NextNumber(); left > 0; --left) {
        std::string tag = lines.Next();
        auto type = PMNResourceType(lines.NextNumber());
        auto place = PMNResourcePlace(lines.NextNumber());
        PMResource resource(type, place, lines.Next());
        bool isLost = place == PMNResourcePlace::File && !Exists(FileOf(tag));
        if (IsGoodTag(tag) && !isLost) resources.Set(tag, resource);
    }
}

Answer<FileResult> ResourceIndex::Save() const {
    std::string text = (cacheOnlyOnDemand ? "1\n" : "0\n") + std::string(indexVersion) + "\n" +
                       ToText(resources.Size()) + "\n";
    for (const auto& [tag, resource] : resources) {
        text += tag + "\n" + ToText(int(resource.type)) + "\n" + ToText(int(resource.place)) + "\n" +
                resource.path + "\n";
    }
    Answer<FileResult> saved = WriteTextLater(FileOf(std::string(indexName)), std::move(text));
    saved.Then([](const Answer<FileResult>& written) {
        if (!written.Value()) LogWarning("ERROR WHILE RESOURCES SERIALIZATION: " + written.Value().Why());
    });
    return saved;
}

} // namespace PM
