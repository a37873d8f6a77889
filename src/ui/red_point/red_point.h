// The badge on a button or tab with something new: a number or a dot.
#pragma once

#include "ui/common/UI_Component_RedPoint_Layout.h"
#include "ui/common/UI_ShopFree_Tips_Layout.h"

// The order matters, because UI_Component_RedPoint casts these values to and from an index in its
// layout.
enum class RedPointType { Num, Point };

// RedPointBaseController::Draw finds this interface with a dynamic_cast from ui::Object, so a
// badge must derive from both.
struct IRedPoint {
    virtual ~IRedPoint() = default;
    virtual RedPointType Type() const = 0;
    virtual void SetType(RedPointType type) = 0;
    virtual void SetNum(int num) = 0;
    virtual void SetVisible(bool visible) = 0;
};

namespace common {

class UI_Component_RedPoint : public UI_Component_RedPoint_Layout, public IRedPoint {
public:
    RedPointType Type() const override;
    void SetType(RedPointType type) override;
    void SetNum(int num) override;
    void SetVisible(bool visible) override { ui::Object::SetVisible(visible); }
};

// A badge that can only be a dot. It ignores the type and number that Draw passes, so only its
// visibility changes.
class UI_ShopFree_Tips : public UI_ShopFree_Tips_Layout, public IRedPoint {
public:
    RedPointType Type() const override { return RedPointType::Point; }
    void SetType(RedPointType) override {}
    void SetNum(int) override {}
    void SetVisible(bool visible) override { ui::Object::SetVisible(visible); }
};

}  // namespace common
