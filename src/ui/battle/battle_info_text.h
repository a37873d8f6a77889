// A fading text about an event on a ship: damage, a repair, a skill's name, a buff or a hint.
#pragma once

#include "battle/rules/battle_event_controller.h"

namespace battle {
class UI_BattleDamage;
}

namespace ui {
class Component;
}

class UIBattleInfoText {
public:
    using ColorType = BattleInfoTextColorType;

    UIBattleInfoText();
    void Dispose();
    ui::Component* UIComponent() const;

    void SetDamage(const DamageInfo& damageInfo, const ShipObject* damageSource);
    void SetSkill(const BattleSkillData& skillData);
    void SetBuff(const BattleBuff& buffData);
    void SetHintText(const std::string& hintText, ColorType hintType);
    void SetBuffFailedInfo(bool isDebuff, bool isBlocked);
    void SetIconVisible(bool visible);

    void SetDefaultPosition() { SetPosition(0, 70); }  // below the ship's bar
    void SetPosition(float x, float y);
    void SetPosition(const Vector3& worldPos);

    void Show();
    void Hide();

private:
    void Set(const std::string& text, ColorType color, float size, const std::string& icon = "");

    Ref<battle::UI_BattleDamage> mBattleInfo;
};

// A position relative to a ship.
struct UIDamageHintData {
    Ref<ShipObject> TargetShip;
    Vector3 OffsetToShip{0, 0, 0};

    void Clear() { *this = {}; }
};
