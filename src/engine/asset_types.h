// Makes known all that asset files may hold: what has entered itself in its own file by
//
//     GATHERED(Assets& assets) { assets.AddLoader(".ogg", LoadSound); }                // a kind of file
//     GATHERED(TextTypes& types) { types.AddComponent<RotateSelf>("RotateSelf"); }     // a class that text files name
//     GATHERED(SignalTypes& signals) { signals.Add<SignalEmitter>("SignalEmitter"); }  // a marker of timelines
#pragma once

void AddAssetTypes();
