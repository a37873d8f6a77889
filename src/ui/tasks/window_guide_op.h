// A step of the guide to a task: opens a window, finds an element, and presses it or points at it.
#pragma once

#include "engine/ui/object.h"
#include "ui/jump/jump_target_config_data.h"

class GuideOpBase : public Tracked {
public:
    using Completed = Callback<void(GuideOpBase&)>;

    virtual ~GuideOpBase() = default;
    virtual void Start(const ::GuideOpData& opData, Completed) { mGuideOpData = opData; }
    virtual void Stop() {}
    const ::GuideOpData& GuideOpData() const { return mGuideOpData; }

private:
    ::GuideOpData mGuideOpData;
};

class WindowGuideOp : public GuideOpBase {
public:
    void Start(const ::GuideOpData& opData, Completed onCompleted) override;
    void Stop() override { mSearch = nullptr; }
    ui::Object* GuideGObject() const { return mGuideGObject; }  // null if the element was not found or not specified

    bool IsShowFinger = false;

private:
    void WindowOpened();
    void FindTargetGObject();
    void OnFound(ui::Object* target);

    Ref<ui::Object> mGuideGObject;
    Completed mGuideCompletedCallback;
    std::unique_ptr<Tracked> mSearch;  // destroying it cancels the pending callbacks
};
