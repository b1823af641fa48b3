#include "engine/reflect/ClassWriter.h"

#include "engine/reflect/Value.h"

namespace engine {

void ClassWriter::SetName(std::string_view name) {
    record.name = name;
}

void ClassWriter::AddBase(const Class& base, std::size_t offset) {
    record.bases.push_back(&base);
    record.baseOffsets.push_back(offset);
}

void ClassWriter::AddField(const char* name, const Class& type, std::size_t offset) {
    Field& added = record.fields.emplace_back();
    added.name = name;
    added.type = &type;
    added.owner = &record;
    added.offset = offset;
    record.values.equal = nullptr; // its fields decide
    last = Last::Field;
}

Method& ClassWriter::AddMethod(const char* name, std::initializer_list<const Class*> parameters,
                               const Class* result, bool isStatic) {
    Method& added = record.methods.emplace_back();
    added.name = name;
    added.owner = &record;
    added.parameters = parameters;
    added.result = result;
    added.isStatic = isStatic;
    last = Last::Method;
    return added;
}

void ClassWriter::AddMember(const char* name, std::int32_t value) {
    record.members.push_back({name, value});
}

void ClassWriter::AddAttribute(std::any attribute) {
    switch (last) {
    case Last::Class: record.attributes.Add(std::move(attribute)); break;
    case Last::Field: record.fields.back().attributes.Add(std::move(attribute)); break;
    case Last::Method: record.methods.back().attributes.Add(std::move(attribute)); break;
    }
}

void ClassWriter::AddFormerName(std::string_view name) {
    (last == Last::Field ? record.fields.back().formerNames : record.formerNames).emplace_back(name);
}

} // namespace engine
