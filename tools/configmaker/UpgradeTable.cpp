/*
 * Works out, for each car and level, what the level costs and which improved parts it installs.
 * UpgradeLevels asks ValuesOf for the costs and one PartMaker for the parts. MakeSet returns just
 * the ids of the parts, while the parts themselves pile up in the PartMaker until Catalogue hands
 * them over, so that call has to come after the last set.
 */
#include "tools/configmaker/UpgradeTable.h"

#include <cmath>
#include <map>

using engine::JsonValue;

namespace {

// Rounds to four decimals, which keeps the noise of floating-point products out of the written
// file: 1.23456 with a factor of 1 becomes 1.2346.
JsonValue Times(const JsonValue& number, double factor) {
    return std::round(number.Number() * factor * 1e4) / 1e4;
}

JsonValue Scaled(JsonValue block, std::initializer_list<const char*> fields, double factor) {
    for (const char* field : fields) block.Set(field, Times(block[field], factor));
    return block;
}

JsonValue WithLongerLastGear(JsonValue transmission, double factor) {
    std::vector<JsonValue> ratios = transmission["gearRatios"].Items();
    // A smaller ratio turns the wheels faster at the same revs, hence the division: 0.8 with a
    // factor of 1.05 becomes 0.7619. The other gears stay as they are, and a gearbox without gears
    // stays empty.
    if (!ratios.empty()) ratios.back() = Times(ratios.back(), 1 / factor);
    transmission.Set("gearRatios", JsonValue::List(std::move(ratios)));
    return transmission;
}

// A stronger engine reaches the revs at which the clutch closes a step sooner, is caught with less momentum
// and bogs down. So those revs move away from idle as the engine grows.
JsonValue WithClutchFor(JsonValue transmission, const JsonValue& engine, double power) {
    // Only the distance from idle grows: with idle at 1000, clutch revs of 2000 and a power factor
    // of 1.1, the result is 2100.
    double idle = engine["minRPM"].Number();
    transmission.Set("engageRPM", std::round(idle + (transmission["engageRPM"].Number() - idle) * power));
    return transmission;
}

JsonValue Cost(const std::string& currency, std::int64_t amount) {
    return JsonValue::Object({{"currencyId", currency}, {"currencyValue", amount}});
}

JsonValue PartsCost(const JsonValue& table, int level) {
    const JsonValue& types = table["partTypes"];
    for (const JsonValue& stage : table["parts"].Items()) {
        // The first stage that reaches the level wins, so stages must be listed by rising
        // "untilLevel": with stages until 5 and 10, level 5 takes the first and level 6 the
        // second. Testing for an empty list of types here also keeps the remainder below from
        // dividing by zero.
        if (level > stage["untilLevel"].Integer() || types.Size() == 0) continue;
        // Types take turns from level 1 on: with three types, level 3 takes the third and level 4
        // the first again.
        return Cost(stage["rarity"].Text() + "_" + types[(level - 1) % types.Size()].Text(),
                    stage["amount"].Integer());
    }
    throw std::runtime_error("the upgrade table names no parts for level " + std::to_string(level));
}

JsonValue ValuesOf(const JsonValue& table, const JsonValue& car, int level) {
    JsonValue values = table["barsPerLevel"];
    values.Set("partsCosts", JsonValue::List({PartsCost(table, level)}));
    // The price rises by the same step each level: a step of 500 makes level 3 cost 1500.
    values.Set("currencyCost", Cost(table["currency"].Text(), car["priceStep"].Integer() * level));
    return values;
}

const JsonValue& ProfileOf(const JsonValue& profiles, const std::string& id) {
    for (const JsonValue& profile : profiles["vehicleSettings"].Items()) {
        if (profile["id"].Text() == id) return profile["data"][0];
    }
    throw std::runtime_error("the upgrade table names the car " + id + ", which has no profile");
}

// Makes better copies of the blocks of profiles, and collects them as a catalogue of parts.
class PartMaker {
public:
    explicit PartMaker(JsonValue percentPerLevel) : percentPerLevel(std::move(percentPerLevel)) {}

    JsonValue MakeSet(const std::string& car, const JsonValue& profile, int newLevel) {
        // Level and key have to be set before anything else, because Factor and Make read them for
        // every part of the set.
        level = newLevel;
        key = car + "." + std::to_string(level);
        JsonValue set = JsonValue::Object({{"key", key}});
        set.Set("engine", Make("engines", "engine",
                               Scaled(profile["engineData"], {"maxPower", "maxTorque"}, Factor("power"))));
        JsonValue gearbox =
            WithClutchFor(profile["transmissionData"], profile["engineData"], Factor("power"));
        set.Set("transmission",
                Make("transmissions", "gearbox", WithLongerLastGear(gearbox, Factor("lastGear"))));

        const JsonValue& axles = profile["axlesData"];
        set.Set("frontAxel", MakeAxle(axles[0], "FrontAxel", 0));
        set.Set("rearAxel", MakeAxle(axles[1], "RearAxel", 1));
        JsonValue others = JsonValue::List();
        // The first two axles are front and rear. Further ones keep their index, which makes the
        // names of their parts differ within the set.
        for (std::size_t i = 2; i < axles.Size(); ++i) others.Add(MakeAxle(axles[i], "OtherAxel", i));
        set.Set("otherAxels", std::move(others));
        return set;
    }

    JsonValue Catalogue() const { return JsonValue::Object({lists.begin(), lists.end()}); }

private:
    // Growth is linear, as each level starts from the unchanged profile and not from the level
    // before: 2 percent per level gives 1.1 at level 5.
    double Factor(const char* what) const { return 1 + percentPerLevel[what].Number() * level / 100; }

    JsonValue MakeAxle(const JsonValue& axle, const char* place, std::size_t index) {
        JsonValue brake = Scaled(axle["brakeData"], {"brakeFrictionTorque"}, Factor("brakeTorque"));
        JsonValue tires =
            Scaled(axle["tiresData"], {"forwardGripFactor", "sidewaysGripFactor"}, Factor("grip"));
        return JsonValue::Object(
            {{"partAxel", place},
             {"wheelsBrake", Make("wheelBrakes", "brake" + std::to_string(index), brake, place)},
             {"tires", Make("tires", "tyres" + std::to_string(index), tires, place)}});
    }

    // Stores the part and returns its id, which is how a set refers to it. The engine of the car
    // "a" at level 3 is "a.3.engine". Ids rest on car, level and name alone, so a car listed twice
    // in the table would repeat them.
    std::string Make(const char* list, const std::string& name, const JsonValue& block,
                     const char* place = "None") {
        std::string id = key + "." + name;
        lists[list].Add(JsonValue::Object({{"id", id}, {"axel", place}, {"partData", block}}));
        return id;
    }

    JsonValue percentPerLevel;
    std::map<std::string, JsonValue> lists;
    std::string key; // of the set in the making
    int level = 0;
};

} // namespace

JsonValue UpgradeLevels(const JsonValue& table, const JsonValue& profiles) {
    PartMaker parts(table["percentPerLevel"]);
    JsonValue carUpgrades = JsonValue::List(), partSets = JsonValue::List();
    for (const JsonValue& car : table["cars"].Items()) {
        std::string id = car["id"].Text();
        JsonValue levels = JsonValue::List(), sets = JsonValue::List();
        // Costs and sets are added in step, so the same position in both lists means the same
        // level, with level 1 at position 0.
        for (int level = 1; level <= table["levels"].Integer(); ++level) {
            levels.Add(ValuesOf(table, car, level));
            sets.Add(parts.MakeSet(id, ProfileOf(profiles, id), level));
        }
        carUpgrades.Add(
            JsonValue::Object({{"vehicleId", id}, {"idleBonus", car["idleBonus"]}, {"upgrades", levels}}));
        partSets.Add(JsonValue::Object({{"vehicleID", id}, {"partsToInstall", sets}}));
    }
    return JsonValue::Object({{"UpgradesConfig", JsonValue::Object({{"carUpgrades", carUpgrades}})},
                              {"VehicleUpgradesConfig", JsonValue::Object({{"upgrades", partSets}})},
                              {"VehiclePartsConfig", parts.Catalogue()}});
}
