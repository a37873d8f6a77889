// Shapes of the UI with smooth edges: rounded rectangles, ellipses, polygons, lines and stretched frames.
#pragma once

#include <span>

#include "engine/draw/draw_list.h"

// One colour, or a gradient across the shape's box.
struct Fill {
    Color from, to;
    Vector2 direction{0, 1};  // from its top to its bottom; (1, 0) from left to right

    Fill(const Color& color) : from(color), to(color) {}
    Fill(const Color& start, const Color& end, const Vector2& towards = {0, 1})
        : from(start), to(end), direction(towards) {}
};

struct Corners {  // their radii
    float topLeft, topRight, bottomRight, bottomLeft;
    Corners(float all = 0) : Corners(all, all, all, all) {}
    Corners(float topLeft_, float topRight_, float bottomRight_, float bottomLeft_)
        : topLeft(topLeft_), topRight(topRight_), bottomRight(bottomRight_), bottomLeft(bottomLeft_) {}
};

// The edge fades out over the softness, half of it outside: a shadow or a glow.
void AddRoundedRect(DrawList& list, const Rect& place, const Corners& radii, const Fill& fill, float softness = 0);
void AddEllipse(DrawList& list, const Rect& place, const Fill& fill, float softness = 0);
void AddPolygon(DrawList& list, std::span<const Vector2> convexPoints, const Fill& fill, float softness = 0);

// Lines lie inside of the edge, so that a frame has the size of what it frames.
void AddRoundedRectLine(DrawList& list, const Rect& place, const Corners& radii, float thickness, const Fill& fill);
void AddEllipseLine(DrawList& list, const Rect& place, float thickness, const Fill& fill);

// Along the points, half of its thickness to either side.
void AddLine(DrawList& list, std::span<const Vector2> points, float thickness, const Fill& fill, bool closed = false);

struct Borders {
    float left, top, right, bottom;
};

// A frame whose corners keep their size while its sides and its middle are stretched. The borders are pixels of the
// image; scale is the size of one of them on the screen.
void AddNineSlice(DrawList& list, const ImagePart& part, const Borders& borders, const Rect& place,
                  const Color& color = {}, float scale = 1);
