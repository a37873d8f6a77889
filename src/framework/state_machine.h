// Hierarchical states with a stack of active child states. Updates and events go to the topmost child; a state handles
// them itself only while no child is active.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "base/class_name.h"
#include "base/tracked.h"

struct HotFixEventArgs {
    virtual ~HotFixEventArgs() = default;
    static const HotFixEventArgs Empty;
};
inline const HotFixEventArgs HotFixEventArgs::Empty;

class AbstractState : public Tracked {
public:
    using EventAction = Callback<void(const HotFixEventArgs&)>;

    virtual ~AbstractState() = default;

    AbstractState* Parent() const { return mParent; }

    // Children are permanent, and each needs a unique name.
    AbstractState& AddChild(std::unique_ptr<AbstractState> state, const std::string& name);
    template <class T>
    T& AddChild(const std::string& name = ClassName<T>()) {
        return static_cast<T&>(AddChild(std::make_unique<T>(), name));
    }
    void SetEnterAction(Callback<void()> onEnter) { mOnEnter = std::move(onEnter); }
    void SetUpdateAction(Callback<void(float)> onUpdate) { mOnUpdate = std::move(onUpdate); }
    void SetExitAction(Callback<void()> onExit) { mOnExit = std::move(onExit); }
    // Tests the predicate after each update.
    void SetCondition(Callback<bool()> predicate, Callback<void()> action);

    // Triggering the event throws if its arguments aren't a TEvent.
    template <class TEvent = HotFixEventArgs>
    void SetEvent(const std::string& name, std::type_identity_t<Callback<void(const TEvent&)>> action) {
        AddEvent(name, Unguarded([name, action](const HotFixEventArgs& args) {
                     if (const auto* expected = dynamic_cast<const TEvent*>(&args)) action(*expected);
                     else FailEvent(name, typeid(args), typeid(TEvent));
                 }));
    }

    void ChangeState(const std::string& name);  // replaces the topmost child; no effect if it is already this one
    void PushState(const std::string& name);    // adds an active child on top of the others
    void PopState();
    void Update(float deltaTime);
    void TriggerEvent(const std::string& name, const HotFixEventArgs& args = HotFixEventArgs::Empty);
    void Enter();
    void Exit();  // the exit action of the state itself runs before those of its active children

    AbstractState* GetChildState(const std::string& name) const;  // null if there is no such child
    AbstractState* PeekChildren() const { return mActiveChildren.empty() ? nullptr : mActiveChildren.back(); }

private:
    struct Condition {
        Callback<bool()> predicate;
        Callback<void()> action;
    };

    AbstractState& Child(const std::string& name) const;
    void AddEvent(const std::string& name, EventAction action);
    [[noreturn]] static void FailEvent(const std::string& name, const std::type_info& given,
                                       const std::type_info& expected);

    AbstractState* mParent = nullptr;
    std::map<std::string, std::unique_ptr<AbstractState>> mChildren;
    std::vector<AbstractState*> mActiveChildren;  // topmost last
    Callback<void()> mOnEnter, mOnExit;
    Callback<void(float)> mOnUpdate;
    std::vector<Condition> mConditions;
    std::unordered_map<std::string, EventAction> mEvents;
};

class State : public AbstractState {};
