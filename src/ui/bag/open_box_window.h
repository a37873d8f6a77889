// Shows the content of a reward box from a raid season, a fleet boss or the billboard.
#pragma once

#include <google/protobuf/repeated_field.h>
#include <map>

#include "items/item_list.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_OpenBox_Main;
}

namespace protocol {
class CrewSellAckMsg;
class FleetBossRewardAckMsg;
class Items;
class TakePvpSeasonAwardAckMsg;
}  // namespace protocol

class UIOpenBoxWindow : public WindowOf<lobby::UI_OpenBox_Main> {
public:
    void SetBoxData(const protocol::TakePvpSeasonAwardAckMsg& ackMsg);
    void SetBoxData(const protocol::FleetBossRewardAckMsg& ackMsg);
    void SetFragmentReward(const google::protobuf::RepeatedPtrField<protocol::Items>& rewardItems);

    Callback<void()> OnCloseListener;  // called when the window closes, and then removed

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnFadeOutCompleted() override;
    void SetItemList(const CommonItemList& items);
    void FitList();
    void OnCrewSold(const protocol::CrewSellAckMsg& answer);

    std::map<uint64_t, ui::Object*> mCrewList;  // each crew's cell, by the crew's id
};
