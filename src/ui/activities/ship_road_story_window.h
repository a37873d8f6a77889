// The story of a ship road: pictures with lines of text that appear letter by letter. A tap continues.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_Story_Main_New;
}

namespace protocol {
class ShipRoadActivityInfoConfig;
}

class UIShipRoadStoryWindow : public WindowOf<lobby::UI_Story_Main_New> {
public:
    void SetData(std::any activityId) override;  // `activityId` is an int

private:
    void Init() override;
    bool HasLine(int background, int line) const;  // the numbers start at 1
    void ShowView(int background, int line);
    void GoOn();
    Task<> TypeLine(std::string line);

    std::shared_ptr<const protocol::ShipRoadActivityInfoConfig> mActivityConfig;
    std::vector<std::string> mBgList;
    int mCurBgIndex = 0, mCurTextIndex = 0;
    bool mIsTyping = false;
    int mLastTyping = 0;  // id of the latest TypeLine task; earlier ones stop
};
