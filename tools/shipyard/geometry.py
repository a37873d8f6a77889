"""Coloured faces, and the basic shapes of ships. x is starboard, y up, z towards the bow."""
from collections import namedtuple
from math import cos, pi, radians, sin, sqrt

# The points run clockwise, seen from outside. A glowing face is not lit.
Face = namedtuple('Face', 'points normals color glows')


def add(a, b):
    return a[0] + b[0], a[1] + b[1], a[2] + b[2]


def sub(a, b):
    return a[0] - b[0], a[1] - b[1], a[2] - b[2]


def times(a, factor):
    return a[0] * factor, a[1] * factor, a[2] * factor


def dot(a, b):
    return a[0] * b[0] + a[1] * b[1] + a[2] * b[2]


def cross(a, b):
    return a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]


def unit(a):
    return times(a, 1 / (sqrt(dot(a, a)) or 1))


def between(a, b, share):
    return add(a, times(sub(b, a), share))


def middle(points):
    return times(tuple(map(sum, zip(*points))), 1 / len(points))


def turned(point, yaw):
    s, c = sin(radians(yaw)), cos(radians(yaw))
    return point[0] * c + point[2] * s, point[1], point[2] * c - point[0] * s


def shade(color, factor):
    return tuple(min(1, part * factor) for part in color)


def area_of(points):
    """Returns twice the area, as a vector in the direction of the face."""
    total = (0, 0, 0)
    for b, c in zip(points[1:], points[2:]):
        total = add(total, cross(sub(b, points[0]), sub(c, points[0])))
    return total


def ellipse(width, length, sides):
    return [(sin(2 * pi * (i + .5) / sides) * width / 2, cos(2 * pi * (i + .5) / sides) * length / 2)
            for i in range(sides)]


def rectangle(width, length):
    return [(x * width / 2, z * length / 2) for x, z in ((1, 1), (1, -1), (-1, -1), (-1, 1))]


def ring(outline, at, scale=1):
    """Returns the outline as a horizontal ring around a point."""
    return [(at[0] + x * scale, at[1], at[2] + z * scale) for x, z in outline]


class Model:
    def __init__(self):
        self.faces = []

    def face(self, points, outward, color, glows=False, normals=None):
        area = area_of(points)
        if dot(area, area) < 1e-14:
            return
        if dot(area, outward) < 0:
            points, area, normals = points[::-1], times(area, -1), normals and normals[::-1]
        self.faces.append(Face(points, normals or [unit(area)] * len(points), color, glows))

    def sheet(self, points, color, glows=False):
        """A face that is visible from both sides."""
        for side in (1, -1):
            self.face(points, times(area_of(points), side), color, glows)

    def loft(self, rings, color, smooth=False, lid=True, glows=False):
        """Connects rings with the same number of points. The colour may be a list: one for each storey, and one for the
        lid."""
        colors = color if isinstance(color, list) else [color] * len(rings)
        for lower, upper, paint in zip(rings, rings[1:], colors):
            count, inside = len(lower), middle(lower + upper)
            quads = [[lower[i - 1], lower[i], upper[i], upper[i - 1]] for i in range(count)]
            areas = [area_of(quad) for quad in quads]
            outwards = 1 if sum(dot(a, sub(middle(q), inside)) for a, q in zip(areas, quads)) >= 0 else -1
            facing = [unit(times(area, outwards)) for area in areas]
            for i, quad in enumerate(quads):
                left, right = unit(add(facing[i - 1], facing[i])), unit(add(facing[i], facing[(i + 1) % count]))
                self.face(quad, facing[i], paint, glows, [left, right, right, left] if smooth else None)
        if lid:
            self.face(rings[-1], sub(middle(rings[-1]), middle(rings[0])), colors[-1], glows)

    def prism(self, outline, at, height, color, taper=1, top=None, smooth=False, glows=False):
        rings = [ring(outline, at), ring(outline, add(at, (0, height, 0)), taper)]
        self.loft(rings, [color, top or color], smooth, glows=glows)

    def slab(self, outline, at, height, color, top=None):
        """A prism that is visible from below too."""
        self.prism(outline, at, height, color, top=top)
        self.face(ring(outline, at), (0, -1, 0), color)

    def box(self, at, size, color, taper=1, glows=False):
        self.prism(rectangle(size[0], size[2]), at, size[1], color, taper, glows=glows)

    def lathe(self, at, profile, color, sides, glows=False):
        """Rotates a profile around a vertical axis; the profile consists of (radius, height) from the bottom up."""
        outline = ellipse(2, 2, sides)
        self.loft([ring(outline, add(at, (0, y, 0)), r) for r, y in profile], color, sides > 5, glows=glows)

    def rod(self, start, end, radius, color, sides=4, tip=None, glows=False):
        along = unit(sub(end, start))
        u = unit(cross(along, (0, 1, 0) if abs(along[1]) < .9 else (1, 0, 0)))
        v = cross(along, u)
        rings = [[add(at, add(times(u, x * r), times(v, z * r))) for x, z in ellipse(2, 2, sides)]
                 for at, r in ((start, radius), (end, radius if tip is None else tip))]
        self.loft(rings, color, sides > 5, lid=sides > 3, glows=glows)

    def put(self, other, at=(0, 0, 0), yaw=0):
        for face in other.faces:
            self.faces.append(face._replace(points=[add(turned(p, yaw), at) for p in face.points],
                                            normals=[turned(n, yaw) for n in face.normals]))

    def extent(self):
        """Returns the minimum and the maximum corner."""
        axes = list(zip(*(point for face in self.faces for point in face.points)))
        return tuple(map(min, axes)), tuple(map(max, axes))
