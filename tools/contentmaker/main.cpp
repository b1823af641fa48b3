/*
 * Turns XML sources into glb models and png pictures, singly or as a batch for a build, and
 * renders pictures of models for people to look at. Run chooses the work from the first argument.
 * A batch goes through Deliver, which asks a PieceCache for each piece, calls MakePiece where the
 * cache has none, and ends by writing one make rule. Failures travel as exceptions up to main,
 * which prints them.
 */
#include "tools/content/GltfWriter.h"
#include "tools/content/ModelCheck.h"
#include "tools/content/ModelReader.h"
#include "tools/content/Photo.h"
#include "tools/content/PictureReader.h"
#include "tools/content/PieceCache.h"
#include "tools/content/ShadeBaker.h"

#include <iostream>

namespace content {

namespace {

// A rule of make that names the files from which the result was built.
void WriteDependencies(const std::string& file, const std::string& result,
                       const std::set<std::string>& sources) {
    std::string text = result + ":";
    // Each source goes on a line of its own; the backslash before the line break makes all of them
    // one rule for make.
    for (const std::string& source : sources) text += " \\\n  " + source;
    WriteFile(file, text + "\n");
}

// Makes the piece and names the files it was made from.
std::set<std::string> MakePiece(const std::string& kind, const std::string& source,
                                const std::string& result) {
    if (kind.starts_with("picture")) {
        int width = 0, height = 0;
        // A bare "picture" has no numbers to read and leaves both sizes at 0, while
        // "picture640x480" gives 640 and 480.
        std::sscanf(kind.c_str(), "picture%dx%d", &width, &height);
        PictureReader reader;
        WriteFile(result, reader.Read(source, width, height).ToPng());
        return reader.Files();
    }
    ModelReader reader;
    Model model = reader.Read(source);
    CheckModel(model);
    BakeShades(model);
    WriteFile(result, WriteGltf(model));
    return reader.Files();
}

// What the build asks for: a kind, a source and a result for each piece. The same piece is made only once.
void Deliver(const std::string& dependencies, std::span<const std::string> pieces) {
    // The rule names the first result alone as its target, with the sources of all the pieces
    // behind it. This needs at least one whole triple, which Run checks before it calls.
    std::string first = pieces[2];
    std::set<std::string> sources;
    for (; pieces.size() >= 3; pieces = pieces.subspan(3)) {
        const std::string& source = pieces[1];
        const std::string& result = pieces[2];
        try {
            PieceCache cache(pieces[0], source);
            std::optional<std::set<std::string>> files = cache.Fetch(result);
            // Without a fetched result the piece is built. MakePiece has written the result by the
            // time Keep is given its path.
            if (!files) {
                files = MakePiece(pieces[0], source, result);
                cache.Keep(result, *files);
            }
            // merge moves the names out of files, so it has to come after Keep, which still needs
            // them.
            sources.merge(*files);
        } catch (const std::exception& error) {
            // Puts the source before the message, so that the error of a long batch tells which
            // piece failed. The batch stops here and no rule is written.
            throw std::runtime_error(source + ": " + error.what());
        }
    }
    WriteDependencies(dependencies, first, sources);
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
    // A deque leaves its elements where they are as it grows, so references to earlier models stay
    // valid while later ones are read.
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
        // Moves the model so that its greatest x lies at right. A first model from -1 to 1 is
        // shifted by -1 and fills -2 to 0; right then becomes -2.3, and the next model ends there
        // after a gap of 0.3.
        photo.Add(model, Matrix4::Translate({right - bounds.Max().x, 0, 0}));
        right -= bounds.size.x + 0.3f;
    }
    photo.Build();
    return photo.Take(ViewAll(photo, compass, height, 2), 1600, 800, true);
}

int Run(const std::vector<std::string>& arguments) {
    if (arguments == std::vector<std::string>{"tidy"}) {
        PieceCache::Tidy();
        return 0;
    }
    if (arguments.size() < 3) {
        std::cerr << "contentmaker model SOURCE.xml RESULT.glb\n"
                     "contentmaker picture[WIDTHxHEIGHT] SOURCE.xml RESULT.png\n"
                     "contentmaker deliver DEPENDENCIES {model|picture[WIDTHxHEIGHT] SOURCE.xml RESULT}...\n"
                     "contentmaker sheet SOURCE.xml RESULT.png\n"
                     "contentmaker look SOURCE.xml RESULT.png COMPASS HEIGHT\n"
                     "contentmaker row RESULT.png COMPASS HEIGHT SOURCE.xml...\n"
                     "contentmaker tidy\n";
        return 2;
    }
    if (arguments[0] == "row") {
        std::span<const std::string> sources = std::span(arguments).subspan(4);
        WriteFile(arguments[1], Row(sources, std::stof(arguments[2]), std::stof(arguments[3])).ToPng());
        return 0;
    }
    if (arguments[0] == "deliver" && arguments.size() >= 5) {
        Deliver(arguments[1], std::span(arguments).subspan(2));
        return 0;
    }
    const std::string& command = arguments[0];
    const std::string& source = arguments[1];
    const std::string& result = arguments[2];
    if (command.starts_with("picture") || command == "model") {
        MakePiece(command, source, result);
        return 0;
    }
    Model model = ModelReader().Read(source);
    BakeShades(model);
    Picture picture = command == "sheet"
                          ? MakeContactSheet(model)
                          : Look(model, std::stof(arguments.at(3)), std::stof(arguments.at(4)));
    WriteFile(result, picture.ToPng());
    return 0;
}

} // namespace

} // namespace content

int main(int count, char** values) {
    try {
        // Leaves out the program's own name, so that the command is argument 0.
        return content::Run({values + 1, values + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
