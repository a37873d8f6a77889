"""The valid elements of a layout, their attributes and values."""

PLACE = 'name xy size width height left right top bottom center middle fill show grow'.split()
LOOK = 'alpha visible touchable needs-rest grayed turn scale pivot anchor data'.split()
TEXT = 'style text color font-size align valign wrap shrink'.split()
GROUP = 'gap pad align justify'.split()
# Element: class of the member, and valid attributes.
CHILDREN = {
    'use': (None, 'type text icon mode sound selected radio min max value'.split()),
    'image': ('Image', 'src color wipe amount'.split()),
    'graph': ('Graph', 'shape color frame'.split()),
    'text': ('Text', TEXT),
    'rich': ('RichText', TEXT),
    'input': ('Input', TEXT + 'prompt max numbers lines password'.split()),
    'loader': ('Loader', 'src fit color'.split()),
    'list': ('List', 'item flow columns gap column-gap pad align justify skip-hidden scroll select virtual'.split()),
    'row': ('Group', GROUP), 'column': ('Group', GROUP), 'grid': ('Group', GROUP + ['columns']), 'group': ('Group', []),
}
GROUPS = ('row', 'column', 'grid', 'group')
ROOT = 'id size kind mode touch needs-rest clip scroll pivot mask hole sound drop-down code'.split()
KINDS = {'': 'Component', 'button': 'Button', 'bar': 'ProgressBar', 'slider': 'Slider', 'combo': 'ComboBox'}
STEPS = {'fade': 'time from to ease', 'move': 'time from to ease', 'scale': 'time from to ease', 'turn': 'time from to ease',
         'page': '', 'play': 'name', 'sound': 'name', 'hook': 'name'}
CHOICES = {
    'fit': 'none inside cover stretch', 'flow': 'column row grid', 'select': 'none one many', 'shape': 'rect circle',
    'wipe': 'left right top bottom around', 'mode': 'common check radio', 'touch': 'self children', 'valign': 'start center end',
    'align': 'start center end fill', 'justify': 'start center end', 'ease': 'linear in out inout back bounce',
    'scroll': 'vertical horizontal both yes no',
    **{name: 'yes no' for name in 'fill visible touchable needs-rest grayed anchor wrap shrink numbers lines password skip-hidden '
       'virtual selected clip'.split()}}
NUMBERS = {'xy': 2, 'size': 2, 'pivot': 2, **{name: 1 for name in 'width height left right top bottom center middle grow alpha turn '
           'font-size gap column-gap pad columns amount max min value at time delay'.split()}}
RESERVED = ('auto bool break case catch char class const continue default delete do double else enum explicit export false float for '
            'friend goto if inline int long namespace new not operator or and private protected public register return short signed '
            'static struct switch template this throw true try union unsigned using virtual void while').split()
CHANGED_BY_PAGES = 'visible text icon src color xy size alpha grayed'.split()
