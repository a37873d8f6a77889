/*
 * Adds data setters to layout classes, which supply the elements that the setters write to.
 * CrewItemData and crews_set_info_raw are only declared here, so a source file that reads their
 * members must include their own headers.
 */
#pragma once

#include "ui/lobby/UI_Crew_Info_Layout.h"
#include "ui/lobby/UI_Crew_MinorAttrList_Layout.h"
#include "ui/lobby/UI_Crew_SetInfo_For_Tips_Layout.h"
#include "ui/lobby/UI_Crew_SetInfo_Layout.h"

class CrewItemData;
struct crews_set_info_raw;

namespace lobby {

class UI_Crew_Info : public UI_Crew_Info_Layout {
public:
    void SetCrew(const CrewItemData& crew);
};

class UI_Crew_MinorAttrList : public UI_Crew_MinorAttrList_Layout {
public:
    void SetCrew(const CrewItemData& crew);
};

class UI_Crew_SetInfo : public UI_Crew_SetInfo_Layout {
public:
    void SetData(const crews_set_info_raw& setInfoRaw);
};

class UI_Crew_SetInfo_For_Tips : public UI_Crew_SetInfo_For_Tips_Layout {
public:
    void SetData(const crews_set_info_raw& setInfoRaw, int equipNum);  // equipNum: crews of this set on the ship
};

}  // namespace lobby
