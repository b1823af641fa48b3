/*
 * Makes the version text by which games with the same content find each other. GameVersion joins
 * the configured version with a short sum over shared files and shared settings, so a difference
 * in either one keeps players apart. The files are summed once for each run, the settings at every
 * call, which is how a patch shows up in the result.
 */
#include "game/multiplayer/session/SharedContent.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/serialization/Json.h"
#include "game/common/util/DebugSwitches.h"
#include "game/missions/generation/MissionTemplatesConfig.h"
#include "game/multiplayer/missions/MultiplayerMissionGenerator.h"
#include "game/multiplayer/session/Matchmaking.h"
#include "game/multiplayer/session/MultiplayerModule.h"

#include <set>

namespace Lotmark::Multiplayer {

using namespace engine;

namespace {

// The order enters the sum, so moving an entry changes the version as much as adding one.
constexpr const char* sharedFiles[] = {
    "Missions/Joint/joint-chase.scene.xml",
    "Missions/Joint/joint-parking.scene.xml",
    "Online/rights.json",
    "Online/templates.json",
    "Town/Lanes.template.xml",
    "Town/Places.template.xml",
    "Town/Walks.template.xml",
};

// What a player alone uses too is not among them.
constexpr const char* sharedSettings[] = {
    "CarTrafficMultiplayer",
    "MultiplayerMissionGeneratorConfigNode",
    "MultiplayerMissionsConfigKey",
    "MultiplayerNavMeshManager",
};

std::string SumOfFiles() {
    std::string sums;
    for (const char* name : sharedFiles) {
        std::optional<Path> file = folders.FindContent(name);
        // A file that is missing or cannot be read counts as empty text, so there is always a sum.
        // Each file is summed by itself first, which keeps the border between two files from
        // getting lost.
        sums += Md5(file ? ReadText(*file).value_or("") : "");
    }
    return Md5(sums);
}

std::string TextOf(const Ref<Nembrio::PropertyTree>& settings) {
    return settings ? Nembrio::Serialization::Json::GetJsonFromPropertyTree(*settings) : "";
}

// Their list has those of the single player's jobs too.
std::string TemplatesOfRaces() {
    using Generator = MultiplayerMissionGeneratorConfigNode;
    auto generator = Core::Config()->GetDeserializedPropertyTree<Generator>(Generator::configKey);
    // Several types may name the same template; the set holds it once.
    std::set<std::string> used;
    for (const auto* types : {&generator->missionTypeDatas, &generator->preparedMissionTypeDatas}) {
        for (const Ref<MissionTypeData>& type : *types) used.insert(type->missionTemplate);
    }
    auto node = Core::Config()->GetPropertyTree(Missions::MissionTemplatesConfig::configKey);
    auto* templates = node ? node->PropertyTrees().Find("templates") : nullptr;
    std::string text;
    // Without templates the text stays empty, and the other settings still count.
    if (!templates) return text;
    for (const auto& [index, tree] : (*templates)->PropertyTrees()) {
        // The text follows the order of the configuration, not that of the set, so reordered
        // templates change the sum.
        if (auto id = tree->GetProperty("ID"); id && used.contains(id->Value())) text += TextOf(tree);
    }
    return text;
}

// A patch may have changed them, so it counts what is in force.
std::string SumOfSettings() {
    std::string text = TemplatesOfRaces();
    for (const char* key : sharedSettings) text += TextOf(Core::Config()->GetPropertyTree(key));
    return Md5(text);
}

} // namespace

std::string GameVersion() {
    constexpr std::size_t letters = 8;
    // Worked out at the first call and kept, since reading all the files is slow.
    static const std::string files = SumOfFiles();
    // Eight letters of the sum are hexadecimal digits, so 32 bits tell contents apart.
    const std::string content = Md5(files + SumOfSettings()).substr(0, letters);
    const MultiplayerConfigNode& config = MultiplayerModule::Config();
    // The result has the form version, dash, eight letters. A debug run gets an ending of its own
    // and so does not match an ordinary one, and with matchmaking the query is part of the version
    // too.
    return config.version + "-" + content + (DebugSwitches::isDebugRun ? "-debug" : "") +
           (config.useMatchmaking ? Matchmaking::CalculateQuery() : "");
}

} // namespace Lotmark::Multiplayer
