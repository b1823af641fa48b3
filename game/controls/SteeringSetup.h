#pragma once

#include "engine/base/Vector3.h"
#include "engine/reflect/Describe.h"

namespace engine {
class RectTransform;
}

// The records of the steering configuration. Players' saves hold them too, as their own layouts.
namespace Steering {

// Which temporary property carries an input of the car.
struct InputBinding {
    std::string input;
    std::string key;
};

struct SteeringInput {
    std::string id;
    std::vector<InputBinding> bindings;
};

// Where one element stands on the screen.
struct RectTransformData {
    std::string name; // of its object
    engine::Vector3 localPosition;
    engine::Vector3 localScale = {1, 1, 1};
    engine::Vector2 anchorMin;
    engine::Vector2 anchorMax;
    engine::Vector2 anchoredPosition;
    engine::Vector2 sizeDelta;
    engine::Vector2 pivot;

    void SetDataFromTransform(const engine::RectTransform& rect);
    bool IsUsable() const; // all numbers are finite, and the element has a size
};

// One control of a layout, with those of its descendants that the layout places too.
struct SteeringControl {
    std::string path; // of its template
    RectTransformData data;
    std::vector<RectTransformData> childs;

    void SetDataFromTransform(const engine::RectTransform& rect) { data.SetDataFromTransform(rect); }
};

// A steering type: one layout of controls on the screen.
class SteeringTypeGroup final : public engine::Described {
    DESCRIBED(SteeringTypeGroup)

public:
    std::string id;
    std::string localeKey;
    std::vector<SteeringControl> controlls;
    float minSensitivity = 0.35f; // of the tilt
    float maxSensitivity = 1.25f;
    std::uint32_t version = 0;
};

// The inputs of a kind of vehicle, and the steering types that the player can choose for it.
class SteeringSetup final : public engine::Described {
    DESCRIBED(SteeringSetup)

public:
    std::string id;
    SteeringInput inputs;
    std::vector<engine::Ref<SteeringTypeGroup>> steeringTypes;
};

using SteeringSetups = std::vector<engine::Ref<SteeringSetup>>;

// The first setup or steering type of that id, or none.
template <class Record>
engine::Ref<Record> WithId(const std::vector<engine::Ref<Record>>& records, std::string_view id) {
    for (const engine::Ref<Record>& record : records) {
        if (record && record->id == id) return record;
    }
    return nullptr;
}

} // namespace Steering
