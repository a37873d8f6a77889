// Attributes of a ship in battle: basic values, and modifiers from buffs and passives.
#pragma once

#include "base/event.h"
#include "config/attributes.h"

#include <array>
#include <string>
#include <vector>

struct ship_info_raw;

class ShipAttribute {
public:
    Event<EnumShipInfoAttr, float> OnAttributeChangedEvent;  // passes the final value

    void SetData(const ship_info_raw& row);
    const ship_info_raw* RawData() const { return mRawData; }
    std::string PrefabPath() const;

    float GetShipBasicAttribute(EnumShipInfoAttr attr) const { return mAttributesBasic[Index(attr)]; }
    float GetAttributeFixedModifier(EnumShipInfoAttr attr) const { return mAttributesFixedModifier[Index(attr)]; }
    float GetAttributePercentModifier(EnumShipInfoAttr attr) const { return mAttributesPercentModifier[Index(attr)]; }
    float CalculateFinalAttribute(EnumShipInfoAttr attr) const;

    void SetShipBasicAttribute(EnumShipInfoAttr attr, float value);
    void SetAttributeFixedModifier(EnumShipInfoAttr attr, float value);
    void SetAttributePercentModifier(EnumShipInfoAttr attr, float value);  // 0.1 means +10 %
    void UpdateAttributeFixedModifier(EnumShipInfoAttr attr, float delta);
    void UpdateAttributePercentModifier(EnumShipInfoAttr attr, float delta);

private:
    using Values = std::array<float, static_cast<size_t>(EnumShipInfoAttr::COUNT)>;
    static size_t Index(EnumShipInfoAttr attr) { return static_cast<size_t>(attr); }
    void OnAttributeChanged(EnumShipInfoAttr attr);

    const ship_info_raw* mRawData = nullptr;
    Values mAttributesBasic{};
    Values mAttributesFixedModifier{};
    Values mAttributesPercentModifier{};
};

// A change of one attribute, which can be applied several times and reverted exactly.
class ShipAttributeModifierBase {
public:
    ShipAttributeModifierBase(EnumShipInfoAttr attr, float value, bool isPercent)
        : AttrId(attr), IsPercent(isPercent), Value(value) {}

    void Enable(ShipAttribute& set);
    void ApplyAttr();
    void RevertAttr();
    void Dispose();

    EnumShipInfoAttr AttrId;
    bool IsPercent;
    float Value;  // don't change the value while it is applied

private:
    void Add(float value);

    ShipAttribute* mShipAttr = nullptr;
    int mInstanceCount = 0;
};

// The changes of a buff, applied once per stack.
class ShipAttributeModifierGroupStack {
public:
    void AddAttrModifier(EnumShipInfoAttr attr, float value, bool isPercent);
    void Enable(ShipAttribute& set);  // applies the first stack
    void AddInstance();
    void RemoveInstance();
    void Dispose();
    int InstanceCount() const { return mInstanceCount; }

private:
    std::vector<ShipAttributeModifierBase> mModifierGroup;
    int mInstanceCount = 0;
};
