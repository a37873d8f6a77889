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

    // With overrideShipAscend, isShipAscended selects the version to show. Otherwise, the version depends on the ship,
    // and a skill that an ascension will change shows both versions.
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
