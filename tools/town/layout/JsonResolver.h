#pragma once

#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"

#include <memory>

namespace town {

class Town;

// Puts numbers in the place of a plan's names in the files of the configuration.
class JsonResolver {
public:
    // The plan is read when the first name needs it.
    explicit JsonResolver(engine::Path plan);
    ~JsonResolver();

    // Within a list, the lanes of "@MillLane:guids" take the place of the one item.
    engine::JsonValue Resolve(const engine::JsonValue& value, const engine::Path& file);

private:
    engine::Path plan;
    std::unique_ptr<Town> town;
};

} // namespace town
