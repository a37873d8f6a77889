#pragma once

#include "ui/framework/ui_view.h"

class ShipSkillData;

namespace ui {
class Controller;
class List;
class Text;
}  // namespace ui

class ShipSkillTipsViewBase : public UIView {
public:
    using UIView::UIView;

    void SetPosition(const Vector2& pos) { mComponent->SetPosition(pos); }
    bool HasBuffer() const { return mHasBuffer; }

    static int GetSkillLvCd(const ShipSkillData& skill);  // returns the turns between two uses

protected:
    struct Parts {
        ui::Text *name, *level, *round;
        ui::Controller *cooldown, *hasBuffs, *isPlayerSkill;
        ui::List *body, *buffCards, *enemyBuffCards;
    };

    // If overrideShipAscend is true, isShipAscended selects the skill's version before or after an ascension.
    // Otherwise, shows the ship's current version, or both if an ascension can still change the skill.
    void FillSkill(const ShipSkillData& skill, bool overrideShipAscend, bool isShipAscended);
    virtual std::string AuraKind(const ShipSkillData&) const { return ""; }

    Parts mParts{};

private:
    enum class Ascension { OfShip, Before, After };

    void SetBaseInfo(const ShipSkillData& skill);
    void SetDesc(const ShipSkillData& skill, Ascension ascension);
    void SetBuffers(const ShipSkillData& skill, Ascension ascension);
    void SetDescWaitAscend(int ascendLevel);

    bool mHasBuffer = false;
};
