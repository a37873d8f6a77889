/*
 * Shows either the defence or the attack records of the own player in one list. The chosen side is
 * kept in mIsDefenseRecord, so it survives hiding the view, and RefreshList derives the source,
 * the layout and the row type from it. Nothing is listed until the player's saved data is there.
 */
#include "ui/raid/records_view.h"

#include "config/loc.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/lobby/UI_Raid_Record_Main.h"
#include "ui/lobby/UI_UserItem.h"
#include "ui/raid/user_item.h"

void UIPvpBattleRecordView::Init() {
    ui::List& tabs = *mMain->m_TabList;
    // Creates the two items that the texts below are set on. Index 0 is defence, which the click
    // handler relies on.
    tabs.SetItemCount(2);
    FillTexts(Guard(this, [&tabs] {
        tabs.GetChildAt(0)->SetText(Loc("LOC_RAID_RECORDS_DEFENCE"));
        tabs.GetChildAt(1)->SetText(Loc("LOC_RAID_RECORDS_ATTACK"));
    }));
    tabs.onItemClick.Add(this, [this, &tabs] { ShowList(tabs.SelectedIndex() == 0); });
}

void UIPvpBattleRecordView::OnShow() {
    if (!Service<PvpService>().PlayerSaveDataInfo) return;
    // Overdue attacks are dropped before saving and drawing, so that neither the saved data nor
    // the list includes them.
    Service<PvpService>().CleraOverdueAttackRecord();
    Service<PvpService>().SaveAttackRecords();
    mMain->m_TabList->SetSelectedIndex(mIsDefenseRecord ? 0 : 1);
    RefreshList();
}

void UIPvpBattleRecordView::ShowList(bool isDefenseRecord) {
    mIsDefenseRecord = isDefenseRecord;
    RefreshList();
}

void UIPvpBattleRecordView::RefreshList() {
    if (!Service<PvpService>().PlayerSaveDataInfo) return;
    const auto& records = mIsDefenseRecord ? Service<PvpService>().PlayerSaveDataInfo->PvpDefenseRecords
                                           : Service<PvpService>().PvpAttackRecordList;
    const auto type = mIsDefenseRecord ? PvpUserItemType::RecordDefense : PvpUserItemType::RecordAttack;
    mMain->m_of->SetSelectedPage(mIsDefenseRecord ? Layout::Page_of::defences : Layout::Page_of::attacks);
    mMain->m_RecordList->m_c1->SetSelectedIndex(records.empty());
    // The callback uses only its copy of the type and not the view, so it needs no guard.
    mMain->m_RecordList->m_RecordList->Fill<lobby::UI_UserItem>(
        records, Unguarded([type](lobby::UI_UserItem& row, const PvpRecordData& record) {
            PvpUserItem::Of(row).SetBattleRecordData(record, type);
        }));
}
