/*
 * Lists a ship's skills and, if its rarity allows one, its blessing in the last row. SetShip
 * rebuilds the list from pooled rows. A click on the blessing row opens a preview if the ship has
 * a blessing; otherwise it asks the player whether to go to the development window.
 */
#include "ui/hangar/ship_skill_panel_view.h"

#include "config/loc.h"
#include "config/ship_blessing_info_raw.h"
#include "items/ship_item_data.h"
#include "services/service_manager.h"
#include "ui/common/player_agrees.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/skill_button.h"
#include "ui/hangar/blessings/blessing_preview_window.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/lobby/UI_ShipSkill_BlessingRow.h"
#include "ui/lobby/UI_ShipSkill_Panel.h"
#include "ui/lobby/UI_ShipSkill_Row.h"

namespace {

void RenderSkillRow(lobby::UI_ShipSkill_Row& row, const std::shared_ptr<ShipSkillData>& skill) {
    ShowSkill(*row.m_Skill, *skill);
    row.m_SkillName->SetText(skill->SkillName());
    row.m_Desc->SetText(skill->SkillDesc());
    row.m_IsShowLv->SetSelectedIndex(!skill->IsAuraSkill());
    // The first level has no entry in skill_uprade, hence the 1 added: four entries give a highest
    // level of 5.
    const int highest = static_cast<int>(skill->SkillRawData()->skill_uprade.size()) + 1;
    row.m_SkillLv->SetText(Loc("LOC_SKILL_LEVEL", skill->Level(), highest));
    row.m_NeedUnlock->SetSelectedIndex(skill->NeedAscensionToUnlock());
    row.m_NeedAscendLv->SetText(Loc("LOC_UNLOCK_AT_ASCEND_LV", skill->AscensionUnlockLevel()));
    // The handler shares ownership of the skill, so the tips do not depend on the ship keeping it.
    row.onClick.Add(&row, [skill] { ShowSkillTips(skill); });
}

}  // namespace

void UIShipSkillPanelView::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    // Stored first, because RenderBlessing reads the member. A null ship leaves the list empty, so
    // no row is left whose click would need a ship.
    mShipItem = ship;
    ui::List& rows = *mMain->m_Skills;
    rows.RemoveChildrenToPool();
    if (!ship) return;
    int normals = 0, auras = 0;
    for (const auto& skill : SkillsAsShown(*ship)) {
        auto& row = dynamic_cast<lobby::UI_ShipSkill_Row&>(*rows.AddItemFromPool());
        // Auras and other skills are counted separately, so an aura between two normal skills does
        // not disturb their numbers: the rows are Skill01, AuraSkill, Skill02.
        if (skill->IsAuraSkill()) row.SetName(++auras == 1 ? "AuraSkill" : "SecondAuraSkill");
        else row.SetName(fmt::format("Skill{:02}", ++normals));
        RenderSkillRow(row, skill);
    }
    using Blessing = lobby::UI_ShipSkill_BlessingRow;
    if (ship_blessing_info_raw::IsAvailableRarity(ship->Rarity()))
        RenderBlessing(dynamic_cast<Blessing&>(*rows.AddItemFromPool(Blessing::kUrl)));
}

void UIShipSkillPanelView::RenderBlessing(lobby::UI_ShipSkill_BlessingRow& row) {
    // Null if the ship has no blessing or its config row is not found; both show the texts for a
    // missing blessing.
    const auto* blessing =
        mShipItem->BlessingLvId() > 0 ? ship_blessing_info_raw::GetData(mShipItem->BlessingId()) : nullptr;
    row.SetName("BlessingSkill");
    row.onClick.Add(this, [this] { OnBlessingSkillItemClick(); });
    row.m_skillIcon->m_status->SetSelectedIndex(blessing != nullptr);
    row.m_LvTxt->SetText(blessing ? Loc("LOC_LV_WITH_NUM", mShipItem->BlessingLv()) : "");
    row.m_SkillName->SetText(blessing ? blessing->LocalizedName() : Loc("LOC_HANGAR_NO_BLESSING"));
    // Without a blessing, the text depends on whether one is possible already or the ship must
    // ascend first.
    row.m_Desc->SetText(blessing         ? blessing->LocalizedDesc()
                        : CanBeBlessed() ? Loc("LOC_HANGAR_NO_BLESSING_DESC")
                                         : Loc("LOC_HANGAR_BLESSING_NEEDS_ASCENSION"));
    // The rarity and icon come from the blessing's row, so they are set only if there is one.
    if (!blessing) return;
    row.m_skillIcon->m_rarity->SetSelectedIndex(blessing->rarity_limit);
    row.m_skillIcon->m_icon->SetUrl(blessing->IconPath());
}

Task<> UIShipSkillPanelView::OnBlessingSkillItemClick() {
    // A locked feature ends the click here, before any question or preview.
    if (UnlockButtonController::TellIfLocked(protocol::SysShipStrengthBtn)) co_return;
    if (mShipItem->BlessingLvId() < 1) {
        CommonMessageBoxData question;
        question.SetLocId("LOC_GOTO_BLESSING_UPGRADE_TITLE",
                          CanBeBlessed() ? "LOC_GOTO_BLESSING_UPGRADE_DESC" : "LOC_GOTO_ASCENSION_DESC",
                          CommonMessageBoxType::ConfirmOkAndCancel, {}, {}, "LOC_GOTO_BLESSING_CONFIRM",
                          "LOC_GOTO_BLESSING_CANCEL");
        if (co_await PlayerAgrees(question)) TryGotoShipDevelopWindow();
    } else {
        UIWindowManager::Instance().ShowWindow<UIShipBlessingInfoPreviewWindow>(
            Guard(this, [this](UIShipBlessingInfoPreviewWindow* preview) {
                preview->SetData(mShipItem, true);
                preview->OnSelectButtonClicked = Guard(this, &UIShipSkillPanelView::TryGotoShipDevelopWindow);
            }));
    }
}

bool UIShipSkillPanelView::CanBeBlessed() const { return mShipItem->MaxAvailableBlessingLv() > 0; }

void UIShipSkillPanelView::TryGotoShipDevelopWindow() {
    // Copies the ship and the answer instead of capturing this, so the setup works even if this
    // view is gone when the window appears.
    const auto setUp = [ship = mShipItem, canBeBlessed = CanBeBlessed()](UIShipDevelopMainWindow* window) {
        if (canBeBlessed) window->SetShipForBlessing(ship, true);
        else window->SetShipForAscensionLevelUp(ship);
    };
    UIWindowManager::Instance().NavToShowWindow<UIShipDevelopMainWindow>(Unguarded(setUp));
}

SHIP_PAGE(UIShipSkillPanelView, Skills)
