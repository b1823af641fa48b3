#pragma once

#include "engine/base/Bytes.h"
#include "framework/core/serialization/Json.h"

namespace Nembrio::Web {

// What a request carries, and how it travels.
class IWebRequestPayload {
public:
    virtual ~IWebRequestPayload() = default;

    virtual std::string ContentType() const = 0;
    virtual std::string DefaultMethod() const = 0;
    virtual bool AttachToUri() const = 0; // otherwise it is the body

    std::string Payload;
    std::optional<engine::Bytes> BinaryData; // sent in place of the text
};

// Values that travel in the address.
class UrlEncodedPayload final : public IWebRequestPayload {
public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;
    static std::shared_ptr<UrlEncodedPayload> CreateFromDictionary(const Parameters& parameters);

    std::string ContentType() const override { return "application/x-www-form-urlencoded"; }
    std::string DefaultMethod() const override { return "GET"; }
    bool AttachToUri() const override { return true; }
};

// A described value that is posted as JSON.
class JsonPayload final : public IWebRequestPayload {
public:
    template <class T>
    static std::shared_ptr<JsonPayload> CreatePostFromObject(const T& object) {
        return FromText(Serialization::Json::SerializeToString(object));
    }

    std::string ContentType() const override { return "application/json"; }
    std::string DefaultMethod() const override { return "POST"; }
    bool AttachToUri() const override { return false; }

private:
    static std::shared_ptr<JsonPayload> FromText(std::string json);
};

} // namespace Nembrio::Web
