"""Nightlight's things as content/library numbers them (NUMBER_LOOK). Most are knitted in earnest: every stitch is a small hill."""
from cloth import *
from cloth import _nodes

LIST = 'objects_3'
PLUM, BLUE, TEAL, ROSE, CREAM, GOLD = '#a88be6', '#7f9df2', '#6fc7c4', '#f4a6c4', '#fff0d8', '#ffd36b'
DARK = {PLUM: '#6a55b8', BLUE: '#4f66c4', TEAL: '#3f8f9f', ROSE: '#c86a9a', CREAM: '#d9bfae', GOLD: '#d98f3f'}
INK, CHEEK, WHITE = '#4b4688', '#ff9db4', '#fbf7ff'

# ---- Knitting

def painted(night=0., soft=0.):
    """Wool whose colour each corner knows."""
    m = bpy.data.materials.get(f'painted {night} {soft}')
    if m: return m
    m = mat('#ffffff', rough=.95, spec=.04, soft=soft, night=night).copy()
    m.name = f'painted {night} {soft}'
    t, p = _nodes(m)
    a = t.nodes.new('ShaderNodeAttribute'); a.attribute_name = 'paint'
    t.links.new(a.outputs['Color'], p.inputs['Base Color'])
    for n in t.nodes:
        if n.type == 'BSDF_TRANSLUCENT': t.links.new(a.outputs['Color'], n.inputs[0])
    p.inputs['Sheen'].default_value, p.inputs['Sheen Tint'].default_value = .45, .6
    return m

def surface(co, paint, m, parent=None, closed=True):
    """Rows of corners, closed around or flat."""
    rows, n = co.shape[:2]
    k = np.arange(rows * n).reshape(rows, n)
    f = np.stack([k[:-1], np.roll(k[:-1], -1, 1), np.roll(k[1:], -1, 1), k[1:]], -1)[:, :None if closed else -1].reshape(-1, 4)
    me = bpy.data.meshes.new('knitted')
    me.vertices.add(rows * n); me.vertices.foreach_set('co', co.astype(np.float32).ravel())
    me.loops.add(f.size); me.loops.foreach_set('vertex_index', f.astype(np.int32).ravel())
    me.polygons.add(len(f)); me.polygons.foreach_set('loop_start', np.arange(0, f.size, 4, dtype=np.int32)); me.polygons.foreach_set('loop_total', np.full(len(f), 4, np.int32))
    me.update(calc_edges=True)
    a = me.attributes.new('paint', 'FLOAT_COLOR', 'POINT')
    a.data.foreach_set('color', np.concatenate([paint, np.ones((*paint.shape[:2], 1))], -1).astype(np.float32).ravel())
    return add(me, m, parent=parent)

def smooth_line(points, n):
    """As many places along a smooth line, evenly far apart, and its length."""
    p = np.array(points, float)
    q = np.concatenate([[2 * p[0] - p[1]], p, [2 * p[-1] - p[-2]]])
    t = np.linspace(0, 1, 24, endpoint=False)[:, None]
    out = np.concatenate([.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3) for a, b, c, d in zip(q, q[1:], q[2:], q[3:])] + [p[-1:]])
    s = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(out, axis=0), axis=1))])
    at = np.linspace(0, s[-1], n)
    return np.stack([np.interp(at, s, out[:, i]) for i in range(p.shape[1])], -1), s[-1]

def stitch(u, v):
    """How high the wool stands at a column and a row, and which stitch that is."""
    c = np.abs(u % 1 - .5)
    w = v - 1.5 * c
    return np.sin(math.pi * (w % 1)) ** .6 * np.sin(2 * math.pi * c).clip(0) ** .45, np.floor(u), np.floor(w)

def colours(color, ci, ri, h, low, dark, pattern, seed):
    """low: 0 at the foot, 1 at the top. pattern: stripes as [(rows, colour), ...], or what turns columns and rows into colours."""
    one = lambda c: np.array(rgb(c))
    if callable(pattern): base = pattern(ci, ri)
    elif pattern:
        at, total = ri % sum(n for n, _ in pattern), 0
        base = np.zeros((*ri.shape, 3))
        for n, c in pattern:
            base[(at >= total) & (at < total + n)] = one(c); total += n
    else: base = np.broadcast_to(one(color), (*ri.shape, 3))
    r = np.random.default_rng(seed).uniform(.93, 1.05, 4099)
    base = base * r[(ci * 131 + ri * 17).astype(int) % 4099][..., None]
    k = low * low * (3 - 2 * low)
    tint = np.array(rgb(dark)) / np.maximum(one(color), .02) if dark else np.ones(3)
    base = base * (tint + (1 - tint) * k[..., None])
    return base * (np.array([.52, .42, .66]) + (1 - np.array([.52, .42, .66])) * np.clip(h * 1.4, 0, 1)[..., None])

def knitted(profile, color, dark=None, size=.08, pattern=None, at=(0, 0, 0), rot=(0, 0, 0), scale=(1, 1, 1), parent=None, deep=.34, ribs=0, rib=.02, fine=6, seed=1, columns=None, night=0., soft=0.):
    """Turned around the z axis: (radius, height) from its foot to its top."""
    length = smooth_line(profile, 9)[1]
    n, rows = columns or max(8, round(2 * math.pi * max(r for r, _ in profile) / size)), max(3, round(length / size / .85))
    p, _ = smooth_line(profile, rows * fine)
    r, z = p[:, :1].clip(.0005), p[:, 1:]
    d = np.gradient(p, axis=0); d /= np.linalg.norm(d, axis=1)[:, None] + 1e-9
    u, v = np.meshgrid(np.arange(n * fine) / fine, np.arange(rows * fine) / fine)
    h, ci, ri = stitch(u, v)
    a = u / n * 2 * math.pi + math.pi / 2
    out = (h - .5) * size * deep * np.clip(r * 3 / max(.01, p[:, 0].max()), .2, 1) + (np.cos(a * ribs) * rib * r if ribs else 0)
    q = r + out * d[:, 1:]
    co = np.stack([np.cos(a) * q * scale[0], np.sin(a) * q * scale[1], (z - out * d[:, :1]) * scale[2]], -1)
    low = np.broadcast_to((z - z.min()) / (z.max() - z.min() + 1e-9), h.shape)
    o = surface(co, colours(color, ci, ri, h, low, dark, pattern, seed), painted(night, soft), parent)
    o.location, o.rotation_euler = at, rot
    return o

def knit_ball(r, at, color, dark=None, flat=1., **more):
    """Its stitches begin below and end above."""
    return knitted([(math.sin(t) * r, -math.cos(t) * r * flat) for t in np.linspace(.02, math.pi - .02, 13)], color, dark, at=at, **more)

def cord(points, r, color, dark=None, size=.05, pattern=None, parent=None, deep=.34, fine=6, seed=1, r2=None, night=0.):
    """A knitted tube along a smooth line; r may be a list of thicknesses along it."""
    radii = r if hasattr(r, '__len__') else [r, r if r2 is None else r2]
    _, length = smooth_line(points, 9)
    rows = max(3, round(length / size / .85)); n = max(5, round(2 * math.pi * max(radii) / size))
    p, _ = smooth_line(points, rows * fine)
    w = np.interp(np.linspace(0, 1, len(p)), np.linspace(0, 1, len(radii)), radii)
    end = np.linspace(0, length, len(p))
    for far in (end, length - end): w = w * np.sqrt(np.clip(1 - (1 - np.clip(far / np.maximum(w, .001), 0, 1)) ** 2, .0004, 1))
    w = w[:, None]
    d = np.gradient(p, axis=0); d /= np.linalg.norm(d, axis=1)[:, None] + 1e-9
    side = np.zeros_like(d); s = np.cross(d[0], (0, 1, .01)); s = np.cross(d[0], (1, 0, 0)) if np.linalg.norm(s) < .1 else s
    for i in range(len(d)):
        s = s - d[i] * (s @ d[i]); s /= np.linalg.norm(s); side[i] = s
    other = np.cross(d, side)
    u, v = np.meshgrid(np.arange(n * fine) / fine, np.arange(rows * fine) / fine)
    h, ci, ri = stitch(u, v)
    a = u / n * 2 * math.pi
    q = (w + (h - .5) * size * deep)[..., None]
    co = p[:, None] + q * (np.cos(a)[..., None] * side[:, None] + np.sin(a)[..., None] * other[:, None])
    top, low = co[..., 2].max(), co[..., 2].min()
    co = np.concatenate([np.broadcast_to(p[0], co[:1].shape), co, np.broadcast_to(p[-1], co[:1].shape)])
    h, ci, ri = (np.concatenate([k[:1], k, k[-1:]]) for k in (h, ci, ri))
    return surface(co, colours(color, ci, ri, h, (co[..., 2] - low) / (top - low + 1e-9), dark, pattern, seed), painted(night), parent)

def motif(ground, color, row, period, size):
    """Diamonds knitted into a row of their own."""
    def pick(ci, ri):
        d = np.abs(ci % period - period // 2) + np.abs(ri - row)
        return np.where((d <= size)[..., None], np.array(rgb(color)), np.array(rgb(ground)))
    return pick

def turned(profile, m, at=(0, 0, 0), rot=(0, 0, 0), parent=None, n=64, wave=0, much=0., scale=(1, 1, 1)):
    """As from a lathe: china, wood, cloth."""
    p, _ = smooth_line(profile, 12 * len(profile))
    a = np.linspace(0, 2 * math.pi, n + 1)[:-1]
    q = p[:, :1] * (1 + (much * np.cos(a * wave) if wave else 0))
    co = np.stack([np.cos(a) * q * scale[0], np.sin(a) * q * scale[1], np.broadcast_to(p[:, 1:], q.shape if q.shape[1] > 1 else (len(p), n)) * scale[2]], -1) if q.shape[1] > 1 else np.stack([np.cos(a) * q * scale[0], np.sin(a) * q * scale[1], np.broadcast_to(p[:, 1:], (len(p), n)) * scale[2]], -1)
    o = surface(co, np.ones((*co.shape[:2], 3)), m, parent)
    o.location, o.rotation_euler = at, rot
    return o

def ring(r, thick, at, m, parent=None, rot=(0, 0, 0), squash=1.):
    o = tube([(math.cos(a) * r, math.sin(a) * r * squash, 0) for a in np.linspace(0, 2 * math.pi, 25)[:-1]], thick, m, cyclic=True, res=4, parent=parent)
    o.location, o.rotation_euler = at, rot
    return o

def glowing(m, middle=1.5, rim=.3, z=None, day=0.):
    """By night it shines as if a lamp stood behind it: strongest where one looks straight at it, and at height z[1] of (low, brightest, high)."""
    m = m.copy(); t, p = _nodes(m); link = t.links.new
    w = t.nodes.new('ShaderNodeLayerWeight'); w.inputs[0].default_value = .5
    def ranged(s, a, b, c, d):
        n = t.nodes.new('ShaderNodeMapRange'); n.interpolation_type = 'SMOOTHSTEP'
        for k, v in zip(('From Min', 'From Max', 'To Min', 'To Max'), (a, b, c, d)): n.inputs[k].default_value = v
        link(s, n.inputs['Value']); return n.outputs[0]
    def times(a, b):
        n = t.nodes.new('ShaderNodeMath'); n.operation = 'MULTIPLY'
        link(a, n.inputs[0]); link(b, n.inputs[1]); return n.outputs[0]
    s = ranged(w.outputs['Facing'], .05, .85, middle, rim)
    if z:
        g = t.nodes.new('ShaderNodeNewGeometry'); q = t.nodes.new('ShaderNodeSeparateXYZ'); link(g.outputs['Position'], q.inputs[0])
        s = times(s, times(ranged(q.outputs[2], z[0], z[1], .3, 1), ranged(q.outputs[2], z[1], z[2], 1, .3)))
    link(s, p.inputs['Emission Strength'])
    if day:
        n = t.nodes.new('ShaderNodeMixRGB'); n.blend_type = 'MULTIPLY'; n.inputs[0].default_value = 1; n.inputs[2].default_value = (day, day, day, 1)
        if p.inputs['Base Color'].links: link(p.inputs['Base Color'].links[0].from_socket, n.inputs[1])
        link(n.outputs[0], p.inputs['Emission'])
    m['night'] = 1.
    return m

def lamp(parent, at, watts, r=.1, color='#ffa74a'):
    """Burns only in the picture of the lamps."""
    o = bpy.data.objects.new('_lamp', bpy.data.lights.new('l', 'POINT'))
    bpy.context.collection.objects.link(o)
    o.data.energy, o.data.color, o.data.shadow_soft_size = watts, rgb(color), r
    o.location, o.parent, o.hide_render = at, parent, True
    o['lamp'] = 1

# ---- Faces

class Skin:
    """Sews on a ball: x to its left and right, y up, 0 where it looks."""
    def __init__(s, at, r, aim=.5, turn=0., parent=None, flat=1.):
        s.at, s.r, s.parent, s.flat = Vector(at), r, parent, flat
        t = math.radians(turn)
        s.d = Vector((math.sin(t) * math.cos(aim), -math.cos(t) * math.cos(aim), math.sin(aim)))
        s.right = Vector((math.cos(t), math.sin(t), 0)); s.up = s.right.cross(s.d) * -1
        if s.up.z < 0: s.up = -s.up
    def on(s, x, y, out=0.):
        d = (s.d * s.r + s.right * x + s.up * y).normalized() * (s.r + out)
        return s.at + Vector((d.x, d.y, d.z * s.flat))
    def normal(s, x, y): return (s.on(x, y, .1) - s.on(x, y)).normalized()
    def line(s, points, thick, color, out=0.): return tube([s.on(x, y, out) for x, y in points], thick, mat(color, rough=.85, spec=.1), parent=s.parent, res=6)
    def spot(s, x, y, r, m, flat=.35, wide=1., out=0.):
        o = ball(r, s.on(x, y, out), m, (wide, 1, flat), parent=s.parent, detail=3)
        o.rotation_euler = s.normal(x, y).to_track_quat('Z', 'Y').to_euler(); return o
    def eyes(s, look, apart, size, thick=None, y=0., lashes=True, color=INK):
        thick = thick or size * .2
        for k in (-1, 1):
            x = k * apart
            if look == 'open':
                s.spot(x, y, size * .62, mat(color, rough=.25, spec=.5), .6, .86)
                s.spot(x - size * .16, y + size * .24, size * .2, mat('#ffffff', emit=.6), .6, out=size * .3)
                if lashes:
                    for j in (0, 1): s.line([(x + k * size * (.42 + j * .12), y + size * (.42 - j * .3)), (x + k * size * (.78 + j * .14), y + size * (.66 - j * .34))], thick * .62, color, thick * .3)
            else:
                f = 1 if look == 'happy' else -1
                pts = [(x + t * size, y + f * size * .52 * (1 - t * t) - f * size * .2) for t in np.linspace(-1, 1, 7)]
                s.line(pts, thick, color, thick * .3)
                if lashes:
                    for t in ((.55, 1.0) if look != 'happy' else (.72, 1.05)):
                        q = (x + k * t * size, y + f * size * .52 * (1 - t * t) - f * size * .2)
                        s.line([q, (q[0] + k * size * .3, q[1] + (-.26 if look != 'happy' else .12) * size)], thick * .62, color, thick * .3)
    def cheeks(s, apart, y, r, color=CHEEK, sewn=True):
        for k in (-1, 1):
            s.spot(k * apart, y, r, felt(color), .22, 1.25)
            if sewn:
                for j in range(3): s.line([(k * apart + (j - 1.3) * r * .5, y - r * .28), (k * apart + (j - .7) * r * .5, y + r * .28)], r * .07, '#ffd7df', r * .24)
    def smile(s, w, y, deep=.4, thick=.02, color=INK): s.line([(t * w, y - w * deep * (1 - t * t)) for t in np.linspace(-1, 1, 7)], thick, color, thick * .3)

def stuffed_star(at, r, m, parent=None, deep=.55, tip=0.):
    """With soft points, and thicker in its middle."""
    n = 60
    a = np.linspace(0, 2 * math.pi, n + 1)[:-1]
    q = r * (.74 + .26 * np.cos(5 * a)) ** .9
    rows = np.linspace(0, math.pi, 13)
    co = np.stack([np.stack([np.sin(a) * q * math.sin(t) ** .75, np.full(n, -math.cos(t) * r * deep * .5) * (1 - .25 * math.sin(t)), np.cos(a) * q * math.sin(t) ** .75], -1) for t in rows])
    o = surface(co[::-1], np.ones((13, n, 3)), m, parent)
    o.location, o.rotation_euler = at, (0, tip, 0)
    return o

# ---- 302: Agatha's house

def cosy(lit):
    """A tea cosy as large as a house, over its pot. The door is a button."""
    e = empty(turn=-13)
    china = mat('#f6f6ff', dark='#aab6ee', z=(0, .75), rough=.22, spec=.5, coat=.5)
    blue = mat('#6f8df0', rough=.3, spec=.5, coat=.4)
    turned([(.9, 0), (.98, .03), (.96, .09), (1.08, .2), (1.17, .42), (1.2, .7), (1.1, 1.0)], china, parent=e)
    ring(.985, .028, (0, 0, .06), blue, e)
    for i in range(26):   # painted on it: a garland
        a = i * 2 * math.pi / 26
        ball(.045 if i % 2 else .026, (math.cos(a) * 1.155, math.sin(a) * 1.155, .33 + .03 * (i % 2)), mat(('#ff9db4', '#6f8df0')[i % 2], rough=.3, coat=.4), (.8, .8, .8), parent=e, detail=2)
    # what is knitted: stripes, a row of diamonds, and a gathered top
    def pattern(ci, ri):
        c = np.array(rgb(ROSE)) * np.ones((*ri.shape, 1))
        def put(where, col): c[where] = np.array(rgb(col))
        put((ri < 3) | (ri == 15) | (ri == 5), CREAM)
        put((ri > 6) & (ri < 14), '#fbf2ea')
        put((np.abs(ci % 8 - 4) + np.abs(ri - 10) <= 2.5), '#e0699c')
        put((np.abs(ci % 8 - 0) + np.abs(ri - 10) <= .5) | (np.abs(ci % 8 - 8) + np.abs(ri - 10) <= .5), BLUE)
        put((ri >= 17) & (ri % 4 < 1.5), CREAM)
        return c
    body = [(1.27, .5), (1.33, .64), (1.33, .9), (1.24, 1.2), (1.04, 1.47), (.74, 1.68), (.42, 1.8), (.2, 1.85), (.15, 1.93), (.2, 2.02)]
    knitted(body, ROSE, '#d987b8', .088, pattern, parent=e, deep=.42, ribs=0)
    for i in range(30):   # scallops
        a = i * 2 * math.pi / 30
        ball(.085, (math.cos(a) * 1.3, math.sin(a) * 1.3, .5), felt((CREAM, ROSE)[i % 2], dark=DARK[(CREAM, ROSE)[i % 2]], z=(.4, .56)), (1.15, 1.15, .8), parent=e, detail=3)
    # a string gathers it, with a bow
    gold = mat(GOLD, dark=DARK[GOLD], z=(1.7, 2.0), rough=.9)
    ring(.165, .035, (0, 0, 1.91), gold, e)
    for k in (-1, 1):
        tube([(0, -.17, 1.91), (k * .1, -.25, 1.98), (k * .2, -.26, 1.9), (k * .1, -.25, 1.86), (0, -.19, 1.9)], .024, gold, parent=e)
        tube([(0, -.18, 1.9), (k * .06, -.3, 1.8), (k * .1, -.38, 1.7)], .022, gold, parent=e)
    pompom(.29, (0, 0, 2.18), GOLD, DARK[GOLD], parent=e, count=620)
    # spout and handle come out of the pot, through hemmed slits
    hem = mat(CREAM, dark=DARK[CREAM], z=(.4, 1.2), rough=.95)
    tube([(1.0, 0, .62), (1.36, 0, .72), (1.55, 0, 1.0), (1.66, 0, 1.3), (1.8, 0, 1.44)], .2, china, r2=.1, parent=e)
    ring(.105, .03, (1.79, 0, 1.43), blue, e, (0, .9, 0))
    ring(.235, .05, (1.29, 0, .72), hem, e, (0, 1.35, 0))
    tube([(-1.0, 0, 1.12), (-1.42, 0, 1.3), (-1.72, 0, 1.14), (-1.74, 0, .84), (-1.52, 0, .58), (-1.05, 0, .52)], .1, china, parent=e)
    for z, t in ((1.2, -1.3), (.62, -1.75)): ring(.15, .045, (-1.27 if z > 1 else -1.3, 0, z), hem, e, (0, t, 0))
    # door
    d = empty((0, 0, 0), 0, e)
    cyl(.5, .62, (0, -.82, .56), felt(ROSE, dark=DARK[ROSE], z=(0, 1)), rot=(math.pi / 2, 0, 0), bevel=.03, parent=d)
    r = ring(.47, .09, (0, -1.45, .56), mat(CREAM, dark=DARK[CREAM], z=(0, 1), rough=.95), d, (math.pi / 2, 0, 0))
    for i in range(16):
        a = i * 2 * math.pi / 16 + .1
        tube([(math.cos(a) * .4, -1.5, .56 + math.sin(a) * .4), (math.cos(a) * .47, -1.55, .56 + math.sin(a) * .47), (math.cos(a) * .56, -1.46, .56 + math.sin(a) * .56)], .014, thread('#e0699c'), parent=d, res=4)
    if lit:
        cyl(.43, .05, (0, -1.4, .56), glowing(mat('#ffe3a6', dark='#ffb56b', z=(.1, .9)), 2.4, 1.6, (-.3, .5, 1.3), .5), rot=(math.pi / 2, 0, 0), bevel=.01, parent=d)
        # inside: an armchair, and its lamp
        cyl(.12, .02, (.14, -1.45, .66), mat('#fff6d8', emit=.6, night=6), rot=(math.pi / 2, 0, 0), parent=d)
        prism([(-.3, 0), (.08, 0), (.1, .14), (.02, .18), (0, .34), (-.12, .42), (-.24, .34), (-.26, .18), (-.34, .14)], .02, (-.02, -1.46, .2), mat('#d9825f', rough=.9), .01, parent=d)
        h = empty((-.47, -1.5, .56), 0, d); h.rotation_euler = (0, 0, -2.35)
        for k in (-1, 1): button(.43, (.43, 0, 0), '#7f9df2', rot=(k * math.pi / 2, 0, 0), parent=h)
        lamp(e, (0, -1.95, .7), 16, .15)
    else: button(.43, (0, -1.42, .56), '#7f9df2', rot=(math.pi / 2, 0, 0), parent=d)
    # windows lie in the wool
    for a, z, r in ((-52, 1.0, .2), (48, 1.0, .2)):
        q = math.radians(a); x, y = math.sin(q), -math.cos(q)
        w = empty((x * 1.3, y * 1.3, z), a, e); w.rotation_euler = (-.16, 0, q)
        cyl(r, .12, (0, .06, 0), glowing(mat('#ffe2a0'), 2.6, 1.8, day=.5) if lit else mat('#6f80cf', rough=.2, spec=.6), rot=(math.pi / 2, 0, 0), bevel=.01, parent=w)
        ring(r, .06, (0, -.06, 0), mat(CREAM, dark=DARK[CREAM], z=(.7, 1.2), rough=.95), w, (math.pi / 2, 0, 0))
        for b in ((1, 0), (0, 1)): tube([(-b[0] * r, -.075, -b[1] * r), (b[0] * r, -.075, b[1] * r)], .018, thread(), parent=w)
        if lit: lamp(w, (0, -.3, -.05), 3.2, .1)
    # doormat, slippers, and the stool on which one only sits down for five minutes
    pillow((.9, .42, .09), (0, -1.82, 0), felt(TEAL, dark=DARK[TEAL], z=(0, .09)), piping=CREAM, parent=e)
    for x, t in ((.17, .25), (.36, -.1)):
        s = empty((x, -1.84, .1), 0, e); s.rotation_euler = (0, 0, t)
        ball(.1, (0, -.02, .04), felt('#ff9f86', dark='#d96a62', z=(.1, .25)), (.7, 1.35, .6), parent=s); ball(.055, (0, .06, .07), mat('#8a4f6a', rough=1), (.8, 1, .4), parent=s); pompom(.04, (0, -.12, .1), CREAM, parent=s, count=60)
    s = empty((1.02, -1.5, 0), 10, e)
    for i in range(3):
        a = i * 2.094 + .5
        tube([(math.cos(a) * .2, math.sin(a) * .2, 0), (math.cos(a) * .12, math.sin(a) * .12, .34)], .035, mat('#dba36d', dark='#a06c48', z=(0, .34), rough=.5), parent=s)
    cyl(.21, .05, (0, 0, .32), mat('#dba36d', rough=.5), parent=s, bevel=.02)
    turned([(.02, 0), (.19, .01), (.22, .06), (.18, .12), (.02, .13)], felt(PLUM, dark=DARK[PLUM], z=(.36, .5)), (0, 0, .37), parent=s); button(.035, (0, 0, .49), GOLD, parent=s)
    if lit:   # somebody has put the kettle on
        for i, (x, z, q) in enumerate(((1.93, 1.62, .09), (2.0, 1.84, .12), (1.92, 2.08, .15))): knit_ball(q, (x, 0, z), WHITE, '#c5c8f2', .9, size=.05, parent=e)

# ---- 307: the great lamp

def rim(i, aside=0., up=0.):
    """Where the i-th string hangs out of its shade, counted from the middle."""
    x = i * .519
    return x + aside, -math.sqrt(1.04 ** 2 - x * x), 3.16 + up

def hang(make, at, s=1.):
    """Whatever is made hangs here, so large; with the colours that it has by itself."""
    scene = bpy.context.scene
    were, had = set(scene.objects), set(bpy.data.materials)
    make()
    e = empty(at, 0, None, s)
    for o in set(scene.objects) - were - {e}:
        if not o.parent: o.parent = e
        if o.type == 'LIGHT': o.data.energy *= s * s
    for m in set(bpy.data.materials) - had:
        for n in m.node_tree.nodes:
            if n.type == 'MAP_RANGE' and n.interpolation_type == 'SMOOTHSTEP':
                for k in ('From Min', 'From Max'): n.inputs[k].default_value = n.inputs[k].default_value * s + at[2]

def great_lamp(look):
    """A bedside lamp as tall as a lighthouse: dark, with five stars awake, burning."""
    e = empty()
    awake, burns = look > 0, look == 2
    wood = mat('#e6b07c', dark='#b0764e', z=(.3, 2.6), rough=.45, spec=.3)
    # foot: two round cushions
    def pouf(z, r, h, color, piping, n):
        turned([(.05, 0), (r * .9, .01), (r, h * .5), (r * .9, h), (r * .3, h * .93)], felt(color, dark=DARK[color], z=(z, z + h)), (0, 0, z), parent=e, n=n * 12, wave=n, much=.022)
        for t in (.06, .96): ring(r * .93, .03, (0, 0, z + h * t), mat(piping, rough=.9), e)
    pouf(0, 1.02, .34, PLUM, GOLD, 14)
    pouf(.33, .74, .24, TEAL, CREAM, 12)
    for i in range(14):
        a = i * 2 * math.pi / 14
        if math.sin(a) < .5: button(.05, (math.cos(a) * 1.02, math.sin(a) * 1.02, .17), GOLD, rot=(math.pi / 2, 0, a + math.pi / 2), parent=e)
    # tower
    knitted([(.47, .54), (.45, .7), (.4, 1.2), (.35, 1.8), (.32, 2.45)], BLUE, '#9d8fe0', .078, [(5, '#fdf3ea'), (5, '#7f9df2')], parent=e, deep=.45)
    ring(.48, .065, (0, 0, .58), mat(ROSE, dark=DARK[ROSE], z=(.5, .65), rough=.95), e)
    # a door and two windows
    glass = glowing(mat('#ffe2a0'), 2.2, 1.5, day=.45) if awake else mat('#6f80cf', rough=.25, spec=.5)
    d = empty(turn=-8, parent=e)
    prism(arch(.3, .45), .12, (0, -.44, .56), felt('#f08fb0', dark='#c95f8f', z=(.56, 1)), .02, parent=d)
    tube([(-.17, -.52, .56), (-.17, -.51, .8), (-.12, -.5, .97), (0, -.49, 1.04), (.12, -.5, .97), (.17, -.51, .8), (.17, -.52, .56)], .035, mat(CREAM, rough=.95), parent=d)
    button(.03, (.08, -.51, .76), GOLD, rot=(math.pi / 2, 0, 0), parent=d)
    for t, z in ((16, 1.42), (-6, 1.98)):
        w = empty(turn=t, parent=e); q = .385 if z < 1.7 else .345
        cyl(.085, .08, (0, -q + .03, z), glass, rot=(math.pi / 2, 0, 0), parent=w, bevel=.01); ring(.09, .032, (0, -q - .045, z), mat(CREAM, rough=.95), w, (math.pi / 2, 0, 0))
    # stairs of buttons wind up around it, with pins and a thread to hold on to
    rail = []
    n = 21
    for i in range(n):
        t = i / (n - 1); a = math.radians(-52 + t * 350); z = .62 + t * 1.66; q = .47 - .13 * t + .13
        x, y = math.cos(a) * q, math.sin(a) * q
        b = button(.125, (x, y, z), (ROSE, GOLD, CREAM, TEAL)[i % 4], holes=2, parent=e); b.rotation_euler = (0, 0, a)
        X, Y = math.cos(a) * (q + .1), math.sin(a) * (q + .1)
        rail.append((X, Y, z + .24))
        if i % 2 == 0: tube([(X, Y, z), (X, Y, z + .25)], .011, mat('#f4e3ff', metal=.3, rough=.4), parent=e); ball(.026, (X, Y, z + .26), mat(('#ff9db4', '#fff0d8')[i // 2 % 2], rough=.3, spec=.5), parent=e, detail=2)
    tube(rail, .012, thread(), parent=e)
    # balcony
    cyl(.56, .07, (0, 0, 2.4), wood, bevel=.025, parent=e); ring(.565, .03, (0, 0, 2.435), mat(GOLD, rough=.8), e)
    for i in range(18):
        a = i * 2 * math.pi / 18
        tube([(math.cos(a) * .52, math.sin(a) * .52, 2.46), (math.cos(a) * .52, math.sin(a) * .52, 2.66)], .012, mat('#f4e3ff', rough=.4), parent=e); ball(.024, (math.cos(a) * .52, math.sin(a) * .52, 2.67), mat(CREAM, rough=.4), parent=e, detail=2)
    ring(.52, .014, (0, 0, 2.64), thread('#ffb3c9'), e)
    cyl(.16, .5, (0, 0, 2.45), wood, r2=.13, parent=e)
    # shade: pleats, sewn scallops, a fringe
    top, low, z0, z1 = .47, 1.04, 3.16, 4.2
    n, rows = 40 * 8, 22
    a = np.linspace(0, 2 * math.pi, n + 1)[:-1]; t = np.linspace(0, 1, rows)[:, None]
    q = (low + (top - low) * t ** .8) * (1 + .03 * np.abs(np.sin(a * 20)) - .015)
    z = z0 + (z1 - z0) * t - .09 * np.abs(np.sin(a * 6)) * (1 - t) ** 3
    co = np.stack([np.cos(a) * q, np.sin(a) * q, np.broadcast_to(z, q.shape)], -1)
    if burns: cloth = glowing(mat('#ffd9a2', dark='#ff9f90', z=(z0, z1 - .2), rough=.9, spec=.03, soft=.3), 2.6, .6, (z0 - .35, z0 + .42, z1 + .25), .45)
    elif awake: cloth = glowing(mat('#b9a6f2', dark='#8f83e0', z=(z0, z1), rough=.9, spec=.03, soft=.25), .34, .08, (z0 - .3, z0 + .2, z1))
    else: cloth = mat('#a7a4f2', dark='#7d7fd6', z=(z0, z1), rough=.9, spec=.03, soft=.25)
    surface(co, np.ones((rows, n, 3)), cloth, e)
    edge = felt(GOLD, dark=DARK[GOLD], z=(z0 - .2, z0 + .1))
    tube([(math.cos(b) * low * 1.01, math.sin(b) * low * 1.01, z0 - .09 * abs(math.sin(b * 6))) for b in np.linspace(0, 2 * math.pi, 97)[:-1]], .04, edge, cyclic=True, res=2, parent=e)
    ring(top * 1.02, .045, (0, 0, z1), felt(GOLD, dark=DARK[GOLD], z=(z1 - .1, z1 + .1)), e)
    for i in range(12):
        b = math.pi / 6 * (i + .5)
        if math.sin(b) < .5: pompom(.062, (math.cos(b) * low * 1.01, math.sin(b) * low * 1.01, z0 - .17), (ROSE, CREAM)[i % 2], DARK[(ROSE, CREAM)[i % 2]], parent=e, count=90, seed=i)
    # its top: a bed cap
    turned([(top * .98, 0), (top * .96, .1), (top * .7, .22), (top * .3, .29), (.02, .31)], felt(ROSE, dark=DARK[ROSE], z=(z1, z1 + .3), night=.35 if burns else 0), (0, 0, z1), parent=e)
    pompom(.15, (0, 0, z1 + .38), GOLD, DARK[GOLD], parent=e, count=300)
    # a moon and stars are sewn on it
    def place(o, b, t):
        r = (low + (top - low) * t ** .8) * 1.03
        o.location, o.rotation_euler = (math.cos(b) * r, math.sin(b) * r, z0 + (z1 - z0) * t), (-.5, 0, b + math.pi / 2)
    light_ = felt('#fff6d2', night=2.6 if burns else .5 if awake else 0)
    for b, t, s in ((-2.35, .3, .1), (-2.0, .62, .07), (-.85, .28, .11), (-1.15, .66, .075), (-.55, .55, .06)): place(stuffed_star((0, 0, 0), s, light_, e, .35), b, t)
    place(cord([(math.cos(k) * .14, 0, math.sin(k) * .14) for k in np.linspace(.6, 2 * math.pi - .9, 11)], [.015, .05, .07, .075, .07, .05, .015], '#fff6d2', size=.03, parent=e, deep=.2, night=2.6 if burns else .5 if awake else 0), -1.6, .42)
    # Stars and cords are the puzzle's own; once they are all awake, they belong to the lamp and hang where they did.
    if awake:
        import nightlight_puzzles as p
        for i in range(5): hang(lambda: p.hanging_star('awake'), rim(i - 2), .64)
        for n in range(1, 5): hang(lambda: p.cord(n, False), rim(n - 2.5))
        for i, cords in enumerate(((1,), (1, 2), (2, 3), (3, 4), (4,))):
            for k, n in enumerate(cords): hang(lambda: p.knot(n), rim(i - 2, (k - (len(cords) - 1) / 2) * .16, -.04))
    if burns:
        lamp(e, (0, 0, 2.88), 34, .3)
        for b in (-2.2, -1.57, -.95): lamp(e, (math.cos(b) * 1.7, math.sin(b) * 1.7, 1.7), 16, .3)

# ---- 309: the mother cloud

# Around the small one; they begin at her shoulders.
EMBRACE = [(-1.2, -.4, 1.05), (-1.55, -1.0, .98), (-1.15, -1.68, .86), (.02, -2.02, .72)], [(1.2, -.4, 1.05), (1.58, -1.0, .9), (1.15, -1.78, .76), (-.08, -2.3, .66)]

def large_arm(points, r, parent): cord(points, r, '#fffcfd', '#d3cbfa', .125, parent=parent, deep=.5, fine=8)

def mother(look):
    """asleep far away, looking for somebody, with the small one in her arms, and seeing it: then her arms are pictures of their own.
    The thread of which she is made runs on into her child."""
    e = empty()
    lean = (0, .03, -.05, -.05)[look]
    e.scale = (.9,) * 3
    b = empty((0, 0, .1), 0, e); b.rotation_euler = (0, lean, 0)
    puffs = [((0, .1, 1.5), 1.2), ((-1.12, .12, 1.12), .82), ((1.14, .12, 1.08), .84), ((-1.78, .1, .78), .5), ((1.82, .1, .76), .5), ((-.66, .3, 2.3), .78), ((.62, .32, 2.42), .84), ((-.02, .4, 2.78), .66), ((0, -.06, .78), .8), ((-.72, -.02, .62), .62), ((.76, -.02, .6), .62)]
    for i, (c, r) in enumerate(puffs):
        t = np.clip((c[2] - r - 0) / 3.4, 0, 1), np.clip((c[2] + r) / 3.4, 0, 1)
        mix = lambda k: '#%02x%02x%02x' % tuple(int(x + (y - x) * k) for x, y in zip((0xcf, 0xc6, 0xfb), (0xff, 0xfd, 0xfb)))
        knit_ball(r, c, mix(min(1, t[1] * 1.25)), mix(t[0] * .9), .94, size=.135, deep=.5, fine=8, parent=b, rot=(-.98, .1 * (i % 3 - 1), 0), seed=i)
    s = Skin((0, .1, 1.5), 1.22, .42, 0, b, .94)
    y = .12
    if look == 0: s.eyes('sleep', .42, .2, .035, y); s.smile(.1, y - .28, .45, .028)
    elif look == 1:
        s.eyes('open', .42, .21, .035, y)
        for k in (-1, 1): s.line([(k * .3, y + .33), (k * .42, y + .34), (k * .56, y + .25)], .028, '#a9a4dc', .02)
        s.smile(.085, y - .3, -.5, .028)
    elif look == 2: s.eyes('happy', .42, .2, .036, y); s.smile(.15, y - .22, .6, .03)
    else: s.eyes('open', .42, .25, .036, y); s.smile(.15, y - .3, .6, .03)
    s.cheeks(.72, y - .2, .16)
    # arms
    if look == 1: large_arm([(1.2, -.5, 1.0), (1.68, -.85, 1.65), (1.25, -1.12, 2.42), (.46, -1.14, 2.66)], [.26, .26, .24, .2], b); large_arm([(-1.2, -.5, 1.0), (-1.8, -.75, .95), (-2.35, -.8, 1.35)], [.25, .24, .2], b)
    wool_ = mat('#d9d2fb', dark='#b0a6ee', z=(0, 1), rough=.95)
    if look == 2:
        import letterfall
        s.cheeks(.72, y - .2, .161, '#ff9db5')
        bpy.data.materials[0]['night'] = bpy.data.materials[0].get('night', 0) or .001   # the big lamp shines on both
        lamp(b, (-3.0, -3.8, 3.0), 210, .9, '#ffcf9a'); lamp(b, (.6, -3.6, 5.0), 190, .9, '#ffd8ac'); lamp(b, (.2, -2.7, 1.5), 10, .3, '#ffe9d6')
        c = empty((.0, -1.4, .92), 0, b, 2.25); c.rotation_euler = (.1, -.1, 0)
        letterfall.little(c, 'happy')
        for points in EMBRACE: large_arm(points, [.29, .3, .29, .25], b)
        # one thread
        tube([(1.9, -.3, .5), (2.1, -.7, .12), (1.7, -1.3, .05), (1.2, -1.5, .05), (1.0, -1.9, .05), (1.35, -2.1, .05), (1.3, -1.75, .06), (1.0, -2.2, .1), (.75, -2.3, .5), (.5, -2.0, 1.0)], .032, wool_, parent=b)
    else: tube([(1.9, -.3, .5), (2.15, -.6, .1), (1.9, -1.0, .04), (2.3, -1.2, .04), (2.45, -.9, .05), (2.2, -.85, .06), (2.1, -1.3, .04)], .032, wool_, parent=b)

# ---- Small help for those that follow

class Plane(Skin):
    """The same on something flat that looks towards -y."""
    def __init__(s, parent): s.parent = parent
    def on(s, x, y, out=0.): return Vector((x, -out, y))
    def normal(s, x, y): return Vector((0, -1, 0))

def nightcap(parent, r, color, second=CREAM, tip=((0, 0, .3), (.25, 0, .5), (.55, 0, .3)), rot=(0, 0, 0), at=(0, 0, 0), size=.05):
    """Its brim lies around the place; the tip hangs where the line ends."""
    e = empty(at, 0, parent); e.rotation_euler = rot
    n = 9
    cord([(0, 0, -.25 * r), (0, 0, r * .35), *tip], [r * k for k in (1.15, 1.03, .9, .72, .52, .34, .22, .14, .1)], color, DARK.get(color), size, [(4, color), (3, second)], e)
    ring(r * 1.04, r * .2, (0, 0, 0), mat(second, dark=DARK.get(second), z=(-9, -8), rough=.95), e)
    pompom(r * .34, tip[-1], GOLD, DARK[GOLD], parent=e, count=160)
    return e

def wooden(z=(0, 1)): return mat('#e6b07c', dark='#b0764e', z=z, rough=.45, spec=.3)
def plain(c, z=(0, 1)): return mat(c, dark=DARK.get(c), z=z, rough=.95)

def sheep(parent, at=(0, 0, 0), s=1., turn=0, look='open', pose='stands'):
    """Fleece in little knots, a dusky face."""
    e = empty(at, turn, parent, s)
    face_ = felt('#a899ea', dark='#7d6dc6', z=(0, 1))
    up = pose != 'lies'
    c, sx, sz = ((0, 0, .4), .25, .29) if up else ((.04, 0, .2), .34, .2)
    ball(.93, c, mat('#efe4ee', rough=1), (sx, .24, sz), parent=e)
    for i in range(120):
        z = 1 - 2 * (i + .5) / 120; a = i * 2.39996; q = math.sqrt(1 - z * z)
        ball(.052, (c[0] + math.cos(a) * q * sx, c[1] + math.sin(a) * q * .24, c[2] + z * sz), mat('#fffaf4', dark='#d2c6ea', z=(0, .35), rough=1, vary=.04), parent=e, detail=2)
    h = (0, -.09, .78) if up else (-.34, -.12, .24)
    ball(.16, h, face_, (.92, .9, 1.08), parent=e)
    for k in (-1, 1):
        o = ball(.075, (h[0] + k * .18, h[1] + .02, h[2] + .03), face_, (1.3, .5, .62), (0, k * .5, 0), parent=e)
    for i in range(9):
        a = i * 2.4; q = .1 * math.sqrt(i / 9)
        ball(.05, (h[0] + math.cos(a) * q, h[1] + .02 + math.sin(a) * q, h[2] + .15), mat('#fffaf4', dark='#d2c6ea', z=(0, .35), rough=1, vary=.04), parent=e, detail=2)
    k = Skin(h, .155, .45, 0, e, 1.05)
    k.eyes(look, .062, .045, .012, .02, look != 'open', '#fff6ea' if look != 'open' else '#372f66'); k.cheeks(.1, -.035, .026, sewn=False); k.smile(.026, -.05, .6, .008, '#fff6ea')
    if up:
        for x in (-.1, .1): tube([(x, 0, .2), (x, -.01, .04)], .04, face_, parent=e); ball(.052, (x, -.03, .035), mat('#6f5fb8', rough=.8), (1, 1.35, .7), parent=e)
    else:
        for x in (.0, .16, .3): ball(.05, (x, -.25, .05), mat('#7d6dc6', rough=.8), (1.2, 1.2, .8), parent=e)
    return e

def sock(parent, at, rot=(0, 0, 0), color=ROSE, second=CREAM, s=1.):
    """Toe in front, heel in another colour."""
    e = empty(at, 0, parent, s); e.rotation_euler = rot
    cord([(0, 0, .42), (0, 0, .26), (0, 0, .1), (.02, 0, .02), (.12, 0, -.02), (.26, 0, -.02)], [.085, .08, .075, .085, .08, .075], color, DARK.get(color), .036, [(3, color), (2, second)], e)
    ring(.082, .026, (0, 0, .41), mat(second, rough=.95), e)
    return e

def pipe(parent, a, b, r=.13, wet=False, closed=None):
    """Half a bamboo with edges of wool, from here to there."""
    a, b = Vector(a), Vector(b); d = (b - a).normalized(); side = Vector((-d.y, d.x, 0)).normalized(); up = side.cross(d) * -1
    if up.z < 0: up = -up
    t = np.linspace(math.pi, 2 * math.pi, 13)
    loop = [(math.cos(k) * r, math.sin(k) * r) for k in t] + [(math.cos(k) * (r - .03), math.sin(k) * (r - .03)) for k in t[::-1]]
    co = np.array([[tuple(a.lerp(b, f) + side * x + up * y) for x, y in loop] for f in np.linspace(0, 1, 5)])
    surface(co, np.ones((*co.shape[:2], 3)), mat('#f0dfa0', dark='#c49c62', z=(a.z - r, a.z), rough=.45, spec=.35), parent)
    for k in (-1, 1): tube([a + side * k * r, a.lerp(b, .5) + side * k * r, b + side * k * r], .032, mat((ROSE, CREAM)[k > 0], rough=.95), parent=parent)
    if wet:
        tube([a + up * -.02, a.lerp(b, .5) + up * -.03, b + up * -.02], r * .72, water(), parent=parent)
        for k in (-.4, .1, .5): tube([a.lerp(b, .1 + abs(k) * .3) + side * k * r + up * .06, a.lerp(b, .75 + k * .2) + side * k * r + up * .06], .012, foam(), parent=parent)

def water(): return mat('#7fd6ff', rough=.12, spec=.6, coat=.5, emit=.08)
def foam(): return mat('#ffffff', emit=.5, rough=.4)

# ---- The other things

def bramble():
    """Asleep across the path, in a nightcap. Its thorns are felt."""
    e = empty(turn=-6)
    r = random.Random(3)
    green = '#86e0c4'; DARK[green] = '#56b4b4'
    vines = [[(-1.2, .05, -.02), (-1.1, .0, .42), (-.72, -.05, .66), (-.35, .0, .4), (-.3, .05, .05)], [(1.2, .0, -.02), (1.12, .05, .5), (.74, .1, .78), (.36, .1, .45), (.3, .05, .08)],
             [(-.9, .28, 0), (-.72, .3, .6), (-.1, .32, .92), (.55, .3, .62), (.86, .26, 0)], [(-.95, -.3, .06), (-.5, -.42, .2), (0, -.46, .12), (.45, -.45, .24), (.98, -.3, .06)], [(.5, -.2, .1), (.95, -.25, .4), (1.3, -.12, .3), (1.32, -.1, .08), (1.1, -.2, .06)]]
    for i, line in enumerate(vines):
        cord(line, [.1, .11, .105, .1, .085], green, DARK[green], .05, parent=e, seed=i)
        p, _ = smooth_line(line, 23)
        for j in range(2, 21, 3):
            d = Vector((r.uniform(-.6, .6), r.uniform(-1, .1), r.uniform(.1, 1))).normalized()
            o = cyl(.07, .19, Vector(p[j]) + d * .08, felt('#ff9db4', dark='#e0699c', z=(0, .8)), r2=.008, n=12, bevel=.004, parent=e); o.rotation_euler = d.to_track_quat('Z', 'Y').to_euler()
            if j % 2:
                o = ball(.1, Vector(p[j]) + Vector((r.uniform(-.1, .1), -.08, .11)), felt('#8fdcc0', dark='#4fa79f', z=(0, .8)), (1.25, .62, .16), (r.uniform(-.4, .4), r.uniform(-.5, .5), r.uniform(0, 3)), parent=e, detail=3)
    knit_ball(.42, (0, -.12, .46), green, DARK[green], .92, size=.062, rot=(-.98, 0, 0), parent=e)
    s = Skin((0, -.12, .46), .425, .42, 0, e, .93)
    s.eyes('sleep', .16, .085, .024, -.04); s.cheeks(.28, -.13, .065); s.smile(.04, -.17, .6, .018)
    nightcap(e, .31, PLUM, CREAM, ((.05, 0, .34), (.3, -.06, .46), (.52, -.2, .3), (.6, -.28, .02)), (-.18, .16, 0), (.03, -.02, .74))

def strike(straight):
    """Agatha's doorbell: what hangs on the broom at her door. Somebody has wound it up; straight, its hooks wait for the puzzle's parts."""
    import nightlight_puzzles as p
    p.rack()
    if straight: return
    for thing, x, z, turn, y in ((p.spoon, -.7, .8, 1.05, -.1), (p.cup, -.32, .72, -.3, -.2), (p.duck, .06, 1.12, .12, -.02), (p.bottle, .36, .66, -.5, -.22), (p.bell, .72, .86, -.95, -.08)):
        k = empty((x + .85 * math.sin(turn), y, z + .85 * math.cos(turn))); k.rotation_euler = (0, turn, 0)
        thing(k)
    for x, z in p.HOOKS: tube([(x, -.05, z), (x * .7, -.1, z - .2), (x * .32, -.1, 1.0)], .014, thread())
    for i in range(8):
        w, h = .6 + .08 * math.sin(i * 2.1), .2 + .06 * math.cos(i * 1.3)
        tube([(math.cos(t) * w + .02, -.2 + math.sin(t + i * .3) * .3, .74 + h * math.sin(t * (1 + i % 2) + i)) for t in np.linspace(0, 2 * math.pi, 12)[:-1]], .026, plain(('#f08fb0', ROSE, CREAM)[i % 3], (.4, 1.2)), cyclic=True, res=5)
    tube([(.4, -.5, .7), (.62, -.55, .3), (.4, -.6, .03), (-.05, -.62, .03), (.1, -.45, .03), (-.45, -.5, .03), (-.75, -.72, .03)], .024, plain('#f08fb0'))

def wheel(turns, step=0):
    """A spinning wheel that stands in the brook: it spins whatever comes, mostly water. That comes from its left, as high as a gutter."""
    e = empty(turn=14)
    wood = wooden((0, 1.7))
    # its legs part the water
    for x, y in ((.62, -.12), (.62, .16), (-.6, .02)):
        for q in (.09, .15): ring(q, .011, (x + .02, y, .012), foam(), e, squash=.75)
    for x, y, q in ((-.2, -.42, .34), (.5, -.36, .26), (1.0, .05, .2)): tube([(x - q / 2, y, .012), (x - q / 5, y - .03, .012), (x + q / 5, y + .03, .012), (x + q / 2, y, .012)], .012, foam(), parent=e)
    # bench on three turned legs
    o = box((1.5, .3, .09), (.06, .02, .46), wood, .035, parent=e); o.rotation_euler = (0, -.14, 0)
    for x, y, t in ((.62, -.12, .12), (.62, .16, .12), (-.6, .02, -.16)):
        k = empty((x, y, .0), 0, e); k.rotation_euler = (0, t, 0)
        turned([(.05, 0), (.05, .12), (.075, .17), (.045, .22), (.06, .36), (.045, .5)], wood, parent=k, n=20)
    R, z = .62, 1.1
    for y in (-.16, .16): turned([(.05, 0), (.04, .2), (.06, .3), (.04, .42), (.045, .62)], wood, (-.2, y, .46), parent=e, n=20)
    ball(.075, (-.2, -.2, z), plain(GOLD), parent=e)
    w = empty((-.2, 0, z), 0, e); w.rotation_euler = (0, -step / 6 * math.pi / 4 + .2, 0)
    for y in (-.07, .07): tube([(math.cos(a) * R, y, math.sin(a) * R) for a in np.linspace(0, 2 * math.pi, 33)[:-1]], .045, mat('#ff9dbb', rough=.5, spec=.3) if turns else mat('#d9a8c8', rough=.8), cyclic=True, parent=w)
    for i in range(8):
        a = i * math.pi / 4
        tube([(0, 0, 0), (math.cos(a) * R * .5, 0, math.sin(a) * R * .5), (math.cos(a) * R, 0, math.sin(a) * R)], .03, wood, parent=w)
        ball(.045, (math.cos(a) * R * .55, 0, math.sin(a) * R * .55), wood, parent=w, detail=3)
        k = empty((math.cos(a) * (R + .07), 0, math.sin(a) * (R + .07)), 0, w); k.rotation_euler = (0, -a - math.pi, 0)   # thimbles scoop
        turned([(.055, -.1), (.075, 0), (.085, .09)], mat(('#ffd36b', '#eef0ff')[i % 2], rough=.3, spec=.6, metal=.3), parent=k, n=24); ball(.055, (0, 0, -.09), mat(('#ffd36b', '#eef0ff')[i % 2], rough=.3, spec=.6, metal=.3), parent=k, detail=3)
    # spindle and its wool, distaff with a cloud on it
    for x in (.66, .42): turned([(.04, 0), (.035, .14), (.05, .22), (.03, .34)], wood, (x, 0, .56), parent=e, n=20)
    cyl(.03, .4, (.34, 0, .86), wood, rot=(0, math.pi / 2, 0), parent=e)
    cord([(.66, 0, .86), (.54, 0, .86), (.42, 0, .86)], [.1, .14, .1] if turns else [.05, .07, .05], '#8fc8ff', BLUE, .03, parent=e)
    for d in (-.05, .05): tube([(.54, d, .98), (.2, d, 1.25), (-.2, d, z + R + .03)], .01, thread('#bfe4ff'), parent=e)
    tube([(.72, .08, .51), (.78, .08, 1.06), (.8, .08, 1.38)], .03, wood, parent=e)
    from letterfall import plush
    plush([((.8, .06, 1.4), .18, .95), ((.97, .05, 1.33), .12, .95), ((.63, .05, 1.34), .13, .95), ((.76, .06, 1.56), .12, 1)], e, '#dfe0ff', (1.1, 1.6), .018)
    if turns:   # the last gutter pours into its thimbles
        fall = [(-1.3, -.12, .52), (-1.1, -.12, .52), (-.94, -.12, .44), (-.86, -.12, .24), (-.85, -.12, .02)]
        for y, q in ((-.05, .055), (.06, .06), (0, .055)): tube([(x, p + y, h) for x, p, h in fall], q, water(), parent=e)
        line, _ = smooth_line([(x, y - .09, h + .03) for x, y, h in fall], 50)
        for i in range(6):
            a = int((i + step / 6) / 6 * 43); tube([tuple(line[a]), tuple(line[a + 3]), tuple(line[a + 6])], .015, foam(), parent=e)
        for q in (0, .5): ring(.16 + .2 * ((q + step / 6) % 1), .014, (-.85, -.1, .014), foam(), e, squash=.75)
        for i in range(8):
            a = i * .8 + step * .5; ball(.032 + .012 * (i % 2), (-.85 + math.cos(a) * .17, -.12 + math.sin(a) * .13, .04 + .06 * ((i + step) % 3)), foam(), parent=e, detail=2)
        for i in range(5):   # some of it rides up on the wheel and drips
            a = math.radians(200 - i * 34 - step * 7.5); ball(.028, (-.2 + math.cos(a) * (R + .16), -.1, z + math.sin(a) * (R + .16)), water(), parent=e, detail=2)

def barrel(full):
    """A thimble that somebody very large left in the rain."""
    e = empty(turn=-10)
    m = mat('#f2f3ff', dark='#a4ace4', z=(0, 1), rough=.25, spec=.6, metal=.2, coat=.3)
    knitted([(.4, 0), (.55, .05), (.58, .13), (.52, .22), (.4, .24)], PLUM, DARK[PLUM], .06, parent=e)
    turned([(.02, .08), (.3, .1), (.4, .2), (.45, .45), (.5, .78), (.53, .96), (.535, 1.0), (.5, 1.0), (.49, .9), (.44, .5), (.02, .45)], m, parent=e)
    for z in (.8, .97): ring(.5 + (z - .74) * .14, .03, (0, 0, z), mat('#ffd878', rough=.3, spec=.6, metal=.2), e)
    for row in range(5):
        for i in range(24):
            a = (i + row % 2 / 2) * 2 * math.pi / 24; z = .28 + row * .1
            if math.sin(a) > .4: continue
            q = .41 + (z - .25) * .135
            ball(.036, (math.cos(a) * q, math.sin(a) * q, z), mat('#7f88d0', rough=.6), (1, 1, 1), parent=e, detail=2)
    # its first gutter, on a fork
    tube([(1.2, -.1, 0), (1.2, -.1, .55)], .035, wooden(), parent=e)
    for k in (-1, 1): tube([(1.2, -.1, .5), (1.2, -.1 + k * .09, .56), (1.2, -.1 + k * .15, .68)], .026, wooden(), parent=e)
    pipe(e, (.46, -.04, .94), (1.48, -.13, .74), .14, full)
    if full:
        ball(.485, (0, 0, .96), water(), (1, 1, .12), parent=e)
        for r, z in ((.3, 1.012), (.17, 1.018)): ring(r, .011, (-.04, 0, z), foam(), e)
        b = empty((-.1, -.05, 1.02), -30, e)   # a walnut sails
        ball(.11, (0, 0, .02), wooden((.9, 1.1)), (1.3, .85, .55), parent=b); tube([(0, 0, .03), (0, 0, .3)], .011, wooden(), parent=b); prism([(0, .08), (.15, .1), (0, .3)], .012, (0, 0, 0), felt(ROSE), .004, parent=b)
        # It falls as deep as a gutter lies; where none is, the puzzle's splash goes on.
        tube([(1.47, -.13, .74), (1.57, -.14, .69), (1.62, -.14, .56), (1.63, -.14, .43)], .07, water(), parent=e)
        for x, z in ((1.58, .62), (1.66, .5)): tube([(x, -.21, z), (x + .02, -.215, z - .07)], .012, foam(), parent=e)
    else:
        ball(.44, (0, 0, .5), mat('#6f76c0', rough=.8), (1, 1, .06), parent=e)
        sock(e, (.28, -.47, .66), (.15, 0, .5), BLUE, CREAM, .8)   # hung up to dry

def frame_(whole):
    """The quilt that tells passing clouds where they are; it faces the sky."""
    import nightlight_puzzles as p
    e = empty()
    w, h = p.PATCH * 3, p.PATCH * 2
    mid = (0, 0, 1.12)
    s = p.sloping(e, mid)
    wood = wooden((.1, 2))
    for k in (-1, 1):   # easel
        tube([(k * 1.12, -.52, 0), (k * 1.12, -.32, .28)], .055, wood, parent=e); tube([(k * .8, 1.1, 0), (k * .86, .45, 1.5)], .045, wood, parent=e)
    # border: knitted, with stitches in gold
    cloth = felt('#8f83e0', dark='#6f63c8', z=(.2, 2))
    pillow((w + .42, h + .42, .12), (0, 0, -.16), cloth, parent=s)
    edge = [(-w / 2 - .1, -h / 2 - .1), (w / 2 + .1, -h / 2 - .1), (w / 2 + .1, h / 2 + .1), (-w / 2 - .1, h / 2 + .1)]
    for (a, b), (c, d) in zip(edge, edge[1:] + edge[:1]):
        n = Vector((c - a, d - b, 0)).normalized() * .02
        cord([(a - n.x, b - n.y, .0), ((a + c) / 2, (b + d) / 2, .0), (c + n.x, d + n.y, .0)], [.1, .1, .1], ROSE, DARK[ROSE], .052, [(4, ROSE), (4, CREAM)], s)
    for k in (-1, 1):
        tube([(-w / 2 - .42, k * (h / 2 + .24), -.03), (0, k * (h / 2 + .24), -.03), (w / 2 + .42, k * (h / 2 + .24), -.03)], .06, wood, parent=s)
        tube([(k * (w / 2 + .26), -h / 2 - .4, -.02), (k * (w / 2 + .26), 0, -.02), (k * (w / 2 + .26), h / 2 + .4, -.02)], .06, wood, parent=s)
        for j in (-1, 1):
            ball(.095, (k * (w / 2 + .26), j * (h / 2 + .42), -.02), plain(GOLD, (0, 2)), parent=s, detail=3)
            tube([(k * (w / 2 + .16), j * (h / 2 + .3), .05), (k * (w / 2 + .36), j * (h / 2 + .16), .06)], .026, thread(), parent=s); tube([(k * (w / 2 + .36), j * (h / 2 + .3), .05), (k * (w / 2 + .16), j * (h / 2 + .16), .06)], .026, thread(), parent=s)
    for i in range(8):   # laced to its frame
        x = -w / 2 + (i + .5) * w / 8
        for k in (-1, 1): tube([(x - .05, k * (h / 2 + .17), .05), (x, k * (h / 2 + .25), .07), (x + .05, k * (h / 2 + .17), .05)], .012, thread(), parent=s)
    if whole: p.quilt(s)
    else:
        for i in range(3):
            for j in range(2):
                x, y = (i - 1) * p.PATCH, (j - .5) * p.PATCH
                box((p.PATCH - .04, p.PATCH - .04, .03), (x, y, -.05), felt('#6257b4' if (i + j) % 2 else '#6c62c2'), .012, parent=s)
                c = p.PATCH / 2 - .07
                for a, b in (((-c, -c), (c, -c)), ((c, -c), (c, c)), ((c, c), (-c, c)), ((-c, c), (-c, -c))): seam([(x + a[0], y + a[1], -.016), (x + b[0], y + b[1], -.016)], '#c3b8f6', .009, .05, .045, s)

def landing(plump):
    """The biggest cushion in the world."""
    e = empty(turn=-6)
    w, d, n = 3.9, 2.7, 300
    h = .95 if plump else .42
    x, y = np.meshgrid(np.linspace(-1, 1, n), np.linspace(-1, 1, n))
    pull, pully = 1 - .1 * (1 - y * y) * x * x, 1 - .1 * (1 - x * x) * y * y
    k = ((1 - x ** 4) * (1 - y ** 4)).clip(0) ** .42
    spots = [(a, b) for a in (-.4, .4) for b in (-.4, .4)]
    dip = sum(np.exp(-((x - a) ** 2 * 2 + (y - b) ** 2) / .022) for a, b in spots)
    crease = sum(np.exp(-np.abs((x - a) * (y - b)) / .004) * np.exp(-((x - a) ** 2 + (y - b) ** 2) / .06) for a, b in spots)
    z = h * k * (1 - (.24 if plump else .3) * dip.clip(0, 1) - (.07 if plump else .02) * crease.clip(0, 1))
    if not plump:
        f = np.array([[noise.noise((a * 1.7, b * 1.3, 3)) + .6 * noise.noise((a * 4 + b, b * 3, 7)) for a, b in zip(p, q)] for p, q in zip(x, y)])
        z = z * (1 + .7 * f) + k * .09 * np.sin(x * 9 + f * 7 + y * 3) * (1 - y * y); z = z.clip(0.01, None)
        z -= .28 * np.exp(-((x - .1) ** 2 * 3 + (y + .05) ** 2 * 3) / .35) * k * .6; z = z.clip(.02, None)
    co = np.stack([x * w / 2 * pull, y * d / 2 * pully, z + .12], -1)
    m = n * n; q = np.arange(m).reshape(n, n)
    f = np.stack([q[:-1, :-1], q[:-1, 1:], q[1:, 1:], q[1:, :-1]], -1).reshape(-1, 4)
    me = bpy.data.meshes.new('c'); me.from_pydata(co.reshape(-1, 3).tolist(), [], f.tolist())
    # a patchwork of four
    for c, d_ in (('#9dabff', '#7482e6'), ('#cbaef8', '#9d7fe0')): me.materials.append(mat(c, dark=d_, z=(0, .8), rough=1, spec=.02))
    i = ((x[:-1, :-1] > 0) ^ (y[:-1, :-1] > 0)).astype(np.int32)
    # in the middle a cloud is sewn on, so that whoever comes down sees what this is for
    puffs = [(0, -.02, .2), (-.24, -.08, .15), (.25, -.07, .16), (.1, .12, .17), (-.11, .1, .14)]
    me.materials.append(mat('#f3ebff', dark='#cdbff0', z=(.1, 1.1), rough=1, spec=.02))
    for a, b, r in puffs: i[np.hypot(x[:-1, :-1] * w / d - a, y[:-1, :-1] - b) < r] = 2
    me.polygons.foreach_set('material_index', i.ravel())
    add(me, None, parent=e)
    low = [tuple(p) for p in np.concatenate([co[0, :-1], co[:-1, -1], co[-1, :0:-1], co[:0:-1, 0]])[::8]]
    o = tube([(a, b, .09) for a, b, _ in low], .09, plain(CREAM, (0, .2)), cyclic=True, res=3, parent=e)
    def at(u, v, up=0): 
        a, b = int((v + 1) / 2 * (n - 1)), int((u + 1) / 2 * (n - 1)); return co[a, b] + (0, 0, up)
    for line in ([(k * u, 0) for u in np.linspace(.29, .97, 30)] for k in (-1, 1)): seam([tuple(at(u, v, .012)) for u, v in line], CREAM, .02, .12, .08, e)
    for line in ([(0, u) for u in np.linspace(.3, .97, 24)], [(0, -u) for u in np.linspace(.25, .97, 24)]): seam([tuple(at(u, v, .012)) for u, v in line], CREAM, .02, .12, .08, e)
    def edge(t):
        """How far the sewn cloud reaches that way."""
        return max(r for r in np.linspace(.05, .5, 90) if any(math.hypot(math.cos(t) * r - a, math.sin(t) * r - b) < q for a, b, q in puffs))
    seam([tuple(at(math.cos(t) * edge(t) * d / w, math.sin(t) * edge(t), .014)) for t in np.linspace(0, 2 * math.pi, 97)], '#ff9db4', .02, .09, .05, e)
    seam([tuple(at(math.cos(t) * .704 * d / w, math.sin(t) * .704, .014)) for t in np.linspace(0, 2 * math.pi, 97)], GOLD, .022, .14, .08, e)
    for k in (-1, 1):   # it has nodded off
        tube([tuple(at((k * .13 + math.cos(t) * .055) * d / w, .02 - math.sin(t) * .05, .014)) for t in np.linspace(.2, math.pi - .2, 7)], .02, mat(INK, rough=.9), parent=e)
        o = ball(.075, tuple(at(k * .24 * d / w, -.07, .0)), felt(CHEEK), (1.2, .8, .3), parent=e, detail=3)
    tube([tuple(at(math.cos(t) * .035 * d / w, -.06 - math.sin(t) * .03, .014)) for t in np.linspace(.2, math.pi - .2, 6)], .017, mat(INK, rough=.9), parent=e)
    for i, (u, v) in enumerate(spots): button(.17, tuple(at(u, v, .015)), (GOLD, '#ff9db4')[i % 2], rot=(.25, 0, 0), parent=e)
    for u, v in ((-1, -1), (1, -1), (-1, 1), (1, 1)):
        x_, y_, _ = at(u, v); knit_ball(.11, (x_, y_, .12), GOLD, DARK[GOLD], size=.05, parent=e)
        for i in range(12):
            a = math.atan2(y_, x_) + (i - 5.5) * .09; tube([(x_, y_, .12), (x_ + math.cos(a) * .25, y_ + math.sin(a) * .25, .08), (x_ + math.cos(a) * .42, y_ + math.sin(a) * .42, .03)], .02, plain(GOLD, (0, .2)), parent=e, res=3)
    if not plump:
        for a, b, t in ((-.9, -1.55, .3), (1.1, -1.5, 1.2), (1.5, -.2, 2)):   # feathers got out
            k = empty((a, b, .04), 0, e); k.rotation_euler = (0, -.2, t); ball(.13, (0, 0, 0), mat('#ffffff', dark='#d8d8f6', z=(0, .1), rough=1), (1, .36, .14), parent=k, detail=3); tube([(-.2, 0, 0), (0, 0, .02), (.1, 0, .02)], .008, thread(), parent=k)

def bedcap(ferry):
    """Goes over the bow of her balloon."""
    c = empty((0, 0, 2.02), 0, ferry); c.rotation_euler = (math.pi / 2, 0, 0)
    L, R = 1.28, .66
    cap = [(R * math.sin(math.acos(min(1, y / L))) ** .8 * 1.05 + .045, y) for y in np.linspace(.42, 1.12, 8)]
    knitted([*cap, (.2, 1.3), (.16, 1.36)], PLUM, None, .075, [(4, '#9a7fe0'), (3, CREAM)], parent=c, deep=.45)
    ring(cap[0][0] + .02, .09, (0, 0, .42), plain(CREAM, (0, .2)), c)
    cord([(0, .0, 1.26), (0, .1, 1.5), (0, -.08, 1.78), (.02, -.42, 1.86), (.04, -.72, 1.78)], [.2, .19, .16, .12, .08], PLUM, None, .065, [(4, '#9a7fe0'), (3, CREAM)], c)
    pompom(.19, (.04, -.82, 1.78), GOLD, DARK[GOLD], parent=c, count=260)

def patience(wears=True):
    """The ferry, ready for bed."""
    import kettle_rock
    kettle_rock.ferry()
    e = empty((0, 0, .42), kettle_rock.FERRY_TURN)
    for s_ in (-1, 1):
        p, d = Vector((s_ * .345, -.52, .43)), Vector((s_ * .8, -.6, .12))
        k = empty(p + d.normalized() * .075, parent=e); k.rotation_euler = d.to_track_quat('Z', 'Y').to_euler()
        cyl(.122, .035, (0, 0, 0), mat('#f7a97c', metal=.3, rough=.4), parent=k)
        tube([(math.cos(a) * .07, -.01 - math.sin(a) * .045, .045) for a in np.linspace(0, math.pi, 7)], .013, mat('#7a3b2c'), parent=k)
    if wears: bedcap(e)
    import letterfall
    for i, (x, z, q) in enumerate(((.5, 1.35, .14), (.68, 1.6, .19), (.94, 1.9, .25))): letterfall.text('z', q * 1.25, (x - 1.55, -.9, z - .5), mat('#fff6ff', emit=.3), None, (math.pi / 2 - .5, 0, .1 * i), .015)

def drawer(open_):
    """One sock is in there with its other one. Nobody knows which."""
    e = empty(turn=-24)
    wood, knob = mat('#b9a3ee', dark='#8468c8', z=(0, .9), rough=.5, spec=.3), plain(GOLD, (0, 1))
    for x in (-.36, .36):
        for y in (-.2, .2): turned([(.03, 0), (.06, .06), (.05, .12)], wooden((0, .2)), (x, y, 0), parent=e, n=16)
    box((.92, .56, .62), (0, 0, .1), wood, .05, parent=e); box((1.0, .64, .06), (0, 0, .7), mat('#e6dcff', rough=.5), .025, parent=e)
    tops = [(-.3, .05, .82)]
    for i, z in enumerate((.14, .42)):
        out = (.0, .3)[i] if open_ else (0, .04)[i]
        box((.8, .07 + out, .24), (0, -.3 - out / 2, z), mat('#d6c7fb', dark='#b79fee', z=(z, z + .25), rough=.5), .03, parent=e)
        if open_ and i: box((.7, .24, .02), (0, -.44, z + .235), mat('#6a55b8'), .004, parent=e)
        for x in (-.2, .2): button(.05, (x, -.335 - out, z + .12), ('#ff9db4', GOLD)[i], rot=(math.pi / 2, 0, 0), parent=e)
    if open_:
        for i, (x, y, z, t, c, s) in enumerate(((-.26, -.62, .5, 1.4, ROSE, CREAM), (.02, -.64, .46, 1.8, TEAL, CREAM), (.26, -.6, .52, 1.5, GOLD, '#ff9db4'))):
            cord([(x, -.42, z + .2), (x + .02, y, z + .22), (x + .03, y - .08, z + .02), (x, y - .05, z - .16), (x + .12, y - .08, z - .2)], [.07, .075, .07, .075, .06], c, DARK.get(c), .034, [(3, c), (2, s)], e)
        for i, (x, y, c) in enumerate(((-.22, -.45, BLUE), (0, -.42, PLUM), (.2, -.46, ROSE), (.1, -.5, CREAM), (-.1, -.5, GOLD))): knit_ball(.1, (x, y, .74 + .05 * (i > 2)), c, DARK[c], .9, size=.032, parent=e)
        sock(e, (-.62, -.62, .09), (1.35, 0, .5), BLUE, CREAM, .9); sock(e, (.42, -.78, .09), (1.4, 0, -.9), '#ff9db4', CREAM, .85)
        stuffed_star((.02, -.48, .98), .1, felt('#ffe9a0', night=2.2), e, .5, .2); lamp(e, (0, -.8, 1.0), 1.4, .08)
    else: cord([(.3, -.3, .66), (.31, -.42, .66), (.32, -.44, .5), (.31, -.42, .36), (.42, -.44, .32)], [.06, .065, .06, .065, .05], ROSE, DARK[ROSE], .034, [(3, ROSE), (2, CREAM)], e)
    pompom(.08, (-.3, 0, .84), '#ff9db4', '#c95f8f', parent=e, count=90); knit_ball(.11, (.26, .05, .85), TEAL, DARK[TEAL], size=.034, parent=e)

def music_box(open_):
    """Plays what one hums."""
    e = empty(turn=-16)
    knitted([(.4, .02), (.46, .06), (.45, .2), (.45, .38), (.41, .42)], ROSE, DARK[ROSE], .05, [(3, ROSE), (2, CREAM), (3, '#b79fee'), (2, CREAM)], parent=e)
    for z in (.04, .42): ring(.44, .045, (0, 0, z), plain(GOLD, (0, .5)), e)
    cyl(.03, .16, (.42, 0, .22), mat(GOLD, metal=.4, rough=.3), rot=(0, math.pi / 2, 0), parent=e); tube([(.58, 0, .22), (.58, 0, .36)], .025, mat(GOLD, metal=.4, rough=.3), parent=e); ball(.05, (.6, 0, .39), mat('#6f8df0', rough=.3), parent=e, detail=3)
    lid = empty((0, .42 if open_ else 0, .44), 0, e)
    if open_: lid.rotation_euler = (-1.15, 0, 0)
    k = empty((0, -.42 if open_ else 0, 0), 0, lid)
    turned([(.46, 0), (.47, .05), (.36, .13), (.02, .16)], felt('#b79fee', dark='#8468c8', z=(.4, .9)), parent=k); ring(.465, .035, (0, 0, .02), plain(CREAM, (0, .9)), k)
    if not open_: sheep(e, (-.02, -.02, .55), .82, -10, 'sleep', 'lies')
    else:
        turned([(.41, 0), (.3, .015), (.02, .02)], felt('#6a55b8'), (0, 0, .42), parent=e)
        r = .07; tube([(math.cos(t) * r, math.sin(t) * r, .43 + t * .006) for t in np.linspace(0, 25, 60)], .013, mat('#eef0ff', metal=.6, rough=.3), parent=e, res=2)
        sheep(e, (0, -.02, .55), .72, 8, 'happy')
        import nightlight_puzzles as p
        for i, (x, z, c) in enumerate(((-.48, .95, GOLD), (.46, 1.1, '#ff9db4'), (.36, .72, CREAM))):
            stuffed_star((x, -.2, z), (.09, .075, .06)[i], felt(c, night=2), e, .5, i * .3)
        lamp(e, (0, -.5, .75), 2.2, .1)

def clock(sleeps):
    """On tiptoe, because it could go off at any moment."""
    e = empty(turn=-10)
    body = empty((0, 0, .3 if sleeps else .62), 0, e); body.rotation_euler = (-.34 if not sleeps else -.5, .16 if sleeps else -.07, 0)
    c = '#ff9f8f'; DARK[c] = '#d9627a'
    k = empty(parent=body); k.rotation_euler = (math.pi / 2, 0, 0)
    knitted([(.02, -.2), (.22, -.19), (.32, -.1), (.345, 0), (.32, .1), (.27, .15)], c, DARK[c], .048, [(4, c), (2, CREAM)], parent=k)
    cyl(.265, .04, (0, -.12, 0), mat('#fff8ea', rough=.9), rot=(math.pi / 2, 0, 0), parent=body, bevel=.015); ring(.275, .036, (0, -.16, 0), plain(GOLD, (0, 1.2)), body, (math.pi / 2, 0, 0))
    f = empty((0, -.17, 0), 0, body); s = Plane(f)
    for i in range(12): a = i * math.pi / 6; tube([(math.sin(a) * .2, 0, math.cos(a) * .2), (math.sin(a) * .235, 0, math.cos(a) * .235)], .011 if i % 3 else .016, mat(INK), parent=f)
    s.eyes('sleep' if sleeps else 'open', .085, .052, .013, .035, False); s.cheeks(.15, -.035, .03, sewn=False)
    if sleeps: s.smile(.025, -.06, .6, .009)
    else: s.spot(0, -.075, .018, mat(INK), .4)
    for a, l in ((.5, .1), (-.62, .14)): tube([(0, -.012, -.005), (math.sin(a) * l, -.014, math.cos(a) * l)], .009, mat('#e0699c'), parent=f)
    for q in (-1, 1):   # its bells wear mittens
        b = empty((q * .2, -.02, .33), 0, body); b.rotation_euler = (0, q * .55, 0)
        knit_ball(.12, (0, 0, 0), BLUE, DARK[BLUE], .8, size=.036, parent=b); ring(.115, .026, (0, 0, -.03), plain(CREAM, (0, 1.5)), b); pompom(.04, (0, 0, .11), CREAM, parent=b, count=60)
    skin = '#ffd9b8'
    if not sleeps:
        for q in (-1, 1):
            tube([(q * .12, 0, .36), (q * .13, -.02, .22), (q * .11, .02, .1)], .034, felt(skin), parent=e)
            t = empty((q * .11, -.02, .06), 0, e); t.rotation_euler = (.75, 0, 0); ball(.07, (0, -.02, 0), felt(TEAL, dark=DARK[TEAL], z=(0, .15)), (.85, 1.5, .62), parent=t); pompom(.028, (0, -.09, .03), CREAM, parent=t, count=50)
        tube([(.33, -.02, .58), (.46, -.2, .46), (.26, -.36, .48), (.06, -.39, .55)], .032, felt(skin), parent=e); ball(.05, (.07, -.39, .55), felt(CREAM), parent=e, detail=3); tube([(.05, -.4, .56), (.025, -.42, .6), (.015, -.42, .655)], .02, felt(CREAM), parent=e)
        tube([(-.33, 0, .6), (-.5, -.05, .55), (-.6, -.08, .68)], .032, felt(skin), parent=e); ball(.05, (-.61, -.08, .7), felt(CREAM), parent=e, detail=3)
    else:
        pillow((.95, .5, .2), (0, .2, 0), felt(PLUM, dark=DARK[PLUM], z=(0, .2)), piping=CREAM, parent=e)
        for q in (-1, 1):
            tube([(q * .12, -.12, .1), (q * .15, -.34, .07), (q * .18, -.5, .07)], .034, felt(skin), parent=e); ball(.07, (q * .19, -.55, .09), felt(TEAL, dark=DARK[TEAL], z=(0, .15)), (.85, .7, 1.3), parent=e)
            tube([(q * .33, 0, .28), (q * .4, -.18, .18), (q * .28, -.28, .13)], .032, felt(skin), parent=e); ball(.05, (q * .27, -.29, .12), felt(CREAM), parent=e, detail=3)
        nightcap(body, .15, PLUM, CREAM, ((.05, 0, .2), (.2, -.02, .26), (.34, -.06, .1)), (0, -.1, 0), (0, -.02, .36), .036)

def counter(sleeps):
    """Counts people. At three it usually falls asleep."""
    e = empty(turn=-12)
    def slate(at, rot, n):
        k = empty(at, 0, e); k.rotation_euler = rot
        box((.5, .04, .4), (0, 0, -.2), wooden((0, 1)), .02, parent=k); box((.42, .02, .32), (0, -.016, -.16), mat('#4b4a9a', rough=.9), .005, parent=k)
        c = mat('#ffffff', emit=.35, rough=1)
        for i in range(n):   # people, one line each
            x = -.15 + i * .095
            ring(.019, .007, (x, -.03, .08), c, k, (math.pi / 2, 0, 0)); tube([(x, -.03, .06), (x, -.03, -.01)], .007, c, parent=k)
            for q in (-1, 1): tube([(x, -.03, -.01), (x + q * .02, -.03, -.06)], .007, c, parent=k); tube([(x, -.03, .04), (x + q * .024, -.03, .015)], .007, c, parent=k)
        for i in range(n): tube([(-.16 + i * .05, -.03, -.095), (-.155 + i * .05, -.03, -.14)], .008, c, parent=k)
        if sleeps: tube([(.0, -.03, -.1), (.05, -.03, -.13), (.1, -.03, -.11), (.14, -.03, -.14), (.17, -.03, -.145)], .008, c, parent=k)
    chalk = mat('#ffffff', rough=1)
    if not sleeps:
        sheep(e, (0, .05, 0), 1.2)
        slate((-.3, -.32, .48), (-.28, .1, -.2), 4)
        m = felt('#a899ea', dark='#7d6dc6', z=(0, 1))
        tube([(-.24, -.12, .58), (-.42, -.24, .5), (-.48, -.34, .44)], .045, m, parent=e); tube([(.24, -.12, .58), (.32, -.3, .6), (.14, -.42, .62)], .045, m, parent=e); ball(.055, (.14, -.42, .62), m, parent=e, detail=3)
        tube([(.15, -.45, .6), (.05, -.47, .67)], .02, chalk, parent=e)
        tube([(.2, .02, 1.1), (.27, -.05, 1.14), (.34, -.12, 1.12)], .016, wooden((0, 2)), parent=e)
    else:
        pillow((1.15, .75, .16), (.05, .02, 0), felt(BLUE, dark=DARK[BLUE], z=(0, .16)), piping=CREAM, parent=e)
        sheep(e, (.08, .05, .13), 1.2, 0, 'sleep', 'lies')
        slate((.42, -.52, .2), (-.72, 0, .2), 3); tube([(-.02, -.45, .06), (.09, -.5, .06)], .02, chalk, parent=e)
        import letterfall
        for i, (x, z, q) in enumerate(((-.45, .72, .12), (-.36, .92, .16), (-.2, 1.16, .21))): letterfall.text('z', q * 1.3, (x, -.1, z), mat('#fff6ff', emit=.3), None, (math.pi / 2 - .5, 0, .1 * i), .012)

def pillows():
    e = empty(turn=-6)
    star_ = felt('#fff0b0')
    for i, (x, y, z, w, d, h, c, p, t, tip) in enumerate(((-.62, .05, 0, 1.0, .75, .3, PLUM, GOLD, .15, 0), (.55, .02, 0, 1.05, .78, .32, TEAL, CREAM, -.2, 0), (-.05, -.42, 0, .85, .6, .28, ROSE, CREAM, .08, 0), (-.35, .06, .27, .95, .7, .3, BLUE, CREAM, -.25, .04), (.42, .08, .3, .85, .66, .28, '#ff9db4', GOLD, .35, -.08), (.02, .06, .56, .82, .62, .28, CREAM, '#b79fee', .1, .05), (.05, .08, .82, .62, .48, .24, GOLD, CREAM, -.3, -.04))):
        o = pillow((w, d, h), (x, y, z), felt(c, dark=DARK.get(c, '#d9627a'), z=(z, z + h)), (tip, -tip, t), piping=p, parent=e, knots=1 if i % 3 == 0 else 0)
        if i in (1, 4):
            for a, b, q in ((-.2, -.12, .07), (.12, .08, .09), (.22, -.16, .06)): k = stuffed_star((0, 0, 0), q, star_, o, .3); k.location, k.rotation_euler = (a, b, h * .93), (-math.pi / 2, 0, 0)
        if i == 5:   # a face that was slept on
            s = empty((0, 0, h * .97), 0, o); s.rotation_euler = (-math.pi / 2 + .1, 0, 0)
            f = Plane(s); f.eyes('sleep', .12, .06, .014, .02); f.cheeks(.21, -.05, .04, sewn=False); f.smile(.03, -.07, .6, .011)

def clew(wound):
    """A ball of wool as tall as Juna. Its thread has been everywhere."""
    from nightlight_ground import yarn
    e = empty()
    c, r = '#ff9db4', .5
    DARK[c] = '#d0608f'
    yarn((0, 0, r), r, c, 5, 45, parent=e)
    m = plain(c, (0, .1))
    if wound:
        for a, q in ((-.5, PLUM), (.45, TEAL)):
            k = empty((0, 0, r), 0, e); k.rotation_euler = (.15, a, 0); tube([(0, 0, -.62), (0, 0, .85)], .028, wooden((0, 1.4)), parent=k); ball(.07, (0, 0, .87), plain(q, (.8, 1.4)), parent=k)
        tube([(.3, -.4, .25), (.45, -.45, .06), (.62, -.4, .03), (.6, -.55, .03)], .026, m, parent=e)
        g = plain(CREAM, (0, 1)); ring(r * 1.02, .04, (0, 0, r), g, e, (1.2, .2, 0))
        for q in (-1, 1): tube([(0, -.5, .64), (q * .12, -.58, .74), (q * .22, -.55, .62), (q * .1, -.57, .58), (0, -.51, .62)], .03, g, parent=e)
    else:
        tube([(.36, -.3, .3), (.55, -.36, .05), (.95, -.25, .03), (1.15, -.5, .03), (.85, -.68, .035), (.6, -.5, .06), (.85, -.35, .06), (1.3, -.6, .03), (1.05, -.9, .03), (.5, -.85, .03), (.2, -.65, .05), (-.1, -.85, .03), (-.5, -.7, .03), (-.45, -.45, .07), (-.15, -.55, .07), (-.3, -.9, .04), (-.9, -.75, .03), (-1.1, -.4, .03), (-.8, -.2, .05), (-.6, -.45, .06), (-1.0, -.6, .05), (-1.35, -.35, .03), (-1.3, -.05, .03)], .034, m, parent=e, res=10)
        tube([(-.4, -.25, .6), (-.6, -.35, .35), (-.5, -.45, .1), (-.75, -.35, .04), (-.62, .0, .03)], .03, m, parent=e)

def button_box():
    e = empty(turn=-20)
    m = mat('#7f9df2', dark='#4f66c4', z=(0, .25), rough=.3, spec=.5, metal=.2)
    turned([(.3, 0), (.31, .02), (.31, .2), (.29, .2), (.28, .1), (.02, .1)], m, parent=e); ring(.305, .02, (0, 0, .2), plain(GOLD, (0, .3)), e)
    r = random.Random(3); cs = ('#ff9db4', GOLD, TEAL, CREAM, '#b79fee', '#ff9f8f')
    for i in range(24): a, q = i * 2.4, .24 * math.sqrt((i + .5) / 24); button(r.uniform(.055, .085), (math.cos(a) * q, math.sin(a) * q, .22 - q * .2 + r.uniform(0, .04)), cs[i % 6], (r.uniform(-.5, .5), r.uniform(-.5, .5), 0), parent=e)
    l = empty((.3, .18, .16), 0, e); l.rotation_euler = (.2, .95, 0); turned([(.32, 0), (.32, .06), (.02, .07)], m, parent=l); stuffed_star((0, 0, 0), .12, felt('#ffe9a0'), l, .3).rotation_euler = (math.pi / 2, 0, 0)
    for x, y, c in ((-.42, -.2, GOLD), (-.25, -.38, '#ff9db4'), (.2, -.42, TEAL)): button(.07, (x, y, .0), c, parent=e)

def mitten():
    """There is somebody in it."""
    e = empty((0, 0, .12), -30); c = '#ff9f8f'; DARK[c] = '#d9627a'
    cord([(-.36, .1, .0), (-.1, .04, .02), (.16, 0, .02), (.36, -.03, 0)], [.14, .16, .18, .17, .12], c, DARK[c], .042, [(5, c), (3, CREAM)], e)
    cord([(.02, -.1, .02), (.1, -.26, .0), (.22, -.32, -.01)], [.08, .085, .07], c, DARK[c], .042, parent=e)
    k = empty((-.38, .11, 0), 0, e); ring(.15, .05, (0, 0, 0), plain(CREAM, (0, .25)), k, (0, math.pi / 2, -.2))
    h = (-.48, .11, .03); ball(.135, h, felt('#d6c8fa', dark='#a894e4', z=(0, .25)), parent=e)   # a mouse
    for q in (-1, 1): ball(.068, (h[0] + .02, h[1] + q * .11, h[2] + .13), felt('#ffb9c9'), (.4, 1, 1), parent=e, detail=3)
    s = Skin(h, .135, .4, -30, e); s.eyes('open', .052, .038, .01, .015, False); s.cheeks(.075, -.025, .018, sewn=False); s.spot(0, -.012, .015, mat('#ff7f9f'), .8)

def watchman():
    """A bear on night duty. He has one eye open, the other one is a button as well."""
    e = empty(turn=-16); c, b = '#e6b58a', '#b9805c'; DARK[c] = b
    knit_ball(.3, (0, 0, .3), c, b, 1.05, size=.05, parent=e, rot=(-.9, 0, 0)); ball(.2, (0, -.14, .28), felt('#ffe6c6'), (.95, .8, 1), parent=e)
    for k in (-1, 1):
        cord([(k * .15, -.12, .12), (k * .2, -.3, .1), (k * .22, -.42, .12)], [.11, .11, .1], c, b, .045, parent=e); ball(.075, (k * .225, -.53, .13), felt('#ffe6c6'), (1, .35, 1), parent=e)
    h = (0, -.04, .78); knit_ball(.27, h, c, b, .92, size=.05, parent=e, rot=(-.98, 0, 0))
    for k in (-1, 1): knit_ball(.1, (k * .21, .02, .97), c, b, size=.04, parent=e); ball(.06, (k * .215, -.06, .97), felt('#ffc9b8'), (1, .4, 1), parent=e)
    ball(.115, (0, -.27, .74), felt('#ffe6c6'), (1.15, .75, .85), parent=e); ball(.04, (0, -.35, .785), mat('#5a4080', rough=.3, spec=.5), (1.3, .7, .85), parent=e)
    s = Skin(h, .27, .3, 0, e, .92); s.cheeks(.17, -.04, .04, sewn=False)
    for k, q in ((-1, .046), (1, .046)): button(q, tuple(s.on(k * .1, .05, -.005)), '#43387c', rot=tuple(s.normal(k * .1, .05).to_track_quat('Z', 'Y').to_euler()), parent=e)
    # cap, whistle, lantern
    turned([(.2, 0), (.21, .05), (.25, .13), (.2, .17), (.02, .18)], felt('#5f74d6', dark='#4456b4', z=(.95, 1.2)), (0, .04, 1.0), (-.08, 0, 0), e); o = ball(.19, (0, -.13, 1.03), mat('#4b4a9a', rough=.4), (1, .75, .12), (.2, 0, 0), parent=e); stuffed_star((0, -.2, 1.11), .05, felt(GOLD), e, .4)
    cord([(-.2, -.02, .52), (-.42, -.2, .48), (-.52, -.32, .5)], [.09, .085, .08], c, b, .045, parent=e); cord([(.2, -.02, .52), (.37, -.2, .44), (.26, -.36, .4)], [.09, .085, .08], c, b, .045, parent=e)
    tube([(-.5, -.32, .5), (-.52, -.34, .42)], .012, thread(), parent=e); cyl(.09, .17, (-.52, -.34, .2), mat('#ffe6a8', night=2.4, emit=.4, rough=.3), parent=e, bevel=.03)
    for z in (.18, .37): cyl(.1, .04, (-.52, -.34, z), mat(GOLD, metal=.4, rough=.35), parent=e, bevel=.012)
    lamp(e, (-.5, -.62, .4), 2.4, .08)

def owl():
    """A cushion. It says so itself."""
    e = empty(turn=-8); k = empty((0, 0, .46), 0, e); k.rotation_euler = (-.3, 0, 0)
    c = PLUM
    knitted([(.02, -.44), (.26, -.42), (.37, -.28), (.4, -.05), (.36, .18), (.34, .34), (.2, .4), (.02, .41)], c, DARK[c], .055, scale=(1, .62, 1), parent=k)
    for q in (-1, 1):
        o = cyl(.1, .2, (q * .25, 0, .34), felt(c, dark=DARK[c], z=(.4, 1)), r2=.015, bevel=.01, parent=k); o.rotation_euler = (0, q * .45, 0); tassel((q * .36, 0, .58), GOLD, .7, parent=k)
        cyl(.145, .05, (q * .145, -.2, .14), felt(CREAM), rot=(math.pi / 2, 0, 0), parent=k, bevel=.02); button(.08, (q * .14, -.25, .14), ('#ffc24a', '#6f8df0')[q > 0], rot=(math.pi / 2, 0, 0), parent=k)
        o = ball(.2, (q * .37, -.04, -.1), felt(BLUE, dark=DARK[BLUE], z=(.2, .7)), (.38, .5, 1.1), (0, q * .25, 0), parent=k)
        for j in range(3): ball(.045, (q * (.1 + j * .05 - .05), -.25, -.42), felt(GOLD), (.9, 1.4, .8), parent=k, detail=3)
    o = cyl(.05, .1, (0, -.25, .04), felt('#ffb14d'), r2=.006, bevel=.005, parent=k); o.rotation_euler = (math.pi - .5, 0, 0)
    for row in range(3):
        for j in range(3 - row % 2): x = (j - (2 - row % 2) / 2) * .13; ball(.07, (x, -.235, -.1 - row * .1), felt(('#fff0d8', ROSE, CREAM)[row], dark='#d9bfae', z=(.1, .5)), (1, .3, .85), parent=k, detail=3)

LOOKS = {
    '301_0': bramble, '302_0': lambda: cosy(False), '302_1': lambda: cosy(True), '303_0': lambda: strike(False), '303_1': lambda: strike(True),
    '304_0': lambda: wheel(False), '304_1': lambda: wheel(True), '305_0': lambda: barrel(False), '305_1': lambda: barrel(True), '306_0': lambda: frame_(False), '306_1': lambda: frame_(True),
    '307_0': lambda: great_lamp(0), '307_1': lambda: great_lamp(1), '307_2': lambda: great_lamp(2), '308_0': lambda: landing(False), '308_1': lambda: landing(True),
    '309_0': lambda: mother(0), '309_1': lambda: mother(1), '309_2': lambda: mother(2), '310_0': patience, '311_0': lambda: drawer(False), '311_1': lambda: drawer(True),
    '312_0': lambda: music_box(False), '312_1': lambda: music_box(True), '313_0': lambda: clock(False), '313_1': lambda: clock(True), '314_0': lambda: counter(False), '314_1': lambda: counter(True),
    '315_0': pillows, '316_0': lambda: clew(False), '316_1': lambda: clew(True), '521_0': button_box, '522_0': mitten, '621': watchman, '622': owl,
}

def __getattr__(name):
    if name not in LOOKS: raise AttributeError(name)
    return LOOKS[name]

# A patchwork meadow throws violet light back.
VIOLET = dict(ground_color='#a9a2e6', grain=.7)
OPTIONS = {name: dict(VIOLET) for name in LOOKS}

def step(i):
    """One of six pictures of the wheel at work, shown in turn."""
    wheel(True, i)
    for m in bpy.data.materials:
        if 'night' in m: del m['night']

for i in range(6):
    LOOKS[f'304_1_step{i + 1}'] = (lambda i: lambda: step(i))(i)
    OPTIONS[f'304_1_step{i + 1}'] = dict(shadow=False, **VIOLET)
