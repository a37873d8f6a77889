#pragma once

class SceneLoadManager;
class SceneViewManager;

void AddSceneComponents();  // to the classes that scene files name
void AddSceneLoads(SceneLoadManager& manager);
void AddSceneViews(SceneViewManager& manager);
