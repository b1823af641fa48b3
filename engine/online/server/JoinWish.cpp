#include "engine/online/server/JoinWish.h"

namespace engine::online {

std::optional<RoomSearch> RoomSearch::Read(WireReader& in) {
    std::string lobby;
    ByteView query;
    int capacity = 0;
    if (!in.ReadLast(lobby, query, capacity)) return {};
    std::optional<LobbyFilter> filter = LobbyFilter::Parse(AsText(query));
    if (!filter) return {};
    return RoomSearch{std::move(lobby), std::string(AsText(query)), std::move(*filter), capacity};
}

std::optional<JoinWish> JoinWish::Read(Request request, WireReader& in) {
    JoinWish wish{request};
    if (request == Request::JoinRandom) wish.search = RoomSearch::Read(in);
    bool isSound = request == Request::JoinRandom ? wish.search.has_value()
                   : request == Request::Create   ? in.ReadLast(wish.options)
                   : request == Request::Rejoin   ? in.ReadLast(wish.name)
                                                  : in.ReadLast(wish.name, wish.options);
    if (!isSound) return {};
    return wish;
}

} // namespace engine::online
