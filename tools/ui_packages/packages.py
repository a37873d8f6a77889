"""The packages and their components as in the files, including the contents of their frames."""
import copy
import hashlib

from .files import Node, Problem, all_or_problems, read
from .vocabulary import CHILDREN, GROUPS


def derived_id(name, length):
    number, text = int(hashlib.sha1(name.encode()).hexdigest(), 16), ''
    for _ in range(length):
        number, digit = divmod(number, 36)
        text += '0123456789abcdefghijklmnopqrstuvwxyz'[digit]
    return text


def extend(root, frames):
    """Inserts the frames that a component extends, so that their children and transitions become its own."""
    for name in root.attributes.pop('extends', '').split():
        frame = copy.deepcopy(frames.get(name) or root.fail(f'there is no frame {name} among: {" ".join(frames)}'))
        transitions = {node.get('name') for node in root.children if node.tag == 'transition'}
        parts = [node for node in root.children if node.tag in ('controller', 'transition')]
        content = [node for node in root.children if node not in parts]
        frame.children = [node for node in frame.children if node.tag != 'transition' or node.get('name') not in transitions]
        fill_frame(frame, root, content)
        root.children = parts + frame.children
        root.attributes = {**frame.attributes, **root.attributes}


def fill_frame(parent, root, content):
    children = []
    for node in parent.children:
        if node.tag == 'content':
            children += content
            continue
        if 'named-by' in node.attributes:
            node.attributes['name'] = root.attributes.pop(node.attributes.pop('named-by'), node.get('name'))
        fill_frame(node, root, content)
        children.append(node)
    parent.children = children


class Component:
    def __init__(self, package, file, frames):
        self.package, self.root = package, read(file)
        self.folder = file.parent.relative_to(package.folder)
        extend(self.root, frames)
        self.name = self.root.get('name') or file.stem
        self.root.attributes = {'name': self.name, 'id': derived_id(f'{package.name}/{self.name}', 8), **self.root.attributes}
        self.controllers, self.named = {}, {}
        self.uses = []   # the components in it, available after the check
        self.types = {}  # types of its members, by their text in the file
        if self.root.tag != 'component':
            self.root.fail('is no component')
        for node in self.root.children:
            if node.tag == 'controller':
                pages = node.get('pages').split() + [str(i) for i in range(int(node.get('count') or 0))]
                if not pages or len(set(pages)) < len(pages):
                    node.fail('needs pages with names of their own')
                self.add_name(node)
                self.controllers[node.get('name')] = pages
        self.find_names(self.root)

    def find_names(self, parent):
        for node in parent.children:
            if node.tag in CHILDREN:
                if node.get('name'):
                    self.add_name(node)
                if node.tag in GROUPS:
                    self.find_names(node)
            # Otherwise only the controller becomes a member.
            elif node.tag == 'transition' and node.get('name') not in self.controllers:
                self.add_name(node)

    def add_name(self, node):
        name = node.get('name')
        if not name:
            node.fail('has no name')
        if name in self.named:
            node.fail(f'has the name {name}, as line {self.named[name].line} has')
        self.named[name] = node

    def class_name(self):
        return 'UI_' + self.name

    def qualified(self, package):
        return self.class_name() if package is self.package else f'{self.package.namespace}::{self.class_name()}'

    def url(self):
        return f'ui://{self.package.id}{self.root.get("id")}'


class Package:
    def __init__(self, folder, frames):
        self.name, self.folder, self.namespace = folder.name, folder, folder.name.lower()
        self.root = read(folder / 'package.xml')
        self.id = self.root.attributes.setdefault('id', derived_id(self.name, 8))
        self.needs = self.root.get('needs').split()
        files = [file for file in sorted(folder.rglob('*.xml')) if file.name != 'package.xml']
        self.components = {}
        for component in all_or_problems(lambda file: Component(self, file, frames), files):
            if component.name in self.components:
                component.root.fail(f'has the name of {self.components[component.name].root.file}')
            self.components[component.name] = component
        if len(self.id) != 8:
            self.root.fail('needs an id of eight characters')
        described = {(node.tag, node.get('name')): node for node in self.root.children}
        self.files = {}
        for tag, pattern in (('image', 'pictures/*'), ('sound', 'sounds/*')):
            for file in sorted(folder.glob(pattern)):
                node = described.pop((tag, file.stem), None) or Node(tag, {'name': file.stem}, file, 1)
                self.files[file.stem] = (node, file)
        for node in described.values():
            node.fail(f'{node.get("name")}: there is no such file')
