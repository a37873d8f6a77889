/*
 * Adds experience, raises the level and opens the features whose conditions the player then
 * fulfils. AddExperience settles the level and tells the client first, and only then opens
 * features and grants the rewards. Opened features are stored with the player and not closed here
 * again, so OpenFeatures can run at any time, such as on load, to add what is missing.
 */
#include "sandbox/books/level.h"

#include "config/pre_condition_raw.h"
#include "config/role_init_raw.h"
#include "config/role_levelup_raw.h"
#include "config/system_unlock_raw.h"
#include "protocol/player/role.pb.h"
#include "protocol/player/tutorial.pb.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/stock.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Returns null at the highest level, and also if the table has no row for the next one.
const role_levelup_raw* NextLevel(const Player& player) {
    const int highest = Need(role_init_raw::RoleInitData(), "row of new players").max_level;
    return player.Level() < highest ? role_levelup_raw::GetData(player.Level() + 1) : nullptr;
}

// Returns whether the player fulfils the condition in system_unlock. Features without a row there are always open.
bool MayOpen(const Player& player, int feature) {
    const auto* row = system_unlock_raw::GetFirstDataIf([&](const auto& each) { return each.system_id == feature; });
    return !row || Holds(player, row->pre_condition);
}

// Sets the level directly, so the player gets no rewards and no ReachedLevel deeds for it.
void SetStoredLevel(Player& player, const StoredRow& row) {
    player.Role().set_lv(row.Number("level", 1));
    OpenFeatures(player);
}

GATHERED(Handlers& handlers) {
    handlers.onNewPlayer.Add(OpenFeatures);
    handlers.onLoad.Add(OpenFeatures);
    handlers.AddStoredRows("players", SetStoredLevel);
}

}  // namespace

void AddExperience(Player& player, int64_t experience) {
    const int oldLevel = player.Level();
    experience += player.Role().exp();
    // A row holds the cost of reaching its level from the one before. If level 2 costs 100 and
    // level 3 costs 200, a player at level 1 with 350 ends at level 3 with 50 left.
    for (const role_levelup_raw* next; (next = NextLevel(player)) && experience >= next->exp; RaiseLevel(player))
        experience -= next->exp;
    // At the highest level the remaining experience is dropped.
    player.Role().set_exp(NextLevel(player) ? experience : 0);
    protocol::RoleInfoLvChgNtfMsg notice;
    notice.set_lv(player.Level());
    notice.set_exp(player.Role().exp());
    player.Send(notice);
    OpenFeatures(player);
    // The end comes from the notice, not from the player, because a reward may contain experience
    // and call AddExperience again. That inner call rewards the further levels itself, so reading
    // the current level here would reward them twice.
    for (int level = oldLevel + 1; level <= static_cast<int>(notice.lv()); ++level) {
        Grant(player, ItemsOfPackage(RowOrRefuse<role_levelup_raw>(level).lv_up_reward), protocol::IcsLvUpAward);
        Did(player, ReachedLevel{level});
    }
}

bool Holds(const Player& player, int conditionId) {
    const pre_condition_raw* condition = pre_condition_raw::GetData(conditionId);
    if (!condition) return true;
    if (condition->type == protocol::PctPlayerLv) return player.Level() >= condition->p1;
    // Each time is divided on its own, so the count rises when the day changes and not after 24
    // hours.
    if (condition->type == protocol::PctLoginDays)  // days since registration, even without logins
        return NowInSeconds() / kSecondsOfDay - player.data.create_time() / kSecondsOfDay >= condition->p1;
    if (condition->type != protocol::PctFinishCampiagn) return true;
    return std::ranges::any_of(
        player.data.player_assets().campaign_record().campaign_statistics(),
        [&](const auto& won) { return static_cast<int>(won.campaign_id()) == condition->p1 && won.star() > 0; });
}

void OpenFeatures(Player& player) {
    protocol::SystemUnlockIDNtfMsg notice;
    // The ids may have gaps, which IsValid skips.
    for (int feature = 0; feature < protocol::SysMaxCount; ++feature)
        if (protocol::SystemFunctionType_IsValid(feature) && !IsOpen(player, feature) && MayOpen(player, feature))
            notice.add_sys_id(feature);
    // The notice lists only features that were not open yet, so merging adds no duplicates.
    player.data.mutable_sys_id()->MergeFrom(notice.sys_id());
    if (!notice.sys_id().empty()) player.Send(notice);
}

bool IsOpen(const Player& player, int feature) { return std::ranges::count(player.data.sys_id(), feature) > 0; }

void RefuseUnlessOpen(const Player& player, protocol::SystemFunctionType feature) {
    if (!IsOpen(player, feature))
        Refuse(protocol::RcUnlock, "{} is locked", protocol::SystemFunctionType_Name(feature));
}

}  // namespace sandbox
