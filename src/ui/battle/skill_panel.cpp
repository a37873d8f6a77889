/*
 * Fills a list with buttons for a ship's skills and keeps track of the selected one.
 * LoadCurrentShipSkills makes buttons that choose a skill: a tap moves the highlight and then sets
 * the current skill in the ship's SkillManager. LoadShipSkills makes buttons that only show a
 * tooltip. Both record the buttons in mSkillBtnMap, through which cooldown updates find them.
 * Tooltips appear only after InitSkillTipView.
 */
#include "ui/battle/skill_panel.h"

#include "battle/rules/ship_object.h"
#include "battle/skills/actions/skill_action_base.h"
#include "engine/ui/touches.h"
#include "ui/battle/UI_ShipSkill_Panel.h"
#include "ui/battle/skill_icon.h"
#include "ui/battle/skill_tip_view.h"

namespace {

// Returns whether the skill would have no effect, because it only deals damage to enemies with the debuff "corrosion",
// and none has it.
bool IsWasted(const BattleSkillData& skill) {
    bool hasDetonation = false;
    for (const auto& component : skill.ComponentList())
        for (const auto& action : component->Actions()) {
            const SkillActionType type = action->Type();
            // One normal attack is enough to make the skill useful without the debuff, so the
            // search ends here.
            if (type == SkillActionType::NormalAttack) return false;
            // Goes on searching after a match, because a later action may be a normal attack.
            hasDetonation |= type == SkillActionType::DirectlyDamageByAcid;
        }
    // If no enemy is left, none_of is true, and such a skill counts as wasted.
    return hasDetonation && std::ranges::none_of(Living(skill.HostShip()->RivalSide()), [](const ShipObject* enemy) {
               return enemy->HasStateTag(StateTagType::Acid);
           });
}

}  // namespace

UIBattleSkillPanel::UIBattleSkillPanel(battle::UI_ShipSkill_Panel& panel)
    : mSkillPanel(&panel), mSkillIconList(panel.m_list_shipskill) {
    HideSkillPanel();
}

void UIBattleSkillPanel::InitSkillTipView(UIBattleSkillTipView& skillTipView) {
    mSkillTipView = &skillTipView;
    // Listens to every touch, not just those on the panel, so that a touch elsewhere can close the
    // tooltip. Dispose must remove this, as the Touches instance is shared.
    ui::Touches::Instance().onBegin.Add(this, &UIBattleSkillPanel::OnBlankClicked);
}

void UIBattleSkillPanel::Dispose() {
    ClearBtnMap();
    ui::Touches::Instance().onBegin.Remove(this);
}

bool UIBattleSkillPanel::IsVisible() const { return mSkillPanel && mSkillPanel->Visible(); }

void UIBattleSkillPanel::ShowSkillPanel() {
    if (mSkillPanel) mSkillPanel->SetVisible(true);
    // Brings the buttons up to date with changes that took place while the panel was hidden.
    UpdateSkillCds();
}

void UIBattleSkillPanel::HideSkillPanel() {
    if (mSkillPanel) mSkillPanel->SetVisible(false);
}

// --- Buttons

void UIBattleSkillPanel::LoadCurrentShipSkills(ShipObject& shipObj) {
    constexpr float kHoldForTips = 0.2f;
    mSkillIconList->RemoveChildrenToPool();
    // The old buttons are back in the list's pool but still in the map. This takes away their
    // skill and long press handlers before AddButton reuses them for the new ship.
    ClearBtnMap();
    if (mSkillPanel) mSkillPanel->m_ShipName->SetText(shipObj.Data().LocShipName());
    Icon* alwaysReady = nullptr;
    for (BattleSkillData* skill : shipObj.SkillManager().BattleSkills()) {
        if (!skill->HasButton()) continue;
        Icon& button = AddButton(*skill);
        // A reused button may still have the highlight from its last use.
        button.SetSkillSelected(false);
        button.m_Caption->SetText(skill->SkillName());
        button.InitializeSkillButtonEvents(kHoldForTips, Guard(this, &UIBattleSkillPanel::OnSkillBtnClicked),
                                           Guard(this, &UIBattleSkillPanel::OnSkillBtnLongPressed),
                                           Guard(this, &UIBattleSkillPanel::OnSkillBtnLongPressEnd));
        // A skill with no cooldown can't be waiting for one, so the first of these serves as the
        // default choice.
        if (!alwaysReady && skill->BaseCD() == 0) alwaysReady = &button;
    }
    if (!alwaysReady) return;
    SetSkillSelected(-1);
    // No tap takes place here, so the skill is chosen directly, without the callback.
    OnSelectSkillButton(shipObj, alwaysReady->SkillData);
    SetSkillSelected(alwaysReady);
}

void UIBattleSkillPanel::SetSkillList(ui::List& skillList, const Vector2& skillViewPoint) {
    mSkillIconList = &skillList;
    mSkillViewPoint = skillViewPoint;
}

void UIBattleSkillPanel::LoadShipSkills(ShipObject& shipObj) {
    mSkillIconList->RemoveChildrenToPool();
    mSkillBtnMap.clear();
    for (BattleSkillData* skill : shipObj.SkillManager().BattleSkills()) {
        if (!skill->HasButton()) continue;
        Icon& button = AddButton(*skill);
        // Must follow AddButton, because Initialize clears the click handlers of skills that
        // aren't active, and these need the tooltip as well.
        button.onClick.Add(this, &UIBattleSkillPanel::OnClickSkillBtn);
        // Moves each new button to the front, which reverses the order for the player's side:
        // skills A, B, C end up as C, B, A, while a rival's stay A, B, C.
        if (shipObj.IsPlayerSide()) mSkillIconList->AddChildAt(&button, 0);
    }
}

UIBattleSkillPanel::Icon& UIBattleSkillPanel::AddButton(BattleSkillData& skill) {
    auto& button = Need(dynamic_cast<Icon*>(mSkillIconList->AddItemFromPool()), "skill button");
    mSkillBtnMap[&skill] = &button;
    button.Initialize(skill);
    return button;
}

void UIBattleSkillPanel::ClearBtnMap() {
    // Empties the map before the loop. A reference is null if its button has been destroyed in the
    // meantime.
    for (const auto& [skill, button] : std::exchange(mSkillBtnMap, {})) {
        if (!button) continue;
        button->SkillData = nullptr;
        button->LongPress = nullptr;
    }
}

void UIBattleSkillPanel::UpdateSkillCd(BattleSkillData* skillData) {
    // Skills without a button aren't in the map and are ignored.
    if (const auto found = mSkillBtnMap.find(skillData); found != mSkillBtnMap.end()) found->second->UpdateSkillCD();
}

void UIBattleSkillPanel::UpdateSkillCds() {
    for (const auto& [skill, button] : mSkillBtnMap) {
        button->UpdateSkillCD();
        button->UpdateSkillState();
    }
}

UIBattleSkillPanel::Icon* UIBattleSkillPanel::ButtonAt(int index) const {
    const bool exists = mSkillIconList && index >= 0 && index < mSkillIconList->ChildCount();
    return exists ? dynamic_cast<Icon*>(mSkillIconList->GetChildAt(index)) : nullptr;
}

UIBattleSkillPanel::Icon* UIBattleSkillPanel::GetSkillButtonAt(int skillIndex) const {
    if (!mSkillIconList) return nullptr;
    // With 4 buttons, index 9 becomes 3 and -5 becomes 0. In an empty list the upper limit is -1,
    // which wins because min is applied last, and ButtonAt then returns null.
    return ButtonAt(std::min(std::max(skillIndex, 0), mSkillIconList->ChildCount() - 1));
}

BattleSkillData* UIBattleSkillPanel::GetSkillAt(int skillIndex) const {
    const Icon* button = ButtonAt(skillIndex);
    return button ? static_cast<BattleSkillData*>(button->SkillData) : nullptr;
}

// --- Selection

void UIBattleSkillPanel::SetSkillSelected(int index) {
    // The old highlight goes off before the new one comes on, so selecting the same index twice
    // leaves it on.
    const int before = std::exchange(mCurrentSelectedSkill, index);
    if (Icon* button = ButtonAt(before)) button->SetSkillSelected(false);
    if (Icon* button = ButtonAt(index)) button->SetSkillSelected(true);
}

void UIBattleSkillPanel::SetSkillSelected(Icon* skillIcon) {
    if (skillIcon) SetSkillSelected(mSkillIconList->GetChildIndex(skillIcon));
}

void UIBattleSkillPanel::UnselectSkill() {
    // Must be saved before the next line sets the index to -1. Only the highlight goes away; the
    // ship's current skill stays set. After two calls in a row the saved index is -1, and
    // ReselectSkill highlights nothing.
    mLastSelectedSkillIndex = mCurrentSelectedSkill;
    SetSkillSelected(-1);
}

void UIBattleSkillPanel::OnSkillBtnClicked(Icon& button) {
    SetSkillSelected(&button);
    // SkillData isn't null here, because the button's own click handler returns early without it.
    OnSelectSkillButton(*button.SkillData->HostShip(), button.SkillData);
}

void UIBattleSkillPanel::OnSelectSkillButton(ShipObject& shipObj, BattleSkillData* skillData) {
    shipObj.SkillManager().SetCurrentSkill(skillData);
    using Hint = battle::UI_ShipSkill_Panel::Page_hint;
    // The hint only informs the player: a wasted skill is still set as the current one.
    if (mSkillPanel) mSkillPanel->m_hint->SetSelectedPage(IsWasted(*skillData) ? Hint::wasted : Hint::choose);
}

// --- Tooltips

void UIBattleSkillPanel::OnSkillBtnLongPressed(Icon& button) {
    // SkillData is null once ClearBtnMap has released the button.
    if (mSkillTipView && button.SkillData) mSkillTipView->ShowSkillTips(*button.SkillData, true);
}

void UIBattleSkillPanel::OnClickSkillBtn(ui::EventContext& context) {
    // Sets the position first, as this mode shows tooltips at the point given to SetSkillList. The
    // rest is shared with the long press.
    if (mSkillTipView) mSkillTipView->SetPoint(mSkillViewPoint);
    OnSkillBtnLongPressed(static_cast<Icon&>(*context.sender));
}

void UIBattleSkillPanel::OnBlankClicked(ui::EventContext& context) {
    if (mSkillTipView) mSkillTipView->HideOnTouchBeside(mSkillTipView->GetSkillTipsUI(), context);
}
