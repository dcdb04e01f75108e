"""Nightlight's ground and what grows on it: a patchwork meadow."""
from cloth import *

LIST = 'objects_3'

def all_textures():
    """The cloth of its patches (see content/shaders/land.frag): knitting, a print of things that one dreams of, and a weave."""
    from textures import N, smooth
    r = np.random.default_rng(31)
    y, x = np.mgrid[0:N, 0:N].astype(float)
    # Columns of little v's, 16 for each unit of the map.
    column = np.abs((x / 10.667) % 1 - .5)
    strand = (y / 8 + column * 1.5) % 1
    knitted = np.sin(strand * math.pi) ** .6 * np.clip(np.sin(column * 2 * math.pi), 0, 1) ** .45

    # Stars, moons, clouds and sheep in rows, each a little askew.
    ink, side = np.zeros((N, N)), N / 8
    def disc(px, py, q, cx, cy, w=1.): return np.clip((q - np.hypot((px - cx) / w, py - cy)) / 1.1 + .5, 0, 1)
    for j in range(8):
        for i in range(8):
            cx, cy, t = (i + .5 + .5 * (j % 2)) * side % N, (j + .5) * side, r.uniform(-.35, .35)
            dx, dy = (x - cx + N / 2) % N - N / 2, (y - cy + N / 2) % N - N / 2
            px, py = dx * math.cos(t) + dy * math.sin(t), dy * math.cos(t) - dx * math.sin(t)
            kind = (i + 2 * j) % 4
            if kind in (0, 2):
                a = np.arctan2(px, -py)
                one = np.clip((12.5 - 5.2 * np.abs(((a / (2 * math.pi) * 5 + .5) % 1) - .5) * 2 - np.hypot(px, py)) / 1.2 + .5, 0, 1)
            elif kind == 1: one = disc(px, py, 12, 0, 0) * (1 - disc(px, py, 10.5, 6, -3))
            elif j % 2: one = np.max([disc(px, py, 7, -7, 2), disc(px, py, 9, 1, -2), disc(px, py, 6.5, 9, 2.5), disc(px, py, 4, 0, 5, 3)], 0)
            else:  # a sheep
                one = np.max([disc(px, py, 8, 1, 0, 1.25), disc(px, py, 4.2, -10.5, -3), *[disc(px, py, 1.6, k, 9.5, .9) for k in (-5, -1.5, 4, 7.5)]], 0)
            ink = np.maximum(ink, one)
    weave = np.sin(x * 2 * math.pi / 4) * np.sin(y * 2 * math.pi / 4) * .25 + .5
    yield 'ground_quilt', (np.clip(knitted, 0, 1), ink, np.clip(weave * .4 + smooth(1.1, 1.1, 44) * .35 + smooth(9, 9, 45) * .25, 0, 1))

# ---- What grows: everything has been made by somebody's grandmother

PLUM, BLUE, TEAL, ROSE, CREAM, GOLD = '#a88be6', '#7f9df2', '#6fc7c4', '#f4a6c4', '#fff0d8', '#ffd36b'
DARK = {PLUM: '#6a55b8', BLUE: '#4f66c4', TEAL: '#3f8f9f', ROSE: '#c86a9a', CREAM: '#d9bfae', GOLD: '#d98f3f'}
WOOD = dict(color='#d9a06b', dark='#9a6a48', rough=.45, spec=.3)

def dyed(color, dark=None, z=(0, 1), night=0., soft=.12):
    """Felt without a speck, for large and soft things."""
    m = mat(color, rough=1, spec=.02, dark=dark, z=z, soft=soft, night=night)
    m.node_tree.nodes['Principled BSDF'].inputs['Sheen'].default_value = .5
    return m

def shine(at, watts, r=.06, parent=None):
    from houses import glow
    glow(parent, at, watts, r)

def post(h, r=.06, color='#c98f62'):
    """A wooden knitting needle in the ground."""
    tube([(0, 0, -.03), (0, 0, h)], r, mat(color, dark='#93603f', z=(0, h), rough=.5))

def fluff(r, at, color, seed=1, scale=(1, 1, 1), parent=None, dark=None, length=.2, thick=1., night=0.):
    """A pom-pom, dense and soft: thousands of cut ends that all point outwards."""
    rnd, dark = random.Random(seed), dark or DARK.get(color, color)
    z = (at[2] - r * scale[2], at[2] + r * scale[2] * .8)
    ball(r * .9, at, mat(color, dark=dark, z=z, rough=1, spec=0), scale, parent=parent, detail=4)
    size = r * length + .022
    places, normals = [], []
    count = int(1500 * thick * (r / size) ** 2 * .16)
    for i in range(count):
        h, a = 1 - 2 * (i + .5) / count, i * 2.39996
        q = math.sqrt(1 - h * h)
        n = Vector((q * math.cos(a), q * math.sin(a), h))
        stray = Vector((rnd.uniform(-1, 1), rnd.uniform(-1, 1), rnd.uniform(-1, 1)))
        # A few patches are pressed flat, as by somebody who sat there.
        deep = 1 + .05 * noise.noise(n * 2.3 + Vector((seed * 3.1, 0, 0)))
        places.append((Vector(at) + Vector([n[k] * scale[k] for k in range(3)]) * r * .93 * deep, n + stray * .55, size * rnd.uniform(.8, 1.25), rnd.uniform(0, 6.3), rnd.random()))
        normals.append((n + stray * .22).normalized())
    return cards(places, mat(color, dark=dark, z=z, rough=1, spec=.02, vary=.1, soft=.25, night=night), 'blade', parent, normals)

def swept(points, radii, m, parent=None, n=28, flat=1.):
    """A stuffed body along a line: socks, caps, mittens."""
    p = [Vector(q) for q in points]
    steps = 34
    line, wide = [], []
    for i in range(steps):
        t = i / (steps - 1) * (len(p) - 1)
        k = min(int(t), len(p) - 2); u = t - k
        a, b, c, d = p[max(k - 1, 0)], p[k], p[k + 1], p[min(k + 2, len(p) - 1)]
        line.append(.5 * (2 * b + (c - a) * u + (2 * a - 5 * b + 4 * c - d) * u * u + (3 * b - a - 3 * c + d) * u ** 3))
        s = u * u * (3 - 2 * u)
        wide.append(radii[k] * (1 - s) + radii[k + 1] * s)
    v, f = [], []
    for i, (q, w) in enumerate(zip(line, wide)):
        along = (line[min(i + 1, steps - 1)] - line[max(i - 1, 0)]).normalized()
        side = Vector((0, 1, 0))
        up = along.cross(side).normalized(); side = up.cross(along)
        for k in range(n):
            a = 2 * math.pi * k / n
            v.append(q + up * math.cos(a) * w + side * math.sin(a) * w * flat)
    for i in range(steps - 1):
        for k in range(n): f.append((i * n + k, i * n + (k + 1) % n, (i + 1) * n + (k + 1) % n, (i + 1) * n + k))
    f += [tuple(reversed(range(n))), tuple(range((steps - 1) * n, steps * n))]
    me = bpy.data.meshes.new('swept'); me.from_pydata([tuple(q) for q in v], [], f)
    import bmesh
    b = bmesh.new(); b.from_mesh(me); bmesh.ops.recalc_face_normals(b, faces=b.faces); b.to_mesh(me); b.free()
    return add(me, m, parent=parent)

def yarn(at, r, color, seed=1, turns=33, parent=None):
    """A ball of wool: windings in several directions."""
    rnd = random.Random(seed)
    ball(r * .955, at, mat(DARK.get(color, color), rough=1, spec=0), detail=4, parent=parent)
    m = mat(color, dark=DARK.get(color), z=(at[2] - r, at[2] + r * .4), rough=.95, spec=.05, vary=.13)
    turns = max(5, turns // 4)
    for way in range(6):
        turn = Euler((rnd.uniform(0, 3), rnd.uniform(0, 3), rnd.uniform(0, 3))).to_matrix()
        for i in range(turns):
            h = (i - turns / 2 + .5) * r * .165 + rnd.uniform(-.01, .01) * r
            q = math.sqrt(max(r * r - h * h, .0001)) * (1 + .012 * way)
            tube([turn @ Vector((math.cos(a) * q, math.sin(a) * q, h)) + Vector(at) for a in np.linspace(0, 2 * math.pi, 15)[:-1]], r * .078, m, cyclic=True, res=3, parent=parent)

def wool_tree(color, seed=1, s=1.):
    """Balls of wool on a needle, one thread hanging loose."""
    r = random.Random(seed)
    post(.9 * s, .075 * s)
    for (x, y, z), q in (((0, 0, 1.34), .52), ((-.44, -.05, 1.05), .35), ((.44, -.02, 1.1), .37), ((.05, -.32, .98), .31), ((.12, .05, 1.86), .31)):
        yarn((x * s, y * s, z * s), q * s, color, r.randrange(99))
    tube([(.5 * s, -.2 * s, .85 * s), (.62 * s, -.25 * s, .6 * s), (.52 * s, -.3 * s, .35 * s), (.66 * s, -.3 * s, .12 * s)], .02, thread(color))

def wool_tree_plum(): wool_tree(PLUM, 1)
def wool_tree_blue(): wool_tree(BLUE, 5, .95)
def yarn_ball(): yarn((0, 0, .3), .32, ROSE, 3); tube([(.28, -.1, .06), (.5, -.25, .02), (.4, -.42, .02), (.72, -.4, .02), (.8, -.2, .02)], .022, thread(ROSE))

def pom_tree(color, scarf, s=1., seed=2):
    """A pom-pom that got cold on its needle."""
    post(1.05 * s, .07 * s)
    fluff(.56 * s, (0, 0, 1.42 * s), color, seed, (1.04, 1.04, .98))
    m = wool(scarf, dark=DARK.get(scarf), stitch=.05, z=(.5, 1), second=CREAM, band=.06)
    knit(add(from_ring(.13 * s, .075 * s, .86 * s), m), .15 * s)
    for x, y, t in ((.1, -.13, .1), (-.03, -.15, -.06)):
        knit(swept([(x * s, y * s, .86 * s), ((x + t * .4) * s, (y - .04) * s, .66 * s), ((x + t) * s, (y - .04) * s, .46 * s)], [.06 * s, .075 * s, .08 * s], m, flat=.35), .07 * s)
        tassel(((x + t) * s, (y - .04) * s, .47 * s), CREAM, .7 * s)

def from_ring(R, r, z):
    """A thick ring that lies at this height: brims, collars."""
    v, f, n, k = [], [], 28, 12
    for i in range(n):
        a = 2 * math.pi * i / n
        for j in range(k):
            b = 2 * math.pi * j / k
            v.append(((R + r * math.cos(b)) * math.cos(a), (R + r * math.cos(b)) * math.sin(a), z + r * math.sin(b)))
    for i in range(n):
        for j in range(k): f.append((i * k + j, (i + 1) % n * k + j, (i + 1) % n * k + (j + 1) % k, i * k + (j + 1) % k))
    me = bpy.data.meshes.new('ring'); me.from_pydata(v, [], f)
    return me

def pom_tree_rose(): pom_tree(ROSE, TEAL)
def pom_tree_teal(): pom_tree(TEAL, ROSE, .9, 7)

def knit_pine(color=TEAL, second=CREAM, s=1.):
    """Three woollen hats, one on top of the other."""
    post(.5 * s, .08 * s)
    for i, (z, r, h) in enumerate(((.28, .56, .72), (.72, .44, .66), (1.16, .32, .66))):
        o = cyl(r * s, h * s, (0, 0, z * s), wool(color, dark=DARK[color], z=(.2 * s, 1.9 * s), stitch=.08, deep=.8), r2=r * .16 * s, bevel=.05 * s)
        knit(o, r * .75 * s)
        # Its rim is rolled up.
        tube([(math.cos(a) * r * s, math.sin(a) * r * s, (z + .03) * s) for a in np.linspace(0, 2 * math.pi, 17)[:-1]], .065 * s, mat(second, dark=DARK.get(second), z=(0, 1.6 * s), rough=.95, vary=.05), cyclic=True, res=4)
    fluff(.17 * s, (0, 0, 1.88 * s), second, 3)

def knit_pine_teal(): knit_pine()
def knit_pine_plum(): knit_pine(PLUM, ROSE, .88)

def cap_tree(color, second, s=1., way=1):
    """A nightcap grows until it nods."""
    post(.5 * s, .09 * s)
    m = wool(color, dark=DARK[color], z=(.2 * s, 1.7 * s), stitch=.08, deep=.8, second=second, band=.17 * s)
    o = swept([(0, 0, .3 * s), (0, 0, .75 * s), (.03 * way * s, 0, 1.25 * s), (.2 * way * s, -.03 * s, 1.66 * s), (.52 * way * s, -.08 * s, 1.68 * s), (.7 * way * s, -.1 * s, 1.34 * s)], [.5 * s, .45 * s, .33 * s, .2 * s, .12 * s, .06 * s], m)
    knit(o, .42 * s)
    knit(add(from_ring(.47 * s, .115 * s, .34 * s), wool(CREAM, dark=DARK[CREAM], stitch=.07, z=(.2, .5))), .5 * s)
    fluff(.17 * s, (.71 * way * s, -.11 * s, 1.2 * s), CREAM, 5)

def cap_tree_blue(): cap_tree(BLUE, CREAM)
def cap_tree_rose(): cap_tree(ROSE, PLUM, .9, -1)

def mitten_tree():
    """The other one has never been found."""
    post(.62, .065)
    m = wool(TEAL, dark=DARK[TEAL], z=(.4, 1.7), stitch=.075, deep=.8)
    knit(swept([(0, 0, .62), (0, 0, .9), (0, 0, 1.2), (.01, 0, 1.48), (.01, 0, 1.66), (.01, 0, 1.75)], [.3, .37, .41, .37, .25, .04], m, flat=.62), .4)
    knit(swept([(.25, -.02, .9), (.5, -.03, 1.08), (.62, -.03, 1.34), (.61, -.03, 1.44)], [.17, .16, .13, .05], m, flat=.75), .16)
    for i in range(3): add(from_ring(.235, .085, .46 + i * .09), mat(CREAM, dark=DARK[CREAM], z=(.3, .75), rough=.95)).scale.y = .72
    o = star((0, -.275, 1.14), .17, dyed(GOLD)); o.rotation_euler = (-.1, 0, 0)

def cotton_tree():
    """Somebody has to grow what everything here is stuffed with."""
    w = mat(z=(0, 1.4), **WOOD)
    tube([(0, 0, -.03), (.03, 0, .5), (-.02, 0, .95)], .07, w, r2=.05)
    r = random.Random(4)
    for i, (x, y, z, q) in enumerate(((-.5, -.03, 1.0, .2), (.46, -.06, .94, .21), (-.3, .06, 1.4, .23), (.32, .08, 1.42, .22), (.0, -.16, 1.16, .25), (.02, .1, 1.72, .2), (-.12, -.24, .78, .17))):
        tube([(0, 0, .45 + i * .05), (x * .45, y * .5, z - .28), (x, y, z - q * .6)], .035, w, r2=.022)
        fluff(q, (x, y, z), '#fffaf2', i + 1, dark='#b9a8dc', length=.32)
        for k in range(4): ball(q * .36, (x + math.cos(k * 1.57 + .4) * q * .45, y + math.sin(k * 1.57 + .4) * q * .45, z - q * .78), mat('#c98f62', rough=.9), (1, 1, .5), detail=2)

def pom_bush(colors, seed=1):
    r = random.Random(seed)
    for i, ((x, y, z), q) in enumerate((((0, .05, .27), .31), ((-.32, -.03, .19), .23), ((.32, -.02, .2), .24), ((.06, -.22, .15), .2))):
        c = colors[i % len(colors)]
        fluff(q, (x, y, z), c, r.randrange(99))
def pom_bush_1(): pom_bush([TEAL, BLUE, TEAL, CREAM])
def pom_bush_2(): pom_bush([ROSE, PLUM, CREAM, ROSE], 4)

def pincushion():
    """A cactus, as far as that is possible here."""
    n = 8
    for i in range(n):
        a = 2 * math.pi * i / n
        ball(.2, (math.cos(a) * .2, math.sin(a) * .2, .24), dyed('#ff8f8a' if i % 2 else '#f8a79a', dark='#c2527e', z=(0, .4)), (1, 1, 1.12), detail=4)
    ball(.2, (0, 0, .36), dyed('#63b59a'), (1, 1, .35), detail=3)
    r = random.Random(3)
    for i in range(11):
        a, t = i * 2.4, .25 + .9 * (i / 11)
        d = Vector((math.cos(a) * math.sin(t), math.sin(a) * math.sin(t), math.cos(t)))
        p = Vector((0, 0, .24)) + Vector((d.x * .36, d.y * .36, d.z * .22))
        q = p + d * r.uniform(.12, .2)
        tube([tuple(p), tuple(q)], .009, mat('#e8ecff', metal=.6, rough=.3))
        ball(.035, tuple(q), mat((GOLD, BLUE, CREAM, TEAL)[i % 4], rough=.25, spec=.6, coat=.5), detail=3)

def button_flowers(colors, seed=1, n=6):
    r = random.Random(seed)
    for i in range(n):
        x, y, h = (i % 3 - 1) * .24 + r.uniform(-.05, .05), (i // 3 - .5) * .3 + r.uniform(-.05, .05), r.uniform(.2, .4)
        tube([(x, y, 0), (x + r.uniform(-.03, .03), y, h * .6), (x, y, h)], .016, mat('#63b59a', rough=.9))
        for k in (-1, 1): ball(.06, (x + k * .06, y - .01, h * .35), dyed('#6fc39f', dark='#3f8f7f', z=(0, .2)), (1, .5, .34), (0, k * -.5, 0), detail=2)
        c = colors[i % len(colors)]
        for k in range(6):
            a = k * math.pi / 3
            ball(.058, (x + math.cos(a) * .08, y - .01 + math.sin(a) * .035, h + math.sin(a) * .065), dyed(CREAM if c != CREAM else ROSE), (1, .6, 1), detail=2)
        button(.062, (x, y - .035, h), c, rot=(1.0, 0, 0))
def button_flowers_1(): button_flowers(['#ff8f7a', GOLD], 2)
def button_flowers_2(): button_flowers([BLUE, PLUM, '#ff8fb0'], 5)

def felt_mushrooms():
    """By night they are the lamps of whoever is very small: light comes out below their caps."""
    for x, y, h, r, c in ((0, .04, .36, .26, '#c58af0'), (.33, -.1, .2, .17, '#7fb0f6'), (-.3, -.08, .17, .15, ROSE)):
        cyl(r * .34, h, (x, y, 0), dyed(CREAM, dark='#e0b9b0', z=(0, h)), r2=r * .27, bevel=.03)
        ball(r, (x, y, h), dyed(c, dark=DARK.get(c, '#7a52c0'), z=(h - .05, h + r * .6), night=.03), (1, 1, .66), detail=4)
        cyl(r * .93, .03, (x, y, h - .035), dyed(CREAM, night=.9), bevel=.01)
        tube([(x + math.cos(a) * r * .98, y + math.sin(a) * r * .98, h - .01) for a in np.linspace(0, 2 * math.pi, 17)[:-1]], .022, dyed(CREAM, night=.3), cyclic=True, res=3)
        for a in (-2.2, -1.4, -.7, .4, 2.4):
            ball(r * .16, (x + math.cos(a) * r * .62, y + math.sin(a) * r * .62, h + r * .5), dyed(CREAM, night=.3), (1, 1, .5), detail=2)
        shine((x, y - r * .9, h * .4), .8 * r / .26, .05)

def pillow_rock_1():
    pillow((1.05, .75, .36), (0, 0, 0), dyed(BLUE, dark=DARK[BLUE], z=(0, .3)), piping=CREAM, knots=2)
    pillow((.8, .6, .32), (.08, .05, .3), dyed(ROSE, dark=DARK[ROSE], z=(.3, .6)), piping=CREAM, rot=(0, 0, .35))
def pillow_rock_2():
    pillow((.8, .62, .38), (0, 0, 0), dyed(PLUM, dark=DARK[PLUM], z=(0, .35)), piping=GOLD, rot=(0, 0, -.3), knots=1)

def blanket_rock():
    """Somebody threw a blanket over a rock, so that it isn't cold."""
    blob(.52, (0, 0, .2), mat('#a7a0d8', dark='#6f66b4', z=(0, .5), rough=.9), (1.0, .72, .72), 3, .14)
    blob(.2, (-.62, -.34, .06), mat('#a7a0d8', dark='#6f66b4', z=(0, .5), rough=.9), (1.2, .9, .8), 5, .2)
    n, m, wide, deep = 56, 44, 1.75, 1.25
    def over(x, y):
        q = 1 - (x / .64) ** 2 - (y / .48) ** 2
        return .7 * max(q, 0) ** .5 if q > 0 else 0
    raw = np.array([[over((i / n - .5) * wide, (j / m - .5) * deep) for i in range(n + 1)] for j in range(m + 1)])
    for _ in range(10): # it hangs down from the rock
        p = np.pad(raw, 1, mode='edge'); raw = np.maximum(raw, (p[:-2, 1:-1] + p[2:, 1:-1] + p[1:-1, :-2] + p[1:-1, 2:]) / 4 * .985)
    v, f = [], []
    for j in range(m + 1):
        for i in range(n + 1):
            x, y = (i / n - .5) * wide, (j / m - .5) * deep
            a, away = math.atan2(y * 1.3, x), math.hypot(x / .66, y / .5)
            fold = .045 * math.sin(a * 9 + 1) * max(0, min(1, (away - .7) * 2))
            v.append((x * (1 - .06 * min(away, 1.2)), y, max(.014, raw[j][i] + .03 + fold)))
    for j in range(m):
        for i in range(n): f.append((j * (n + 1) + i, j * (n + 1) + i + 1, (j + 1) * (n + 1) + i + 1, (j + 1) * (n + 1) + i))
    me = bpy.data.meshes.new('blanket'); me.from_pydata(v, [], f)
    for c in (TEAL, '#a5dcd2', CREAM): me.materials.append(dyed(c, dark=DARK.get(c, '#5fa9b0'), z=(-.1, .45)))
    for k, q in enumerate(me.polygons): q.material_index = ((k % n) // 5 % 2) + ((k // n) // 5 % 2)
    turn = empty(turn=-16)
    o = add(me, None, parent=turn)
    d = o.modifiers.new('d', 'SOLIDIFY'); d.thickness = .03
    for j in range(0, m + 1, 2):
        for i, k in ((0, -1), (n, 1)):
            x, y, z = v[j * (n + 1) + i]
            tube([(x, y, z + .01), (x + k * .06, y, max(z - .01, .014)), (x + k * .12, y + .01 * (j % 3 - 1), .012)], .013, thread(CREAM), parent=turn, res=2)

def small_cloud(parent, look='sleep', s=1., turn=0):
    """Knitted like everybody else here, but for its breath."""
    from letterfall import plush, face
    k = empty(turn=turn, parent=parent, scale=s)
    o = plush([((0, 0, .2), .21, .92), ((-.19, .02, .14), .14, .92), ((.2, .01, .15), .145, .92), ((.07, .03, .34), .13, .95), ((-.09, .03, .32), .11, .95)], k, m=wool('#fffaf6', dark='#b3a6e6', z=(0, .45), stitch=.05, deep=.5), res=.018)
    o['girth'], o['tall'] = .3, 1.
    face(k, (0, -.212, .24), .92, look, up=-.42, apart=.085)
    return k

def cloud_bed(color, trim, look=0):
    e = empty(turn=-12)
    pillow((1.0, .78, .34), (0, 0, 0), dyed(color, dark=DARK[color], z=(0, .3)), piping=trim, parent=e)
    for x in (-1, 1):
        for y in (-1, 1): tassel((x * .47, y * .37, .2), trim, .8, parent=e)
    k = empty((0, -.02, .27), 0, e)
    small_cloud(empty((0, .04, .06), 0, k), s=1.15)
    # its blanket
    blob(.3, (0, -.07, .05), dyed(ROSE, dark=DARK[ROSE], z=(.2, .5)), (1.2, .95, .46), 5, .1, parent=k)
    tube([(-.33, -.1, .13), (-.2, -.29, .145), (0, -.35, .15), (.2, -.29, .145), (.33, -.1, .13)], .04, dyed(CREAM), parent=k)
def cloud_bed_1(): cloud_bed(BLUE, CREAM)
def cloud_bed_2(): cloud_bed(PLUM, GOLD)

def spool(r, h, at, color, parent=None):
    w = mat(z=(at[2], at[2] + h), **WOOD)
    for z in (0, h - .05): cyl(r, .05, (at[0], at[1], at[2] + z), w, parent=parent, bevel=.018)
    for i in range(int((h - .1) / .036)): tube([(at[0] + math.cos(a) * r * .78, at[1] + math.sin(a) * r * .78, at[2] + .07 + i * .036) for a in np.linspace(0, 2 * math.pi, 13)[:-1]], .022, mat(color, dark=DARK.get(color), z=(at[2], at[2] + h), rough=.9, vary=.1), cyclic=True, res=3, parent=parent)

def spool_bench():
    """A ruler on two spools of thread: exactly thirty centimetres of rest."""
    e = empty(turn=-22)
    spool(.17, .32, (-.42, 0, 0), ROSE, e); spool(.17, .32, (.42, 0, 0), BLUE, e)
    box((1.3, .34, .05), (0, 0, .32), mat('#ffe09a', dark='#e8b35f', z=(.3, .4), rough=.5, spec=.3), .02, parent=e)
    for i in range(25): box((.012, .1 if i % 5 else .17, .004), (-.6 + i * .05, -.17 + (.05 if i % 5 else .085), .369), mat('#7a4f6a', rough=1), 0, parent=e)
    pillow((.4, .3, .14), (.3, .02, .37), dyed(PLUM, dark=DARK[PLUM], z=(.35, .5)), piping=CREAM, rot=(0, 0, .3), parent=e)

def sock(at, color, second, s=1., way=1, parent=None):
    x, y, z = at
    m = wool(color, dark=DARK[color], z=(.5, 1.4), stitch=.05, second=second, band=.055)
    knit(swept([(x, y, z), (x, y, z - .16 * s), (x + .01 * way, y, z - .27 * s), (x + .09 * way * s, y, z - .35 * s), (x + .19 * way * s, y, z - .35 * s)], [.075 * s, .07 * s, .08 * s, .075 * s, .055 * s], m, flat=.5, parent=parent), .075 * s)
    ball(.058 * s, (x + .19 * way * s, y, z - .35 * s), dyed(second), (1.1, .6, 1), detail=3, parent=parent)
    tube([(x - .075 * s, y - .03, z), (x, y - .045, z), (x + .075 * s, y - .03, z)], .02 * s, dyed(second), parent=parent)

def peg(at, parent=None, s=1.):
    x, y, z = at
    for k in (-1, 1): box((.03 * s, .03 * s, .15 * s), (x + k * .018 * s, y, z - .07 * s), mat('#ffd9a0', dark='#c98f5a', z=(z - .1, z + .1), rough=.6), .01 * s, rot=(0, k * .1, 0), parent=parent)

def sock_line():
    """One thing on it isn't a sock. It had got wet."""
    e = empty(turn=-7)
    for x, lean in ((-.98, -.05), (.98, .06)):
        tube([(x, 0, -.03), (x + lean, 0, 1.36)], .035, mat(z=(0, 1.3), **WOOD), parent=e)
        ball(.065, (x + lean, 0, 1.4), mat(ROSE, rough=.35, spec=.5), parent=e)
    def line(x): return 1.28 - .16 * (1 - (x / 1.03) ** 2)
    tube([(x, 0, line(x)) for x in np.linspace(-1.03, 1.03, 9)], .012, thread(), parent=e)
    for x, c, d, w in ((-.78, ROSE, CREAM, 1), (-.46, TEAL, GOLD, 1), (.56, PLUM, CREAM, -1), (.84, GOLD, ROSE, -1)):
        sock((x, 0, line(x) - .02), c, d, .98, w, e); peg((x, -.04, line(x) + .04), e)
    k = empty((.07, 0, line(0) - .47), 0, e)
    small_cloud(k, s=1.02)
    for x in (-.09, .2): peg((x, -.05, line(x) + .03), e, 1.1)

def jar(at, s=1., parent=None, moth=0):
    """A light in a jam jar: glass that shines softly, and a flame that has a shape."""
    e = empty(at, 0, parent, s)
    cyl(.135, .25, (0, 0, 0), mat('#d6e4ff', rough=.12, spec=.7, night=.42, soft=.5, alpha=.55), r2=.125, bevel=.05, parent=e)
    cyl(.118, .05, (0, 0, .015), mat('#ffe0b0', night=.9), parent=e)
    cyl(.045, .09, (0, 0, .05), mat('#fff3dc', night=1.1), parent=e)
    ball(.042, (0, -.01, .175), mat('#ffefc0', emit=1., night=9), (1, 1, 1.7), parent=e, detail=3)
    cyl(.112, .05, (0, 0, .245), mat('#f2b06a', metal=.3, rough=.4, night=.12), bevel=.015, parent=e)
    tube([(math.cos(a) * .13, math.sin(a) * .13, .235) for a in np.linspace(0, 2 * math.pi, 13)[:-1]], .014, thread(ROSE), cyclic=True, parent=e, res=3)
    tube([(-.12, 0, .25), (-.11, 0, .36), (0, 0, .42), (.11, 0, .36), (.12, 0, .25)], .011, mat('#8d7bb0', rough=.5), parent=e)
    shine((0, -.22, .2), 2.6 * s * s, .05, e)
    return e

def moth(at, s=1., turn=0, color=CREAM, parent=None):
    """Felt, and in love with every lamp."""
    e = empty(at, turn, parent, s)
    for k in (-1, 1):
        for q, d, z in ((.085, .09, .03), (.06, .07, -.06)):
            ball(q, (k * d, 0, z), dyed(color, dark=DARK.get(color), z=(at[2] - .1, at[2] + .1), night=.35), (1, .18, .8), (0, k * -.5, 0), detail=3, parent=e)
        ball(.02, (k * .1, -.016, .035), dyed(ROSE, night=.3), (1, .4, 1), detail=2, parent=e)
    ball(.032, (0, -.012, 0), mat('#8d6fa8', rough=1), (.8, .8, 2.2), detail=3, parent=e)

def lantern_post():
    """A jar with a light in it, hung on a crochet hook."""
    tube([(0, 0, -.03), (0, 0, 1.0), (0, 0, 1.36), (.12, 0, 1.5), (.27, 0, 1.43), (.29, 0, 1.3)], .045, mat(z=(0, 1.3), **WOOD))
    for i in range(5): tube([(math.cos(a) * .052, math.sin(a) * .052, .62 + i * .03) for a in np.linspace(0, 2 * math.pi, 13)[:-1]], .018, mat(ROSE if i % 2 else CREAM, rough=.9), cyclic=True, res=3)
    jar((.29, 0, .9), 1.05)
    moth((.5, -.08, 1.32), .72, 20)
    shine((.3, -.3, .25), .8, .2)

def lantern_cluster():
    """Three of them keep each other company."""
    for x, y, s in ((-.24, .08, 1.25), (.2, .1, 1.0), (.03, -.2, .82)): jar((x, y, 0), s)
    moth((.36, -.02, .52), .7, -15, ROSE)
    shine((0, -.5, .3), 2, .3)

def star_mobile():
    """Stars on strings, for whoever lies on their back."""
    tube([(-.35, 0, -.03), (-.36, 0, .9), (-.2, 0, 1.6), (.25, 0, 1.78), (.6, 0, 1.55)], .04, mat(z=(0, 1.6), **WOOD))
    for x, top, z, s, c in ((-.06, 1.74, 1.2, .17, GOLD), (.24, 1.78, .92, .21, '#fff0b8'), (.56, 1.58, 1.12, .15, ROSE)):
        tube([(x, 0, top), (x, 0, z + s)], .009, thread())
        star((x, 0, z), s, dyed(c, night=.75))
        for k in (-1, 1): tube([(x + k * s * .3 - .02, -s * .27, z + .03), (x + k * s * .3, -s * .29, z + .01), (x + k * s * .3 + .02, -s * .27, z + .03)], .008, mat('#a8586a', rough=1), res=2)
        shine((x, -.2, z - .05), 1.2, .05)

def star(at, r, m, parent=None, points=5, deep=.5):
    """Stuffed, and a little crooked."""
    out = []
    for i in range(points * 2):
        a, q = math.pi / 2 + i * math.pi / points, r if i % 2 == 0 else r * .56
        out.append((math.cos(a) * q, math.sin(a) * q))
    o = prism([(x, z) for x, z in out], r * deep, at, m, bevel=r * .16, parent=parent)
    return o

def moon_lamp():
    """A moon that somebody sewed because the other one was so far away."""
    post(.55, .05)
    e = empty((0, 0, .98)); e.rotation_euler = (0, -.25, 0)
    swept([(math.cos(a) * .37, 0, math.sin(a) * .37) for a in np.linspace(1.0, 2 * math.pi - 1.0, 7)], [.02, .09, .135, .155, .135, .09, .02], dyed('#ffe49a', dark='#f2a85f', z=(.5, 1.4), night=.5), flat=.75, parent=e)
    tube([(-.44, -.1, 1.07), (-.41, -.125, 1.04), (-.34, -.125, 1.04), (-.31, -.1, 1.07)], .013, mat('#8a4f6a', rough=1), res=3)
    ball(.045, (-.35, -.105, .95), dyed('#ff9f8f', night=.5), (1, .3, .7), detail=2)
    star((.2, -.02, 1.05), .1, dyed(CREAM, night=1.1)); tube([(.2, 0, 1.38), (.2, 0, 1.15)], .007, thread())
    shine((0, -.5, .95), 3.5, .15); shine((0, -.5, .3), 1.6, .3)

def pillow_hill():
    """Eleven pillows, and somebody who says that it is still too hard."""
    e = empty(turn=-8)
    rows = (((-.95, .05, 0, 1.75, 1.35, .62, PLUM, CREAM, .12), (.85, -.05, 0, 1.85, 1.4, .6, BLUE, GOLD, -.1), (-.05, -.42, .02, 1.5, 1.05, .5, TEAL, CREAM, .04)),
            ((-.62, .12, .54, 1.6, 1.25, .58, ROSE, CREAM, -.12), (.72, .1, .52, 1.5, 1.2, .56, CREAM, ROSE, .2)),
            ((.05, .1, 1.02, 1.7, 1.25, .6, BLUE, CREAM, .08),), ((-.08, .12, 1.52, 1.4, 1.05, .54, PLUM, GOLD, -.16),), ((.06, .12, 1.97, 1.1, .88, .46, TEAL, CREAM, .12),))
    for row in rows:
        for x, y, z, w, d, h, c, trim, turn in row:
            pillow((w, d, h), (x, y, z), dyed(c, dark=DARK[c], z=(z - .05, z + h * .8)), piping=trim, rot=(0, 0, turn), knots=1 if w > 1.6 else 0, parent=e)
    k = empty((.04, .04, 2.24), 0, e)
    small_cloud(k, s=1.35)
    # a ladder of pegs and wool
    for k in (-1, 1): tube([(1.12 + k * .13, -.95, .02), (.86 + k * .12, -.72, .85), (.62 + k * .11, -.55, 1.62)], .028, mat(CREAM, dark=DARK[CREAM], z=(0, 1.6), rough=.95), parent=e)
    for i in range(7):
        t = (i + .6) / 7
        x, y, z = 1.12 - .5 * t, -.96 + .4 * t, .02 + 1.6 * t
        box((.34, .05, .05), (x, y, z), mat(z=(0, 1.6), **WOOD), .018, parent=e)

def big_bed():
    """Agatha's own, made thirty years ago and never slept in. By her."""
    e = empty(turn=-14)
    w = mat(z=(0, 1.3), **WOOD)
    for x in (-1.06, 1.06):
        for y, h in ((-1.0, .62), (1.0, 1.2)):
            tube([(x, y, 0), (x, y, h)], .065, w, parent=e)
            ball(.1, (x, y, h + .06), mat(ROSE, dark=DARK[ROSE], z=(h, h + .14), rough=.35, spec=.5, coat=.3), parent=e)
    prism([(-1.02, .3), (1.02, .3), (1.02, .92)] + [(math.cos(a) * 1.02, .92 + math.sin(a) * .36) for a in np.linspace(0, math.pi, 15)] + [(-1.02, .92)], .08, (0, 1.0, 0), mat('#e8b583', dark='#b27a52', z=(.3, 1.3), rough=.5), parent=e)
    star((0, .93, 1.02), .13, dyed(GOLD), parent=e)
    box((2.04, .07, .34), (0, -1.0, .14), mat('#e8b583', dark='#b27a52', z=(0, .5), rough=.5), .03, parent=e)
    box((2.0, 1.95, .3), (0, 0, .18), dyed(CREAM, dark=DARK[CREAM], z=(.1, .5)), .1, parent=e)
    for i, c in enumerate((BLUE, PLUM, TEAL)):
        x = (i - 1) * .64
        pillow((.62, .5, .24), (x, .66, .46), dyed(c, dark=DARK[c], z=(.4, .7)), piping=CREAM, rot=(.25, 0, (i - 1) * .08), parent=e)
        small_cloud(empty((x, .4, .47), 0, e), s=1.08 if i != 1 else 1.0)
    n, m, v, f = 49, 40, [], []
    for j in range(m):
        for i in range(n):
            x, y = (i / (n - 1) - .5) * 2.5, -1.04 + j / (m - 1) * 1.32
            seam_ = min(i % 8, 8 - i % 8, j % 8, 8 - j % 8) / 4
            z = .5 + .06 * (1 + math.cos(x * 2 * math.pi / .64)) * min(1, (y + 1.04) * 1.4) + .06 * math.sqrt(seam_)
            over = max(0, abs(x) - 1.0)
            v.append((math.copysign(min(abs(x), 1.0 + over * .35), x), y, z - over * 1.35))
    for j in range(m - 1):
        for i in range(n - 1): f.append((j * n + i, j * n + i + 1, (j + 1) * n + i + 1, (j + 1) * n + i))
    me = bpy.data.meshes.new('cover'); me.from_pydata(v, [], f)
    cloth = (ROSE, '#b9a2f2', '#ffe0a0', '#9fb6ff', '#8fd8cf', CREAM)
    for c in cloth: me.materials.append(dyed(c, dark=DARK.get(c, '#7a6cc8'), z=(.1, .5)))
    for k, q in enumerate(me.polygons): q.material_index = ((k % (n - 1)) // 8 + (k // (n - 1)) // 8 * 4) % 6
    o = add(me, None, parent=e)
    d = o.modifiers.new('d', 'SOLIDIFY'); d.thickness = .03
    tube([(x, .24, .55 + .05 * (1 + math.cos(x * 2 * math.pi / .64)) - max(0, abs(x) - 1) * 1.2) for x in np.linspace(-1.08, 1.08, 25)], .06, dyed(CREAM, dark=DARK[CREAM], z=(.4, .75)), parent=e)
    for k in (-1, 1): ball(.13, (k * .16 + 1.45, -.78, .07), dyed(TEAL, dark=DARK[TEAL], z=(0, .14)), (.75, 1.35, .6), parent=e)

def big_needle():
    """The island isn't quite finished: needle and thread wait at its hem."""
    steel = mat('#dfe6ff', dark='#98a6e0', z=(0, 2.2), metal=.35, rough=.25, spec=.6)
    e = empty(); e.rotation_euler = (.12, .36, 0)
    tube([(0, 0, -.1), (0, 0, .9), (0, 0, 1.75)], .03, steel, r2=.062, parent=e)
    tube([(-.055, 0, 1.72), (-.085, 0, 1.95), (0, 0, 2.2), (.085, 0, 1.95), (.055, 0, 1.72)], .04, steel, parent=e)
    top = e.matrix_basis @ Vector((0, 0, 1.95))
    x, y, z = top
    tube([(x - .2, y + .1, z - .5), (x - .06, y + .06, z - .03), (x + .05, y - .07, z - .02), (x + .3, y - .12, z - .7), (x + .55, y - .2, .35), (x + .3, y - .42, .05), (x - .2, y - .4, .03), (x - .62, y - .2, .03), (x - 1.0, y - .32, .02)], .035, mat(GOLD, dark=DARK[GOLD], z=(0, 1.8), rough=.9))
    tube([(x - .2, y + .1, z - .5), (x - .28, y + .1, z - .8), (x - .2, y + .08, z - .98)], .035, mat(GOLD, dark=DARK[GOLD], z=(0, 1.8), rough=.9), r2=.02)
    spool(.26, .52, (x + .62, y + .12, 0), GOLD)

# ---- On the water and beside it

def peg_pier():
    """Clothes pegs on knitting needles, tied with wool."""
    e = empty(turn=24)
    w, r = mat('#ffdcaa', dark='#d39a68', z=(.1, .3), rough=.6, vary=.05), random.Random(2)
    for i in range(13):
        y = .36 - i * .185
        for k in (-1, 1): box((.4, .15, .075), (k * .2, y + r.uniform(-.01, .01), .2 + r.uniform(-.006, .006)), w, .03, rot=(0, 0, r.uniform(-.02, .02)), parent=e)
        tube([(-.07, y, .285), (0, y, .3), (.07, y, .285)], .018, mat('#b8c2ee', metal=.5, rough=.35), parent=e)
        tube([(0, y - .06, .285), (0, y + .06, .285)], .014, mat('#b8c2ee', metal=.5, rough=.35), parent=e)
    for x, c in ((-.43, ROSE), (.43, TEAL)):
        for y in (-1.86, -1.0, -.12):
            tube([(x, y, -.16), (x, y, .62)], .045, mat(z=(-.1, .6), **WOOD), parent=e)
            ball(.085, (x, y, .65), mat(c, dark=DARK[c], z=(.55, .72), rough=.35, spec=.5, coat=.3), parent=e)
            for i in range(3): tube([(x + math.cos(a) * .055, y + math.sin(a) * .055, .2 + i * .04) for a in np.linspace(0, 2 * math.pi, 13)[:-1]], .02, mat(CREAM, rough=.95), cyclic=True, res=3, parent=e)
        tube([(x, -1.86, .5), (x, -1.43, .4), (x, -1.0, .5), (x, -.56, .4), (x, -.12, .5)], .02, mat(CREAM, rough=.95), parent=e)
    jar((.43, -1.86, .72), .8, e)

def slipper_boat():
    """The left one. The right one went to sea last year."""
    e = empty((0, 0, .04), turn=-26)
    m = dyed(ROSE, dark=DARK[ROSE], z=(0, .5))
    from letterfall import plush
    plush([((x, 0, .1), .3 - .05 * abs(x) , .62) for x in np.linspace(-.58, .68, 14)], e, m=dyed('#b58af0', dark='#7a5cc8', z=(0, .2)), res=.03)
    o = plush([((x, 0, .21 - (x - .1) ** 2 * .16), .3 - (x - .1) ** 2 * .12, .95) for x in np.linspace(.08, .74, 12)], e, m=m, res=.025)
    ball(.24, (-.12, 0, .34), dyed(CREAM, dark=DARK[CREAM], z=(.1, .4)), (1.5, .95, .5), parent=e)
    fluff(.09, (.02, 0, .34), CREAM, 2, (1.1, 3.1, 1.2), parent=e, length=.7)
    fluff(.11, (.5, -.02, .5), GOLD, 4, parent=e)
    tube([(-.2, 0, .3), (-.2, 0, 1.42)], .028, mat(z=(.3, 1.4), **WOOD), parent=e)
    ball(.05, (-.2, 0, 1.44), mat(TEAL, rough=.3, spec=.5), parent=e)
    v, f, n = [], [], 12
    for j in range(n + 1):
        for i in range(n + 1):
            u, t = i / n, j / n
            v.append((-.17 + u * .62 * (1 - t * .25), -.16 * math.sin(math.pi * u) * (1 - .3 * t), .55 + t * .78))
    for j in range(n):
        for i in range(n): f.append((j * (n + 1) + i, j * (n + 1) + i + 1, (j + 1) * (n + 1) + i + 1, (j + 1) * (n + 1) + i))
    me = bpy.data.meshes.new('sail'); me.from_pydata(v, [], f)
    for c in (CREAM, '#9fb6ff'): me.materials.append(dyed(c, soft=.4))
    for k, q in enumerate(me.polygons): q.material_index = 1 if (k % n) in (1, 10) or (k // n) in (1, 10) else 0
    add(me, None, parent=e)
    jar((-.62, 0, .3), .62, e)

def cup_light():
    """A candle out on the water, in a cup that nobody finished."""
    e = empty((0, 0, .02))
    c = mat('#eef2ff', dark='#a9b6ee', z=(0, .25), rough=.25, spec=.5, coat=.4, night=.1)
    cyl(.13, .24, (0, 0, 0), c, r2=.21, bevel=.03, parent=e)
    cyl(.185, .02, (0, 0, .228), mat('#ffdca0', night=1.0), parent=e)
    tube([(math.cos(a) * .2, math.sin(a) * .2, .24) for a in np.linspace(0, 2 * math.pi, 17)[:-1]], .018, mat(ROSE, rough=.4, night=.3), cyclic=True, res=3, parent=e)
    tube([(.19, 0, .19), (.3, 0, .2), (.29, 0, .08), (.16, 0, .06)], .024, c, parent=e)
    cyl(.05, .1, (0, 0, .23), mat('#fff3dc', night=1.2), parent=e)
    ball(.04, (0, 0, .38), mat('#ffefc0', emit=1, night=9), (1, 1, 1.8), parent=e, detail=3)
    shine((0, -.3, .3), 2.5, .1)

# ---- What lies about, and what the wind brings

def bits(kind):
    r = random.Random(kind * 7 + 1)
    if kind == 0:
        for x, y, c, q in ((-.14, .02, GOLD, .075), (.08, -.06, ROSE, .06), (.14, .09, BLUE, .05)): button(q, (x, y, 0), c, holes=2 + 2 * (x > 0))
        tube([(-.05, .08, .012), (.02, .14, .012), (.1, .03, .012), (-.02, -.04, .012), (-.1, -.1, .012), (.02, -.14, .012)], .011, thread(CREAM))
    elif kind == 1:  # grass, if one takes wool
        for i in range(8):
            x, y, h = (i - 3.5) * .045, r.uniform(-.04, .04), r.uniform(.12, .22)
            d = (i - 3.5) * .022 + r.uniform(-.02, .02)
            tube([(x, y, -.02), (x + d * .3, y, h * .6), (x + d, y, h)], .024, mat((TEAL, '#8fd8cf', '#8fb0f2')[i % 3], dark='#5a7fc4', z=(0, .16), rough=.95), r2=.01)
    elif kind == 2:  # felt flowers, sewn on
        for x, y, c, q in ((-.13, .03, CREAM, .07), (.07, -.05, ROSE, .08), (.15, .1, CREAM, .05)):
            for k in range(5): ball(q * .55, (x + math.cos(k * 1.257) * q * .62, y + math.sin(k * 1.257) * q * .62, .012), dyed(c), (1, 1, .35), detail=2)
            ball(q * .36, (x, y, .03), dyed(GOLD), (1, 1, .6), detail=2)
    elif kind == 3:  # a fallen star
        o = star((0, 0, .035), .15, dyed(GOLD, dark=DARK[GOLD], z=(0, .06)), deep=.4); o.rotation_euler = (math.pi / 2 - .1, 0, .3)
def bits_1(): bits(0)
def bits_2(): bits(1)
def bits_3(): bits(2)
def bits_4(): bits(3)

def feather(turn):
    """Somebody must have had a pillow fight. Down is short and round, and curls."""
    e = empty(); e.rotation_euler = (.5, turn, .2)
    tube([(.015, 0, -.16), (0, 0, -.08), (.01, 0, .03), (.03, 0, .1)], .008, mat('#ffe6c8', rough=.6), r2=.003, parent=e)
    for k in (-1, 1):
        out = [(.03, .15), (.01, .03), (0, -.09)]
        for t in np.linspace(0, 1, 31):
            w = .1 * math.sin(math.pi * min(1, .1 + t * .9)) ** .6 * (1 - .13 * abs(math.sin(t * 5 * math.pi)))
            out.append((.03 * t + k * w, -.09 + t * .24 + .03 * math.sin(t * math.pi)))
        prism(out, .012, (0, 0, 0), mat('#ffffff', dark='#ddd2ff', z=(-.14, .06), rough=1, soft=.4), bevel=.004, rot=(0, 0, k * .4), parent=e)
def feather_1(): feather(.15)
def feather_2(): feather(-.55)

OPTIONS = {name: dict(shadow=False, ground=False) for name in ('slipper_boat', 'cup_light', 'feather_1', 'feather_2')}

# What only grows stands a little further in the dusk than what can be touched.
OPTIONS |= {name: dict(strength=.8, grain=.7, ground_color='#a9a2e6') for name in ('wool_tree_plum', 'wool_tree_blue', 'pom_tree_rose', 'pom_tree_teal', 'knit_pine_teal', 'knit_pine_plum',
    'cap_tree_blue', 'cap_tree_rose', 'mitten_tree', 'cotton_tree', 'pom_bush_1', 'pom_bush_2', 'button_flowers_1', 'button_flowers_2')}
