/*
 * Builds a small state machine from chained calls and runs it through an entry, an event, a
 * condition and an update.
 */
#include "spare/tools/state_machine_builder.h"

#include <gtest/gtest.h>

namespace {

// The handlers capture nothing and write their results here.
std::string calls;

struct Shot : HotFixEventArgs {
    int damage = 0;
};

TEST(StateMachineBuilder, BuildsAWorkingStateMachine) {
    // Each End returns to the enclosing level, so Shoot lies inside Aim, and its second Parent is
    // the machine itself.
    const std::unique_ptr<State> machine =
        StateMachineBuilder()
            .State("Aim")
            .Enter([](State& aim) { aim.PushState("Shoot"); })
            .State("Shoot")
            .Event<Shot>("hit", [](State&, const Shot& hit) { calls += std::to_string(hit.damage) + " "; })
            .Condition([] { return true; }, [](State& shoot) { shoot.Parent()->Parent()->ChangeState("Retreat"); })
            .End()
            .End()
            .State("Retreat")
            .Update([](State&, float seconds) { calls += "retreat " + std::to_string(static_cast<int>(seconds)); })
            .End()
            .Build();
    machine->ChangeState("Aim");
    Shot hit;
    hit.damage = 5;
    machine->TriggerEvent("hit", hit);
    // The first update meets the condition and changes to Retreat, whose own handler first runs in
    // the next one, with 2.
    machine->Update(1);
    machine->Update(2);
    EXPECT_EQ(calls, "5 retreat 2");
}

}  // namespace
