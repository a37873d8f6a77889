#include "items/ship_attribute.h"

#include <gtest/gtest.h>

#include "config/ship_info_raw.h"

using enum EnumShipInfoAttr;

TEST(ShipAttribute, ListenersGetTheFinalValueOfAChangedAttribute) {
    ship_info_raw row;
    row.attack = 100;
    row.air_evade = 0.5f;
    ShipAttribute ship;
    ship.SetData(row);
    EXPECT_EQ(ship.GetShipBasicAttribute(AIR_EVADE), 0.5f);
    EXPECT_EQ(ship.GetShipBasicAttribute(ACC_BUFF), 1);
    EXPECT_EQ(ship.GetShipBasicAttribute(EVA_BUFF), 0);

    struct Listener : Tracked {
        std::vector<float> values;
    } listener;
    ship.OnAttributeChangedEvent.Add(&listener, [&](EnumShipInfoAttr attr, float value) {
        if (attr == ATTACK) listener.values.push_back(value);
    });
    ship.UpdateAttributeFixedModifier(ATTACK, 10);
    ship.UpdateAttributePercentModifier(ATTACK, 0.5f);
    ship.SetShipBasicAttribute(HP, 5);
    EXPECT_EQ(listener.values, (std::vector<float>{110, 165}));
}

TEST(ShipAttribute, TakesBackExactlyWhatStacksHaveChanged) {
    ShipAttribute ship;
    ShipAttributeModifierGroupStack buff;
    buff.Enable(ship);  // has no effect yet
    EXPECT_EQ(buff.InstanceCount(), 0);
    buff.AddAttrModifier(SPEED, 4, false);
    buff.AddAttrModifier(SPEED, 0.25f, true);
    buff.Enable(ship);
    buff.AddInstance();
    buff.AddInstance();
    EXPECT_EQ(ship.GetAttributeFixedModifier(SPEED), 12);
    EXPECT_EQ(ship.GetAttributePercentModifier(SPEED), 0.75f);
    buff.RemoveInstance();
    EXPECT_EQ(ship.GetAttributeFixedModifier(SPEED), 8);
    buff.Dispose();
    EXPECT_EQ(ship.CalculateFinalAttribute(SPEED), 0);
    EXPECT_EQ(buff.InstanceCount(), 0);

    ShipAttributeModifierBase modifier(SPEED, 3, false);
    modifier.ApplyAttr();  // not bound to a ship yet
    modifier.Enable(ship);
    modifier.RevertAttr();
    modifier.RevertAttr();
    EXPECT_EQ(ship.GetAttributeFixedModifier(SPEED), 0);
}
