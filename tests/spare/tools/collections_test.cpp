/*
 * Tests four small helpers for the rules their users depend on: the order of keys and values, the
 * reuse of memory and objects, a fixed capacity, and the moment an object is released.
 */
#include <gtest/gtest.h>

#include "spare/tools/fixed_list_on_stack.h"
#include "spare/tools/multi_map.h"
#include "spare/tools/recyclable_queue.h"
#include "spare/tools/weak_reference_object.h"

TEST(MultiMap, KeepsKeysInOrderWhileTheyHaveValues) {
    MultiMap<int, char> map;
    EXPECT_THROW(map.FirstKey(), std::out_of_range);
    // The pairs come unsorted and with a duplicate, which is kept: key 2 holds a, c, a.
    for (const auto& [key, value] : {std::pair{2, 'a'}, {1, 'b'}, {2, 'c'}, {2, 'a'}}) map.Add(key, value);
    EXPECT_EQ(map.FirstKey(), 1);
    EXPECT_FALSE(map.Remove(1, 'a'));
    EXPECT_TRUE(map.Remove(2, 'a'));
    // Remove takes out the first match alone, so a, c, a becomes c, a.
    EXPECT_EQ(map.GetAll(2), (std::vector{'c', 'a'}));

    // Remembers the storage of key 1. Once its last value is gone, the list is kept and given to
    // the next new key, 5, at the same address.
    const char* const memory = map[1]->data();
    EXPECT_TRUE(map.Remove(1, 'b'));
    // A key disappears with its last value; looking it up then gives null or zero instead of
    // throwing.
    EXPECT_EQ(map[1], nullptr);
    EXPECT_EQ(map.GetOne(1), 0);
    EXPECT_FALSE(map.Remove(1));
    map.Add(5, 'd');
    EXPECT_EQ(map.GetAll(5), std::vector{'d'});
    EXPECT_EQ(map[5]->data(), memory);
    EXPECT_TRUE(map.Remove(2));
    EXPECT_EQ(map.Count(), 1u);
}

TEST(FixedListOnStack, TakesTenAtMost) {
    // A capacity of 0 stands for the full ten, 3 is taken as it is, and 20 is cut to ten.
    for (const auto& [capacity, room] : {std::pair{0, 10}, {3, 3}, {20, 10}}) {
        auto list = FixedListOnStack<int>(capacity).Init();
        for (int i = 1; i <= room; ++i) list.Add(i);
        EXPECT_THROW(list.Add(0), std::out_of_range);
        EXPECT_THROW(list[-1], std::out_of_range);
        EXPECT_EQ(list.Count(), room);
        EXPECT_EQ(list[2], 3);
        list.Clear();
        EXPECT_EQ(list.Count(), 0);
        // Index 2 can still be read after Clear, as access follows the capacity and not the count,
        // but the old value is gone.
        EXPECT_EQ(list[2], 0);
    }
}

TEST(WeakReferenceObject, ReleasesItsObjectWithTheLastUserOrByForce) {
    for (const bool byForce : {false, true}) {
        auto object = std::make_shared<int>(7);
        const std::weak_ptr<int> watched = object;
        // The pointer is moved in, so that the holder is the sole owner and the weak pointer shows
        // the release.
        WeakReferenceObject<int> holder(std::move(object));
        for (int i = 0; i < 2; ++i) EXPECT_EQ(*holder.GetObject(), 7);
        // The creator counts as a user besides the two GetObject calls. Two of three Dispose calls
        // therefore leave the object alive, while ForceDispose ends it with all three outstanding.
        for (int i = 0; i < (byForce ? 0 : 2); ++i) holder.Dispose();
        EXPECT_FALSE(watched.expired());
        byForce ? holder.ForceDispose() : holder.Dispose();
        EXPECT_TRUE(watched.expired());
        EXPECT_TRUE(holder.Disposed());
    }
    EXPECT_THROW(WeakReferenceObject<int>(nullptr), std::invalid_argument);
}

TEST(HotfixRecyclableQueue, ReusesTheOldestObjectFirst) {
    std::string cleared;
    HotfixRecyclableQueue<char> queue(Unguarded([&](char& object) { cleared += object; }));
    for (const char object : {'x', 'y', 'z'}) queue.RecycleObject(std::make_unique<char>(object));
    EXPECT_EQ(*queue.GetNewObject(), 'x');
    queue.Clear();
    // Objects are cleared when they are recycled, giving xyz, and Clear does it again for the two
    // still waiting, y and z.
    EXPECT_EQ(cleared, "xyzyz");
    // An empty queue makes a new object, here a zero character.
    EXPECT_EQ(*queue.GetNewObject(), 0);
}
