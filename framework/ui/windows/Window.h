#pragma once

#include "framework/ui/windows/UIElement.h"

namespace engine {
class CanvasGroup;
}

namespace Nembrio::UI {

// An element that the UI service knows by its key, and that the hierarchy puts in its place among the others.
class Window : public UIElement, public virtual IWindow {
    DESCRIBED(Window)

public:
    std::string alternativeCanvas; // empty: the main one
    std::string groupIdentifier;
    bool useWindowPool = false; // each show takes a copy of it

    const std::string& Key() const final { return key; }
    const std::string& SourceScene() const final { return sourceScene; }
    const std::string& Group() const override { return groupIdentifier; }
    int HierarchyPower() const override { return 1; }
    int RenderLayer() const override { return 0; }
    int RenderOffset() const override { return 0; }
    engine::Handle<engine::Canvas> Canvas() const final { return canvas; }
    engine::Handle<engine::CanvasGroup> CanvasGroup() const { return canvasGroup; }

    virtual void SetKey(const std::string& newKey); // refused when it is empty or taken
    void SetKeyInternal(const std::string& newKey); // unchecked
    void SetSourceScene(std::string sceneName);
    void SetCanvas(engine::Handle<engine::Canvas> newCanvas) { canvas = newCanvas; }

    bool IsInstance() const { return isInstance; } // of a pool
    void MarkAsInstance() { isInstance = true; }
    bool IsPoolOrigin() const { return useWindowPool && !isInstance; }
    // Of the pool of an origin; any other window answers itself.
    template <class T = Window>
    engine::Handle<T> GetNewWindowInstance() {
        return engine::As<T>(NewInstance());
    }
    template <class T = Window>
    engine::Handle<T> GetLastWindowInstance() { // none while none is in use
        return engine::As<T>(LastInstance());
    }

    using UIElement::Enable;
    using UIElement::Hide;
    using UIElement::Show;
    void Show(const engine::Ref<ShowCallArgs>& args) override;
    void Hide(const engine::Ref<HideCallArgs>& args) override;
    void Enable(EnableCallArgs args) override;
    void Drop(Callback callback = nullptr) final;

    void BindToHierarchy(engine::Handle<Hierarchy> parent, int layer, bool resetWindowPosition) override;

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;
    void OnHidden() override;
    void OnElementEnabled() override;
    void OnElementDisabled() override;
    virtual void OnPatched() {} // the settings have changed while it is open, so it fills itself anew

    void InitializeInternal() override;
    void HideSuccessful(const engine::Ref<HideCallArgs>& args) override;
    void AfterHide() override;
    void LogElementEvent(const std::string& message) const override;

private:
    engine::Handle<Window> NewInstance();
    engine::Handle<Window> LastInstance();
    void ReturnToPoolIfIdle();
    void SetInteractable(bool on);

    std::string key;
    std::string sourceScene;
    engine::Handle<engine::Canvas> canvas;
    engine::Handle<engine::CanvasGroup> canvasGroup;
    engine::Subscription patches; // while it is open
    bool isInstance = false;
};

} // namespace Nembrio::UI
