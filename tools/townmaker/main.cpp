#include "tools/town/ground/Checks.h"
#include "tools/town/writing/Map.h"
#include "tools/town/writing/Parts.h"
#include "tools/town/writing/Source.h"

#include <iostream>

namespace {

using namespace town;
using engine::Path;

void MakeTown(const Path& plan, const Path& content, const Path& sheets) {
    Town town(plan);
    Ground ground(town);
    Output output(content, town.plan.name);
    WriteIfChanged(sheets / (town.plan.name + ".png"), DrawSheet(town, {}).ToPng());
    WriteIfChanged(sheets / (town.plan.name + ".txt"), ListNames(town));
    CheckTown(town, ground);
    WriteGround(town, ground, output);
    WriteLanes(town, output);
    WritePlaces(town, output);
    WriteSigns(town, output);
    WriteWalks(town, ground, output);
    WriteIfChanged(content / "Pictures/Maps" / (town.plan.name + ".png"), DrawMap(town, {}).ToPng());
}

} // namespace

int main(int count, char** arguments) try {
    std::string command = count == 5 ? arguments[1] : "";
    if (command == "town") {
        MakeTown(arguments[2], arguments[3], arguments[4]);
    } else if (command == "source") {
        content::WriteFile(arguments[4], ResolveSource(arguments[2], arguments[3]));
    } else {
        throw std::runtime_error("townmaker town PLAN.xml CONTENT_FOLDER SHEETS_FOLDER\n"
                                 "townmaker source SOURCE.xml PLANS_FOLDER RESULT.xml");
    }
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
