/*
 * Adds up the damage of an attack for each side and shows it as a rising number with a ribbon per
 * weapon type and for kills. AddDamage raises the target, counts ribbons and shows the panel;
 * Update then moves the number towards the target and, once it is there, times the disappearance.
 * StartOver resets a side before a new total. RibbonInfo objects are reused through one queue
 * shared by both sides.
 */
#include "ui/battle/total_damage.h"

#include <deque>

#include "base/singleton.h"
#include "battle/rules/damage_info.h"
#include "framework/text/number_text.h"
#include "ui/battle/UI_TotalDamage.h"
#include "ui/battle/UI_Weapon_Hit_Tips.h"

namespace {

struct IdleRibbons : Singleton<IdleRibbons> {
    std::deque<std::unique_ptr<RibbonInfo>> queue;
};

}  // namespace

// Takes the object that has been idle longest, or creates one if none is left. Only the type is
// set here, because sReturnRibbon has already reset the rest.
std::unique_ptr<RibbonInfo> RibbonInfo::sGetNewInfo(RibbonType type) {
    auto& idle = IdleRibbons::Instance().queue;
    if (idle.empty()) idle.push_back(std::make_unique<RibbonInfo>());
    auto info = std::move(idle.front());
    idle.pop_front();
    info->Type = type;
    return info;
}

void RibbonInfo::sReturnRibbon(std::unique_ptr<RibbonInfo> info) {
    info->Dispose();
    IdleRibbons::Instance().queue.push_back(std::move(info));
}

void RibbonInfo::sDispose() { IdleRibbons::Instance().queue.clear(); }

void RibbonInfo::Dispose() {
    // Only the pointer is dropped. The component belongs to the list, and ClearRibbon returns it
    // to the list's pool.
    RibbonUI = nullptr;
    mCount = 0;
}

void RibbonInfo::SetRibbonTex(battle::UI_Weapon_Hit_Tips* ribbonUI) {
    RibbonUI = ribbonUI;
    // The type is written with at least two digits, so 3 becomes 03.
    if (ribbonUI) ribbonUI->m_ribbon->SetUrl(fmt::format("{}{:02}", RIBBON_ROOT_PATH, static_cast<int>(Type)));
}

void RibbonInfo::SetCount(int count) {
    mCount = count;
    if (RibbonUI) RibbonUI->m_hit_count->SetText(std::to_string(count));
}

// --- One side

TotalDamageController::TotalDamageController(battle::UI_TotalDamage& totalDamage, bool isPlayerSide)
    : mTotalDamageComponent(totalDamage), mIsPlayerSide(isPlayerSide) {
    totalDamage.m_type->SetSelectedIndex(!isPlayerSide);
    Hide();
}

void TotalDamageController::AddDamage(const DamageInfo& damageInfo) {
    // Damage from buffs is left out unless it is a detonation.
    const bool isPartOfAttack = !damageInfo.IsFromBuff || damageInfo.DamageType == DamageType::DtDetonate;
    if (damageInfo.IsHeal || !isPartOfAttack) return;
    // A hit that arrives while the old total is disappearing begins a new total instead of adding
    // to it.
    if (mIsDisapearing) StartOver();
    mTargetDamageNumber += damageInfo.TotalDamage();
    CalculateIncreasing();
    AddRibbon(damageInfo);
    Show();
}

void TotalDamageController::CalculateIncreasing() {
    // Spreads the remaining difference over kIncreaseTime. If 400 of 1000 are shown, the speed is
    // 600 / kIncreaseTime, so every hit starts the full duration again.
    mDamageIncreasePerSec = (mTargetDamageNumber - mCurrentDamageNumber) / kIncreaseTime;
}

void TotalDamageController::Show() {
    battle::UI_TotalDamage& total = mTotalDamageComponent;
    // The appearing animation plays only for a hidden panel, so further hits do not restart it.
    // The text is emptied to keep the previous total from showing until Update writes the new one.
    if (!total.Visible()) {
        total.m_damage->SetText("");
        total.SetVisible(true);
        (mIsPlayerSide ? total.m_PlayerDmgAppear : total.m_EnemyDmgAppear)->Play();
    }
    mIsIncreasing = true;
    mIsDisapearing = false;
    mCurrentDisappearingTime = 0;
}

void TotalDamageController::Update(float deltaTime) {
    if (mIsIncreasing) {
        // The minimum stops a long frame from overshooting the target, and reaching it exactly
        // ends the increase.
        mCurrentDamageNumber = std::min(mCurrentDamageNumber + mDamageIncreasePerSec * deltaTime, mTargetDamageNumber);
        mIsIncreasing = mCurrentDamageNumber < mTargetDamageNumber;
        mTotalDamageComponent.m_damage->SetText(Utils::ToThousand(mCurrentDamageNumber));
    } else if (mIsDisapearing) {
        // Reached only when the number has stopped rising, so the final total stays visible for
        // the whole of kDisappearTime.
        mCurrentDisappearingTime += deltaTime;
        if (mCurrentDisappearingTime >= kDisappearTime) Hide();
    }
}

void TotalDamageController::Hide() {
    StartOver();
    mTotalDamageComponent.SetVisible(false);
}

void TotalDamageController::StartOver() {
    mCurrentDamageNumber = mTargetDamageNumber = mDamageIncreasePerSec = mCurrentDisappearingTime = 0;
    mIsIncreasing = mIsDisapearing = false;
    ClearRibbon();
}

void TotalDamageController::AddRibbon(const DamageInfo& damageInfo) {
    // The attack type is cast directly to a ribbon type, so both enums must use the same values
    // from AtGun to AtMissile.
    if (damageInfo.AttackType >= AttackType::AtGun && damageInfo.AttackType <= AttackType::AtMissile)
        CountRibbon(RibbonInfo::RibbonType(damageInfo.AttackType));
    // Counted in addition to the weapon's ribbon, so one hit can raise two counters.
    if (damageInfo.IsTargetKilled) CountRibbon(RibbonInfo::RibbonType::Destroyed);
}

void TotalDamageController::CountRibbon(RibbonInfo::RibbonType type) {
    // The first hit of a type inserts an empty entry, which is then filled. Later hits only raise
    // its count.
    std::unique_ptr<RibbonInfo>& ribbon = mRibbonDictionary[type];
    if (!ribbon) {
        ribbon = RibbonInfo::sGetNewInfo(type);
        ribbon->SetRibbonTex(
            dynamic_cast<battle::UI_Weapon_Hit_Tips*>(mTotalDamageComponent.m_weapon_tips_list->AddItemFromPool()));
    }
    ribbon->SetCount(ribbon->Count() + 1);
}

void TotalDamageController::ClearRibbon() {
    mTotalDamageComponent.m_weapon_tips_list->RemoveChildrenToPool();
    // The dictionary is emptied by the exchange, so the next hit of any type gets a fresh ribbon.
    for (auto& [type, ribbon] : std::exchange(mRibbonDictionary, {})) RibbonInfo::sReturnRibbon(std::move(ribbon));
}

// --- Both sides

void UIBattleTotalDamage::AddDamage(bool isPlayerSide, const DamageInfo& damageInfo) {
    (isPlayerSide ? mPlayerTotalDamage : mEnemyTotalDamage).AddDamage(damageInfo);
}

void UIBattleTotalDamage::EndAction() {
    mPlayerTotalDamage.Disappear();
    mEnemyTotalDamage.Disappear();
}

void UIBattleTotalDamage::Update(float deltaTime) {
    mPlayerTotalDamage.Update(deltaTime);
    mEnemyTotalDamage.Update(deltaTime);
}

void UIBattleTotalDamage::Hide() {
    mPlayerTotalDamage.Hide();
    mEnemyTotalDamage.Hide();
}

void UIBattleTotalDamage::Dispose() {
    mPlayerTotalDamage.Dispose();
    mEnemyTotalDamage.Dispose();
    // The idle queue serves both sides, so it is emptied after both have been disposed of.
    RibbonInfo::sDispose();
}
