#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace Benchmarking {

// Gives every mesh renderer on and below its object a copy of one material, so that none share a draw call.
class MaterialReplacement final : public engine::Component {
    DESCRIBED(MaterialReplacement)

public:
    engine::Ref<engine::Material> sourceMaterial;

    void OnCreated() override;
};

// Appends the stored grade of a measurement to the text on its object.
class ExampleMarkRead final : public engine::Component {
    DESCRIBED(ExampleMarkRead)

public:
    std::string parameterID;

    void OnCreated() override;
};

// The same with the stored result.
class ExampleResultRead final : public engine::Component {
    DESCRIBED(ExampleResultRead)

public:
    std::string parameterID;

    void OnCreated() override;
};

} // namespace Benchmarking
