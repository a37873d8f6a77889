// Leads the player to where a task can be done: a jump that fits the target, and then a guide that opens windows,
// presses buttons or points at them (content/assets/Prefab/Guide/Task).
#pragma once

#include <string>

#include "base/names.h"

struct campaign_level_raw;
struct task_target_raw;

ENUM(JumpGuideType, JumpTo_Strengthen)

namespace TaskGuideController {

void Start(int targetId);                            // tells what is missing when its feature is locked
bool NeedGuideJump(int targetId);                    // false for a target that the player cannot be led to
std::string GuideOf(const task_target_raw& target);  // the path of its asset

// From the lobby, whatever is open.
void StartJumpGuide(const std::string& jumpConfig);
void StartJumpGuide(JumpGuideType jumpGuideType);

void JumpGacha(int gachaId);  // the subtype of its shards
void JumpGuildFight();
void JumpCampaign(int hard);
void JumpCampaignLevel(int campaign, int hard);
void JumpCampaignLevel(int levelId);
void JumpCampaignLevel(const campaign_level_raw& level);  // its chapter, while it is locked
void JumpSpecialActionLevel(int specialInfoId, int level);
void JumpSpecialActionLevel(int levelId);

}  // namespace TaskGuideController
