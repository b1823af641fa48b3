#pragma once

#include "game/missions/generation/GeneratedMissionData.h"
#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

// A mission that was put together while the game runs, and is on offer for a time.
class GeneratedMission : public LotmarkMission {
    DESCRIBED(GeneratedMission)

public:
    using LotmarkMission::LotmarkMission;

    engine::Ref<GeneratedMissionData> generationData = engine::Make<GeneratedMissionData>();

    static engine::DateTime CurrentTime(); // the server's; the device's while no services run
    // Negative once it is past.
    engine::TimeSpan RemainingTime() const { return generationData->disapearTime - CurrentTime(); }
    bool IsGenerated() const override { return true; }

    void ClearComponents();
    void SetPresentation(std::string title, std::string description, const engine::Color& color);
    // Everything but the components: its texts, pictures and switches, and the scenes that must be there.
    void TakeSettingsOf(const LotmarkMission& missionTemplate);

private:
    void CountCompletion(IMission&);

    engine::Subscription counting;
};

} // namespace Lotmark
