/*
 * Reads a request for a room from a message and refuses it as a whole if a field is malformed or
 * exceeds its limit. The kind of request decides which fields are read, and a random join also has
 * its query parsed here, so that later matching needs no parsing.
 */
#include "engine/online/server/JoinWish.h"

#include "engine/online/wire/WireWriter.h"

#include <algorithm>

namespace engine::online {

std::optional<RoomSearch> RoomSearch::Read(WireReader& in) {
    std::string lobby;
    ByteView query;
    int capacity = 0;
    std::string avoided;
    if (!in.ReadLast(lobby, query, capacity, avoided)) return {};
    std::optional<LobbyFilter> filter = LobbyFilter::Parse(AsText(query));
    if (!filter) return {};
    return RoomSearch{std::move(lobby), std::string(AsText(query)), std::move(*filter), capacity,
                      std::move(avoided)};
}

namespace {

// Cheap to keep and to search, whatever its maker asks for.
bool IsModest(const RoomOptions& options) {
    return options.filterKeys.size() <= std::size_t(limits::FilterKeys) &&
           std::ranges::all_of(options.filterKeys,
                               [](const std::string& key) { return key.size() <= limits::FilterKey; }) &&
           PropertySize(options.properties) <= limits::RoomProperties;
}

} // namespace

std::optional<JoinWish> JoinWish::Read(Request request, WireReader& in) {
    JoinWish wish{request};
    if (request == Request::JoinRandom) wish.search = RoomSearch::Read(in);
    // A rejoin carries only a name and a creation only options; the requests left over carry both.
    bool isSound = request == Request::JoinRandom ? wish.search.has_value()
                   : request == Request::Create   ? in.ReadLast(wish.options)
                   : request == Request::Rejoin   ? in.ReadLast(wish.name)
                                                  : in.ReadLast(wish.name, wish.options);
    // A random join and a rejoin still have default options here, so the limits matter for the
    // other requests.
    if (!isSound || !IsModest(wish.options)) return {};
    return wish;
}

} // namespace engine::online
