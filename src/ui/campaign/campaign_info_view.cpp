/*
 * Draws one chapter's marker on the map and turns a tap on it into either a toast or a call to
 * OnClick. SetData keeps a copy of the model and the difficulty, and the other methods draw from
 * that copy, so new stars or a new state reach the marker only through another SetData.
 */
#include "ui/campaign/campaign_info_view.h"

#include "config/campaign_dropshow_raw.h"
#include "config/campaign_info_raw.h"
#include "items/common_item_data.h"
#include "items/rewards.h"
#include "protocol/item/item_types.pb.h"
#include "scenes/battle_mode_map.h"
#include "ui/campaign/campaign_window.h"
#include "ui/common/items/button_crew_item_s.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_texts.h"
#include "ui/lobby/UI_Campaign_Info.h"
#include "ui/modes/map_window.h"

void UICampaignInfoView::Init() {
    const auto onTap = [this](ui::EventContext& context) {
        // Stops the tap here, so that the objects that contain this part don't handle it as well.
        context.StopPropagation();
        if (mModel.State == CampaignState::Locked) Toast().Set(WhatOpensChapter(*mModel.CampaignInfoRaw, mHard)).Show();
        else OnClick(mModel);
    };
    for (ui::Object* part :
         std::initializer_list<ui::Object*>{mMain->m_Icon->m_CampainIcon, mMain->m_TutorialFingerPoint, mMain->m_Name})
        part->onClick.Add(this, onTap);
}

void UICampaignInfoView::SetData(const CampaignItemModel& model, int hard) {
    mModel = model;
    mHard = hard;
    const campaign_info_raw& chapter = *model.CampaignInfoRaw;
    mComponent->SetName(std::to_string(chapter.id));
    mMain->m_Name->m_Campaign_ID->SetText(std::to_string(chapter.id));
    mMain->m_Name->m_Campaign_Name->SetText(chapter.LocName());
    UpdateStar();
    UpdateState();
    if (model.Config) model.Config->LoadModelPrefab(chapter.PrefabPath());
    mMain->m_Icon->m_CampainIcon->SetUrl(GlobalDefine::UI_SHIP_L_ICON_PATH + chapter.boss_icon);
    if (const auto* drops =
            campaign_dropshow_raw::GetFirstDataIf([&](const auto& row) { return row.campaign_id == chapter.id; }))
        mMain->m_Name->m_SetIconLoader->SetUrl(CrewSetIconUrl(drops->crew_set));
    ShowItem(hard);
    Update();
}

void UICampaignInfoView::ShowItem(int hard) {
    const auto item = GetFirstShowItem(*mModel.CampaignInfoRaw, hard);
    ui::Loader& loader = *mMain->m_Icon->m_icon;
    mMain->m_Icon->m_c2->SetSelectedIndex(item != nullptr);
    // The loader's content depends on the item's URL, so the casts below must come after this
    // call.
    loader.SetUrl(item ? item->CommonItemViewUrl() : "");
    if (auto* view = dynamic_cast<ICommonItemView*>(loader.Content())) view->SetCommonItemData(item);
    if (auto* crew = dynamic_cast<common::UI_Button_CrewItem_S*>(loader.Content());
        crew && item->ItemType() == protocol::ITEM_TYPE_CrewGeneration) {
        crew->m_c3->SetSelectedIndex(0);
        crew->m_c4->SetSelectedIndex(1);
    }
}

// Three stars are the last page: 2 stars select page 2, and 5 stars select page 3.
void UICampaignInfoView::UpdateStar() { mMain->m_Icon->m_n9->m_c1->SetSelectedIndex(std::min(mModel.Star, 3)); }
// The enum's values double as page numbers (Normal 0, Current 1, Locked 2), so reordering
// CampaignState would show the wrong page.
void UICampaignInfoView::UpdateState() { mMain->m_Icon->m_c1->SetSelectedIndex(static_cast<int>(mModel.State)); }

void UICampaignInfoView::Update() {
    // Without a point on the map there is no place to move to, and the marker stays where it is.
    if (mModel.Config) PlaceOverPoint(*mComponent, *mModel.Config);
}
