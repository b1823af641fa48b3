#pragma once

#include "engine/render/Camera.h"

namespace PM {

// Prepares the flat mesh on its object for a picture, while a designer looks at it.
class MeshMaster : public engine::Component {
    DESCRIBED(MeshMaster)

public:
    engine::Vector2 SizeForPixelPerfect = {1024, 768}; // the screen for which the picture was drawn
    engine::Handle<engine::Camera> mainCamera;
    bool pixelPerfect = false; // scales the object until a pixel of the picture is one of that screen

    void SetMesh(); // lays the picture over it
    void makePixelPerfect();

    void OnFrame() override;

private:
    bool isSetUVMapping = false;
    bool isSetPixelPerfect = false;
};

} // namespace PM
