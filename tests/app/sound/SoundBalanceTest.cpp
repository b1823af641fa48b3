/*
 * Captures the sound of the running game and holds its loudness within bounds. A test first calls
 * Listen, which sends the output to the capture and mutes each clip whose path matches nothing in
 * heard. It then names the sounds it wants in heard, lets the game run, and measures the
 * interleaved samples. Taking the captured sound also empties the buffer, so a take just before a
 * measurement drops what came earlier, and two listeners at once would rob each other. The last
 * tests mainly write recordings to look at.
 */
#include "engine/scene/Frame.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/world/traffic/TrafficManager.h"
#include "game/world/weather/RainSystem.h"
#include "tests/app/life/LifeTest.h"
#include "tests/support/Sounds.h"
#include "tools/content/sound/Loudness.h"

#include <complex>

namespace Lotmark {
namespace {

using namespace engine;

using Mix = std::vector<float>; // left and right in turn

// Even places go to the left ear and odd ones to the right: a, b, c, d becomes a, c and b, d.
std::vector<soundmaker::Samples> EarsOf(const Mix& mix) {
    std::vector<soundmaker::Samples> ears(2);
    for (std::size_t i = 0; i < mix.size(); ++i) ears[i % 2].push_back(mix[i]);
    return ears;
}

// LUFS of the whole, or of the loudest 0.4 s.
float Loudness(const Mix& mix, bool isWhole = true) {
    soundmaker::Stage stage{.length = mix.size() / 2, .loop = isWhole};
    // The small term keeps the logarithm finite: complete silence comes out at about -120.7. The
    // 0.691 is the offset from the standard loudness formula.
    return float(10 * std::log10(soundmaker::HeardPower(EarsOf(mix), stage) + 1e-12) - 0.691);
}

// 1: both ears hear the same, 0: unrelated things.
float Correlation(const Mix& mix) {
    // Expects an even number of values, as they are read in pairs. Opposite signals give -1, and
    // the small term in the root makes silence 0 instead of a division by zero.
    double both = 0, left = 0, right = 0;
    for (std::size_t i = 0; i < mix.size(); i += 2) {
        both += double(mix[i]) * mix[i + 1];
        left += double(mix[i]) * mix[i];
        right += double(mix[i + 1]) * mix[i + 1];
    }
    return float(both / std::sqrt(left * right + 1e-20));
}

// Measures the running game's mix, whole or in parts. It prints what it finds, for whoever changes a sound,
// and keeps the drive through town as build/play/town.wav.
class LongSoundBalance : public LifeTest {
protected:
    void Listen() {
        AudioOutput::Use(AudioOutput::Kind::Capture);
        // Runs again in every frame, so a changed heard and sources created later take effect
        // without another call. Sources without a clip are left unmuted, as they have no path to
        // compare.
        Frame::Add(Frame::Drawing, -101, [this] {
            for (const Handle<AudioSource>& source : scenes.FindAll<AudioSource>())
                source->mute = source->Clip() && std::ranges::none_of(heard, [&](const std::string& path) {
                                   return Contains(source->Clip()->Path(), path);
                               });
        });
    }
    Mix Hear(double seconds) {
        AudioOutput::TakeCaptured();
        player.Wait(seconds);
        return AudioOutput::TakeCaptured();
    }
    void Print(const std::string& what, float value, float least, float most) {
        // Prints before checking, and a miss does not end the test, so one run shows all its
        // figures.
        std::cout << Format("{0}: {1:F1} ({2:F1} to {3:F1})\n", what, value, least, most);
        EXPECT_TRUE(value >= least && value <= most) << what << ": " << value;
    }
    // An endless plain high above the town.
    void GoToPlain() {
        Handle<SceneObject> plain = scenes.Active()->Create("Plain");
        plain->SetLayer(Layers::Find("Chanks"));
        // The box is 2 high around 499, so its top lies at 500 and cars are put down just above it
        // at 500.1.
        plain->Transform().SetPosition({0, 499, 0});
        plain->Add<BoxCollider>()->SetSize({16000, 2, 16000});
        BackToStart();
    }
    void BackToStart() {
        Car()->PlaceAt({0, 500.1f, 0}, {});
        player.Wait(2);
    }
    // Straight on, until the condition holds. Answers what was heard meanwhile.
    Mix Drive(float kmh, const std::function<bool()>& isOver) {
        Mix mix;
        AudioOutput::TakeCaptured();
        // Collects at every step of the driver, and stops when the subscription goes out of scope
        // on return.
        Subscription hearing = driver.stepped.Add([&] {
            for (float value : AudioOutput::TakeCaptured()) mix.push_back(value);
        });
        driver.speed = kmh;
        driver.leavesWheel = isOver;
        const Vector3 start = Car()->Transform().Position();
        driver.Follow(std::vector{start, start + Vector3{0, 0, 4000}});
        // The condition may refer to the caller's local variables, so it must not stay in the
        // driver after this call.
        driver.leavesWheel = nullptr;
        return mix;
    }
    static Mix Last(const Mix& mix, double seconds) {
        // Rounds to whole moments before doubling for two ears, so the cut keeps left and right in
        // place. A mix shorter than asked for is returned whole.
        std::size_t count = std::min(mix.size(), 2 * std::size_t(seconds * Sounds::Rate));
        return {mix.end() - std::ptrdiff_t(count), mix.end()};
    }
    static float Kmh() { return Car()->Body()->Velocity().Length() * 3.6f; }
    static std::function<bool()> After(double seconds) {
        // The end is fixed when this is called, not when the driving starts.
        return [end = GameTime() + seconds] { return GameTime() >= end; };
    }

    std::vector<std::string> heard = {""}; // parts of the paths of the clips that sound
};

TEST_F(LongSoundBalance, TheCarAnswersThePedalAndSpeedIsHeard) {
    DriveOffInto("Home.exit1");
    GoToPlain();
    Listen();
    const Kordyn::Drivetrain& drivetrain = *Car()->Get<Kordyn::Drivetrain>();

    heard = {"Cars/engine", "Cars/resonance"};
    Print("engine idling", Loudness(Hear(2)), -33, -28);
    // Only the last 4 of 14 seconds count, which leaves the start and the gear changes on the way
    // up out of the measurement.
    Mix slow = Last(Drive(30, After(14)), 4);
    Print("engine at 30 km/h", Loudness(slow), -31, -25);
    Print("its rpm", drivetrain.rpm, 1500, 3100);
    BackToStart();
    Mix full =
        Drive(300, [&] { return Kmh() > 90 && !drivetrain.changingGear && drivetrain.throttle > 0.9f; });
    Print("engine at full throttle", Loudness(full, false), -20, -15);
    float pulling = Loudness(Last(full, 0.4));
    // Thrown away, so that the fall of the sound itself is not counted in the 0.3 s that follow.
    Hear(0.15);
    Print("lifting off takes", pulling - Loudness(Hear(0.3)), 5, 20);

    heard = {"Tyres/rolling", "Tyres/wind"};
    for (auto [kmh, least, most] : {std::tuple(50, -30, -24), {100, -25, -19}}) {
        BackToStart();
        // The first second brings the car to its speed; what was captured of it is dropped before
        // the 3 s that count.
        Roll(float(kmh), 1);
        AudioOutput::TakeCaptured();
        Roll(float(kmh), 3);
        Print(Format("tyres and wind at {0} km/h", kmh), Loudness(AudioOutput::TakeCaptured()), float(least),
              float(most));
    }
}

// What small speakers still play of it: second order, 3 dB less at 200 Hz.
Mix Above200Hz(Mix mix) {
    // The tangent makes up for the frequency warping of the digital filter, so that the corner
    // really lies at 200 Hz.
    const float k = std::tan(float(Pi) * 200 / Sounds::Rate), scale = 1 / (1 + std::sqrt(2.0f) * k + k * k);
    std::array<std::array<float, 2>, 2> kept = {}; // of each ear
    for (std::size_t i = 0; i < mix.size(); ++i) {
        // Each ear needs its own memory, or left and right would leak into each other. The order
        // below matters too: the output uses the old first value, which then takes over the old
        // second one before that is replaced.
        auto& [first, second] = kept[i % 2];
        const float in = mix[i] * scale, out = in + first;
        first = second - 2 * in - 2 * (k * k - 1) * scale * out;
        second = in - (1 - std::sqrt(2.0f) * k + k * k) * scale * out;
        mix[i] = out;
    }
    return mix;
}

TEST_F(LongSoundBalance, EveryFamilyOfEnginesAnswersThePedal) {
    DriveOffInto("Home.exit1");
    GoToPlain();
    Listen();
    heard = {"Cars/engine", "Cars/resonance", "Cars/six/",  "Cars/diesel/",
             "Cars/heavy/", "Cars/twin/",     "Cars/eight/"};
    for (std::string id : {"hatch", "saloon", "van", "bike", "coupe", "bus"}) {
        ChangeCarOnGameplay::SwapFor(id);
        player.Wait(4);
        BackToStart();
        const Mix idle = Hear(3);
        Print(id + " idling", Loudness(idle), -31.5f, -28.5f);
        Print(id + " idling, above 200 Hz", Loudness(Above200Hz(idle)), -33.5f, -30.5f);
        // Fetched anew for each vehicle, because the swap replaces the car and its drivetrain.
        const Kordyn::Drivetrain& drivetrain = *Car()->Get<Kordyn::Drivetrain>();
        int pullingSteps = 0; // without a shift
        const Mix full = Drive(300, [&] {
            // Any shift or lifted pedal sets the count back to 0, so the drive ends only after
            // more than 40 pulling steps in a row, and the last 0.4 s hold a steady pull.
            pullingSteps = drivetrain.changingGear || drivetrain.throttle < 0.9f ? 0 : pullingSteps + 1;
            return Kmh() > 50 && pullingSteps > 40;
        });
        const float pulling = Loudness(Last(full, 0.4));
        Print(id + " at full throttle", pulling, -22, -13);
        Hear(0.15);
        Print(id + " lifting off takes", pulling - Loudness(Hear(0.3)), 4, 20);
    }
}

// While it turns faster, its firing comes out of the rest and goes under again, always at the same pitch.
TEST_F(LongSoundBalance, TheVoiceOfTheEngineChangesOnTheWayUp) {
    DriveOffInto("Home.exit1");
    GoToPlain();
    Listen();
    heard = {"Cars/engine", "Cars/resonance"};
    const Kordyn::Drivetrain& drivetrain = *Car()->Get<Kordyn::Drivetrain>();
    std::map<int, std::vector<float>> shares; // of the firing in the whole, in dB, by tens of Hz
    std::vector<float> pulling, shifting;     // dB
    Mix part;
    Subscription hearing = driver.stepped.Add([&] {
        const Mix now = AudioOutput::TakeCaptured();
        part.insert(part.end(), now.begin(), now.end());
        if (part.size() < std::size_t(Sounds::Rate) / 5) return; // a tenth of a second in two ears
        // Four cylinders of a four-stroke engine fire twice per turn, so 3000 rpm is 50 turns and
        // 100 firings a second.
        const double frequency = drivetrain.rpm / 30;            // of four cylinders
        std::complex<double> firing;
        double whole = 0;
        for (std::size_t i = 0; i < part.size(); i += 2) {
            // Picks out a single frequency, as one term of a Fourier transform would: what swings
            // at the firing rate adds up, the rest largely cancels. Only the left ear is used, and
            // i / 2 is the moment in samples.
            firing += double(part[i]) * std::polar(1.0, 2 * Pi * frequency * double(i / 2) / Sounds::Rate);
            whole += double(part[i]) * part[i];
        }
        const double samples = double(part.size()) / 2;
        const bool pulls = !drivetrain.changingGear && drivetrain.throttle > 0.9f;
        // Moments that are neither a pull nor a shift go into neither list.
        if (pulls || drivetrain.changingGear)
            (pulls ? pulling : shifting).push_back(float(10 * std::log10(whole / samples + 1e-12)));
        // A sine of height A leaves A / 2 here; squared and doubled that is A² / 2, its mean
        // power. A pure tone at the firing rate thus gives 0 dB, and the last term stops the share
        // at -60 dB. A firing at 87 Hz is filed under 80.
        if (pulls)
            shares[int(frequency / 10) * 10].push_back(
                float(10 * std::log10(2 * std::norm(firing / samples) / (whole / samples + 1e-12) + 1e-6)));
        part.clear();
    });
    driver.speed = 300;
    driver.leavesWheel = [] { return Kmh() > 120; };
    const Vector3 start = Car()->Transform().Position();
    // Follows the road directly instead of through Drive, whose own listener would take the
    // captured sound away from the one above.
    driver.Follow(std::vector{start, start + Vector3{0, 0, 4000}});
    float least = 99, most = -99;
    for (auto& [frequency, all] : shares) {
        std::ranges::sort(all);
        // The median, so that single odd moments in a band do not decide the result.
        const float share = all[all.size() / 2];
        std::cout << Format("firing at {0} Hz: {1:F1} dB of the whole\n", frequency, share);
        least = std::min(least, share), most = std::max(most, share);
    }
    Print("the firing varies by dB", most - least, 8, 40);
    // The smallest value of an empty list must not be asked for, so a drive without a shift ends
    // here.
    ASSERT_FALSE(shifting.empty());
    std::ranges::sort(pulling);
    Print("the gap at a shift", pulling[pulling.size() / 2] - std::ranges::min(shifting), 5, 30);
}

TEST_F(LongSoundBalance, ACrashStandsOutAndTheStarterDoesNot) {
    DriveOffInto("Home.exit1");
    GoToPlain();
    Listen();
    heard = {"Crashes/"};
    Handle<SceneObject> wall = scenes.Active()->Create("Wall");
    // The near face of the wall stands at z = 59, and its foot reaches below the plain, so the car
    // cannot slip under.
    wall->Transform().SetPosition({0, 502, 60});
    wall->Add<BoxCollider>()->SetSize({30, 8, 2});
    AudioOutput::TakeCaptured();
    // Pushes until shortly before the wall and lets the car run into it; the 200 steps end the
    // loop even if it gets stuck.
    for (int i = 0; i < 200 && Car()->Transform().Position().z < 55; ++i) {
        Push(100);
        player.Step();
    }
    player.Wait(1);
    // Takes the loudest 0.4 s, since the quiet approach would thin out a short bang. This also
    // empties the capture for the starter below.
    Print("a hard crash", Loudness(AudioOutput::TakeCaptured(), false), -14, -7);

    heard = {"Cars/starter"};
    ChangeCarOnGameplay::SwapFor("van");
    player.Wait(2);
    Print("the starter", Loudness(AudioOutput::TakeCaptured(), false), -30, -22);
}

TEST_F(LongSoundBalance, TheTownKeepsItsDistance) {
    DriveOffInto("TownSquare.mark");
    Listen();
    heard = {"Town/"};
    Mix town = Hear(24);
    Print("standing in the town", Loudness(town), -32, -27);
    Print("correlation of the ears", Correlation(town), -0.2f, 0.5f);

    heard = {"Weather/rain"};
    Weather::RainSystem::Instance()->StartRain(0.5f);
    player.Wait(3);
    Print("rain", Loudness(Hear(5)), -27, -23);

    heard = {"Cars/", "Tyres/"};
    Handle<BaseGameRecorder> recorder = BaseGameRecorder::Instance();
    TrafficSystem::TrafficManager::Instance().Deactivate(); // others may pass by
    Roll(40, 3);
    recorder->StartRewind();
    player.Wait(3);
    // Only the upper bound matters: complete silence measures about -120.7 and so still lies
    // inside.
    Print("the car while a moment is chosen", Loudness(Hear(2)), -140, -35);
    recorder->StopRewind();
}

TEST_F(LongSoundBalance, TheTownFadesBehindALoadingScreen) {
    DriveOffInto("TownSquare.mark");
    Listen();
    heard = {"Town/"};
    const float usual = Loudness(Hear(2));
    GameplayState::LoadLevel("level00");
    float fading = 0; // seconds
    for (int i = 0; i < 40; ++i) {
        const float now = Loudness(Hear(0.05)) - usual;
        // Counts the slices that are between 5 and 40 dB below the usual level. Three of them make
        // 0.15 s; a hard cut would pass through the range in one slice at most and miss the least
        // of 0.1 s.
        if (now < -5 && now > -40) fading += 0.05f;
    }
    Print("seconds in which the town fades", fading, 0.1f, 0.6f);
}

TEST_F(LongSoundBalance, ADriveThroughTownIsNeitherLoudNorFaint) {
    DriveOffInto("Home.exit1");
    Listen();
    Mix mix;
    Subscription hearing = driver.stepped.Add([&] {
        // Taken at every step, even when standing, so that the sound of waiting is dropped and
        // does not turn up in the next moving step.
        const Mix heardNow = AudioOutput::TakeCaptured();
        if (Kmh() > 10)
            mix.insert(mix.end(), heardNow.begin(), heardNow.end()); // how long he waits at lights varies
    });
    driver.keepsRules = true;
    driver.DriveTo("Bakery");
    EXPECT_TRUE(bool(WriteBytes("build/play/town.wav", Sounds::Wav(mix, 2))));
    Print("driving in town", Loudness(mix), -25, -20);
    float peak = 0;
    for (float value : mix) peak = std::max(peak, std::abs(value));
    // Full scale is 0 dB, so the upper bound of -1 allows a peak of about 0.89.
    Print("highest peak in dB", 20 * std::log10(peak), -20, -1);
}

// Writes build/play/*.wav, for looking at: ffmpeg -i drive.wav -lavfi "[0:a]showspectrumpic[v]" -map "[v]"
// drive.png
class LongSoundPictures : public LongSoundBalance {
protected:
    void Save(const std::string& name) {
        EXPECT_TRUE(bool(WriteBytes("build/play/" + name + ".wav", Sounds::Wav(mix, 2))));
    }
    void Add(const std::string& what, const Mix& more) {
        mix.insert(mix.end(), more.begin(), more.end());
        // Prints where each part ends, so that it can be found again in the recording.
        std::cout << Format("{0} until {1:F1} s\n", what, double(mix.size()) / 2 / Sounds::Rate);
    }

    Mix mix;
};

TEST_F(LongSoundPictures, ADrive) {
    DriveOffInto("Home.exit1");
    GoToPlain();
    Listen();
    Add("idle", Hear(2));
    for (float kmh : {90.f, 110.f}) {
        // The car is not put back between the two rounds, so the second begins at the speed left
        // after coasting.
        Add("full throttle", Drive(300, [kmh] { return Kmh() > kmh; }));
        Add("no throttle", Hear(3));
    }
    Save("drive");
}

TEST_F(LongSoundPictures, Quarters) {
    DriveOffInto("Funfair.mark");
    Road().Deactivate();
    Listen();
    for (std::string place : {"Funfair.mark", "Docks", "Lookout", "TownSquare.mark", "SouthBridge"}) {
        GoTo(place);
        player.Wait(2);
        Add(place, Hear(10));
    }
    Save("quarters");
}

TEST_F(LongSoundPictures, AVanAndACoupePass) {
    DriveOffInto("TownSquare.mark");
    Road().Deactivate();
    Listen();
    heard = {"Cars/passing"};
    // More than 25 points make sure that the listener's point 16 exists, with road before and
    // after it.
    const Lane lane =
        FindLane([](const auto& one) { return one.points.size() > 25 && one.maxAllowedSpeed >= 50; });
    const auto& ear = *lane->points[16];
    StandAt(ear, {4.5f, 0, 0});
    for (Variant variant : {Van, Coupe}) {
        AudioOutput::TakeCaptured();
        TrafficCar car = Put({lane}, 0, variant);
        player.WaitUntil("it to pass", [&] {
            // Measured along the car's own direction: negative while it approaches, 0 beside the
            // listener, and 35 m beyond at the end.
            return Dot(car->Position() - ear.Position(), car->Transform().Forward()) > 35;
        });
        // However long the approach took, only the last 6 s around the passing are kept.
        Add(variant == Van ? "van" : "coupe", Last(AudioOutput::TakeCaptured(), 6));
        // Takes the van off the road before the coupe comes, so that only one of them is heard at
        // a time.
        car->Object().SetActive(false);
        player.Wait(1);
    }
    Save("passing");
}

} // namespace
} // namespace Lotmark
