/*
 * Keeps the badge's type as a selected index in the layout, so Num has to stay at index 0 and
 * Point at 1.
 */
#include "ui/red_point/red_point.h"

#include "engine/ui/controller.h"
#include "engine/ui/text.h"

namespace common {

RedPointType UI_Component_RedPoint::Type() const { return RedPointType(m_c1->SelectedIndex()); }
void UI_Component_RedPoint::SetType(RedPointType type) { m_c1->SetSelectedIndex(static_cast<int>(type)); }
void UI_Component_RedPoint::SetNum(int num) { m_Text_Mete->SetText(std::to_string(num)); }

}  // namespace common
