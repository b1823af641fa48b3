/*
 * Turns the one table of cars into the many lists and files that need them. CarsOf first completes
 * each car's driving values from the common ones; small functions then make one entry from one
 * car, and Listed runs them over a selection of cars. WithCars puts these entries ahead of what
 * the configuration holds and takes the table out at the end. TemplatesOfCars reads the same
 * table, so it needs the configuration as it was before WithCars.
 */
#include "tools/configmaker/CarTable.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"

#include <cmath>

using engine::Format;
using engine::JsonKind;
using engine::JsonValue;

namespace {

using Cars = std::vector<JsonValue>;

// A car's own values over the common ones. Lists of objects, such as the axles, are gone through one by one.
JsonValue Over(const JsonValue& common, const JsonValue& own) {
    // Saying nothing means taking the common value. A name that only the car has goes the same
    // way: the common side is then none, and the car's value is taken.
    if (own.IsNone()) return common;
    JsonValue result = common;
    if (common.Kind() == JsonKind::Object && own.Kind() == JsonKind::Object) {
        for (const auto& [name, value] : own.Members()) result.Set(name, Over(common[name], value));
        return result;
    }
    // Plain lists, such as one of numbers, are replaced whole, since mixing them would give a
    // value that neither side wrote.
    if (common.Kind() != JsonKind::List || common[0].Kind() != JsonKind::Object) return own;
    result = JsonValue::List();
    // Runs to the longer of the two: with two common axles, a car that writes one changes the
    // first and keeps the second, and one that writes three adds the third as written. A car can
    // thus not shorten such a list.
    for (std::size_t i = 0; i < std::max(common.Size(), own.Size()); ++i) result.Add(Over(common[i], own[i]));
    return result;
}

// The cars of the table, each with all that it does not say itself.
Cars CarsOf(const JsonValue& table) {
    Cars cars = table["cars"].Items();
    // Only the drive is completed here; the common sounds are laid under a car's own in SoundsOf.
    for (JsonValue& car : cars) car.Set("drive", Over(table["drive"], car["drive"]));
    return cars;
}

JsonValue Listed(const Cars& cars, JsonValue (*entry)(const JsonValue& car)) {
    JsonValue list = JsonValue::List();
    for (const JsonValue& car : cars) list.Add(entry(car));
    return list;
}

// The list comes by value, so the caller's own keeps all its cars. A car that does not name the
// trait stays.
Cars Without(Cars cars, const char* trait) {
    std::erase_if(cars, [trait](const JsonValue& car) { return car[trait].Bool(); });
    return cars;
}

// The table has the order in which cars are earned; elsewhere those of one garage stand together.
Cars ByGarage(const Cars& cars, const JsonValue& garages) {
    // Within a garage the order of the table stays: cars a, b, c in garages 2, 1, 2 become b, a,
    // c. A car whose garage is not in the list drops out.
    Cars sorted;
    for (const JsonValue& garage : garages.Items()) {
        std::ranges::copy_if(cars, std::back_inserter(sorted),
                             [&](const JsonValue& car) { return car["garage"] == garage["id"]; });
    }
    return sorted;
}

Cars Joined(Cars first, const Cars& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

std::string PictureOf(const JsonValue& car) {
    return "Pictures/Cars/" + car["id"].Text();
}

std::string NameOf(const JsonValue& car) {
    return "car." + car["id"].Text();
}

JsonValue IdOf(const JsonValue& car) {
    return car["id"];
}

JsonValue Point(const JsonValue& x, const JsonValue& y, const JsonValue& z) {
    return JsonValue::Object({{"x", x}, {"y", y}, {"z", z}});
}

JsonValue Point(const JsonValue& written) {
    return Point(written[0], written[1], written[2]);
}

// The catalogue.

JsonValue Mirror(const char* name, const JsonValue& place, int pitch, int yaw) {
    return JsonValue::Object(
        {{"placement", name}, {"localPosition", place}, {"localRotation", Point(pitch, yaw, 0)}});
}

// Just behind the car, at the height of its rear window.
JsonValue RearMirrorOf(const JsonValue& car) {
    if (car.Has("rearMirror")) return Point(car["rearMirror"]);
    const JsonValue& size = car["size"];
    // The size is width, height and length, with the car's origin on the ground in the middle. A
    // car 1.5 high and 4.4 long has the mirror at height 1.36 and at z -2.23.
    return Point(0, size[1].Number() - 0.14, size[2].Number() / -2 - 0.03);
}

JsonValue MirrorsOf(const JsonValue& car) {
    // The table gives the right mirror; the left one is its reflection, with x negated and the yaw
    // as far from 180 on the other side: 164 and 196.
    const JsonValue& side = car["sideMirror"];
    return JsonValue::List({Mirror("left", Point(-side[0].Number(), side[1], side[2]), 2, 196),
                            Mirror("right", Point(side), 2, 164),
                            Mirror("middle", RearMirrorOf(car), 1, 180)});
}

JsonValue VehicleOf(const JsonValue& car) {
    const JsonValue& size = car["size"];
    JsonValue vehicle = JsonValue::Object({{"id", car["id"]}, {"vehicleStoreItemKey", car["id"]}});
    for (const char* optional : {"garage", "isForRent"}) {
        if (car.Has(optional)) vehicle.Set(optional, car[optional]);
    }
    vehicle.Set("renderAssetPath", PictureOf(car));
    vehicle.Set("garageObjectInfo",
                JsonValue::Object({{"id", car["id"]},
                                   {"garageObjectType", car.Has("type") ? car["type"] : "Car"},
                                   {"imagePath", PictureOf(car)}}));
    vehicle.Set("boundsCenter", Point(0, size[1].Number() / 2, car.Has("centreZ") ? car["centreZ"] : 0));
    vehicle.Set("boundsSize", Point(size));
    vehicle.Set("cameraProfile", car.Has("camera") ? car["camera"] : "default");
    vehicle.Set("enableAutomaticCameraPositionChangeOnReverse", false);
    vehicle.Set("cabCamPlacement", Point(car["driver"]));
    vehicle.Set("useMirrors", true);
    vehicle.Set("mirrorCameras", MirrorsOf(car));
    return vehicle;
}

// An engine named "six" has the sounds "sixEngineIdle" and so on.
JsonValue SoundsOf(const JsonValue& car, const JsonValue& common) {
    JsonValue sounds = JsonValue::Object({{"id", car["id"]}, {"displayName", NameOf(car)}});
    const std::string engine = car.Has("engine") ? car["engine"].Text() + "Engine" : "engine";
    for (const char* part : {"Idle", "ThrottleLow", "ThrottleHigh", "NoThrottleLow", "NoThrottleHigh"})
        sounds.Set(Format("engine{0}", part), engine + part);
    // Later values win: the names made above, then the common sounds, then the car's own.
    for (const JsonValue* source : {&common, &car["sound"]}) {
        for (const auto& [name, value] : source->Members()) sounds.Set(name, value);
    }
    return sounds;
}

JsonValue ProfileOf(const JsonValue& car) {
    return JsonValue::Object({{"id", car["id"]}, {"data", JsonValue::List({car["drive"]})}});
}

// Shop, crafting and upgrades.

JsonValue StoreItemOf(const JsonValue& car) {
    JsonValue item = JsonValue::Object({{"itemID", car["id"]}, {"nameLocalizedStringKey", NameOf(car)}});
    if (!car.Has("price")) return item;
    JsonValue cost = JsonValue::Object({{"currencyID", "Gold"}, {"cost", car["price"]}});
    item.Set("itemsCurrencyCosts", JsonValue::List({cost}));
    return item;
}

JsonValue CraftingOf(const JsonValue& car, const JsonValue& levels) {
    JsonValue item = JsonValue::Object({{"id", car["id"]},
                                        {"vehicle", car["id"]},
                                        {"displayName", NameOf(car)},
                                        {"garage", car["garage"]},
                                        {"maxUpgrades", levels},
                                        {"renderAssetPath", PictureOf(car)},
                                        {"baseUpgradeValues", car["bars"]}});
    JsonValue costs = JsonValue::List();
    for (const auto& [part, amount] : car["parts"].Members())
        costs.Add(JsonValue::Object({{"currencyId", part}, {"currencyValue", amount}}));
    // Without parts the whole block is left out, not written with an empty list.
    if (costs.Size() > 0) item.Set("craftingData", JsonValue::Object({{"costs", costs}}));
    return item;
}

JsonValue UpgradesOf(const JsonValue& car) {
    return JsonValue::Object(
        {{"id", car["id"]}, {"priceStep", car["priceStep"]}, {"idleBonus", car["idleBonus"]}});
}

JsonValue CustomizationOf(const JsonValue& car) {
    JsonValue custom = JsonValue::Object({{"id", car["id"]}, {"colors", car["colors"]}});
    if (car.Has("exhaust")) custom.Set("exhaust", Point(car["exhaust"]));
    for (const char* optional : {"only", "isLent"}) {
        if (car.Has(optional)) custom.Set(optional, car[optional]);
    }
    return custom;
}

// Puts the cars ahead of what the list at this place of the configuration holds already.
void Prepend(JsonValue& config, const std::vector<std::string>& path, const JsonValue& cars,
             std::size_t depth = 0) {
    // At the end of the path config is the list itself. It is rebuilt with the new entries first,
    // and both groups keep their order.
    if (depth == path.size()) {
        JsonValue list = cars;
        for (const JsonValue& other : config.Items()) list.Add(other);
        config = std::move(list);
        return;
    }
    // Each level is copied out, changed and set back, so the new list travels up to the top one
    // level at a time.
    JsonValue inner = config[path[depth]];
    Prepend(inner, path, cars, depth + 1);
    config.Set(path[depth], std::move(inner));
}

JsonValue WithCarOrders(JsonValue garages, const Cars& cars) {
    std::vector<JsonValue> items = garages["items"].Items();
    // Handing ByGarage a list of this one garage picks just its cars, in the order in which they
    // are earned.
    for (JsonValue& garage : items)
        garage.Set("carOrder", Listed(ByGarage(cars, JsonValue::List({garage})), IdOf));
    garages.Set("items", JsonValue::List(std::move(items)));
    return garages;
}

// Templates.

constexpr const char* carTemplate = R"(<template>
  <use template="Cars/Templates/Base" id="{0}">
    <at path="Vehicle">
      <Lotmark.Car outsideWipers="Model"><vehicleBounds centre="0 {3} 0" size="{2}"/></Lotmark.Car>
      <CarCustomizer customCarSettings="Cars/Settings/{0}"/>
      <CompoundVehicle cameraTarget="Model/CameraTarget"/>
    </at>
    <use template="Cars/{0}/model" name="Model" position="0 0 {1}"><Animator machine="Animation/Wipers"/></use>
    <use template="Cars/Templates/Hull" of="{0}" position="0 0 {1}"/>
  </use>
</template>
)";

constexpr const char* remoteTemplate = R"(<template>
  <use template="Cars/Templates/Remote" id="{0}" mass="{2}">
    <at path="Vehicle"><CarCustomizer customCarSettings="Cars/Settings/{0}"/></at>
    <use template="Cars/{0}/model" name="Model" position="0 0 {1}"><Animator machine="Animation/Wipers"/><Overhang/></use>
    <use template="Cars/Templates/Hull" of="{0}" position="0 0 {1}" tag="OtherPlayer" layer="OtherVehicle"/>
  </use>
</template>
)";

// Takes only the id: the model stands at the origin here, without the shift along z that the other
// templates give it.
constexpr const char* showpieceTemplate = R"(<template>
  <use template="Cars/Templates/Showpiece" id="{0}">
    <use template="Cars/{0}/model" name="Model"><at path="CarUIPosition"><CarUIPosition/></at></use>
  </use>
</template>
)";

// After the id and the shift of the model come the height of the box's centre, its width, height
// and length, and the height of the arrow.
constexpr const char* ghostTemplate = R"(<template>
  <use template="Ghosts/Car" name="{0}" of="{0}" centre="0 {2} 0" size="{3} {4} {5}" arrow="{6}">
    <use template="Cars/{0}/model" name="Model" position="0 0 {1}"/>
  </use>
</template>
)";

// Keeps long fractions out of the files: a height of 1.47 plus 1, with one decimal, is written as
// 2.5.
std::string Rounded(double number, int decimals) {
    const double scale = std::pow(10, decimals);
    return JsonValue(std::round(number * scale) / scale).Write();
}

} // namespace

JsonValue WithCars(JsonValue config) {
    // Without the table nothing is touched. As the table is removed at the end, a second call
    // changes nothing more.
    if (!config.Has("CarTable")) return config;
    const JsonValue table = config["CarTable"], levels = config["UpgradeTable"]["levels"];
    const Cars all = CarsOf(table), owned = Without(all, "isLent");
    // Cars of unknown garages fall out here, while the lists made from owned keep them and the
    // order of the table.
    const Cars parked = ByGarage(owned, config["garageConfig"]["items"]);
    Cars lent;
    std::ranges::copy_if(all, std::back_inserter(lent),
                         [](const JsonValue& car) { return car["isLent"].Bool(); });
    // The catalogue and its sounds and profiles begin with the lent cars, while shop and
    // customisation end with them.
    const Cars catalogue = Joined(lent, parked), offered = Joined(parked, lent);

    JsonValue sounds = JsonValue::List(), crafting = JsonValue::List();
    for (const JsonValue& car : catalogue) sounds.Add(SoundsOf(car, table["sound"]));
    for (const JsonValue& car : owned) crafting.Add(CraftingOf(car, levels));
    const JsonValue scenario =
        JsonValue::Object({{"id", "All"},
                           {"defaultVehicle", config["lotmark_MiscConfig"]["DefaultVehicle"]},
                           {"availableVehicles", Listed(catalogue, IdOf)}});

    Prepend(config, {"lotmark_vehiclesInfo", "items"}, Listed(catalogue, VehicleOf));
    Prepend(config, {"lotmark_MiscConfig", "appScenarios"}, JsonValue::List({scenario}));
    Prepend(config, {"lotmark_vehiclesAudioProfile", "audioProfiles"}, sounds);
    Prepend(config, {"Kordyn_VehiclesSettingsProfiles", "vehicleSettings"}, Listed(catalogue, ProfileOf));
    Prepend(config, {"storeConfig", "storeItems"}, Listed(offered, StoreItemOf));
    Prepend(config, {"CraftingCarConfig", "items"}, crafting);
    // Cars for rent are not bought, so they have no place in the order of buying.
    Prepend(config, {"CarsBuyOrderConfig", "carOrder"}, Listed(Without(owned, "isForRent"), IdOf));
    Prepend(config, {"UpgradeTable", "cars"}, Listed(owned, UpgradesOf));
    Prepend(config, {"CustomizationTable", "cars"}, Listed(offered, CustomizationOf));
    config.Set("garageConfig", WithCarOrders(config["garageConfig"], owned));
    config.Remove("CarTable");
    return config;
}

std::map<std::string, std::string> TemplatesOfCars(const JsonValue& config) {
    constexpr double clearance = 0.2; // metres below a ghost's box
    std::map<std::string, std::string> files;
    JsonValue shared = JsonValue::Object();
    for (const JsonValue& car : CarsOf(config["CarTable"])) {
        const std::string id = car["id"].Text(), folder = "Cars/Templates/" + id,
                          ahead = car["modelZ"].Text();
        const JsonValue& size = car["size"];
        const double height = size[1].Number();
        const std::string extent = Format("{0} {1} {2}", size[0].Text(), size[1].Text(), size[2].Text());
        files[folder + "/Normal/Car.template.xml"] =
            Format(carTemplate, id, ahead, extent, Rounded(height / 2, 3));
        files[folder + "/Normal/CarRemote.template.xml"] =
            Format(remoteTemplate, id, ahead, car["drive"]["bodyData"]["weight"].Text());
        files[folder + "/Common/Model.template.xml"] = Format(showpieceTemplate, id);
        files["Cars/Settings/" + id + ".asset.xml"] =
            Format("<CarSettings carID=\"{0}\" tireIndex=\"0\"/>\n", id);
        // The box loses the clearance at the bottom but keeps the car's top. At a height of 1.5
        // its centre is at 0.85 and it is 1.3 high, so it spans 0.2 to 1.5; the arrow is at 2.5.
        files["Ghosts/Templates/" + id + ".template.xml"] =
            Format(ghostTemplate, id, ahead, Rounded((height + clearance) / 2, 3), size[0].Text(),
                   Rounded(height - clearance, 2), size[2].Text(), Rounded(height + 1, 1));
        // Of the templates of a car only the remote one is entered, the one tagged as another
        // player's.
        shared.Set(folder + "/Normal/CarRemote", JsonValue::Object({{"sort", "player"}}));
    }
    files["Online/templates.json"] = shared.Write();
    return files;
}
