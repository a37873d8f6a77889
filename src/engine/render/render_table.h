// The components and the kinds of asset that are about drawing.
#pragma once

void AddRenderComponents();  // their names for text files, and the loaders of pictures, meshes and materials
