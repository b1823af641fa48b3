/*
 * An abstract interface for counting events: switches and lists for the set-up, a start with two
 * keys, and one method or pair of overloads for each kind of event. It holds no data, so whatever
 * is set here is kept by the implementing class.
 */
#pragma once

#include <string>
#include <vector>

namespace partners {

// The client library of a firm that counts what happens in a game.
class GameStatistics {
public:
    virtual ~GameStatistics() = default;
    // Gives a reference, so the caller has no null to check and nothing to delete.
    static GameStatistics& StandIn();

    virtual void SetInfoLog(bool isOn) = 0;
    virtual void SetVerboseLog(bool isOn) = 0;
    virtual void SetWrapperVersion(std::string version) = 0;
    virtual void SetEngineVersion(std::string version) = 0;
    virtual void SetBuild(std::string version) = 0;
    virtual void SetAvailableDimensions(int number, std::vector<std::string> values) = 0; // 1 to 3
    virtual void SetAvailableCurrencies(std::vector<std::string> currencies) = 0;
    virtual void SetAvailableItemTypes(std::vector<std::string> types) = 0;
    virtual void Start(std::string gameKey, std::string secretKey) = 0;
    virtual void SetEventSubmission(bool isOn) = 0; // on from the start

    virtual void SetDimension(int number, std::string value) = 0;
    virtual void AddDesignEvent(std::string name) = 0;
    // A separate overload, so that an event without a value stays distinct from one whose value is
    // 0. The same holds for the score of a progression event.
    virtual void AddDesignEvent(std::string name, float value) = 0;
    virtual void AddProgressionEvent(int status, std::string progression1, std::string progression2,
                                     std::string progression3) = 0;
    virtual void AddProgressionEvent(int status, std::string progression1, std::string progression2,
                                     std::string progression3, int score) = 0;
    virtual void AddResourceEvent(int flowType, std::string currency, float amount, std::string itemType,
                                  std::string itemId) = 0;
    // The amount is a whole number, unlike that of AddResourceEvent: passing 1.99 would silently
    // become 1.
    virtual void AddBusinessEvent(std::string currency, int amount, std::string itemType, std::string itemId,
                                  std::string cartType, std::string receipt, std::string signature) = 0;
};

} // namespace partners
