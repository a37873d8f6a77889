/*
 * Works out a badge's number and visibility from its own values and its children's, and draws them
 * if the controller has no parent. A child's OnChanged makes its parent refresh, so a change
 * climbs the tree level by level up to the one that draws. Removed controllers go through OnRemove
 * and are then handed to DestroyLater.
 */
#include "ui/red_point/red_point_base_controller.h"

#include <algorithm>

#include "base/clock.h"
#include "ui/red_point/red_point.h"

RedPointBaseController::RedPointBaseController(ui::Object* redPoint) : mRedPoint(redPoint) {}

void RedPointBaseController::AddChild(std::unique_ptr<RedPointBaseController> child) {
    RedPointBaseController& added = *mChildRedPoints.emplace_back(std::move(child));
    added.mParent = this;
    added.OnRegister();
    added.Refresh();
    Refresh();
    // Subscribed last, so that the child's first refresh doesn't make this controller refresh
    // twice.
    added.OnChanged.Add(this, &RedPointBaseController::Refresh);
}

void RedPointBaseController::RemoveChild(RedPointBaseController& child) {
    const auto found = std::ranges::find(mChildRedPoints, &child, &std::unique_ptr<RedPointBaseController>::get);
    if (found == mChildRedPoints.end()) return;
    child.OnRemove();
    DestroyLater(std::move(*found));
    mChildRedPoints.erase(found);
    Refresh();
}

void RedPointBaseController::OnRemove() {
    for (auto& child : std::exchange(mChildRedPoints, {})) {
        child->OnRemove();
        DestroyLater(std::move(child));
    }
}

void RedPointBaseController::Refresh() {
    mNum = GetTotalNum();
    // GetVisible reads mNum, so the number must be set first.
    mVisible = GetVisible();
    if (!mParent) Draw();
    OnChanged.Raise();
}

void RedPointBaseController::Draw() const {
    auto* redPoint = dynamic_cast<IRedPoint*>(static_cast<ui::Object*>(mRedPoint));
    if (!redPoint) return;
    // Two children with 1 and 2 show the number 3, but a single child with 3 shows a dot.
    redPoint->SetType(mChildRedPoints.size() == 1 || mNum < 1 ? RedPointType::Point : RedPointType::Num);
    redPoint->SetNum(mNum);
    redPoint->SetVisible(mVisible);
}

int RedPointBaseController::GetTotalNum() {
    int num = GetNum();
    for (const auto& child : mChildRedPoints) num += child->GetNum();
    return num;
}

bool RedPointBaseController::GetVisible() {
    return mNum >= 1 || std::ranges::any_of(mChildRedPoints, [](const auto& child) { return child->GetVisible(); });
}
