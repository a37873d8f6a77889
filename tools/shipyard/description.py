"""Reads the description of a ship. Each line names a piece, which is built by the function with that name."""
from shipyard import fittings, hull, limbs, ornaments, superstructure, weapons
from shipyard.ship import Ship


class Problem(Exception):
    pass


def colors(ship, **named):
    vars(ship.colors).update(named)


def manner(ship, corners, roof, taper, lean):
    ship.corners, ship.roof, ship.taper, ship.lean = corners, roof, taper, lean


def kind(ship, size, rarity):
    ship.size, ship.rarity = size, rarity


def scenery(ship):
    ship.is_scenery = True


def moves(ship, like):
    ship.moves = like


PIECES = {piece.__name__: piece for piece in (colors, manner, kind, scenery, moves, *hull.PIECES, *superstructure.PIECES,
                                              *weapons.PIECES, *fittings.PIECES, *ornaments.PIECES, *limbs.PIECES)}


def build(file, is_near):
    ship = Ship(file.stem, is_near)
    follow(file, ship)
    fittings.finish(ship)
    ornaments.finish(ship)
    return ship


def follow(file, ship):
    for number, line in enumerate(file.read_text(encoding='utf-8').splitlines(), 1):
        if not line.strip() or line.startswith('#'):
            continue
        piece, *words = line.split()
        try:
            if piece == 'style':
                follow(file.parent / 'styles' / f'{words[0]}.style', ship)
            elif piece not in PIECES:
                raise ValueError(f'there is no piece "{piece}"')
            else:
                build_piece(ship, PIECES[piece], dict(word.split('=') for word in words))
        except (TypeError, ValueError, AttributeError, LookupError, OSError) as error:
            raise Problem(f'{file}:{number}: {error}') from None


def build_piece(ship, piece, settings):
    """Builds the piece once for each place in "at"."""
    places = settings.pop('at', None)
    values = {name: value_of(text) for name, text in settings.items()}
    if places is None:
        piece(ship, **values)
    for place in places.split(',') if places else []:
        piece(ship, at=float(place), **values)


def value_of(text):
    if text.startswith('#'):
        return tuple(part / 255 for part in bytes.fromhex(text[1:]))
    if text[0].isalpha():
        return text
    return float(text) if '.' in text else int(text)
