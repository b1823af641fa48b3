#pragma once

#include "engine/reflect/Class.h"

#include <initializer_list>

namespace engine {

// Adds bases, fields and methods to the record of a class: the part of a Describer that needs no C++ type.
class ClassWriter {
public:
    explicit ClassWriter(Class& record) : record(record) {}

    void SetName(std::string_view name);
    void AddBase(const Class& base, std::size_t offset);
    void AddField(const char* name, const Class& type, std::size_t offset);
    Method& AddMethod(const char* name, std::initializer_list<const Class*> parameters, const Class* result,
                      bool isStatic);
    void AddMember(const char* name, std::int32_t value);

    // These go to whatever was added last.
    void AddAttribute(std::any attribute);
    void AddFormerName(std::string_view name);

private:
    enum class Last { Class, Field, Method };

    Class& record;
    Last last = Last::Class;
};

} // namespace engine
