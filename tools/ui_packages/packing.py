"""Writes the files that the program reads: a package's description as one file, and its pictures."""
import os
import re
import subprocess
from concurrent.futures import ThreadPoolExecutor

from .files import Node, read, write


def pack(package, output, pictures):
    nodes = []
    for node, file in package.files.values():
        name = file.with_suffix({'.svg': '.png', '.sox': '.ogg'}.get(file.suffix, file.suffix)).name
        node.attributes['file'] = name
        if file.suffix == '.svg' and 'size' not in node.attributes:
            svg = read(file)
            node.attributes['size'] = ','.join(re.match(r'[\d.]+', svg.get(side) or svg.fail(f'has no {side}')).group() for side in ('width', 'height'))
        if file.suffix != '.sox':  # recipes are handled by make_sounds
            pictures[output / package.name / name] = file
        nodes.append(node)
    root = Node('package', {'name': package.name, **package.root.attributes}, package.folder, 1)
    root.children = nodes + [component.root for component in package.components.values()]
    write(description_of(package, output), root.text())


def description_of(package, output):
    return output / package.name / f'{package.name}.xml'  # beside its pictures, so that both get into one bundle


def convert(target, file):
    """The picture gets the date of its source, which may be an old file that was renamed."""
    date = file.stat().st_mtime_ns
    if target.exists() and target.stat().st_mtime_ns == date:
        return
    if file.suffix == '.svg':  # two pixels per UI unit
        subprocess.run(['rsvg-convert', '--zoom', '2', '--output', target, file], check=True)
    else:
        target.write_bytes(file.read_bytes())
    os.utime(target, ns=(date, date))


def pack_all(packages, theme, output):
    pictures = {}
    for package in packages.values():
        pack(package, output, pictures)
    write(output / 'theme.xml', theme.text())
    write(output / 'PackageInfos.asset', 'ABPackageInfoList {\n    PackageInfos = [\n' + ''.join(
        f'        {{ PackageName = "{package.name}", PackageId = "{package.id}", DescName = "{package.name}/{package.name}.xml" }}\n'
        for package in packages.values()) + '    ]\n}\n')
    with ThreadPoolExecutor() as pool:
        list(pool.map(convert, pictures.keys(), pictures.values()))
    for old in set(output.glob('*/*')) - pictures.keys() - {description_of(package, output) for package in packages.values()}:
        old.unlink()
