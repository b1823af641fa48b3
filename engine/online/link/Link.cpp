/*
 * Runs each link as a QUIC connection of ngtcp2 with the TLS of GnuTLS, on packets and times that
 * the caller brings. On the server HasAnswered sends a Retry to a new address, Open builds the
 * link once that is answered, and the same packet then goes to Receive; a client begins with Dial.
 * Receive reads and leaves the answer to Advance, which serves the timers and lets WritePackets
 * empty unacknowledged and datagrams. Close, Fail and EndAtFault set end, after which Receive,
 * Send, Advance and Close do no more work.
 */
#include "engine/online/link/Link.h"

#include "engine/base/Check.h"
#include "engine/base/Guid.h"
#include "engine/online/link/PacketCheck.h"
#include "engine/online/link/QuicFault.h"

#include <cstring>
#include <gnutls/crypto.h>
#include <gnutls/gnutls.h>
#include <netinet/in.h>
#include <ngtcp2/ngtcp2.h>
#include <ngtcp2/ngtcp2_crypto.h>
#include <ngtcp2/ngtcp2_crypto_gnutls.h>
#include <utility>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

constexpr std::string_view ProtocolName = "rooms/2"; // ends of another version never finish a handshake
// Both ends show raw keys instead of certificates, which is the form that CheckPeerKey reads.
constexpr const char* Ciphers =
    "%DISABLE_TLS13_COMPAT_MODE:NORMAL:-VERS-ALL:+VERS-TLS1.3:-CIPHER-ALL:+AES-128-GCM:"
    "+CHACHA20-POLY1305:-GROUP-ALL:+GROUP-X25519:-SIGN-ALL:+SIGN-EDDSA-ED25519:"
    "-CTYPE-ALL:+CTYPE-CLI-RAWPK:+CTYPE-SRV-RAWPK";

// QUIC fills up the datagrams that begin a handshake to 1200 bytes, so a smaller buffer would not
// do.
constexpr std::size_t PacketSize = 1200;
// 8 + 4 = 12 bytes. The size must be the same for all ids of this end, because the short header
// doesn't tell it and IdIn has to assume it.
constexpr std::size_t ConnectionIdSize =
    sizeof(Link::Id) + 4; // QUIC wants several; all begin with the link's id
constexpr std::size_t WaitingDatagrams = 4;
constexpr std::size_t MostInQueue = 2 * PacketSize; // bytes of datagrams
constexpr std::size_t RoomForMessages = PacketSize; // bytes
constexpr std::uint64_t Window = 64 * limits::KiB;
constexpr Time HandshakeTime = 5s;
constexpr Time SilenceTime = 10s;
constexpr Time KeepAliveInterval = 500ms;
constexpr Time AssumedRoundTrip =
    100ms;                  // with the usual 333 ms two lost packets would use up the handshake's time
constexpr int Goodbyes = 3; // nobody acknowledges one
constexpr std::uint64_t PlaysElsewhereCode = 1;
constexpr std::uint8_t LongHeader = 0x80; // of the handshake's packets

using Packet = std::array<std::uint8_t, PacketSize>;

ngtcp2_tstamp Nanoseconds(Time time) {
    return std::chrono::nanoseconds(time).count();
}

void FillRandomly(void* bytes, std::size_t count) {
    gnutls_rnd(GNUTLS_RND_RANDOM, bytes, count);
}

Link::Id NewLinkId() {
    Link::Id id = 0;
    FillRandomly(&id, sizeof id);
    return id;
}

// The random bytes come first and the link's id then covers the first eight of them. It is copied
// in the machine's own byte order, as IdIn reads it.
ngtcp2_cid NewConnectionId(Link::Id id) {
    ngtcp2_cid made{ConnectionIdSize, {}};
    FillRandomly(made.data, made.datalen);
    std::memcpy(made.data, &id, sizeof id);
    return made;
}

// Our own address is the same for QUIC, whichever a packet has come to.
struct QuicPath {
    explicit QuicPath(const Endpoint& peer = {}) : remote(peer.ToSystem()) {}
    // The path points at the two addresses beside it, so a copy would point into the old object.
    QuicPath(const QuicPath&) = delete;
    // When ngtcp2 writes a packet, it puts the address for it into the path, and this reads it
    // back.
    Endpoint Peer() const { return Endpoint::Of(*path.remote.addr); }

    sockaddr_in6 local = Endpoint().ToSystem();
    sockaddr_in6 remote;
    ngtcp2_path path{{reinterpret_cast<sockaddr*>(&local), sizeof local},
                     {reinterpret_cast<sockaddr*>(&remote), sizeof remote},
                     nullptr};
};

ngtcp2_settings QuicSettings(Time now) {
    ngtcp2_settings settings;
    ngtcp2_settings_default(&settings);
    settings.cc_algo = NGTCP2_CC_ALGO_BBR2; // the others take every lost packet for a full line
    settings.initial_ts = Nanoseconds(now);
    settings.initial_rtt = Nanoseconds(AssumedRoundTrip);
    settings.handshake_timeout = Nanoseconds(HandshakeTime);
    // So none larger are tried. With no_pmtud, which asks for the same, ngtcp2 0.12 aborts when a client is
    // soon back at an earlier address.
    settings.max_tx_udp_payload_size = PacketSize;
    return settings;
}

ngtcp2_transport_params QuicParameters() {
    ngtcp2_transport_params parameters;
    ngtcp2_transport_params_default(&parameters);
    // The peer may open one stream in all, since this limit is never raised. Hence one peerStream
    // is enough.
    parameters.initial_max_streams_uni = 1;
    parameters.initial_max_stream_data_uni = Window;
    parameters.initial_max_data = Window; // never reached: it grows with each datagram too
    parameters.max_idle_timeout = Nanoseconds(SilenceTime);
    parameters.max_datagram_frame_size = PacketSize;
    return parameters;
}

// Proves that it is the server who has forgotten the link.
void MakeResetToken(std::uint8_t* token, ByteView secret, const ngtcp2_cid& id) {
    // The token follows from the secret and the id alone, so that TellOfEnd can make it again when
    // the link is gone.
    ngtcp2_crypto_generate_stateless_reset_token(token, secret.data(), secret.size(), &id);
}

// Of a packet that may begin a link.
std::optional<ngtcp2_pkt_hd> ReadKnock(ByteView packet) {
    // The token in the header points into the packet and lasts no longer than that.
    ngtcp2_pkt_hd header;
    if (ngtcp2_accept(&header, packet.data(), packet.size()) != 0 || header.version != NGTCP2_PROTO_VER_V1)
        return {};
    return header;
}

// To which he had knocked before he was sent the Retry that he has answered; none if that is not so.
std::optional<ngtcp2_cid> IdBeforeRetry(const ngtcp2_pkt_hd& header, const Endpoint& from, ByteView secret,
                                        Time now) {
    // The token fits only the address, the id and the version for which it was made, and for
    // HandshakeTime, 5 seconds. So a Retry answered from elsewhere or too late counts as none.
    QuicPath path(from);
    const ngtcp2_addr& remote = path.path.remote;
    ngtcp2_cid before;
    if (ngtcp2_crypto_verify_retry_token(&before, header.token.base, header.token.len, secret.data(),
                                         secret.size(), header.version, remote.addr, remote.addrlen,
                                         &header.dcid, Nanoseconds(HandshakeTime), Nanoseconds(now)) != 0)
        return {};
    return before;
}

} // namespace

// The objects of the two libraries, and what they call.
struct Link::Quic {
    ngtcp2_conn* connection = nullptr;
    gnutls_session_t tls = nullptr;
    ngtcp2_crypto_conn_ref reference{};
    // Lets Fail tell a refused key from other failures of a handshake.
    bool hasRefusedKey = false;
    // A view of the Gate's tokenSecret, so the Gate must outlive its links. It stays empty in a
    // link that was dialled.
    ByteView resetSecret; // of a server

    ~Quic() {
        ngtcp2_conn_del(connection);
        gnutls_deinit(tls);
    }

    static Link& Of(void* link) { return *static_cast<Link*>(link); }

    static ngtcp2_callbacks Callbacks() {
        ngtcp2_callbacks calls{};
        calls.client_initial = ngtcp2_crypto_client_initial_cb;
        calls.recv_client_initial = ngtcp2_crypto_recv_client_initial_cb;
        calls.recv_retry = ngtcp2_crypto_recv_retry_cb;
        calls.recv_crypto_data = ngtcp2_crypto_recv_crypto_data_cb;
        calls.encrypt = ngtcp2_crypto_encrypt_cb;
        calls.decrypt = Decrypt;
        calls.hp_mask = ngtcp2_crypto_hp_mask_cb;
        calls.update_key = ngtcp2_crypto_update_key_cb;
        calls.delete_crypto_aead_ctx = ngtcp2_crypto_delete_crypto_aead_ctx_cb;
        calls.delete_crypto_cipher_ctx = ngtcp2_crypto_delete_crypto_cipher_ctx_cb;
        calls.get_path_challenge_data = ngtcp2_crypto_get_path_challenge_data_cb;
        calls.version_negotiation = ngtcp2_crypto_version_negotiation_cb;
        calls.rand = [](std::uint8_t* bytes, std::size_t count, const ngtcp2_rand_ctx*) {
            FillRandomly(bytes, count);
        };
        calls.get_new_connection_id = MakeConnectionId;
        calls.handshake_completed = OpenStream;
        calls.recv_stream_data = TakeStreamData;
        calls.acked_stream_data_offset = TakeAcknowledgement;
        calls.recv_datagram = TakeDatagram;
        return calls;
    }

    static int Decrypt(std::uint8_t* opened, const ngtcp2_crypto_aead* method,
                       const ngtcp2_crypto_aead_ctx* key, const std::uint8_t* sealed, std::size_t size,
                       const std::uint8_t* nonce, std::size_t nonceSize, const std::uint8_t* header,
                       std::size_t headerSize) {
        // ngtcp2 drops a packet that cannot be decrypted and goes on, so that error is passed on
        // as it is. A callback failure instead makes the read fail and ends the link.
        const int error =
            ngtcp2_crypto_decrypt_cb(opened, method, key, sealed, size, nonce, nonceSize, header, headerSize);
        if (error || header[0] & LongHeader) return error;
        // The opened bytes are shorter than the sealed ones by the tag: with one of 16 bytes, 116
        // sealed bytes give 100. They are checked here, before ngtcp2 reads the frames in them.
        return IsOfOurEnds({opened, size - method->max_overhead}) ? 0 : NGTCP2_ERR_CALLBACK_FAILURE;
    }

    // Of a server, which has read the hello. Without the parameters of QUIC in it ngtcp2 0.12 aborts at its
    // answer.
    static int CheckHello(ngtcp2_conn* connection, ngtcp2_crypto_level, void*) {
        return ngtcp2_conn_get_remote_transport_params(connection) ? 0 : NGTCP2_ERR_CALLBACK_FAILURE;
    }

    static int MakeConnectionId(ngtcp2_conn*, ngtcp2_cid* made, std::uint8_t* resetToken, std::size_t,
                                void* link) {
        *made = NewConnectionId(Of(link).id);
        // A server derives the token, so that its Gate can still reset the peer after the link has
        // gone. The other end has no such secret and gives random bytes.
        const ByteView secret = Of(link).quic->resetSecret;
        if (secret.empty())
            FillRandomly(resetToken, NGTCP2_STATELESS_RESET_TOKENLEN);
        else
            MakeResetToken(resetToken, secret, *made);
        return 0;
    }

    static int OpenStream(ngtcp2_conn* connection, void* link) {
        std::int64_t stream = 0;
        // Without a key from the peer the handshake fails here, even if TLS was content. Opening
        // the stream also needs the peer's leave, which QuicParameters gives.
        if (!Of(link).peerKey || ngtcp2_conn_open_uni_stream(connection, &stream, nullptr) != 0)
            return NGTCP2_ERR_CALLBACK_FAILURE;
        // From here on WasOpened is true, and WritePackets may send messages and datagrams.
        Of(link).stream = stream;
        return 0;
    }

    static int TakeStreamData(ngtcp2_conn*, std::uint32_t, std::int64_t stream, std::uint64_t,
                              const std::uint8_t* bytes, std::size_t count, void* link, void*) {
        Of(link).peerStream = stream;
        // ngtcp2 hands over the bytes in order and without gaps. The window isn't widened here but
        // in ExtendWindow, once incoming has settled them, so a slow reader holds the peer back.
        Of(link).incoming.Append({bytes, count});
        return 0;
    }

    static int TakeAcknowledgement(ngtcp2_conn*, std::int64_t, std::uint64_t, std::uint64_t count, void* link,
                                   void*) {
        // Acknowledged ranges come in order and without overlap, so the count is enough. Until
        // then the bytes must stay, as ngtcp2 keeps no copy of stream data and may send them
        // again.
        Of(link).unacknowledged.MarkAcknowledged(count);
        return 0;
    }

    static int TakeDatagram(ngtcp2_conn*, std::uint32_t, const std::uint8_t* bytes, std::size_t count,
                            void* link) {
        // One that is too large is dropped, and the link goes on.
        if (count <= Datagram::Capacity) Of(link).received.emplace_back().Append({bytes, count});
        return 0;
    }

    // TLS goes on to check that the peer holds the secret of the key that he shows.
    static int CheckPeerKey(gnutls_session_t tls) {
        // The session's pointer is the reference that StartTls has set, and that leads to the
        // link.
        Link& link = Of(static_cast<ngtcp2_crypto_conn_ref*>(gnutls_session_get_ptr(tls))->user_data);
        unsigned count = 0;
        const gnutls_datum_t* shown = gnutls_certificate_get_peers(tls, &count);
        if (shown && count == 1) link.peerKey = KeyPair::ReadShown({shown->data, shown->size});
        // Refuses a key that cannot be read, and one that differs from the expected key if there
        // is one. Open expects none, so a server takes any key that can be read.
        link.quic->hasRefusedKey = !link.peerKey || (link.expectedKey && link.expectedKey != link.peerKey);
        return link.quic->hasRefusedKey ? GNUTLS_E_CERTIFICATE_ERROR : 0;
    }

    void StartTls(Link& link, bool isServer) {
        // ngtcp2's TLS helpers find the connection through this reference. It holds the link's
        // address, so it must stay where it is while the session lives.
        reference = {[](ngtcp2_crypto_conn_ref* self) { return Of(self->user_data).quic->connection; },
                     &link};
        Bytes name(ProtocolName.begin(), ProtocolName.end());
        gnutls_datum_t protocol{name.data(), unsigned(name.size())};
        // Without tickets no session is resumed, so each link goes through a full handshake in
        // which the keys are shown.
        unsigned flags = GNUTLS_ENABLE_RAWPK | GNUTLS_NO_TICKETS | GNUTLS_NO_END_OF_EARLY_DATA;
        auto configure = isServer ? ngtcp2_crypto_gnutls_configure_server_session
                                  : ngtcp2_crypto_gnutls_configure_client_session;
        // The connection is tested here too, as Open and Dial don't look at the result of the call
        // that makes it.
        Check(connection && gnutls_init(&tls, flags | (isServer ? GNUTLS_SERVER : GNUTLS_CLIENT)) == 0 &&
                  configure(tls) == 0 && gnutls_priority_set_direct(tls, Ciphers, nullptr) == 0 &&
                  gnutls_credentials_set(tls, GNUTLS_CRD_CERTIFICATE, link.key.Credentials()) == 0 &&
                  gnutls_alpn_set_protocols(tls, &protocol, 1, GNUTLS_ALPN_MANDATORY) == 0,
              "a link cannot be set up");
        // A TLS server doesn't ask for the client's key unless it is told to, and OpenStream fails
        // without one.
        if (isServer) gnutls_certificate_server_set_request(tls, GNUTLS_CERT_REQUIRE);
        gnutls_session_set_verify_function(tls, CheckPeerKey);
        gnutls_session_set_ptr(tls, &reference);
        ngtcp2_conn_set_tls_native_handle(connection, tls);
    }

    // Answers what it has sent, if anything.
    Bytes SayGoodbye(const PacketSink& sink, const ngtcp2_connection_close_error& reason, Time now) {
        QuicPath to;
        Packet packet;
        ngtcp2_ssize size = ngtcp2_conn_write_connection_close(connection, &to.path, nullptr, packet.data(),
                                                               packet.size(), &reason, Nanoseconds(now));
        // Nothing could be written, so the goodbye stays empty and TellOfEnd falls back on a
        // reset.
        if (size <= 0) return {};
        for (int i = 0; i < Goodbyes; ++i) sink(to.Peer(), ByteView(packet).first(size));
        // The caller keeps these bytes as its goodbye, which can be repeated without the
        // connection.
        return {packet.begin(), packet.begin() + size};
    }
};

std::optional<Link::Id> Link::IdIn(ByteView packet) {
    ngtcp2_version_cid header;
    // A long header tells the length of its id, and a stranger may choose a short one; fewer than
    // 8 bytes can hold no link's id. The empty packet is sorted out first because ngtcp2 must not
    // be given one.
    if (packet.empty() ||
        ngtcp2_pkt_decode_version_cid(&header, packet.data(), packet.size(), ConnectionIdSize) != 0 ||
        header.dcidlen < sizeof(Id))
        return {};
    return ByteReader({header.dcid, header.dcidlen}, std::endian::native).Read<Id>();
}

Link::Gate::Gate(KeyPair key, PacketSink sink)
    : key(std::move(key)), sink(std::move(sink)), tokenSecret(SecureRandomBytes(32)) {}

bool Link::Gate::HasAnswered(const Endpoint& from, ByteView packet, Time now) {
    std::optional<ngtcp2_pkt_hd> header = ReadKnock(packet);
    if (!header) return false;
    // A bad or late token gets no second Retry, just false.
    if (header->token.len > 0) return IdBeforeRetry(*header, from, tokenSecret, now).has_value();
    QuicPath path(from);
    const ngtcp2_addr& remote = path.path.remote;
    // The client must address its next packet to this id. So the future link's id is chosen here
    // and comes back in the packet, where Open reads it, and nothing need be remembered meanwhile.
    ngtcp2_cid next = NewConnectionId(NewLinkId());
    std::array<std::uint8_t, NGTCP2_CRYPTO_MAX_RETRY_TOKENLEN> token;
    ngtcp2_ssize size = ngtcp2_crypto_generate_retry_token(
        token.data(), tokenSecret.data(), tokenSecret.size(), header->version, remote.addr, remote.addrlen,
        &next, &header->dcid, Nanoseconds(now));
    if (size < 0) return false;
    Packet answer;
    size = ngtcp2_crypto_write_retry(answer.data(), answer.size(), header->version, &header->scid, &next,
                                     &header->dcid, token.data(), size);
    if (size > 0) sink(from, ByteView(answer).first(size));
    return false;
}

std::unique_ptr<Link> Link::Gate::Open(const Endpoint& from, ByteView packet, bool hasRoom, Time now) {
    std::optional<Id> id = IdIn(packet);
    std::optional<ngtcp2_pkt_hd> header = ReadKnock(packet);
    std::optional<ngtcp2_cid> before;
    // Checks the token again, since it also yields the id of the very first packet, which the
    // parameters below need.
    if (id && header) before = IdBeforeRetry(*header, from, tokenSecret, now);
    if (!before) return nullptr;
    if (!hasRoom) {
        ++turnedAway;
        Packet answer;
        // The refusal is written without a connection, so a full server spends no link on it. The
        // client's Fail reads the code as MaxCcuReached.
        ngtcp2_ssize size =
            ngtcp2_crypto_write_connection_close(answer.data(), answer.size(), header->version, &header->scid,
                                                 &header->dcid, NGTCP2_CONNECTION_REFUSED, nullptr, 0);
        if (size > 0) sink(from, ByteView(answer).first(size));
        return nullptr;
    }

    QuicPath path(from);
    ngtcp2_transport_params parameters = QuicParameters();
    // The client compares this id and retry_scid with what it has seen, and gives up the handshake
    // if either is missing or differs.
    parameters.original_dcid = *before;
    std::unique_ptr<Link> link(new Link(*id, limits::MasterMessage, key, sink));
    parameters.retry_scid = header->dcid;
    parameters.retry_scid_present = true;
    ngtcp2_settings settings = QuicSettings(now);
    settings.token = header->token;
    ngtcp2_callbacks calls = Quic::Callbacks();
    // A client needs no such check, so Dial leaves this callback out.
    calls.recv_rx_key = Quic::CheckHello;
    // Another connection id with the same link id in front, so packets to either one lead to this
    // link.
    ngtcp2_cid own = NewConnectionId(*id);
    link->quic->resetSecret = tokenSecret;
    // Covers the first id. The tokens of later ones come from MakeConnectionId, with the same
    // secret.
    MakeResetToken(parameters.stateless_reset_token, tokenSecret, own);
    parameters.stateless_reset_token_present = true;
    ngtcp2_conn_server_new(&link->quic->connection, &header->scid, &own, &path.path, header->version, &calls,
                           &settings, &parameters, nullptr, link.get());
    // Must follow the making of the connection, to which it ties the TLS session.
    link->quic->StartTls(*link, true);
    return link;
}

void Link::Gate::TellOfEnd(const Endpoint& to, ByteView packet, ByteView goodbye) const {
    // The packet must not be empty. Those of a handshake get no answer.
    if (packet[0] & LongHeader) return;
    if (!goodbye.empty()) {
        // A goodbye larger than the packet is held back, and no reset takes its place.
        if (packet.size() >= goodbye.size()) sink(to, goodbye);
        return;
    }
    std::array<std::uint8_t, NGTCP2_MIN_STATELESS_RESET_RANDLEN + ConnectionIdSize> filling;
    std::array<std::uint8_t, filling.size() + NGTCP2_STATELESS_RESET_TOKENLEN> answer;
    // The answer has 5 + 12 bytes of filling and 16 of token, 33 in all, so a packet needs at
    // least 34. As each reset is smaller than what caused it, two ends that reset each other soon
    // fall silent. The check also keeps the reading of the id below within the packet.
    if (packet.size() <= answer.size()) return;
    ngtcp2_cid id;
    // In a short header the id follows the first byte at once.
    ngtcp2_cid_init(&id, &packet[1], ConnectionIdSize);
    std::array<std::uint8_t, NGTCP2_STATELESS_RESET_TOKENLEN> token;
    // Equals the token that the link gave out with this id, by which the peer knows the reset as
    // genuine.
    MakeResetToken(token.data(), tokenSecret, id);
    FillRandomly(filling.data(), filling.size());
    ngtcp2_pkt_write_stateless_reset(answer.data(), answer.size(), token.data(), filling.data(),
                                     filling.size());
    sink(to, answer);
}

std::unique_ptr<Link> Link::Dial(const Endpoint& server, std::optional<PublicKey> expected, KeyPair key,
                                 PacketSink sink, Time now) {
    std::unique_ptr<Link> link(new Link(NewLinkId(), limits::ServerMessage, std::move(key), std::move(sink)));
    link->expectedKey = expected;
    QuicPath path(server);
    // The client has to make up an id for the server, which holds until the server names its own.
    ngtcp2_cid own = NewConnectionId(link->id), servers = NewConnectionId(NewLinkId());
    ngtcp2_settings settings = QuicSettings(now);
    ngtcp2_transport_params parameters = QuicParameters();
    ngtcp2_callbacks calls = Quic::Callbacks();
    ngtcp2_conn_client_new(&link->quic->connection, &servers, &own, &path.path, NGTCP2_PROTO_VER_V1, &calls,
                           &settings, &parameters, nullptr, link.get());
    // Nothing has been sent yet. As mayHaveNews begins as true, the first Advance writes the
    // hello.
    link->quic->StartTls(*link, false);
    // Only the dialling end does this. Its 500 ms leave room for many lost packets before the 10
    // seconds of SilenceTime are over.
    ngtcp2_conn_set_keep_alive_timeout(link->quic->connection, Nanoseconds(KeepAliveInterval));
    return link;
}

Link::Link(Id id, std::size_t largestMessage, KeyPair key, PacketSink sink)
    : id(id), key(std::move(key)), sink(std::move(sink)), incoming(largestMessage),
      quic(std::make_unique<Quic>()) {}

// Stands here because unique_ptr needs the whole of Quic to delete it.
Link::~Link() = default;

Time Link::RoundTrip() const {
    ngtcp2_conn_stat figures;
    ngtcp2_conn_get_conn_stat(quic->connection, &figures);
    return Time(figures.smoothed_rtt / NGTCP2_MICROSECONDS);
}

Time Link::NextTimer() const {
    // Rounds up, so that the timer is really due when the caller comes back: 1500 ns become 2 µs.
    // With 1 µs Advance would come too early and be called again for nothing. If no timer is set,
    // ngtcp2 gives the largest 64-bit number, which still fits after the division.
    return Time(ngtcp2_conn_get_expiry(quic->connection) / NGTCP2_MICROSECONDS + 1);
}

std::span<const Datagram> Link::Receive(const Endpoint& from, ByteView packet, Time now) {
    // Ends the life of the span from the last call, even if the link has ended.
    received.clear();
    if (end) return {};
    // Whatever came in may want an acknowledgement, which the next Advance writes.
    mayHaveNews = true;
    EndAtFault([&] {
        QuicPath path(from);
        if (int error = ngtcp2_conn_read_pkt(quic->connection, &path.path, nullptr, packet.data(),
                                             packet.size(), Nanoseconds(now)))
            Fail(error, now);
    });
    NoteRoundTrip(now);
    // Holds the datagrams of this packet even if it has ended the link.
    return received;
}

void Link::NoteRoundTrip(Time now) {
    ngtcp2_conn_stat figures;
    ngtcp2_conn_get_conn_stat(quic->connection, &figures);
    // Until the first measurement the figures hold just the assumed round trip, which would
    // mislead the gauge.
    const bool isMeasured = figures.min_rtt != UINT64_MAX;
    if (isMeasured) queue.Note(Time(figures.latest_rtt / NGTCP2_MICROSECONDS), now);
}

void Link::Send(const Parcel& parcel, Time now) {
    if (end) return;
    unacknowledged.Append(parcel.messages);
    datagrams.insert(datagrams.end(), parcel.datagrams.begin(), parcel.datagrams.end());
    // Comes before the trimming, so that every datagram gets its chance to leave. If 7 still wait
    // afterwards, the oldest 3 are dropped.
    Advance(now);
    if (datagrams.size() > WaitingDatagrams)
        datagrams.erase(datagrams.begin(), datagrams.end() - WaitingDatagrams);
}

void Link::Advance(Time now) {
    if (end) return;
    EndAtFault([&] {
        // Comes first, since a wider window is news that the same call should send.
        ExtendWindow();
        if (NextTimer() <= now) {
            // The return leaves the lambda, and so skips the writing for a link that has just
            // ended.
            if (int error = ngtcp2_conn_handle_expiry(quic->connection, Nanoseconds(now)))
                return Fail(error, now);
            mayHaveNews = true;
        }
        // The exchange stands first so that it always clears the flag. News that comes up later
        // sets it again.
        if (std::exchange(mayHaveNews, false) || HasWaiting()) WritePackets(now);
    });
}

// Catches no other exception than QuicFault. It sends no goodbye, for which it would need the
// connection that has just failed.
void Link::EndAtFault(auto work) {
    try {
        work();
    } catch (const QuicFault&) {
        end = Cause::InternalReceiveException;
    }
}

void Link::ExtendWindow() {
    // Settled counts from the start of the link, and windowStart is how much of it the peer has
    // been granted. With 5000 settled and 3000 granted, both limits grow by 2000. Before the first
    // stream data this returns, so peerStream is known below.
    std::uint64_t settled = incoming.Settled();
    if (settled <= windowStart) return;
    ngtcp2_conn_extend_max_stream_offset(quic->connection, peerStream, settled - windowStart);
    // QUIC limits the connection apart from the stream, and the peer must stay within both.
    ngtcp2_conn_extend_max_offset(quic->connection, settled - windowStart);
    windowStart = settled;
    mayHaveNews = true;
}

// A datagram waits while it would only join a queue, since the newest count. It also leaves room in what may
// be on its way, so that a message need not wait for it.
bool Link::HasRoomForDatagram() const {
    ngtcp2_conn_stat figures;
    ngtcp2_conn_get_conn_stat(quic->connection, &figures);
    // With nothing on its way there is no queue to join, whatever the other figures say.
    if (figures.bytes_in_flight == 0) return true;
    // Up to 2400 bytes on their way don't count as a queue, however long the round trip.
    if (figures.bytes_in_flight > MostInQueue && queue.IsLong(RoundTrip())) return false;
    // Asks for 2400 bytes: one packet for the datagram and as much again for a message.
    return ngtcp2_conn_get_cwnd_left(quic->connection) >= RoomForMessages + PacketSize;
}

// Nobody asks after a datagram. If a silence swallowed all that may be on its way, and no packet held
// anything else, nothing would ever be sent again. So each brings along news that are asked after: a larger
// window.
static void AskAfterThisPacket(ngtcp2_conn* connection) {
    // Raises the connection's limit by 64 KiB beyond what was read. The stream's own limit, which
    // ExtendWindow moves, still holds the peer back.
    ngtcp2_conn_extend_max_offset(connection, Window);
}

// An answer to a check of the address is on its way, and ngtcp2 doesn't ask after it.
static bool HasForgottenPacket(ngtcp2_conn* connection) {
    ngtcp2_conn_stat figures;
    ngtcp2_conn_get_conn_stat(connection, &figures);
    // Bytes count as on their way while no timer would ever declare them lost. WritePackets then
    // adds something that is acknowledged.
    return figures.bytes_in_flight > 0 && figures.loss_detection_timer == UINT64_MAX;
}

void Link::WritePackets(Time now) {
    ngtcp2_conn* connection = quic->connection;
    ngtcp2_tstamp stamp = Nanoseconds(now);
    QuicPath to;
    Packet packet;
    // Before the opening there is no stream to name, and the loop writes only what the handshake
    // needs.
    bool mayWriteStream = WasOpened();
    std::size_t datagramsSent = 0;
    ngtcp2_ssize size = 0;
    if (WasOpened() && HasForgottenPacket(connection)) AskAfterThisPacket(connection);
    // NGTCP2_ERR_WRITE_MORE means that the packet has room left and isn't finished. The next call
    // must then go on with the same buffer, which is why packet lives outside the loop and is sent
    // only at a size above 0.
    do {
        ByteView piece = mayWriteStream ? unacknowledged.Unsent() : ByteView();
        // Datagrams have their turn when no message bytes can be sent, be it that none wait or
        // that the peer's window is full.
        if (piece.empty() && WasOpened() && datagramsSent < datagrams.size() && HasRoomForDatagram()) {
            AskAfterThisPacket(connection);
            ngtcp2_vec bytes{datagrams[datagramsSent].bytes.data(), datagrams[datagramsSent].size};
            int wasTaken = 0;
            size = ngtcp2_conn_writev_datagram(connection, &to.path, nullptr, packet.data(), packet.size(),
                                               &wasTaken, NGTCP2_WRITE_DATAGRAM_FLAG_MORE, 0, &bytes,
                                               bytes.len > 0, stamp);
            // If it didn't fit into the packet it wasn't taken, and the next round tries it again.
            if (wasTaken) ++datagramsSent;
        } else {
            ngtcp2_ssize taken = 0;
            // Stream -1 carries no message bytes. It finishes a begun packet, or writes
            // acknowledgements and the handshake, and gives 0 when nothing is left or may leave
            // now.
            size = ngtcp2_conn_write_stream(connection, &to.path, nullptr, packet.data(), packet.size(),
                                            &taken, NGTCP2_WRITE_STREAM_FLAG_MORE,
                                            piece.empty() ? -1 : *stream, piece.data(), piece.size(), stamp);
            // Bytes can be taken although the packet isn't finished, so this doesn't depend on
            // size. It is -1 if none were.
            if (taken > 0) unacknowledged.MarkSent(taken);
        }
        // The peer's window is full. The loop goes on without the stream, so that datagrams and
        // acknowledgements still leave.
        if (size == NGTCP2_ERR_STREAM_DATA_BLOCKED) mayWriteStream = false;
        if (size > 0) sink(to.Peer(), ByteView(packet).first(size));
    } while (size > 0 || size == NGTCP2_ERR_WRITE_MORE || size == NGTCP2_ERR_STREAM_DATA_BLOCKED);
    // Comes before the check for an error, so that what was taken isn't kept as waiting.
    datagrams.erase(datagrams.begin(), datagrams.begin() + datagramsSent);
    if (size < 0) return Fail(int(size), now);
    // Tells ngtcp2 when this batch has left, from which it paces the next.
    ngtcp2_conn_update_pkt_tx_time(connection, stamp);
}

void Link::Close(Cause cause, Time now) {
    if (end) return;
    // Set before the goodbye is tried, so the link has ended even if none can be sent. A fault in
    // the library replaces the cause.
    end = cause;
    ngtcp2_connection_close_error reason;
    if (cause == Cause::MaxCcuReached)
        ngtcp2_connection_close_error_set_transport_error(&reason, NGTCP2_CONNECTION_REFUSED, nullptr, 0);
    else
        ngtcp2_connection_close_error_set_application_error(
            &reason, cause == Cause::PlaysElsewhere ? PlaysElsewhereCode : 0, nullptr, 0);
    EndAtFault([&] { goodbye = quic->SayGoodbye(sink, reason, now); });
}

void Link::Fail(int error, Time now) {
    ngtcp2_connection_close_error reason;
    if (error == NGTCP2_ERR_DRAINING) { // the peer has said goodbye
        ngtcp2_conn_get_connection_close_error(quic->connection, &reason);
        bool isFull = reason.type == NGTCP2_CONNECTION_CLOSE_ERROR_CODE_TYPE_TRANSPORT &&
                      reason.error_code == NGTCP2_CONNECTION_REFUSED;
        bool isReplaced = reason.type == NGTCP2_CONNECTION_CLOSE_ERROR_CODE_TYPE_APPLICATION &&
                          reason.error_code == PlaysElsewhereCode;
        // A peer's goodbye with any other code means a plain end if the link was open, and a
        // failed attempt if it wasn't.
        end = isFull        ? Cause::MaxCcuReached
              : isReplaced  ? Cause::PlaysElsewhere
              : WasOpened() ? Cause::DisconnectByServerLogic
                            : Cause::ExceptionOnConnect;
        return;
    }
    // Silence before the opening counts as ExceptionOnConnect, after it as a timeout.
    bool isSilence = error == NGTCP2_ERR_IDLE_CLOSE || error == NGTCP2_ERR_HANDSHAKE_TIMEOUT;
    if (WasOpened())
        end = isSilence ? Cause::DisconnectByClientTimeout : Cause::InternalReceiveException;
    else
        end = quic->hasRefusedKey ? Cause::SecurityExceptionOnConnect : Cause::ExceptionOnConnect;
    // There is nobody to tell, or ngtcp2 wants the connection dropped without a word. The goodbye
    // stays empty.
    if (isSilence || error == NGTCP2_ERR_DROP_CONN || error == NGTCP2_ERR_RETRY) return;
    // Turns the library's error into a code of QUIC, so that the peer learns of it at once and
    // needn't wait for its own timeout.
    ngtcp2_connection_close_error_set_transport_error_liberr(&reason, error, nullptr, 0);
    goodbye = quic->SayGoodbye(sink, reason, now);
}

} // namespace engine::online
