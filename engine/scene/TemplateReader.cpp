/*
 * Builds objects from XML in small steps, driven by repeated calls of Step. Elements wait on a
 * stack of tasks; building one creates its object, adds its components, notes their elements for
 * later and stacks its children. Only when no task is left are the noted fields set, so that a
 * field can refer to any object of the tree. A "use" brings in another template, either as a copy
 * or, if it is large and goes into a scene, through a nested reader; both ways meet in the longer
 * Use. Tasks and notes point into the XML, which must outlive them.
 */
#include "engine/scene/TemplateReader.h"

#include "engine/base/Files.h"
#include "engine/base/WorkerPool.h"
#include "engine/scene/Template.h"
#include "engine/scene/UnfinishedResource.h"

namespace engine {

namespace {

bool IsObject(const XmlNode& element) {
    return element.name == "object" || element.name == "use";
}

bool IsParameter(const XmlNode& element) {
    return element.name == "parameter";
}

// The first match wins, so a template's own parameter hides one of the same name passed on from
// the template at its top.
const XmlNode* FindParameter(const std::vector<XmlNode>& parameters, const std::string& name) {
    auto found = std::ranges::find_if(parameters, [&](const XmlNode& parameter) {
        const std::string* own = parameter.Attribute("name");
        return own && *own == name;
    });
    return found == parameters.end() ? nullptr : &*found;
}

// What is wrong with the value is told at the line that gave it.
void FillIn(XmlNode& node, const std::string& value, int line) {
    node.line = line;
    for (XmlAttribute& attribute : node.attributes) {
        // Only the first "{}" of each attribute is replaced: "0 {} 0" with the value 3 becomes "0
        // 3 0".
        std::size_t place = attribute.value.find("{}");
        if (place != std::string::npos) attribute.value.replace(place, 2, value);
    }
    for (XmlNode& child : node.children) FillIn(child, value, line);
}

// Follows the shape of the field's type: records by their fields, references to resources by their
// "value", and lists item by item, so nested resources are found too.
void ReadAheadValue(const XmlNode& element, const Class& type) {
    if (type.GetKind() == Kind::Record) return TemplateReader::ReadAheadFields(element, type);
    if (type.GetKind() == Kind::Reference && type.Element()->DerivesFrom<Resource>()) {
        if (const std::string* path = element.Attribute("value")) resources.ReadAhead(*path, *type.Element());
    } else if (type.Element() && !type.Pointer().get) {
        for (const XmlNode& item : element.children) ReadAheadValue(item, *type.Element());
    }
}

} // namespace

// Both failures leave as a runtime_error; one in the XML reads "file:line: message".
std::shared_ptr<const XmlNode> ReadXmlFile(const std::filesystem::path& file) {
    std::optional<std::string> text = ReadText(file);
    if (!text) throw std::runtime_error(file.string() + " can't be read");
    try {
        return std::make_shared<const XmlNode>(XmlNode::Read(*text));
    } catch (const XmlError& error) {
        throw std::runtime_error(file.string() + ":" + std::to_string(error.line) + ": " + error.what());
    }
}

// The member file is declared before attributes and so is copied from the argument before that is
// moved away.
TemplateReader::TemplateReader(const XmlNode& document, std::string file, Scene* scene)
    : file(file), scene(scene), attributes(std::move(file), nullptr) {
    const XmlNode* top = document.Root();
    if (!top) return;
    if (const std::string* path = top->Attribute("body")) body = *path;
    std::ranges::copy_if(top->children, std::back_inserter(parameters), IsParameter);
    AddTasks(*top, nullptr);
}

void TemplateReader::AddTasks(const XmlNode& element, Handle<SceneObject> parent) {
    // Pushed in reverse because the last task is next: of children A and B, A is built first, and
    // A's own children come before B.
    for (auto child = element.children.rbegin(); child != element.children.rend(); ++child) {
        if (!child->IsElement() || IsParameter(*child)) continue;
        // Below an object, other elements are components, which ReadComponents has handled. At the
        // top they are stacked as well, so that Build reports them.
        if (IsObject(*child) || !parent) tasks.push_back({&*child, parent});
    }
}

bool TemplateReader::Step() {
    if (part) {
        // While a nested template is being built everything else waits, which keeps the siblings
        // in document order.
        if (!part->reader->Step()) EndPart();
        return true;
    }
    if (!tasks.empty()) {
        Task task = tasks.back();
        tasks.pop_back();
        Build(task);
        ++built;
        return true;
    }
    // Reached only when no task is left, and setting fields adds none, so the list no longer grows
    // here.
    if (nextFields == fields.size()) return false;
    SetFields(fields[nextFields++]);
    return true;
}

float TemplateReader::Progress() const {
    // With 3 objects built, 1 waiting and 4 components noted this gives 3 / 8. It can drop when a
    // new object brings many children, and the steps of a nested reader don't count.
    std::size_t all = built + tasks.size() + fields.size();
    return all ? float(built + nextFields) / float(all) : 1;
}

void TemplateReader::Build(const Task& task) {
    const XmlNode& element = *task.element;
    if (!IsObject(element)) return attributes.Fail(element, "unknown element " + element.name);
    // Outside a scene only one object can be the root; a second one at the top is reported and
    // left out.
    if (!task.parent && !scene && root)
        return attributes.Fail(element, "a template has one object at its top");
    if (element.name == "use") return Use(task);
    Ref<SceneObject> object = SceneObject::Build("Object");
    // Name, layer, active state and pose are set before the object joins its place; components
    // follow after.
    for (const XmlAttribute& attribute : element.attributes) SetAttribute(element, attribute, *object);
    Attach(task, object);
    ReadComponents(element, *object);
    AddTasks(element, object);
}

void TemplateReader::Attach(const Task& task, const Ref<SceneObject>& object) {
    // A child in a tree without a scene joins its parent with no scene; only the topmost object
    // there becomes the root.
    if (task.parent || scene)
        object->Join(scene.Get(), task.parent.Get());
    else
        root = object;
}

void TemplateReader::Use(const Task& task) {
    const XmlNode& element = *task.element;
    const std::string* path = element.Attribute("template");
    // Building in place is tried only for a scene. A nested reader has none, so parts never nest
    // and templates used inside one are copied.
    if (path && scene && BeginPart(task, *path)) return;
    Ref<Template> used = path ? resources.Load<Template>(*path) : nullptr;
    if (!used) {
        return attributes.Fail(element,
                               "there is no template " + (path ? *path : "without a path") + " to use here");
    }
    Use(task, used->Copy(), used->parameters, used->body);
}

// A large template stands in one scene only, and copying it takes as long as building it.
bool TemplateReader::BeginPart(const Task& task, const std::string& path) {
    constexpr std::uintmax_t large = 100'000; // bytes
    auto isLarge = [](const Resource& read) {
        std::error_code none;
        return std::filesystem::file_size(static_cast<const Template&>(read).file, none) > large;
    };
    // None comes back when the template isn't to be had unfinished; the caller then loads and
    // copies it in the usual way.
    auto source = As<Template>(TakeUnfinished(path, ClassOf<Template>(), isLarge));
    if (!source) return false;
    // The nested reader points into the document of source, so the part holds both; declared last,
    // the reader is destroyed first.
    part = {task, source, std::make_unique<TemplateReader>(*source->document, source->file, nullptr)};
    return true;
}

void TemplateReader::EndPart() {
    // Moved out and cleared first, so that the next Step goes on with the tasks that Use stacks
    // here.
    Part built = std::move(*part);
    part.reset();
    const TemplateReader& reader = *built.reader;
    if (reader.Root())
        Use(built.task, reader.Root(), reader.Parameters(), reader.Body());
    else
        attributes.Fail(*built.task.element, built.source->file + " is empty");
    // The reader goes before the document that its tasks and fields point into.
    built.reader = nullptr;
    RunOnPool([document = std::move(built.source->document)] {}); // letting go of a large one takes a while
}

void TemplateReader::Use(const Task& task, const Ref<SceneObject>& object,
                         const std::vector<XmlNode>& offered, const std::string& usedBody) {
    const XmlNode& element = *task.element;
    for (const XmlAttribute& attribute : element.attributes) {
        // A parameter comes before an object's own attribute of the same name: if the template
        // offers "scale", its changes are made instead of scaling the root.
        if (const XmlNode* parameter = FindParameter(offered, attribute.name))
            Apply(*parameter, attribute.value, element.line, *object);
        else
            SetAttribute(element, attribute, *object);
    }
    Attach(task, object);
    // True only when this "use" is itself the top of a template. Its parameters and body are then
    // passed on to whoever uses the outer template.
    if (object == root) {
        parameters.insert(parameters.end(), offered.begin(), offered.end());
        if (body.empty()) body = usedBody;
    }
    ReadComponents(element, *object);
    for (const XmlNode& child : element.children) {
        // Changes come after the components of the "use" itself, so on the same field the "at" has
        // the last word, as fields are set in the order noted.
        if (child.name == "at") Change(child, *object);
    }
    // Objects written inside the "use" become children of the body object, not necessarily of the
    // root.
    if (Handle<SceneObject> inside = XmlFields::Find(*object, usedBody))
        AddTasks(element, inside);
    else
        attributes.Fail(element, *element.Attribute("template") + " has no body " + usedBody);
}

void TemplateReader::Apply(const XmlNode& parameter, const std::string& value, int line, SceneObject& used) {
    // Tasks and fields keep pointers into the filled copy until they are carried out. Adding to
    // the end of a deque leaves its elements where they are; a vector could move them.
    XmlNode& filled = applied.emplace_back(parameter);
    FillIn(filled, value, line);
    for (const XmlNode& at : filled.children) {
        if (at.IsElement()) Change(at, used);
    }
}

void TemplateReader::SetAttribute(const XmlNode& element, const XmlAttribute& attribute,
                                  SceneObject& object) {
    const auto& [name, text] = attribute;
    // These three are instructions to the reader, handled by Change, ReadComponents and Use, not
    // properties of the object.
    if (name == "path" || name == "remove" || name == "template") return;
    auto read = [&]<class T>(T value) {
        // The text is read over a starting value, which for position, rotation and scale is the
        // present one.
        attributes.ReadText(element, name, text, {&ClassOf<T>(), &value});
        return value;
    };
    Transform& transform = object.Transform();
    if (name == "name") {
        object.SetName(text);
    } else if (name == "tag") {
        object.SetTag(text);
    } else if (name == "layer") {
        int layer = Layers::Find(text);
        if (layer < 0) return attributes.Fail(element, "there is no layer " + text);
        object.SetLayer(layer);
    } else if (name == "active") {
        object.SetActive(read(true));
    } else if (name == "position") {
        transform.SetLocalPosition(read(transform.LocalPosition()));
    } else if (name == "rotation") {
        transform.SetLocalAngles(read(transform.LocalAngles()));
    } else if (name == "scale") {
        transform.SetLocalScale(read(transform.LocalScale()));
    } else {
        attributes.Fail(element, "an object has no " + name);
    }
}

// Inside "use" and "at", the first element of a class changes the first component of that class, the second
// the second; those that are not there yet are added.
void TemplateReader::ReadComponents(const XmlNode& element, SceneObject& object) {
    std::vector<Handle<Component>> present;
    // A plain "object" is new, so each of its elements adds a component. The list is a copy, since
    // adding and destroying change the object's own.
    if (element.name != "object") present.assign(object.Components().begin(), object.Components().end());
    for (const XmlNode& child : element.children) {
        if (!child.IsElement() || IsObject(child)) continue;
        // Use carries these out itself. Elsewhere an "at" is looked up like a component name.
        if (child.name == "at" && element.name == "use") continue;
        const Class* type = Registry::FindAny(child.name);
        if (!type || !type->DerivesFrom<Component>() || !type->IsCreatable()) {
            attributes.Fail(child, "there is no component " + child.name);
            continue;
        }
        auto found = std::ranges::find_if(
            present, [type](Handle<Component> component) { return &component->GetClass() == type; });
        Handle<Component> component;
        if (found != present.end()) {
            component = *found;
            // Taken out once matched, so the next element of this class gets the next component:
            // with two present, a third element adds one.
            present.erase(found);
        } else {
            component = object.Add(*type);
        }
        if (const std::string* remove = child.Attribute("remove"); remove && *remove == "true")
            component->DestroyNow();
        else
            fields.push_back({&child, component});
    }
}

void TemplateReader::Change(const XmlNode& at, SceneObject& used) {
    const std::string* path = at.Attribute("path");
    // Without a path the change is meant for the used object itself, so a missing object below
    // always has a path to report.
    Handle<SceneObject> object = path ? XmlFields::Find(used, *path) : &used;
    if (!object) return attributes.Fail(at, used.Name() + " has no object " + *path);
    if (const std::string* remove = at.Attribute("remove"); remove && *remove == "true") {
        if (object.Get() == &used) return attributes.Fail(at, "a used template can't be removed from itself");
        return object->DestroyNow();
    }
    for (const XmlAttribute& attribute : at.attributes) SetAttribute(at, attribute, *object);
    ReadComponents(at, *object);
    // Objects inside the "at" become children of the object it names.
    AddTasks(at, object);
}

void TemplateReader::SetFields(const Fields& next) {
    // The component may have been destroyed since it was noted, for instance by an "at" with
    // remove.
    if (!next.component) return;
    const Class& type = next.component->GetClass();
    const std::string* enabled = next.element->Attribute("enabled");
    // The attribute works the component's own switch unless the class describes a field of that
    // name; then it is read as that field.
    if (enabled && !type.FindField("enabled")) next.component->SetEnabled(*enabled == "true");
    XmlFields reader(file, &next.component->Object());
    if (type.FindField("enabled"))
        reader.Read(*next.element, type, next.component->Data());
    else
        reader.Read(*next.element, type, next.component->Data(), {"enabled", "remove"});
}

void TemplateReader::ReadAhead(const XmlNode& document) {
    for (const XmlNode& element : document.children) {
        // Parameters are passed by, as their values may still hold "{}" in place of a path.
        if (!element.IsElement() || IsParameter(element)) continue;
        if (const std::string* path = element.name == "use" ? element.Attribute("template") : nullptr) {
            resources.ReadAhead(*path, ClassOf<Template>());
        }
        const Class* type = IsObject(element) ? nullptr : Registry::FindAny(element.name);
        if (type && type->DerivesFrom<Component>())
            ReadAheadFields(element, *type);
        else
            ReadAhead(element);
    }
}

void TemplateReader::ReadAheadFields(const XmlNode& element, const Class& type) {
    for (const XmlAttribute& attribute : element.attributes) {
        const Field* field = type.FindField(attribute.name);
        // A reference can stand as a plain attribute; records and lists are child elements, which
        // the second loop follows.
        if (!field || field->type->GetKind() != Kind::Reference) continue;
        const Class& wanted = *field->type->Element();
        if (wanted.DerivesFrom<Resource>()) resources.ReadAhead(attribute.value, wanted);
    }
    for (const XmlNode& child : element.children) {
        if (const Field* field = type.FindField(child.name)) ReadAheadValue(child, *field->type);
    }
}

} // namespace engine
