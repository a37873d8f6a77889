// Builds a state machine with a tree of calls:
//
//     const std::unique_ptr<State> machine = StateMachineBuilder()
//         .State("Aim").Enter(…)
//             .State("Shoot").Event("HIT", …).End()
//         .End()
//         .State<Retreat>().Update(…).End()
//         .Build();
#pragma once

#include <memory>
#include <string>

#include "framework/state_machine.h"

// Sets up one state; End() returns the parent's builder.
template <class T, class Parent>
class StateBuilder {
public:
    // Adds the state to its parent right away, so it exists even if nothing is set up on it.
    StateBuilder(Parent parent, AbstractState& parentState, const std::string& name)
        : mParent(parent), mState(&parentState.AddChild<T>(name)) {}

    // Parent is the plain StateBuilder type here, so the child keeps a copy of this builder. The
    // copy that End() returns still points to the same state. The type is written ::State because
    // this method hides its name.
    template <class Child = ::State>
    StateBuilder<Child, StateBuilder> State(const std::string& name = ClassName<Child>()) {
        return {*this, *mState, name};
    }

    StateBuilder& Enter(Callback<void(T&)> onEnter) {
        mState->SetEnterAction(OnState(onEnter));
        return *this;
    }
    StateBuilder& Exit(Callback<void(T&)> onExit) {
        mState->SetExitAction(OnState(onExit));
        return *this;
    }
    StateBuilder& Update(Callback<void(T&, float)> onUpdate) {
        mState->SetUpdateAction(
            Unguarded([state = mState, onUpdate](float deltaTime) { onUpdate(*state, deltaTime); }));
        return *this;
    }
    // The predicate gets no state, unlike the action.
    StateBuilder& Condition(Callback<bool()> predicate, Callback<void(T&)> action) {
        mState->SetCondition(predicate, OnState(action));
        return *this;
    }
    // std::type_identity_t keeps TEvent from being deduced from the action, so that a lambda
    // converts to the callback. Name the event type explicitly if it isn't the default.
    template <class TEvent = HotFixEventArgs>
    StateBuilder& Event(const std::string& name, std::type_identity_t<Callback<void(T&, const TEvent&)>> action) {
        mState->template SetEvent<TEvent>(
            name, Unguarded([state = mState, action](const TEvent& args) { action(*state, args); }));
        return *this;
    }

    Parent End() const { return mParent; }
    T& GetState() const { return *mState; }

private:
    // The action can't outlive the state, because the state owns it.
    Callback<void()> OnState(Callback<void(T&)> action) const {
        // Captures the state and not the builder, which is usually a temporary that is gone after
        // the statement.
        return Unguarded([state = mState, action] { action(*state); });
    }

    Parent mParent;
    T* mState;
};

class StateMachineBuilder {
public:
    // Parent is a reference here, so End() returns this very builder, whose root Build() needs.
    template <class T = ::State>
    StateBuilder<T, StateMachineBuilder&> State(const std::string& name = ClassName<T>()) {
        return {*this, *mRootState, name};
    }

    // Gives the root away, so call it once and last: State() would have no root to add to.
    std::unique_ptr<::State> Build() { return std::move(mRootState); }

private:
    std::unique_ptr<::State> mRootState = std::make_unique<::State>();
};
