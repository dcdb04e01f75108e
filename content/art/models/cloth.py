"""Wool, felt, patchwork, seams and buttons: what Nightlight is made of.
Stitches are as large as they must be to be read on the map: about 5 pixels."""
from kit import *

def _nodes(m):
    t = m.node_tree
    return t, t.nodes['Principled BSDF']

def _math(t, op, a, b=None, clamp=False):
    n = t.nodes.new('ShaderNodeMath')
    n.operation, n.use_clamp = op, clamp
    for s, v in zip(n.inputs, (a, b)):
        if v is None: continue
        if hasattr(v, 'is_linked'): t.links.new(v, s)
        else: s.default_value = v
    return n.outputs[0]

def wool(color, dark=None, stitch=.055, deep=.6, fuzz=.35, rows=None, z=(0, 1), second=None, band=0., night=0.):
    """Knitted: columns of little v's. It follows the object's own coordinates around its z axis, so that it works on balls,
    cylinders and sacks alike. `second` with `band`: stripes of another colour, so high."""
    key = ('wool', color, dark, stitch, deep, fuzz, z, second, band, night)
    import kit
    if key in kit._mats: return kit._mats[key]
    m = mat(color, rough=.95, spec=.04, dark=dark, z=z).copy()
    m.name = 'wool ' + color
    t, p = _nodes(m)
    link = t.links.new
    # Where on the body: angle around it in lengths of the surface, and height.
    c = t.nodes.new('ShaderNodeNewGeometry')
    o = t.nodes.new('ShaderNodeTexCoord')
    s = t.nodes.new('ShaderNodeSeparateXYZ'); link(o.outputs['Object'], s.inputs[0])
    info = t.nodes.new('ShaderNodeAttribute'); info.attribute_type, info.attribute_name = 'OBJECT', 'girth'
    around = _math(t, 'MULTIPLY', _math(t, 'ARCTAN2', s.outputs[1], s.outputs[0]), _math(t, 'MAXIMUM', info.outputs['Fac'], .0001))
    up = s.outputs[2]
    tall = t.nodes.new('ShaderNodeAttribute'); tall.attribute_type, tall.attribute_name = 'OBJECT', 'tall'
    up = _math(t, 'MULTIPLY', up, _math(t, 'MAXIMUM', tall.outputs['Fac'], .0001))
    u = _math(t, 'DIVIDE', around, stitch)
    v = _math(t, 'DIVIDE', up, stitch * .8)
    # A v: two slanted strands in each column.
    column = _math(t, 'ABSOLUTE', _math(t, 'SUBTRACT', _math(t, 'FRACT', u), .5))        # 0 in the middle, .5 at its edges
    strand = _math(t, 'FRACT', _math(t, 'SUBTRACT', v, _math(t, 'MULTIPLY', column, 1.5)))
    round_ = _math(t, 'SINE', _math(t, 'MULTIPLY', strand, math.pi))                       # 0 between strands, 1 on top
    valley = _math(t, 'SINE', _math(t, 'MULTIPLY', _math(t, 'MULTIPLY', column, 2), math.pi))  # 0 in the middle and at the edges
    height = _math(t, 'MULTIPLY', _math(t, 'POWER', round_, .6), _math(t, 'POWER', _math(t, 'MAXIMUM', valley, .0), .45))
    bump = t.nodes.new('ShaderNodeBump')
    bump.inputs['Strength'].default_value, bump.inputs['Distance'].default_value = deep, stitch * .55
    link(height, bump.inputs['Height']); link(bump.outputs[0], p.inputs['Normal'])
    base = p.inputs['Base Color'].links[0].from_socket
    def mix(fac, a, b, how='MIX'):
        n = t.nodes.new('ShaderNodeMixRGB'); n.blend_type = how
        for q, w in ((n.inputs[0], fac), (n.inputs[1], a), (n.inputs[2], b)):
            if hasattr(w, 'is_linked'): link(w, q)
            else: q.default_value = w
        return n.outputs[0]
    if second:
        stripe = _math(t, 'GREATER_THAN', _math(t, 'FRACT', _math(t, 'DIVIDE', up, band * 2)), .5)
        base = mix(stripe, base, (*rgb(second), 1))
    # Between the strands it is darker, and warmer.
    shade = _math(t, 'ADD', _math(t, 'MULTIPLY', height, .62), .42, clamp=True)
    base = mix(1, base, mix(shade, (.16, .1, .3, 1), (1, 1, 1, 1)), 'MULTIPLY')
    link(base, p.inputs['Base Color'])
    p.inputs['Sheen'].default_value = fuzz
    p.inputs['Sheen Tint'].default_value = .6
    if night: m['night'] = night
    kit._mats[key] = m
    return m

def knit(o, girth=None, tall=None):
    """Tells a body how large it is around, so that its stitches have one size: call it on everything in wool."""
    d = o.dimensions if o.type == 'CURVE' else Vector([max(v.co[i] for v in o.data.vertices) - min(v.co[i] for v in o.data.vertices) for i in range(3)])
    s = o.scale
    o['girth'] = girth if girth is not None else max(d[0] * s[0], d[1] * s[1]) / 2
    o['tall'] = tall if tall is not None else s[2]
    return o

def felt(color, dark=None, z=(0, 1), night=0., soft=.12):
    """Thick and matt, with a soft bloom."""
    m = mat(color, rough=1, spec=.02, dark=dark, z=z, noise_scale=28, noise_to=color, soft=soft, night=night)
    _nodes(m)[1].inputs['Sheen'].default_value = .5
    return m

def thread(color='#fff1d2'): return mat(color, rough=.8, spec=.1)

def seam(points, color='#fff1d2', r=.014, length=.07, gap=.05, parent=None):
    """Stitches along a line that lies on a surface."""
    places, walked, last = [], 0, None
    for a, b in zip(points, points[1:]):
        a, b = Vector(a), Vector(b)
        n = max(1, int((b - a).length / .01))
        for i in range(n):
            p = a.lerp(b, i / n)
            if last is not None: walked += (p - last).length
            last = p
            places.append((walked, p))
    at = 0
    while places and at + length < places[-1][0]:
        one = [p for w, p in places if at <= w <= at + length]
        if len(one) > 1: tube([one[0], one[len(one) // 2], one[-1]], r, thread(color), parent=parent, res=2)
        at += length + gap

def button(r, loc, color, rot=(0, 0, 0), holes=4, parent=None, string='#fff1d2'):
    e = bpy.data.objects.new('e', None)
    bpy.context.collection.objects.link(e)
    e.location, e.rotation_euler, e.parent = loc, rot, parent
    m = mat(color, rough=.35, spec=.5, coat=.3)
    cyl(r, r * .3, (0, 0, 0), m, bevel=r * .12, parent=e)
    tube([(math.cos(a) * r * .86, math.sin(a) * r * .86, r * .3) for a in np.linspace(0, 2 * math.pi, 13)[:-1]], r * .12, m, parent=e, cyclic=True, res=3)
    for i in range(holes):
        a = (i + .5) * 2 * math.pi / holes
        ball(r * .13, (math.cos(a) * r * .32, math.sin(a) * r * .32, r * .3), mat('#3b2b52', rough=1), (1, 1, .3), parent=e, detail=2)
    for a in (math.pi / 4, -math.pi / 4):
        d = r * .32
        tube([(math.cos(a) * d, math.sin(a) * d, r * .31), (0, 0, r * .4), (-math.cos(a) * d, -math.sin(a) * d, r * .31)], r * .06, thread(string), parent=e, res=3)
    return e

def pompom(r, loc, color, dark=None, parent=None, seed=1, count=420, scale=(1, 1, 1)):
    """A ball of cut threads."""
    rnd = random.Random(seed)
    ball(r * .8, loc, mat(dark or color, rough=1, spec=0), scale, parent=parent, detail=3)
    places, normals = [], []
    for i in range(count):
        zz, a = 1 - 2 * (i + .5) / count, i * 2.39996
        q = math.sqrt(1 - zz * zz)
        n = Vector((q * math.cos(a), q * math.sin(a), zz))
        places.append((Vector(loc) + Vector([n[k] * scale[k] for k in range(3)]) * r * rnd.uniform(.84, .98), n.cross(Vector((rnd.uniform(-1, 1), rnd.uniform(-1, 1), rnd.uniform(-1, 1)))).normalized() * .7 + n * .35, r * rnd.uniform(.3, .42), rnd.uniform(0, 6.3), rnd.random()))
        normals.append((n + Vector((rnd.uniform(-1, 1), rnd.uniform(-1, 1), rnd.uniform(-1, 1))) * .25).normalized())
    return cards(places, mat(color, dark=dark, z=(loc[2] - r, loc[2] + r * .6), rough=1, spec=.03, vary=.14, soft=.2), 'blade', parent, normals)

def tassel(loc, color, s=1., parent=None, seed=1):
    """Hangs down from its place."""
    r = random.Random(seed)
    x, y, z = loc
    ball(.045 * s, (x, y, z - .02 * s), mat(color, rough=.9), parent=parent, detail=2)
    for i in range(16):
        a = i * 2.4
        q = .035 * s * math.sqrt((i + .5) / 16)
        tube([(x + math.cos(a) * q * .5, y + math.sin(a) * q * .5, z - .05 * s), (x + math.cos(a) * q, y + math.sin(a) * q, z - .12 * s), (x + math.cos(a) * q * 1.5, y + math.sin(a) * q * 1.5, z - r.uniform(.17, .21) * s)], .01 * s, mat(color, rough=.9, vary=.08), parent=parent, res=2)

def shade(color, inside='#ffd98a', night=4.):
    """Lampshade: cloth with light behind it."""
    return mat(color, rough=.9, spec=.05, soft=.45, emit=.12, night=night)

def pillow(size, loc, m, rot=(0, 0, 0), puff=.32, parent=None, knots=0, button_color='#ffd36b', piping=None):
    """Stands on its location, lies flat: wide, deep, high."""
    import bmesh
    w, d, h = size
    def build(b):
        bmesh.ops.create_grid(b, x_segments=24, y_segments=24, size=1)
    top = from_bm(build)
    co = []
    for v in top.vertices:
        x, y = v.co.x, v.co.y
        k = max(0, (1 - x ** 4) * (1 - y ** 4)) ** .42
        pull = 1 - .13 * (1 - y * y) * x * x - .0
        pully = 1 - .13 * (1 - x * x) * y * y
        dip = 0
        if knots:
            for i in range(knots):
                for j in range(knots):
                    kx, ky = ((i + .5) / knots * 2 - 1) * .72, ((j + .5) / knots * 2 - 1) * .72
                    dip += .55 * math.exp(-((x - kx) ** 2 + (y - ky) ** 2) / .018)
        co.append((x * w / 2 * pull, y * d / 2 * pully, h / 2 * k * (1 - min(dip, .75))))
    n = len(co)
    f = [tuple(p.vertices) for p in top.polygons]
    verts = [(x, y, h / 2 + z) for x, y, z in co] + [(x, y, h / 2 - z) for x, y, z in co]
    me = bpy.data.meshes.new('pillow')
    me.from_pydata(verts, [], f + [tuple(i + n for i in reversed(q)) for q in f])
    o = add(me, m, loc, rot, parent=parent)
    e = o
    edge = []
    for s in np.linspace(0, 4, 61)[:-1]:
        side, t = int(s), (s % 1) * 2 - 1
        x, y = ((t, -1), (1, t), (-t, 1), (-1, -t))[side]
        edge.append((x * w / 2 * (1 - .13 * (1 - y * y) * x * x), y * d / 2 * (1 - .13 * (1 - x * x) * y * y), h / 2))
    if piping: tube(edge, .022 * max(w, d) ** .5, thread(piping), parent=o, cyclic=True, res=2)
    if knots:
        for i in range(knots):
            for j in range(knots):
                kx, ky = ((i + .5) / knots * 2 - 1) * .72, ((j + .5) / knots * 2 - 1) * .72
                k = max(0, (1 - kx ** 4) * (1 - ky ** 4)) ** .42
                button(.05 * min(w, d), (kx * w / 2, ky * d / 2, h / 2 + h / 2 * k * .42), button_color, parent=o)
    return o
