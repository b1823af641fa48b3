/*
 * Runs one of two jobs from the command line: building all files of a town from its plan, or
 * resolving a single source scene against the plans. Exceptions from either job end in one
 * handler, which prints the message and returns 1.
 */
#include "tools/town/ground/Checks.h"
#include "tools/town/writing/Map.h"
#include "tools/town/writing/Parts.h"
#include "tools/town/writing/Source.h"

#include <iostream>

namespace {

using namespace town;
using engine::Path;

void MakeTown(const Path& plan, const Path& root, const Path& content, const Path& sheets) {
    Town town(plan);
    Ground ground(town);
    // Comes before the first write, so that a plan which makes it throw leaves the content
    // untouched.
    CheckTown(town, ground);
    Catalogue catalogue(root);
    Scenery scenery(town, ground, catalogue);
    // Must precede the writing, since the scenery, the map and the sheet all read the pieces.
    Furnish(scenery);

    Output output(content, town.plan.name);
    WriteGround(town, ground, output);
    WriteLanes(town, output);
    WritePlaces(town, output);
    WriteSigns(town, output);
    WriteWalks(town, ground, output);
    WriteScenery(scenery, output);
    WriteIfChanged(content / "Pictures/Maps" / (town.plan.name + ".png"),
                   DrawMap(town, scenery.pieces).ToPng());
    WriteIfChanged(sheets / (town.plan.name + ".png"), DrawSheet(town, scenery.pieces).ToPng());
    WriteIfChanged(sheets / (town.plan.name + ".txt"), ListNames(town));
}

} // namespace

int main(int count, char** arguments) try {
    std::string command = count > 1 ? arguments[1] : "";
    // The count includes the program's name and the command, so 6 means four further arguments.
    if (command == "town" && count == 6) {
        MakeTown(arguments[2], arguments[3], arguments[4], arguments[5]);
    } else if (command == "source" && count == 5) {
        content::WriteFile(arguments[4], ResolveSource(arguments[2], arguments[3]));
    } else {
        throw std::runtime_error("townmaker town PLAN.xml SOURCE_FOLDER CONTENT_FOLDER SHEETS_FOLDER\n"
                                 "townmaker source SOURCE.xml PLANS_FOLDER RESULT.xml");
    }
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
