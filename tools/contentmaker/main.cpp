#include "tools/content/GltfWriter.h"
#include "tools/content/ModelCheck.h"
#include "tools/content/ModelReader.h"
#include "tools/content/Photo.h"
#include "tools/content/PictureReader.h"
#include "tools/content/ShadeBaker.h"

#include <iostream>

namespace content {

namespace {

// A rule of make that names the files from which the result was built.
void WriteDependencies(const std::string& file, const std::string& result,
                       const std::set<std::string>& sources) {
    std::string text = result + ":";
    for (const std::string& source : sources) text += " \\\n  " + source;
    WriteFile(file, text + "\n");
}

// A single large picture of a model, for looking at details.
Picture Look(const Model& model, float compass, float height) {
    Photo photo;
    photo.Add(model);
    photo.Build();
    return photo.Take(ViewAll(photo, compass, height, 1.5f), 1350, 900, true);
}

// Several models side by side, to judge whether they belong together.
Picture Row(std::span<const std::string> sources, float compass, float height) {
    std::deque<Model> models;
    Photo photo;
    float right = 0;
    for (const std::string& source : sources) {
        Model& model = models.emplace_back(ModelReader().Read(source));
        BakeShades(model);
        Photo alone;
        alone.Add(model);
        alone.Build();
        engine::Box bounds = alone.Bounds();
        photo.Add(model, Matrix4::Translate({right - bounds.Max().x, 0, 0}));
        right -= bounds.size.x + 0.3f;
    }
    photo.Build();
    return photo.Take(ViewAll(photo, compass, height, 2), 1600, 800, true);
}

int Run(const std::vector<std::string>& arguments) {
    if (arguments.size() < 3) {
        std::cerr << "contentmaker model SOURCE.xml RESULT.glb [DEPENDENCIES]\n"
                     "contentmaker picture SOURCE.xml RESULT.png [DEPENDENCIES]\n"
                     "contentmaker sheet SOURCE.xml RESULT.png\n"
                     "contentmaker look SOURCE.xml RESULT.png COMPASS HEIGHT\n"
                     "contentmaker row RESULT.png COMPASS HEIGHT SOURCE.xml...\n";
        return 2;
    }
    if (arguments[0] == "row") {
        std::span<const std::string> sources = std::span(arguments).subspan(4);
        WriteFile(arguments[1], Row(sources, std::stof(arguments[2]), std::stof(arguments[3])).ToPng());
        return 0;
    }
    const std::string& command = arguments[0];
    if (command == "picture") {
        PictureReader reader;
        WriteFile(arguments[2], reader.Read(arguments[1]).ToPng());
        if (arguments.size() > 3) WriteDependencies(arguments[3], arguments[2], reader.Files());
        return 0;
    }
    const std::string& result = arguments[2];
    ModelReader reader;
    Model model = reader.Read(arguments[1]);
    if (command == "model") CheckModel(model);
    BakeShades(model);
    if (command == "sheet") {
        WriteFile(result, MakeContactSheet(model).ToPng());
    } else if (command == "look") {
        WriteFile(result, Look(model, std::stof(arguments.at(3)), std::stof(arguments.at(4))).ToPng());
    } else {
        WriteFile(result, WriteGltf(model));
        if (arguments.size() > 3) WriteDependencies(arguments[3], result, reader.Files());
    }
    return 0;
}

} // namespace

} // namespace content

int main(int count, char** values) {
    try {
        return content::Run({values + 1, values + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
