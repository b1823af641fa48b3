#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "game/common/spare/UpdateManager.h"

namespace Working {

// Logs how a date is read, and three numbers drawn from ten.
class DateParserTest final : public engine::Component {
    DESCRIBED(DateParserTest)

public:
    std::string dateString = "10.11.2021 20:47:27";
    std::string dateInvariantString = "11/10/2021 20:47:27";
    bool useInvariantString = false;
    bool useCustomCulture = false;
    std::string cultureId = "pl-PL";

    void DateTimeParse() const;          // as the device is set
    void DateTimeParseInvariant() const; // or in the custom culture
    void EnumerableTest() const;
};

// A filter for CarsList: the vehicles whose view changes when they reverse.
class FilterTest final : public engine::Component {
    DESCRIBED(FilterTest)

public:
    static bool IsProper(const std::string& carStoreType);
};

// Notes what the catalogue of missions answers.
class MissionTester final : public engine::Component {
    DESCRIBED(MissionTester)

public:
    std::string nextMissionId, nextUnlockedMissionId, lastLoadedMission; // "null" for none
    bool lobby = false;

    void GetNextMission();
    void GetNextUnlockedMission();
    void OnFrame() override;
};

// Logs each change of a balance.
class StoreCurrencyListener final : public engine::Component {
    DESCRIBED(StoreCurrencyListener)

public:
    void OnCreated() override;
};

// For buttons that try an advert and the snow on the town.
class TestAdButton final : public engine::Component {
    DESCRIBED(TestAdButton)

public:
    std::string interstitialKey;
    std::string snowFeature = "SNOW_FEATURE";
    engine::Ref<engine::Material> material; // else loaded from the path
    std::string materialPath = "Materials/Main";

    void ShowAd() const;
    void ToggleSnow();
    void ToggleIntensity();

private:
    bool LoadMaterial();
};

// An empty frame hook, to measure what one costs.
class TarselTestScript final : public engine::Component {
    DESCRIBED(TarselTestScript)

public:
    void OnFrame() override {}
};

// The same, called by the UpdateManager.
class ManagedUpdateTestScript final : public engine::Component, public Lotmark::IManagedUpdate {
    DESCRIBED(ManagedUpdateTestScript)

public:
    void ManagedUpdate() override {}
    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace Working
