/*
 * Merges the meshes of the modules below an object into one welded mesh on a new child, and
 * destroys the modules.
 */
#include "game/spare/ModularObject.h"

#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/common/spare/MeshWelder.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ModularObject) {
    c.Base<Component>().METHOD(Combine);
}

void ModularObject::Combine() {
    Handle<MeshRenderer> first = GetBelow<MeshRenderer>();
    if (!first) return;
    // The material has to be read before the renderer's object is destroyed. It serves the whole
    // merged mesh.
    Ref<Material> material = first->SharedMaterial();
    std::vector<Handle<MeshHolder>> modules = Object().GetAllBelow<MeshHolder>();
    // The object's own holder is taken out, or the loop below would destroy the object itself.
    std::erase(modules, Get<MeshHolder>());
    std::vector<Mesh::Part> parts;
    // Takes world space to the object's own space: with the object at x 10, unturned and unscaled,
    // a module at x 12 lands at x 2.
    Matrix4 toOwn = Transform().World().Inverse();
    for (const Handle<MeshHolder>& module : modules) {
        if (module->SharedMesh())
            parts.push_back({module->SharedMesh(), toOwn * module->Transform().World()});
    }
    for (const Handle<MeshHolder>& module : modules) {
        // Destroying a module takes nested ones with it, so a later handle may already be empty.
        if (module) module->Object().DestroyNow();
    }
    Ref<Mesh> mesh = Mesh::Combine(parts);
    MeshHelper::MeshWelder(mesh).Weld();
    Handle<SceneObject> combined = Object().CreateChild("combined");
    combined->SetLayer(Layers::Find("Far"));
    combined->Add<MeshHolder>()->SetMesh(mesh);
    combined->Add<MeshRenderer>()->SetMaterial(material);
}

} // namespace Lotmark
