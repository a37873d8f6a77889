// The card of a battle mode: its picture, its lock, and the window that a tap opens. Modes that need more derive a
// class in their own folder, and register it:
//
//     GATHERED(BattleModeCards& cards) { cards.Add<CampaignViewImpl>(protocol::BattleModeCampaign); }
#pragma once

#include <map>
#include <memory>

#include "base/gathered.h"
#include "ui/common/unlock_button_controller.h"

class ListTransitionController;
struct mode_list_raw;

namespace lobby {
class UI_Button_BattleMode_Item;
}

class UIBattleModeItemViewController : public Tracked {
public:
    static std::unique_ptr<UIBattleModeItemViewController> CreateView(const mode_list_raw& mode,
                                                                      ListTransitionController& list);
    virtual ~UIBattleModeItemViewController() = default;

    bool IsUnlocked() const { return !mUnlockButtonController || mUnlockButtonController->IsUnlock(); }
    void OnItemClicked();  // if the mode is locked, tells the player how to unlock it
    virtual void OnTimerUpdate() {}

protected:
    virtual void UpdateItem(const mode_list_raw& mode, ListTransitionController& list);
    virtual void TryShowWindow();

    const mode_list_raw* mMode = nullptr;
    lobby::UI_Button_BattleMode_Item* mItem = nullptr;

private:
    static std::unique_ptr<UIBattleModeItemViewController> GetViewImpl(int modeType, int subType);
    void InitLock();

    std::unique_ptr<UnlockButtonController> mUnlockButtonController;  // null if the mode is never locked
};

struct BattleModeCards {
    static constexpr int kAnySubType = -1;

    template <class Card>
    void Add(int modeType, int subType = kAnySubType) {
        makers[{modeType, subType}] = []() -> std::unique_ptr<UIBattleModeItemViewController> {
            return std::make_unique<Card>();
        };
    }

    std::map<std::pair<int, int>, std::unique_ptr<UIBattleModeItemViewController> (*)()> makers;
};
