#pragma once

#include "engine/render/LevelGroup.h"
#include "engine/render/Renderer.h"
#include "engine/render/drawing/Frustum.h"
#include "engine/render/drawing/Looks.h"
#include "engine/scene/Transform.h"

namespace engine {

class Camera;
class SkinnedMeshRenderer;

// One submesh of a renderer, ready to be drawn.
struct Drawable {
    Renderer* renderer = nullptr;
    Ref<Mesh> mesh;
    std::uint32_t meshId = 0;
    std::uint16_t submesh = 0;
    bool isSkinned = false;
    bool isJoined = false; // its mesh holds others too and stands in the world
    bool isMirrored = false;
    bool castsShadows = true;
    bool receivesShadows = true;
    std::int16_t sortingOrder = 0;
    std::uint8_t levels = 0;
    std::int32_t levelGroup = -1;
    DrawKind kind = DrawKind::Opaque;
    Surface surface;
};

// All enabled renderers in flat arrays, so that culling thousands of them is cheap. An array's place belongs
// to one submesh.
class RenderWorld {
public:
    static void Add(Renderer& renderer);
    static void Remove(Renderer& renderer);
    static void MarkChanged(Renderer& renderer);
    static void Add(LevelGroup& group);
    static void Remove(LevelGroup& group);

    // Takes over what moved or changed since the last call.
    static void Update();

    // The places whose bounds touch the frustum and lie on these layers; without any allocation once `found`
    // has grown.
    static void Cull(const Frustum& frustum, LayerMask layers, std::vector<std::uint32_t>& found);
    static bool HasAny(LayerMask mask) {
        return std::ranges::any_of(layers, [mask](std::uint32_t layer) { return layer & mask.bits; });
    }

    // Which level each group shows to a camera, for Shows.
    static void ChooseLevels(const Camera& camera);
    static bool Shows(const Drawable& drawable) {
        return drawable.levelGroup < 0 || drawable.levels >> shownLevels[drawable.levelGroup] & 1;
    }
    static bool ShowsAny(const Drawable& drawable) {
        return drawable.levelGroup < 0 || shownLevels[drawable.levelGroup] < hiddenLevel;
    }

    static const Drawable& At(std::uint32_t place) { return drawables[place]; }
    static const Matrix4& Matrix(std::uint32_t place) { return matrices[place]; }
    static Vector3 Centre(std::uint32_t place) {
        return {bounds[0][place], bounds[1][place], bounds[2][place]};
    }

    static float Reach(std::uint32_t place) { // half of its longest side
        return std::max({bounds[3][place], bounds[4][place], bounds[5][place]});
    }

    static bool IsFlat(std::uint32_t place) { return bounds[4][place] < 0.1f * Reach(place); }

    // Visibility: cameras note what they see; the event follows at the start of the next frame.
    static void NoteSeen(std::uint32_t place) { seen[place] = 1; }
    static void EndPictures();
    static void TellVisibility();

private:
    static constexpr std::uint8_t hiddenLevel = 7;
    static constexpr std::size_t cullWidth = 8; // places tested at once; `bounds` is filled up to a multiple

    static void Read(Renderer& renderer);
    static void ReadChanged();
    static void Free(Renderer& renderer);
    static void SetVisible(Renderer& renderer, bool isVisible);
    static void Place(std::uint32_t place);
    static std::uint32_t NewPlace();
    static void FollowMoves();

    struct Group {
        Handle<LevelGroup> group;
        float size = 0; // metres
    };

    inline static std::vector<Drawable> drawables;
    inline static std::vector<Matrix4> matrices;
    inline static std::array<std::vector<float>, 6> bounds;       // centre and half size
    inline static std::vector<std::uint32_t> layers;              // as a mask; 0 for a free place
    inline static std::vector<std::array<std::uint32_t, 2>> uses; // ids of the mesh and the material
    inline static std::vector<std::uint8_t> seen;
    inline static std::vector<std::uint8_t> wasSeen;
    inline static std::vector<std::uint32_t> freePlaces;
    inline static std::vector<Handle<Renderer>> changed;
    inline static std::vector<Handle<Renderer>> repainted; // their material changed
    inline static int newOnes = 0; // that this frame took over or left waiting, with the repainted
    inline static std::vector<std::pair<Handle<Renderer>, bool>>
        turned;                                       // visibility that is still to be told
    inline static std::vector<Renderer*> onTransform; // by the slot of the transform's identity
    inline static std::vector<SkinnedMeshRenderer*> skinned;
    inline static std::vector<Group> groups;
    inline static std::vector<std::uint8_t> shownLevels;
};

} // namespace engine
