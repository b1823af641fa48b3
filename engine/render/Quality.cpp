/*
 * Reads the levels of quality from an XML file once and keeps which of them is in force. Until Set
 * is called, the level follows from the graphics card and its values come straight from the table;
 * afterwards they come from a separate copy, which may mix two levels. Set also resets the scale
 * of the world and then raises the event, and Read gives single values as text.
 */
#include "engine/render/Quality.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Xml.h"
#include "engine/reflect/Describe.h"
#include "engine/render/GraphicsCard.h"
#include "engine/render/Screen.h"

namespace engine {

DESCRIBE(QualityLevel) {
    c.Name("QualityLevel");
    c.FIELD(name).FIELD(smoothFilter).FIELD(samples).FIELD(shadowMaps).FIELD(shadowSize);
    c.FIELD(shadowDistance).FIELD(lamps).FIELD(particles).FIELD(softParticles).FIELD(detailBias);
    c.FIELD(finestDetail).FIELD(distortsDrops).FIELD(plainLight).FIELD(smallestShare).FIELD(processorScale);
}

namespace {

constexpr int levelAtStart = 2;
// The level as it was asked for, not yet clamped; Level() does that at each call.
std::optional<int> chosen;
// A copy rather than an index, because Set without expensive changes keeps samples and
// smoothFilter of the level before.
std::optional<QualityLevel> current;

std::vector<QualityLevel> ReadLevels() {
    std::vector<QualityLevel> levels;
    auto file = folders.FindContent("quality.xml");
    auto text = file ? ReadText(*file) : std::nullopt;
    try {
        XmlNode document = text ? XmlNode::Read(*text) : XmlNode();
        // Each element below the root is one level, whatever its tag, and their order gives the
        // numbers of the levels.
        for (const XmlNode& node : document.Root() ? document.Root()->children : std::vector<XmlNode>()) {
            if (!node.IsElement()) continue;
            QualityLevel level;
            for (const XmlAttribute& attribute : node.attributes) {
                // Attributes are matched to the fields described above by name. One that is
                // unknown or cannot be read is logged, and the level is still added with its other
                // values.
                Place field = Place{&ClassOf<QualityLevel>(), &level}.Member(attribute.name);
                if (!field || !field.AssignText(attribute.value))
                    LogError("quality.xml, line " + std::to_string(node.line) + ": " + attribute.name);
            }
            levels.push_back(level);
        }
    } catch (const XmlError& error) {
        LogError("quality.xml, line " + std::to_string(error.line) + ": " + error.what());
    }
    // There is at least one level even when the file is absent or damaged. The clamps below rely
    // on that, as their upper bound would otherwise be -1.
    if (levels.empty()) levels.emplace_back().name = "Lowest";
    return levels;
}

const std::vector<QualityLevel>& Levels() {
    static const std::vector<QualityLevel> levels = ReadLevels();
    return levels;
}

} // namespace

std::vector<std::string> Quality::Names() {
    std::vector<std::string> names;
    for (const QualityLevel& level : Levels()) names.push_back(level.name);
    return names;
}

int Quality::Level() {
    int wanted = chosen.value_or(GraphicsCard::Get().isProcessor ? 0 : levelAtStart);
    // With only three levels, a wanted 5 gives 2; with the single fallback level, everything gives
    // 0.
    return std::clamp(wanted, 0, int(Levels().size()) - 1);
}

const QualityLevel& Quality::Current() {
    // Before the first Set this refers to the table, later to the copy. A reference taken before
    // the first Set therefore goes on showing the old level, so ask again after a change.
    return current ? *current : Levels()[Level()];
}

void Quality::Set(int level, bool expensiveToo) {
    QualityLevel next = Levels()[std::clamp(level, 0, int(Levels().size()) - 1)];
    if (!expensiveToo) {
        // Current() still gives the old level here, because the copy is replaced only further
        // down.
        next.samples = Current().samples;
        next.smoothFilter = Current().smoothFilter;
    }
    chosen = level;
    current = next;
    Screen::SetWorldScale(1);
    // Comes last, so that listeners who ask for Level(), Current() or the world scale find the new
    // state.
    changed.Raise();
}

bool Quality::Set(std::string_view name, bool expensiveToo) {
    for (int i = 0; i < int(Levels().size()); i++) {
        // The first level of that name wins. Without a match nothing changes and no event is
        // raised.
        if (Levels()[i].name != name) continue;
        Set(i, expensiveToo);
        return true;
    }
    return false;
}

void Quality::Increase(bool expensiveToo) {
    // At the highest level nothing happens, not even the event; Decrease does the same at level 0.
    if (Level() + 1 < int(Levels().size())) Set(Level() + 1, expensiveToo);
}
void Quality::Decrease(bool expensiveToo) {
    if (Level() > 0) Set(Level() - 1, expensiveToo);
}

std::string Quality::Read(std::string_view key) {
    using Reader = std::string (*)(const QualityLevel&);
    // Lambdas without captures become plain function pointers, and the keys are literals, so the
    // views stay valid. Some keys have a fixed answer that no level changes. Others are
    // translated: samples of 1 read as "0" but 4 as "4", and a shadowSize of 1024 reads as
    // "Medium", 2048 as "High".
    static const std::unordered_map<std::string_view, Reader> readers = {
        {"PixelLightCount", [](const QualityLevel& q) { return ToText(q.lamps); }},
        {"ResolutionScaling", [](const QualityLevel&) { return ToText(Screen::WorldScale()); }},
        {"ShadowDistance", [](const QualityLevel& q) { return ToText(q.shadowDistance); }},
        {"ShadowNearPlaneOffset", [](const QualityLevel&) { return std::string("0"); }},
        {"LODBias", [](const QualityLevel& q) { return ToText(q.detailBias); }},
        {"MaxLODLevel", [](const QualityLevel& q) { return ToText(q.finestDetail); }},
        {"ShadowResolution",
         [](const QualityLevel& q) { return std::string(q.shadowSize > 1024 ? "High" : "Medium"); }},
        {"ShadowCascades", [](const QualityLevel& q) { return ToText(q.shadowMaps); }},
        {"SkinWeights", [](const QualityLevel&) { return std::string("FourBones"); }},
        {"BlendWeights", [](const QualityLevel&) { return std::string("FourBones"); }},
        {"AnisotrophicTextures", [](const QualityLevel&) { return std::string("Disable"); }},
        {"VSyncCount", [](const QualityLevel&) { return ToText(int(Screen::HasVerticalSync())); }},
        {"ShadowProjection", [](const QualityLevel&) { return std::string("StableFit"); }},
        {"ShadowmaskMode", [](const QualityLevel&) { return std::string("Shadowmask"); }},
        {"TextureQuality", [](const QualityLevel&) { return std::string("0"); }},
        {"AntiAliasing", [](const QualityLevel& q) { return ToText(q.samples > 1 ? q.samples : 0); }},
        {"Shadows", [](const QualityLevel& q) { return std::string(q.shadowMaps > 0 ? "All" : "Disable"); }},
        {"SoftParticles",
         [](const QualityLevel& q) { return std::string(q.softParticles ? "true" : "false"); }},
        {"RealtimeReflectionProbes", [](const QualityLevel&) { return std::string("false"); }},
        {"Billboards", [](const QualityLevel&) { return std::string("true"); }},
        {"TextureStreaming", [](const QualityLevel&) { return std::string("false"); }},
    };
    auto found = readers.find(key);
    return found == readers.end() ? "" : found->second(Current());
}

} // namespace engine
