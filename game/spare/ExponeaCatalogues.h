#pragma once

#include "game/common/catalogues/Catalogue.h"
#include "game/common/properties/BrimHoltProperty.h"

// The vocabulary of the statistics, for those who read them. The reporter does not look at it.
namespace Lotmark::Analytics {

// The description of one kind of event.
class ExponeaEvent : public Item {
    DESCRIBED(ExponeaEvent)

public:
    std::string id;
    std::string displayName;
    int eventPriority = 0;
    std::vector<std::string> parametersIds;
    std::string description;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return displayName; }
};

// The description of one value that events carry.
class ExponeaParameter : public BrimHoltProperty {
    DESCRIBED(ExponeaParameter)

public:
    bool includedInEveryCall = false;
    int priority = 0;
    std::string attributeName;

    ExponeaParameter() = default;
    ExponeaParameter(std::string key, PropertyType type, std::string defaultText, bool isMultiplayer,
                     int priority)
        : BrimHoltProperty(std::move(key), type, std::move(defaultText), isMultiplayer), priority(priority) {}
};

// The events as they are configured.
class ExponeaEventsConfigNode : public ItemsConfigNode<ExponeaEvent> {
    DESCRIBED(ExponeaEventsConfigNode)

public:
    static constexpr std::string_view configKey = "lotmark_ExponeaEventsConfig";
    std::string Key() const override { return std::string(configKey); }
    static std::vector<std::string> GetIds();
};

// The parameters as they are configured.
class ExponeaParametersConfigNode : public ItemsConfigNode<ExponeaParameter> {
    DESCRIBED(ExponeaParametersConfigNode)

public:
    static constexpr std::string_view configKey = "lotmark_ExponeaParametersConfig";
    std::string Key() const override { return std::string(configKey); }
    static std::vector<std::string> GetIds();
};

// The catalogue of events.
class ExponeaEvents : public Catalogue<ExponeaEvents, ExponeaEventsConfigNode> {
    DESCRIBED(ExponeaEvents)
};

// The catalogue of parameters.
class ExponeaParameters : public Catalogue<ExponeaParameters, ExponeaParametersConfigNode> {
    DESCRIBED(ExponeaParameters)
};

} // namespace Lotmark::Analytics
