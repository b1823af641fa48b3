/*
 * Works out from the class registry what saves may hold, as a set of text lines, and compares it
 * with a stored list. StoredNow starts from the smart properties and the PropertyData record, and
 * Collect follows their keys, elements, derived classes and fields. A difference in either
 * direction fails the test. With RENEW set, the list is written anew before it is read.
 */
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "framework/core/properties/ISmartProperty.h"
#include "framework/core/serialization/Attributes.h"
#include "framework/core/serialization/StoredValues.h"

#include <gtest/gtest.h>

namespace Nembrio::Serialization {
namespace {

using namespace engine;
using Lines = std::set<std::string>;

// A relative path, so the test has to run from the folder that contains "tests".
const Path listFile = "tests/app/stored-classes.txt";

// A property may also just point at one of these; no save holds them.
bool BelongsToTheEngine(const Class& type) {
    return type.DerivesFrom<Component>() || type.DerivesFrom<SceneObject>() || type.DerivesFrom<Resource>();
}

// All that a save may hold where this is declared: a line for each class, field and enumeration value.
void Collect(const Class& declared, std::set<const Class*>& met, Lines& lines) {
    const Class& type = DeclaredClass(declared);
    // A class already met ends the descent here, without which classes that refer to each other
    // would recurse forever. Described itself is left out too, as its derived classes would
    // otherwise be collected with it.
    if (IsOneOf<Described>(type) || BelongsToTheEngine(type) || !met.insert(&type).second) return;
    if (type.Key()) Collect(*type.Key(), met, lines);
    if (type.Element()) {
        // Only containers that are objects, such as properties, get a line of their own. A plain
        // list adds just what it holds, and a property that points at something of the engine adds
        // nothing.
        bool isProperty = type.IsObject() && !BelongsToTheEngine(DeclaredClass(*type.Element()));
        if (isProperty) lines.insert(type.StoredName());
        return Collect(*type.Element(), met, lines);
    }
    // Stands before the return below: an abstract class gets no lines, but a save may hold the
    // classes derived from it.
    for (const Class* derived : Registry::CreatableFrom(type)) Collect(*derived, met, lines);
    // Simple values have no parts to list. Enumerations are let through, because their values are
    // listed like "Colour: Red = 0".
    if (type.IsAbstract() || type.GetKind() == Kind::Unknown || (IsSimple(type) && !type.IsEnumeration()))
        return;

    std::string start = type.StoredName() + ": ";
    lines.insert(type.StoredName());
    for (const auto& [name, value] : type.Members())
        lines.insert(start + name + " = " + std::to_string(value));
    auto add = [&](const std::string& name, const Class& fieldType) {
        lines.insert(start + name + " is " + DeclaredClass(fieldType).Name());
        Collect(fieldType, met, lines);
    };
    for (const Field& field : type.Fields()) {
        if (field.isStored) add(field.name, *field.type);
    }
    // A retired field gets the same line as a living one, so its line isn't reported as gone. It
    // is listed under the class being collected, even where an ancestor declares it.
    for (const Class* owner : type.Ancestors()) {
        for (const RetiredField* field : owner->GetAttributes().All<RetiredField>())
            add(field->name, *field->type);
    }
}

// Saves consist of properties and the records around them.
Lines StoredNow() {
    std::set<const Class*> met;
    Lines lines;
    for (const Class* type : Registry::Generics()) {
        if (type->DerivesFrom<ISmartProperty>()) Collect(*type, met, lines);
    }
    if (const Class* record = Registry::Find("Nembrio.Data.PropertyData")) Collect(*record, met, lines);
    return lines;
}

TEST(StoredClassesTest, OldSavesStillFindTheirClassesAndFields) {
    Lines now = StoredNow();
    if (std::getenv("RENEW")) WriteText(listFile, Join(now, "\n") + "\n");
    std::vector<std::string> read = Split(ReadText(listFile).value_or(""), "\n", EmptyParts::Drop);
    Lines listed(read.begin(), read.end());

    std::string changes;
    for (const std::string& line : listed) changes += now.contains(line) ? "" : "gone: " + line + "\n";
    for (const std::string& line : now) changes += listed.contains(line) ? "" : "new:  " + line + "\n";
    EXPECT_TRUE(changes.empty())
        << changes
        << "What is new does no harm. What is gone makes old saves unreadable, unless the "
           "class says Formerly or Retired: see BinarySerializer.h.\n"
           "Then renew the list: RENEW=1 ./test StoredClasses";
}

} // namespace
} // namespace Nembrio::Serialization
