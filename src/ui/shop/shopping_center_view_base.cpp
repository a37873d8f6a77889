/*
 * Attaches a page to its parent component as soon as both the page's own component and the parent
 * exist, whichever comes last, and remembers the type and activity that the page was last asked to
 * show.
 */
#include "ui/shop/shopping_center_view_base.h"

void UIShoppingCenterViewBase::SetRechargeShopType(int rechargeShopType, int activityId) {
    mRechargeShopType = rechargeShopType;
    mActivityId = activityId;
}

void UIShoppingCenterViewBase::SetParentGComponent(ui::Component* parent) {
    if (ParentGComponent == parent) return;
    ParentGComponent = parent;
    InitForParent();
}

void UIShoppingCenterViewBase::OnLoaded() {
    UIView::OnLoaded();
    InitForParent();
}

void UIShoppingCenterViewBase::InitForParent() {
    if (!mComponent || !ParentGComponent) return;
    ParentGComponent->AddChild(mComponent);
    mComponent->SetPosition({0, 0});
    mComponent->SetSize(ParentGComponent->Size());
    mComponent->AddRelation(ParentGComponent, ui::Relation::Size);
}
