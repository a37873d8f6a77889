"""Draws the portrait for a ship's card: from ahead and slightly above, without sky and sea, which draw_icons adds
behind it."""
import base64
import struct
import zlib
from math import ceil

from shipyard.geometry import Model, dot, middle, sub, unit

WIDTH, HEIGHT, HORIZON = 200, 240, 158  # as in the skies in content/icons/symbols
SHARPNESS = 3
HEADING = 205
STRETCH = 1.3  # vertical, because a card is upright
SUN = unit((.45, .65, -.6))


def symbol(ship):
    picture = base64.b64encode(png(paint(ship))).decode()
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{HEIGHT}">'
            f'<image width="{WIDTH}" height="{HEIGHT}" href="data:image/png;base64,{picture}"/></svg>')


def foam(ship):
    model, form = Model(), ship.hull
    frames = form.frames(24)
    for side in (1, -1):
        widths = [form.beam * (.1 + .09 * (i % 3) + .12 * form.share(z)) for i, z in enumerate(frames)]
        for aft, fore, a, b in zip(frames, frames[1:], widths, widths[1:]):
            corners = [form.point(aft, 0, 0), form.point(aft, 0, side, a), form.point(fore, 0, side, b), form.point(fore, 0, 0)]
            model.face(corners, (0, 1, 0), (.86, .94, .98), glows=True)
    return model


def paint(ship):
    """Returns rows of RGBA bytes."""
    scene, length = Model(), ship.hull.length
    scene.put(ship.whole(), yaw=HEADING)
    scene.put(foam(ship), yaw=HEADING)
    eye = (0, length * .135, -length * 1.5)
    faces = [face for face in scene.faces
             if (face.glows or max(p[1] for p in face.points) > 0)
             and dot(middle(face.normals), sub(eye, face.points[0])) > -length * .15]
    seen = [[((p[0] - eye[0]) / (p[2] - eye[2]), (max(p[1], 0) - eye[1]) * STRETCH / (p[2] - eye[2]), 1 / (p[2] - eye[2])) for p in face.points]
            for face in faces]
    xs, ys, _ = zip(*(point for points in seen for point in points))
    scale = min((WIDTH - 12) / (max(xs) - min(xs)), (HORIZON - 14) / max(ys), (HEIGHT - HORIZON - 6) / -min(ys))
    left = WIDTH / 2 - (max(xs) + min(xs)) / 2 * scale

    rows = [[bytes(4)] * (WIDTH * SHARPNESS) for _ in range(HEIGHT * SHARPNESS)]
    depths = [[0] * (WIDTH * SHARPNESS) for _ in range(HEIGHT * SHARPNESS)]
    for face, points in zip(faces, seen):
        corners = [((left + x * scale) * SHARPNESS, (HORIZON - y * scale) * SHARPNESS, nearness) for x, y, nearness in points]
        fill(rows, depths, corners, lit(face))
    return [b''.join(row) for row in rows]


def lit(face):
    normal = unit(middle(face.normals))
    sun, sky = max(0, dot(normal, SUN)), .6 + .1 * normal[1]
    light = (1, 1, 1) if face.glows else (sky * .94 + sun * .62, sky + sun * .55, sky * 1.12 + sun * .42)
    return bytes([min(255, round(part * share * 255)) for part, share in zip(face.color, light)] + [255])


def fill(rows, depths, corners, color):
    """Draws a convex polygon where it is nearer than the existing pixels."""
    edges = [(a, b) if a[1] < b[1] else (b, a) for a, b in zip(corners, corners[1:] + corners[:1]) if a[1] != b[1]]
    for y in range(ceil(min(c[1] for c in corners)), ceil(max(c[1] for c in corners))):
        crossings = [(a[0] + (b[0] - a[0]) * share, a[2] + (b[2] - a[2]) * share)
                     for a, b in edges if a[1] <= y < b[1] for share in [(y - a[1]) / (b[1] - a[1])]]
        (start, near), (end, far) = min(crossings), max(crossings)
        row, depth = rows[y], depths[y]
        for x in range(ceil(start), ceil(end)):
            nearness = near + (far - near) * (x - start) / (end - start)
            if nearness > depth[x]:
                depth[x], row[x] = nearness, color


def png(rows):
    def chunk(kind, content):
        return struct.pack('>I', len(content)) + kind + content + struct.pack('>I', zlib.crc32(kind + content))

    header = struct.pack('>IIBBBBB', len(rows[0]) // 4, len(rows), 8, 6, 0, 0, 0)
    pixels = zlib.compress(b''.join(b'\0' + row for row in rows), 3)
    return b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', header) + chunk(b'IDAT', pixels) + chunk(b'IEND', b'')
