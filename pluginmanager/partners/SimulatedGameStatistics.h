/*
 * Turns the calls of the GameStatistics interface into notes under the method's own name, followed
 * by the arguments in their order. Nothing is sent, checked or remembered here beyond that note,
 * so calls may come in any order, even before Start. Whoever reads the notes depends on these
 * names and on the order of the arguments.
 */
#pragma once

#include "pluginmanager/partners/GameStatistics.h"
#include "pluginmanager/partners/SimulatedPartner.h"

namespace partners {

// Notes what it is told.
class SimulatedGameStatistics : public GameStatistics, public SimulatedPartner {
public:
    static SimulatedGameStatistics& Get();

    void SetInfoLog(bool isOn) override { Note("SetInfoLog", isOn); }
    void SetVerboseLog(bool isOn) override { Note("SetVerboseLog", isOn); }
    void SetWrapperVersion(std::string version) override { Note("SetWrapperVersion", version); }
    void SetEngineVersion(std::string version) override { Note("SetEngineVersion", version); }
    void SetBuild(std::string version) override { Note("SetBuild", version); }
    // The number tells which dimension the list belongs to; SetDimension does not compare its
    // value with this list.
    void SetAvailableDimensions(int number, std::vector<std::string> values) override {
        Note("SetAvailableDimensions", number, values);
    }
    void SetAvailableCurrencies(std::vector<std::string> currencies) override {
        Note("SetAvailableCurrencies", currencies);
    }
    void SetAvailableItemTypes(std::vector<std::string> types) override {
        Note("SetAvailableItemTypes", types);
    }
    void Start(std::string gameKey, std::string secretKey) override { Note("Start", gameKey, secretKey); }
    void SetEventSubmission(bool isOn) override { Note("SetEventSubmission", isOn); }

    void SetDimension(int number, std::string value) override { Note("SetDimension", number, value); }
    void AddDesignEvent(std::string event) override { Note("AddDesignEvent", event); }
    // Both overloads note the same name, so an event with a value is told apart by its extra
    // argument alone.
    void AddDesignEvent(std::string event, float value) override { Note("AddDesignEvent", event, value); }
    void AddProgressionEvent(int status, std::string progression1, std::string progression2,
                             std::string progression3) override {
        Note("AddProgressionEvent", status, progression1, progression2, progression3);
    }
    // Noted like the overload without a score, with the score as the last argument; a score of 0
    // is therefore not the same as none.
    void AddProgressionEvent(int status, std::string progression1, std::string progression2,
                             std::string progression3, int score) override {
        Note("AddProgressionEvent", status, progression1, progression2, progression3, score);
    }
    // flowType is noted as the bare number, without a check that it is a known one.
    void AddResourceEvent(int flowType, std::string currency, float amount, std::string itemType,
                          std::string itemId) override {
        Note("AddResourceEvent", flowType, currency, amount, itemType, itemId);
    }
    void AddBusinessEvent(std::string currency, int amount, std::string itemType, std::string itemId,
                          std::string cartType, std::string receipt, std::string signature) override {
        Note("AddBusinessEvent", currency, amount, itemType, itemId, cartType, receipt, signature);
    }

private:
    SimulatedGameStatistics() : SimulatedPartner("GameStatistics") {}
};

} // namespace partners
