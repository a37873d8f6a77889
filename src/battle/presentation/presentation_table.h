// Makes the components of the battle's presentation known to the readers of text files.
#pragma once

void AddBattlePresentationComponents();
