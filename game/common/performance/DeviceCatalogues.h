#pragma once

#include "engine/render/SceneLook.h"
#include "game/common/catalogues/ItemsConfigNode.h"

namespace Performance {

// What a published test gave on a model.
struct ThreeDMarkBenchmark {
    int overallScore = 0, graphicsScore = 0, physicsScore = 0;
};
enum class PublishedTest { SlingShotBenchmark, IceStormUnlimitedBenchmark };

enum class GraphicsAPI { OpenGLES2, Metal, OpenGLES3 };
struct GraphicsAPIResults {
    GraphicsAPI api = GraphicsAPI::OpenGLES2;
    int drawCallsPerSecond = 0;
};
struct ApiOverheadBenchmark {
    std::vector<GraphicsAPIResults> results;
};

struct IosDeviceScreen {
    int width = 0, height = 0; // pixels
    float screenSize = 0;      // inches
};

// The figures of one model of machine.
struct DeviceParams {
    enum class Model : std::int32_t {
        Undefined,
        iPhone5,
        iPhone5C,
        iPhone5S,
        iPhone6,
        iPhone6plus,
        iPhone6S,
        iPhone6Splus,
        iPhoneSE,
        iPhone7,
        iPhone7plus,
        iPhoneX,
        iPad3 = 20,
        iPad4,
        iPadAir,
        iPadAir2,
        iPadPro,
        iPadMini = 30,
        iPadMini2,
        iPadMini3,
        iPadMini4,
        iPadMiniRetina,
        iPadMiniRetina2,
        iPadMiniRetina3,
        iPadMiniRetina4,
        iPod6 = 40
    };

    Model iOSDeviceType = Model::Undefined;
    int ram = 0, cpuClock = 0, gpuClock = 0, year = 0;
    IosDeviceScreen resolution;
    ApiOverheadBenchmark apiBenchmark;
    ThreeDMarkBenchmark slingShotBenchmark, iceStormBenchmarkUnlimitted;
    float cameraDistanceMultiplier = 1;
    engine::FogMode fog = engine::FogMode::Linear;
    float fogMultiplier = 1;
    std::string performanceClass; // an id of the catalogue of classes
};

// What designers note of the settings that suit a model. Nothing depends on it.
struct PerformanceSettings {
    float cameraClipping = 0;
    std::vector<float> cullingDistances;
    bool fogActive = false;
    engine::FogMode fogMode = engine::FogMode::Linear;
    float fogMultiplier = 0;
    bool lightActive = false;
    float lightIntensity = 0;
    int lightShadowType = 0;
    float lightShadowBias = 0, lightShadowBiasNormal = 0;
    float resolutionMultiplier = 0, fixedDeltaTime = 0;
    int qualityLevel = 0, maxFps = 0;
    bool useLowQualityShaders = false;
    float motionBlurFrameBlending = 0, motionBlurShuttingAngle = 0, motionBlurSampleCount = 0;
};

// One model of machine.
class IosDeviceInfo final : public Lotmark::Item {
    DESCRIBED(IosDeviceInfo)

public:
    std::string id, nameLocaleKey;
    DeviceParams parameters;
    PerformanceSettings performanceSettings;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

class IosDevicesConfigNode final : public Lotmark::ItemsConfigNode<IosDeviceInfo> {
    DESCRIBED(IosDevicesConfigNode)

public:
    static constexpr const char* configKey = "lotmark_iosDevices";
    std::string Key() const override { return configKey; }
};

struct PerformanceClassParams {
    float cameraDistanceMultiplier = 1;
};

// A named class of machines.
class PerformanceClassInfo final : public Lotmark::Item {
    DESCRIBED(PerformanceClassInfo)

public:
    std::string id, nameLocaleKey;
    PerformanceClassParams parameters;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

class PerformanceClassesConfigNode final : public Lotmark::ItemsConfigNode<PerformanceClassInfo> {
    DESCRIBED(PerformanceClassesConfigNode)

public:
    static constexpr const char* configKey = "lotmark_performanceClasses";
    std::string Key() const override { return configKey; }
};

// Answers from the catalogue of models. No id means the player's machine, which counts as "Undefined" when it
// is not listed. Without an entry the answers are those of DeviceParams().
class IosDevicesConfigHelper {
public:
    using Id = const std::string&;

    static engine::Ref<IosDeviceInfo> GetDevice(Id id = "");
    static DeviceParams GetDeviceParameters(Id id = "");

    static float GetCameraDistanceMultiplier(Id id = "");
    static engine::FogMode GetFogMode(Id id = "") { return GetDeviceParameters(id).fog; }
    static float GetFogMultiplier(Id id = "") { return GetDeviceParameters(id).fogMultiplier; }

    static ThreeDMarkBenchmark GetBenchmark(PublishedTest test, Id id = "");
    static ThreeDMarkBenchmark GetHighestBenchmark(Id id = ""); // of the hardest test that it could run
    static int GetPhysicsScoreFromHighestBenchmark(Id id = "") {
        return GetHighestBenchmark(id).physicsScore;
    }
    static int GetPhysicsScoreIceBenchmark(PublishedTest test, Id id = "") {
        return GetBenchmark(test, id).physicsScore;
    }
};

} // namespace Performance
