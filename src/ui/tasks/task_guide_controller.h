// Leads the player to the screen for a task: opens the right page, then plays a guide that points at buttons or presses
// them.
#pragma once

#include <string>

#include "base/names.h"

struct campaign_level_raw;
struct task_target_raw;

ENUM(JumpGuideType, JumpTo_Strengthen)

namespace TaskGuideController {

void Start(int targetId);                            // if the feature is locked, tells the player why
bool NeedGuideJump(int targetId);                    // returns whether the target has a guide
std::string GuideOf(const task_target_raw& target);  // returns the path of the guide's asset

void StartJumpGuide(const std::string& jumpConfig);
void StartJumpGuide(JumpGuideType jumpGuideType);

void JumpGacha(int gachaId);  // gachaId is the ITEM_SUB_TYPE of the items that pay for summons
void JumpGuildFight();
void JumpCampaign(int hard);
void JumpCampaignLevel(int campaign, int hard);
void JumpCampaignLevel(int levelId);
void JumpCampaignLevel(const campaign_level_raw& level);  // opens the chapter if the level is locked
void JumpSpecialActionLevel(int specialInfoId, int level);
void JumpSpecialActionLevel(int levelId);

}  // namespace TaskGuideController
