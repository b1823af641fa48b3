/*
 * Holds what the kinds of data container share: encoding objects as JSON or binary text, decoding
 * them, and rescuing texts that can't be decoded. Deserialize collects unreadable texts in a list
 * instead of failing, and Report later logs them and dumps them to disk. Changes that affect the
 * whole content note their number in wholeContentNumber, which derived containers compare with the
 * number of a text that was encoded late.
 */
#include "framework/data/containers/DataContainer.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/BinarySerializer.h"
#include "framework/core/serialization/Json.h"
#include "framework/data/containers/DataContainerUtility.h"

namespace Nembrio::Data {

using namespace engine;
using Serialization::BinarySerializer;
using Serialization::Json;

DESCRIBE(DataContainer) {
    c.Base<Described>();
}

// Takes the formatter's class from this container's provider, which must therefore have its
// formatter by now. The result is none if the container can't be built.
Ref<DataContainer> DataContainer::CreateAlike(Ref<IDataProvider> otherProvider) const {
    return DataContainerUtility::CreateDataContainer(std::move(otherProvider),
                                                     provider->formatter->GetClass().Name(), format);
}

bool DataContainer::Report(const std::vector<UnreadableText>& unreadable) const {
    bool areKept = true;
    for (const auto& [text, reason] : unreadable) {
        Log::ErrorFormat("Unable to deserialize data: {0}", reason);
        // The operator doesn't short-circuit, so the remaining texts are still dumped after one
        // has failed.
        areKept &= Dump(text);
    }
    return areKept;
}

bool DataContainer::Dump(const std::string& text) const {
    Path folder = folders.data / "DataContainerDump";
    // Comparing the lengths first avoids reading files that can't match. A text that is already in
    // the folder counts as kept, so loading the same broken data again adds no further file.
    auto holdsIt = [&](const std::string& name) {
        return Length(folder / name) == text.size() && ReadText(folder / name) == text;
    };
    if (std::ranges::any_of(List(folder), holdsIt)) return true;
    std::string name =
        Format("{0}_{1}", GetClass().ShortName(), engine::ToText(Clock::LocalNow(), "yyyy-MM-dd'T'HH:mm:ss"));
    Path file = folder / (name + ".txt");
    // Keeps earlier dumps from being overwritten: a second text within the same second gets the
    // suffix _2, a third _3.
    for (int i = 2; Exists(file); ++i) file = folder / Format("{0}_{1}.txt", name, i);
    if (FileResult result = WriteText(file, text); !result) {
        Log::Error("Unable to save data dump. Exception:\n" + result.Why());
        return false;
    }
    Log::ErrorFormat("Saved invalid data dump at '{0}'", file.string());
    return true;
}

void DataContainer::SaveProperty(const Ref<PropertyData>& record, bool isImmediate, SaveCallback callback) {
    SaveProperties({record}, isImmediate, std::move(callback));
}

void DataContainer::DeleteAll(Callback callback) {
    // Numbered before anything is deleted, so a save that is still being encoded has a lower
    // number and can't bring its data back.
    wholeContentNumber = NextNumber();
    ForgetRecords();
    provider->DeleteAll(std::move(callback));
}

void DataContainer::ClearProfileData(const std::string& profileIdentifier, Callback callback) {
    // Deleting another profile's data leaves the number alone, so pending saves of this profile
    // still go through.
    if (profileIdentifier == provider->profileIdentifier) wholeContentNumber = NextNumber();
    provider->DeleteProfileData(profileIdentifier, std::move(callback));
}

void DataContainer::Serialize(Described& object, bool isImmediate, TextCallback callback) {
    bool wantsThread = serializeOnThread && !isImmediate;
    std::string text;
    try {
        if (format == SerializationFormat::Json) {
            if (wantsThread) Log::Warning("Serialization on thread is not supported by JSON serializer.");
            text = Json::SerializeToString(object);
        } else if (!wantsThread) {
            text = BinarySerializer::SerializeToString(&object);
        } else {
            // Returns at once, and the callback comes later. The captured reference keeps the
            // container alive until then.
            return BinarySerializer::SerializeToStringAsync(
                &object, [alive = Ref<DataContainer>(this), callback](std::optional<std::string> encoded) {
                    callback(encoded.has_value(),
                             std::move(encoded).value_or("The data could not be encoded."));
                });
        }
    } catch (const std::exception& error) {
        return callback(false, error.what());
    }
    // Called outside the try block, so an exception from the callback isn't taken for an encoding
    // error and answered with a second call.
    callback(true, std::move(text));
}

template <class T>
Ref<T> DataContainer::Deserialize(const std::string& text, std::vector<UnreadableText>& unreadable) const {
    // An empty text gives none without being listed as unreadable, so it is neither logged nor
    // dumped.
    if (text.empty()) return nullptr;
    try {
        Ref<T> result = format == SerializationFormat::Json ? Json::DeserializeFromString<T>(text)
                                                            : BinarySerializer::Deserialize<T>(text);
        if (result) return result;
        unreadable.push_back({text, "the text holds nothing"});
    } catch (const std::exception& error) {
        unreadable.push_back({text, error.what()});
    }
    return nullptr;
}
// The template's body is visible only here, so each type that other source files decode needs its
// own line.
template Ref<Records> DataContainer::Deserialize(const std::string&, std::vector<UnreadableText>&) const;
template Ref<PropertyData> DataContainer::Deserialize(const std::string&, std::vector<UnreadableText>&) const;

Callback DataContainer::WithError(SaveCallback callback, const char* errorOnFailure) {
    // Copies the pointer and not the characters, so the error text must live until the callback
    // has run.
    return [=](bool succeeded) { Tell(callback, succeeded, succeeded ? "" : errorOnFailure); };
}

Ref<ISmartProperty> DataContainer::FindProperty(const std::string& key) {
    if (Ref<PropertyData> record = Load(key)) return record->property;
    Log::Error("Property not found: " + key);
    return nullptr;
}

} // namespace Nembrio::Data
