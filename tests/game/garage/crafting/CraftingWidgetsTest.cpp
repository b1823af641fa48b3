/*
 * Runs the garage's crafting widgets on a started core and checks what the player would see. A
 * test loads a template or adds a component to a bare object, gives the player money, parts or
 * cars through Purse, and only then calls the widget's own show or set method. Purse writes to the
 * store and the saved properties, and the widgets are asked to show themselves again after a
 * change. Results are read back as label texts, colours, slider values and active flags.
 */
#include "engine/ui/Image.h"
#include "framework/core/services/IDataService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/Slider.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/crafting/CraftingCost.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/widgets/CraftButton.h"
#include "game/garage/crafting/widgets/CraftingPartSlot.h"
#include "game/garage/crafting/widgets/UIPartIcon.h"
#include "game/garage/crafting/widgets/UIPartTypeItemPanel.h"
#include "game/garage/crafting/widgets/UpgradeButton.h"
#include "game/garage/crafting/widgets/UpgradesPanel.h"
#include "game/spare/UIPartElement.h"
#include "game/spare/UpgradeSlider.h"
#include "game/vehicles/setup/VehicleItem.h"
#include "tests/game/garage/crafting/Purse.h"
#include "tests/support/CoreTest.h"

namespace Lotmark::Garage {

using namespace engine;

namespace {

using Nembrio::UI::Label;
using Nembrio::UI::Slider;

class CraftingWidgetsTest : public Nembrio::CoreTest {
protected:
    // GoogleTest builds a new fixture for each test, so starting the core here means every test
    // body can load templates and use the store at once.
    CraftingWidgetsTest() { StartCore(); }

    // Components added to a bare object have no labels or sliders, so tests fill those fields with
    // controls from these two loaders.
    Handle<Label> NewLabel() { return Load("UI/Texts/Number")->Get<Label>(); }
    Handle<Slider> NewSlider() { return Load("UI/Controls/Slider")->Get<Slider>(); }
    // Runs frames before reading, so each call also moves the whole scene on. The copy into
    // std::string lets callers join several labels with + and compare them in one go.
    std::string Says(Handle<Label> label) {
        RunFrames();
        return std::string(label->UnfittedText());
    }
};

TEST_F(CraftingWidgetsTest, ASlotShowsHowFarThePlayerIs) {
    Handle<CraftingPartSlot> slot = Load("Garage/PartSlot")->Get<CraftingPartSlot>();
    Color red = CraftingPartSlot::ColorProgress(0, 1), yellow = CraftingPartSlot::ColorProgress(1, 2),
          green = CraftingPartSlot::ColorProgress(1, 1);
    // The table below compares colours for equality, which would prove little if two of the three
    // were the same. Hence the assertion comes first and ends the test if it fails.
    ASSERT_TRUE(red.g < yellow.g && green.r < yellow.r);
    // One slot goes through all rows, so each call must overwrite what the last one left. More
    // than needed stays readable as 7/5, a negative count shows as 0, and 3 of 4 must have the
    // very colour of 1 of 2, so partial progress is not graded. A needed count of -1 drops the
    // slash, turns the image white and counts as complete.
    for (auto [owned, needed, text, color, isComplete] : {std::tuple{7, 5, "7/5", green, true},
                                                          {-3, 5, "0/5", red, false},
                                                          {3, 4, "3/4", yellow, false},
                                                          {4, -1, "4", Color::White(), true}}) {
        slot->SetNumbersLabel(owned, needed);
        EXPECT_EQ(Says(slot->partsNumberLabel), text);
        EXPECT_EQ(slot->partsAmountImage->Color(), color) << text;
        EXPECT_EQ(slot->isSlotCompleteImage->IsEnabled(), isComplete) << text;
    }
    slot->ShowCraftingCost({"Rare_Tyres", 2});
    EXPECT_EQ(Says(slot->partsRarityLabel), "Rare");
    // Gold has no rarity, so the label must lose the "Rare" of the call before. Joining both
    // labels checks this together with the count: any leftover would spoil "40/50".
    Purse::Set("Gold", 40);
    slot->ShowCraftingCost({"Gold", 50});
    EXPECT_EQ(Says(slot->partsNumberLabel) + Says(slot->partsRarityLabel), "40/50");
    EXPECT_EQ(slot->backgroundImage->Color().a, 0);
}

TEST_F(CraftingWidgetsTest, ARowCountsEachRarityAndAnIconGlowsByIt) {
    Ref<CraftingPartTypeConfigNode> parts = CraftingPartTypeConfigNode::Read();
    Handle<UIPartTypeItemPanel> row = Load("Garage/PartTypeRow")->Get<UIPartTypeItemPanel>();
    // Only one rarity is stocked, so the other two slots must show x0 rather than vanish or borrow
    // the 5.
    Purse::Set("Rare_Gearbox", 5);
    row->ShowItemsOfType(*parts->GetType("Gearbox"));
    std::string read = Says(row->itemLabel);
    // Joining the slots in their stored order makes the final comparison check the order of
    // rarities as well as the counts.
    for (const Handle<CraftingPartSlot>& slot : row->craftingPartSlots)
        read += " " + Says(slot->partsRarityLabel) + Says(slot->partsNumberLabel);
    EXPECT_EQ(read, "Gearbox Commonx0 Rarex5 Legendaryx0");

    Handle<UIPartIcon> icon = Load("Garage/PartIcon")->Get<UIPartIcon>();
    // The same icon is reused, so the order of rows matters. Unknown must look like the Legendary
    // before it, and Rare must then switch flash3 off again while the glow stays.
    for (auto [rarity, glows, flashes] : {std::tuple{"Common", false, false},
                                          {"Legendary", true, true},
                                          {"Unknown", true, true},
                                          {"Rare", true, false}}) {
        icon->SetIcon(parts->GetRarity(rarity), parts->GetType("Tyres"), "Pictures/Icons/Rare_Tyres");
        EXPECT_EQ(icon->glow->IsActive(), glows) << rarity;
        EXPECT_EQ(icon->flash3->IsActive(), flashes) << rarity;
        EXPECT_TRUE(icon->upgradeIcon->IsActive() && !icon->craftIcon->IsActive());
    }
}

TEST_F(CraftingWidgetsTest, BrowsingSavesOnlyWhenThePlayerSteps) {
    std::vector<Ref<Kordyn::VehicleItem>> parts;
    for (const char* id : {"Engine", "Tyres"}) {
        parts.push_back(Make<Kordyn::VehicleItem>());
        parts.back()->id = id;
        parts.back()->displayName = std::string("crafting.") + id;
    }
    Handle<UIPartElement> browser = Create("Browser")->Add<UIPartElement>();
    browser->partName = NewLabel();
    browser->noneParam = "no";
    // "Wings" is the id of neither part. SetParts must then show the text for no part, yet leave
    // the saved value as it was.
    auto saved = Core::Data()->GetProperty<std::string>("fitted", "Wings");
    browser->SetParts("fitted", parts);
    EXPECT_EQ(saved->Value() + Says(browser->partName), "WingsNo");

    // Three steps must end on Tyres, the last part, and now the property follows the label.
    for (int i = 0; i < 3; ++i) browser->NextPart();
    EXPECT_EQ(saved->Value() + Says(browser->partName), "TyresTyres");
    // Setting the parts again must resume at the saved Tyres: one step back then gives Engine, not
    // a place counted from the start of the list.
    browser->SetParts("fitted", parts);
    browser->PreviousPart();
    EXPECT_EQ(saved->Value(), "Engine");
    browser->PreviousPart();
    EXPECT_EQ(saved->Value(), "");
}

TEST_F(CraftingWidgetsTest, TheButtonsFollowOwnershipMeansAndLevel) {
    Handle<CraftButton> craft = Load("UI/Controls/Button")->Add<CraftButton>();
    Handle<UpgradeButton> upgrade = Load("UI/Controls/Button")->Add<UpgradeButton>();
    upgrade->upgradePriceLabel = NewLabel();
    // Refreshes both widgets for the car before reading them, so it is called again after each
    // change to the purse. The result names the craft button first, and a hidden button is
    // reported as hidden whether or not it is usable.
    auto look = [&](const std::string& car) {
        craft->SetCraftButton(car);
        upgrade->SetUpgradeButton(car);
        auto state = [](const auto& button) {
            return !button->IsActive() ? "hidden" : button->IsUsable() ? "on" : "off";
        };
        return std::string(state(craft->button)) + " " + state(upgrade->button);
    };
    // One Common part of each type is enough for the hatch but not for the saloon, whose craft
    // button stays visible and unusable.
    Purse::SetParts("Common", 1);
    EXPECT_EQ(look("saloon"), "off hidden");
    EXPECT_EQ(look("hatch"), "on hidden");
    Purse::Own("hatch", 2);
    EXPECT_EQ(look("hatch"), "hidden off");
    Purse::FillForAllLevels();
    EXPECT_EQ(look("hatch"), "hidden on");
    EXPECT_EQ(Says(upgrade->label) + Says(upgrade->upgradePriceLabel), "Upgrade!300");
    // The purse is still full from the lines above, so only the level can turn the button off
    // here.
    Purse::SetLevel("hatch", 14);
    EXPECT_EQ(look("hatch"), "hidden off");
    EXPECT_EQ(Says(upgrade->label), "Maxed!");
}

TEST_F(CraftingWidgetsTest, TheSlidersShowTheNextLevelOfABoughtCar) {
    UpgradesPanel& p = *Create("Panel")->Add<UpgradesPanel>();
    // The lists hold addresses of the panel's fields, so the loops fill the fields themselves and
    // not copies of their handles.
    for (auto* slider :
         {&p.baseSpeedSlider, &p.baseHandlingSlider, &p.baseBrakingSlider, &p.baseSpecialSlider,
          &p.upgradeSpeedSlider, &p.upgradeHandlingSlider, &p.upgradeBrakingSlider, &p.upgradeSpecialSlider})
        *slider = NewSlider();
    for (auto* label :
         {&p.currentSpeedLabel, &p.currentHandlingLabel, &p.currentBrakingLabel, &p.currentSpecialLabel,
          &p.speedProgressLabel, &p.handlingProgressLabel, &p.brakingProgressLabel, &p.specialProgressLabel})
        *label = NewLabel();
    Handle<Slider> helper = NewSlider();
    // The helper is not a field of the panel. It can move only through the UpgradeSlider on the
    // handling slider's object, so its value shows whether that link works.
    p.baseHandlingSlider->Object().Add<UpgradeSlider>()->helperSlider = helper;

    p.SetVehicleId("hatch");
    p.SetSliders();
    EXPECT_FALSE(p.upgradeSpeedSlider->IsActive());
    EXPECT_EQ(Says(p.currentHandlingLabel), "45");
    EXPECT_EQ(helper->Value(), 0.5f);

    // Owning the car at level 5 brings in the next level: braking reads 50 now and +2 to come.
    // SetSliders has to be called again to pick this up, and the handling helper moves from 0.5 to
    // 0.55.
    Purse::Own("hatch", 5);
    p.SetSliders();
    EXPECT_EQ(Says(p.currentBrakingLabel) + Says(p.brakingProgressLabel), "50+2");
    EXPECT_NEAR(p.upgradeSpeedSlider->Value(), 0.42, 1e-4);
    EXPECT_NEAR(helper->Value(), 0.55, 1e-4);
}

} // namespace

} // namespace Lotmark::Garage
