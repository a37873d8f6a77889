#include "ui/battle/total_damage.h"

#include "battle/rules/damage_info.h"
#include "framework/number_text.h"
#include "ui/battle/UI_TotalDamage.h"
#include "ui/battle/UI_Weapon_Hit_Tips.h"

void RibbonInfo::SetRibbonTex(battle::UI_Weapon_Hit_Tips* ribbonUI) {
    RibbonUI = ribbonUI;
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
    if (damageInfo.IsHeal || damageInfo.IsFromBuff) return;
    if (mIsDisapearing) StartOver();
    mTargetDamageNumber += damageInfo.TotalDamage();
    CalculateIncreasing();
    AddRibbon(damageInfo);
    Show();
}

void TotalDamageController::CalculateIncreasing() {
    mDamageIncreasePerSec = (mTargetDamageNumber - mCurrentDamageNumber) / kIncreaseTime;
}

void TotalDamageController::Show() {
    battle::UI_TotalDamage& total = mTotalDamageComponent;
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
        mCurrentDamageNumber = std::min(mCurrentDamageNumber + mDamageIncreasePerSec * deltaTime, mTargetDamageNumber);
        mIsIncreasing = mCurrentDamageNumber < mTargetDamageNumber;
        mTotalDamageComponent.m_damage->SetText(Utils::ToThousand(mCurrentDamageNumber));
    } else if (mIsDisapearing) {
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
    if (damageInfo.AttackType >= AttackType::AtGun && damageInfo.AttackType <= AttackType::AtMissile)
        CountRibbon(RibbonInfo::RibbonType(damageInfo.AttackType));
    if (damageInfo.IsTargetKilled) CountRibbon(RibbonInfo::RibbonType::Destroyed);
}

void TotalDamageController::CountRibbon(RibbonInfo::RibbonType type) {
    const auto [entry, isNew] = mRibbonDictionary.try_emplace(type, type);
    RibbonInfo& ribbon = entry->second;
    if (isNew)
        ribbon.SetRibbonTex(
            dynamic_cast<battle::UI_Weapon_Hit_Tips*>(mTotalDamageComponent.m_weapon_tips_list->AddItemFromPool()));
    ribbon.SetCount(ribbon.Count() + 1);
}

void TotalDamageController::ClearRibbon() {
    mTotalDamageComponent.m_weapon_tips_list->RemoveChildrenToPool();
    mRibbonDictionary.clear();
}

// --- Both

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
