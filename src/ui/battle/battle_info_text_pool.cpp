/*
 * Shows short texts over a ship, one after the other in game time. A ShowBattleInfoHint call
 * reserves a moment through InItsTurn, which runs its callback at once or after a delay. The text
 * is then shown and goes back after DISPOSE_DELAY. Idle texts wait in one queue shared by the
 * pools of all ships; they are kept for reuse only between sInitialize and sDispose.
 */
#include "ui/battle/battle_info_text_pool.h"

#include <deque>

#include "base/clock.h"
#include "battle/rules/damage_info.h"
#include "battle/rules/ship_object.h"
#include "engine/ui/component.h"

namespace {

struct IdleTexts : Singleton<IdleTexts> {
    std::deque<UIBattleInfoTextPool::Text> queue;
    Ref<ui::Component> root;
};

// Reserves the next moment at least spacing after the last one, but no further ahead than
// longestWait. With last = 10, now = 10.2 and spacing = 0.5, the delay is 0.3 and last becomes
// 10.5. Once the limit is reached, further texts share nearly the same moment. The initial kNever
// gives a hugely negative wait and so no delay.
float TakeMoment(double& last, float spacing, double longestWait) {
    const double now = Clock::Instance().game.Now(), wait = last - now + spacing;
    const double delay = wait < 0.01 ? 0 : std::min(wait, longestWait);
    last = now + delay;
    return static_cast<float>(delay);
}

}  // namespace

void UIBattleInfoTextPool::sInitialize(ui::Component& recycleRoot) {
    IdleTexts::Instance().queue.clear();
    IdleTexts::Instance().root = &recycleRoot;
}

void UIBattleInfoTextPool::sDispose() {
    for (const Text& text : std::exchange(IdleTexts::Instance().queue, {})) text->Dispose();
    // Without a root, sRecycle disposes of texts that come back later instead of queueing them.
    IdleTexts::Instance().root = nullptr;
}

UIBattleInfoTextPool::Text UIBattleInfoTextPool::sGetNewBattleInfoText() {
    auto& idle = IdleTexts::Instance().queue;
    if (idle.empty())
        idle.emplace_back(std::make_shared<UIBattleInfoText>())->UIComponent()->SetPivot(0.5f, 0.5f, true);
    Text text = std::move(idle.front());
    idle.pop_front();
    return text;
}

void UIBattleInfoTextPool::sRecycle(Text t) {
    IdleTexts& idle = IdleTexts::Instance();
    if (!idle.root) return t->Dispose();
    idle.root->AddChild(t->UIComponent());
    idle.queue.push_back(std::move(t));
}

void UIBattleInfoTextPool::Dispose() {
    // ReturnBattleInfo checks for this null and then leaves the text alone.
    mComponentParent = nullptr;
    mBattleInfoTextCount = 0;
    EndLife();
}

// --- Content

void UIBattleInfoTextPool::ShowBattleInfoHint(ShipObject* hostShip, BattleSkillData& skillInfo) {
    if (!hostShip || skillInfo.CasterBuff || !hostShip->IsAlive()) return;
    if (skillInfo.Row().name.empty()) return;  // nameless skills are parts of other skills
    InItsTurn(Guard(this, [this, skill = Ref<BattleSkillData>(&skillInfo)] {
        if (skill) ShowNew([&](UIBattleInfoText& text) { text.SetSkill(*skill); });
    }));
}

void UIBattleInfoTextPool::ShowBattleInfoHint(const DamageInfo& damageInfo, const ShipObject* damageSource) {
    const Text text = GetNewBattleInfo();  // fill the text now, because damageInfo is only valid during the call
    // The text is taken and counted before its turn comes, so IsVisible is already true while it
    // waits hidden.
    text->SetDamage(damageInfo, damageSource);
    text->SetDefaultPosition();
    text->Hide();
    InItsTurn(Guard(this, [this, text] {
        text->Show();
        ReturnBattleInfoDelay(text, DISPOSE_DELAY);
    }));
}

void UIBattleInfoTextPool::ShowBattleInfoHint(ShipObject* hostShip, BattleBuff* buffInfo, bool isSuccess, bool isDebuff,
                                              bool isBlocked) {
    // The text appears later, when the ship and its buffInfo may already be freed.
    const Ref<ShipObject> living = hostShip && hostShip->IsAlive() ? hostShip : nullptr;
    // The moment is reserved before these checks run, so a hint that is dropped here still leaves
    // its gap. A failed buff passes with a null buffInfo, because its text comes from the two
    // flags.
    InItsTurn(Guard(this, [=, this] {
        if (!living || (isSuccess && (!buffInfo || buffInfo->IsReleased()))) return;
        ShowNew([&](UIBattleInfoText& text) {
            if (isSuccess) text.SetBuff(*buffInfo);
            else text.SetBuffFailedInfo(isDebuff, isBlocked);
        });
    }));
}

void UIBattleInfoTextPool::ShowBattleInfoHint(const std::string& hintText, BattleInfoTextColorType hintType) {
    InItsTurn(
        Guard(this, [=, this] { ShowNew([&](UIBattleInfoText& text) { text.SetHintText(hintText, hintType); }); }));
}

// --- Timing

float UIBattleInfoTextPool::UpdateHintTime() {
    return TakeMoment(mLastHintTime, MINIMUM_DELAY_TIME, std::numeric_limits<double>::max());
}

float UIBattleInfoTextPool::UpdateDamageHintTime() {
    return TakeMoment(mLastDamageHintTime, MINIMUM_DAMAGE_DELAY_TIME, MAX_DAMAGE_DELAY_TIME);
}

void UIBattleInfoTextPool::InItsTurn(Callback<void()> show) {
    // Without a delay, show runs inside this call and not in a later frame.
    if (const float delay = UpdateHintTime(); delay > 0) TryAddDelayedTween(delay, show, false);
    else show();
}

void UIBattleInfoTextPool::TryAddDelayedTween(float delay, Callback<void()> callback, bool ignoreTimeScale) {
    Clock& clock = Clock::Instance();
    (ignoreTimeScale ? clock.real : clock.game).After(delay, Guard(this, [callback] { callback(); }));
}

// --- Creating and recycling

void UIBattleInfoTextPool::ShowNew(const std::function<void(UIBattleInfoText&)>& fill) {
    const Text text = GetNewBattleInfo();
    fill(*text);
    text->SetDefaultPosition();
    text->Show();
    ReturnBattleInfoDelay(text, DISPOSE_DELAY);
}

UIBattleInfoTextPool::Text UIBattleInfoTextPool::GetNewBattleInfo() {
    Text text = sGetNewBattleInfoText();
    mComponentParent->AddChild(text->UIComponent());
    ++mBattleInfoTextCount;
    return text;
}

void UIBattleInfoTextPool::ReturnBattleInfoDelay(Text t, float delay) {
    TryAddDelayedTween(delay, Guard(this, [this, t] { ReturnBattleInfo(t); }), false);
}

void UIBattleInfoTextPool::ReturnBattleInfo(Text t) {
    if (!t || !mComponentParent) return;
    t->Hide();
    sRecycle(std::move(t));
    // ClearOnRecycle may have set the count to 0 while texts were still out. If two of them came
    // back without this limit, the count would fall to -2 and IsVisible would miss the next two
    // texts.
    mBattleInfoTextCount = std::max(0, mBattleInfoTextCount - 1);
}
