// Tables of cases for actions that change hit points.
#pragma once

#include "battle/battle_test.h"

struct HpCase {
    const char* what;
    std::string action;  // columns of its row
    std::vector<float> hp;
    std::function<void()> prepare = nullptr;  // called after the battle has started
};

inline void ExpectNear(const std::vector<float>& values, const std::vector<float>& expected, float tolerance = 0.01f) {
    ASSERT_EQ(values.size(), expected.size());
    for (size_t i = 0; i < values.size(); ++i) EXPECT_NEAR(values[i], expected[i], tolerance) << "of ship " << i;
}

inline void SetAttribute(ShipObject& ship, Attr attr, float value) { ship.Data().SetShipBasicAttribute(attr, value); }

struct HpCasesTest : BattleTest {
    // In each case the first own ship runs the action on all enemies. Expected are its own hit points, then theirs.
    void Check(const std::string& rows, const TestShip& host, const std::vector<TestShip>& foes,
               const std::vector<HpCase>& cases) {
        for (const HpCase& c : cases) {
            SCOPED_TRACE(c.what);
            Rows(rows + "\nskill_action id=1 " + c.action);
            Begin({host}, foes);
            if (c.prepare) c.prepare();
            Act({1}, Own(0), Foe(0).OwnSide());
            ExpectNear(AllHp(), c.hp);
        }
    }

    std::vector<float> AllHp() const {
        std::vector<float> hp = OwnHp();
        std::ranges::copy(FoeHp(), std::back_inserter(hp));
        return hp;
    }
};
