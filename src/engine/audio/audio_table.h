// Makes sounds and the components that play them known to the readers of assets.
#pragma once

void AddAudioComponents();
