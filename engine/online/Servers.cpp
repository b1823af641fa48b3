/*
 * Answers with the servers that a connect may try: the one named at the start, or else those that
 * the content file lists for the region.
 */
#include "engine/online/Servers.h"

#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Log.h"

namespace engine::online {

std::vector<RegionServer> KnownServers(const std::string& region) {
    if (chosenServer) return {{region, *chosenServer}};
    std::optional<Path> file = folders.FindContent("Online/regions.json");
    if (!file) return {};
    std::vector<RegionServer> servers;
    try {
        for (const auto& [name, addresses] : JsonValue::Read(ReadText(*file).value_or("")).Members())
            for (const JsonValue& address : addresses.Items())
                if (region.empty() || name == region)
                    servers.push_back({name, ServerAddress::Parse(address.Text())});
    } catch (const std::runtime_error& error) {
        // The servers read before the error stay in the list; a text that can't be read as JSON
        // leaves it empty.
        LogError(std::string("Online/regions.json: ") + error.what());
    }
    return servers;
}

} // namespace engine::online
