"""Stops at errors that would otherwise only be visible as gaps on the screen."""
import csv
import re

from .files import all_or_problems
from .vocabulary import CHANGED_BY_PAGES, CHILDREN, CHOICES, GROUPS, KINDS, LOOK, NUMBERS, PLACE, ROOT, STEPS


def check(packages, theme, texts):
    components = [component for package in packages.values() for component in package.components.values()]
    check_ids(packages)
    all_or_problems(Checker(packages, theme, read_text_keys(texts)).check, components)
    all_or_problems(check_cycles, components)


def read_text_keys(table):
    keys = set()
    for file in [*table.parent.glob(table.name + '.csv'), *table.glob('*.csv')]:
        with file.open(encoding='utf-8', newline='') as lines:
            keys.update(row[0] for row in csv.reader(line for line in lines if not line.startswith('#')) if row)
    return keys


class Checker:
    def __init__(self, packages, theme, text_keys):
        self.packages, self.text_keys = packages, text_keys
        self.theme = {tag: {node.get('name') for node in theme.children if node.tag == tag} for tag in ('color', 'text', 'frame')}

    def check(self, component):
        self.component = component
        root = component.root
        self.check_attributes(root, ['name'] + ROOT)
        if root.get('kind') not in KINDS:
            root.fail(f'has an unknown kind {root.get("kind")}')
        for name in ('mask', 'hole'):
            self.check_child(root, root.get(name))
        if root.get('drop-down'):
            self.find_component(root, root.get('drop-down'))
        self.check_children(root)

    def check_children(self, parent):
        for node in parent.children:
            if node.tag == 'controller':
                self.check_controller(node)
            elif node.tag == 'transition':
                self.check_transition(node)
            elif node.tag in CHILDREN:
                self.check_child_node(node)
            elif node.tag != 'on':
                node.fail('is unknown')

    def check_controller(self, node):
        for name in set(node.attributes) - {'name', 'pages', 'count', 'selected'}:
            node.fail(f'has no {name}')
        self.check_pages(node, self.component.controllers[node.get('name')], node.get('selected'))

    def check_child_node(self, node):
        used = None
        if node.tag == 'use':
            used = self.component.types[node.get('type')] = self.find_component(node, node.get('type'))
            self.component.uses.append(used)
        controllers = used.controllers if used else {}
        self.check_attributes(node, PLACE + LOOK + CHILDREN[node.tag][1] + list(controllers))
        for name, pages in controllers.items():
            if name in node.attributes and name != 'type':  # 'type' is the name of the component
                self.check_pages(node, pages, node.get(name))
        for rule in filter(None, node.get('show').split(';')):
            name, _, pages = rule.partition(':')
            self.check_pages(node, self.controller(node, name), pages)
        if node.get('radio'):
            name, _, page = node.get('radio').partition(':')
            self.check_pages(node, self.controller(node, name), page)
        if node.get('item'):
            self.find_component(node, node.get('item'))
        if node.tag == 'image' and not node.get('src'):
            node.fail('has no src')
        for on in node.children:
            if on.tag == 'on':
                self.check_rule(on, controllers)
            elif node.tag == 'list' and on.tag == 'use':
                self.check_child_node(on)
            elif node.tag not in GROUPS:
                on.fail(f'is not allowed in <{node.tag}>')
        if node.tag in GROUPS:
            self.check_children(node)

    def check_rule(self, on, child_controllers):
        if not on.attributes:
            on.fail('has no controller')
        (name, pages), *changes = on.attributes.items()
        self.check_pages(on, self.controller(on, name), pages)
        for change, value in changes:
            if change in child_controllers:
                self.check_pages(on, child_controllers[change], value)
            elif change not in CHANGED_BY_PAGES:
                on.fail(f'cannot change {change}')
            self.check_value(on, change, value)

    def check_transition(self, transition):
        self.check_attributes(transition, 'name delay auto'.split())
        for step in transition.children:
            if step.tag not in STEPS:
                step.fail('is not a step of a transition')
            target = self.check_child(step, step.get('of'))
            known = 'of at'.split() + STEPS[step.tag].split()
            if step.tag == 'page':
                used = self.find_component(target, target.get('type')) if target and target.tag == 'use' else self.component
                for name in set(step.attributes) - set(known):
                    self.check_pages(step, used.controllers.get(name) or step.fail(f'has no controller {name}'), step.get(name))
                    known.append(name)
            self.check_attributes(step, known)

    def check_attributes(self, node, known):
        for name, value in node.attributes.items():
            if name not in known:
                node.fail(f'has no {name}')
            self.check_value(node, name, value)

    def check_value(self, node, name, value):
        if name in CHOICES and value not in CHOICES[name].split():
            node.fail(f'{name}="{value}" is none of: {CHOICES[name]}')
        if name in NUMBERS and not re.fullmatch(r'-?[\d.]+(,-?[\d.]+){%d}' % (NUMBERS[name] - 1), value):
            node.fail(f'{name}="{value}" should be {"a number" if NUMBERS[name] == 1 else "two numbers"}')
        if name == 'color' and not re.fullmatch(r'#[0-9a-fA-F]{6}([0-9a-fA-F]{2})?', value) and value not in self.theme['color']:
            node.fail(f'the theme has no colour {value}')
        if name in ('text', 'prompt'):
            for key in [value] if value.startswith('LOC_') else re.findall(r'\[loc](.+?)\[/loc]', value):
                if key not in self.text_keys:
                    node.fail(f'there is no text {key}')
        if name == 'style' and value not in self.theme['text']:
            node.fail(f'the theme has no text style {value}')
        if name == 'frame' and value not in self.theme['frame']:
            node.fail(f'the theme has no frame {value}')
        if name in ('src', 'icon') and value and '://' not in value and not value.startswith('Assets/'):
            package, item = self.find_package(node, value)
            if item not in package.files and (node.tag == 'image' or item not in package.components):
                node.fail(f'there is no picture {value}')

    def check_child(self, node, name):
        if name and (name not in self.component.named or self.component.named[name].tag not in CHILDREN):
            node.fail(f'there is no child {name}')
        return self.component.named.get(name)

    def check_pages(self, node, pages, names):
        for name in names.split():
            if name not in pages and not (name.isdigit() and int(name) < len(pages)):
                node.fail(f'there is no page {name} among: {" ".join(pages)}')

    def controller(self, node, name):
        return self.component.controllers.get(name) or node.fail(f'there is no controller {name}')

    def find_package(self, node, name):
        own = self.component.package
        package, _, item = name.rpartition('/')
        if not package or package == own.name:
            return own, item
        if package not in self.packages:
            node.fail(f'there is no package {package}')
        if package not in own.needs:
            node.fail(f'{own.name}/package.xml does not say that it needs {package}')
        return self.packages[package], item

    def find_component(self, node, name):
        package, item = self.find_package(node, name)
        return package.components.get(item) or node.fail(f'there is no component {name}')


def check_ids(packages):
    seen = {}
    for package in packages.values():
        items = [(package.id, package.root), *((c.url(), c.root) for c in package.components.values()),
                 *((f'ui://{package.id}{node.get("id")}', node) for node, _ in package.files.values() if node.get('id'))]
        for id, node in items:
            if id in seen:
                node.fail(f'has the id of {seen[id].file}')
            seen[id] = node


def check_cycles(component, above=()):
    if component in above:
        component.root.fail('contains itself: ' + ' > '.join(c.name for c in above + (component,)))
    if not getattr(component, 'has_no_cycle', False):
        for used in component.uses:
            check_cycles(used, above + (component,))
        component.has_no_cycle = True
