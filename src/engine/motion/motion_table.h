// Makes clips, timelines, the camera rig and spawn pools known to the readers of text files.
#pragma once

void AddMotionComponents();
