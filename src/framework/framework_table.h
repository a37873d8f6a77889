// The folder's components and records that prefabs, scenes and data files name.
#pragma once

void AddFrameworkComponents();
