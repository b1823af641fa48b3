/*
 * Reads performance rules from text and decides which of them hold for the current machine. The
 * text is cut in layers: parts at "|", title and body at "=", entries at ";", parameters at "@"
 * and their names and values at ":". Pieces that do not fit are dropped without a message. The
 * questions asked of a rule then compare its entries with the class and identifier that
 * DevicePerformance gives.
 */
#include "game/common/performance/DisabledFunctionalityParams.h"

#include "engine/base/Text.h"
#include "engine/reflect/Describe.h"

namespace Performance {

using namespace engine;

DESCRIBE(PerformanceFunctionality) {
    c.VALUE(NONE).VALUE(MIRRORS).VALUE(LIGHTMAPS).VALUE(EVERYPLAY).VALUE(CAMERA_SETTINGS);
    c.VALUE(QUALITY_SETTINGS).VALUE(SKYBOX).VALUE(TRAFFIC).VALUE(LIGHTING).VALUE(VIDEO_ADS);
}
DESCRIBE(iOSDeviceType) {
    c.VALUE(Undefined).VALUE(iPhone1G).VALUE(iPhone3G).VALUE(iPhone3GS).VALUE(iPhone4);
    c.VALUE(iPhone4S).VALUE(iPhone5).VALUE(iPhone5S).VALUE(iPod1).VALUE(iPod2).VALUE(iPod3);
    c.VALUE(iPod4).VALUE(iPod5).VALUE(iPad1).VALUE(iPad2).VALUE(iPad3).VALUE(iPad4).VALUE(iPadAir);
    c.VALUE(iPadMini).VALUE(iPadMiniRetina).VALUE(iPhone6).VALUE(iPhone6plus);
    c.VALUE(iPadMiniRetina3).VALUE(iPadPro).VALUE(iPadAir2).VALUE(iPod6).VALUE(iPadMiniRetina2);
}

namespace {

using Pieces = std::vector<std::string>;

// Blanks go everywhere, also inside names, so "iPad 2" becomes "iPad2". Empty pieces are dropped,
// so "a||b" gives two and "fog:" only one.
Pieces PiecesOf(std::string_view text, std::string_view separator) {
    std::string packed(text);
    // The parameter is unsigned because isspace is undefined for negative characters.
    std::erase_if(packed, [](unsigned char character) { return std::isspace(character); });
    return Split(packed, separator, EmptyParts::Drop);
}

std::optional<DevicePerformanceClass> ClassNamed(const std::string& name) {
    const EnumerationMember* member = ClassOf<DevicePerformanceClass>().FindMember(name);
    return member ? std::optional(DevicePerformanceClass(member->value)) : std::nullopt;
}

// A comma marks a hardware identifier such as "iPad4,1", which is accepted without a lookup; other
// names must be members of the enumeration.
bool NamesDevice(const std::string& name) {
    return Contains(name, ",") || ClassOf<iOSDeviceType>().FindMember(name);
}

// From "Slow@fog:0;Medium" it passes on "Slow" with fog set to "0", then "Medium" with no
// parameters. A name repeated within an entry keeps its last value.
void ForEachEntry(const std::string& body,
                  const std::function<void(const std::string& key, Parameters)>& take) {
    for (const std::string& entry : PiecesOf(body, ";")) {
        Pieces pieces = PiecesOf(entry, "@");
        Parameters parameters;
        for (std::size_t i = 1; i < pieces.size(); ++i) {
            // A value cannot contain a colon: "a:b:c" makes three pieces and is left out.
            if (Pieces pair = PiecesOf(pieces[i], ":"); pair.size() == 2) parameters[pair[0]] = pair[1];
        }
        if (!pieces.empty()) take(pieces[0], std::move(parameters));
    }
}

void ParsePart(const std::string& title, const std::string& body, DisabledFunctionalityParams& rule) {
    // The word "clear" only sets a flag and keeps entries already read. A list replaces the one
    // from an earlier part with the same title, so the last list counts.
    if (EqualsIgnoringCase(body, "clear")) {
        rule.clearClassSettings |= title == "classes";
        rule.clearDeviceSettings |= title == "devices";
    } else if (title == "classes") {
        rule.classParams.clear();
        ForEachEntry(body, [&](const std::string& key, Parameters parameters) {
            if (auto named = ClassNamed(key)) rule.classParams.push_back({*named, std::move(parameters)});
        });
    } else if (title == "devices") {
        rule.deviceParams.clear();
        ForEachEntry(body, [&](const std::string& key, Parameters parameters) {
            if (NamesDevice(key)) rule.deviceParams.push_back({key, std::move(parameters)});
        });
    }
}

} // namespace

DisabledDeviceParam DisabledDeviceParam::Of(iOSDeviceType type, Parameters parameters) {
    // The type is kept as text so that it compares with the current identifier in the same way as
    // a parsed name.
    return {TextOfValue(ClassOf<iOSDeviceType>(), &type), std::move(parameters)};
}

std::optional<DisabledFunctionalityParams>
DisabledFunctionalityParams::ParseFromString(std::string_view text) {
    DisabledFunctionalityParams rule;
    for (const std::string& part : PiecesOf(text, "|")) {
        if (Pieces sides = PiecesOf(part, "="); sides.size() == 2) ParsePart(sides[0], sides[1], rule);
    }
    return rule.ClassDefined() || rule.DevicesDefined() ? std::optional(rule) : std::nullopt;
}

DevicePerformanceClass
DisabledFunctionalityParams::GetDefaultFunctionalityClass(DevicePerformanceClass otherwise) const {
    // None lies below the other classes, so a cleared rule without entries holds by class only for
    // a machine whose class is None.
    if (classParams.empty()) return clearClassSettings ? DevicePerformanceClass::None : otherwise;
    DevicePerformanceClass first = classParams.front().performanceClass;
    // Only the first entry counts here, and None in it means that the caller's class is used.
    return first == DevicePerformanceClass::None ? otherwise : first;
}

bool DisabledFunctionalityParams::Applies(DevicePerformanceClass otherwise) const {
    bool hasOwnClass = functionalityType != PerformanceFunctionality::NONE;
    // An entry for the device is enough, even with no parameters, since only the pointer is
    // tested. Otherwise the machine must be as slow as the limit or slower: Medium (2) passes a
    // limit of Medium_Fast (3) but not Slow (0).
    return GetParamsForCurrentDevice() ||
           DevicePerformance::ClassSlowerEqual(hasOwnClass ? GetDefaultFunctionalityClass(otherwise)
                                                           : otherwise);
}

const Parameters* DisabledFunctionalityParams::GetParamsForCurrentDevice() const {
    // The first match counts. The returned pointer leads into this rule's list and must not
    // outlive it or a change to it.
    auto found = std::ranges::find(deviceParams, DevicePerformance::GetCurrentStringIdentifier(),
                                   &DisabledDeviceParam::deviceIdentifier);
    return found == deviceParams.end() ? nullptr : &found->parameters;
}

// Picks the lowest class that is not below the machine's. With entries for Slow, Medium and Fast,
// a Medium_Slow machine gets those of Medium. If all entries are slower than the machine, the
// result is null.
const Parameters* DisabledFunctionalityParams::GetValueForCurrentClass() const {
    const DisabledClassParam* best = nullptr;
    for (const DisabledClassParam& each : classParams) {
        if (!DevicePerformance::ClassSlowerEqual(each.performanceClass)) continue;
        // The strict comparison keeps the first of two entries for the same class.
        if (!best || each.performanceClass < best->performanceClass) best = &each;
    }
    return best ? &best->parameters : nullptr;
}

std::vector<PerformanceClassRecord> PerformanceClassRecord::ParseFromString(std::string_view text) {
    std::vector<PerformanceClassRecord> records;
    for (const std::string& record : PiecesOf(text, "|")) {
        Pieces sides = PiecesOf(record, "=");
        // The class must be known, but a record stays even if none of its devices is: "Slow=foo"
        // gives Slow with an empty list.
        if (sides.size() < 2 || !ClassNamed(sides[0])) continue;
        Pieces devices = PiecesOf(sides[1], ";");
        std::erase_if(devices, std::not_fn(NamesDevice));
        records.push_back({*ClassNamed(sides[0]), devices});
    }
    return records;
}

} // namespace Performance
