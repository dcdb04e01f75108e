"""What the player touches to solve the first two puzzles: the valves of Kettle Rock and the goat's torn stamp on Letterfall.

A valve's wheel has the shape of its steam, and the whistle sings in these shapes: nobody needs colours or ears.
The stamp lies on a board that faces the eye; its pieces stand PIECE apart, 1 2 above 3 4, and turn clockwise."""
from kit import *
from kettle_rock import copper, brass, ring, pipe, grass, spun, bird, RED, CREAM
from letterfall import plush, pigeon, snow, gold, WHITE
from things import wood, PALE
from nightlight_puzzles import sloping, stuffed, heart

LIST = 'objects_1'
BLUE, INK = '#3f86ea', '#39447a'
SOCKETS = (-.9, 0, .84)    # where the valves stand along their pipe
PIECE = .75
NEARER = (0, -UP * 3, BACK * 3)      # above the ground, and for the eye still at the pivot

# ---- Kettle Rock: three valves

def star(r):
    p = [(math.sin(i * math.pi / 5) * q, math.cos(i * math.pi / 5) * q) for i, q in enumerate((r, r * .52) * 5)]
    return [(a + (c - a) * t, b + (d - b) * t) for (a, b), (c, d) in zip(p, p[1:] + p[:1]) for t in (0, 1 / 3, 2 / 3)]

def puff(n, at, s=1.):
    """Steam in the shape of its wheel: a ring, a heart, a star."""
    if n == 1: balls = [((math.cos(a) * .2, math.sin(a) * .2, 0), .088 + .012 * (i % 2), .9) for i, a in enumerate(np.linspace(0, 2 * math.pi, 13)[:-1])]
    elif n == 2: balls = [((x, y, 0), .07, .9) for x, y in heart(.235)[::2]] + [((x * q, y * q - .01, 0), .085, .9) for q in (.3, .65) for x, y in heart(.235)[::4] if y < .1]
    else: balls = [((0, 0, 0), .14, .8)] + [((math.sin(a) * q, math.cos(a) * q, 0), r, .85) for a in np.linspace(0, 2 * math.pi, 6)[:-1] for q, r in ((.12, .095), (.19, .072), (.25, .052), (.295, .036))]
    e = sloping(at=at); e.scale = (s,) * 3
    high = Vector(at).z
    o = plush(balls, e, m=mat('#ffffff', dark='#9db0ee', z=(high - .3 * s, high + .16 * s), rough=1, spec=0, soft=.15), res=.012)
    o.visible_shadow = False

def wheel(n, r, parent, turn):
    """Faces -y."""
    color = (BLUE, RED, '#ffc21f')[n - 1]
    dark = ('#2a5fc4', '#b92745', '#ee9412')[n - 1]
    m = mat(color, dark=dark, z=(.1, .8), rough=.28, spec=.5, coat=.4)
    e = empty((0, -.08, 0), parent=parent); e.rotation_euler = (0, math.radians(turn), 0)
    if n == 1:
        tube([(math.cos(a) * r, 0, math.sin(a) * r) for a in np.linspace(0, 2 * math.pi, 25)[:-1]], r * .21, m, parent=e, cyclic=True)
        for a in (0, math.pi / 2): tube([(math.cos(a) * r, 0, math.sin(a) * r), (-math.cos(a) * r, 0, -math.sin(a) * r)], r * .1, m, parent=e)
    elif n == 2: stuffed(heart(r * 1.15), r * .28, m, parent=e)
    else: stuffed(star(r * 1.25), r * .26, m, parent=e)
    ball(r * .2, (0, -r * (.16 if n == 1 else .3), 0), brass(), (1, .6, 1), parent=e, detail=3)

def hiss(at, side, s):
    """Steam that is offended."""
    balls = [((side * .36 * k / 12, 0, .2 * k / 12), .016 + .06 * (k / 12) ** 1.5, 1) for k in range(13)]
    balls += [((side * x, 0, z), r, 1) for x, z, r in ((.4, .26, .1), (.5, .2, .095), (.55, .3, .095), (.47, .38, .08), (.38, .16, .06), (.7, .36, .045), (.71, .24, .03))]
    e = empty(at, scale=s)
    plush(balls, e, m=mat('#ffffff', dark='#9db0ee', z=(Vector(at).z - .05 * s, Vector(at).z + .4 * s), rough=1, spec=0, soft=.15), res=.011).visible_shadow = False

def valve(n, look):
    """0 shut, 1 open, 2 wrong: it hisses. The larger, the lower it sings."""
    s = (1.2, 1, .85)[n - 1]
    c, b = copper(), brass()
    cyl(.2 * s, .07, (0, 0, 0), b); cyl(.15 * s, .06, (0, 0, .06), c)
    for i in range(6): ball(.024 * s, (math.cos(i * 1.047 + .5) * .165 * s, math.sin(i * 1.047 + .5) * .165 * s, .075), mat('#fff0c0', rough=.3), detail=2)
    mid, top = .52 * s, 1.02 * s
    pipe([(0, 0, .05), (0, 0, top)], .078 * s, c, None, b)
    ball(.2 * s, (0, .02, mid), c, (1, .72, 1))
    ring((0, 0, mid), (0, 0, 1), .212 * s, .05 * s, b)
    # an enamel plate behind the wheel, both towards the eye
    k = empty((0, -.12 * s, mid)); k.rotation_euler = (-.5, 0, 0)
    lie = (math.pi / 2, 0, 0)
    cyl(.07 * s, .14 * s, (0, .02, 0), b, rot=lie, parent=k)
    cyl(.305 * s, .035, (0, -.03 * s, 0), b, rot=lie, n=48, parent=k)
    cyl(.265 * s, .04, (0, -.035 * s, 0), mat((CREAM, CREAM, '#2f6fa8')[n - 1], rough=.3, coat=.3), rot=lie, n=48, parent=k)
    w = empty((0, -.06 * s, 0), parent=k)
    wheel(n, (.215, .225, .235)[n - 1] * s, w, (-38, 0, 22)[look])
    # its own small whistle, with a lid
    spun([(.07 * s, top - .02), (.085 * s, top), (.14 * s, top + .1 * s), (.15 * s, top + .13 * s), (.12 * s, top + .13 * s), (.07 * s, top + .03)], b)
    lid = empty((-.14 * s, 0, top + .13 * s)); lid.rotation_euler = (0, (0, -1.75, -.22)[look], 0)
    cyl(.155 * s, .035, (.14 * s, 0, 0), c, parent=lid); ball(.035 * s, (.14 * s, 0, .05 * s), b, parent=lid, detail=3)
    if look == 1:
        for x, z, r in ((.0, .17, .04), (.02, .235, .03)): ball(r * s, (x * s, 0, top + z * s), mat('#ffffff', rough=1, spec=0, emit=.2), detail=3).visible_shadow = False
        puff(n, (.03 * s, 0, top + .34 * s + .42), 1.18 * s ** .5)
    if look == 2:
        for side in (-1, 1): hiss((side * .13 * s, -.02, top + .1 * s), side, .95 * s ** .5)
    grass((0, 0, 0), .2 * s, 9, n, .12)

def valves_pipe():
    """Brings steam from the hill to all three."""
    c, b = copper(), brass()
    pipe([(-1.2, 1.62, .02), (-1.2, 1.5, .13), (-1.2, .12, .13), (1.24, .12, .13), (1.24, .12, 0)], .085, c, None, b)
    cyl(.14, .05, (1.24, .12, 0), b)
    ring((-1.2, .85, .13), (0, 1, 0), .125, .1, b)
    for y in (.5, 1.2): box((.2, .1, .07), (-1.2, y, 0), mat('#dcd2cb', dark='#a59da8', z=(0, .1), rough=.9), .02)
    for x in SOCKETS: ring((x, .12, .13), (1, 0, 0), .125, .16, b); pipe([(x, .14, .13), (x, 0, .1)], .06, c, None, b)
    for x in (-.46, .44): box((.1, .2, .07), (x, .12, 0), mat('#dcd2cb', dark='#a59da8', z=(0, .1), rough=.9), .02)
    bird((.44, .12, .2), -30, '#ffd84a', '#f2a93c', .85)
    grass((-.46, .02, 0), .16, 9, 6, .12); grass((.44, .02, 0), .16, 9, 7, .12); grass((1.24, .05, 0), .13, 9, 8, .13)

def tap(runs):
    """Belongs to nothing but a flower."""
    post, b = wood(), brass()
    e = empty(turn=-16)
    box((.13, .13, .74), (-.2, .05, 0), post, .025, parent=e); box((.17, .17, .045), (-.2, .05, .73), wood(PALE), .015, parent=e)
    pipe([(-.2, -.05, 0), (-.2, -.05, .56), (.06, -.05, .56), (.06, -.05, .46)], .036, b, e, b, .07)
    k = empty((-.05, -.05, .6), 20 if runs else -25, e)
    cyl(.022, .09, (0, 0, 0), b, parent=k)
    for i in range(4): ball(.05, (math.cos(i * math.pi / 2) * .07, math.sin(i * math.pi / 2) * .07, .1), mat('#7cc24a', dark='#4b9c41', z=(.6, .75), rough=.4), (1, 1, .55), parent=k, detail=3)
    # who waits below
    cyl(.13, .17, (.14, -.12, 0), mat('#f2845a', dark='#c9573c', z=(0, .2), rough=.7), r2=.17, parent=e); cyl(.185, .045, (.14, -.12, .155), mat('#ff9a6c', rough=.7), parent=e); cyl(.15, .012, (.14, -.12, .192), mat('#7a5038', rough=1), parent=e)
    stem, green = mat('#6dbb45', rough=.6), mat('#8ed04e', dark='#4b9c41', z=(.1, .5), rough=.6)
    if runs:
        tube([(.06, -.05, .46), (.06, -.06, .34), (.06, -.07, .2)], .026, mat('#b9ecff', rough=.1, spec=.7, emit=.25), parent=e)
        for i in range(5): ball(.02, (.06 + math.cos(i * 1.3) * .06, -.09 + math.sin(i * 1.3) * .04, .23 + .02 * (i % 2)), mat('#d8f5ff', rough=.1, emit=.3), parent=e, detail=2)
        tube([(.2, -.14, .18), (.27, -.16, .4), (.3, -.16, .62)], .02, stem, parent=e); head, pink, s = Vector((.3, -.18, .68)), '#ff7fae', 1.
    else:
        tube([(.2, -.14, .18), (.24, -.16, .36), (.33, -.18, .4), (.37, -.19, .31)], .017, mat('#a9b75a', rough=.7), parent=e); head, pink, s = Vector((.38, -.2, .27)), '#d99ab0', .62
    f = sloping(e, head); f.rotation_euler = (f.rotation_euler[0], 0, math.radians(16) if runs else -2.5); f.scale = (s,) * 3
    for i in range(8): ball(.075, (math.cos(i * math.pi / 4) * .125, math.sin(i * math.pi / 4) * .125, 0), mat(pink, rough=.7, vary=.05), (1.25, .82, .42), (0, 0, i * math.pi / 4), parent=f, detail=3)
    ball(.092, (0, 0, .02), mat('#ffd84a', dark='#ffc23a', z=(0, .1), rough=.7), (1, 1, .55), parent=f)
    for x in (-.033, .033):
        if runs: ball(.0135, (x, .014, .068), mat(INK, rough=.3), (.8, 1.2, .6), parent=f, detail=2)
        else: tube([(x - .016, .01, .066), (x, .0, .07), (x + .016, .01, .066)], .006, mat(INK), parent=f)
    if runs: tube([(-.024, -.02, .066), (0, -.035, .068), (.024, -.02, .066)], .0065, mat(INK), parent=f)
    for k in (-1, 1): ball(.07, (.2 + k * .08, -.15, .26 if runs else .22), green, (1.25, .6, .3), (0, k * (-.5 if runs else .35), 0), parent=e, detail=3)
    grass((-.18, .05, 0), .16, 10, 4, .13)

# ---- Letterfall: a torn stamp

_picture = {}

def stamp_picture(dots=200):
    """A goat on a hill, with a letter that it won't eat. Its colours, where there is paper, and how near the tears are."""
    if dots in _picture: return _picture[dots]
    n = dots * 2
    x, y = np.meshgrid((np.arange(n) + .5) / n, (np.arange(n) + .5) / n)    # y upwards
    c3 = lambda h: np.array([int(h[i:i + 2], 16) / 255 for i in (1, 3, 5)])
    step = lambda d, soft=.004: np.clip(d / soft + .5, 0, 1)[..., None]
    def line(a, b, r, r2=None):
        (ax, ay), (bx, by) = a, b
        t = np.clip(((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2), 0, 1)
        return r + ((r if r2 is None else r2) - r) * t - np.hypot(x - ax - t * (bx - ax), y - ay - t * (by - ay))
    def egg(a, b, w, h, turn=0.):
        c, s = math.cos(turn), math.sin(turn)
        px, py = (x - a) * c + (y - b) * s, (y - b) * c - (x - a) * s
        return (1 - np.hypot(px / w, py / h)) * min(w, h)
    def arc(points, r, r2): return np.max([line(a, b, r + (r2 - r) * i / (len(points) - 1), r + (r2 - r) * (i + 1) / (len(points) - 1)) for i, (a, b) in enumerate(zip(points, points[1:]))], 0)
    p = np.ones((n, n, 3)) * c3('#fffdf4')
    inner = np.minimum(np.minimum(x, 1 - x), np.minimum(y, 1 - y)) - .085
    def lay(d, color, rim=None, within=None):
        nonlocal p
        ok = step(inner if within is None else np.minimum(inner, within))
        if rim:
            k = step(d + .011) * ok; p = p * (1 - k) + c3(rim) * k
        k = step(d) * ok
        p = p * (1 - k) + (color if isinstance(color, np.ndarray) else c3(color)) * k
    t = np.clip((y - .1) / .8, 0, 1)[..., None]
    lay(inner + .1, c3('#8fe3d2') * (1 - t) + c3('#2b9fb0') * t)
    # the sun, with its rays
    a = np.arctan2(y - .5, x - .46)
    lay(np.sin(a * 9) * .05, '#7fdfd6', within=np.hypot(x - .46, y - .5) - .3)
    lay(.285 - np.hypot(x - .46, y - .5), '#ffe9a0'); lay(.25 - np.hypot(x - .46, y - .5), '#ffcf4a')
    for a, b, q in ((.17, .8, 1), (.83, .86, .62)): lay(np.max([r * q - np.hypot(x - a - u * q, y - b - v * q) for u, v, r in ((0, 0, .05), (.055, .012, .06), (.11, 0, .045), (.05, -.02, .05))], 0), '#ffffff')
    hill = .215 + .05 * np.cos((x - .45) * 4.4) - y
    lay(hill, '#5a6fd6', INK); lay(hill - .05, '#7f93ee')
    for a, b, w in ((.18, .14, .3), (.83, .15, -.25)):
        lay(np.minimum(.045 - np.abs((x - a) * math.cos(w) + (y - b) * math.sin(w)), .03 - np.abs((y - b) * math.cos(w) - (x - a) * math.sin(w))), '#fffdf4', INK); lay(.014 - np.hypot(x - a, y - b), RED)
    # the goat
    white, brown, horn = '#fffaf0', '#d08d55', '#f0b04a'
    for a, b in (((.40, .4), (.41, .225)), ((.51, .4), (.49, .225))): leg = line(a, b, .03, .021); lay(leg, '#ddd2e6', INK); lay(leg, '#5b4a72', within=.252 - y)
    body = np.max([egg(.43, .46, .175, .118), egg(.53, .475, .1, .115), line((.55, .5), (.625, .655), .088, .056), line((.325, .43), (.315, .225), .042, .023), line((.565, .42), (.58, .225), .04, .023), arc([(.275, .5), (.25, .555), (.255, .605)], .034, .018)], 0)
    lay(body, white, INK)
    lay(np.maximum(egg(.37, .52, .095, .066, .3), egg(.48, .41, .035, .025)), brown, within=body); lay(.345 - y + .02 * np.cos((x - .44) * 16), '#eadfe8', within=np.minimum(body, y - .32)); lay(body, '#5b4a72', within=.252 - y)
    lay(arc([(.51, .6), (.56, .555), (.615, .475), (.65, .42)], .025, .025), BLUE, INK, body)      # the sash of office
    lay(.024 - np.hypot(x - .588, y - .515), '#ffd34d', INK)
    for a in (.036, 0): q = np.linspace(0, 2.3, 12); lay(arc([(.555 + a + .092 * math.cos(w), .735 + .085 * math.sin(w)) for w in q], .026, .009), horn, INK)
    lay(arc([(.72, .6), (.715, .55), (.695, .505)], .027, .006), white, INK)
    head = np.maximum(egg(.655, .69, .09, .072, -.35), egg(.73, .643, .058, .048, -.3)); lay(head, white, INK)
    lay(egg(.56, .668, .068, .028, .5), brown, INK)
    lay(egg(.672, .712, .0165, .024), INK); lay(egg(.667, .721, .006, .0075), '#ffffff'); lay(egg(.7, .668, .023, .015), '#ffaec0'); lay(egg(.765, .662, .008, .006), INK)
    a, b, w = .815, .6, -.25
    u, v = (x - a) * math.cos(w) + (y - b) * math.sin(w), (y - b) * math.cos(w) - (x - a) * math.sin(w)
    letter = np.minimum(.06 - np.abs(u), .042 - np.abs(v))
    lay(letter, '#fff4dc', INK); lay(.0045 - np.abs(v - .03 - (np.abs(u) - .04) * .75), '#d6a878', within=letter); lay(.015 - np.hypot(u, v), RED)
    lay(.004 - np.abs(inner - .004), INK)
    # teeth around it, and two tears
    teeth = 11
    along = lambda q: (q * teeth + .5) % 1 - .5
    paper = np.minimum(np.minimum(np.hypot(along(x) / teeth, np.minimum(y, 1 - y)), np.hypot(along(y) / teeth, np.minimum(x, 1 - x))) - .021, .5 - np.maximum(np.abs(x - .5), np.abs(y - .5)) + 1e-6)
    wave = lambda q, s: .012 * np.sin(q * 11 + s) + .009 * np.sin(q * 27 + s * 2) + .004 * np.sin(q * 71 + s)
    _picture[dots] = p, paper > 0, x - .5 - wave(y, 1.), y - .5 - wave(x, 2.4)
    return _picture[dots]

def paper(keep, rim=None, parent=None, middle=(.5, .5), curl=0., dots=200):
    """As much of the stamp as is kept, around its middle."""
    p = stamp_picture(dots)[0].copy()
    if rim is not None: p = p * (1 - rim[..., None]) + np.array([1, .985, .95]) * rim[..., None]
    n, side = dots * 2, PIECE * 2
    x, y = np.meshgrid(((np.arange(n) + .5) / n - middle[0]) * side, ((np.arange(n) + .5) / n - middle[1]) * side)
    k = np.arange(n * n).reshape(n, n)
    whole = keep[:-1, :-1] & keep[:-1, 1:] & keep[1:, 1:] & keep[1:, :-1]
    f = np.stack([k[:-1, :-1], k[:-1, 1:], k[1:, 1:], k[1:, :-1]], -1)[whole]
    used, f = np.unique(f, return_inverse=True); f = f.reshape(-1, 4)
    high = .02 + curl * (np.hypot(x, y) / (PIECE * .7)) ** 3
    me = bpy.data.meshes.new('paper'); me.from_pydata(np.stack([x, y, high], -1).reshape(-1, 3)[used].tolist(), [], f.tolist())
    linear = .8 * np.where(p <= .04045, p / 12.92, ((p + .055) / 1.055) ** 2.4).reshape(-1, 3)[used]
    me.attributes.new('dye', 'FLOAT_COLOR', 'POINT').data.foreach_set('color', np.concatenate([linear, np.ones_like(linear[:, :1])], -1).astype(np.float32).ravel())
    import kit
    if 'paper' not in kit._mats:
        m = kit._mats['paper'] = mat('#fffffd', rough=.75, spec=.15).copy()
        t = m.node_tree; a = t.nodes.new('ShaderNodeAttribute'); a.attribute_name = 'dye'
        t.links.new(a.outputs['Color'], t.nodes['Principled BSDF'].inputs['Base Color'])
    o = add(me, kit._mats['paper'], parent=parent)
    t = o.modifiers.new('t', 'SOLIDIFY'); t.thickness = .022
    return o

def piece(n, turn):
    _, there, across, up = stamp_picture()
    right, upper = (n - 1) % 2, 1 - (n - 1) // 2
    a, b = (across if right else -across), (up if upper else -up)
    torn = np.clip(1.3 - np.minimum(a, b) / .011, 0, 1)
    o = paper(there & (a > .0015) & (b > .0015), torn, sloping(at=NEARER), (.25 + right * .5, .25 + upper * .5), 0 if turn == 0 else .07)
    o.rotation_euler = (0, 0, -turn * math.pi / 2)

def stamp_whole(): paper(stamp_picture()[1], parent=sloping(at=NEARER))

BOARD = (0, .24, 1.1)     # the middle of the stamp, .99 up on the screen

def stamp_board():
    """Where post is mended. Somebody keeps an eye on it."""
    k = sloping(at=BOARD)
    half = PIECE + .1
    oak, pale = wood('#b9804f'), wood(PALE)
    box((half * 2, half * 2, .05), (0, 0, -.07), mat('#4a62bb', rough=1, noise_scale=40, noise_to='#4459ad'), .02, parent=k)
    for s in (-1, 1):
        box((.13, half * 2 + .2, .12), (s * (half + .03), 0, -.08), oak, .03, parent=k)
        box((half * 2 + .3, .13, .13), (0, s * (half + .03), -.08), oak, .03, parent=k)
        for z in (-1, 1): ball(.045, (s * (half + .03), z * (half + .03), .06), gold(), (1, 1, .6), parent=k, detail=3)
    # a tray and its legs
    box((half * 2 + .1, .08, .2), (0, -half - .07, -.02), pale, .02, parent=k)
    up = Vector((0, BACK, UP)); middle = Vector(BOARD)
    for s in (-1, 1): tube([middle - up * (half + .02) + Vector((s * .6, -.02, 0)), Vector((s * .78, -.52, 0))], .05, oak); tube([middle + up * half + Vector((s * .5, .1, -.1)), Vector((s * .66, 1.15, 0))], .045, oak)
    pigeon(None, middle + up * (half + .08) + Vector((.42, .04, .02)), 24, 1.9)
    snow([(tuple(middle + up * (half + .1) + Vector((x, 0, -.02))), r, .4) for x, r in ((-.62, .11), (-.42, .15), (-.18, .12))], 70, 4)
    for s in (-1, 1): snow([((s * .78, -.52, 0), .15, .45), ((s * .62, -.55, 0), .12, .4)], 46, 3 + s, letters=1)

def stamp_mark():
    """Ink of the postmark: a cloud, and waves. Its pivot is the middle of the ring."""
    e = sloping(at=NEARER); k = empty((0, 0, .06), -9, e)
    ink = mat('#d92f55', rough=1, spec=0, alpha=.85)
    line = lambda points, r=.016, cyclic=False: tube([(x, y, 0) for x, y in points], r, ink, parent=k, cyclic=cyclic)
    for r, w in ((.29, .017), (.195, .011)): line([(math.cos(a) * r, math.sin(a) * r) for a in np.linspace(0, 2 * math.pi, 33)[:-1]], w, True)
    for i in range(14): a = i * math.pi / 7; ball(.018, (math.cos(a) * .243, math.sin(a) * .243, 0), ink, (1, 1, .2), parent=k, detail=2)
    line([(x - .01, y - .03) for x, y in ((-.1, -.05), (-.15, .0), (-.1, .05), (-.07, .045), (-.045, .115), (.045, .115), (.07, .045), (.13, .045), (.15, -.02), (.1, -.055))], .015, True)
    for j in range(3): line([(.36 + i * .06, (j - 1) * .095 + .022 * (-1) ** i) for i in range(10)], .015)

def stamp_press():
    """Comes down by itself. It is that sort of post office."""
    e = empty((0, 0, .05)); e.rotation_euler = (-.35, .32, 0)
    oak = wood('#b9804f')
    cyl(.3, .07, (0, 0, 0), mat('#d92f55', rough=.6), n=48, parent=e); cyl(.32, .1, (0, 0, .06), gold(), n=48, bevel=.03, parent=e)
    spun([(0, .75), (.05, .745), (.1, .725), (.135, .69), (.15, .64), (.145, .585), (.115, .52), (.08, .46), (.065, .34), (.1, .22), (.2, .16), (.22, .14)], oak, e)
    tube([(math.cos(a) * .085, math.sin(a) * .085, .44) for a in np.linspace(0, 2 * math.pi, 17)[:-1]], .022, mat(BLUE, rough=.5), parent=e, cyclic=True)
    white = mat('#ffffff', dark='#cdd6f8', z=(.1, .5), rough=.9, spec=0)
    for s in (-1, 1):
        for i, (x, z, q) in enumerate(((.2, .4, .15), (.21, .33, .125), (.19, .27, .095))): ball(q, (s * (x + q * .5), .02 + i * .015, z), white, (1.25, .25, .42), (0, -s * (.55 - i * .3), 0), parent=e)

MODELS = {'tap_0': lambda: tap(False), 'tap_1': lambda: tap(True)}
ON_PAPER = dict(list='objects_2', **WHITE)
OPTIONS = {name: dict(shadow=False, **ON_PAPER) for name in ('stamp_whole', 'stamp_mark', 'stamp_press')} | {'stamp_board': ON_PAPER}
for n in (1, 2, 3):
    for i, look in enumerate(('0', '1', 'wrong')): MODELS[f'valve_{n}_{look}'] = lambda n=n, i=i: valve(n, i)
    MODELS[f'puff_{n}'] = lambda n=n: puff(n, (0, 0, .5))
    OPTIONS[f'puff_{n}'] = dict(shadow=False, ground=False)
for n in (1, 2, 3, 4):
    for turn in range(4):
        MODELS[f'stamp_{n}_{turn}'] = lambda n=n, turn=turn: piece(n, turn)
        OPTIONS[f'stamp_{n}_{turn}'] = dict(shadow=False, **ON_PAPER)

def __getattr__(name):
    if name in MODELS: return MODELS[name]
    raise AttributeError(name)
