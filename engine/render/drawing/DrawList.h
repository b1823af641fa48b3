#pragma once

#include "engine/render/drawing/GpuData.h"
#include "engine/render/drawing/RenderWorld.h"

namespace engine {

// One call to the graphics card: equal submeshes with one look, each instance with its own pose and values.
struct DrawCall {
    Handle<Mesh> mesh;
    std::uint32_t look = 0;
    std::uint32_t firstTexel = 0;
    std::uint32_t count = 0;
    std::uint16_t submesh = 0;
    bool isSkinned = false;
    bool isMirrored = false;
    // Of a joined mesh: all submeshes that are drawn, in DrawList::joined.
    std::uint32_t firstJoined = 0;
    std::uint32_t joinedCount = 0;
};

// Turns visible drawables into as few draw calls as possible.
class DrawList {
public:
    void Clear();
    // Equal keys that follow each other after sorting may share a call.
    void Add(std::uint32_t place, std::uint64_t key) { items.push_back({key, place}); }
    static std::uint64_t KeyOf(const Drawable& drawable); // equal for what may share a call

    // Sorts, and writes the data of the instances.
    void Build(GpuData& instances, GpuData& bones);
    // Likewise without materials, for shadow maps; what has holes keeps its own look.
    void BuildShadows(GpuData& instances, GpuData& bones, std::uint32_t plainLook);

    // Adds one that is sorted already. False when it joined the last call; `alone` keeps it from that.
    bool Append(std::uint32_t place, bool alone, GpuData& instances, GpuData& bones);

    std::vector<DrawCall> calls;
    std::vector<std::uint16_t> joined; // submeshes
    bool IsEmpty() const { return items.empty(); }

private:
    struct Item {
        std::uint64_t key;
        std::uint32_t place;
    };
    bool Append(std::uint32_t place, std::uint32_t look, bool withValues, bool alone, GpuData& instances,
                GpuData& bones);

    std::vector<Item> items;
    std::uint32_t lastJoined = 0; // place of the first one of the last joined call
};

} // namespace engine
