"""Arms of living ships. They have bones, which are animated by clips."""
from collections import namedtuple
from math import cos, sin

from shipyard.geometry import add, ellipse, ring, shade
from shipyard.ship import across

Bone = namedtuple('Bone', 'name parent at path')
BONES, RINGS = 4, 9  # per arm


def arm(ship, at, x, height, color):
    """The arm rises from the water beside the hull, and curls over the deck."""
    for place in across(x):
        def spine(share):
            return place * (1 + .35 * sin(share * 3) - .45 * share ** 4), height * sin(share * 1.75) - .6, at + share ** 2 * 1.4

        shares = [i / RINGS for i in range(RINGS + 1)]
        rings = [ring(ellipse(2, 2, 7), spine(share), height * .12 * (1.04 - share)) for share in shares]
        ship.limbs.loft(rings, [shade(color, .75 + .5 * share) for share in shares], smooth=True)
        for share in shares[2:-1]:
            ship.limbs.box(add(spine(share), (0, 0, height * .11 * (1.04 - share))), (.2, .2, .2), ship.colors.light, glows=True)
        name = f'Arm{len(ship.skeleton) // BONES}'
        for joint in range(BONES):
            parent = len(ship.skeleton) - 1 if joint else None
            path = f'{ship.skeleton[parent].path}/' if joint else ''
            ship.skeleton.append(Bone(f'{name}_{joint}', parent, spine(joint / BONES), f'{path}{name}_{joint}'))


def channel(path, what, keys):
    text = ', '.join('({:.2f}, {:.2f}, {:.2f}, {:.2f})'.format(time, *value) for time, value in keys)
    return f'{{ path = "{path}", property = {what}, keys = [ {text} ] }}'


def clips(ship):
    """Returns the text of each clip by name."""
    idle, hit, death = [], [], []
    for number, bone in enumerate(ship.skeleton):
        outwards, phase = (-1 if bone.at[0] > 0 else 1), number // BONES * 1.9 + number % BONES * .8
        sway, roll, rest = 11 * sin(phase), 10 * cos(phase), (0, 0, 0)
        idle.append(channel(bone.path, 'Euler', [(0, (sway, 0, roll)), (2.2, (-sway, 0, -roll)), (4.4, (sway, 0, roll))]))
        hit.append(channel(bone.path, 'Euler', [(0, rest), (.15, (sway, 0, outwards * 15)), (.8, rest)]))
        death.append(channel(bone.path, 'Euler', [(0, rest), (.6, (sway * 2, 0, outwards * -14)), (2.6, (-sway, 0, outwards * 30))]))
    death += [channel('', 'Position', [(0, (0, 0, 0)), (1, (0, -.4, 0)), (6, (0, -22, 0))]), channel('', 'Euler', [(0, (0, 0, 0)), (6, (-12, 0, 14))])]
    return {name: 'AnimationClip {\n    looping = %s\n    channels = [\n        %s\n    ]\n}\n' % (str(name == 'Idle').lower(), '\n        '.join(channels))
            for name, channels in (('Idle', idle), ('GetHit', hit), ('Death', death))}


PIECES = [arm]
