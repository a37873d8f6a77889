// The tower's card in the selection of battle modes.
#include "config/doomtower_info_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "framework/assets/asset_paths.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/item_in_loader.h"
#include "ui/lobby/UI_Button_BattleMode_Item.h"
#include "ui/modes/battle_mode_card.h"

namespace {

// Shows the name and picture of the current rotation on the card. Opening the card goes through
// OpenTower, which first asks the server for a new tower if the known one has ended.
class DoomTowerViewImpl : public UIBattleModeItemViewController {
    void UpdateItem(const mode_list_raw& mode, ListTransitionController& list) override {
        UIBattleModeItemViewController::UpdateItem(mode, list);
        ui::Loader& picture = *mItem->m_expedition_img;
        // Hidden before the early return below, so that a locked or ended tower does not keep a
        // picture from an earlier update.
        picture.SetVisible(false);
        const DoomTowerData& tower = Service<DoomTowerService>().DoomTowerData();
        const auto* rotation = doomtower_info_raw::GetData(tower.GetRotationOrder());
        // In these cases the card keeps the title that the base class left.
        if (!IsUnlocked() || !rotation || tower.IsExpired()) return;
        mItem->m_title->SetText(Loc<l_levels_raw>(rotation->name));
        // The first item to show takes precedence over the icon. With neither, the picture stays
        // hidden.
        picture.SetVisible(!rotation->show_items.empty() || !rotation->icon.empty());
        if (!rotation->show_items.empty()) ShowItemIn(picture, rotation->show_items.front());
        else if (!rotation->icon.empty()) picture.SetUrl(GlobalDefine::UI_MODE_ICON_PATH + rotation->icon);
    }

    void TryShowWindow() override { OpenTower(); }

    // If the tower has ended, requests the next one only once, because the server may have none yet.
    Task<> OpenTower() {
        auto& service = Service<DoomTowerService>();
        if (service.DoomTowerData().IsExpired()) {
            const auto answer = co_await AskServer(service.SendRefreshDoomTowerTimeInfoReq());
            // The data is checked again because a successful answer may still describe an ended
            // tower. The window then stays closed.
            if (!answer || service.DoomTowerData().IsExpired()) co_return;
        }
        // The qualified name is needed: a plain call would reach the override above and start
        // OpenTower again.
        UIBattleModeItemViewController::TryShowWindow();
    }
};

GATHERED(BattleModeCards& cards) { cards.Add<DoomTowerViewImpl>(protocol::BattleModeDoomTower); }

}  // namespace
