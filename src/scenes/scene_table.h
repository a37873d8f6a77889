#pragma once

class SceneViewManager;

void AddSceneComponents();  // to the classes that scene files name
void AddSceneViews(SceneViewManager& manager);
