"""The cloth of all flags. It hangs from its upper corner and flies aft; its material contains the picture."""
from math import sin

from shipyard.geometry import Model

LENGTH, HEIGHT, FOLDS = .8, .5, 8


def cloth():
    model = Model()
    top = [(sin(share * 8) * .07 * share, 0, -share * LENGTH) for share in (i / FOLDS for i in range(FOLDS + 1))]
    for a, b in zip(top, top[1:]):
        model.sheet([a, b, (b[0], -HEIGHT, b[2]), (a[0], -HEIGHT, a[2])], (1, 1, 1))
    return model
