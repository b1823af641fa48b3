/*
 * Tests of the catalogue of vehicle parts, read from the configuration, and of the parts installed
 * on a vehicle, saved as single properties. The first checks which parts are offered for an axle,
 * the second that saved parts are found again after a restart.
 */
#include "framework/core/services/IDataService.h"
#include "game/vehicles/setup/InstalledParts.h"
#include "game/vehicles/setup/VehiclePartsConfig.h"
#include "tests/support/CoreTest.h"

namespace Kordyn {

namespace {

using namespace engine;
using PartsTest = Nembrio::CoreTest;
using Axel = VehicleItem::Axel;

TEST_F(PartsTest, TheCatalogueOffersWhatFitsAnAxle) {
    StartCoreWith(
        R"({"VehiclePartsConfig": {"tires": [{"id": "a", "axel": "FrontAxel"}, {"id": "b", "axel": "RearAxel"},
        {"id": "c", "axel": "AnyAxel"}, {"id": "a", "axel": "OtherAxel"}]}})");
    Ref<VehiclePartsConfig> catalogue = VehiclePartsConfig::Read();
    catalogue->tires.resize(4); // the upgrades' follow
    std::string ids;
    for (const auto& part : catalogue->GetParts(Axel::FrontAxel, "Kordyn.Settings.Parts.Tires"))
        ids += part->id;
    // "a" is made for the front and "c" for any axle; "b" and the second "a" are for others.
    EXPECT_EQ(ids, "ac");
    // Two tires share the id "a"; the first one is returned.
    EXPECT_EQ(catalogue->GetTire("a")->axel, Axel::FrontAxel);
    EXPECT_ANY_THROW(catalogue->GetParts(Axel::None, "Tires"));
}

TEST_F(PartsTest, InstalledPartsAreSavedUnderKeysThatStay) {
    StartCore();
    auto parts = Make<InstalledParts>();
    parts->engine = "v8";
    parts->rearAxel.tires = "slick";
    parts->otherAxels.resize(2);
    parts->otherAxels[0].wheels = "first";
    parts->otherAxels[1].wheels = "second";
    parts->Save("bus");
    // The restart makes the values below come from what was stored, not from memory.
    RestartCore();

    // A key is made of the vehicle, the axle and the kind of part. The first of the other axles
    // has no number, the second has a 2. Changing this would orphan parts already saved.
    for (auto [key, id] : {std::pair{"busNoneKordyn.Settings.Parts.Engine", "v8"},
                           {"busRearAxelKordyn.Settings.Parts.Tires", "slick"},
                           {"busOtherAxelKordyn.Settings.Parts.Wheel", "first"},
                           {"busOtherAxel2Kordyn.Settings.Parts.Wheel", "second"}})
        EXPECT_EQ(Core::Data()->GetProperty<std::string>(key)->Value(), id);
    auto read = Make<InstalledParts>();
    read->otherAxels.resize(2);
    read->Load("bus");
    // The front tires were not set and add nothing to the text.
    EXPECT_EQ(read->engine + read->frontAxel.tires + read->rearAxel.tires + read->otherAxels[1].wheels,
              "v8slicksecond");
}

} // namespace

} // namespace Kordyn
