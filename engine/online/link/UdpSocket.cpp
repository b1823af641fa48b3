/*
 * Turns endpoints into the address form of one socket and moves packets through the system up to
 * 64 at a time. The constructor settles the address family once, and each later conversion of an
 * address to send to follows that choice. A receiving loop sleeps in Wait, then calls Receive,
 * which returns at once when nothing is there. Wake ends that sleep through a second descriptor,
 * which Wait polls beside the socket.
 */
#include "engine/online/link/UdpSocket.h"

#include <algorithm>
#include <cstring>
#include <netinet/in.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <system_error>
#include <unistd.h>

namespace engine::online {

namespace {

// An endpoint in the form that a socket of one family takes.
struct SystemAddress {
    SystemAddress(const Endpoint& endpoint = {}, bool isV4 = false) : v6(endpoint.ToSystem()) {
        if (!isV4) return;
        v4 = {AF_INET, htons(endpoint.port), {}, {}};
        std::memcpy(&v4.sin_addr, &endpoint.address[12], sizeof v4.sin_addr);
        size = sizeof v4;
    }

    union {
        sockaddr any;
        sockaddr_in v4;
        sockaddr_in6 v6;
    };
    socklen_t size = sizeof v6;
};

// The headers for one call of the system that carries many packets.
struct Batch {
    // The header points into this batch's own arrays, so a batch must not be copied or moved once
    // something is added. The bytes are not copied either and must outlast the system call.
    // Nothing checks count here: callers stop at PacketsAtOnce.
    void Add(const SystemAddress& address, std::span<std::uint8_t> bytes) {
        addresses[count] = address;
        pieces[count] = {bytes.data(), bytes.size()};
        headers[count] = {{&addresses[count].any, address.size, &pieces[count], 1, nullptr, 0, 0}, 0};
        ++count;
    }

    unsigned count = 0;
    std::array<SystemAddress, UdpSocket::PacketsAtOnce> addresses;
    std::array<iovec, UdpSocket::PacketsAtOnce> pieces;
    std::array<mmsghdr, UdpSocket::PacketsAtOnce> headers;
};

int OpenSocket(bool isV4) {
    return socket(isV4 ? AF_INET : AF_INET6, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
}

} // namespace

// Whatever exceeds the 1500 bytes of the buffer is cut off.
UdpSocket::Packet::Packet(const Endpoint& to, ByteView given)
    : to(to), size(std::min(given.size(), sizeof bytes)) {
    std::copy_n(given.begin(), size, bytes.begin());
}

UdpSocket::UdpSocket(const Endpoint& own) : isV4(own.IsV4()), socket(OpenSocket(isV4)) {
    if (socket < 0 && own.IsAny()) socket = OpenSocket(isV4 = true); // a machine without IPv6
    constexpr int No = 0, BufferSize = 4 << 20;
    // With this off, one IPv6 socket also serves IPv4 peers, whose addresses then appear in mapped
    // form.
    if (!isV4) setsockopt(socket, IPPROTO_IPV6, IPV6_V6ONLY, &No, sizeof No);
    setsockopt(socket, SOL_SOCKET, SO_RCVBUF, &BufferSize, sizeof BufferSize);
    setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &BufferSize, sizeof BufferSize);
    SystemAddress address(own, isV4);
    if (bind(socket, &address.any, address.size) == 0 &&
        (waker = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) >= 0)
        return;
    // Kept before close, which may overwrite errno. The destructor does not run for a constructor
    // that throws, so the socket has to be closed here.
    int error = errno;
    close(socket);
    std::string port = "UDP port " + std::to_string(own.port);
    if (error == EADDRINUSE) throw std::runtime_error(port + " is in use. Name another, as in :7451.");
    throw std::system_error(error, std::generic_category(),
                            port + " of " + own.HostText() + " cannot be opened");
}

UdpSocket::~UdpSocket() {
    close(socket);
    close(waker);
}

Endpoint UdpSocket::Own() const {
    SystemAddress own({}, isV4);
    // When port 0 was asked for, this is how the port that the system chose becomes known.
    getsockname(socket, &own.any, &own.size);
    return Endpoint::Of(own.any);
}

void UdpSocket::Send(const Endpoint& to, ByteView packet) const {
    if (isV4 && !to.IsV4()) return;
    SystemAddress address(to, isV4);
    sendto(socket, packet.data(), packet.size(), 0, &address.any, address.size);
}

void UdpSocket::Send(std::span<Packet> packets) const {
    while (!packets.empty()) {
        Batch batch;
        for (; !packets.empty() && batch.count < PacketsAtOnce; packets = packets.subspan(1))
            if (Packet& packet = packets.front(); !isV4 || packet.to.IsV4())
                batch.Add({packet.to, isV4}, {packet.bytes.data(), packet.size});
        // One that the system refuses is lost, and those behind it still go.
        for (unsigned sent = 0; sent < batch.count;)
            sent += std::max(sendmmsg(socket, &batch.headers[sent], batch.count - sent, 0), 1);
    }
}

std::size_t UdpSocket::Receive(const std::function<void(const Endpoint&, ByteView)>& take) const {
    std::array<decltype(Packet::bytes), PacketsAtOnce> packets;
    Batch batch;
    // It has the size of the IPv6 form, which leaves room for a sender of either family.
    const SystemAddress anybody;
    for (auto& packet : packets) batch.Add(anybody, packet);
    // A failure, such as nothing waiting, counts as no packets.
    std::size_t count = std::max(recvmmsg(socket, batch.headers.data(), batch.count, 0, nullptr), 0);
    // Empty packets are not handed out but still count in the answer. The view given to take ends
    // with this call.
    for (std::size_t i = 0; i < count; ++i)
        if (std::size_t size = batch.headers[i].msg_len)
            take(Endpoint::Of(batch.addresses[i].any), {packets[i].data(), size});
    return count;
}

void UdpSocket::Wait(std::optional<Time> until) const {
    std::array<pollfd, 2> sources{{{socket, POLLIN, 0}, {waker, POLLIN, 0}}};
    // A moment already past gives zero, so that ppoll only looks and returns. 2'500'000 micros
    // become 2 seconds and 500'000'000 nanoseconds.
    std::int64_t micros = until ? std::max(*until - SteadyNow(), Time()).count() : 0;
    timespec left{micros / 1'000'000, micros % 1'000'000 * 1000};
    ppoll(sources.data(), sources.size(), until ? &left : nullptr, nullptr);
    // Reading sets the counter back to zero; otherwise each later Wait would return at once.
    // Several wakes before it merge into one.
    if (eventfd_t wakes = 0; sources[1].revents) eventfd_read(waker, &wakes);
}

void UdpSocket::Wake() const {
    eventfd_write(waker, 1);
}

} // namespace engine::online
