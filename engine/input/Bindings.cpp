/*
 * Reads input/bindings.xml into named bindings and works out their values from the current
 * InputState. Loading happens at the first lookup, inside Find, which the queries by name go
 * through. A binding's value is combined from its sources whenever it is asked for, while
 * BeginFrame stores only whether it was held. It has to run once per frame, after InputState has
 * taken its events, because WentDown and WentUp compare the live value with the stored one of the
 * frame before.
 */
#include "engine/input/Bindings.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Xml.h"
#include "engine/input/InputState.h"

namespace engine {

Bindings& Bindings::Get() {
    static auto& bindings = *new Bindings;
    return bindings;
}

void Bindings::Load() {
    // Set before reading, so a missing file is logged once and not looked for again at each
    // lookup.
    isLoaded = true;
    std::optional<Path> file = folders.FindContent("input/bindings.xml");
    std::optional<std::string> text = file ? ReadText(*file) : std::nullopt;
    if (!text) return LogError("there is no content/input/bindings.xml");
    const XmlNode document = XmlNode::Read(*text);
    for (const XmlNode& element : document.Root()->children) {
        if (!element.IsElement()) continue;
        const std::string* name = element.Attribute("name");
        if (!name) throw XmlError("input/bindings.xml: a binding has no name", element.line);
        Binding& binding = bindings.emplace_back();
        binding.name = *name;
        for (const XmlNode& child : element.children) {
            if (!child.IsElement()) continue;
            const std::string* part = child.Attribute("name");
            if (!part) throw XmlError("input/bindings.xml: what is bound has no name", child.line);
            Source source;
            // A missing attribute and one that is not a number both give the fallback.
            auto number = [&](const char* attribute, float otherwise) {
                const std::string* given = child.Attribute(attribute);
                return given ? ParseFloat(*given).value_or(otherwise) : otherwise;
            };
            source.value = number("value", 1);
            source.rest = number("rest", 0);
            if (child.name == "gamepad") {
                source.device = Device::Gamepad;
                source.part = *part;
            } else if (child.name == "mouse") {
                source.device = Device::Mouse;
                // These are the indexes of InputState::buttons. Any name but "right" and "middle"
                // means the left button, 0.
                source.place = *part == "right" ? 1 : *part == "middle" ? 2 : 0;
            } else {
                // An element that is neither gamepad nor mouse is taken as a key, whatever its
                // tag.
                source.place = PlaceOf(*part);
                if (!source.place) LogError("input/bindings.xml: there is no key " + *part);
            }
            binding.sources.push_back(std::move(source));
        }
        // BeginFrame copies isHeld into wasHeld. Without this line, a control that is down while
        // the file loads would report WentDown a second time in the next frame.
        binding.isHeld = std::abs(ValueOf(binding)) > 0.5f;
    }
}

Bindings::Binding* Bindings::Find(std::string_view name) {
    if (!isLoaded) Load();
    auto found = std::ranges::find(bindings, name, &Binding::name);
    // The pointer leads into the vector. It stays valid because bindings grows only in Load, which
    // runs once.
    if (found != bindings.end()) return &*found;
    if (std::ranges::find(unknown, name) == unknown.end()) {
        unknown.emplace_back(name);
        LogWarning("input/bindings.xml has no " + std::string(name));
    }
    return nullptr;
}

float Bindings::ValueOf(const Source& source) const {
    const InputState& state = InputState::Get();
    switch (source.device) {
    case Device::Gamepad: {
        float value = state.ValueOf(source.part);
        float size = std::abs(value);
        if (size <= source.rest) return 0;
        // Stretches what lies beyond the rest zone back to the full range, so the value starts
        // from 0 at its edge instead of jumping. With rest 0.2, a reading of -0.6 gives (0.6 -
        // 0.2) / 0.8 = 0.5, and copysign makes it -0.5.
        return std::copysign((size - source.rest) / (1 - source.rest), value) * source.value;
    }
    case Device::Mouse: return state.buttons[std::size_t(source.place)].isDown ? source.value : 0;
    case Device::Key: break;
    }
    for (const KeyState& key : state.keys) {
        // Compared by place and not by key, so a binding keeps its position under another layout.
        // A key in its release frame is still listed but no longer counts.
        if (key.place == source.place && !key.wentUp && !key.isForText) return source.value;
    }
    return 0;
}

// Opposite keys cancel each other out.
float Bindings::ValueOf(const Binding& binding) const {
    // An edit silences the whole binding, its mouse and gamepad sources included.
    if (InputState::Get().KeepsKeys()) return 0;
    // Only the strongest source on each side counts: two at 1 give 1 and not 2, while 1 and -0.4
    // give 0.6. The clamp matters when the file gives a value beyond 1.
    float lowest = 0, highest = 0;
    for (const Source& source : binding.sources) {
        float value = ValueOf(source);
        lowest = std::min(lowest, value);
        highest = std::max(highest, value);
    }
    return std::clamp(lowest + highest, -1.0f, 1.0f);
}

int Bindings::KeyPlace(std::string_view name, float sign) {
    const Binding* binding = Find(name);
    if (!binding) return 0;
    auto found = std::ranges::find_if(binding->sources, [sign](const Source& source) {
        // With sign -1, a source of value -1 matches, since the product is 1. A source of value 0
        // matches neither sign.
        return source.device == Device::Key && source.value * sign > 0;
    });
    return found == binding->sources.end() ? 0 : found->place;
}

std::vector<int> Bindings::KeyPlaces(std::string_view name) {
    std::vector<int> places;
    const Binding* binding = Find(name);
    if (!binding) return places;
    for (const Source& source : binding->sources) {
        if (source.device == Device::Key) places.push_back(source.place);
    }
    return places;
}

std::string Bindings::GamepadPart(std::string_view name) {
    const Binding* binding = Find(name);
    if (!binding) return "";
    auto found = std::ranges::find(binding->sources, Device::Gamepad, &Source::device);
    return found == binding->sources.end() ? "" : found->part;
}

void Bindings::BeginFrame() {
    for (Binding& binding : bindings) {
        binding.wasHeld = binding.isHeld;
        binding.isHeld = std::abs(ValueOf(binding)) > 0.5f;
    }
}

float Bindings::Value(std::string_view name) {
    Binding* binding = Find(name);
    return binding ? ValueOf(*binding) : 0;
}

bool Bindings::IsHeld(std::string_view name) {
    return std::abs(Value(name)) > 0.5f;
}

bool Bindings::WentDown(std::string_view name) {
    Binding* binding = Find(name);
    // Uses the live value and not isHeld, so an edit that starts in the middle of a frame stops
    // the press at once.
    return binding && !binding->wasHeld && IsHeld(name);
}

bool Bindings::WentUp(std::string_view name) {
    Binding* binding = Find(name);
    return binding && binding->wasHeld && !IsHeld(name);
}

} // namespace engine
