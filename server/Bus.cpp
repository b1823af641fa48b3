/*
 * Connects the server to NATS without letting its callers wait for the network. Subscribe,
 * Unsubscribe and Publish leave orders in a mailbox, and a single worker thread carries them to
 * the library and keeps the connection up. Messages arrive on threads of the library, which put
 * them into the same mailbox until Take fetches them. Subscriptions are remembered and start again
 * with each new connection, while messages published without one are dropped. The mailbox is
 * shared, because callbacks of the library may outlast the bus.
 */
#include "server/Bus.h"

#include "engine/base/Log.h"

#include <atomic>
#include <condition_variable>
#include <map>
#include <nats/nats.h>
#include <set>
#include <sstream>
#include <utility>

namespace server {

using namespace engine;
using namespace std::chrono_literals;

namespace {

constexpr std::size_t LargestMessage = 4096; // bytes
constexpr std::size_t MostWaiting = 4096;    // messages, each way
constexpr int PatienceMs = 1000;             // with a node that does not answer
// Together they let a silent node be noticed after about a second.
constexpr int PingMs = 300, UnansweredPings = 2;
constexpr auto RetryPause = 200ms;
constexpr auto PauseAfterRefusal = 5s;

void Require(natsStatus status, const std::string& complaint) {
    if (status != NATS_OK) throw std::runtime_error(complaint);
}

// An empty piece in the middle stays, one at the very end does not: "a,b," gives two pieces, and
// an empty text none.
std::vector<std::string> Pieces(const std::string& text, char separator) {
    std::vector<std::string> pieces;
    std::istringstream stream(text);
    for (std::string piece; std::getline(stream, piece, separator);) pieces.push_back(piece);
    return pieces;
}

void SetAddresses(natsOptions* options, const std::string& joined) {
    if (joined.find('@') != joined.npos)
        throw std::runtime_error("Everybody on this machine can read an argument: give --nats-login a file.");
    std::vector<std::string> urls = Pieces(joined, ',');
    // Only borrows the letters, so urls has to live until the call below is done.
    std::vector<const char*> texts;
    for (const std::string& url : urls) texts.push_back(url.c_str());
    Require(natsOptions_SetServers(options, texts.data(), int(texts.size())), "--nats names no nodes.");
}

void SetLogin(natsOptions* options, const Path& file) {
    std::string text = ReadText(file).value_or("");
    // Otherwise a file with Windows line ends would give a password that ends in a carriage
    // return.
    std::erase(text, '\r');
    std::vector<std::string> lines = Pieces(text, '\n');
    // A file that can't be read counts as empty, has no lines and so ends in the complaint too.
    Require(text.starts_with("-----BEGIN")
                ? natsOptions_SetUserCredentialsFromFiles(options, file.c_str(), nullptr)
            : lines.size() >= 2 ? natsOptions_SetUserInfo(options, lines[0].c_str(), lines[1].c_str())
                                : NATS_INVALID_ARG,
            file.string() + " holds neither a user and a password on a line each, nor credentials of NATS.");
}

void SetEncryption(natsOptions* options, const BusSettings& settings) {
    // One of the two is enough, so that a lone certificate or key reaches the library instead of
    // being passed over in silence.
    bool showsCertificate = !settings.certificate.empty() || !settings.certificateKey.empty();
    if (settings.authority.empty() && !showsCertificate && settings.urls.find("tls://") == std::string::npos)
        return;
    Require(natsOptions_SetSecure(options, true), "This libnats knows no TLS.");
    if (!settings.authority.empty())
        Require(natsOptions_LoadCATrustedCertificates(options, settings.authority.c_str()),
                settings.authority.string() + " holds no certificate.");
    if (showsCertificate)
        Require(natsOptions_LoadCertificatesChain(options, settings.certificate.c_str(),
                                                  settings.certificateKey.c_str()),
                "--nats-cert and --nats-key do not name a certificate and its key.");
}

std::shared_ptr<natsOptions> MakeOptions(const BusSettings& settings) {
    natsOptions* made = nullptr;
    Require(natsOptions_Create(&made), "libnats does not start.");
    // Owns the options from here on, so they are freed when one of the next steps throws.
    std::shared_ptr<natsOptions> options(made, natsOptions_Destroy);
    SetAddresses(made, settings.urls);
    if (!settings.login.empty()) SetLogin(made, settings.login);
    SetEncryption(made, settings);
    // KeepUp makes new connections instead.
    natsOptions_SetAllowReconnect(made, false); // it would send stale questions after a gap
    natsOptions_SetTimeout(made, PatienceMs);
    natsOptions_SetWriteDeadline(made, PatienceMs);
    natsOptions_SetPingInterval(made, PingMs);
    natsOptions_SetMaxPingsOut(made, UnansweredPings);
    // What this connection publishes doesn't come back to its own subscriptions.
    natsOptions_SetNoEcho(made, true);
    natsOptions_SetSendAsap(made, true);
    natsOptions_SetMaxPendingMsgs(made, MostWaiting);
    natsOptions_UseGlobalMessageDelivery(made, true); // or each subscription gets a thread
    return options;
}

} // namespace

// Subscribing and unsubscribing use only the subject of the message; the group matters only for
// subscribing.
struct Bus::Order {
    enum class Kind { Subscribe, Unsubscribe, Publish };

    Kind kind;
    Message message;
    std::string group = {};
};

// What the threads hand each other.
struct Bus::Mailbox {
    // Runs on a thread of the library. It copies all it needs, since the caller destroys the
    // message right after.
    void Put(natsMsg* message) {
        std::size_t size = natsMsg_GetDataLength(message);
        if (size > LargestMessage) return;
        const char* reply = natsMsg_GetReply(message);
        ByteView bytes = AsBytes({natsMsg_GetData(message), size});
        std::lock_guard guard(lock);
        // When nobody takes them, the newest messages are the ones that get lost.
        if (arrived.size() >= MostWaiting) return;
        arrived.push_back({natsMsg_GetSubject(message),
                           reply ? reply : "",
                           {bytes.begin(), bytes.end()},
                           {},
                           natsMsg_IsNoResponders(message)});
        // Only the first message since the last Take wakes the owner. This runs under the lock, so
        // wake must not call Take or anything else that locks the mailbox, or it would wait for
        // itself.
        if (wake && arrived.size() == 1) wake();
    }

    // Atomic, so that IsUp can read it without the lock.
    std::atomic<bool> isUp = false;
    std::mutex lock; // over all below
    std::condition_variable_any ordered;
    std::vector<Order> orders;
    std::vector<Message> arrived;
    std::function<void()> wake;
};

// All calls of the library that may block. It belongs to the worker.
class Bus::Connection {
public:
    Connection(const BusSettings& settings, std::shared_ptr<Mailbox> mailbox)
        : options(MakeOptions(settings)), mailbox(std::move(mailbox)) {}
    ~Connection() {
        // Gives what was published last up to a second to leave.
        if (open) natsConnection_FlushTimeout(open, PatienceMs);
        Close();
    }

    void KeepUp() {
        if (open && natsConnection_Status(open) != NATS_CONN_STATUS_CONNECTED) {
            LogWarning("The connection to a node of NATS has ended.");
            Close();
        }
        // nextTry begins at the clock's zero, so the first try comes at once.
        if (open || std::chrono::steady_clock::now() < nextTry) return;
        natsStatus status = natsConnection_Connect(&open, options.get());
        bool isRefused = status == NATS_CONNECTION_AUTH_FAILED || status == NATS_NOT_PERMITTED;
        // Refused credentials seldom mend themselves within moments, so the next try waits 5 s
        // instead of 200 ms.
        nextTry = std::chrono::steady_clock::now() + (isRefused ? PauseAfterRefusal : RetryPause);
        if (status == NATS_OK) {
            // Subscriptions come before isUp, which lets Publish through: answers to the first
            // questions then find somebody listening.
            for (auto& [subject, wanted] : subscriptions) Start(subject, wanted);
            mailbox->isUp = true;
            complaints.clear();
            return LogInfo("Connected to NATS.");
        }
        open = nullptr;
        std::string complaint = isRefused ? "NATS refuses the credentials" : "NATS cannot be reached";
        // Each complaint is logged once until a connection succeeds, not at every try.
        if (complaints.insert(complaint).second)
            LogWarning(complaint + " (" + natsStatus_GetText(status) + "). Serving alone meanwhile.");
    }

    void Carry(const Order& order) {
        const std::string& subject = order.message.subject;
        if (order.kind == Order::Kind::Publish) return Publish(order.message);
        // A second Subscribe to the same subject replaces the first, so messages don't arrive
        // twice.
        if (auto former = subscriptions.extract(subject)) natsSubscription_Destroy(former.mapped().running);
        // The assignment returns the entry in the map, and Start writes the running subscription
        // into it. Without a connection the entry just waits there for KeepUp.
        if (order.kind == Order::Kind::Subscribe) Start(subject, subscriptions[subject] = {order.group});
    }

private:
    struct Wanted {
        std::string group;
        natsSubscription* running = nullptr;
    };
    using Hold = std::shared_ptr<Mailbox>;

    void Start(const std::string& subject, Wanted& wanted) {
        if (!open) return;
        auto receive = [](natsConnection*, natsSubscription*, natsMsg* message, void* hold) {
            (*static_cast<Hold*>(hold))->Put(message);
            natsMsg_Destroy(message);
        };
        auto release = [](void* hold) { delete static_cast<Hold*>(hold); };
        // A shared pointer of its own on the heap keeps the mailbox alive for as long as the
        // library may still call receive, even after the bus is gone.
        auto* hold = new Hold(mailbox);
        natsStatus status =
            wanted.group.empty()
                ? natsConnection_Subscribe(&wanted.running, open, subject.c_str(), receive, hold)
                : natsConnection_QueueSubscribe(&wanted.running, open, subject.c_str(), wanted.group.c_str(),
                                                receive, hold);
        if (status == NATS_OK) {
            // The library calls release once the last callback of this subscription is done;
            // deleting the hold earlier would pull it from under a running one.
            natsSubscription_SetOnCompleteCB(wanted.running, release, hold);
        } else {
            // A subscription that never started doesn't complete, so the hold is freed here.
            release(hold);
            // Only closed, not destroyed: KeepUp sees the status and cleans up.
            natsConnection_Close(open); // the next connection subscribes to everything
        }
    }

    void Publish(const Message& given) {
        natsMsg* message = nullptr;
        if (!open || natsMsg_Create(&message, given.subject.c_str(),
                                    given.reply.empty() ? nullptr : given.reply.c_str(),
                                    AsText(given.bytes).data(), int(given.bytes.size())) != NATS_OK)
            return;
        // With a revision of 7, JetStream stores the message only if 7 is the last sequence of its
        // subject. If the header can't be set, nothing is sent, as a message without it would be
        // stored regardless. A revision of 0 is sent too, because the test is for presence.
        if (!given.revision || natsMsgHeader_Set(message, "Nats-Expected-Last-Subject-Sequence",
                                                 std::to_string(*given.revision).c_str()) == NATS_OK)
            natsConnection_PublishMsg(open, message);
        // Publishing doesn't take the message over, so it is destroyed either way.
        natsMsg_Destroy(message);
    }

    void Close() {
        mailbox->isUp = false;
        // Subscriptions go before their connection. Their entries stay, with null, for the next
        // one to start again.
        for (auto& [subject, wanted] : subscriptions)
            natsSubscription_Destroy(std::exchange(wanted.running, nullptr));
        natsConnection_Destroy(std::exchange(open, nullptr));
    }

    const std::shared_ptr<natsOptions> options;
    const std::shared_ptr<Mailbox> mailbox;
    natsConnection* open = nullptr;
    std::map<std::string, Wanted> subscriptions;
    std::chrono::steady_clock::time_point nextTry;
    std::set<std::string> complaints; // logged since the last connection
};

Bus::Bus(const BusSettings& settings, std::function<void()> wake)
    : mailbox(std::make_shared<Mailbox>()), connection(std::make_unique<Connection>(settings, mailbox)) {
    // Set before the worker starts, since from then on messages can arrive and read it.
    mailbox->wake = std::move(wake);
    worker = std::jthread([this](std::stop_token stop) { Work(stop); });
}

Bus::~Bus() {
    // Waits for a wake that is under way and prevents any later one, so the owner isn't called
    // while it goes down. The worker is stopped and joined afterwards, by the destructor of its
    // jthread.
    std::lock_guard guard(mailbox->lock);
    mailbox->wake = {};
}

void Bus::Work(std::stop_token stop) {
    // After the request to stop comes one more round, which carries the orders still waiting but
    // no longer connects.
    for (bool isLast = false; !isLast;) {
        std::vector<Order> orders;
        {
            std::unique_lock guard(mailbox->lock);
            // Ends with an order, with the request to stop or after 50 ms, so that KeepUp looks at
            // the connection even when nothing is asked for.
            mailbox->ordered.wait_for(guard, stop, 50ms, [this] { return !mailbox->orders.empty(); });
            isLast = stop.stop_requested();
            // Taken out under the lock and carried without it, so callers don't wait while the
            // library blocks.
            orders.swap(mailbox->orders);
        }
        for (const Order& order : orders) connection->Carry(order);
        if (!isLast) connection->KeepUp();
    }
    // Destroyed here, because the flush may take a second and belongs on this thread. The
    // library's memory for the thread goes after its last call.
    connection.reset();
    nats_ReleaseThreadMemory();
}

bool Bus::IsUp() const {
    return mailbox->isUp;
}

void Bus::Subscribe(std::string subject, std::string group) {
    Give({Order::Kind::Subscribe, {std::move(subject)}, std::move(group)});
}

void Bus::Unsubscribe(std::string subject) {
    Give({Order::Kind::Unsubscribe, {std::move(subject)}});
}

void Bus::Publish(Message message) {
    // Dropped while there is no connection, so that no old messages go out after a gap.
    // Subscriptions are accepted at any time.
    if (IsUp()) Give({Order::Kind::Publish, std::move(message)});
}

void Bus::Give(Order order) {
    std::lock_guard guard(mailbox->lock);
    // Only publications are refused when too much waits; a lost subscription would stay lost.
    if (order.kind == Order::Kind::Publish && mailbox->orders.size() >= MostWaiting) return;
    mailbox->orders.push_back(std::move(order));
    mailbox->ordered.notify_one();
}

std::vector<Bus::Message> Bus::Take() {
    std::lock_guard guard(mailbox->lock);
    // Leaves the box empty, so the next message to arrive calls wake again.
    return std::exchange(mailbox->arrived, {});
}

} // namespace server
