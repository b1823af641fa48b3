#pragma once

#include "engine/base/Color.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Quaternion.h"
#include "engine/base/Vector2.h"
#include "engine/scene/Component.h"

#include <optional>

namespace engine {
class Light;
class Material;
class SceneLook;
} // namespace engine

namespace Weather {
class TownSky;
}

namespace Lotmark::Weather {

class DayNightDebugClock;

// Sunrise to noon, noon to sunset, and the night.
enum class TimeOfDay : std::int32_t { DUSKTOZENIT = 0, ZENITTODAWN = 1, NIGHT = 2 };

// Moves the sun, and gives light, sky and fog the colours of the hour. Each vehicle load begins the day anew,
// but the open town goes on from its own hour, and in a room all have the hour of its clock. Times of day run
// from 0, sunrise, over 0.5, sunset, to 1.
class DayNightCycle final : public engine::Component {
    DESCRIBED(DayNightCycle)

public:
    static constexpr float quarter = 0.25f;

    engine::Handle<engine::Light> sunLight; // looked for when there is none
    engine::Handle<engine::Transform> pivotPoint;
    engine::Vector3 sunriseAngles = {0, -90, 0}; // from here the sun turns about the world's forward axis
    engine::Ref<engine::Material> skyBoxMaterial;
    float curveMultiplier = 2; // the higher, the shorter the twilight
    bool autoStart = false;
    float startingTime = 0.15f;
    float cycleTime = 30;    // seconds, if the night did not pass faster
    float updateTime = 0.1f; // seconds between ticks
    float updateTimeNightMultiplier = 2;
    bool useDebugClock = false;
    float updateClockTime = 1; // seconds

    engine::Color duskColor = engine::Color::White(); // of the morning
    engine::Color zenitColor = engine::Color::White();
    engine::Color dawnColor = engine::Color::White(); // of the evening
    float DuskDawnLerpAngle = 30; // degrees above the horizon in which those two stay pure
    float sunMinIntensity = 0.2f;
    float sunMaxIntensity = 1.1f;
    float cloudShade = 0;                    // share of the sun's light that a closed sky takes
    float shadowIntensityMultiplier = 0.9f;  // of the sun's intensity
    float ambientIntensityMultiplier = 1.2f; // likewise
    float minambientIntensity = 0.2f;
    float maxambientIntensity = 1.5f;
    bool useFog = false;
    engine::Vector2 fogTime; // from, until

    // A scene may set these; nothing depends on them.
    float minSkyboxExposure = 0.2f;
    float zenitLerpAngle = 20;

    TimeOfDay timeOfDay = TimeOfDay::DUSKTOZENIT;

    float CurrentTime() const { return float(currentTime); }
    void SetCurrentTime(float time) { currentTime = time; } // shows at the next tick
    void StartCycle();
    void StopCycle(); // and hides the sun
    const engine::OrderedMap<std::string, std::string>& GetInfo(bool onlyMajorInfo = false);
    engine::Handle<DayNightDebugClock> Clock() const { return clock; }
    void SetClock(engine::Handle<DayNightDebugClock> newClock);

    void OnStarted() override;
    void OnDestroyed() override { Rest(); }

private:
    // What the scene had before the first day.
    struct PlainLight {
        engine::Quaternion rotation;
        engine::Color color, ambientColor;
        float intensity, shadowStrength, ambientIntensity;
    };
    struct Fog {
        bool isOn;
        engine::Color color;
    };

    void InitLight();
    bool FindSun();
    void Rest(); // outside of the driving no hour counts
    engine::Routine Cycle();
    engine::Routine RunClock();
    void Advance(double seconds);
    double FirstHour() const;
    double RoomHour() const;
    engine::SceneLook& Look() const;
    engine::Color SunColor() const;
    void UpdateSun();
    void SetTimeOfDay();
    void UpdateSkybox();
    void UpdateFog(bool isFoggy);

    double currentTime = 0;
    bool followsRoom = false;
    engine::Ref<::Weather::TownSky> town;
    std::optional<PlainLight> plainLight;
    std::optional<Fog> fogBefore;
    engine::Handle<DayNightDebugClock> clock;
    engine::RunningRoutine cycleRoutine;
    engine::RunningRoutine clockRoutine;
    engine::OrderedMap<std::string, std::string> statusInfoDictionary;
};

} // namespace Lotmark::Weather
