#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/CoreService.h"

namespace Lotmark::Garage {

// Remembers which numbered garage object, and which difficulty, the player bought last.
class LastUnlockedGarageObject final : public Nembrio::CoreService {
    DESCRIBED(LastUnlockedGarageObject)

public:
    static int GetLastGarageObjectIndex(std::string_view itemID); // 2 for "GarageObject3"; 0 without a number

    engine::Ref<Nembrio::SmartProperty<int>> lastUnlockedObject;
    engine::Ref<Nembrio::SmartProperty<std::string>> lastUnlockedDifficulty;

    void SetLastGarageObject(const std::string& itemID);
    void SetLastScenery(const std::string& itemID) { lastUnlockedDifficulty->SetValue(itemID); }

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void HandlePurchase(const std::string& itemID);
};

} // namespace Lotmark::Garage
