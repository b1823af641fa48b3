/*
 * Expands one table of cars and kinds of parts into the meshes each car can show, the priced
 * offers for them, and the offer ids each vehicle lists. WithCustomization makes the offers first,
 * since the vehicles take their ids from them, then puts the results in the config in place of the
 * table. Meshes and offers come from separate passes over the same kinds and parts, so their
 * positions agree only while both passes keep the table's order.
 */
#include "tools/configmaker/CustomizationTable.h"

#include "engine/base/Color.h"

using engine::JsonValue;

namespace {

JsonValue Colors(const JsonValue& written) {
    JsonValue colors = JsonValue::List();
    for (const JsonValue& hex : written.Items()) {
        std::optional<engine::Color> color = engine::Color::FromHex(hex.Text());
        if (!color) throw std::runtime_error(hex.Text() + " is no colour");
        colors.Add(JsonValue::Object({{"r", color->r}, {"g", color->g}, {"b", color->b}, {"a", color->a}}));
    }
    return colors;
}

// An empty mesh gives an empty path instead of a bare folder, and the part keeps its entry, so
// later parts don't shift. The model "Cars/a/model" with the mesh "hood" gives
// "Cars/a/model/hood".
JsonValue MeshData(const std::string& model, const std::string& mesh, const std::string& name = "") {
    return JsonValue::Object({{"DisplayName", name}, {"objectPath", mesh.empty() ? "" : model + "/" + mesh}});
}

JsonValue Meshes(const std::string& model, const std::vector<JsonValue>& parts) {
    JsonValue meshes = JsonValue::List();
    for (const JsonValue& part : parts) meshes.Add(MeshData(model, part["mesh"].Text(), part["name"].Text()));
    return meshes;
}

// A car has all parts of a kind, unless it says how many of the first.
std::vector<JsonValue> PartsOf(const JsonValue& car, const JsonValue& kind) {
    std::vector<JsonValue> parts = kind["parts"].Items();
    // Parts are cut from the end, so those left keep the positions and numbers they have for other
    // cars. Of five parts, 3 leaves the first three and 9 leaves all five.
    parts.resize(std::min<std::size_t>(parts.size(), car["only"][kind["id"].Text()].Integer(parts.size())));
    return parts;
}

// A thicker bumper carries the exhaust further back.
JsonValue RearBumpers(const std::string& model, const JsonValue& car, const JsonValue& kind) {
    JsonValue bumpers = JsonValue::List();
    for (const JsonValue& part : PartsOf(car, kind)) {
        // The place is copied afresh for each bumper, so set-backs don't add up: an exhaust at z
        // -2 with a set-back of 0.25 goes to -2.25, and the next bumper starts from -2 again.
        JsonValue bumper = MeshData(model, part["mesh"].Text(), part["name"].Text()), place = car["exhaust"];
        place.Set("z", place["z"].Number() - part["exhaustSetBack"].Number());
        bumper.Set("Attachments", JsonValue::List({JsonValue::Object({{"Position", place}})}));
        bumpers.Add(bumper);
    }
    return bumpers;
}

JsonValue CompatibileParts(const JsonValue& table, const JsonValue& car) {
    std::string model = "Cars/" + car["id"].Text() + "/model";
    JsonValue entry = JsonValue::Object({{"CarID", car["id"]},
                                         {"bodyColors", Colors(car["colors"])},
                                         {"rimColors", Colors(table["ownRimColors"])}});
    for (const auto& [slot, mesh] : table["fixedParts"].Members())
        entry.Set(slot, MeshData(model, mesh.Text()));
    for (const JsonValue& kind : table["kinds"].Items()) {
        if (kind["isShared"].Bool()) continue;
        std::string list = kind["list"].Text();
        entry.Set(list,
                  list == "rearBumpers" ? RearBumpers(model, car, kind) : Meshes(model, PartsOf(car, kind)));
    }
    return entry;
}

JsonValue CompatiblePartsConfig(const JsonValue& table) {
    std::string wheels = table["wheelsModel"].Text();
    JsonValue node = JsonValue::Object({{"tires", Meshes(wheels, table["tires"].Items())},
                                        {"brakes", Meshes(wheels, table["brakes"].Items())},
                                        {"bodyColors", Colors(table["bodyColors"])},
                                        {"rimColors", Colors(table["rimColors"])}});
    for (const JsonValue& kind : table["kinds"].Items()) {
        // All parts are listed here, since one list serves every car and no car's "only" can
        // apply. The offers do heed "only", and as it cuts from the end, a car's nth offer still
        // matches the nth mesh.
        if (kind["isShared"].Bool()) node.Set(kind["list"].Text(), Meshes(wheels, kind["parts"].Items()));
    }
    JsonValue cars = JsonValue::List();
    for (const JsonValue& car : table["cars"].Items()) cars.Add(CompatibileParts(table, car));
    node.Set("parts", cars);
    return node;
}

// The number counts from 1 within one car and kind: the second "hood" of the car "a" gets the id
// "a_hood2". Moving a part within the table therefore changes ids.
JsonValue Offer(const JsonValue& car, const JsonValue& kind, const JsonValue& part, int number) {
    JsonValue costs = JsonValue::List();
    for (const auto& [currency, amount] : part["costs"].Members())
        costs.Add(JsonValue::Object({{"currencyId", currency}, {"currencyValue", amount}}));
    return JsonValue::Object({{"id", car["id"].Text() + "_" + kind["id"].Text() + std::to_string(number)},
                              {"displayName", part["name"]},
                              {"vehicleID", car["id"]},
                              {"typeS", kind["type"]},
                              {"costs", costs}});
}

JsonValue CustomizeConfig(const JsonValue& table) {
    JsonValue items = JsonValue::List(), types = JsonValue::List();
    for (const JsonValue& kind : table["kinds"].Items()) {
        JsonValue offers = JsonValue::List();
        for (const JsonValue& car : table["cars"].Items()) {
            // A lent car gets no offers, so its available parts come out empty, yet
            // CompatiblePartsConfig still lists its meshes.
            if (car["isLent"].Bool()) continue;
            int number = 0;
            for (const JsonValue& part : PartsOf(car, kind)) offers.Add(Offer(car, kind, part, ++number));
        }
        for (const JsonValue& offer : offers.Items()) items.Add(offer);
        types.Add(
            JsonValue::Object({{"id", kind["type"]}, {"nameLocaleKey", kind["id"]}, {"parts", offers}}));
    }
    return JsonValue::Object({{"items", items}, {"types", types}});
}

JsonValue WithAvailableParts(JsonValue vehiclesInfo, const JsonValue& offers) {
    std::vector<JsonValue> vehicles = vehiclesInfo["items"].Items();
    for (JsonValue& vehicle : vehicles) {
        JsonValue ids = JsonValue::List();
        for (const JsonValue& offer : offers.Items()) {
            // Ids keep the order of the catalogue: by kind, then by part.
            if (offer["vehicleID"] == vehicle["id"]) ids.Add(offer["id"]);
        }
        vehicle.Set("availableParts", ids);
    }
    vehiclesInfo.Set("items", JsonValue::List(std::move(vehicles)));
    return vehiclesInfo;
}

} // namespace

JsonValue WithCustomization(JsonValue config) {
    if (!config.Has("CustomizationTable")) return config;
    // The table is copied out before its key is removed, as the meshes are still to be made from
    // it.
    JsonValue table = config["CustomizationTable"], catalogue = CustomizeConfig(table);
    config.Remove("CustomizationTable");
    config.Set("CompatibilePartsConfigKey", CompatiblePartsConfig(table));
    config.Set("lotmark_vehiclesInfo",
               WithAvailableParts(config["lotmark_vehiclesInfo"], catalogue["items"]));
    config.Set("CustomizeConfig", catalogue);
    return config;
}
