#pragma once

#include "engine/scene/XmlFields.h"

#include <deque>
#include <filesystem>

namespace engine {

class Template;

// Builds the objects of a template or scene from its XML, a little with each step, so that a large scene can
// be spread over many frames.
class TemplateReader {
public:
    // Into the scene, or into a tree that belongs nowhere. The document must live as long as the reader.
    TemplateReader(const XmlNode& document, std::string file, Scene* scene);

    // Builds the next object, or sets the fields of the next component once all objects are there. False when
    // nothing is left to do.
    bool Step();
    float Progress() const;
    Ref<SceneObject> Root() const { return root; } // of a tree that belongs nowhere
    // What the template offers to those who use it: its own, then those of the template at its top.
    const std::vector<XmlNode>& Parameters() const { return parameters; }
    const std::string& Body() const { return body; }

    // Reads the files that the document needs. Any thread may do it before the building begins.
    static void ReadAhead(const XmlNode& document);
    static void ReadAheadFields(const XmlNode& element, const Class& type);

private:
    struct Task {
        const XmlNode* element;
        Handle<SceneObject> parent;
    };
    // A used template that is not copied but built in place, a little with each step.
    struct Part {
        Task task;
        Ref<Template> source;
        std::unique_ptr<TemplateReader> reader;
    };
    struct Fields {
        const XmlNode* element;
        Handle<Component> component;
    };

    void AddTasks(const XmlNode& element, Handle<SceneObject> parent);
    void Build(const Task& task);
    void Attach(const Task& task, const Ref<SceneObject>& object);
    void Use(const Task& task);
    void Use(const Task& task, const Ref<SceneObject>& object, const std::vector<XmlNode>& offered,
             const std::string& usedBody);
    bool BeginPart(const Task& task, const std::string& path);
    void EndPart();
    void Apply(const XmlNode& parameter, const std::string& value, int line, SceneObject& used);
    void SetAttribute(const XmlNode& element, const XmlAttribute& attribute, SceneObject& object);
    void ReadComponents(const XmlNode& element, SceneObject& object);
    void Change(const XmlNode& at, SceneObject& used);
    void SetFields(const Fields& fields);

    std::string file;
    Handle<Scene> scene;
    Ref<SceneObject> root;
    XmlFields attributes;
    std::vector<Task> tasks; // the last one is next
    std::optional<Part> part;
    std::vector<Fields> fields;
    std::vector<XmlNode> parameters;
    std::string body;
    std::deque<XmlNode> applied; // parameters with their values filled in
    std::size_t nextFields = 0;
    std::size_t built = 0;
};

// The XML of a file; an error names the line.
std::shared_ptr<const XmlNode> ReadXmlFile(const std::filesystem::path& file);

} // namespace engine
