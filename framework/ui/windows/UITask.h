#pragma once

#include "framework/core/worker/Task.h"
#include "framework/ui/windows/UIElement.h"

namespace Nembrio::UI {

// A show or hide that waits its turn. It ends with its request, and a request whose task is dropped fails.
class UITask : public Worker::Task {
    DESCRIBED(UITask)

public:
    const engine::Handle<UIElement>& TargetElement() const { return targetElement; }

    void Execute() final;
    void Abort() final;
    bool IsTheSameAs(const Task& other) const final;
    bool WouldCancel(const Task& other) const final;

protected:
    UITask(engine::Handle<UIElement> element, engine::Ref<ShowHideCallArgs> request);

    virtual void Invoke() = 0;
    virtual bool IsFulfilled() const = 0; // the element is as it asks, or on its way there

private:
    engine::Handle<UIElement> targetElement;
    engine::Ref<ShowHideCallArgs> request;
};

// A waiting show.
class UIShowElementTask final : public UITask {
    DESCRIBED(UIShowElementTask)

public:
    UIShowElementTask(engine::Handle<UIElement> element, const engine::Ref<ShowCallArgs>& args)
        : UITask(element, args), args(args) {}

private:
    void Invoke() override;
    bool IsFulfilled() const override;

    engine::Ref<ShowCallArgs> args;
};

// A waiting hide.
class UIHideElementTask final : public UITask {
    DESCRIBED(UIHideElementTask)

public:
    UIHideElementTask(engine::Handle<UIElement> element, const engine::Ref<HideCallArgs>& args)
        : UITask(element, args), args(args) {}

private:
    void Invoke() override;
    bool IsFulfilled() const override;

    engine::Ref<HideCallArgs> args;
};

} // namespace Nembrio::UI
