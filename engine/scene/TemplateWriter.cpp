/*
 * Turns a live tree of objects into XML text, as a template with one root or as a scene with all
 * its roots. WriteObject goes down through the children and hands the components to
 * WriteComponent, which leaves their fields to XmlFields. Tags, layers, poses, flags and fields
 * that equal their default are left out, so a reader has to start from the same defaults.
 */
#include "engine/scene/Template.h"
#include "engine/scene/XmlFields.h"

namespace engine {

namespace {

std::string TextOf(const Vector3& value) {
    return TextOfValue(ClassOf<Vector3>(), &value);
}

void WriteComponent(XmlNode& parent, const Component& component) {
    const Class& type = component.GetClass();
    XmlNode& element = parent.Add(type.Name());
    if (!component.IsEnabled()) element.SetAttribute("enabled", "false");
    // A new instance is the measure for the defaults. A class that can't make one passes null, and
    // then Write puts out all stored, writable fields.
    Ref<Described> fresh = type.Create();
    XmlFields fields("", &component.Object());
    fields.Write(element, type, const_cast<Component&>(component).Data(), fresh ? fresh->Data() : nullptr);
}

void WriteObject(XmlNode& parent, const SceneObject& object) {
    XmlNode& element = parent.Add("object");
    element.SetAttribute("name", object.Name());
    if (!object.Tag().empty()) element.SetAttribute("tag", object.Tag());
    if (object.Layer() != 0) element.SetAttribute("layer", Layers::Name(object.Layer()));
    if (!object.IsActiveSelf()) element.SetAttribute("active", "false");
    const Transform& transform = object.Transform();
    if (transform.LocalPosition() != Vector3()) {
        element.SetAttribute("position", TextOf(transform.LocalPosition()));
    }
    if (transform.LocalRotation() != Quaternion()) {
        element.SetAttribute("rotation", TextOf(transform.LocalAngles()));
    }
    if (transform.LocalScale() != Vector3::One()) {
        element.SetAttribute("scale", TextOf(transform.LocalScale()));
    }
    for (const Ref<Component>& component : object.Components()) {
        // The plain transform already stands in the attributes above. A class derived from it gets
        // an element of its own as well, since its further fields would be lost otherwise.
        if (&component->GetClass() != &ClassOf<Transform>()) WriteComponent(element, *component);
    }
    for (const Ref<SceneObject>& child : object.Children()) WriteObject(element, *child);
}

} // namespace

std::string WriteTemplate(const SceneObject& root) {
    XmlNode element(XmlKind::Element, "template");
    WriteObject(element, root);
    return element.Write(true);
}

std::string WriteScene(const Scene& scene) {
    XmlNode element(XmlKind::Element, "scene");
    for (const Ref<SceneObject>& root : scene.Roots()) WriteObject(element, *root);
    return element.Write(true);
}

} // namespace engine
