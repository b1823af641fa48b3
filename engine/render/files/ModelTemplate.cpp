/*
 * Turns a model file into a tree of scene objects that serves as a template, and also offers
 * single meshes of such a file as resources. Read fetches the model and asks for its pictures
 * ahead of time; Finish lets a TreeBuilder make the materials, objects and components, hands the
 * root to Prepare and lets go of the model. The builder refers to nodes, materials and bones by
 * their index in the model, so its own lists keep the same order.
 */
#include "engine/render/files/ModelTemplate.h"

#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/CommonProperties.h"
#include "engine/render/LevelGroup.h"
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/XmlFields.h"

namespace engine {
namespace {

const PropertyId tintId = PropertyId::Of("_TintColor");

// The constant exists for its initialiser, which registers both forms at program start. The mesh
// form has no function to read a whole file; it gets the file and the name of a part, and gives
// null when the model has no mesh of that name.
[[maybe_unused]] const bool isModelReaderAdded =
    Resources::AddForm(ClassOf<Template>(),
                       {{".glb", ".gltf"}, &ModelTemplate::Read, &ModelTemplate::Finish}) &&
    Resources::AddForm(
        ClassOf<Mesh>(),
        {{".glb", ".gltf"}, nullptr, {}, [](const std::filesystem::path& file, std::string_view part) {
             return Ref<Resource>(ModelFile::Read(file)->FindMesh(part));
         }});

// Hangs the components of a model on its objects.
class TreeBuilder {
public:
    // One material for each of the model's, in the same order, because AddMesh picks them by
    // index. The model is held by reference and must outlive the builder.
    explicit TreeBuilder(const ModelFile& model) : model(model) {
        for (const ModelMaterial& material : model.materials) materials.push_back(MaterialOf(material));
    }

    // Works in three passes. All objects are made first, as a skinned mesh may name bones that
    // come later in the list. Levels come last because they collect the renderers that Fill has
    // put on the children. A model without nodes gives a single bare object with the model's name.
    Ref<SceneObject> Build() {
        Ref<SceneObject> root =
            SceneObject::Build(model.nodes.empty() ? model.name : model.nodes.front().name);
        // A parent must stand before its children, since its object is looked up in the list that
        // is still growing. A node without a parent stands for the root itself and makes no new
        // object.
        for (const ModelNode& node : model.nodes)
            objects.push_back(node.parent < 0 ? Handle<SceneObject>(root)
                                              : objects[node.parent]->CreateChild(node.name));
        for (std::size_t i = 0; i < model.nodes.size(); i++) Fill(model.nodes[i], *objects[i]);
        for (std::size_t i = 0; i < model.nodes.size(); i++) AddLevels(model.nodes[i], *objects[i]);
        return root;
    }

private:
    // One of the same name that designers made counts more than that of the file.
    static Ref<Material> MaterialOf(const ModelMaterial& from) {
        // When this finds a material, the file's colour, shader and picture are all ignored.
        if (Ref<Material> own = resources.Load<Material>("Materials/" + from.name)) return own;
        Ref<Shader> shader = Shader::Find(from.shader.empty() ? "lit" : from.shader);
        // An unknown shader is only logged; the material is still made, so the indices stay in
        // step.
        if (!shader) LogError("material " + from.name + " names the unknown shader " + from.shader);
        auto material = Make<Material>(shader);
        material->name = from.name;
        material->Set(colorId, from.color);
        material->Set(tintId, from.color);
        if (!from.picture.empty()) material->Set(mainTextureId, resources.Load<Texture>(from.picture));
        return material;
    }

    void Fill(const ModelNode& node, SceneObject& object) {
        Transform& transform = object.Transform();
        transform.SetLocalPosition(node.position);
        transform.SetLocalRotation(node.rotation);
        transform.SetLocalScale(node.scale);
        if (!node.tag.empty()) object.SetTag(node.tag);
        if (!node.layer.empty()) {
            int layer = Layers::Find(node.layer);
            // An unknown layer is logged and the object keeps the layer it has.
            if (layer < 0)
                LogError("model " + model.name + ": there is no layer " + node.layer);
            else
                object.SetLayer(layer);
        }
        if (!node.isActive) object.SetActive(false);
        if (node.mesh >= 0) AddMesh(node, object);
        if (node.camera) {
            Handle<Camera> camera = object.Add<Camera>();
            // The camera comes switched off, so placing a model does not by itself bring another
            // active view into the scene.
            camera->SetEnabled(false);
            camera->fieldOfView = node.camera->x;
            camera->near = node.camera->y;
            camera->far = node.camera->z;
        }
        // Only programs in which people walk know this class.
        if (const Class* walked = node.walk.empty() ? nullptr : Registry::Find("NavigationSurface"))
            object.Add(*walked);
        // Comes after the mesh and camera, so that fields meant for a renderer or camera find the
        // one made above.
        for (const auto& [name, fields] : node.components) AddComponent(name, fields, object);
    }

    void AddMesh(const ModelNode& node, SceneObject& object) {
        std::vector<Ref<Material>> slots;
        // A negative index means a submesh without a material. It still takes a slot, as null, or
        // the materials after it would move to the wrong submeshes.
        for (int material : model.meshMaterials[node.mesh])
            slots.push_back(material < 0 ? nullptr : materials[material]);
        const Ref<Mesh>& mesh = model.meshes[node.mesh];
        if (!node.isSkinned) {
            object.Add<MeshHolder>()->SetMesh(mesh);
            object.Add<MeshRenderer>()->SetMaterials(slots);
            return;
        }
        std::vector<Handle<SceneObject>> bones;
        // The order of the model's bone list is kept, as the mesh refers to its bones by their
        // place in it.
        for (int bone : model.bones) bones.push_back(objects[bone]);
        Handle<SkinnedMeshRenderer> renderer = object.Add<SkinnedMeshRenderer>();
        renderer->SetMesh(mesh);
        renderer->SetMaterials(slots);
        renderer->SetBones(bones);
    }

    void AddComponent(const std::string& name, const std::vector<std::pair<std::string, std::string>>& fields,
                      SceneObject& object) {
        XmlNode element(XmlKind::Element, name);
        for (const auto& [field, text] : fields) element.SetAttribute(field, text);
        XmlFields reader("model " + model.name, &object);
        const Class* type = Registry::Find(name);
        // A component that the object already has is filled in rather than added a second time.
        // Only a known class that is absent gets added; an unknown name ends in Fail.
        Handle<Component> component(type ? object.Get(*type) : nullptr); // the renderer is there already
        if (!component && type) component = object.Add(*type);
        if (component)
            reader.Read(element, component->GetClass(), component->Data());
        else
            reader.Fail(element, "there is no component " + name);
    }

    // The children are the levels, finest first. Levels that end at the same height share a child.
    static void AddLevels(const ModelNode& node, SceneObject& object) {
        if (node.levels.empty()) return;
        Handle<LevelGroup> group = object.Add<LevelGroup>();
        std::size_t child = 0;
        // With the levels 0.3, 0.1, 0.1, 0.02 the children used are 0, 1, 1, 2: the index moves on
        // only when the next height differs. Levels for which no child is left are dropped.
        for (std::size_t i = 0; i < node.levels.size() && child < object.Children().size(); i++) {
            group->levels.push_back({node.levels[i], object.Children()[child]->GetAllBelow<Renderer>(true)});
            if (i + 1 == node.levels.size() || node.levels[i + 1] != node.levels[i]) child++;
        }
    }

    const ModelFile& model;
    std::vector<Ref<Material>> materials;
    std::vector<Handle<SceneObject>> objects;
};

} // namespace

DESCRIBE(ModelTemplate) {
    c.Name("ModelTemplate").Base<Template>();
}

Ref<Resource> ModelTemplate::Read(const std::filesystem::path& file) {
    auto made = Make<ModelTemplate>();
    // The model is kept until Finish, so that it need not be read again even if it has left the
    // recent ones by then.
    made->model = ModelFile::Read(file);
    for (const ModelMaterial& material : made->model->materials) {
        if (!material.picture.empty()) resources.ReadAhead(material.picture, ClassOf<Texture>());
    }
    return made;
}

void ModelTemplate::Finish(Resource& resource) {
    // Subscribed once, at the first model that is finished. From then on, freeing unused resources
    // also drops the recently read models, which would otherwise hold on to their meshes.
    static const Subscription freeing = resources.FreeingUnused.Add([] { ModelFile::LetGoOfRecent(); });
    auto& made = static_cast<ModelTemplate&>(resource);
    made.Prepare(TreeBuilder(*made.model).Build());
    // The objects now hold what they need, so the template no longer keeps the whole model alive.
    made.model = nullptr;
}

} // namespace engine
