/*
 * Listens to successful purchases in the store and sorts them by a word in the item's id. An id
 * with a garage object's word is stored as an index counted from zero, one with a difficulty's
 * word is stored whole. Both values live in the local data container, and Initialize must have
 * fetched them before either setter is used.
 */
#include "game/garage/scene/LastUnlockedGarageObject.h"

#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"

#include <charconv>

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(LastUnlockedGarageObject) {
    c.Base<Nembrio::CoreService>();
}

namespace {

constexpr std::string_view objectNameElement = "GarageObject";
constexpr std::string_view difficultyNameElement = "Difficulty";

} // namespace

int LastUnlockedGarageObject::GetLastGarageObjectIndex(std::string_view itemID) {
    std::string rest = Replace(itemID, objectNameElement, "");
    int number = 0;
    auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
    // The rest must be a number to its last character: "GarageObject3" leaves "3" and gives 2,
    // while "GarageObject3b", a bare "GarageObject" or a number too large for an int gives 0. That
    // is also the index of "GarageObject1".
    return error == std::errc() && end == rest.data() + rest.size() ? number - 1 : 0;
}

void LastUnlockedGarageObject::SetLastGarageObject(const std::string& itemID) {
    lastUnlockedObject->SetValue(GetLastGarageObjectIndex(itemID));
}

void LastUnlockedGarageObject::Initialize() {
    const std::string& local = Core::Data()->DefaultLocalContainerKey();
    lastUnlockedObject = Core::Data()->GetProperty<int>("lastUnlockedObject", 0, local);
    lastUnlockedDifficulty = Core::Data()->GetProperty<std::string>("lastUnlockedDifficulty", "", local);
    Core::Store()->ItemPurchaseSuccess.Add(this, &LastUnlockedGarageObject::HandlePurchase);
}

void LastUnlockedGarageObject::Deinitialize() {
    Core::Store()->ItemPurchaseSuccess.Remove(this, &LastUnlockedGarageObject::HandlePurchase);
}

void LastUnlockedGarageObject::HandlePurchase(const std::string& itemID) {
    // Tested first, so an id that contains both words counts as a garage object.
    if (Contains(itemID, objectNameElement))
        SetLastGarageObject(itemID);
    else if (Contains(itemID, difficultyNameElement))
        SetLastScenery(itemID);
}

} // namespace Lotmark::Garage
