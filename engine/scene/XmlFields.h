#pragma once

#include "engine/base/Xml.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class XmlFields;

// Attribute of a value class that content files write in a way of its own.
struct XmlForm {
    std::function<void(XmlFields& fields, const XmlNode& element, void* value)> read;
    std::function<void(XmlFields& fields, XmlNode& element, const void* value)> write;
};

// Reads fields of described classes from the elements of a content file and writes them there. Simple values
// are attributes, an object or component is a path from the object that refers to it, a resource is its path;
// lists and records are child elements. A path that begins with "/" or "#" starts at the top object of the
// file, and "$name" is one of the NamedValues. What cannot be read is one error with file and line.
class XmlFields {
public:
    XmlFields(std::string file, Handle<SceneObject> origin) : file(std::move(file)), origin(origin) {}

    // All attributes and child elements of the element are fields of the class, except these attributes.
    void Read(const XmlNode& element, const Class& type, void* data,
              std::initializer_list<std::string_view> except = {});
    void ReadText(const XmlNode& element, std::string_view name, const std::string& text, Place place);
    void ReadElement(const XmlNode& element, Place place);
    void Fail(const XmlNode& element, const std::string& reason) const;

    // The object of a path, seen from another. "#Name" as its first step is the only object of that name
    // below; none when there are two.
    static Handle<SceneObject> Find(const SceneObject& from, std::string_view path);

    // Fields that hold the same as in `fresh` are left out.
    void Write(XmlNode& element, const Class& type, const void* data, const void* fresh);
    // False when the value does not fit into an attribute.
    bool WriteText(const Class& type, const void* value, std::string& text) const;
    void WriteElement(XmlNode& element, const Class& type, const void* value);

private:
    void ReadItems(const XmlNode& element, Place place);
    void ReadEntries(const XmlNode& element, Place place);
    void ReadObject(const XmlNode& element, Place place);
    bool ReadLink(std::string_view path, Place place) const;
    std::string PathTo(const SceneObject& target) const;

    std::string file;
    Handle<SceneObject> origin;
};

} // namespace engine
