/*
 * Builds the list of summon pools that the panels show and carries each summon from the tap to the
 * result. UpdateGachaList turns the published pools into models through ModelOf, restores the
 * selection and raises an event. A summon goes through BeginSummon, which builds a new model and
 * keeps it in mSummoned, then through a request and Await to Show, which refreshes the list and
 * starts the animation. The new-player ids in Model decide which offers a pool's model and a
 * request contain, so UpdateGachaList must fill them before either is built.
 */
#include "ui/gacha/gacha_panel_view_proxy.h"

#include <algorithm>

#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "items/gacha_bags.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "scenes/lobby_scene_view.h"
#include "services/activities/activity_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/operator_data/resident_backstage_data.h"
#include "services/service_manager.h"
#include "services/settings/system_config_manager.h"
#include "services/tasks/welfare_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/assets_loading/fetch_ship.h"
#include "ui/common/toast.h"
#include "ui/gacha/gacha_summon_play.h"
#include "ui/tutorial/tutorial_controller.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

// Summons of ten from this pool do not count towards asking the player to rate the game.
constexpr int kPlainestGacha = 331001;

// Classifies a pool by the item that a single summon consumes. An item without config gives kind
// 0, for which GetGachaBagId throws unless its map has an entry for 0.
protocol::ITEM_SUB_TYPE ShardKindOf(const protocol::GachaInfoRaw& gacha) {
    const item_raw* item = item_raw::GetData(static_cast<int>(gacha.consume_item_id()));
    return static_cast<protocol::ITEM_SUB_TYPE>(item ? item->subtype : 0);
}

// Collects the configs of one activity type that belong to the pool, in published order. The
// element type is deduced from what List::list returns. Entries point into the published list
// instead of copying from it, which is why each is built from the list's handle and an address.
template <class List>
auto ConfigsOfGacha(protocol::ActivityType type, uint32_t gachaId) {
    GachaService::Configs<std::decay_t<decltype(List().list(0))>> configs;
    if (const auto all = ActivityService::GetOneActivityConfig<List>(type))
        for (const auto& config : all->list())
            if (config.gacha_id() == gachaId) configs.emplace_back(all, &config);
    return configs;
}

// Keeps the order of the configs, because PlayersActivitiesOf relies on matching positions.
std::vector<int> ActivityIdsOf(const auto& configs) {
    std::vector<int> ids;
    for (const auto& config : configs) ids.push_back(static_cast<int>(config->activity_id()));
    return ids;
}

// Gives one entry per config at the same index, so that the two lists can be walked together. An
// entry may be null, and readers must test it.
GachaActivityList PlayersActivitiesOf(const auto& configs) {
    GachaActivityList activities;
    for (const int id : ActivityIdsOf(configs)) activities.emplace_back(Service<ActivityService>().GetActivityInfo(id));
    return activities;
}

// Requests carry a single id for some kinds of activity, and 0 when there is none. Further ids in
// the list are not sent.
int FirstIdOf(const std::vector<int>& ids) { return ids.empty() ? 0 : ids.front(); }

// The pop-up with tournament points would cover the new ship.
void PauseTournamentScores() {
    if (LobbySceneView* lobby = LobbySceneView::Current()) lobby->PausePopTournamentScore();
}

// Ends the pause and shows the points held back meanwhile. Without a current lobby view, both this
// and the pause do nothing.
void ResumeTournamentScores() {
    if (LobbySceneView* lobby = LobbySceneView::Current()) lobby->ResumeAndPopCacheTournamentScore();
}

// Counts consecutive summons of ten ships; `false` resets the count. After three, the game may ask for a rating.
void CountForAppRate(bool counts) {
    SystemConfigManager& settings = SystemConfigManager::Instance();
    int& times = settings.AppRateSetting().TenDrawsTime;
    // A negative count switches the counting off for good, since neither a summon of ten nor a
    // reset gets past this line.
    if (times < 0) return;
    // `times` refers to the stored setting itself, so this changes what is saved next. For
    // example, 2 becomes 3 after a summon of ten that counts, and 0 after a single one.
    times = counts ? times + 1 : 0;
    settings.SaveSystemConfigToSaveData();
}

// Lists the drawn ships first and the extra ones after them. Show depends on this order when it
// takes the first ship as the drawn one and the second as the extra. Entries from which no ship
// can be made are left out, so the result may be empty.
ShipItemList ShipsOfSummon(const protocol::GachaAckMsg& answer) {
    ShipItemList ships;
    const auto add = [&](const protocol::ShipInfo& info) {
        if (auto ship = ShipItemData::FromServer(info)) ships.push_back(std::move(ship));
    };
    for (const auto& draw : answer.gachas()) add(draw.ship());
    for (const auto& ship : answer.extra_ship()) add(ship);
    return ships;
}

}  // namespace

// The services are kept as references and must outlive the proxy. Their events are not connected
// here but in RegisterMessageOnShow.
GachaPanelViewProxy::GachaPanelViewProxy(std::string name)
    : GameProxy(std::move(name)),
      mGachaService(Service<GachaService>()),
      mActivityService(Service<ActivityService>()),
      mShipBagService(Service<ShipBagService>()),
      mUniversalBagService(Service<UniversalBagService>()) {}

// Each listener added here needs its counterpart in UnregisterMessageOnHide. Reloaded activity
// data rebuilds the whole list, while an update of one activity only selects the current pool
// again. Answers to summons do not arrive through these events, because Await receives them
// directly.
void GachaPanelViewProxy::RegisterMessageOnShow() {
    mGachaService.OnGoldGachaExchangeItemAckMsg.Add(this, &GachaPanelViewProxy::OnGoldGachaExchangeItemAckMsg);
    mShipBagService.OnShipBuySlotAckMsgRsp.Add(this, &GachaPanelViewProxy::OnShipBuySlotAckMsgRsp);
    mActivityService.OnUpdateActivityNtfMsgRsp.Add(this, &GachaPanelViewProxy::OnUpdateActivityNtfMsgRsp);
    mActivityService.OnReloadActivityDataAckMsgRsp.Add(this, &GachaPanelViewProxy::UpdateGachaList);
    mUniversalBagService.onChangedItemRsp.Add(this, &GachaPanelViewProxy::OnItemChangedNtf);
}

void GachaPanelViewProxy::UnregisterMessageOnHide() {
    mGachaService.OnGoldGachaExchangeItemAckMsg.Remove(this);
    mShipBagService.OnShipBuySlotAckMsgRsp.Remove(this);
    mActivityService.OnUpdateActivityNtfMsgRsp.Remove(this);
    mActivityService.OnReloadActivityDataAckMsgRsp.Remove(this);
    mUniversalBagService.onChangedItemRsp.Remove(this);
}

// --- The list

bool GachaPanelViewProxy::ShouldShowWelfareGacha() const {
    const protocol::GachaInfoRaw* gacha = PublishedGachas().GetGachaInfoRaw(WelfareService::GetWelfareGachaId());
    // The welfare pool outlives its activity while the player still holds the item it consumes.
    // With the activity over and one item left it is shown, and with none left it disappears.
    return gacha && (Service<WelfareService>().IsActivityValid() ||
                     mUniversalBagService.Data().GetItemAmount(static_cast<int>(gacha->consume_item_id())) > 0);
}

// Compares enum values, so every kind numbered between the two shards counts as permanent. A new
// kind inserted between them would make its pools permanent too.
bool GachaPanelViewProxy::IsPermanent(const protocol::GachaInfoRaw& gacha) {
    const int kind = ShardKindOf(gacha);
    return kind >= protocol::ItemSubMysteryShard && kind <= protocol::ItemSubSacredShard;
}

// A new kind of summon item needs an entry in the map before its pool goes on offer, because the
// exception would otherwise leave UpdateGachaList halfway.
int GachaPanelViewProxy::GetGachaBagId(const protocol::GachaInfoRaw& gacha) {
    const auto bag = GlobalDefine::GACHA_ITEM_TO_BAG_ID_MAP.find(ShardKindOf(gacha));
    if (bag == GlobalDefine::GACHA_ITEM_TO_BAG_ID_MAP.end())
        throw std::logic_error(fmt::format("Bag id not found: {}", protocol::ITEM_SUB_TYPE_Name(ShardKindOf(gacha))));
    return bag->second;
}

GachaActivityList GachaPanelViewProxy::GetColorfulGachaActivityInfoList(
    const GachaService::Configs<protocol::ColorfulGachaActivityConfig>& configs) {
    return PlayersActivitiesOf(configs);
}

GachaActivityList GachaPanelViewProxy::GetGoldGachaActivityInfoList(
    const GachaService::Configs<protocol::GoldGachaActivityConfig>& configs) {
    return PlayersActivitiesOf(configs);
}

// One reason is enough to offer a pool. The activity lists must already be filled in. The panel's
// timer also asks this about a model built earlier, to notice that its activities have ended.
bool GachaPanelViewProxy::IsOnOffer(const GachaItemModel& pool) const {
    return (pool.IsWelfareGacha && ShouldShowWelfareGacha()) || IsPermanent(*pool.GachaInfoRaw) ||
           AnyActivityValid(pool.ColorfulGachaActivityInfoList) || AnyActivityValid(pool.GoldGachaActivityInfoList);
}

// Works in two stages: first only what IsOnOffer reads, then the bag, offers and prices for pools
// that pass.
GachaPanelViewProxy::Pool GachaPanelViewProxy::ModelOf(const protocol::GachaInfoRaw& gacha) const {
    auto pool = std::make_shared<GachaItemModel>();
    // The model owns a copy of the raw pool, so it does not depend on the published list staying
    // in place.
    pool->GachaInfoRaw = std::make_shared<protocol::GachaInfoRaw>(gacha);
    pool->ColorfulGachaActivityConfigList =
        ConfigsOfGacha<protocol::ColorfulGachaActivityListConfig>(protocol::AtColorGacha, gacha.id());
    pool->ColorfulGachaActivityInfoList = GetColorfulGachaActivityInfoList(pool->ColorfulGachaActivityConfigList);
    pool->GoldGachaActivityConfigList =
        ConfigsOfGacha<protocol::GoldGachaActivityListConfig>(protocol::AtGoldGacha, gacha.id());
    pool->GoldGachaActivityInfoList = GetGoldGachaActivityInfoList(pool->GoldGachaActivityConfigList);
    pool->IsWelfareGacha = pool->Id() == WelfareService::GetWelfareGachaId();
    // These two flags tell that a config exists for the pool, not that its activity is running
    // now.
    pool->IsColorfulGacha = !pool->ColorfulGachaActivityConfigList.empty();
    pool->IsGoldGacha = !pool->GoldGachaActivityConfigList.empty();
    // Must stay ahead of GetGachaBagId, which throws for unmapped items, so that a pool not on
    // offer cannot cause the exception.
    if (!IsOnOffer(*pool)) return nullptr;

    pool->BagId = GetGachaBagId(gacha);
    AddActivities(*pool);
    // The prices in money and the costs in items have the same form, an item id with an amount.
    const auto cost = [](uint32_t item, uint32_t count) {
        return std::make_shared<UniversalItemData>(static_cast<int>(item), count);
    };
    pool->OneSummonPrice = cost(gacha.consume_money(), gacha.consume_money_cnt());
    pool->TenSummonPrice = cost(gacha.deca_consume_money(), gacha.deca_consume_money_cnt());
    pool->OneSummonCostItem = cost(gacha.consume_item_id(), gacha.consume_item_cnt());
    pool->TenSummonCostItem = cost(gacha.deca_consume_item_id(), gacha.deca_consume_item_cnt());
    return pool;
}

void GachaPanelViewProxy::AddActivities(GachaItemModel& pool) const {
    const uint32_t id = pool.GachaInfoRaw->id();
    // Either new-player offer replaces the extra ships and extra summons. The buffs and general
    // configs below depend on the first kind alone.
    const bool isNewPlayer = IsNewPlayerActivity() || IsNewPlayerTenTimesGacha();
    pool.GachaActivityBuffList = GachaService::GetGachaActivityBuffList(id, IsNewPlayerActivity());
    pool.GachaActivityConfigs = GachaService::GetGachaActivityConfigs(id, IsNewPlayerActivity());
    pool.TenTimesGachaMustGetConfigs = GachaService::GetTenTimesGachaMustGetActivityConfigs(id, isNewPlayer);
    if (isNewPlayer) {
        pool.IsHasNewPlayerGachaActivity = !pool.GachaActivityBuffList.empty() || !pool.GachaActivityConfigs.empty();
    } else {
        // For new players these lists stay empty, and so do the activities and ids derived from
        // them below.
        pool.GachaExtraShipConfigs = GachaService::GetGachaExtraShipActivityConfigs(id);
        pool.GachaExtraSummonConfigs = GachaService::GetGachaExtraSummonActivityConfigs(id);
    }
    // The derived lists come last, after all the config lists are final, so that equal indexes
    // keep meaning the same offer.
    pool.ActivityInfos = PlayersActivitiesOf(pool.GachaActivityConfigs);
    pool.ExtraShipActivityInfos = PlayersActivitiesOf(pool.GachaExtraShipConfigs);
    pool.ExtraSummonActivityInfos = PlayersActivitiesOf(pool.GachaExtraSummonConfigs);
    pool.TenTimesGachaMustGetActivityInfos = PlayersActivitiesOf(pool.TenTimesGachaMustGetConfigs);
    pool.ActivityIds = ActivityIdsOf(pool.GachaActivityConfigs);
    pool.GachaExtraShipActivityIds = ActivityIdsOf(pool.GachaExtraShipConfigs);
    pool.GachaExtraSummonActivityIds = ActivityIdsOf(pool.GachaExtraSummonConfigs);
}

void GachaPanelViewProxy::UpdateGachaList() {
    // The new-player ids come first, because AddActivities reads them while the models are built
    // below.
    Model.NewPlayerActivityIds.clear();
    for (const ActivityInfo* activity : mActivityService.GetValidActivityInfos(protocol::AtGachaNewPlayerDraw))
        Model.NewPlayerActivityIds.push_back(activity->Id());
    Model.NewPlayerTenTimesGachaIds.clear();
    // An activity whose ten-summon gift is already marked as drawn is left out, so the player
    // counts as new only until then.
    for (const auto* activity : mActivityService.GetValidActivityInfos(protocol::AtNewPlayerGachaTenTimesDrawMustGive))
        if (!activity->Body().activity_gacha_ten_give().draw())
            Model.NewPlayerTenTimesGachaIds.push_back(activity->Id());

    // All models are replaced. Pointers held elsewhere stay valid but show the old state, so pools
    // have to be compared by id across updates.
    Model.GachaItemModels.clear();
    for (const auto& gacha : PublishedGachas().GachaInfoRawList())
        if (Pool pool = ModelOf(gacha)) Model.GachaItemModels.push_back(std::move(pool));
    // False sorts before true, so the negated flags put welfare first, then colorful, then gold
    // pools, then the rest, each group by id. For example, a plain pool 7, a welfare pool 9 and a
    // gold pool 5 end up as 9, 5, 7.
    std::ranges::sort(Model.GachaItemModels, {}, [](const Pool& pool) {
        return std::tuple(!pool->IsWelfareGacha, !pool->IsColorfulGacha, !pool->IsGoldGacha, pool->Id());
    });

    // The selection starts as null and stays so if no pool matches below.
    const Pool last = std::exchange(Model.CurrSelectedGacha, nullptr);
    // On the same tab the former pool is looked for by its id. After a change of tab, or without a
    // former selection, the first pool of the tab is taken.
    const bool staysOnTab = last && last->PoolType() == Model.CurrentSelectGachaPoolType;
    int eventPools = 0, otherPools = 0;
    for (const Pool& pool : Model.GachaItemModels) {
        // The two kinds of pools are numbered separately, since each has its own tab list. An
        // event pool, another pool and an event pool get 0, 0 and 1.
        pool->TabIndex = pool->PoolType() == GachaPanelViewModel::kEventPools ? eventPools++ : otherPools++;
        if (pool->PoolType() != Model.CurrentSelectGachaPoolType) continue;
        if (staysOnTab ? pool->Id() == last->Id() : pool->TabIndex == 0) Model.CurrSelectedGacha = pool;
    }
    // Raised last, so that listeners find the new models, indexes and selection together.
    OnUpdateActivityList.Raise();
}

// Builds a temporary model of each published pool until one differs from the list. It uses the
// new-player ids of the last update and changes nothing, so the panel can call it every second.
bool GachaPanelViewProxy::IsListOutdated() const {
    return std::ranges::any_of(PublishedGachas().GachaInfoRawList(), [this](const protocol::GachaInfoRaw& gacha) {
        // The ids differ in signedness, hence the comparison that is correct for mixed types.
        const bool isListed = std::ranges::any_of(
            Model.GachaItemModels, [&](const Pool& pool) { return std::cmp_equal(pool->Id(), gacha.id()); });
        return isListed != (ModelOf(gacha) != nullptr);
    });
}

// Selecting the current pool again still raises the event, and other methods use this to have the
// panel redrawn. Null clears the selection without an event.
void GachaPanelViewProxy::SelectGacha(Pool pool) {
    Model.CurrSelectedGacha = pool;
    if (pool) OnGachaTabSelected.Raise(pool);
}

// --- Summons

bool GachaPanelViewProxy::IsPlayingGachaTutorial() {
    const TutorialManager& tutorials = TutorialManager::Instance();
    // The order matters, because the controller is read only once a tutorial is known to be
    // playing.
    return tutorials.IsPlayingTutorial(protocol::TutorialGacha) && !tutorials.CurrentTutorialController()->IsTest;
}

// If the pool has ended, shows a message and returns null.
GachaPanelViewProxy::Pool GachaPanelViewProxy::BeginSummon(const Pool& pool) {
    if (!pool) return nullptr;
    const protocol::GachaInfoRaw* gacha = PublishedGachas().GetGachaInfoRaw(pool->Id());
    // The model is built anew because an activity may have ended since the last update. As every
    // summon gets its own object, comparing pointers later tells two summons apart even if they
    // use the same pool.
    if (const Pool now = gacha ? ModelOf(*gacha) : nullptr) return mSummoned = now;
    Toast::ShowLocId("LOC_EVENT_FINISHED_TIPS");
    UpdateGachaList();
    // Raised directly instead of through Fail, because the tournament scores have not been paused
    // yet.
    OnGachaFailed.Raise();
    return nullptr;
}

Task<> GachaPanelViewProxy::OneSummonButtonClick() { return SummonOne(Model.CurrSelectedGacha); }

// Takes the pool by value so that it lives on in the coroutine while the server is asked.
Task<> GachaPanelViewProxy::SummonOne(Pool pool) {
    if (!(pool = BeginSummon(pool))) co_return;
    PauseTournamentScores();
    if (IsPlayingGachaTutorial()) {
        // The tutorial needs only the server's consent, because its ship comes from the config. A
        // refusal drops the tutorial, so that the player is not held in a step that cannot finish.
        if (co_await AskServer(mGachaService.SendTutorialGachReqMsg())) co_return ShowTutorialSummon();
        TutorialManager::Instance().DropTutorial();
        co_return Fail();
    }
    CountForAppRate(false);
    // During a new-player activity the empty model leaves the ordinary offers out of the request,
    // and the new-player id goes in their place.
    const GachaItemModel offers = IsNewPlayerActivity() ? GachaItemModel() : *pool;
    auto reply = mGachaService.SendGachaReqMsg(pool->Id(), offers.ActivityIds, offers.GachaExtraShipActivityIds,
                                               offers.GachaExtraSummonActivityIds, GachaService::kOneSummon, 0,
                                               FirstIdOf(Model.NewPlayerActivityIds), 0, 0, 0);
    NoteExtraActivity(*pool);
    // Not awaited, so this task ends while Await goes on waiting for the answer.
    Await(std::move(reply));
}

void GachaPanelViewProxy::TenSummonButtonClick() {
    const Pool pool = BeginSummon(Model.CurrSelectedGacha);
    if (!pool) return;
    PauseTournamentScores();
    // Summons of ten from the plainest pool do more than not count: like a single summon, they set
    // the count back to 0.
    CountForAppRate(pool->Id() != kPlainestGacha);
    // Either new-player offer removes the ordinary ones here, including the guarantee for ten
    // summons. The last two ids of the request are therefore never both set.
    const GachaItemModel offers = IsNewPlayerActivity() || IsNewPlayerTenTimesGacha() ? GachaItemModel() : *pool;
    auto reply = mGachaService.SendGachaReqMsg(
        pool->Id(), offers.ActivityIds, offers.GachaExtraShipActivityIds, offers.GachaExtraSummonActivityIds,
        GachaService::kTenSummons, 0, FirstIdOf(Model.NewPlayerActivityIds), 0,
        FirstIdOf(ActivityIdsOf(offers.TenTimesGachaMustGetConfigs)), FirstIdOf(Model.NewPlayerTenTimesGachaIds));
    Await(std::move(reply));
}

// A single summon paid for with an advert. The request carries the advert's id and no new-player
// id.
void GachaPanelViewProxy::OnLookAdsFinish(int adsId) {
    const Pool pool = BeginSummon(Model.CurrSelectedGacha);
    if (!pool) return;
    CountForAppRate(false);
    auto reply =
        mGachaService.SendGachaReqMsg(pool->Id(), pool->ActivityIds, pool->GachaExtraShipActivityIds,
                                      pool->GachaExtraSummonActivityIds, GachaService::kOneSummon, 0, 0, adsId, 0, 0);
    NoteExtraActivity(*pool);
    Await(std::move(reply), static_cast<EAdType>(adsId));
}

Task<> GachaPanelViewProxy::Await(Reply<protocol::GachaAckMsg> reply, EAdType advert) {
    const auto answer = co_await AskServer(std::move(reply));
    if (!answer) co_return Fail();
    // The advert is counted as used only after the server has answered, so a failed summon does
    // not use it up.
    if (advert != EAdType::None) Service<AdService>().NoteUse(advert);
    if (!ActivityService::IsInBattle) Show(mSummoned, *answer);
}

void GachaPanelViewProxy::Fail() {
    ResumeTournamentScores();
    OnGachaFailed.Raise();
}

void GachaPanelViewProxy::NoteExtraActivity(const GachaItemModel& pool) const {
    const bool hasOffer = !pool.ActivityIds.empty() || !pool.GachaExtraShipActivityIds.empty() ||
                          !pool.GachaExtraSummonActivityIds.empty();
    // The ship window reads this shared flag, so it is set again for each single summon outside
    // the tutorial, also to false.
    UIShipInfoWindow::GachaHasExtraActivity = !IsNewPlayerActivity() && hasOffer;
}

Task<> GachaPanelViewProxy::EndPauseUnlessSummoning(Pool last) {
    co_await NextFrame();  // the button for another summon closes the result before it sets mSummoned
    // BeginSummon stores a new object for each summon, so an equal pointer means that no other
    // summon has begun and the pause can end.
    if (mSummoned == last) ResumeTournamentScores();
}

// Receives the server's answer, refreshes the list and picks the animation for one or for ten
// ships. Without a pool or any ship it counts as a failure.
void GachaPanelViewProxy::Show(const Pool& summoned, const protocol::GachaAckMsg& answer) {
    const ShipItemList ships = ShipsOfSummon(answer);
    if (!summoned || ships.empty()) return Fail();
    // The animation gets its own copy, because the next line changes a field that should not leak
    // into mSummoned.
    const Pool pool = summoned->Copy();
    if (!pool->GachaExtraSummonConfigs.empty()) pool->ExtraSummonActivityConfigTemp = pool->GachaExtraSummonConfigs[0];
    UpdateGachaList();
    // Keeps the pool of this summon, so that EndPauseUnlessSummoning can compare it with mSummoned
    // after the result is closed.
    const Callback<void()> onClose = Guard(this, [this, check = WelfareCheck(pool->IsWelfareGacha), last = mSummoned] {
        check();
        EndPauseUnlessSummoning(last);
    });
    // Decides by the number of draws, not of ships. One draw with an extra ship gives two ships
    // but still plays as a single summon.
    if (answer.gachas_size() > 1) {
        const auto& unlocked = answer.new_unlock_ship_cfg_ids();
        GachaSummonPlay::Instance().PlayTenSummon(pool, {ships.begin(), ships.end()},
                                                  {unlocked.begin(), unlocked.end()}, {}, onClose);
    } else {
        const auto extra = ships.size() > 1 ? ships[1] : nullptr;
        const auto play = Guard(this, [=] {
            GachaSummonPlay::Instance().PlayOneSummon(ships[0], extra, pool, SummonAgain(pool), {}, onClose);
        });
        // The second fetch starts from the first one's callback, so the animation waits for both
        // ships. Without an extra ship, both fetches ask for the same one.
        FetchShip(ships[0]->ShipCfgId(), Unguarded([=] { FetchShip(ships.back()->ShipCfgId(), play); }));
    }
    OnGachaSuccess.Raise();
}

void GachaPanelViewProxy::ShowTutorialSummon() {
    UpdateGachaList();
    // The ship is made from the config with a fixed id, since the tutorial's answer is used only
    // as a yes or no.
    const auto ship = std::make_shared<ShipItemData>(ship_info_raw::GetData(SystemConfig::TutorialGachaShipId), false);
    GachaSummonPlay::Instance().PlayOneSummon(ship, nullptr, mSummoned, SummonAgain(mSummoned), {},
                                              Unguarded([] { ResumeTournamentScores(); }));
    OnGachaSuccess.Raise();
}

// Returns a callback that summons from `pool`, even if the player has selected another one.
Callback<void()> GachaPanelViewProxy::SummonAgain(const Pool& pool) {
    // Captures the pool itself, and BeginSummon checks it again at the time of the tap. A pool
    // that has ended by then leads to the message instead of a request.
    return Guard(this, [this, pool] { SummonOne(pool); });
}

Callback<void()> GachaPanelViewProxy::WelfareCheck(bool isWelfareGacha) {
    return Guard(this, [this, isWelfareGacha] {
        // Evaluated when the result closes, because the summon may have spent the last item that
        // kept the welfare pool on offer.
        if (isWelfareGacha && !ShouldShowWelfareGacha()) OnNeedReselect.Raise();
    });
}

// --- Other notifications

void GachaPanelViewProxy::OnShipBuySlotAckMsgRsp(const protocol::ShipBuySlotAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) OnUpdateShipSlot.Raise();
}

// A successful exchange shares the event for bought berths, so the panel refreshes its berth count
// in both cases. Other results raise nothing.
void GachaPanelViewProxy::OnGoldGachaExchangeItemAckMsg(const protocol::GoldGachaExchangeItemAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) OnUpdateShipSlot.Raise();
}

void GachaPanelViewProxy::OnItemChangedNtf(const protocol::ItemChgNtfMsg&) {
    // Selecting the same pool again makes the panel redraw its costs with the new amounts. Without
    // a selection, only OnItemChanged is raised.
    SelectGacha(Model.CurrSelectedGacha);
    OnItemChanged.Raise();
}
