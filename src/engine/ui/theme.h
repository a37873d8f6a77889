// Colours, text styles and frames by name, from content/ui/theme.xml.
#pragma once

#include <map>
#include <string>

#include "base/singleton.h"
#include "engine/text/text_layout.h"

namespace ui {

// A box with round corners. Lengths are in UI units.
struct FrameStyle {
    Color top, bottom;  // gradient of the fill
    Color border{0, 0, 0, 0};
    float borderWidth = 0;
    float radius = 0;
    Color shadow{0, 0, 0, 0};
    float shadowSize = 0;
    Color shine{0, 0, 0, 0};  // thin highlight inside the upper border
};

class Theme : public Singleton<Theme> {
public:
    void Load(const std::string& xml);  // throws if the XML is invalid

    Color FindColor(const std::string& nameOrHex) const;  // "brass", "#c9a45c" or "#c9a45c80"
    const TextStyle& FindTextStyle(const std::string& name) const;
    const FrameStyle& FindFrame(const std::string& name) const;

private:
    std::map<std::string, Color> mColors;
    std::map<std::string, TextStyle> mTextStyles;
    std::map<std::string, FrameStyle> mFrames;
};

}  // namespace ui
