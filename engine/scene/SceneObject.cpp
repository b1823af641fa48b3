/*
 * Keeps the tree of scene objects. The list an object sits in, its parent's children or its
 * scene's roots, owns it. Build makes an object outside that tree, Join puts it in a list and
 * wakes or sleeps it to suit its new surroundings, and Leave hands the owning reference back;
 * moving, cloning and creating children are put together from these. Hooks and the end of
 * components are left to ComponentLife. Changes raise treeVersion up to the root, and place
 * numbers let two siblings be compared without searching their list.
 */
#include "engine/scene/SceneObject.h"

#include "engine/base/Log.h"
#include "engine/scene/Calls.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/ComponentLife.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TreeCopy.h"

namespace engine {

namespace {

constexpr std::int64_t placeGap = std::int64_t(1) << 20; // room to move siblings between others

} // namespace

DESCRIBE(SceneObject) {
    c.Name("SceneObject").METHOD(SetActive);
}

// The result belongs to no scene or parent yet and lives only by the returned reference until Join
// puts it in a list.
Ref<SceneObject> SceneObject::Build(std::string name, const Class& transformClass) {
    static std::int32_t lastId = 0;
    Ref<SceneObject> built = Make<SceneObject>();
    built->name = std::move(name);
    built->id = ++lastId;
    built->Attach(As<Component>(transformClass.Create()));
    return built;
}

// A transform goes to the front of the list, so components[0] is the current one, which Add relies
// on. An earlier transform hands over its pose and moves one place back; ending it is left to the
// caller.
void SceneObject::Attach(Ref<Component> component) {
    static std::uint64_t lastAge = 0;
    component->object = this;
    component->kind = &ComponentClass::Of(*component);
    component->age = ++lastAge;
    if (auto* newTransform = dynamic_cast<engine::Transform*>(component.Get())) {
        if (transform) {
            newTransform->TakePose(*transform);
            newTransform->KeepLocalPosition(transform->localPosition, nullptr);
        }
        transform = newTransform;
        components.insert(components.begin(), std::move(component));
    } else {
        components.push_back(std::move(component));
    }
    MarkTreeChanged();
}

// Raises the version here and on each object above, so an unchanged version on an ancestor tells
// that no change was marked anywhere below it.
void SceneObject::MarkTreeChanged() {
    for (SceneObject* object = this; object; object = object->parent) ++object->treeVersion;
}

// The first sibling gets 1048576, one added after it 2097152, which leaves a wide gap for SetIndex
// to halve.
std::int64_t SceneObject::NextPlace(const std::vector<Ref<SceneObject>>& siblings) {
    return siblings.empty() ? placeGap : siblings.back()->place + placeGap;
}

std::vector<Ref<SceneObject>>& SceneObject::Siblings() const {
    static std::vector<Ref<SceneObject>> none;
    if (parent) return parent->children;
    return scene ? scene->roots : none;
}

void SceneObject::Join(engine::Scene* newScene, SceneObject* newParent) {
    // Must be read before SetScene, which overwrites the old scene. Enter is for objects that had
    // none; a move between scenes doesn't repeat it.
    bool isNew = newScene && !scene;
    parent = newParent;
    // Parent and scene are both set before Siblings is asked, because it picks the list from them.
    SetScene(newScene);
    std::vector<Ref<SceneObject>>& siblings = Siblings();
    place = NextPlace(siblings);
    siblings.push_back(Ref<SceneObject>(this));
    transform->MarkStale();
    if (parent) parent->MarkTreeChanged();
    if (parent) parent->transform->OnChildrenChanged();
    if (isNew) ComponentLife::Enter(*this);
    ComponentLife::FollowParent(*this);
    // An object is active when its own switch is on and its parent is active, or for a root, when
    // the scene is live. A root built into a scene that still loads therefore stays asleep with
    // isActiveSelf true.
    bool becomesActive = isActiveSelf && (parent ? parent->isActive : newScene && newScene->isLive);
    if (becomesActive == isActive) return;
    if (becomesActive)
        ComponentLife::Wake(*this);
    else
        ComponentLife::Sleep(*this);
}

// Leaves parent and scene as they were; Join sets them anew. The caller must keep the result for
// as long as it uses the object, as the list may have held the last reference. Null means that the
// object was in no list.
Ref<SceneObject> SceneObject::Leave() {
    std::vector<Ref<SceneObject>>& siblings = Siblings();
    auto found = std::ranges::find_if(
        siblings, [this](const Ref<SceneObject>& other) { return other.Identity() == Identity(); });
    if (found == siblings.end()) return nullptr;
    Ref<SceneObject> self = std::move(*found);
    siblings.erase(found);
    if (parent) parent->MarkTreeChanged();
    if (parent) parent->transform->OnChildrenChanged();
    return self;
}

void SceneObject::SetScene(engine::Scene* newScene) {
    // A subtree shares one scene, so when this object is already there, nothing below it needs a
    // visit.
    if (scene == newScene) return;
    scene = newScene;
    for (const Ref<SceneObject>& child : children) child->SetScene(newScene);
}

void SceneObject::SetName(std::string newName) {
    name = std::move(newName);
}

void SceneObject::SetTag(std::string newTag) {
    tag = std::move(newTag);
}

void SceneObject::SetLayer(int newLayer, bool childrenToo) {
    Check(newLayer >= 0 && newLayer < 32, "a layer is a number from 0 to 31");
    layer = std::int8_t(newLayer);
    transform->MarkStale(); // who watches the object looks at its layer too
    if (!childrenToo) return;
    for (const Ref<SceneObject>& child : children) child->SetLayer(newLayer, true);
}

// Goes up to the root and joins the names on the way back: Gate below the root Town gives
// "Town/Gate". The scene's name is no part of it.
std::string SceneObject::Path() const {
    return parent ? parent->Path() + "/" + name : name;
}

// Switching on below an inactive parent, or in a scene that isn't live, only records the wish;
// Wake is called when the surroundings are active too.
void SceneObject::SetActive(bool active) {
    if (isActiveSelf == active) return;
    isActiveSelf = active;
    if (parent) parent->MarkTreeChanged();
    if (!active)
        ComponentLife::Sleep(*this);
    else if (parent ? parent->isActive : scene && scene->isLive)
        ComponentLife::Wake(*this);
}

void SceneObject::SetParent(Handle<SceneObject> newParent, bool keepWorldPose) {
    if (newParent.Get() == parent) return;
    // IsBelow also answers true for the object itself. A loop of parents would keep every walk to
    // the root from ending.
    Check(!newParent || !newParent->IsBelow(*this), "an object can't be below itself");
    // The world pose is read while the old parent still applies, then turned into a local one
    // against the new parent before Join.
    Vector3 position = transform->Position();
    Quaternion rotation = transform->Rotation();
    Vector3 scale = transform->Scale();
    Ref<SceneObject> self = Leave();
    if (keepWorldPose) {
        const engine::Transform* above = newParent ? newParent->transform : nullptr;
        transform->KeepPose(position, rotation, above);
        transform->KeepScale(scale, above);
    }
    // Without a new parent the object becomes a root of the scene it is in.
    Join(newParent ? newParent->scene : scene, newParent.Get());
}

int SceneObject::Index() const {
    const std::vector<Ref<SceneObject>>& siblings = Siblings();
    auto found = std::ranges::find_if(
        siblings, [this](const Ref<SceneObject>& other) { return other.Identity() == Identity(); });
    return int(found - siblings.begin());
}

void SceneObject::SetIndex(int index) {
    std::vector<Ref<SceneObject>>& siblings = Siblings();
    int old = Index();
    index = std::clamp(index, 0, int(siblings.size()) - 1);
    if (index == old) return;
    auto begin = siblings.begin();
    // Moves the one object and shifts those between by one. In A B C D, taking D to 1 gives A D B
    // C, and taking A to 2 gives B C A D.
    if (index < old)
        std::rotate(begin + index, begin + old, begin + old + 1);
    else
        std::rotate(begin + old, begin + old + 1, begin + index + 1);
    if (parent) parent->transform->OnChildrenChanged();
    // The new place is halfway between the neighbours: 1048576 and 2097152 give 1572864. At the
    // front the lower bound is 0; at the end the upper one is set so that the result is one gap
    // behind the last.
    std::int64_t before = index > 0 ? siblings[index - 1]->place : 0;
    std::int64_t after =
        index + 1 < int(siblings.size()) ? siblings[index + 1]->place : before + 2 * placeGap;
    place = before + (after - before) / 2;
    if (place > before && place < after) return;
    // Neighbours such as 5 and 6 leave no number between them, as halving gives 5 again. Then all
    // siblings are numbered afresh in list order, one gap apart.
    std::int64_t last = 0;
    for (const Ref<SceneObject>& sibling : siblings) sibling->place = last += placeGap;
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* object = this; object; object = object->parent) {
        if (object == &other) return true;
    }
    return false;
}

// Within one scene, lifts the deeper object to the depth of the other, then climbs with both until
// they are siblings, whose places decide. For Town/Gate/Lock and Town/Wall the depths are 2 and 1,
// so Gate is compared with Wall.
bool SceneObject::IsBefore(const SceneObject& other) const {
    if (scene != other.scene) return scene->order < other.scene->order;
    auto depthOf = [](const SceneObject* object) {
        int depth = 0;
        while ((object = object->parent)) ++depth;
        return depth;
    };
    const SceneObject* a = this;
    const SceneObject* b = &other;
    int depthA = depthOf(a), depthB = depthOf(b);
    for (int i = depthB; i < depthA; ++i) a = a->parent;
    for (int i = depthA; i < depthB; ++i) b = b->parent;
    // One holds the other, and the upper one comes first. An object is not before itself, since
    // the depths are equal.
    if (a == b) return depthA < depthB;
    // Ends at the roots at the latest, where both parents are null.
    while (a->parent != b->parent) {
        a = a->parent;
        b = b->parent;
    }
    return a->place < b->place;
}

Handle<SceneObject> SceneObject::CreateChild(std::string childName) {
    Ref<SceneObject> child = Build(std::move(childName));
    // Set before Join, which may already wake the child.
    child->layer = layer;
    child->Join(scene, this);
    return child;
}

// Without a new parent the copy goes beside the original, at the end of the same list.
Handle<SceneObject> SceneObject::Clone(Handle<SceneObject> newParent) const {
    Ref<SceneObject> copy = TreeCopy(*this).Make();
    SceneObject* target = newParent ? newParent.Get() : parent;
    copy->Join(target ? target->scene : scene, target);
    return copy;
}

// Only marks the object, now or after the delay, and leaves it in the tree; DestroyNow ends it and
// takes it out within the call.
void SceneObject::Destroy(float afterSeconds) {
    if (afterSeconds > 0) {
        After(afterSeconds, Delegate<void()>(this, [this] { Destroy(); }));
    } else {
        ComponentLife::Mark(*this);
    }
}

void SceneObject::DestroyNow() {
    if (IsDestroyed()) return;
    // Leave gives up the list's reference, so this one keeps the object alive until the method
    // returns.
    Ref<SceneObject> self(this);
    ComponentLife::End(*this);
    Leave();
}

void SceneObject::KeepForGood() {
    Check(!parent, "only a root object can be kept for good");
    scenes.Kept().Adopt(*this);
}

Handle<Component> SceneObject::Add(const Class& componentClass) {
    Ref<Component> component =
        componentClass.DerivesFrom<Component>() ? As<Component>(componentClass.Create()) : nullptr;
    if (!component) {
        LogError(componentClass.Name() + " can't be added to " + Path() +
                 ": it is no component or can't be made");
        return nullptr;
    }
    // Fetched before Attach puts the new transform in front, and ended only afterwards, so its
    // pose can be taken over and the object is never without a transform.
    Ref<Component> oldTransform =
        component->GetClass().DerivesFrom<engine::Transform>() ? components[0] : nullptr;
    Attach(component);
    if (oldTransform) oldTransform->DestroyNow();
    // The same order as in Join: a component enters first and wakes after, and on an inactive
    // object it doesn't wake yet.
    if (scene) ComponentLife::Enter(*component);
    if (isActive) ComponentLife::Wake(*component);
    return component;
}

Handle<Component> SceneObject::Add(std::string_view className) {
    if (const Class* found = Registry::FindAny(className)) return Add(*found);
    LogError("there is no component " + std::string(className) + " to add to " + Path());
    return nullptr;
}

// Gives the first match in list order. Derived classes match too, while dying components and empty
// places are passed over.
Component* SceneObject::Get(const Class& wanted) const {
    for (const Ref<Component>& component : components) {
        if (component && !component->isDying && component->GetClass().DerivesFrom(wanted))
            return component.Get();
    }
    return nullptr;
}

// Runs over the list itself, not a copy, so the visitor must not add or remove components of this
// object.
void SceneObject::VisitOwn(const Class& wanted, const Visitor& visitor) const {
    for (const Ref<Component>& component : components) {
        if (component && !component->isDying && component->GetClass().DerivesFrom(wanted))
            visitor(*component);
    }
}

// Dying objects are hidden from living searchers, but one that is dying itself still finds the
// others that go with it.
bool SceneObject::IsFoundBy(const SceneObject& searcher, bool inactiveToo) const {
    return (!isDying || searcher.isDying) && (inactiveToo || CountsAsActive());
}

// Looks at the object itself, then goes down child by child, each branch to its end. An object
// that can't be found hides its whole branch.
Component* SceneObject::FirstBelow(const Class& wanted, bool inactiveToo, const SceneObject& searcher) const {
    if (!IsFoundBy(searcher, inactiveToo)) return nullptr;
    if (Component* own = Get(wanted)) return own;
    for (const Ref<SceneObject>& child : children) {
        if (Component* found = child->FirstBelow(wanted, inactiveToo, searcher)) return found;
    }
    return nullptr;
}

void SceneObject::VisitBelow(const Class& wanted, bool inactiveToo, const SceneObject& searcher,
                             const Visitor& visitor) const {
    if (!IsFoundBy(searcher, inactiveToo)) return;
    VisitOwn(wanted, visitor);
    for (const Ref<SceneObject>& child : children) {
        child->VisitBelow(wanted, inactiveToo, searcher, visitor);
    }
}

Component* SceneObject::GetBelow(const Class& wanted, bool inactiveToo) const {
    return FirstBelow(wanted, inactiveToo, *this);
}

Component* SceneObject::GetAbove(const Class& wanted, bool inactiveToo) const {
    for (const SceneObject* object = this; object; object = object->parent) {
        // Going up, an object that can't be found is only passed over and the search goes on above
        // it.
        if (!object->IsFoundBy(*this, inactiveToo)) continue;
        if (Component* found = object->Get(wanted)) return found;
    }
    return nullptr;
}

// Follows a path step by step; empty steps and "." stay in place, and an empty path gives the
// object itself. From Town/Gate, "../Wall" goes to Town and then to its child Wall. Inactive
// objects are found too. Above a root stands the list of the scene's roots: a name may follow
// there, but ending there or going higher gives null.
Handle<SceneObject> SceneObject::Child(std::string_view path) const {
    const SceneObject* object = this; // none: among the roots of the scene
    const std::vector<Ref<SceneObject>>* below = &children;
    while (!path.empty()) {
        std::string_view step = path.substr(0, path.find('/'));
        // Takes the slash along with the step. The last step has none behind it, so the length is
        // capped: for "Gate" 4 is removed, not 5.
        path.remove_prefix(std::min(path.size(), step.size() + 1));
        if (step.empty() || step == ".") continue;
        if (step == "..") {
            if (!object) return nullptr;
            // The list is taken before object moves up, since Siblings is asked of the lower one.
            below = &object->Siblings();
            object = object->parent;
            continue;
        }
        auto found = std::ranges::find_if(*below, [&](const Ref<SceneObject>& child) {
            return child->name == step && child->IsFoundBy(*this, true);
        });
        if (found == below->end()) return nullptr;
        object = found->Get();
        below = &object->children;
    }
    return const_cast<SceneObject*>(object);
}

// Tests its own name first, then each branch to its end, so an early deep match wins over a later
// direct child.
Handle<SceneObject> SceneObject::FindBelow(std::string_view wanted) const {
    if (name == wanted) return const_cast<SceneObject*>(this);
    for (const Ref<SceneObject>& child : children) {
        if (!child->IsFoundBy(*this, true)) continue;
        if (Handle<SceneObject> found = child->FindBelow(wanted)) return found;
    }
    return nullptr;
}

void SceneObject::Send(std::string_view method, const Value& argument) {
    bool isKnown = false;
    // The copy also holds references, so a component removed by one call stays alive until the
    // loop is over. Each component that knows the method gets it, not just the first.
    for (const Ref<Component>& component : std::vector(components)) { // a call may change the list
        if (component && CallMethod(*component, method, argument)) isKnown = true;
    }
    if (!isKnown) LogWarning("no component of " + Path() + " has a method " + std::string(method));
}

} // namespace engine
