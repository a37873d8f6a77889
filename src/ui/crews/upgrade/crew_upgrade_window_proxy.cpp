/*
 * Keeps the crew, its price and the picked book, and plays out upgrade attempts on the local bag
 * before the server is asked. UpgradeOnce settles one attempt, or several failures together in
 * quick mode, until it returns true; SendUpgradeReq then asks for the level, while
 * SendCancelUpgrade reports the failures of a series that stopped earlier.
 * CurrLvUpgradeFailedTimes links these calls, and both requests clear it. A crew must be set
 * before the level and price functions are used.
 */
#include "ui/crews/upgrade/crew_upgrade_window_proxy.h"

#include "config/crews_info_raw.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"

namespace {

constexpr int kSilverItem = 2;

}  // namespace

CrewUpgradeWindowProxy::CrewUpgradeWindowProxy(std::string name)
    : ViewProxy(std::move(name)),
      mCrewService(Service<CrewService>()),
      mUniversalBagService(Service<UniversalBagService>()) {}

void CrewUpgradeWindowProxy::RegisterMessageOnShow() {
    Listen(mUniversalBagService.onChangedItemRsp, &CrewUpgradeWindowProxy::OnUniversalBagChangedItemRsp);
}

int CrewUpgradeWindowProxy::Level() const { return static_cast<int>(CurrCrew()->CrewInfo().lv()); }

void CrewUpgradeWindowProxy::SetCurrCrew(std::shared_ptr<CrewItemData> crew) {
    mModel.CurrCrew = std::move(crew);
    // The price has to be ready before the event, because the listening window reads UpgradePrice
    // while it redraws.
    UpdateUpgradePrice();
    OnCurrCrewUpdate.Raise(CurrCrew());
}

// --- Levels

void CrewUpgradeWindowProxy::UpdateUpgradePrice() {
    const crews_info_raw& kind = *CurrCrew()->CrewsInfoRaw();
    // Capped so that a crew at its highest level still gets a price: with level_max 16, level 16
    // looks up 16 and not 17.
    const int target = std::min(Level() + 1, kind.level_max);
    mModel.UpgradePrice = std::dynamic_pointer_cast<UniversalItemData>(
        kind.IsAccessory() ? crews_level::GetAccessoryPrice(target, kind.star)
                           : crews_level::GetPrice(target, kind.star));
    Need(mModel.UpgradePrice.get(), "price of a crew's level");
}

bool CrewUpgradeWindowProxy::IsCostEnough(int attempts) const {
    return mUniversalBagService.Data().IsItemCostEnough(UpgradePrice()->CfgId(), UpgradePrice()->Amount * attempts);
}

bool CrewUpgradeWindowProxy::IsQuick() const {
    return CrewUpgradeType() != Type::UPGRADE_ONCE && CrewQuickLvUpSelection();
}

int CrewUpgradeWindowProxy::LeftFailTimes() const {
    const protocol::CrewLvUpFailInfo* failures = mCrewService.GetLvFailInfo(Level() + 1);
    // No entry for the next level means no failures are left, so the next attempt succeeds.
    return failures ? static_cast<int>(failures->left_fail_times()) : 0;
}

void CrewUpgradeWindowProxy::Charge(int attempts, protocol::ItemChgSource source) {
    mCrewService.ChargeAttempts(UpgradePrice()->CfgId(), static_cast<int>(UpgradePrice()->Amount * attempts), source);
}

bool CrewUpgradeWindowProxy::UpgradeOnce() {
    return IsQuick() ? UpgradeOnceWhenInQuickLvUpMode() : UpgradeOnceWhenInNormalLvUpMode();
}

bool CrewUpgradeWindowProxy::UpgradeOnceWhenInNormalLvUpMode() {
    Charge(1, protocol::IcsCrewLvUp);
    // The price is charged for the successful attempt too. With 2 failures due, the first two
    // calls raise the count to 1 and 2 and return false, and the third finds 2 >= 2 and returns
    // true.
    if (mModel.CurrLvUpgradeFailedTimes >= LeftFailTimes()) return true;
    ++mModel.CurrLvUpgradeFailedTimes;
    return false;
}

// The server has decided in advance how many attempts fail. If the player can pay for all of them, returns true, and
// the server charges the whole price. Otherwise, charges for as many failed attempts as the player can pay.
bool CrewUpgradeWindowProxy::UpgradeOnceWhenInQuickLvUpMode() {
    const int remaining = LeftFailTimes() - mModel.CurrLvUpgradeFailedTimes;
    // Looks for the first number of failures that leaves too little for one more attempt. With 3
    // remaining, a price of 100 and 250 in the bag, 200 is covered but 300 is not, so 2 failures
    // are charged. The caller must make sure that one attempt is affordable, since at least one is
    // charged here.
    for (int failures = 1; failures <= remaining; ++failures) {
        if (IsCostEnough(failures + 1)) continue;
        Charge(failures, protocol::IcsCrewQuickLvups);
        mModel.CurrLvUpgradeFailedTimes += failures;
        return false;
    }
    return true;
}

Task<bool> CrewUpgradeWindowProxy::SendUpgradeReq() {
    if (!CurrCrew() || CurrCrew()->IsMaxLevel()) co_return false;
    mModel.CurrLvUpgradeFailedTimes = 0;
    const uint64_t id = CurrCrew()->Id(), shipId = CurrCrew()->ShipId();
    // Types above MUST_UPGRADE_SUCCESS have the target level as their value, so MUST_TO_LV_8 asks
    // for 8. Only the quick request uses the target.
    const int target = CrewUpgradeType() > Type::MUST_UPGRADE_SUCCESS ? CrewUpgradeType() : Level() + 1;
    bool isRaised = false;
    if (IsQuick()) {
        isRaised = (co_await AskServer(mCrewService.SendCrewQuickLvUpReqMsg(id, shipId, target))).has_value();
    } else {
        const auto answer = co_await mCrewService.SendCrewLvUpReqMsg(id, shipId);
        isRaised = answer && !TellRefusal(*answer);
    }
    // Setting the same crew again recomputes the price and notifies the window, as the object was
    // updated in place. Without a gained level, the attempts charged locally are given back.
    if (isRaised) SetCurrCrew(CurrCrew());
    else mCrewService.ReturnChargeOfAttempts();
    co_return isRaised;
}

void CrewUpgradeWindowProxy::SendCancelUpgrade() {
    if (LeftFailTimes() == 0) return;
    const crews_info_raw& kind = *CurrCrew()->CrewsInfoRaw();
    // The exchange reads the count and clears it in one step, so the same failures are not
    // reported twice.
    AskServer(mCrewService.SendCrewLvUpFailReqMsg(Level() + 1, std::exchange(mModel.CurrLvUpgradeFailedTimes, 0),
                                                  kind.star, !kind.IsAccessory(), kind.id));
}

// Shows how much silver a quick upgrade has cost.
void CrewUpgradeWindowProxy::OnUniversalBagChangedItemRsp(const protocol::ItemChgNtfMsg& notice) {
    if (notice.source() != protocol::IcsCrewQuickLvups) return;
    int64_t spent = 0;
    // Adds up losses of silver only: changes of -300 and -200 give 500, and gains are skipped.
    for (const auto& change : notice.count_change())
        if (change.change() < 0 && change.cfg_id() == kSilverItem) spent -= change.change();
    if (spent != 0) UIClaimItemsWindow::Show(std::make_shared<UniversalItemData>(kSilverItem, spent), true);
}

// --- Expertise

void CrewUpgradeWindowProxy::SetSelectedEnchantItem(std::shared_ptr<CrewEnchantItemData> book) {
    mModel.CurrSelectedEnchantItemData = std::move(book);
}

Reply<protocol::CrewEnchantAckMsg> CrewUpgradeWindowProxy::SendEnchant() {
    if (!CurrCrew() || !mModel.CurrSelectedEnchantItemData) co_return std::nullopt;
    co_return co_await AskServer(mCrewService.SendCrewEnchantReqMsg(static_cast<uint32_t>(CurrCrew()->Id()),
                                                                    mModel.CurrSelectedEnchantItemData->CfgId(),
                                                                    static_cast<uint32_t>(CurrCrew()->ShipId())));
}
