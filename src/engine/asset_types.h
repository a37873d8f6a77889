// Everything that asset files may contain. Each type registers itself in its own file:
//
//     GATHERED(Assets& assets) { assets.AddLoader(".ogg", LoadSound); }                // a kind of file
//     GATHERED(TextTypes& types) { types.AddComponent<RotateSelf>("RotateSelf"); }     // a class that text files name
//     GATHERED(SignalTypes& signals) { signals.Add<SignalEmitter>("SignalEmitter"); }  // a marker of timelines
#pragma once

void AddAssetTypes();
