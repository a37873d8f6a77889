/*
 * Draws one level's card and keeps it at the level's place on the screen. SetData stores the model
 * and fills the texts, boss and rewards from it, while Update repeatedly moves and scales the card
 * as the camera moves. Until SetData has run there is no model, so taps and updates do nothing.
 */
#include "ui/expedition/expedition_item_view.h"

#include "config/item_package_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/novice_expedition_raw.h"
#include "config/ship_info_raw.h"
#include "engine/ui/stage.h"
#include "items/ship_item_data.h"
#include "scenes/expedition_items_anchor.h"
#include "ui/common/items/item_in_loader.h"
#include "ui/lobby/UI_NewerExpedition_Item.h"

void UIExpeditionItemView::Init() {
    mMain->onClick.Add(this, [this] {
        if (mModel) OnClick(*mModel);
    });
}

void UIExpeditionItemView::SetData(const ExpeditionItemModel& model) {
    mModel = model;
    const novice_expedition_raw& level = *model.ExpeditionItemRaw;
    mMain->SetName(std::to_string(level.id));
    mMain->m_Level->SetText(Loc<l_levels_raw>(level.name));
    // The row's level_type is used directly as the page number, so its values must match the
    // layout's pages.
    mMain->m_c1->SetSelectedIndex(level.level_type);
    mMain->m_c2->SetSelectedIndex(static_cast<int>(model.State));
    ShowBoss();
    ShowRewards();
}

void UIExpeditionItemView::ShowBoss() {
    constexpr int kBossLevel = 2;
    const novice_expedition_raw& level = *mModel->ExpeditionItemRaw;
    // Only levels of type 2 show a boss. For other types, or a ship without a row, the boss's
    // icons and level stay untouched.
    ship_info_raw* row = level.level_type == kBossLevel ? ship_info_raw::GetData(level.boss_ship_id) : nullptr;
    if (!row) return;
    mMain->m_BossIcon->SetUrl(ShipItemData(row, true).IconPath());
    mMain->m_LvNumber->SetText(std::to_string(level.boss_ship_lv));
    mMain->m_ShipTypeIcon->SetUrl(row->ShipTypeIconPath());
    mMain->m_ShipColorIcon->SetUrl(row->ShipColorIconPath());
}

// Shows the first victory's rewards until the level is won.
void UIExpeditionItemView::ShowRewards() {
    const auto* package = mModel->State == ExpeditionState::Done
                              ? nullptr
                              : item_package_raw::GetData(mModel->ExpeditionItemRaw->first_win_reward);
    const auto show = [](ui::Loader& slot, int itemId) {
        // An item that can't be shown hides its slot, which also covers the id 0 passed when the
        // package is missing or the level is won. A shown item ignores touches so that the tap
        // goes to the card.
        ui::Object* item = ShowItemIn(slot, itemId);
        slot.SetVisible(item);
        if (item) item->SetTouchable(false);
    };
    show(*mMain->m_Reward01, package ? package->item1_id : 0);
    show(*mMain->m_Reward02, package ? package->item2_id : 0);
    show(*mMain->m_Reward03, package ? package->item3_id : 0);
}

bool UIExpeditionItemView::IsEqual(const ExpeditionItemModel& model) const {
    return !mModel || mModel->ExpeditionItemRaw->id == model.ExpeditionItemRaw->id;
}

void UIExpeditionItemView::Update() {
    const auto* map = ExpeditionItemsAnchor::Instance();
    if (!mModel || !map) return;
    const Vector2 point = mModel->GetScreenPosition();
    const Vector2 place = mMain->Parent()->StageToLocal(point);
    mMain->SetPosition(place.x, place.y);
    const float smallest = map->CardMiniScale;
    // The scale grows with the height on screen. With a smallest scale of 0.6, y = 0 gives 0.6,
    // half the stage's height gives 0.8 and the full height gives 1. The clamp holds points beyond
    // the edges in that range, and CardZoom is applied after it.
    const float scale = smallest + point.y / ui::Stage::Instance().Root().Height() * (1 - smallest);
    mMain->SetScale(std::clamp(scale, smallest, 1.0f) * map->CardZoom);
}

void UIExpeditionItemView::SetIndex() { mMain->Parent()->AddChildAt(&*mMain, 0); }
