"""What the player touches to solve Nightlight's puzzles.

Hanging things hang from their pivot. Whatever is turned turns clockwise, as the eye sees it. Gutters are REACH long to both
sides of their pivot, so neighbours stand 2 * REACH apart on the ground: 1.2 across, 0.754 up on the screen.
The quilt lies on a frame that faces the eye (`sloping`); patches stand PATCH apart, 1 2 3 above 4 5 6."""
from cloth import *
from nightlight_ground import PLUM, BLUE, TEAL, ROSE, CREAM, GOLD, DARK, WOOD, dyed, shine, spool, moth, jar, swept, fluff

LIST = 'objects_3'
PATCH, REACH = .62, .6
CORDS = ('#ff7fa8', '#4fcfc2', '#ffc23f', '#7c9bff')    # as they hang from the great lamp
DARK |= dict(zip(CORDS, ('#d2508a', '#2f9aa0', '#ee8f2e', '#4f66d8')))

def stuffed(outline, thick, m, at=(0, 0, 0), rot=(0, 0, 0), parent=None, rings=12, full=.5):
    """An outline in x and z, filled with cotton."""
    o, n = np.array(outline, float), len(outline)
    v, f = [], []
    for side in (-1, 1):
        start = len(v); v.append((0, side * thick, 0))
        for k in range(1, rings + 1):
            q = math.sin(k / rings * math.pi / 2)
            v += [(x * q, side * thick * ((1 - q * q) ** full if k < rings else 0), z * q) for x, z in o]
        for i in range(n):
            j = (i + 1) % n
            f.append((start, start + 1 + i, start + 1 + j)[::-side])
            for k in range(rings - 1):
                a, b = start + 1 + k * n, start + 1 + (k + 1) * n
                f.append((a + i, b + i, b + j, a + j)[::-side])
    me = bpy.data.meshes.new('stuffed'); me.from_pydata(v, [], f)
    import bmesh
    b = bmesh.new(); b.from_mesh(me); bmesh.ops.remove_doubles(b, verts=b.verts, dist=1e-5); bmesh.ops.recalc_face_normals(b, faces=b.faces); b.to_mesh(me); b.free()
    return add(me, m, at, rot, parent=parent)

def smooth_line(points, n=90):
    p, k, out = np.array(points, float), len(points), []
    for i in range(n):
        t = i * k / n; j, f = int(t), t % 1
        a, b, c, d = (p[(j + q) % k] for q in (-1, 0, 1, 2))
        out.append(.5 * (2 * b + (c - a) * f + (2 * a - 5 * b + 4 * c - d) * f * f + (3 * b - a - 3 * c + d) * f ** 3))
    return np.array(out)

def ring(r, z, thick, m, parent=None, flat=1., at=(0, 0)):
    return tube([(at[0] + math.cos(a) * r, at[1] + math.sin(a) * r * flat, z) for a in np.linspace(0, 2 * math.pi, 17)[:-1]], thick, m, cyclic=True, res=4, parent=parent)

def heart(s): return [(16 * math.sin(t) ** 3 / 17 * s, (13 * math.cos(t) - 5 * math.cos(2 * t) - 2 * math.cos(3 * t) - math.cos(4 * t) + 2) / 17 * s) for t in np.linspace(0, 2 * math.pi, 49)[:-1]]

# ---- The lantern of the path

def trail(lit):
    """A jam jar on a knitting needle. Somebody has eaten the jam."""
    tube([(0, 0, -.03), (0, 0, .78)], .05, mat(z=(0, .8), **WOOD))
    for i in range(5): ring(.056, .34 + i * .034, .02, mat(ROSE if i % 2 else CREAM, rough=.9))
    button(.2, (0, 0, .76), TEAL)
    e = empty((0, 0, .82))
    # One sees its far wall through the near one.
    glow = mat('#ffd884', dark='#ffb05a', z=(.85, 1.2), emit=.4, rough=.5, night=.95) if lit else mat('#8fa0ee', dark='#6375cc', z=(.85, 1.2), rough=.5)
    strip([[(math.cos(a) * r, math.sin(a) * r, z) for a in np.linspace(-.25, math.pi + .25, 25)] for r, z in ((.0, .012), (.19, .012), (.228, .07), (.228, .43), (.2, .5))], glow, e)
    cyl(.085, .1, (0, -.06, .02), mat('#fff3dc', dark='#ffd9b0', z=(.83, .95), rough=.6, night=1.6 if lit else 0), parent=e)
    if lit: stuffed(smooth_line([(0, .17), (.06, .03), (.07, -.05), (0, -.1), (-.07, -.05), (-.06, .03)], 40), .05, mat('#fffbe0', emit=1.6, night=40), (0, -.07, .22), (-.4, 0, 0), parent=e)
    else: tube([(0, -.06, .11), (.012, -.06, .165), (.04, -.06, .18)], .016, mat('#4a3f86', rough=1), parent=e)
    glass = mat('#ffeec0' if lit else '#d6e0ff', rough=.06, spec=.9, coat=.6, alpha=.14)
    cyl(.235, .51, (0, 0, 0), glass, r2=.215, bevel=.08, parent=e)
    ring(.222, .045, .014, mat('#ffe9b8' if lit else '#aab8f2', rough=.15, spec=.8), e)
    tube([(-.15, -.175, .1), (-.155, -.18, .24), (-.145, -.17, .36)], .014, mat('#ffffff', emit=.4, rough=.3), parent=e)
    # its cap of cloth
    c, cloth = empty((0, 0, .5), parent=e), dyed(ROSE, dark=DARK[ROSE], z=(1.26, 1.42))
    ball(.215, (0, 0, .01), cloth, (1, 1, .3), parent=c)
    tube([(math.cos(a) * (.246 + .018 * math.cos(a * 9)), math.sin(a) * (.246 + .018 * math.cos(a * 9)), -.035 + .016 * math.cos(a * 9)) for a in np.linspace(0, 2 * math.pi, 73)[:-1]], .028, cloth, cyclic=True, parent=c, res=2)
    for a, t in ((-2.4, .8), (-1.55, .55), (-.8, .85), (-1.6, 1.15), (.5, .5), (2.6, .5)): ball(.026, (math.cos(a) * .2 * math.sin(t), math.sin(a) * .2 * math.sin(t), .01 + .064 * math.cos(t)), thread(CREAM), (1, 1, .6), parent=c, detail=2)
    ring(.225, -.01, .02, thread(GOLD), c)
    for k in (-1, 1): tube([(0, -.235, -.01), (k * .06, -.265, .035), (k * .12, -.265, -.005), (0, -.245, -.015)], .014, thread(GOLD), parent=c)
    if lit:
        moth((.38, -.1, 1.36), .85, 18); moth((-.36, -.12, 1.04), .62, -22, ROSE)
        shine((0, -.5, .95), 1.6, .08); shine((.1, -.4, .3), 2.2, .25)

# ---- What hangs at the door and can be struck

def note(at, color, s=1., pair=False, parent=None):
    """Music, as far as felt can do it."""
    e = empty(at, 0, parent, s); e.rotation_euler = (-.4, .16, 0)
    m = dyed(color, night=1.5)
    for x in ((0, .15) if pair else (0,)):
        ball(.05, (x, 0, 0), m, (1.25, .6, .9), (0, -.4, 0), parent=e, detail=3)
        tube([(x + .05, 0, .01), (x + .05, 0, .22)], .014, m, parent=e)
    if pair: tube([(.05, 0, .215), (.2, 0, .225)], .03, m, parent=e)
    else: tube([(.05, 0, .22), (.1, 0, .17), (.12, 0, .1)], .018, m, r2=.008, parent=e)

def spoon(e):
    m = mat('#eef3ff', dark='#93a2dc', z=(-1.15, -.5), rough=.18, spec=.8, metal=.35, coat=.4)
    k = empty((0, 0, 0), parent=e); k.rotation_euler = (-.25, 0, 0)
    stuffed(smooth_line([(0, .25), (.13, .13), (.17, -.03), (.1, -.18), (0, -.22), (-.1, -.18), (-.17, -.03), (-.13, .13)]), .06, m, (0, 0, -.98), parent=k)
    stuffed(smooth_line([(0, .17), (.085, .08), (.115, -.03), (.07, -.13), (0, -.16), (-.07, -.13), (-.115, -.03), (-.085, .08)]), .02, mat('#8c9de0', dark='#c9d6ff', z=(-1.15, -.85), rough=.12, spec=.9, coat=.5), (0, -.052, -.975), parent=k)
    tube([(0, 0, -.8), (0, 0, -.55), (0, 0, -.26)], .034, m, r2=.05, parent=k)
    for i in range(7): ring(.055, -.6 + i * .042, .026, mat((ROSE, CREAM)[i % 2], rough=.95), k)

def cup(e):
    white = mat('#f6f7ff', dark='#b4bff0', z=(-1.05, -.6), rough=.2, spec=.6, coat=.5)
    cyl(.16, .4, (0, 0, -1.02), white, r2=.235, bevel=.06, parent=e)
    ball(.215, (0, 0, -.632), mat('#d98f6a', dark='#c07a62', z=(-.7, -.6), rough=.3), (1, 1, .06), parent=e)
    for x, y, c in ((-.07, .03, CREAM), (.05, -.05, ROSE)): ball(.052, (x, y, -.61), dyed(c), (1, 1, .7), parent=e, detail=3)
    ring(.225, -.62, .022, white, e)
    o = cyl(.19, .2, (0, 0, -.94), wool(TEAL, dark=DARK[TEAL], z=(-1, -.7), stitch=.05, deep=.8), r2=.232, parent=e); knit(o, .21)
    for z, r in ((-.94, .192), (-.74, .236)): ring(r, z, .024, mat(CREAM, rough=.95), e)
    stuffed(heart(.08), .03, dyed(ROSE), (0, -.232, -.83), (-.15, 0, 0), parent=e)
    tube([(.2, 0, -.7), (.36, 0, -.7), (.37, 0, -.9), (.17, 0, -.92)], .034, white, parent=e)
    for k in (-1, 1): tube([(k * .225, 0, -.62), (k * .1, 0, -.42), (0, 0, -.24)], .013, thread(), parent=e)

def bottle(e):
    glass = mat('#9fe6d8', dark='#4fa7b8', z=(-1.15, -.5), rough=.1, spec=.8, coat=.6)
    cyl(.175, .5, (0, 0, -1.13), glass, r2=.165, bevel=.07, parent=e)
    cyl(.165, .13, (0, 0, -.68), glass, r2=.062, bevel=.03, parent=e)
    cyl(.062, .14, (0, 0, -.57), glass, parent=e); ring(.068, -.45, .024, glass, e)
    cyl(.05, .1, (0, 0, -.44), mat('#e0aa74', rough=.9), r2=.06, parent=e)
    o = cyl(.192, .25, (0, 0, -1.15), wool(PLUM, dark=DARK[PLUM], z=(-1.1, -.8), stitch=.05, second=CREAM, band=.065, deep=.8), bevel=.07, parent=e); knit(o, .19)
    ring(.192, -.9, .026, mat(CREAM, rough=.95), e)
    tube([(-.12, -.13, -.86), (-.125, -.135, -.76), (-.1, -.12, -.68)], .015, mat('#ffffff', emit=.3, rough=.3), parent=e)
    tube([(0, 0, -.34), (0, 0, -.24)], .013, thread(), parent=e)
    ring(.075, -.53, .016, thread(), e)

def bell(e):
    m = mat('#ffe084', dark='#eea458', z=(-1.1, -.6), rough=.22, spec=.7, coat=.5)
    profile = [(.0, -.5), (.08, -.505), (.14, -.55), (.165, -.65), (.18, -.8), (.215, -.93), (.285, -1.02), (.29, -1.05), (.26, -1.05), (.2, -.95)]
    n, v, f = 40, [], []
    for r, z in profile: v += [(max(r, .001) * math.cos(i * 2 * math.pi / n), max(r, .001) * math.sin(i * 2 * math.pi / n), z) for i in range(n)]
    for k in range(len(profile) - 1): f += [(k * n + (i + 1) % n, k * n + i, (k + 1) * n + i, (k + 1) * n + (i + 1) % n) for i in range(n)]
    me = bpy.data.meshes.new('bell'); me.from_pydata(v, [], f)
    add(me, m, parent=e).modifiers.new('s', 'SUBSURF').render_levels = 2
    ball(.075, (0, -.02, -1.08), mat('#b06a3a', rough=.3), parent=e)
    ring(.075, -.46, .02, m, e, flat=.3)
    for z in (-.9,): ring(.212, z, .014, mat('#fff0b4', rough=.3), e)
    for k in (-1, 1):
        ball(.1, (k * .1, -.09, -.5), dyed(ROSE, dark=DARK[ROSE], z=(-.62, -.42)), (1, .55, .66), (0, k * .35, 0), parent=e)
        tube([(0, -.11, -.5), (k * .05, -.16, -.62), (k * .1, -.18, -.72)], .026, dyed(ROSE, dark=DARK[ROSE], z=(-.72, -.42)), r2=.034, parent=e)
    ball(.042, (0, -.14, -.5), dyed(CREAM), parent=e)
    tube([(0, 0, -.45), (0, 0, -.24)], .013, thread(), parent=e)

def duck(e):
    """Squeaks. Nobody asked it to."""
    from letterfall import plush
    y = dyed('#ffec96', dark='#f8bd62', z=(-1.1, -.7))
    k = empty((0, 0, -.88), 28, e)
    plush([((0, 0, -.06), .215, .82), ((-.1, 0, -.05), .19, .8), ((.13, 0, -.03), .17, .85), ((-.25, 0, .06), .07, .9), ((.13, 0, .19), .155, .96)], k, m=y, res=.016)
    for s in (-1, 1): ball(.12, (-.06, s * .17, -.02), dyed('#ffe27c', dark='#f2ab55', z=(-1.05, -.75)), (1.15, .4, .72), (0, .25, 0), parent=k)
    for z, q in ((.17, 1), (.145, .8)): ball(.08, (.29, 0, z), dyed('#ff8a5c'), (1.1 * q, 1, .36), parent=k)
    for s in (-1, 1):
        ball(.028, (.225, s * .1, .235), mat('#39306a', rough=.2, spec=.6), parent=k, detail=3)
        ball(.01, (.243, s * .115, .247), mat('#ffffff', emit=.8), parent=k, detail=2)
    fluff(.05, (.1, 0, .36), '#ffe68a', 2, parent=k, dark='#ffe68a')
    ring(.13, .065, .026, thread(BLUE), k, at=(.1, 0))
    tube([(0, 0, -.55), (0, 0, -.24)], .013, thread(), parent=e)

def hung(thing, look, color, turn=.27):
    """0 still, 1 just struck, 2 plays on by itself."""
    e = empty()
    if look == 1: e.rotation_euler = (0, -turn, 0)
    tube([(0, 0, 0), (0, 0, -.26)], .014, thread(), parent=e)
    ring(.035, 0, .014, mat(GOLD, rough=.4), e, flat=.3)
    thing(e)
    if look == 1:
        # Its sound is three threads on each side.
        for side in (-1, 1):
            for i in range(3):
                r, wide = .345 + i * .075, .5 - i * .03
                tube([(side * math.cos(a) * r, -.1, -.85 + math.sin(a) * r) for a in np.linspace(-wide, wide, 7)], .021 - i * .003, mat((GOLD, CREAM, color)[i], rough=.8, emit=.25, night=.5), parent=e)
    if look == 2:
        note((-.3, -.12, -.46), color, 1.1); note((.19, -.12, -.36), GOLD, 1.0, True)
        for x in (-.35, .3): shine((x, -.55, -.75), 5, .12)

HOOKS = [(x, 1.6 + .05 * x * x) for x in (-1.76, -.88, 0, .88, 1.76)]

def rack():
    """A bent broom between two needles, with five hooks: they hang HOOKS[n] from its pivot (303_1)."""
    for x, c in ((-2.3, ROSE), (2.3, TEAL)):
        tube([(x * 1.02, .06, -.03), (x, .06, 1.97)], .06, mat(z=(0, 1.8), **WOOD))
        ball(.11, (x, .06, 2.03), mat(c, dark=DARK[c], z=(1.9, 2.1), rough=.35, spec=.5, coat=.3))
        for i in range(4): ring(.068, 1.72 + i * .045, .024, mat(CREAM if i % 2 else c, rough=.95), at=(x, .06))
    stick = mat('#e8b27c', dark='#b57a50', z=(1.5, 1.9), rough=.5, spec=.3)
    tube([(x, .02, 1.64 + .05 * x * x) for x in np.linspace(-2.7, 2.45, 11)], .052, stick)
    # its bristles
    r = random.Random(4)
    x, z = 2.47, 1.64 + .05 * 2.47 ** 2
    for i in range(60):
        a, q = i * 2.4, math.sqrt((i + .5) / 60)
        y1, z1 = math.cos(a) * q, math.sin(a) * q
        tube([(x, .02 + y1 * .06, z + z1 * .06), (x + .22, .02 + y1 * .13, z + .03 + z1 * .14), (x + r.uniform(.5, .6), .02 + y1 * .2, z + .06 + z1 * .22)], .017, mat('#ffdd8f', dark='#d99a54', z=(1.6, 2.1), rough=.9, vary=.1), r2=.008, res=3)
    for i in range(3):
        e = empty((x + .05 + i * .045, .02, z + .01)); e.rotation_euler = (0, math.pi / 2 - .15, 0)
        ring(.085 + i * .012, 0, .024, mat((ROSE, CREAM, ROSE)[i], rough=.95), e)
    for x in (-2.3, 2.3):
        tube([(x, 0, 1.6), (x * .975, -.1, 1.62), (x * .975, -.14, 1.52)], .022, mat(GOLD, rough=.4))
        jar((x * .975, -.14, 1.1), .95)
    for x, z in HOOKS: tube([(x, -.04, z + .1), (x, -.07, z + .06), (x, -.05, z)], .016, mat(GOLD, rough=.4))

CHIMES = dict(spoon=(spoon, ROSE), cup=(cup, TEAL), bottle=(bottle, PLUM), bell=(bell, GOLD), duck=(duck, '#ffdf66'))

# ---- Gutters

RIM, WIDE = .47, .2       # how high its rim lies, and half its width

def course(bend, turn, n=49):
    """The middle of a gutter, and how far along it each place is."""
    if bend:
        r = .23
        p = [Vector((REACH + (r - REACH) * t, 0)) for t in np.linspace(0, 1, 12)[:-1]] + [Vector((r - r * math.sin(a), -r + r * math.cos(a))) for a in np.linspace(0, math.pi / 2, 26)] + [Vector((0, -r - (REACH - r) * t)) for t in np.linspace(0, 1, 12)[1:]]
    else: p = [Vector((-REACH + 2 * REACH * t, 0)) for t in np.linspace(0, 1, n)]
    a = -turn
    p = [Vector((x * math.cos(a) - y * math.sin(a), x * math.sin(a) + y * math.cos(a))) for x, y in p]
    far = [0]
    for i in range(1, len(p)): far.append(far[-1] + (p[i] - p[i - 1]).length)
    return p, np.array(far)

def across(p, i):
    d = (p[min(i + 1, len(p) - 1)] - p[max(i - 1, 0)]).normalized()
    return Vector((-d.y, d.x))

def strip(rows, m, parent=None):
    n = len(rows[0])
    v = [tuple(q) for row in rows for q in row]
    f = [(k * n + i, k * n + i + 1, (k + 1) * n + i + 1, (k + 1) * n + i) for k in range(len(rows) - 1) for i in range(n - 1)]
    me = bpy.data.meshes.new('strip'); me.from_pydata(v, [], f)
    return add(me, m, parent=parent)

def gutter(bend, turn, flow=None):
    """Half a bamboo with an edge of wool. It lies on a spool, so it turns easily; somebody made use of that."""
    p, far = course(bend, turn)
    length = far[-1]
    spool(.19, RIM - WIDE + .01, (0, 0, 0), PLUM)
    bamboo = mat('#f0dfa0', dark='#b08a56', z=(RIM - WIDE, RIM), rough=.45, spec=.35)
    inside = mat('#e6cf94', dark='#c7a468', z=(RIM - WIDE, RIM), rough=.6)
    for r, m in ((WIDE, bamboo), (WIDE - .03, inside)):
        rows = []
        for i, q in enumerate(p):
            s, knot = across(p, i), .012 * math.exp(-((far[i] - length * .3) / .02) ** 2) + .012 * math.exp(-((far[i] - length * .7) / .02) ** 2)
            rows.append([(q.x + s.x * math.cos(a) * (r + knot), q.y + s.y * math.cos(a) * (r + knot), RIM + math.sin(a) * (r + knot)) for a in np.linspace(math.pi, 2 * math.pi, 21)])
        strip(rows, m)
    # the edge: two threads twisted
    steps = 46 if bend else 48
    for side in (-1, 1):
        for k, c in ((0, ROSE), (math.pi, CREAM)):
            out = []
            for j in range(steps * 2 + 1):
                t = length * j / (steps * 2)
                i = min(int(np.searchsorted(far, t)), len(p) - 1)
                u = 0 if i == 0 else (t - far[i - 1]) / max(far[i] - far[i - 1], 1e-6)
                q = p[0] if i == 0 else p[i - 1].lerp(p[i], u)
                s, a = across(p, i), k + t / length * (10 if bend else 12) * 2 * math.pi
                w = side * (WIDE - .015) + .017 * math.cos(a)
                out.append((q.x + s.x * w, q.y + s.y * w, RIM + .012 + .017 * math.sin(a)))
            tube(out, .0235, mat(c, dark=DARK[c], z=(RIM - .06, RIM + .05), rough=.95), res=2)
    # cuffs, which lie on each other where two gutters meet
    for i, way in ((0, 1), (len(p) - 1, -1)):
        d = (p[1] - p[0]).normalized() if i == 0 else (p[-1] - p[-2]).normalized()
        s = Vector((-d.y, d.x))
        for back, c, thick in ((.034, TEAL, .034), (.094, CREAM, .028)):
            q = p[i] + d * way * back
            tube([(q.x + s.x * math.cos(a) * (WIDE + .012), q.y + s.y * math.cos(a) * (WIDE + .012), RIM + .01 + math.sin(a) * (WIDE + .012)) for a in np.linspace(math.pi, 2 * math.pi, 11)], thick, mat(c, dark=DARK[c], z=(RIM - WIDE, RIM), rough=.95))
    if flow is None: return
    # Water runs from the first end to the last; backwards it looks as well.
    level, half = RIM - .05, math.sqrt((WIDE - .03) ** 2 - .05 ** 2) + .004
    rows = []
    for i, q in enumerate(p):
        s = across(p, i)
        rows.append([(q.x + s.x * half * w, q.y + s.y * half * w, level + .012 * math.sin(2 * math.pi * (far[i] / length * 3 - flow / 4) + w * 1.6) * (1 - abs(w))) for w in np.linspace(-1, 1, 11)])
    strip(rows, mat('#b4edff', rough=.12, spec=.6, coat=.5, emit=.2))
    for w, shift, thick in ((-.62, .0, .017), (-.05, .5, .024), (.55, .22, .016)):
        for k in range(-1, 4):
            a, b = [(k + shift + flow / 4 + z) / 3 * length for z in (0, .55)]
            a, b = max(a, 0), min(b, length)
            if b - a < .03: continue
            out = []
            for t in np.linspace(a, b, 7):
                i = min(int(np.searchsorted(far, t)), len(p) - 1)
                u = 0 if i == 0 else (t - far[i - 1]) / max(far[i] - far[i - 1], 1e-6)
                q, s = (p[0] if i == 0 else p[i - 1].lerp(p[i], u)), across(p, i)
                x = w * half + .012 * math.sin(t / length * 6 * math.pi)
                out.append((q.x + s.x * x, q.y + s.y * x, level + .014))
            tube(out, thick, mat('#ffffff', emit=.5, rough=.4), res=3)

def splash(flow):
    """Where it runs out: its pivot is on the ground below the end."""
    water, foam = mat('#b4edff', rough=.12, spec=.6, coat=.5, emit=.2), mat('#ffffff', emit=.5, rough=.4)
    r, t = random.Random(5), flow / 4
    ball(.34, (0, 0, .005), water, (1.25 + .04 * math.sin(t * 6.28), 1, .05))
    rows = []
    for z in np.linspace(RIM - .04, .02, 16):
        w = .1 + .06 * (1 - z / RIM) ** 2 + .01 * math.sin(z * 22 + t * 6.28)
        rows.append([(math.cos(a) * w, math.sin(a) * w, z) for a in np.linspace(0, 2 * math.pi, 17)])
    strip(rows, water); ball(.1, (0, 0, RIM - .04), water, (1, 1, .5))
    for i in range(6):
        a = -2.9 + i * .55
        z0 = (i * .37 + 1 - t) % 1 * (RIM - .1)
        tube([(math.cos(a) * .125, math.sin(a) * .125, z0 + .04), (math.cos(a) * .13, math.sin(a) * .13, z0 + .13)], .014, foam)
    for k in range(2):
        q = .2 + .26 * ((t + k * .5) % 1)
        ring(q * 1.2, .02, .016 * (1.3 - (t + k * .5) % 1), foam, flat=.8)
    for i in range(11):
        a, u = i * 2.4, (t + r.random()) % 1
        q, h = .14 + .3 * u, .34 * 4 * u * (1 - u) * r.uniform(.6, 1) + .03
        ball(.034 * (1.2 - .5 * u), (math.cos(a) * q, math.sin(a) * q, h), foam if i % 3 else water, (1, 1, 1.2), detail=3)
    for i in range(9): ball(.06, (math.cos(i * .7) * .15, math.sin(i * .7) * .15, .03 + .02 * math.sin(t * 6.28 + i * 2)), foam, (1, 1, .7), detail=3)

# ---- The quilt

def sloping(parent=None, at=(0, 0, 0)):
    """What lies in x and y here lies on a frame that faces the eye."""
    e = empty(at, parent=parent); e.rotation_euler = (math.pi / 2 - SLANT, 0, 0)
    return e

_quilt = {}

def quilt_picture(dots=150):
    """A large cloud holding a small one, under a moon: its colours and how high the wool lies. One patch is so many dots wide."""
    if dots in _quilt: return _quilt[dots]
    W, H = PATCH * 3, PATCH * 2
    x, y = np.meshgrid((np.arange(dots * 3) + .5) / dots * PATCH, (np.arange(dots * 2) + .5) / dots * PATCH)   # y upwards
    c3 = lambda h: np.array([int(h[i:i + 2], 16) / 255 for i in (1, 3, 5)])
    step = lambda d, soft=.006: np.clip(d / soft + .5, 0, 1)
    t = (y / H)[..., None]
    picture = c3('#d3a4ee') * (1 - t) + c3('#6f90f4') * t
    high = np.zeros_like(x)
    def lay(inside, color, puff, rim='#6d5cc0'):
        """`inside`: how far within its outline a place is."""
        nonlocal picture, high
        edge, k = step(inside + .016)[..., None], step(inside)[..., None]
        picture = picture * (1 - edge) + c3(rim) * edge
        picture = picture * (1 - k) + (color if isinstance(color, np.ndarray) else c3(color)) * k
        high = np.where(inside > 0, np.maximum(high, 0) * .25 + puff, high - .012 * np.exp(-(inside / .014) ** 2))
    def balls(places): return np.max([r - np.hypot(x - a, y - b) for a, b, r in places], 0), np.max([np.sqrt(np.clip(1 - ((x - a) ** 2 + (y - b) ** 2) / r ** 2, 0, 1)) * r for a, b, r in places], 0)
    def spot(a, b, r, color, w=1., turn=0.):
        nonlocal picture, high
        px, py = (x - a) * math.cos(turn) + (y - b) * math.sin(turn), (y - b) * math.cos(turn) - (x - a) * math.sin(turn)
        k = step(r - np.hypot(px / w, py), .005)[..., None]
        picture = picture * (1 - k) + c3(color) * k
    def arc(a, b, r, start, end, thick, color):
        nonlocal picture
        for q in np.linspace(start, end, 24): spot(a + math.cos(q) * r, b + math.sin(q) * r, thick, color)
    def star_(a, b, r, color='#ffe08a'):
        q = np.arctan2(x - a, y - b)
        d = r * (1 - .44 * np.abs(((q / (2 * math.pi) * 5 + .5) % 1) - .5) * 2) - np.hypot(x - a, y - b)
        lay(d, color, np.clip(d, 0, .05) * .5, '#5a50b8')
    # moon and stars
    moon = np.minimum(.185 - np.hypot(x - .29, y - .93), np.hypot(x - .385, y - .985) - .15)
    lay(moon, '#ffd978', np.sqrt(np.clip(moon, 0, 1)) * .12, '#5a50b8')
    for a, b, r in ((1.5, 1.03, .085), (1.7, .78, .06), (1.33, 1.13, .045), (.5, 1.12, .04), (.1, .7, .05)): star_(a, b, r)
    # hills, woollen trees and the lamp that shows the way
    hill = np.maximum(.13 + .05 * np.cos((x - .3) * 4.2), .1 + .05 * np.cos((x - 1.55) * 5)) - y
    lay(hill, '#9b83ea', np.clip(hill, 0, .05) * .4, '#5a48a8')
    for a, c in ((.13, '#6fd0c4'), (.3, '#f49ac0')):
        for k in range(3): lay(np.minimum(.085 - k * .02 - np.abs(x - a) - (y - .2 - k * .065) * .75, y - .17 - k * .065), c, .02, '#5a48a8')
    lay(np.minimum(.016 - np.abs(x - 1.62), .3 - np.abs(y - .0)), '#ffe6bd', .012, '#5a48a8')
    lay(np.minimum(.12 - np.abs(x - 1.62) - (y - .25) * .55, np.minimum(y - .25, .39 - y)), '#ffc24f', .03, '#5a48a8')
    # the large cloud
    big = [(.93, .7, .29), (.66, .58, .2), (1.21, .58, .2), (.74, .88, .17), (1.11, .9, .18), (.93, .98, .15), (.93, .4, .27), (.5, .43, .14), (1.37, .43, .14), (.7, .3, .17), (1.17, .3, .17)]
    d, puff = balls(big)
    white = c3('#e2d6fb') * (1 - np.clip((y - .15) / .55, 0, 1)[..., None]) + c3('#ffffff') * np.clip((y - .15) / .55, 0, 1)[..., None]
    lay(d, white, puff * .3)
    # the small one, and the arms around it
    d, puff = balls([(.93, .335, .14), (.81, .3, .09), (1.05, .3, .09), (.99, .43, .085), (.87, .42, .08)])
    lay(d, '#bfe3ff', puff * .42, '#7f7cd6')
    for a, s in ((.735, 1), (1.125, -1)):
        d, puff = balls([(a, .235, .085), (a + s * .07, .2, .065)])
        lay(d, '#fbf6ff', puff * .5, '#8f82d6')
    # faces
    ink, cheek = '#4a3f92', '#ff9db8'
    for k in (-1, 1):
        arc(.93 + k * .105, .79, .035, math.pi * 1.1, math.pi * 1.9, .0105, ink); spot(.93 + k * .165, .735, .03, cheek, 1.3)
        arc(.93 + k * .05, .345, .017, math.pi * 1.1, math.pi * 1.9, .0075, ink); spot(.93 + k * .083, .315, .016, cheek, 1.3)
    arc(.93, .745, .03, math.pi * 1.15, math.pi * 1.85, .0095, ink); arc(.93, .318, .013, math.pi * 1.15, math.pi * 1.85, .0065, ink)
    # all of it knitted
    stitch = PATCH / 15
    column = np.abs((x / stitch) % 1 - .5)
    strand = (y / stitch / .82 + column * 1.5) % 1
    v = np.sin(strand * math.pi) ** .6 * np.clip(np.sin(column * 2 * math.pi), 0, 1) ** .45
    picture = picture * (1 - .3 * (1 - v[..., None]) * np.array([1, 1.05, .62]))
    high = high + .011 * v
    # each patch is padded, and falls towards its edge
    u, w = x % PATCH, y % PATCH
    edge = np.minimum(np.minimum(u, PATCH - u), np.minimum(w, PATCH - w))
    high = high * np.clip(edge / .03, 0, 1) + .05 * (1 - np.exp(-edge / .03))
    picture = picture * (.6 + .4 * np.clip(edge / .02, 0, 1))[..., None]
    _quilt[dots] = picture, high
    return _quilt[dots]

def patch(n, turn=0, parent=None, at=(0, 0, 0), dots=150):
    """Patch 1 to 6 on something that slopes, turned by so many quarters."""
    picture, high = quilt_picture(dots)
    i, j = (n - 1) % 3, 1 - (n - 1) // 3
    part, relief = picture[j * dots:(j + 1) * dots, i * dots:(i + 1) * dots], high[j * dots:(j + 1) * dots, i * dots:(i + 1) * dots]
    side = np.linspace(-PATCH / 2, PATCH / 2, dots)
    px, py = np.meshgrid(side, side)
    v = np.stack([px, py, relief], -1).reshape(-1, 3)
    k = np.arange(dots * dots).reshape(dots, dots)
    f = np.stack([k[:-1, :-1], k[:-1, 1:], k[1:, 1:], k[1:, :-1]], -1).reshape(-1, 4)
    me = bpy.data.meshes.new('patch'); me.from_pydata(v.tolist(), [], f.tolist())
    linear = np.where(part <= .04045, part / 12.92, ((part + .055) / 1.055) ** 2.4)
    c = me.attributes.new('dye', 'FLOAT_COLOR', 'POINT')
    c.data.foreach_set('color', np.concatenate([linear, np.ones_like(linear[..., :1])], -1).astype(np.float32).ravel())
    import kit
    if 'patch' not in kit._mats:
        m = kit._mats['patch'] = mat('#fffffe', rough=1, spec=.02).copy()
        t = m.node_tree; a = t.nodes.new('ShaderNodeAttribute'); a.attribute_name = 'dye'
        t.links.new(a.outputs['Color'], t.nodes['Principled BSDF'].inputs['Base Color'])
        t.nodes['Principled BSDF'].inputs['Sheen'].default_value = .3
    o = add(me, kit._mats['patch'], at, parent=parent); o.rotation_euler = (0, 0, -turn * math.pi / 2)
    return o

def golden_seam(parent=None, at=(0, 0, 0)):
    """Sewn on, for good."""
    m, h = mat('#ffd25a', dark='#f0a030', z=(-9, -8), rough=.45, spec=.5, emit=.35, night=1.3), PATCH / 2
    e = empty(at, parent=parent)
    n = 7
    for side in range(4):
        k = empty(parent=e); k.rotation_euler = (0, 0, side * math.pi / 2)
        for i in range(n):
            x = (i + .5) / n * 1.84 * h - .92 * h
            tube([(x - .024, -h + .026, .05), (x, -h + .03, .08), (x + .024, -h + .034, .05)], .0125, m, parent=k, res=3)

def quilt(parent=None, seams=True):
    """All six, as they belong; around the middle of the frame."""
    for n in range(1, 7):
        at = (((n - 1) % 3 - 1) * PATCH, (.5 - (n - 1) // 3) * PATCH, 0)
        patch(n, 0, parent, at)
        if seams: golden_seam(parent, at)

def lost(n, turn): patch(n, turn, sloping())

# ---- Stars and cords

def fat_star(r, sharp=.6):
    return smooth_line([(math.sin(i * math.pi / 5) * q, math.cos(i * math.pi / 5) * q) for i in range(10) for q in [r if i % 2 == 0 else r * sharp]], 120)

def hanging_star(look, color=None, dark=None, size=(1, 1), lean=0., night=None, rays=0., drop=.6, nod=0.):
    """Stuffed; it sleeps hanging."""
    from letterfall import face
    awake = look != 'sleep'
    color, dark = color or (GOLD if awake else '#bdb4fa'), dark or ('#f2a04a' if awake else '#8272d8')
    night = (1.0 if awake else 0) if night is None else night
    e = empty(); e.rotation_euler = (0, lean, 0)
    tube([(0, 0, 0), (0, 0, -drop - .03)], .014, thread(), parent=e)
    ring(.03, 0, .013, mat(GOLD, rough=.4), e, flat=.3)
    k = empty((0, 0, -drop - .36 * size[1]), 0, e); k.rotation_euler = (-.5, nod, 0)
    body = empty(parent=k); body.scale = (size[0], 1, size[1])
    z = -drop - .36 * size[1]
    stuffed(fat_star(.4), .15, dyed(color, dark=dark, z=(z - .3, z + .3), night=night * 1.5), parent=body)
    seam([(x * .86, -.045, zz * .86) for x, zz in np.append(fat_star(.4), fat_star(.4)[:1], 0)], CREAM if awake else '#d6d2ff', r=.009, length=.045, gap=.035, parent=body)
    face(k, (0, -.158, .0), 1.02, look, up=0, apart=.095)
    if not awake:
        # a nightcap
        c = wool(ROSE, dark=DARK[ROSE], z=(z, z + .5), stitch=.045, second=CREAM, band=.05)
        cap = empty((0, -.01, .26), parent=k)
        knit(swept([(0, 0, -.02), (.01, 0, .09), (.07, -.02, .18), (.18, -.05, .17), (.25, -.06, .08)], [.125, .1, .07, .045, .02], c, parent=cap), .1)
        ring(.125, -.02, .035, mat(CREAM, rough=.95), cap); fluff(.06, (.26, -.07, .05), CREAM, 3, parent=cap, dark=CREAM)
    if night:
        shine((0, -.6, z), 5 * night, .1, e); shine((0, -.4, z - .5), 2 * night, .1, e)
    for i in range(10 if rays else 0):
        a = i * math.pi / 5 + math.pi / 10
        r0, r1 = .4 + .05 * rays, .4 + .17 * rays
        if abs(math.sin(a)) < .2 and math.cos(a) > 0: continue
        tube([(math.sin(a) * r0, -.02, math.cos(a) * r0), (math.sin(a) * r1, -.02, math.cos(a) * r1)], .02, mat('#fff0b0', emit=.6, night=2.5), r2=.01, parent=k)

def wake(i):
    """Stirs, stretches, jumps, is there."""
    if i == 1: hanging_star('sleep', '#c3abe4', '#8a6cc4', (1.06, .92), .1, .1)
    elif i == 2: hanging_star('awake', '#eebfb4', '#c47f9a', (.9, 1.12), -.12, .35)
    elif i == 3: hanging_star('happy', '#ffd36b', '#f2a04a', (1.12, 1.06), .08, 1., 1.)
    else: hanging_star('awake', '#ffe08a', '#f5ac52', (1.03, .97), -.04, 1.2, 1.7)

def charm(n, s, at, parent=None):
    """Who can't tell the colours sees the shapes: a heart, a drop, a moon, a flower."""
    c = CORDS[n - 1]
    m = mat(c, dark=DARK[c], z=(at[2] - s, at[2] + s), rough=.3, spec=.5, coat=.4)
    if n == 1: stuffed(heart(s), s * .45, m, at, (-.4, 0, 0), parent=parent)
    elif n == 2: stuffed(smooth_line([(0, s * 1.15), (s * .62, -.05 * s), (s * .55, -.7 * s), (0, -s), (-s * .55, -.7 * s), (-s * .62, -.05 * s)]), s * .45, m, at, (-.4, 0, 0), parent=parent)
    elif n == 3:
        e = empty(at, parent=parent); e.rotation_euler = (-.4, .3, 0)
        swept([(math.cos(a) * s * .72, 0, math.sin(a) * s * .72) for a in np.linspace(.95, 2 * math.pi - .95, 7)], [.1 * s, .28 * s, .4 * s, .45 * s, .4 * s, .28 * s, .1 * s], m, flat=.8, parent=e)
    else:
        for k in range(5): ball(s * .48, (at[0] + math.sin(k * 1.2566) * s * .6, at[1], at[2] + math.cos(k * 1.2566) * s * .6), m, (1, .7, 1), parent=parent, detail=3)
        ball(s * .38, (at[0], at[1] - s * .3, at[2]), mat(CREAM, rough=.5), parent=parent, detail=3)

def cord(n, pulled):
    """Hangs out of the great lamp's shade."""
    c, long = CORDS[n - 1], 1.3 if pulled else 1.02
    for k, q in ((0, c), (math.pi, CREAM)):
        turns = 13 if pulled else 11
        tube([(.013 * math.cos(k + a), .013 * math.sin(k + a), -long * a / (turns * 2 * math.pi)) for a in np.linspace(0, turns * 2 * math.pi, turns * 8)], .0165, mat(q, dark=DARK[q], z=(-long - .5, 0), rough=.95), res=2)
    charm(n, .15, (0, -.03, -long - .09))
    tassel((0, 0, -long - .19), c, 2.9 if pulled else 2.6, seed=n)
    ring(.085, -long - .3, .024, mat(CREAM, rough=.5))
    if pulled:
        for x in (-.2, .2): tube([(x, 0, -long - .02), (x * 1.08, 0, -long - .2), (x, 0, -long - .36)], .016, mat(CREAM, emit=.2, rough=.8))

def knot(n):
    """Tells on a star's string which cord it hangs on."""
    charm(n, .1, (0, -.04, 0))

# ---- By name

LOOKS = {'trail_0': lambda: trail(False), 'trail_1': lambda: trail(True), 'star_0': lambda: hanging_star('sleep', lean=.05, nod=.12), 'star_1': lambda: hanging_star('awake')}
for name_, (thing_, color_) in CHIMES.items():
    for look_ in range(3): LOOKS[f'{name_}_{look_}'] = lambda thing=thing_, look=look_, color=color_: hung(thing, look, color)
for turn_ in range(4):
    for bend_, name_ in ((False, 'gutter'), (True, 'gutter_bend')):
        angle_ = turn_ * math.pi / (2 if bend_ else 4)
        LOOKS[f'{name_}_{turn_}'] = lambda bend=bend_, angle=angle_: gutter(bend, angle)
        for flow_ in range(1, 5): LOOKS[f'{name_}_{turn_}_water{flow_}'] = lambda bend=bend_, angle=angle_, flow=flow_: gutter(bend, angle, flow - 1)
    LOOKS[f'gutter_splash{turn_ + 1}'] = lambda flow=turn_: splash(flow)
    LOOKS[f'star_wake{turn_ + 1}'] = lambda i=turn_ + 1: wake(i)
    LOOKS[f'cord_{turn_ + 1}'] = lambda n=turn_ + 1: cord(n, False)
    LOOKS[f'cord_{turn_ + 1}_pulled'] = lambda n=turn_ + 1: cord(n, True)
    LOOKS[f'cord_{turn_ + 1}_knot'] = lambda n=turn_ + 1: knot(n)
for n_ in range(1, 7):
    for turn_ in range(4): LOOKS[f'patch_{n_}_{turn_}'] = lambda n=n_, turn=turn_: lost(n, turn)
    LOOKS[f'patch_{n_}_seam'] = lambda: golden_seam(sloping())

OPTIONS = {name: dict(grain=.7) if name.startswith(('trail', 'gutter')) else dict(shadow=False, ground=False, pixels=200, grain=.7) for name in LOOKS}
OPTIONS |= {name: dict(shadow=False, grain=.7) for name in LOOKS if name.startswith('gutter') and ('water' in name or 'splash' in name)}

def __getattr__(name):
    if name not in LOOKS: raise AttributeError(name)
    return LOOKS[name]
