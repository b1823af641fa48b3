// configmaker CONTENT MADE [PLAN]: joins the files of CONTENT/Core/config, sorted by name, and the texts of
// CONTENT/Core/texts into MADE/Core/config.json, adds what is known about this build, and writes the digest
// of the text beside it. Texts such as "@Bakery.bay2" become what the town of the plan has there. The
// "CarTable" becomes all that the game lists of its cars, and their templates below MADE; the "UpgradeTable"
// their levels, the "CustomizationTable" their visible parts, and the "CareerTable" the missions.

#include "engine/base/DateTime.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Hash.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Number.h"
#include "engine/base/Xml.h"
#include "tools/configmaker/CarTable.h"
#include "tools/configmaker/CareerTable.h"
#include "tools/configmaker/CustomizationTable.h"
#include "tools/configmaker/UpgradeTable.h"
#include "tools/town/layout/JsonResolver.h"

#include <cstdio>

namespace {

using namespace engine;

std::string Read(const Path& file) {
    std::optional<std::string> text = ReadText(file);
    if (!text) throw std::runtime_error("can't read " + file.string());
    return *text;
}

void WriteIfChanged(const Path& file, const std::string& text) {
    if (ReadText(file) == text) return;
    FileResult written = WriteText(file, text);
    if (!written) throw std::runtime_error(file.string() + ": " + written.Why());
}

void Add(JsonValue& config, const JsonValue& addition) {
    for (const auto& [key, value] : addition.Members()) {
        if (config.Has(key)) throw std::runtime_error("the key " + key + " is there already");
        config.Set(key, value);
    }
}

// Lists grow and objects take further keys; no value is replaced.
JsonValue Extended(JsonValue base, const JsonValue& addition, const std::string& key) {
    if (base.IsNone()) return addition;
    if (base.Kind() != addition.Kind() ||
        (base.Kind() != JsonKind::List && base.Kind() != JsonKind::Object)) {
        throw std::runtime_error("the key " + key + " has a value already");
    }
    for (const JsonValue& item : addition.Items()) base.Add(item);
    for (const auto& [name, value] : addition.Members()) base.Set(name, Extended(base[name], value, name));
    return base;
}

std::vector<std::string> JsonFiles(const Path& folder) {
    std::vector<std::string> names = List(folder);
    std::erase_if(names, [](const std::string& name) { return !name.ends_with(".json"); });
    return names;
}

// Hands on the object that a file holds. Failures name the file.
void Use(const Path& file, const std::function<void(const JsonValue&)>& use) try {
    JsonValue part = JsonValue::Read(Read(file));
    if (part.Kind() != JsonKind::Object) throw std::runtime_error("an object is wanted");
    use(part);
} catch (const std::runtime_error& error) {
    throw std::runtime_error(file.string() + ": " + error.what());
}

JsonValue JoinFiles(const Path& folder, town::JsonResolver& places) {
    auto extends = [](const std::string& name) { return name.ends_with(".extend.json"); };
    std::vector<std::string> names = JsonFiles(folder);
    std::ranges::stable_partition(names, std::not_fn(extends));

    JsonValue config = JsonValue::Object();
    for (const std::string& name : names) {
        Use(folder / name, [&](const JsonValue& written) {
            JsonValue part = places.Resolve(written, folder / name);
            if (!extends(name)) return Add(config, part);
            config = Extended(std::move(config), part, "");
        });
    }
    return config;
}

JsonValue WithUpgradeLevels(JsonValue config) {
    if (!config.Has("UpgradeTable")) return config;
    JsonValue levels = UpgradeLevels(config["UpgradeTable"], config["Kordyn_VehiclesSettingsProfiles"]);
    config.Remove("UpgradeTable");
    return Extended(std::move(config), levels, "");
}

// Texts are written key by key, each with all its languages, and looked up language by language.
JsonValue TextsByLanguage(const Path& folder) {
    std::set<std::string> keys;
    std::map<std::string, std::vector<JsonValue::Member>> languages;
    for (const std::string& name : JsonFiles(folder)) {
        Use(folder / name, [&](const JsonValue& texts) {
            for (const auto& [key, translations] : texts.Members()) {
                if (!keys.insert(key).second)
                    throw std::runtime_error("the text " + key + " is there already");
                if (translations.Members().empty())
                    throw std::runtime_error("the text " + key + " names no language");
                for (const auto& [language, text] : translations.Members())
                    languages[language].emplace_back(key, text);
            }
        });
    }
    JsonValue collection = JsonValue::Object();
    for (auto& [language, texts] : languages) collection.Set(language, JsonValue::Object(std::move(texts)));
    return JsonValue::Object(
        {{"localization", JsonValue::Object({{"languageTranslationsCollection", collection}})}});
}

// Not the time of the build, so that equal sources give an equal digest. Without a history it is 1970.
DateTime TimeOfCommit() {
    char seconds[32] = "";
    if (std::FILE* answer = popen("git log -1 --format=%ct 2>/dev/null", "r")) {
        seconds[std::fread(seconds, 1, sizeof seconds - 1, answer)] = 0;
        pclose(answer);
    }
    return DateTime::FromUnixMilliseconds(ParseLong(seconds).value_or(0) * 1000);
}

JsonValue BuildInfo(const Path& appFile) {
    XmlNode document = XmlNode::Read(Read(appFile));
    auto ask = [&](const std::string& name) {
        const std::string* value = document.Root() ? document.Root()->Attribute(name) : nullptr;
        if (!value) throw std::runtime_error(appFile.string() + " has no " + name);
        return *value;
    };
    std::string time = ToText(TimeOfCommit());
    return JsonValue::Object(
        {{"infoString", Format("{0} ({1} build:{2} ({3}))", ask("name"), ask("version"), ask("build"), time)},
         {"version", ask("version")},
         {"build", ParseInt(ask("build")).value_or(0)},
         {"dateTimeText", time}});
}

} // namespace

int main(int count, char** arguments) try {
    if (count != 3 && count != 4) throw std::runtime_error("usage: configmaker CONTENT MADE [PLAN]");
    Path content = arguments[1], made = arguments[2];
    town::JsonResolver places(count == 4 ? arguments[3] : "");
    JsonValue written = JoinFiles(content / "Core/config", places);
    for (const auto& [path, text] : TemplatesOfCars(written)) WriteIfChanged(made / path, text);
    JsonValue config = WithCustomization(WithUpgradeLevels(WithCars(WithCareer(std::move(written)))));
    config = Extended(std::move(config), TextsByLanguage(content / "Core/texts"), "");
    Add(config, JsonValue::Object({{"BuildInfo", BuildInfo(content / "app.xml")}}));
    std::string text = config.Write();
    WriteIfChanged(made / "Core/config.json", text);
    WriteIfChanged(made / "Core/configHash.txt", Md5(text));
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
