/*
 * Shows the paid rewards of the one level that needs exactly the given score. The rewards pass
 * through a RewardSums map, so an item that fills both paid slots of the level appears once with
 * its total amount. The window orders nothing itself: its buy button closes it and then runs the
 * callback that its opener has set.
 */
#include "ui/battle_pass/pass_reward_tip_window.h"

#include <algorithm>

#include "config/loc.h"
#include "engine/ui/list.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/battle_pass/battle_pass_service.h"
#include "ui/battle_pass/pass_items.h"
#include "ui/battle_pass/pass_rewards.h"
#include "ui/common/items/item_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BattlePass_RewardTip_Item.h"
#include "ui/lobby/UI_BattlePass_RewardTip_Main.h"

namespace {

std::string NameOf(const CommonItemData& item) {
    return item.ItemType() == protocol::ITEM_TYPE_ExpGoldItem ? ExpCoinText(*item.ItemBaseData())
                                                              : item.LocalizationName();
}

}  // namespace

void UIBattlePassRewardTipWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Button_Close});
    mMain->m_Button_Buy->onClick.Add(this, [this] {
        // Copied before Hide, so that the call doesn't depend on what hiding does to the window
        // and its members.
        const auto buy = OnClickPurchaseBtn;
        Hide();
        buy();
    });
}

void UIBattlePassRewardTipWindow::SetRewards(const BattlePassActivityModel& model, uint32_t points) {
    const auto& levels = model.Levels();
    // The score has to match exactly. With levels at 100, 200 and 300 points, 200 finds index 1
    // and the title says level 2, while 250 finds nothing and leaves the window as it was.
    const auto level = std::ranges::find(levels, points, &protocol::BattlePassActivityInfoRewardRaw::need_score_num);
    if (level == levels.end()) return;
    mMain->m_Panel->m_title->SetText(Loc("LOC_BATTLEPASS_ITEM_TITLE", level - levels.begin() + 1));
    RewardSums reward;
    AddPaidReward(reward, *level);
    using Entry = lobby::UI_BattlePass_RewardTip_Item;
    mMain->m_Rewards->Fill<Entry>(ItemsOf(reward),
                                  Guard(this, [this](Entry& entry, const std::shared_ptr<CommonItemData>& item) {
                                      ShowPassItem(*entry.m_Item, item, *this);
                                      entry.m_title->SetText(NameOf(*item));
                                  }));
}

WINDOW(UIBattlePassRewardTipWindow, .blurred = true)
