#pragma once

#include "game/missions/finish/FinishConditionElement.h"

namespace GameFinishMonitor {

class GameFinishController;

// Something that must come true before a level is over.
class IFinishCondition {
public:
    virtual ~IFinishCondition() = default;

    virtual void OnProgressChanged() = 0;
    virtual bool IsConditionMet() = 0;
    virtual void OnConditionMet() = 0;
};

// Judges all elements of one kind in a level. The first of them makes it.
class ConditionController : public engine::Component, public IFinishCondition {
    DESCRIBED(ConditionController)

public:
    using Element = engine::Handle<FinishConditionElement>;

    engine::Event<> ProgressChanged;
    engine::Event<> ConditionStarted; // its stage has come
    engine::Event<> ConditionPutOff;  // a rewind has led back to an earlier stage
    engine::Event<> ConditionMet;
    engine::Event<> ConditionMissed; // the player tries a later stage first

    virtual int Priority() const = 0;        // the higher comes first
    virtual Element NextElement() const = 0; // where the player should head

    const engine::Handle<GameFinishController>& FinishController() const { return finishController; }
    void SetFinishController(engine::Handle<GameFinishController> controller); // none changes nothing
    bool IsInitialized() const { return bool(finishController); }

    virtual void RegisterElement(const Element& element);
    int Count() const { return int(elements.size()); }
    Element LastElement() const { return elements.empty() ? nullptr : elements.back(); }
    template <class T>
    engine::Handle<T> GetElement(int index) const { // none when it is of another class
        return engine::As<T>(elements.at(std::size_t(index)));
    }

    virtual bool CanMoveToNextStep();
    bool NextProgressStep(FinishConditionElement& element); // the player is in it; true when that counts

    void OnProgressChanged() final { ProgressChanged.Raise(); }
    void OnConditionMet() final;
    void OnConditionStarted() { ConditionStarted.Raise(); }
    void OnConditionPutOff() { ConditionPutOff.Raise(); }
    void OnConditionMissed();

    void OnStarted() override;

protected:
    virtual void Init() { ClearEmptyElements(); }
    virtual void InitGameFinishController() = 0;
    virtual bool CheckElement(FinishConditionElement&) { return true; }
    void ClearEmptyElements();

    std::vector<Element> elements;
    Element activeElement; // the last one that counted

private:
    engine::Handle<GameFinishController> finishController;
};

} // namespace GameFinishMonitor
