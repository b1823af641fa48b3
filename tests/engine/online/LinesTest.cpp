#include "engine/online/link/Dialer.h"
#include "engine/online/link/QuicFault.h"
#include "tests/engine/online/RoomTest.h"

#include <ngtcp2/ngtcp2_crypto.h>
#include <unistd.h>

// Seals each packet in place of the library's own, after this has changed it.
static std::function<void(engine::Bytes&)> forge;
extern "C" int ngtcp2_crypto_encrypt_cb(std::uint8_t* sealed, const ngtcp2_crypto_aead* method,
                                        const ngtcp2_crypto_aead_ctx* key, const std::uint8_t* open,
                                        std::size_t size, const std::uint8_t* nonce, std::size_t nonceSize,
                                        const std::uint8_t* header, std::size_t headerSize) {
    engine::Bytes bytes(open, open + size);
    if (forge) forge(bytes);
    return ngtcp2_crypto_encrypt(sealed, method, key, bytes.data(), size, nonce, nonceSize, header,
                                 headerSize);
}

namespace engine::online {

// Two players who each send five snapshots ten times a second, and five messages a second.
class BadLines : public StagedRoomTest {
protected:
    struct Flow {
        int sent = 0;
        std::vector<int> delays; // ms

        double Share() const { return double(delays.size()) / sent; }
        int Slowest(double share) {
            std::ranges::sort(delays);
            return delays.at(std::size_t(share * double(delays.size())));
        }
    };

    int Stamp() const { return int(Now() / 1ms % 1'000'000'000); }

    void Talk(Time duration) {
        TestPlayer &a = Enter(), &b = Enter();
        for (auto [from, to] : {std::pair(&a, &b), {&b, &a}}) Tie(*from, *to);
        Time end = Now() + duration;
        isTalking = true;
        for (int number = 0; Now() < end; ++number, Run(190ms))
            for (TestPlayer& player : players) {
                player.Call(Target::Others(), "Say", {Value(Values{number, Stamp()})});
                ++messages.sent;
            }
        isTalking = false;
        Await([&] { return std::ssize(messages.delays) >= messages.sent; });
        Run(300ms);
        EXPECT_TRUE(a.heard.empty() && b.heard.empty()) << "nobody is dropped";
        EXPECT_EQ(messages.Share(), 1);
        clockError = std::abs(a.ServerTime() - b.ServerTime());
        std::cout << "snapshots " << snapshots.Share() << ", p99 " << snapshots.Slowest(0.99)
                  << " ms; messages p99 " << messages.Slowest(0.99) << " ms; clocks " << clockError
                  << " ms apart\n";
    }

    void Tie(TestPlayer& from, TestPlayer& to) {
        for (int i = 0; i < 5; ++i) {
            ViewId view = from.AddView(false);
            from.Observe(view, 0, {.write = [this](Values& state) {
                             if (isTalking) state = {Stamp(), Bytes(52)};
                             snapshots.sent += isTalking;
                         }});
            Await([&] {
                return to.Observe(view, 0, {.read = [this](const Values& state) {
                                      snapshots.delays.push_back(Stamp() - state[0].Or(0));
                                  }});
            });
        }
        to.On(to.Called, [this, next = 0](const std::string&, const Values& values) mutable {
            const Values& said = *values[0].As<Values>();
            EXPECT_EQ(said[0].Or(-1), next++);
            messages.delays.push_back(Stamp() - said[1].Or(0));
        });
    }

    bool isTalking = false;
    Flow snapshots, messages;
    int clockError = 0;
};
INSTANTIATE_TEST_SUITE_P(, BadLines, testing::Values(Stage::Pretended), StagedRoomTest::NameOfStage);
INSTANTIATE_TEST_SUITE_P(LongWait, BadLines, testing::Values(Stage::Served), StagedRoomTest::NameOfStage);

TEST_P(BadLines, MostComesInTime) {
    Begin(GetParam(), {.delay = 50ms, .loss = 0.05f});
    Talk(line ? 10min : 1min);
    // A minute holds too few losses to tell 89 % from the 90.25 % that the line lets through.
    EXPECT_GE(snapshots.Share(), line ? 0.89 : 0.87);
    double share = line ? 0.99 : 0.9; // on a busy machine the slowest tell only how busy it is
    EXPECT_LE(snapshots.Slowest(share), 160);
    EXPECT_LE(messages.Slowest(share), 600);
    EXPECT_LE(clockError, 20);
}

TEST_P(BadLines, BlackoutsLoseNobodyAndNoMessage) {
    Begin(GetParam(), {.delay = 100ms, .loss = 0.1f, .blackout = 3s});
    Talk(line ? 10min : 65s);
}

class RoomLinks : public RoomTest {
protected:
    std::string EndOf(TestPlayer& player) {
        Await([&] { return player.State() == ConnectionState::Disconnected; });
        return player.heard.back();
    }
    TestPlayer& DialTo(const std::vector<LinkCarrier::Server>& servers,
                       const Endpoint& from = Endpoint::Loopback()) {
        TestPlayer& player = Add();
        player.Connect({}, line->Dial(KeyPair::New(), servers, from));
        return player;
    }
};

TEST_F(RoomLinks, EachCauseIsTold) {
    Begin(Stage::Pretended, {.delay = 10ms});
    const Endpoint server = PretendedLine::ServerEndpoint(), abroad = *Endpoint::OfNumbers("192.0.2.1", 1);
    const LinkCarrier::Server silent{"us", Endpoint::Loopback(999), {}}, right{"eu", server, {}};
    Time start = Now();
    EXPECT_EQ(EndOf(DialTo({silent})), "ExceptionOnConnect");
    EXPECT_NEAR((Now() - start) / 1ms, 5000, 50);
    EXPECT_EQ(EndOf(DialTo({{"", server, PublicKey{}}})), "SecurityExceptionOnConnect");
    EXPECT_EQ(EndOf(DialTo({{"", abroad, {}}})), "SecurityExceptionOnConnect");

    TestPlayer& first = DialTo({silent, right}, abroad);
    for (int i = 1; i < limits::PlayersPerAddress; ++i) DialTo({right}, abroad);
    Run(1s);
    EXPECT_EQ(first.State(), ConnectionState::Connected);
    EXPECT_EQ(EndOf(DialTo({right}, abroad)), "MaxCcuReached");
    line->server.mostPlayers = limits::PlayersPerAddress + 1;
    TestPlayer& babbler = Enter();
    EXPECT_EQ(EndOf(DialTo({right})), "MaxCcuReached");

    Parcel nonsense;
    nonsense.AddMessage(Bytes{200});
    babbler.carrier->Send(nonsense);
    EXPECT_EQ(EndOf(babbler), "DisconnectByServerLogic");

    line->line.faults.loss = 1;
    start = Now();
    EXPECT_EQ(EndOf(first), "DisconnectByClientTimeout");
    EXPECT_NEAR((Now() - start) / 1ms, 10'000, 700);
    Run(2s);
    EXPECT_EQ(line->listener.LinkCount(), 0u);
}

TEST_F(RoomLinks, AServerIsFoundByItsRegionAndSaysGoodbyeWhenItIsStopped) {
    ServerProcess server(folders.data / "server.key");
    ASSERT_TRUE(
        WriteText(folders.cache / "Online/regions.json", "{\"eu\": [\"" + server.Address().Text() + "\"]}"));
    folders.content.insert(folders.content.begin(), folders.cache);
    stage = Stage::Served;
    TestPlayer& lost = Add();
    Dial(lost, {.region = "moon"});
    EXPECT_EQ(EndOf(lost), "InvalidRegion");
    TestPlayer &a = Enter(), &b = Connect(Add(), {.region = "eu"});
    b.JoinOrCreate("room", {});
    ASSERT_TRUE(GetsIn(b));
    EXPECT_EQ(b.Me(), 2);
    EXPECT_EQ(std::filesystem::status(a.keyFile).permissions(), std::filesystem::perms(0600));

    b.SetProperty(2, "last word", Bytes(10'000));
    b.Disconnect();
    AwaitGoodbyes();
    Await([&] { return a.heard.size() == 3; });
    EXPECT_EQ(a.heard, (Lines{"came 2", "last word", "activity 2"}));
    EXPECT_EQ(server.End(SIGTERM), 0);
    EXPECT_EQ(EndOf(a), "DisconnectByServerLogic");
}

TEST_F(RoomLinks, OneWhoseFramesStandLeavesAfterSomeTenSeconds) {
    Begin(Stage::Pretended, {.delay = 10ms});
    TestPlayer &a = Enter(), &b = Enter();
    auto stand = [&](Time duration) {
        a.isFrozen = true;
        Run(duration);
        a.isFrozen = false;
        Run(1s);
    };
    stand(9s);
    EXPECT_TRUE(a.IsMaster() && b.heard.empty());
    stand(15s);
    EXPECT_EQ(EndOf(a), "DisconnectByClientTimeout");
    EXPECT_TRUE(b.IsMaster());
}

TEST_F(RoomLinks, WhoseLineGoesTwoWaysIsStillHeard) {
    Begin(Stage::Pretended, {.delay = 25ms, .jitter = 5ms});
    TestPlayer &a = Enter(), &b = Enter();
    const Endpoint own = line->EndpointOf(a.carrier), other = Endpoint::Loopback(999);
    bool goesOtherWay = false;
    line->tap = [&](const BadLine::Packet& packet) {
        const bool isAnswer = packet.from == own && packet.bytes.size() >= 1000;
        line->line.faults.muted = {};
        if (packet.to == other) line->line.Put(packet.from, own, packet.bytes, Now());
        if (packet.from == own && goesOtherWay && !isAnswer)
            line->line.Put(other, packet.to, packet.bytes, Now());
        if (goesOtherWay || isAnswer) line->line.faults.muted = own;
    };
    for (int i = 0; i < 200; ++i, Run((150 + i * 37 % 300) * 1ms)) {
        goesOtherWay = !goesOtherWay;
        b.Call(Target::Others(), "Say", {i});
    }
    a.Call(Target::Others(), "Say", {1});
    Await([&] { return !b.messages.empty(); });
    EXPECT_TRUE(a.heard.empty() && b.heard.empty());
    line->tap = nullptr;
}

TEST_F(RoomLinks, AFloodIsPaidByItsSendersAndOnlyTheDeafLeave) {
    Begin(Stage::Pretended, {.delay = 10ms});
    TestPlayer &a = Enter(), &b = Enter(), &deaf = Enter();
    std::vector<TestPlayer*> flooders;
    for (int i = 0; i < 12; ++i) flooders.push_back(&Enter());
    Run(40s); // they save up
    auto flood = [&](Time duration) {
        int heard = 0;
        for (Time end = Now() + duration; Now() < end; Run(100ms)) {
            for (TestPlayer* flooder : flooders) flooder->Call(Target::Others(), "Say", {Bytes(15'000)});
            a.Call(Target::One(b.Me()), "Say", {7});
            heard += std::ranges::count(std::exchange(b.messages, {}), Values{7});
        }
        return heard;
    };
    deaf.isDeaf = true;
    EXPECT_NEAR(flood(25s), 250, 10) << "who says little is heard at once";
    EXPECT_FALSE(a.Current()->Player(3)) << "and his seat has run out";
    EXPECT_TRUE(a.Current() && b.Current());
    EXPECT_TRUE(std::ranges::all_of(flooders, [](TestPlayer* each) { return each->Current(); }));
}

TEST_F(RoomLinks, ACrowdComesInBitByBit) {
    Begin(Stage::Pretended, {.delay = 10ms});
    Enter();
    constexpr std::size_t crowd = 30;
    for (std::size_t i = 0; i < crowd; ++i) Dial(Add());
    std::size_t before = 1, most = 0;
    for (const Time end = Now() + 1s; Now() < end; line->Run(RoomServer::TurnLength)) {
        most = std::max(most, line->listener.LinkCount() - before);
        before = line->listener.LinkCount();
    }
    EXPECT_EQ(before, 1 + crowd);
    EXPECT_LE(most, 4u) << "at once, and all others wait for their handshakes";
}

TEST_F(RoomLinks, WhoForgesAPacketIsSentAwayAlone) {
    Begin(Stage::Pretended, {.delay = 10ms});
    TestPlayer& a = Enter();
    Bytes takesAnIdBackTwice;
    for (std::uint8_t number : {50, 40, 40}) {
        const std::uint8_t firstToKeep = number == 50 ? 50 : 0;
        takesAnIdBackTwice.insert(takesAnIdBackTwice.end(), {0x18, number, firstToKeep, 12});
        takesAnIdBackTwice.resize(takesAnIdBackTwice.size() + 12 + 16, number);
    }
    const Bytes changesKeys{0x06, 0, 5, 24, 0, 0, 1, 1};
    for (auto [trick, forged] : {std::pair("an id back twice", takesAnIdBackTwice), {"keys", changesKeys}}) {
        TestPlayer& b = Enter();
        forge = [&rest = forged](Bytes& packet) {
            if (rest.empty() || packet.size() < 400) return;
            std::ranges::fill(packet, 0);
            std::ranges::copy(std::exchange(rest, {}), packet.begin());
        };
        b.Call(Target::Others(), "Say", {Bytes(400)});
        EXPECT_EQ(EndOf(b), "DisconnectByServerLogic") << trick;
        forge = nullptr;
    }
    forge = [](Bytes& hello) {
        constexpr std::array<std::uint8_t, 3> Parameters{0, 0x39, 0};
        if (auto found = std::ranges::search(hello, Parameters); !found.empty()) found[1] = 0xaa;
    };
    Dial(Add());
    EXPECT_EQ(EndOf(players.back()), "ExceptionOnConnect");
    forge = nullptr;
    EXPECT_TRUE(a.Current());
}

TEST(QuicFaults, ComeOutOfTheLibraryInsteadOfEndingTheProgram) {
    const std::array<std::uint8_t, NGTCP2_MAX_CIDLEN + 1> tooLong{};
    ngtcp2_cid id;
    EXPECT_THROW(ngtcp2_cid_init(&id, tooLong.data(), tooLong.size()), QuicFault);

    sockaddr ofNoKind{};
    const ngtcp2_addr address{&ofNoKind, sizeof ofNoKind};
    const ngtcp2_path path{address, address, nullptr};
    EXPECT_THROW(ngtcp2_path_eq(&path, &path), QuicFault) << "what it takes for unreachable";
}

class LongWaitFlood : public RoomTest {};

TEST_F(LongWaitFlood, DoesNotHoldUpOtherRooms) {
    ServerProcess server(folders.data / "server.key", OpenRights);
    chosenServer = server.Address();
    stage = Stage::Served;
    TestPlayer &a = Enter(), &flooder = Add();
    auto meanEcho = [&] {
        Time start = Now();
        constexpr int Echoes = 150;
        for (a.messages.clear(); a.messages.size() < Echoes;) {
            a.Raise(1, 0, Target::All());
            a.Flush();
            Await([&, before = a.messages.size()] { return a.messages.size() > before; });
        }
        return double((Now() - start) / 1ms) / Echoes;
    };
    double quiet = meanEcho();

    std::shared_ptr<Carrier> carrier = DialServers(KnownServers(), flooder.keyFile);
    flooder.Connect({}, carrier);
    Await([&] { return flooder.State() == ConnectionState::Connected; });
    flooder.Create({});
    ASSERT_TRUE(GetsIn(flooder));
    std::jthread flooding([&](std::stop_token stop) {
        EXPECT_NE(nice(15), -1); // in truth he has a machine of his own
        WireWriter header, record, values;
        Parcel parcel;
        for (int i = 0; i < 1000; ++i)
            parcel.AddRecord(header.Encode(DatagramKind::Snapshots, Order(1) << 40, Order(1)),
                             record.Encode(2, Group(0), values.Encode(Values{1})));
        parcel.AddMessage(record.Encode(Request::Call, -1, std::string("Say"), Values{Value(Values(200))}));
        for (; !stop.stop_requested(); std::this_thread::sleep_for(50us)) carrier->Send(parcel);
    });
    flooder.isFrozen = true;
    double flooded = meanEcho();
    std::cout << "an echo takes " << quiet << " ms, and " << flooded << " ms beside a flood\n";
    EXPECT_LT(flooded - quiet, 10);
    EXPECT_FALSE(carrier->CurrentStatus().end);
}

// Recorded traffic comes again, damaged: packets at the links, and messages behind them.
class DamagedTraffic : public RoomTest, public testing::WithParamInterface<int> {
protected:
    // Stands for the other side, and says what the test has it say.
    struct Mouth final : Channel, Carrier {
        MessageQueue& Incoming() override { return said; }
        void Send(const Parcel& parcel, Time) override { Send(parcel); }
        void Send(const Parcel& parcel) override { heard.Append(parcel.messages); }
        std::size_t Backlog() const override { return 0; }
        void Close(Cause, Time) override {}
        void Close() override {}
        Status CurrentStatus() override { return {true, {}}; }
        std::string Region() override { return {}; }
        bool Receive(Bytes& message, SnapshotShelf&) override { return said.Take(message); }
        Time Now() override { return {}; }
        Time ServerClock() override { return {}; }
        Time RoundTrip() override { return {}; }
        void FetchTime() override {}

        void Say(ByteView message) {
            Parcel parcel;
            parcel.AddMessage(message);
            said.Append(parcel.messages);
        }
        MessageQueue said{limits::MasterMessage}, heard{limits::ServerMessage};
    };

    Bytes Damaged(Bytes bytes) {
        for (int i = random.Range(1, 4); i > 0; --i)
            bytes[random.Range(0, int(bytes.size()))] ^= 1 << random.Range(0, 8);
        if (random.Range(0, 8) == 0) bytes.resize(random.Range(0, int(bytes.size())));
        return bytes;
    }

    // Until as many have come as the test wants, or for FUZZ_SECONDS.
    bool GoesOn(int damaged) const {
        static const char* seconds = std::getenv("FUZZ_SECONDS");
        return seconds ? SteadyNow() - began < std::chrono::seconds(std::atoi(seconds))
                       : damaged < GetParam();
    }

    const Time began = SteadyNow();
    Random random{3};
};
INSTANTIATE_TEST_SUITE_P(Some, DamagedTraffic, testing::Values(20'000));
INSTANTIATE_TEST_SUITE_P(Long, DamagedTraffic, testing::Values(500'000));

TEST_P(DamagedTraffic, PacketsDisturbNobody) {
    Begin(Stage::Pretended);
    std::vector<BadLine::Packet> recorded;
    line->tap = [&](const BadLine::Packet& packet) { recorded.push_back(packet); };
    TestPlayer &a = Enter(), &b = Enter();
    line->tap = nullptr;
    for (int i = 0; GoesOn(i); ++i) {
        BadLine::Packet packet = recorded[random.Range(0, int(recorded.size()))];
        packet.bytes = Damaged(packet.bytes);
        line->Deliver(packet);
        if (i % 100 == 0) Step();
    }
    a.Call(Target::Others(), "Say", {1});
    Await([&] { return !b.messages.empty(); });
    Run(6s);
    EXPECT_EQ(line->listener.LinkCount(), 2u);
}

TEST_P(DamagedTraffic, MessagesCrashNeitherEnd) {
    WireWriter writer;
    const Value rich(
        Values{1.5f, "text", Value::Table{{1, Value::Ints{2}}}, Value::Texts{"a"}, Value::Custom{1, {2}}});
    auto make = [&](const auto&... fields) {
        ByteView bytes = writer.Encode(fields...);
        return Bytes(bytes.begin(), bytes.end());
    };
    using enum Write::Kind;
    const std::string empty, say = "Say";
    const Bytes snapshot =
        make(DatagramKind::Snapshots, Order(99), Order(1), 2, Group(0), make(Values{rich}));
    const std::vector<Bytes> requests{make(Request::Hello, empty, empty, empty),
                                      make(Request::JoinRandom, empty, std::string("C0 IN (1, 'a')"), 0, say),
                                      make(Request::JoinOrCreate, say, KeepsSeats),
                                      make(Request::Write, Write{AddView, 2}),
                                      make(Request::Write, Write{Transfer, 2, "", 1}),
                                      make(Request::Write, Write{Property, 0, "key", rich}),
                                      make(Request::Call, -1, say, Values{rich}),
                                      make(Request::Event, 0, Group(1), Value(1)),
                                      make(Request::SetMaster, 2),
                                      make(Request::Write, Write{DestroyView, 2}),
                                      make(Request::Leave, true)};
    const Rights rules = Rights::Load(OpenRights);

    for (int damaged = 0; GoesOn(damaged);) {
        RoomServer server(rules);
        std::array<Mouth, 2> mouths;
        std::array guests{&server.Admit(mouths[0], {0}), &server.Admit(mouths[1], {1})};
        auto sometimesDamaged = [&](const Bytes& bytes) {
            return random.Range(0, 6) ? bytes : (++damaged, Damaged(bytes));
        };
        for (const Bytes& request : requests)
            for (int i : {0, 1}) {
                mouths[i].Say(sometimesDamaged(request));
                server.ReadDatagram(*guests[i], sometimesDamaged(snapshot), 1s);
                server.Deliver(*guests[i], 1s);
            }
        server.Advance(1min);

        auto mouth = std::make_shared<Mouth>();
        RoomClient client;
        client.Connect({}, mouth);
        client.Dispatch();
        if (mouths[1].heard.Front()) mouths[1].heard.Pop(); // the failure of the random join
        client.JoinOrCreate(say, {});
        for (Bytes notice; mouths[1].heard.Take(notice) && client.State() == ConnectionState::Connected;) {
            mouth->Say(sometimesDamaged(notice));
            while (client.Dispatch()) client.SetProperty(0, "key", client.AddView(false));
        }
    }
}

} // namespace engine::online
