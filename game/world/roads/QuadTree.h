#pragma once

#include "engine/base/Box.h"

#include <algorithm>
#include <vector>

namespace TrafficSystem {

// A Ref or Handle to something that has a place in the world.
template <class T>
concept IQuadTreeInsertable = requires(const T& item) {
    { item->Position() } -> std::convertible_to<engine::Vector3>;
};

// Finds items by their place on the ground. Each quarter keeps the whole height, and items must not move.
template <IQuadTreeInsertable T>
class QuadTree {
public:
    static constexpr std::size_t QT_NODE_CAPACITY = 16;

    explicit QuadTree(const engine::Box& bounds, int depth = 0) : bounds(bounds), depth(depth) {}

    const engine::Box& GetBounds() const { return bounds; }
    const std::vector<QuadTree>& Children() const { return children; } // none for a leaf

    // False outside of the bounds.
    bool Insert(const T& item) {
        engine::Vector3 position = item->Position();
        if (!bounds.Contains(position)) return false;
        Add({item, position});
        return true;
    }

    std::vector<T> GetAllPoints() const {
        std::vector<T> all;
        VisitAll([&](const T& item, const engine::Vector3&) { all.push_back(item); });
        return all;
    }

    // Whole leaves that touch the box: the caller tests the distance. `visit(item, position)`.
    template <class Visitor>
    void VisitRange(const engine::Box& range, const Visitor& visit) const {
        if (!bounds.Intersects(range)) return;
        for (const Entry& entry : objects) visit(entry.item, entry.position);
        for (const QuadTree& child : children) child.VisitRange(range, visit);
    }
    void QueryRange(const engine::Box& range, std::vector<T>& result) const {
        VisitRange(range, [&](const T& item, const engine::Vector3&) { result.push_back(item); });
    }

    // The items of the leaf at this place, or else of the smallest part around it that has any.
    bool QueryForNearestPoints(const engine::Vector3& position, std::vector<T>& result) const {
        if (!bounds.Contains(position)) return false;
        Around(position).VisitAll([&](const T& item, const engine::Vector3&) { result.push_back(item); });
        return true;
    }
    // The nearest of those; a nearer one may lie in the next leaf.
    T GetClosestPoint(const engine::Vector3& position) const {
        Nearest nearest{position, std::numeric_limits<float>::infinity()};
        if (bounds.Contains(position)) Around(position).VisitAll(std::ref(nearest));
        return nearest.item ? *nearest.item : T();
    }
    // The nearest below this distance, among the leaves that touch a box with sides of that length.
    T GetClosestPoint(const engine::Vector3& position, float maxDistance) const {
        Nearest nearest{position, maxDistance * maxDistance};
        VisitRange({position, engine::Vector3::One() * maxDistance}, std::ref(nearest));
        return nearest.item ? *nearest.item : T();
    }

private:
    // There leaves grow instead: items at one place would divide them for ever.
    static constexpr int maxDepth = 16;

    struct Entry {
        T item;
        engine::Vector3 position;
    };
    struct Nearest {
        void operator()(const T& candidate, const engine::Vector3& position) {
            float squared = Dot(position - to, position - to);
            if (squared >= least) return;
            least = squared;
            item = &candidate;
        }
        engine::Vector3 to;
        float least; // square metres
        const T* item = nullptr;
    };

    void Add(const Entry& entry) {
        if (std::ranges::count(objects, entry.item, &Entry::item) > 0) return;
        if (objects.size() >= QT_NODE_CAPACITY && depth < maxDepth) SubDivide();
        children.empty() ? objects.push_back(entry) : children[QuarterOf(entry.position)].Add(entry);
    }
    void SubDivide() {
        engine::Vector3 size{bounds.size.x / 2, bounds.size.y, bounds.size.z / 2};
        for (float x : {-0.5f, 0.5f}) {
            for (float z : {-0.5f, 0.5f})
                children.emplace_back(
                    engine::Box{bounds.centre + engine::Vector3{x * size.x, 0, z * size.z}, size}, depth + 1);
        }
        for (const Entry& entry : std::exchange(objects, {})) Add(entry);
    }
    std::size_t QuarterOf(const engine::Vector3& position) const {
        return (position.x > bounds.centre.x ? 2 : 0) + (position.z > bounds.centre.z ? 1 : 0);
    }
    const QuadTree& Around(const engine::Vector3& position) const {
        if (children.empty()) return *this;
        const QuadTree& child = children[QuarterOf(position)];
        return child.objects.empty() && child.children.empty() ? *this : child.Around(position);
    }
    template <class Visitor>
    void VisitAll(const Visitor& visit) const {
        for (const Entry& entry : objects) visit(entry.item, entry.position);
        for (const QuadTree& child : children) child.VisitAll(visit);
    }

    engine::Box bounds;
    int depth;
    std::vector<Entry> objects; // of a leaf
    std::vector<QuadTree> children;
};

// A tree just large enough for these items, with half a metre to spare.
template <IQuadTreeInsertable T>
QuadTree<T> QuadTreeOf(const std::vector<T>& items) {
    engine::Box bounds{items.empty() ? engine::Vector3() : items.front()->Position(), {}};
    for (const T& item : items) bounds.Encapsulate(item->Position());
    bounds.Expand(1);
    QuadTree<T> tree(bounds);
    for (const T& item : items) tree.Insert(item);
    return tree;
}

} // namespace TrafficSystem
