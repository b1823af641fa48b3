#pragma once

#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace Kordyn {

// The tyre marks of a scene: one mesh of strips, of which the oldest give way. Its object stands at the
// origin and has a MeshRenderer.
class Skidmarks : public engine::Component {
    DESCRIBED(Skidmarks)

public:
    int maxMarks = 1024;
    float markWidth = 0.275f;   // m, of the next mark
    float groundOffset = 0.02f; // m above the ground
    bool useMinDistance = true;
    float minDistance = 0.1f;        // m between two marks of a trail
    int atlasMaxTexturesCount = 1;   // columns of the picture
    engine::Vector3 up = {0, 0, -1}; // for marks that bring no normal

    // Continues the trail that ends at `lastIndex`, or begins one for -1. Answers where it ends now, and -1
    // for a negative intensity.
    int AddSkidMark(const engine::Vector3& pos, const engine::Vector3& normal, float intensity, int lastIndex,
                    const engine::Color& skidmarkColor);
    int AddSkidMark(const engine::Vector3& pos, const engine::Vector3& normal, float intensity, int lastIndex,
                    int textureIndex);
    int AddSkidMark(const engine::Vector3& pos, float intensity, int lastIndex, int textureIndex);

    void OnCreated() override;
    void OnFrame() override;

private:
    // A cut across a strip.
    struct MarkSection {
        engine::Vector3 pos;
        engine::Vector3 side; // from the middle to the left edge
        engine::Color32 color = {0, 0, 0, 0};
        int lastIndex = -1;
        int textureIndex = 0;
    };

    MarkSection& Section(int number) { return sections[std::size_t(number) % sections.size()]; }
    int Add(const engine::Vector3& pos, const engine::Vector3& normal, int lastIndex,
            const engine::Color& color, int textureIndex);
    void AddQuad(const MarkSection& from, const MarkSection& to);

    std::vector<MarkSection> sections; // a ring
    int numMarks = 0;                  // ever added
    bool updated = false;
    engine::Ref<engine::Mesh> mesh;
    std::vector<engine::Vector3> vertices;
    std::vector<engine::Color32> colors;
    std::vector<engine::Vector2> uvs;
    std::vector<std::uint32_t> triangles;
};

} // namespace Kordyn
