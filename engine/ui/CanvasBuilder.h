#pragma once

#include "engine/render/CanvasBatch.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Graphic.h"

namespace engine {

class Canvas;

// Puts the graphics below one canvas together, in their order, for the drawing and for the pointer. Graphics
// keep their own meshes; here these are only moved, faded and cut.
class CanvasBuilder {
public:
    explicit CanvasBuilder(Canvas& canvas) : canvas(canvas) {}

    void MarkStructure() { isCollected = isArranged = isBuilt = false; }
    void MarkMoved() { isArranged = false; } // a canvas that moves as a whole keeps its picture
    void MarkMeshes() { isBuilt = false; }
    void SetOrder(int order) { picture.order = order; }

    void Arrange(); // after moves: places, opacity and masks
    void Build();   // after any change: hands over what is drawn
    // Adds what lies under a point of the screen, front first.
    void FindHits(const Vector2& screenPoint, std::vector<UiHit>& hits) const;

    const CanvasPicture& Picture() const { return picture; }
    int Builds() const { return builds; } // for tests and measurements

private:
    // An object below the canvas. Its parent stands earlier in the list.
    struct Node {
        Handle<engine::Transform> transform;
        int parent = -1;
        Handle<class CanvasGroup> group;
        Handle<class RectMask> mask;
        Matrix4 matrix; // to the space of the canvas
        float opacity = 1;
        int clip = 0;
        bool takesPointer = true;
    };
    struct Entry {
        Handle<Graphic> graphic;
        int node = 0;
        engine::Rect bounds; // in the space of the canvas
        Vector2 lastPlace;   // a text that rests is drawn on whole pixels
        bool wasDrawn = false;
    };
    // What cuts the graphics below a mask.
    struct Clip {
        std::optional<engine::Rect> rect;
        Ref<Texture> mask;
        Vector3 maskU;
        Vector3 maskV;

        bool Shows(const Vector2& point) const;
        bool operator==(const Clip&) const = default;
    };

    void Collect(SceneObject& object, int parent);
    int AddClip(const Node& node, int outer);
    engine::Rect BoundsOf(const Entry& entry) const;
    Color TintOf(const Entry& entry) const;
    void ReadPictures() const;
    void Append(Entry& entry);
    Vector3 OnWholePixels(Entry& entry, const Matrix4& matrix);
    void AppendVertices(const UiMesh& mesh, const Matrix4& matrix, const Vector3& shift, const Color& tint);
    void AppendTriangles(const UiMesh& mesh, std::uint32_t firstVertex, const Entry& entry, Graphic& graphic);
    CanvasBatch& BatchFor(const Ref<Texture>& texture, const Ref<Material>& material, const Clip& clip);

    Canvas& canvas; // which owns it
    CanvasPicture picture;
    std::vector<Node> nodes;
    std::vector<Entry> entries;
    std::vector<Clip> clips, earlierClips;
    float outerOpacity = 1;
    bool outerTakesPointer = true;
    float builtScale = 0;
    bool isCollected = false;
    bool isArranged = false;
    bool isBuilt = false;
    bool isSettling = false; // some text still moves
    bool isRenewed = false;  // the shared pictures have other places now
    int generation = 0;      // of these
    int builds = 0;
};

} // namespace engine
