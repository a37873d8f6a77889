/*
 * Fills the Great Hall's pop-up of raid ranks by reusing the raid screen's honor view with two of
 * its steps replaced. The window's Init connects the closing clicks and creates the view on the
 * list of ranks inside the panel.
 */
#include "ui/great_hall/hall_tier_window.h"

#include "config/raid_rank500_reward_raw.h"
#include "items/common_item_data.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_GreatHall_Tier_Main_Transition.h"
#include "ui/lobby/UI_Raid_Tier_Main.h"
#include "ui/lobby/UI_Tier_Item.h"
#include "ui/raid/tier_view.h"

namespace {

class HallTierView : public UIPvpHonorView {
    // The extra reward is hidden for each rank drawn, so the rank's row isn't needed.
    void RenderExtraReward(lobby::UI_Tier_Item& item, const raid_rank_info_raw*) override {
        item.m_RandomReward_Item_extra->SetVisible(false);
    }

    CommonItemList RewardsOfPlaces() const override {
        CommonItemList items;
        const auto& places = raid_rank500_reward_raw::GetDataList();
        for (const raid_rank500_reward_raw* place : places) {
            item_raw* reward = item_raw::GetData(place->reward_item);
            // A row whose item isn't in the config is skipped. The test for the first place
            // compares pointers with front(), so it depends on the order of the table's rows.
            if (!reward) continue;
            // The first place's reward is a package, so list its possible contents.
            if (place == places.front()) AddItemsOfPools({reward->relate_id}, items);
            else items.push_back(CommonItemData::CreateCommonItemData(reward, 1));
        }
        return items;
    }
};

}  // namespace

void UIGreatHallTierWindow::Init() {
    UIWindow::Init();
    lobby::UI_GreatHall_Tier_Main& box = *mMain->m_GreatHall_Tier_Main;
    HideOnClick({mMain->m_Bg, box.m_Bg->m_Button_Close});
    UIViewManager::Instance().CreateView<HallTierView>(box.m_Ranks).SetParent(*this, true);
}

WINDOW(UIGreatHallTierWindow, .layer = UILayerOrder::POP, .blurred = true)
