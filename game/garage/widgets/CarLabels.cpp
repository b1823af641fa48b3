/*
 * Writes car names, prices and pictures into labels and images. The two name components go by the
 * current type in the garage configuration: one reads it once, the other waits for changes. The
 * price is refreshed whenever its id is set, and needs a crafting entry before it touches the
 * number.
 */
#include "game/garage/widgets/CarLabels.h"

#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarInfo.h"
#include "game/garage/scene/GarageModule.h"

namespace Lotmark::Garage {

using namespace engine;

using Nembrio::UI::Label;

DESCRIBE(DisplayCarName) {
    c.Base<Component>();
}

DESCRIBE(GarageObjectNameLabel) {
    c.Base<Component>();
}

DESCRIBE(DisplayCarPrice) {
    c.Base<Component>().FIELD(label).FIELD(itemID).METHOD(Refresh);
}

DESCRIBE(DisplayCarUpgradePrice) {
    c.Base<DisplayCarPrice>();
}

DESCRIBE(UIGarageCarListElement) {
    c.Base<Component>().FIELD(carIcon).FIELD(itemStatusIcon).FIELD(carName).FIELD(isUnlocked);
}

void DisplayCarName::OnStarted() {
    Ref<CraftingCarInfo> car =
        CarStateManager::GetCraftingCarInfo(GarageModule::Config()->CurrentGarageObjectType());
    if (car) Get<Label>()->SetText(car->displayName);
}

void GarageObjectNameLabel::OnStarted() {
    // Nothing is written at the start, but at the next change. The type is an id and no text key,
    // hence SetTextDirectly.
    GarageModule::Config()->CurrentGarageObjectTypeChanged.Add(
        this, [this](const std::string& type) { Get<Label>()->SetTextDirectly(type); });
}

void DisplayCarPrice::SetItemID(std::string id) {
    itemID = std::move(id);
    Refresh();
}

void DisplayCarPrice::Refresh() {
    // Looked up at the first use and kept, unless one was assigned.
    if (!label) label = Get<Label>();
    // The entry is a mere test; the number comes from the store under the same id, as a whole one.
    if (CarStateManager::GetCraftingCarInfo(itemID))
        label->SetContent(int(Core::Store()->GetItemCurrencyCost(itemID)));
}

void UIGarageCarListElement::SetCarIcon(Ref<Sprite> sprite) {
    carIcon->SetSprite(std::move(sprite));
}

void UIGarageCarListElement::SetItemStatus(Ref<Sprite> sprite) {
    itemStatusIcon->SetSprite(std::move(sprite));
}

void UIGarageCarListElement::SetText(const std::string& text) {
    carName->SetTextDirectly(text);
}

} // namespace Lotmark::Garage
