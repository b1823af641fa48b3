/*
 * Loads and saves the assignment of cars to bays, and fits what was saved to the present order of
 * cars. The result has one bay for each entry of that order, so saved lists of other lengths, with
 * unknown or repeated cars, do no harm to it.
 */
#include "game/garage/cars/GarageSlots.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/scene/GarageModule.h"

namespace Lotmark::Garage {

using namespace engine;

namespace {

template <class T>
Ref<Nembrio::SmartProperty<Ref<std::vector<T>>>> SavedSlotList(const char* name) {
    // Each scenario and each garage scene has its own pair of lists under its own key.
    std::string key = MiscConfigNode::GetScenarioPrefix() + name + GarageModule::CurrentGarageSceneName();
    return Core::Data()->GetProperty<Ref<std::vector<T>>>(key, Make<std::vector<T>>(),
                                                          Core::Data()->DefaultLocalContainerKey());
}

constexpr const char* slotCarsName = "carsInSlots_";
constexpr const char* slotFlagsName = "emptySlots_";

} // namespace

GarageSlots GarageSlots::Load(const std::vector<std::string>& carOrder) {
    GarageSlots saved;
    if (auto cars = SavedSlotList<std::string>(slotCarsName)->Value()) saved.carsInSlots = *cars;
    if (auto flags = SavedSlotList<std::uint8_t>(slotFlagsName)->Value())
        saved.emptySlots.assign(flags->begin(), flags->end());
    return saved.FittedTo(carOrder);
}

void GarageSlots::Save() const {
    SavedSlotList<std::string>(slotCarsName)->SetValue(Make<std::vector<std::string>>(carsInSlots));
    SavedSlotList<std::uint8_t>(slotFlagsName)
        ->SetValue(Make<std::vector<std::uint8_t>>(emptySlots.begin(), emptySlots.end()));
    // Both properties are set before the container is written, so cars and flags are stored
    // together.
    Core::Data()->Save(Core::Data()->DefaultLocalContainerKey());
}

// A car keeps the first bay that names it. The others take the bays that are left, in their order.
GarageSlots GarageSlots::FittedTo(const std::vector<std::string>& carOrder) const {
    GarageSlots fitted{std::vector<std::string>(carOrder.size()), std::vector<bool>(carOrder.size(), true)};
    auto put = [&](const std::string& car, std::size_t slot, std::size_t savedSlot) {
        fitted.carsInSlots[slot] = car;
        // The flag follows the car from its saved bay, even into another one. A car without a
        // saved flag counts as not yet put there.
        fitted.emptySlots[slot] =
            savedSlot >= std::min(carsInSlots.size(), emptySlots.size()) || emptySlots[savedSlot];
    };
    auto savedSlotOf = [&](const std::string& car) {
        return std::size_t(std::ranges::find(carsInSlots, car) - carsInSlots.begin());
    };
    // Cars that keep their bays go first, so that no newcomer takes one of them. With the order A,
    // B, C and B, X, B saved, B keeps bay 0, then A gets bay 1 and C bay 2, both flagged empty.
    for (const std::string& car : carOrder) {
        std::size_t saved = savedSlotOf(car);
        if (saved < std::min(carsInSlots.size(), carOrder.size())) put(car, saved, saved);
    }
    for (const std::string& car : carOrder) {
        if (std::ranges::count(fitted.carsInSlots, car) > 0) continue;
        // A free bay is always found: there are as many bays as entries in the order, and this car
        // has none yet.
        put(car, std::size_t(std::ranges::find(fitted.carsInSlots, "") - fitted.carsInSlots.begin()),
            savedSlotOf(car));
    }
    return fitted;
}

} // namespace Lotmark::Garage
