"""Writes faces as a binary glTF file. glTF is right-handed, so x and the order of the corners are reversed."""
import json
import struct
from math import dist

PAINT_SCALE = .25  # a texture repeats every four units, on walls and decks
PAINTED, BARE, LAMP = 255, 128, 0  # the alpha of a corner selects its kind in the shader
FLOAT, BYTE, SHORT = 5126, 5121, 5123


def texture_point(point, normal):
    x, y, z = map(abs, normal)
    u, v = (point[2], point[0]) if y > max(x, z) else (point[2], -point[1]) if x > z * .5 else (point[0], -point[1])
    return u * PAINT_SCALE, v * PAINT_SCALE


def is_shade_of(color, base):
    return all(abs(part / sum(color) - other / sum(base)) < .002 for part, other in zip(color, base)) if sum(color) else False


def vertices_and_indices(faces, painted):
    numbers, indices = {}, []
    for face in faces:
        color = [round(part * 255) for part in face.color]
        color.append(LAMP if face.glows else PAINTED if any(is_shade_of(face.color, base) for base in painted) else BARE)
        corners = [numbers.setdefault(struct.pack('<8f4B', -p[0], p[1], p[2], -n[0], n[1], n[2],
                                                  *texture_point(p, face.normals[0]), *color), len(numbers))
                   for p, n in zip(face.points, face.normals)]
        for b, c in zip(corners[1:], corners[2:]):
            indices += corners[0], c, b
    return list(numbers), indices


def glb(faces, painted=(), skeleton=None):
    """Paint is applied to faces with one of the `painted` colours, in any shade."""
    vertices, indices = vertices_and_indices(faces, painted)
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
    data = vertex_bytes + index_bytes
    if skeleton:
        data = add_skin(description, data + bytes(-len(data) % 4), vertices, skeleton)
    chunks = chunk(b'JSON', json.dumps(description).encode(), b' ') + chunk(b'BIN\0', data, b'\0')
    return b'glTF' + struct.pack('<II', 2, 12 + len(chunks)) + chunks


def add_skin(description, data, vertices, skeleton):
    """The skeleton is a list of bones, parents first. Each corner follows the two nearest bones."""
    places = [(-bone.at[0], *bone.at[1:]) for bone in skeleton]
    for bone, place in zip(skeleton, places):
        origin = (0, 0, 0) if bone.parent is None else places[bone.parent]
        owner = description['scenes'][0]['nodes'] if bone.parent is None else description['nodes'][bone.parent + 1].setdefault('children', [])
        owner.append(len(description['nodes']))
        description['nodes'].append({'name': bone.name, 'translation': [a - b for a, b in zip(place, origin)]})

    joints, weights = b'', b''
    for vertex in vertices:
        (near, first), (far, second) = sorted((dist(struct.unpack_from('<3f', vertex), place), number) for number, place in enumerate(places))[:2]
        joints += struct.pack('<4B', first, second, 0, 0)
        weights += struct.pack('<4f', far / (near + far), near / (near + far), 0, 0)
    binds = b''.join(struct.pack('<16f', 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -x, -y, -z, 1) for x, y, z in places)

    first = len(description['accessors'])
    for content, kind, component, count in (joints, 'VEC4', BYTE, len(vertices)), (weights, 'VEC4', FLOAT, len(vertices)), (binds, 'MAT4', FLOAT, len(places)):
        description['accessors'].append({'bufferView': len(description['bufferViews']), 'type': kind, 'componentType': component, 'count': count})
        description['bufferViews'].append({'buffer': 0, 'byteOffset': len(data), 'byteLength': len(content)})
        data += content
    description['meshes'][0]['primitives'][0]['attributes'].update(JOINTS_0=first, WEIGHTS_0=first + 1)
    description['skins'] = [{'joints': list(range(1, len(places) + 1)), 'inverseBindMatrices': first + 2}]
    description['nodes'][0].update(skin=0, name='Flesh')
    description['buffers'][0]['byteLength'] = len(data)
    return data


def chunk(kind, content, padding):
    content += padding * (-len(content) % 4)
    return struct.pack('<I', len(content)) + kind + content
