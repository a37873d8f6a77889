"""Faces as a binary glTF file, which is right-handed: its x and the order of its corners are the reverse of ours."""
import json
import struct

PAINT_SCALE = .25  # a texture repeats every four units, on walls as on decks
FLOAT, BYTE, SHORT = 5126, 5121, 5123


def texture_point(point, normal):
    x, y, z = map(abs, normal)
    u, v = (point[2], point[0]) if y > max(x, z) else (point[2], -point[1]) if x > z * .5 else (point[0], -point[1])
    return u * PAINT_SCALE, v * PAINT_SCALE


def vertices_and_indices(faces):
    numbers, indices = {}, []
    for face in faces:
        color = [round(part * 255) for part in face.color]
        corners = [numbers.setdefault(struct.pack('<8f4B', -p[0], p[1], p[2], -n[0], n[1], n[2],
                                                  *texture_point(p, face.normals[0]), *color, 255), len(numbers))
                   for p, n in zip(face.points, face.normals)]
        for b, c in zip(corners[1:], corners[2:]):
            indices += corners[0], c, b
    return list(numbers), indices


def glb(faces):
    vertices, indices = vertices_and_indices(faces)
    axes = list(zip(*(struct.unpack_from('<3f', vertex) for vertex in vertices)))
    vertex_bytes, index_bytes = b''.join(vertices), struct.pack(f'<{len(indices)}H', *indices)

    def attribute(offset, kind, component=FLOAT, **more):
        return {'bufferView': 0, 'byteOffset': offset, 'type': kind, 'componentType': component, 'count': len(vertices), **more}

    description = {
        'asset': {'version': '2.0'}, 'scene': 0, 'scenes': [{'nodes': [0]}], 'nodes': [{'mesh': 0}],
        'meshes': [{'primitives': [{'attributes': {'POSITION': 0, 'NORMAL': 1, 'TEXCOORD_0': 2, 'COLOR_0': 3}, 'indices': 4}]}],
        'accessors': [attribute(0, 'VEC3', min=list(map(min, axes)), max=list(map(max, axes))), attribute(12, 'VEC3'),
                      attribute(24, 'VEC2'), attribute(32, 'VEC4', BYTE, normalized=True),
                      {'bufferView': 1, 'type': 'SCALAR', 'componentType': SHORT, 'count': len(indices)}],
        'bufferViews': [{'buffer': 0, 'byteLength': len(vertex_bytes), 'byteStride': len(vertices[0])},
                        {'buffer': 0, 'byteOffset': len(vertex_bytes), 'byteLength': len(index_bytes)}],
        'buffers': [{'byteLength': len(vertex_bytes) + len(index_bytes)}]}
    chunks = chunk(b'JSON', json.dumps(description).encode(), b' ') + chunk(b'BIN\0', vertex_bytes + index_bytes, b'\0')
    return b'glTF' + struct.pack('<II', 2, 12 + len(chunks)) + chunks


def chunk(kind, content, padding):
    content += padding * (-len(content) % 4)
    return struct.pack('<I', len(content)) + kind + content
