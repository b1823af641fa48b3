/*
 * Reads XML into described values and writes such values back, led by their class descriptions.
 * Read gives attributes to ReadText and child elements to ReadElement, which goes by the kind of
 * the value and returns to Read for records and newly made objects. Write goes the opposite way:
 * what WriteText can put into one text becomes an attribute, the rest a child element by
 * WriteElement. Links between objects are paths seen from origin, made by PathTo and followed by
 * ReadLink. Fail only logs, so reading goes on after bad input. A change to one direction needs
 * its counterpart in the other.
 */
#include "engine/scene/XmlFields.h"

#include "engine/base/Log.h"
#include "engine/scene/NamedValues.h"
#include "engine/scene/Resources.h"

namespace engine {

namespace {

// True for pointers to anything but resources. Resources are named by their own path, the others
// by a path through the tree.
bool IsLink(const Class& type) {
    return type.Pointer().set != nullptr && !type.Element()->DerivesFrom<Resource>();
}

// Whether several of them fit into one attribute, with blanks between.
bool IsWord(const Class& type) {
    // Strings are left out because they may hold blanks themselves and couldn't be split again.
    return type.IsEnumeration() ||
           (type.GetKind() == Kind::Simple && type.Fields().empty() && &type != &ClassOf<std::string>());
}

// A record that is no more than a list, such as a curve, has the items as its own child elements.
const Field* OnlyList(const Class& type) {
    if (type.GetKind() != Kind::Record || type.Fields().size() != 1) return nullptr;
    const Field& field = type.Fields().front();
    return field.type->GetKind() == Kind::List ? &field : nullptr;
}

// The words are views into the text, which must outlive them. Blanks in a row count as one gap, so
// " 1  2 " gives "1" and "2", and blanks alone give nothing.
std::vector<std::string_view> Words(std::string_view text) {
    std::vector<std::string_view> words;
    while (true) {
        std::size_t start = text.find_first_not_of(" \t\r\n");
        if (start == text.npos) return words;
        // The last word has no blank after it; the npos is cut down to the end of the text.
        std::size_t end = std::min(text.size(), text.find_first_of(" \t\r\n", start));
        words.push_back(text.substr(start, end - start));
        text.remove_prefix(end);
    }
}

// Gathers all matches at any depth below, not just the first, so that Find can tell when a name is
// ambiguous. The object it starts from isn't compared.
void CollectNamed(const SceneObject& above, std::string_view name, std::vector<Handle<SceneObject>>& found) {
    for (const Ref<SceneObject>& child : above.Children()) {
        if (child->Name() == name) found.push_back(child);
        CollectNamed(*child, name, found);
    }
}

} // namespace

// A path with # names an object at any depth, which must be the only one of that name. In
// "#Door/Handle" the slash is at 5, so "Door" is searched for and "/Handle" is left to Child. No
// match or two matches give null.
Handle<SceneObject> XmlFields::Find(const SceneObject& from, std::string_view path) {
    if (!path.starts_with('#')) return from.Child(path);
    std::size_t end = std::min(path.find('/'), path.size());
    std::vector<Handle<SceneObject>> found;
    CollectNamed(from, path.substr(1, end - 1), found);
    return found.size() == 1 ? found.front()->Child(path.substr(end)) : nullptr;
}

void XmlFields::Fail(const XmlNode& element, const std::string& reason) const {
    LogError(file + ":" + std::to_string(element.line) + ": " + reason);
}

void XmlFields::Read(const XmlNode& element, const Class& type, void* data,
                     std::initializer_list<std::string_view> except) {
    auto find = [&](const std::string& name) -> Place {
        const Field* field = type.FindField(name);
        // A field that isn't stored or is read-only is reported as if it didn't exist, since Write
        // doesn't put it out either.
        if (field && field->isStored && !field->isReadOnly) return {field->type, field->At(data)};
        Fail(element, type.Name() + " has no field " + name);
        return {};
    };
    for (const XmlAttribute& attribute : element.attributes) {
        if (std::ranges::find(except, attribute.name) != except.end()) continue;
        if (Place place = find(attribute.name)) ReadText(element, attribute.name, attribute.value, place);
    }
    if (const Field* list = OnlyList(type)) {
        // The first child decides between two forms: if it is named like a field, the children are
        // read as fields below; if not, they are the items themselves, as WriteElement writes
        // them.
        if (!type.FindField(element.children.empty() ? "" : element.children[0].name))
            return ReadElement(element, {list->type, list->At(data)});
    }
    for (const XmlNode& child : element.children) {
        if (!child.IsElement()) continue;
        if (Place place = find(child.name)) ReadElement(child, place);
    }
}

void XmlFields::ReadText(const XmlNode& element, std::string_view name, const std::string& text,
                         Place place) {
    const Class& type = *place.type;
    bool isRead = false;
    if (type.GetKind() == Kind::Reference && type.Element()->DerivesFrom<Resource>()) {
        // Empty text stands for no resource and is a good value. A path that yields nothing is an
        // error.
        Ref<Resource> found = text.empty() ? nullptr : resources.Load(text, *type.Element());
        isRead = type.Pointer().set(place.data, found.Get()) && (found || text.empty());
    } else if (IsLink(type)) {
        isRead = ReadLink(text, place);
    } else if ((type.GetKind() == Kind::List || type.GetKind() == Kind::Array) && IsWord(*type.Element())) {
        std::vector<std::string_view> words = Words(text);
        // A list takes on the number of words. A container without resize must already have it:
        // three words for four places are an error, and none is assigned.
        if (type.Container().resize) type.Container().resize(place.data, words.size());
        isRead = words.size() == place.Size();
        // Stops at the first word that doesn't fit; the items before it keep their new values.
        for (std::size_t i = 0; isRead && i < words.size(); ++i) isRead = place.Item(i).AssignText(words[i]);
    } else if (text.starts_with('$') && &type != &ClassOf<std::string>()) {
        // A string doesn't come here, so its $ is plain text.
        isRead = NamedValues::Assign(std::string_view(text).substr(1), place);
    } else {
        isRead = place.AssignText(text);
    }
    if (!isRead) {
        Fail(element, std::string(name) + ": \"" + text + "\" is no " +
                          std::string((type.Pointer().get ? type.Element() : &type)->ShortName()));
    }
}

bool XmlFields::ReadLink(std::string_view path, Place place) const {
    const PointerOperations& pointer = place.type->Pointer();
    if (path.empty()) return pointer.set(place.data, nullptr);
    Handle<SceneObject> from = origin;
    // Both forms start at the topmost parent of origin. Other paths start at origin itself, and
    // without an origin no path but the empty one succeeds.
    bool isFromTop = path.starts_with('/') || path.starts_with('#');
    while (isFromTop && from && from->Parent()) from = from->Parent();
    Handle<SceneObject> object = from ? Find(*from, path) : nullptr;
    if (!object) return false;
    // The path names an object, but the field may want one of its components. If the pointer
    // refuses the object, the component of the field's class is tried.
    if (pointer.set(place.data, object.Get())) return true;
    Component* component = object->Get(*place.type->Element());
    return component && pointer.set(place.data, component);
}

void XmlFields::ReadElement(const XmlNode& element, Place place) {
    const Class& type = *place.type;
    // A form of its own goes before the kind, here as in WriteElement, since it alone knows its
    // layout.
    if (const XmlForm* form = type.GetAttributes().Find<XmlForm>())
        return form->read(*this, element, place.data);
    switch (type.GetKind()) {
    case Kind::List:
    case Kind::Array: return ReadItems(element, place);
    case Kind::Map: return ReadEntries(element, place);
    case Kind::Optional:
        // The optional gets an empty value first, and the same element is then read into that,
        // without a level of its own in the XML.
        return ReadElement(element, {type.Element(), type.Container().insert(place.data, nullptr)});
    case Kind::Record: return Read(element, type, place.data);
    default: break;
    }
    const std::string* value = element.Attribute("value");
    // A value attribute wins and is read as text, for a link as a path. Without it, a class
    // attribute or a link field means that the object is described right here. A resource without
    // a class takes its path from the inner text.
    if (!value && type.GetKind() == Kind::Reference && (element.Attribute("class") || IsLink(type)))
        ReadObject(element, place);
    else
        ReadText(element, element.name, value ? *value : element.InnerText(), place);
}

void XmlFields::ReadItems(const XmlNode& element, Place place) {
    const ContainerOperations& container = place.type->Container();
    // Emptied first, so that items from the defaults don't remain behind those read. Where there
    // is no resize, places beyond the given items keep their values.
    if (container.resize) container.resize(place.data, 0);
    std::size_t next = 0;
    for (const XmlNode& item : element.children) {
        if (!item.IsElement()) continue;
        Place target = place.Item(next++, true);
        // Ends the whole list, because the items after this one would have no place either.
        if (!target) return Fail(item, "one item too many");
        ReadElement(item, target);
    }
}

void XmlFields::ReadEntries(const XmlNode& element, Place place) {
    // The map isn't emptied, unlike a list: entries that it already holds under other keys stay.
    for (const XmlNode& entry : element.children) {
        if (!entry.IsElement()) continue;
        const std::string* key = entry.Attribute("key");
        Place target = key ? place.Entry(*key, true) : Place{};
        if (!target) {
            Fail(entry, "an entry needs a key of " + place.type->Key()->Name());
            continue;
        }
        // Read from a copy without the key, because a record would otherwise look for a field
        // named key and report an error.
        XmlNode value = entry;
        value.RemoveAttribute("key");
        ReadElement(value, target);
    }
}

// Makes an object of the class that the element names, or else of the field's.
void XmlFields::ReadObject(const XmlNode& element, Place place) {
    const Class& type = *place.type->Element();
    const std::string* name = element.Attribute("class");
    const Class* made = name ? Registry::FindAny(*name) : &type;
    // A class that is unknown, isn't of the field's type or can't be created leads to the same
    // error, and the field keeps what it had.
    Ref<Described> object = made && made->DerivesFrom(type) ? made->Create() : nullptr;
    if (!object) return Fail(element, "there is no such " + type.Name());
    Read(element, *made, object->Data(), {"class"});
    // The field gets the object only when it is filled, and object holds it until then.
    place.type->Pointer().set(place.data, object.Get());
}

void XmlFields::Write(XmlNode& element, const Class& type, const void* data, const void* fresh) {
    for (const Field& field : type.Fields()) {
        if (!field.isStored || field.isReadOnly) continue;
        // Leaving out equal values works because a reader fills a new instance, which already has
        // them. Without fresh nothing is left out.
        if (fresh && EqualValues(*field.type, field.At(data), field.At(fresh))) continue;
        std::string text;
        if (WriteText(*field.type, field.At(data), text))
            element.SetAttribute(field.name, text);
        else
            WriteElement(element.Add(field.name), *field.type, field.At(data));
    }
}

// False means that the value doesn't fit into one text and needs an element; it isn't an error.
bool XmlFields::WriteText(const Class& type, const void* value, std::string& text) const {
    if (type.GetAttributes().Find<XmlForm>()) return false;
    if (type.Pointer().get) {
        Described* target = type.Pointer().get(value);
        // The text stays empty but is still written, so that null can replace a default that isn't
        // null. Reading takes empty text for null again.
        if (!target) return true;
        if (auto* resource = dynamic_cast<Resource*>(target)) {
            text = resource->Path();
            return true;
        }
        auto* component = dynamic_cast<Component*>(target);
        // A component is written as the path of its object. ReadLink finds it again by the class
        // of the field.
        auto* object = component ? &component->Object() : dynamic_cast<SceneObject*>(target);
        if (object) text = PathTo(*object);
        // Neither a resource nor part of a scene, so it is data without a path, and WriteElement
        // describes it in place.
        return object != nullptr;
    }
    if ((type.GetKind() == Kind::List || type.GetKind() == Kind::Array) && IsWord(*type.Element())) {
        // An empty list gives empty text, which Words splits into nothing, so it is read back as
        // empty.
        for (std::size_t i = 0; i < type.Container().size(value); ++i) {
            if (i > 0) text += ' ';
            text += TextOfValue(*type.Element(), type.Container().at(const_cast<void*>(value), i));
        }
        return true;
    }
    if (!type.IsEnumeration() && !type.Values().toText) return false;
    text = TextOfValue(type, value);
    return true;
}

void XmlFields::WriteElement(XmlNode& element, const Class& type, const void* value) {
    if (const XmlForm* form = type.GetAttributes().Find<XmlForm>()) return form->write(*this, element, value);
    void* data = const_cast<void*>(value);
    switch (type.GetKind()) {
    case Kind::List:
    case Kind::Array:
        for (std::size_t i = 0; i < type.Container().size(value); ++i) {
            WriteElement(element.Add("item"), *type.Element(), type.Container().at(data, i));
        }
        return;
    case Kind::Map:
        type.Container().visit(data, [&](const void* key, void* entry) {
            XmlNode& node = element.Add("entry");
            node.SetAttribute("key", TextOfValue(*type.Key(), key));
            WriteElement(node, *type.Element(), entry);
        });
        return;
    case Kind::Optional:
        if (type.Container().size(value))
            WriteElement(element, *type.Element(), type.Container().at(data, 0));
        return;
    case Kind::Record:
        if (const Field* list = OnlyList(type)) return WriteElement(element, *list->type, list->At(value));
        // The new record to compare with is a temporary, which lives until Write has returned.
        return Write(element, type, value, Value(type).Data());
    default: break;
    }
    std::string text;
    // Reached by items and entries, which have no attribute of their own in the parent element.
    // ReadElement looks for this value first.
    if (WriteText(type, value, text)) return element.SetAttribute("value", text);
    Described* object = type.Pointer().get ? type.Pointer().get(value) : nullptr;
    if (!object) return;
    // The actual class may be derived from the field's, so it is named for ReadObject to make the
    // same one.
    element.SetAttribute("class", object->GetClass().Name());
    Ref<Described> fresh = object->GetClass().Create();
    Write(element, object->GetClass(), object->Data(), fresh ? fresh->Data() : nullptr);
}

// Climbs from origin until the target lies below, then goes down by name. From Room/Lamp/Bulb to
// Room/Door it passes Bulb and Lamp, which gives "../..", and adds "Door" for "../../Door". If
// there is no common parent, above ends as null and the names go down from the target's own root.
std::string XmlFields::PathTo(const SceneObject& target) const {
    if (!origin) return "";
    std::string path;
    const SceneObject* above = origin.Get();
    while (above && !target.IsBelow(*above)) {
        path += path.empty() ? ".." : "/..";
        above = above->Parent().Get();
    }
    std::string down;
    for (const SceneObject* object = &target; object != above; object = object->Parent().Get()) {
        down = object->Name() + (down.empty() ? "" : "/") + down;
    }
    path += (path.empty() || down.empty() ? "" : "/") + down;
    // Both parts are empty only when the target is origin itself. An empty path would be read as
    // null.
    if (path.empty()) path = ".";
    // Follows the path to see whether it arrives, since siblings may share a name. A failure is
    // logged, but the path is returned all the same.
    if (origin->Child(path).Get() != &target) {
        LogError(origin->Path() + " can't name " + target.Path() +
                 ": another object stands there, or it lies in another scene");
    }
    return path;
}

} // namespace engine
