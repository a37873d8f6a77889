/*
 * Hands out the UI over the ships' heads and takes it back, so that a later ship can reuse it. A
 * collector moves from an idle queue, or from a new allocation, into mShipOnHeadUIList when its
 * ship loads, and back into the queue for its bar length when the ship unloads. Once a frame,
 * UpdatePosition places the anchors over the ships and then shifts bars that would overlap. Hints
 * and texts reach a collector through Find, and requests for a ship that has no UI are dropped.
 */
#include "ui/battle/ship_on_head_ui_collector_pool.h"

#include <ranges>

#include "battle/rules/damage_info.h"
#include "battle/rules/ship_object.h"
#include "engine/frame.h"
#include "ui/battle/UI_BattleDamage.h"
#include "ui/battle/UI_BossNameBar.h"
#include "ui/framework/world_to_ui.h"

// The boss's name plate arrives later through a callback, so mBossNameBar stays null until then.
UIShipOnHeadUICollectorPool::UIShipOnHeadUICollectorPool(ui::Component& uiParent) : mUIParent(uiParent) {
    uiParent.takesOnlyTaps = true;
    battle::UI_BossNameBar::CreateInstanceFromAB(
        Unguarded([self = Ref<UIShipOnHeadUICollectorPool>(this)](battle::UI_BossNameBar* plate) {
            if (!plate) return;
            // The pool can be gone before the plate has loaded. Nothing else holds the plate at
            // that point, so the callback has to dispose it.
            if (!self) return plate->Dispose();
            self->mBossNameBar = plate;
            plate->SetVisible(false);
        }));
}

void UIShipOnHeadUICollectorPool::Dispose() {
    // Returns the collectors in use to the idle queues first, so that the next loop disposes them
    // together with the idle ones. The exchange leaves the list empty.
    for (InUse& used : std::exchange(mShipOnHeadUIList, {})) ReturnShipOnHeadUICollector(std::move(used.collector));
    for (auto* idle : {&mPool, &mShortBarPool})
        for (const auto& collector : std::exchange(*idle, {})) collector->Dispose();
    if (mBossNameBar) mBossNameBar->Dispose();
}

// --- Loading and unloading ships

void UIShipOnHeadUICollectorPool::OnShipLoaded(ShipObject& ship, bool isBoss) {
    // A ship that is loaded again keeps its collector and is only initialized anew, so a ship
    // never gets two entries.
    Collector* collector = Find(&ship);
    if (!collector) {
        mShipOnHeadUIList.push_back({&ship, GetShipOnHeadUICollector(ship)});
        collector = mShipOnHeadUIList.back().collector.get();
        // Keeps the UI out of sight until UpdatePosition puts it over the ship.
        collector->SetInitialPos();
    }
    collector->Initialize(ship, isBoss ? static_cast<battle::UI_BossNameBar*>(mBossNameBar) : nullptr);
}

void UIShipOnHeadUICollectorPool::OnShipUnloaded(const ShipObject* ship) {
    const auto used = std::ranges::find_if(mShipOnHeadUIList, [=](const InUse& entry) { return entry.ship == ship; });
    if (used == mShipOnHeadUIList.end()) return;
    // The collector must leave the entry before the erase, which would otherwise destroy it
    // instead of making it reusable.
    ReturnShipOnHeadUICollector(std::move(used->collector));
    mShipOnHeadUIList.erase(used);
}

// The bar's length is fixed when a collector is built, hence one queue for each length. An empty
// queue leads to a new collector, so the number of ships has no limit here. Reuse starts with the
// collector that has been idle longest.
std::unique_ptr<UIShipOnHeadUICollector> UIShipOnHeadUICollectorPool::GetShipOnHeadUICollector(const ShipObject& ship) {
    const bool isSummoned = ship.Data().SummonGroup() > 0;
    auto& idle = isSummoned ? mShortBarPool : mPool;
    if (idle.empty()) return std::make_unique<Collector>(mUIParent, isSummoned);
    auto collector = std::move(idle.front());
    idle.pop_front();
    return collector;
}

void UIShipOnHeadUICollectorPool::ReturnShipOnHeadUICollector(std::unique_ptr<Collector> c) {
    c->ClearOnRecycle();
    (c->IsShortBar() ? mShortBarPool : mPool).push_back(std::move(c));
}

UIShipOnHeadUICollector* UIShipOnHeadUICollectorPool::Find(const ShipObject* ship) const {
    // The check for null keeps a null argument from matching an entry whose ship no longer exists,
    // as its reference is null too.
    for (const InUse& used : mShipOnHeadUIList)
        if (ship && used.ship == ship) return used.collector.get();
    return nullptr;
}

// Only hides the bar. The entry stays in the list, so OnShipRevive can show the bar again and
// texts can still appear over the ship.
void UIShipOnHeadUICollectorPool::OnShipDead(const ShipObject* ship) {
    if (Collector* collector = Find(ship)) collector->HideShipBar();
}

void UIShipOnHeadUICollectorPool::OnShipRevive(const ShipObject* ship) {
    if (Collector* collector = Find(ship)) collector->ShowShipBar();
}

void UIShipOnHeadUICollectorPool::UpdatePosition(const Rect& bossBar) {
    // Puts the anchors back at their unshifted places, because KeepBarsApart adds the whole shift
    // in every frame, not just the change in it.
    for (const InUse& used : mShipOnHeadUIList)
        if (used.ship) used.collector->UpdatePosition(used.ship->View().NameAnchorPosition());
    KeepBarsApart(bossBar);
    // Comes last, when the anchors have their final height for this frame.
    for (const InUse& used : mShipOnHeadUIList) used.collector->FollowHull();
}

std::vector<Rect> UIShipOnHeadUICollectorPool::BarPlaces() const {
    std::vector<Rect> places;
    for (const InUse& used : mShipOnHeadUIList)
        if (const Rect place = used.collector->WholeBarPlace(); !place.IsEmpty()) places.push_back(place);
    return places;
}

std::vector<BattleTextPlaces::Text> UIShipOnHeadUICollectorPool::ShownTexts() const {
    std::vector<BattleTextPlaces::Text> texts;
    // The texts hang from the same anchor as other parts of the UI, so the cast picks them out.
    // Fully transparent ones count as not shown. Each text comes with the place of its own ship's
    // bar.
    for (const InUse& used : mShipOnHeadUIList)
        for (ui::Object* child : used.collector->RootAnchor().Children())
            if (child->Visible() && child->Alpha() > 0 && dynamic_cast<battle::UI_BattleDamage*>(child))
                texts.push_back({child, used.collector->WholeBarPlace()});
    return texts;
}

// Moves bars up if they would cover those of nearer ships, which are lower on the screen.
void UIShipOnHeadUICollectorPool::KeepBarsApart(const Rect& bossBar) {
    constexpr float kWaves = 24, kQuickness = 12;
    std::vector<InUse*> shown;
    for (InUse& used : mShipOnHeadUIList) {
        // A hidden collector loses its shift, so its bar starts from its own place when it appears
        // again.
        if (used.collector->IsVisible()) shown.push_back(&used);
        else used.shift = 0;
    }
    // Waves move the ships up and down, so a small difference in height must not swap two bars.
    std::ranges::sort(shown, std::greater(), [](const InUse* used) {
        // A bar that is already moved up counts as 24 higher than it is, so it stays behind its
        // neighbor. With a nearer ship at 400 and a moved one at 395, the keys are 400 and 371. If
        // waves change the heights to 398 and 410, the keys are 398 and 386 and the order holds.
        return used->collector->RootAnchor().Y() - (used->shift < -1 ? kWaves : 0);
    });
    std::vector<Rect> taken;
    for (InUse* used : shown) {
        ui::Component& anchor = used->collector->RootAnchor();
        Rect place = used->collector->BarPlace();
        if (place.width == 0) continue;  // the ship has no visible bar
        const float wanted = place.y;
        // Tests the nearer bars in the order in which they were placed, each time from the height
        // reached so far, so a move past one bar is followed by a test against the next.
        for (const Rect& nearer : taken) place.y -= Utils::WayAbove(nearer, place);
        // The boss's bar is tested after the moves up, because these may push a bar into it.
        if (const float belowBoss = Utils::WayBelow(bossBar, place); belowBoss > 0) {
            place.y += belowBoss;
            // A bar moved below the boss's bar may cover others, so move it below them too.
            for (auto nearer = taken.rbegin(); nearer != taken.rend(); ++nearer)
                if (place.Bottom() > nearer->y) place.y += Utils::WayBelow(*nearer, place);
        }
        // Covers only a part of the remaining way in each frame, so bars glide instead of jumping.
        // For a target of -40 and a frame of 1/60 s, the part is 12/60 = 0.2, and the shift goes
        // from 0 to -8 and then to -14.4. The limit of 1 prevents overshooting in frames longer
        // than 1/12 s.
        used->shift += (place.y - wanted - used->shift) * std::min(1.0f, kQuickness * Frame::Instance().deltaTime);
        anchor.SetY(anchor.Y() + used->shift);
        // Stores the place the bar is heading for, not the one it has reached, so that farther
        // bars aim at the final arrangement at once.
        taken.push_back(place);
    }
    // Draw the nearest targets in front, so that a tap on a marker or bar selects its own ship.
    for (const InUse* used : std::views::reverse(shown))
        if (used->collector->IsTarget()) mUIParent.AddChild(&used->collector->RootAnchor());
}

ui::Component* UIShipOnHeadUICollectorPool::GetUIShipClickArea(const ShipObject* target) const {
    const Collector* collector = Find(target);
    return collector && collector->StateBar() ? &collector->StateBar()->Shipbar() : nullptr;
}

// --- Targets

void UIShipOnHeadUICollectorPool::ShowShipColorHint(const ShipObject* target,
                                                    ShipColorAgainstEffectType colorEffectType, int index) {
    if (Collector* collector = Find(target)) collector->ShowColorHint(colorEffectType, index);
}

void UIShipOnHeadUICollectorPool::ShowShipCombatItemHint(const ShipObject* target) {
    if (Collector* collector = Find(target)) collector->ShowCombatItemHint();
}

void UIShipOnHeadUICollectorPool::HideAllColorHints() {
    for (const InUse& used : mShipOnHeadUIList) used.collector->HideColorHint();
}

void UIShipOnHeadUICollectorPool::HideAllCombatItemHints() {
    for (const InUse& used : mShipOnHeadUIList) used.collector->HideCombatItemHint();
}

// --- Texts

void UIShipOnHeadUICollectorPool::ShowBattleInfoHint(BattleSkillData& skillInfo) {
    // Skills with a CasterBuff get no text over the caster.
    if (skillInfo.CasterBuff) return;
    ShipObject* caster = skillInfo.CasterShip();
    if (Collector* collector = Find(caster)) collector->Texts().ShowBattleInfoHint(caster, skillInfo);
}

void UIShipOnHeadUICollectorPool::ShowBattleInfoHint(const DamageInfo& damageInfo, bool showSkillStateHint,
                                                     const ShipObject* damageSource) {
    // The text belongs over the ship that is hit; damageSource is only passed on.
    if (Collector* collector = Find(damageInfo.Target))
        collector->ShowBattleInfoHint(damageInfo, showSkillStateHint, damageSource);
}

void UIShipOnHeadUICollectorPool::ShowBattleInfoHint(ShipObject* hostShip, BattleBuff* buffInfo, bool isSuccess,
                                                     bool isDebuff, bool isBlocked) {
    if (Collector* collector = Find(hostShip))
        collector->Texts().ShowBattleInfoHint(hostShip, buffInfo, isSuccess, isDebuff, isBlocked);
}

void UIShipOnHeadUICollectorPool::ShowBattleInfoHint(const ShipObject* targetShip, const std::string& hintText,
                                                     BattleInfoTextColorType hintType) {
    if (Collector* collector = Find(targetShip)) collector->Texts().ShowBattleInfoHint(hintText, hintType);
}
