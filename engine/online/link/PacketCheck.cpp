#include "engine/online/link/PacketCheck.h"

#include <ngtcp2/ngtcp2.h>

namespace engine::online {

namespace {

// The first two bits tell how many bytes it has: 1, 2, 4 or 8.
std::uint64_t ReadQuicNumber(ByteReader& in) {
    const auto first = in.Read<std::uint8_t>();
    std::uint64_t number = first & 0x3f;
    for (int more = (1 << (first >> 6)) - 1; more > 0; --more) number = number << 8 | in.Read<std::uint8_t>();
    return number;
}

void SkipQuicNumbers(ByteReader& in, std::uint64_t count) {
    for (; count > 0; --count) ReadQuicNumber(in);
}

// Goes behind the next part of a packet, which RFC 9000 calls a frame. False for one that our ends never
// write.
bool SkipPart(ByteReader& in) {
    switch (in.Read<std::uint8_t>()) {
    case 0x00: // padding
    case 0x01: // a ping
    case 0x1e: // the end of the handshake
        return true;
    case 0x02: // an acknowledgement: the newest packet, its delay, and ranges behind their count
        SkipQuicNumbers(in, 2);
        SkipQuicNumbers(in, 2 * ReadQuicNumber(in) + 1);
        return true;
    case 0x10: // room for more bytes
        SkipQuicNumbers(in, 1);
        return true;
    case 0x11: // the same for the stream
        SkipQuicNumbers(in, 2);
        return true;
    case 0x18: // a connection id: each end gives one more than its first, and takes none back
        if (ReadQuicNumber(in) != 1 || ReadQuicNumber(in) != 0) return false;
        in.Skip(in.Read<std::uint8_t>() + NGTCP2_STATELESS_RESET_TOKENLEN);
        return true;
    case 0x1a: // a check of an address
    case 0x1b: // and its answer
        in.Skip(NGTCP2_PATH_CHALLENGE_DATALEN);
        return true;
    case 0x31: // a datagram
        break;
    case 0x0a: // the begin of the stream
    case 0x1d: // a goodbye of ours
        SkipQuicNumbers(in, 1);
        break;
    case 0x0e: // the rest of the stream
    case 0x1c: // a goodbye of the library
        SkipQuicNumbers(in, 2);
        break;
    default: return false;
    }
    in.Skip(ReadQuicNumber(in));
    return true;
}

} // namespace

bool IsOfOurEnds(ByteView opened) {
    ByteReader in(opened);
    try {
        while (in.Remaining() > 0)
            if (!SkipPart(in)) return false;
    } catch (const BytesEnded&) {
        return false;
    }
    return true;
}

} // namespace engine::online
