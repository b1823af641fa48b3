/*
 * Listens to the fleet in two ways: by asking the sound controller's sources whether they play and
 * how loud, and by capturing the mixed output and measuring its peak and spectrum. Tests that
 * measure the mix call Listen after Take, because the listener sits on the car just taken. The
 * captured samples are used up as they are read, so the order of the Peak calls decides which
 * stretch of time each one covers.
 */
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/effects/CarPassingEffect.h"
#include "game/vehicles/effects/ProfiledSoundController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/setup/VehicleAudioProfile.h"
#include "game/vehicles/setup/VehicleAudioProfiles.h"
#include "game/vehicles/spare/CarSportMode.h"
#include "tests/game/fleet/FleetTest.h"
#include "tests/support/Sounds.h"

namespace Lotmark {
namespace {

using Nembrio::Audio::SoundType;
using SoundSource = Kordyn::SoundController::Source;

class CarSoundTest : public FleetTest {
protected:
    CarSoundTest() { Enter(); }

    Kordyn::SoundController& Controller() const { return *vehicle->soundController; }
    // Searches the controller again on each call, so a source that was removed later gives null.
    // The skid test relies on that.
    SoundSource SourceOf(std::string_view key) const {
        for (const SoundSource& source : Controller().Sources()) {
            if (source->Key() == key) return source;
        }
        return nullptr;
    }
    // A missing source counts as unheard, and so does one that plays on at next to no volume.
    bool IsHeard(std::string_view key) const {
        return SourceOf(key) && SourceOf(key)->IsPlaying() && SourceOf(key)->Volume() > 0.001f;
    }
    // Stops at the first frame in which the sound is heard, and runs none if it is heard already.
    // A false result therefore means silence at each check for the whole time. Frames count as
    // 0.02 s, so 4 s are about 200.
    bool IsHeardWithin(std::string_view key, float seconds) {
        for (float waited = 0; waited < seconds && !IsHeard(key); waited += 0.02f) RunFrames();
        return IsHeard(key);
    }
    // From within the car, where it is loudest.
    void Listen() {
        AudioOutput::Use(AudioOutput::Kind::Capture);
        vehicle->Object().Add<AudioListener>();
    }
    // Takes the samples out of the capture, so the next call covers only what has sounded since.
    static float Peak() {
        float peak = 0;
        for (float value : AudioOutput::TakeCaptured()) peak = std::max(peak, std::abs(value));
        return peak;
    }
    float PeakOfNext(float seconds) {
        RunSeconds(0.2);
        // Called only to throw away what was captured up to now, including the 0.2 s in which the
        // sounds settle.
        Peak();
        RunSeconds(seconds);
        return Peak();
    }
    // A body that passes through the whoosh's box, beside the car.
    Handle<SceneObject> SendOncomingCar() {
        // It starts 6 m ahead and comes at 20 m/s, so it is level with the car after 0.3 s.
        // PeakOfNext(0.4f) listens from 0.2 to 0.6 s, while the body goes from 2 m ahead to 6 m
        // behind.
        Handle<SceneObject> other = AddBox(Position() + Vector3{2.5f, 1, 6}, {1.8f, 1, 4});
        other->SetLayer(Layers::Find("TrafficCar"));
        other->Transform().SetAngles({0, 180, 0});
        other->Add<RigidBody>()->SetVelocity({0, 1, -20});
        return other;
    }
};

// The shares of the sound's power in half octaves from 60 Hz up.
std::vector<float> SpectrumOf(const std::vector<float>& mix) {
    // Twelve half octaves lead from 60 to 60 * 2^6 = 3840 Hz. The loop stops short of that, which
    // keeps the index in range: 120 Hz falls into band 2 and 3836 Hz into band 11.
    std::vector<float> bands(12);
    float sum = 0;
    for (float hertz = 60; hertz < 3840; hertz += 4) {
        // A Goertzel filter for one frequency: a recurrence over the last two values gives the
        // power without a whole Fourier transform.
        double turn = 2 * std::cos(2 * Pi * hertz / Sounds::Rate), last = 0, before = 0;
        // Takes one channel of the interleaved pairs. The new value is worked out from the old
        // "last" and "before", and only then does the exchange move them on.
        for (std::size_t i = 0; i < mix.size(); i += 2)
            before = std::exchange(last, mix[i] + turn * last - before);
        auto power = float(last * last + before * before - turn * last * before);
        bands[std::size_t(2 * std::log2(hertz / 60))] += power;
        sum += power;
    }
    // Shares make a loud and a quiet car comparable. The mix must hold some sound, as silence
    // would divide 0 by 0.
    for (float& band : bands) band /= sum;
    return bands;
}

using LongCarSoundTest = CarSoundTest;

// The alias gives this slow test a suite name of its own with the same fixture, so it can be
// filtered apart from the others.
TEST_F(LongCarSoundTest, EveryEngineRisesInEachGearFallsAtEachShiftAndHasANoteOfItsOwn) {
    struct Note {
        std::string id;
        float pitch;
        std::vector<float> spectrum;
    };
    std::vector<Note> notes;
    for (const std::string& id : VehiclesInfo::GetAllIDs()) {
        SCOPED_TRACE(id);
        Take(id, {0, 0, -7000});
        Listen();
        SoundSource engine = SourceOf(Controller().engineThrottleHighKey);
        Kordyn::Drivetrain& drivetrain = *car->Drivetrain();
        EXPECT_GT(PeakOfNext(0.3f), 0.05) << "idle";

        SpeedUpTo(50);
        // Also empties the capture, so the spectrum below comes only from the 0.24 s that follow.
        EXPECT_LT(Peak(), 0.98);
        RunSeconds(0.24);
        notes.push_back({id, engine->Pitch(), SpectrumOf(AudioOutput::TakeCaptured())});

        int gear = drivetrain.gear, shifts = 0;
        float lowest = engine->Pitch(), highest = lowest;
        for (int frame = 0; frame < 1500; ++frame) {
            RunFrames();
            highest = std::max(highest, engine->Pitch());
            lowest = std::min(lowest, engine->Pitch());
            // The extremes go on collecting until a higher gear is fully engaged. Only then is the
            // gear just left judged.
            if (drivetrain.gear <= gear || drivetrain.changingGear) continue;
            RunSeconds(0.3);
            EXPECT_LT(engine->Pitch(), highest * 0.97f) << "gear " << drivetrain.gear;
            // The first shift is left out, because the watch began somewhere within that gear and
            // may have missed most of its rise.
            if (shifts++ > 0) {
                EXPECT_GT(highest, lowest * 1.03f) << "gear " << gear;
            }
            gear = drivetrain.gear;
            lowest = highest = engine->Pitch();
        }
        EXPECT_GT(shifts, 0);
        EXPECT_LT(Peak(), 0.98);
    }
    for (const Note& one : notes) {
        // Runs from the next note to the end, so a pair is compared once and the last note has
        // nothing left to meet.
        for (const Note& other : std::span(&one + 1, notes.data() + notes.size())) {
            float unlike = 0;
            for (std::size_t i = 0; i < one.spectrum.size(); ++i)
                unlike += std::abs(one.spectrum[i] - other.spectrum[i]);
            // Two cars may share a pitch if their spectra differ, and the other way round. The
            // shares of a car add up to 1, so "unlike" lies between 0 for equal spectra and 2 for
            // spectra without a common band.
            EXPECT_TRUE(std::abs(one.pitch / other.pitch - 1) > 0.05f || unlike > 0.3f)
                << one.id << " sounds like " << other.id;
        }
    }
}

TEST_F(CarSoundTest, OnlyTheBusHissesAsItStopsAndBeepsAsItBacks) {
    for (std::string id : {"bus", "hatch"}) {
        SCOPED_TRACE(id);
        Take(id);
        SpeedUpTo(25);
        EXPECT_FALSE(IsHeard("pressure") || IsHeard("reverse"));
        // One held pedal covers both sounds: the bus first brakes to a halt and then backs.
        driver->wish = {.brake = 1};
        EXPECT_EQ(IsHeardWithin("pressure", 4), id == "bus");
        EXPECT_EQ(IsHeardWithin("reverse", 4), id == "bus");
        SpeedUpTo(5);
        EXPECT_FALSE(IsHeard("reverse"));
    }
}

TEST_F(CarSoundTest, AHardCrashAddsTheHeavySoundToTheLightOne) {
    AddBox({0, 1, 2.6f}, {20, 2, 1});
    // In metres per second: 12 is about 43 km/h and 2 about 7 km/h.
    for (float speed : {12.f, 2.f}) {
        SCOPED_TRACE(speed);
        Take("hatch");
        body->SetVelocity({0, 0, speed});
        driver->wish = {.throttle = 0.3f};
        EXPECT_TRUE(IsHeardWithin("crashLight", 1));
        // Asked in the very frame in which the light sound was first heard, so the heavy one may
        // not lag behind it.
        EXPECT_EQ(IsHeard("crashHeavy"), speed > 10);
    }
}

TEST_F(CarSoundTest, AScrapeIsAsLoudAtAnyFrameRateAndEndsWithTheContact) {
    for (int rate : {30, 144}) {
        SCOPED_TRACE(rate);
        Take("hatch");
        SpeedUpTo(36);
        // The wall is long enough to stay beside the car for the whole second, while the slight
        // steering presses the car against it.
        Handle<SceneObject> wall = AddBox(Position() + Vector3{1.45f, 1, 0}, {1, 2, 200});
        driver->wish = {.throttle = 0.6f, .steer = 0.3f};
        int loudFrames = 0;
        for (int frame = 0; frame < rate; ++frame) {
            RunFrames(1, 1.0 / rate);
            loudFrames += IsHeard("scrape") && SourceOf("scrape")->Volume() > 0.3f;
        }
        // More than half of one second at either rate: over 15 frames of 30, or over 72 of 144.
        EXPECT_GT(loudFrames, rate / 2);
        wall->Destroy();
        RunFrames(3);
        EXPECT_FALSE(IsHeard("scrape"));
    }
}

TEST_F(CarSoundTest, KeepsToThePlayersVolumes) {
    Core::Audio()->SetMute(true);
    Take("hatch");
    Listen();
    EXPECT_EQ(PeakOfNext(1), 0);
    Core::Audio()->SetMute(false);

    // Silences the car's own sounds and gives them two seconds to die away, so that only the
    // passing body can be heard below.
    Controller().Finish();
    RunSeconds(2);
    for (float volume : {1.f, 0.f}) {
        Core::Audio()->SetVolume(volume, SoundType::Sfx);
        Handle<SceneObject> other = SendOncomingCar();
        EXPECT_EQ(PeakOfNext(0.4f) > 0, volume > 0);
        // The source keeps its own volume even when the player's is 0, so the player's setting
        // must act on the output and not on this value.
        EXPECT_NEAR(vehicle->GetBelow<Kordyn::CarPassingEffect>()->Source()->Volume(), 0.43, 0.02);
        other->Destroy();
        RunSeconds(1);
    }
}

TEST_F(CarSoundTest, ASilencedCarSoundsAgainWhenItIsLoadedOrItsEngineStarts) {
    Take("hatch");
    // The end of the closing animation is what silences the car. It then drives off, and must not
    // become audible by that alone.
    PlayersCar::Camera()->EndGameAnimation()->AnimationFinished.Raise();
    SpeedUpTo(20);
    EXPECT_FALSE(IsHeard("engineNoThrottleLow") || IsHeard("rolling"));
    GameplayState::Instance()->OnVehicleLoaded(vehicle);
    Stop();
    EXPECT_TRUE(IsHeard("engineNoThrottleLow") && IsHeard("rolling"));

    car->StopEngine();
    EXPECT_FALSE(IsHeardWithin("engineNoThrottleLow", 1));
    car->StartEngine();
    EXPECT_TRUE(IsHeardWithin("engineNoThrottleLow", 1));
}

TEST_F(CarSoundTest, GoesOnWithoutAnUnknownSoundAndWithoutSkidsOnASlowMachine) {
    // The profile has to change before the car is taken, because the horn's source is looked for
    // while the car is set up.
    Kordyn::VehicleAudioProfiles::GetAudioProfile("hatch")->carHorn = "kazoo";
    Expect("kazoo");
    Expect("Can't create core audio source with key kazoo");
    Take("hatch");
    EXPECT_FALSE(Controller().CarHornSource);
    EXPECT_TRUE(IsHeard("engineIdle"));

    EXPECT_TRUE(SourceOf("skid"));
    // The class changes under a car that is already loaded. Its skid source must be gone and not
    // merely quiet, which is why the source itself is checked.
    Performance::DevicePerformance::SetPerformanceClass(Performance::DevicePerformanceClass::Slow);
    SpeedUpTo(20);
    EXPECT_FALSE(SourceOf("skid"));
}

TEST_F(CarSoundTest, EightIdlingCarsLeaveHalfOfTheVoicesFree) {
    std::vector<Handle<CompoundVehicle>> cars;
    for (const char* id : {"hatch", "saloon", "van", "coupe", "bike", "bus", "police", "truck"})
        cars.push_back(Spawn(id, {5.f * float(cars.size()), 0, 0}));
    RunSeconds(4);
    // Counts sources of all eight cars that both play and have some volume. The bounds allow one
    // voice per car at the least and four on average at the most.
    std::ptrdiff_t audible = 0;
    for (const Handle<CompoundVehicle>& one : cars) {
        audible += std::ranges::count_if(one->Object().GetAllBelow<AudioSource>(), [](const auto& source) {
            return source->IsPlaying() && source->Volume() > 0;
        });
    }
    EXPECT_GE(audible, 8);
    EXPECT_LE(audible, 32);
}

TEST_F(CarSoundTest, TheTuningModeMixesByItsOwnValuesAndACurveMayGiveThePitch) {
    Take("hatch");
    Kordyn::SoundController& sounds = Controller();
    sounds.debugSoundInGame = sounds.usePitchCurve = true;
    // At the blending position the low and the high layer both have the full throttle volume, so
    // one expected value serves for the two.
    sounds.debugRpmNormalized = sounds.engineBlendingPosition;
    sounds.pitchCurve = Curve::Constant(1.25f);
    RunFrames();
    for (const char* key : {"engineThrottleLow", "engineThrottleHigh"}) {
        EXPECT_FLOAT_EQ(SourceOf(key)->Volume(), sounds.engineThrottleVolume) << key;
        EXPECT_FLOAT_EQ(SourceOf(key)->Pitch(), 1.25f) << key;
    }
    EXPECT_FALSE(IsHeard("engineIdle") || IsHeard("engineNoThrottleLow"));
}

TEST_F(CarSoundTest, SportModeIsFasterAndCanBeUndone) {
    Take("saloon");
    Ref<Nembrio::SmartProperty<bool>> sport = vehicle->Object().Add<Kordyn::CarSportMode>()->SportMode;
    float pitch = Controller().enginePitchFactor, power = car->Drivetrain()->maxPower;
    sport->SetValue(true);
    EXPECT_FLOAT_EQ(Controller().enginePitchFactor, 1.5f * pitch);
    // SpeedUpTo returns the seconds it took. The second run needs a newly taken car, or it would
    // start from the speed reached here.
    float sporty = SpeedUpTo(100);
    sport->SetValue(false);
    EXPECT_FLOAT_EQ(car->Drivetrain()->maxPower, power);
    Take("saloon");
    EXPECT_GT(SpeedUpTo(100), sporty + 0.5f);
}

} // namespace
} // namespace Lotmark
