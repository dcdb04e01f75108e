"""The moments one plays for, and the hand that shows how: blender -b -P content/art/models/moments.py -- [-sSAMPLES] all | NAME...
Then: dotnet run --project tools/ContentBuilder -- art moments

Each island has a chest of its own: a tea chest, a parcel, a musical box in its knitted coat. All pictures of a chest have one
frame, so that they lie on each other: shut, ajar (it can't hold it any longer), open, and the lid alone, which flies off."""
import json, os, re, sys
sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from items import *
import cloth
from figure import limb, skin_over, through
from letterfall import lay

CHEST, WIDE, HIGH = 470, 1.42, 1.42   # pixels for one unit; what a chest's picture holds

# ---- Materials

def boards(color='#e0a057', dark='#a9622b', z=(-.05, .5)):
    """Planed wood with a grain along x."""
    key = ('boards', color, dark, z)
    if key in kit._mats: return kit._mats[key]
    m = mat(color, rough=.42, spec=.4, dark=dark, z=z, vary=.07, coat=.25).copy()
    t, p = m.node_tree, m.node_tree.nodes['Principled BSDF']
    o, s, n, r, x = (t.nodes.new('ShaderNode' + k) for k in ('TexCoord', 'Mapping', 'TexNoise', 'MapRange', 'MixRGB'))
    s.inputs['Scale'].default_value = (1.3, 14, 14)
    n.inputs['Scale'].default_value, n.inputs['Detail'].default_value, n.inputs['Distortion'].default_value = 1.6, 4, .6
    r.inputs['From Min'].default_value, r.inputs['From Max'].default_value = .35, .7
    r.inputs['To Min'].default_value, r.inputs['To Max'].default_value = 1.1, .74
    x.blend_type, x.inputs[0].default_value = 'MULTIPLY', 1
    t.links.new(o.outputs['Object'], s.inputs[0]); t.links.new(s.outputs[0], n.inputs['Vector']); t.links.new(n.outputs['Fac'], r.inputs['Value'])
    t.links.new(p.inputs['Base Color'].links[0].from_socket, x.inputs[1]); t.links.new(r.outputs[0], x.inputs[2]); t.links.new(x.outputs[0], p.inputs['Base Color'])
    kit._mats[key] = m
    return m

def brass_(): return mat('#ffc63a', rough=.24, spec=.8, dark='#e58b12', z=(0, .8), coat=.5, metal=.15)
def enamel(c, d, z=(.4, .95)): return gum(c, d, rough=.2, z=z)

def treasure_light(w, d, z, parent, thrown=16, round_=False):
    """What shines inside: white in the middle, golden at the rim, and a lamp that throws it on everything around."""
    m = bpy.data.materials.new('light')
    m.use_nodes = True
    t, p = m.node_tree, m.node_tree.nodes['Principled BSDF']
    o, s, g, c = (t.nodes.new('ShaderNode' + k) for k in ('TexCoord', 'Mapping', 'TexGradient', 'ValToRGB'))
    s.inputs['Scale'].default_value = (1.25 / w, 1.25 / d, 0)
    g.gradient_type = 'SPHERICAL'
    c.color_ramp.elements[0].color, c.color_ramp.elements[1].color = (*rgb('#ffb02e'), 1), (*rgb('#fffbe0'), 1)
    c.color_ramp.elements[1].position = .7
    c.color_ramp.elements.new(.3).color = (*rgb('#ffdd66'), 1)
    t.links.new(o.outputs['Object'], s.inputs[0]); t.links.new(s.outputs[0], g.inputs[0]); t.links.new(g.outputs['Fac'], c.inputs[0])
    t.links.new(c.outputs[0], p.inputs['Emission']); p.inputs['Emission Strength'].default_value = 1.15
    p.inputs['Base Color'].default_value, p.inputs['Specular'].default_value = (0, 0, 0, 1), 0
    cyl(w / 2, .01, (0, 0, z), m, n=48, bevel=0, parent=parent) if round_ else box((w, d, .01), (0, 0, z), m, 0, parent=parent)
    l = bpy.data.objects.new('_lamp', bpy.data.lights.new('l', 'AREA'))
    bpy.context.collection.objects.link(l)
    l.data.shape, l.data.size, l.data.size_y, l.data.energy, l.data.color = 'RECTANGLE', w * .8, d * .8, thrown, rgb('#ffb63d')
    l.location, l.rotation_euler, l.parent = (0, 0, z + .02), (math.pi, 0, 0), parent

def vault(w, d, h, m, parent, at=(0, 0, 0), bevel=.03, power=2.3, n=40):
    """A lid that lies on its place: round from front to back, drawn out along x."""
    out = [(d / 2 * np.sign(math.cos(t)) * abs(math.cos(t)) ** (2 / power), h * math.sin(t) ** (2 / power)) for t in np.linspace(0, math.pi, n)]
    return prism(out, w, at, m, bevel, rot=(0, 0, math.pi / 2), parent=parent)

def rim(w, d, z, m, parent, wide=.055, high=.05, corner=None):
    for s in (-1, 1):
        box((w - wide, wide, high), (0, s * (d - wide) / 2, z), m, .014, parent=parent)
        box((wide, d - wide, high), (s * (w - wide) / 2, 0, z), m, .014, parent=parent)
        for q in (-1, 1): box((wide * 1.5, wide * 1.5, high * 1.25), (s * (w - wide) / 2, q * (d - wide) / 2, z - high * .12), corner or m, .02, parent=parent)

def hinge(parent, d, z, state, more=0.):
    """What hangs on it is the lid: shut, or lifted a finger at its front."""
    e = empty((0, d / 2, z), parent=parent)
    if state == 'ajar':
        e.location.z += .02 + more
        e.rotation_euler = (-.135, 0, 0)
    return e

# ---- Kettle Rock: a tea chest that whistles when it is full

def chest_1(state):
    e = empty((-.06, 0, 0), turn=-15)
    w, d, thick = 1.0, .66, .055
    brass, wood, foot_ = brass_(), boards(), boards('#a9683a', '#6d3c1e')
    red, cream = enamel('#ff3d4c', '#c4103a', (.5, .9)), gum('#ffe7bd', '#e9b474', rough=.4, z=(.1, .8))
    if state != 'lid':
        box((w * .97, d * .97, .05), (0, 0, .03), foot_, .02, parent=e)
        for i in range(3):
            z = .055 + i * .15
            for s in (-1, 1):
                box((w, thick, .146), (0, s * (d - thick) / 2, z), wood, .016, parent=e)
                box((d - .02, thick, .146), (s * (w - thick) / 2, 0, z), wood, .016, (0, 0, math.pi / 2), parent=e)
        for x in (-.32, .32):
            for s in (-1, 1): box((.1, .03, .45), (x, s * (d / 2 + .002), .05), brass, .012, parent=e)
            for z in (.13, .28, .43): ball(.02, (x, -d / 2 - .018, z), cream, parent=e, detail=3)
        for x in (-1, 1):
            for y in (-1, 1):
                box((.13, .13, .13), (x * (w / 2 - .05), y * (d / 2 - .05), .02), brass, .035, parent=e)
                box((.1, .1, .08), (x * (w / 2 - .05), y * (d / 2 - .05), -.03), foot_, .03, parent=e)
        rim(w + .03, d + .03, .475, brass, e)
        # A porcelain sign with two tea leaves, and the spout
        lathe([(0, 0), (.125, 0), (.135, .012), (.122, .03), (0, .036)], cream, (0, -d / 2, .22), (math.pi / 2, 0, 0), parent=e)
        lathe([(.122, .01), (.145, .012), (.145, .03), (.122, .034)], brass, (0, -d / 2, .22), (math.pi / 2, 0, 0), parent=e)
        leaf = line([(0, -.0), (.04, .04), (.042, .09), (0, .15), (-.042, .09), (-.04, .04)])
        for a in (-42, 42): pillow(turned(leaf * .86, a, (0, -.055)), .022, gum('#4fd45c', '#158a45', rough=.3, z=(.12, .34)), tuple(turned([(0, .07)], a, (0, -.055))[0]), loc=(0, -d / 2 - .038, .22), parent=e)
        tube([(0, -d / 2 - .04, .2), (0, -d / 2 - .04, .13)], .009, gum('#2b9a50', '#127040'), parent=e)
        tube([(w / 2 - .02, 0, .2), (w / 2 + .08, 0, .21), (w / 2 + .1, 0, .34), (w / 2 + .17, 0, .43)], .064, red, r2=.036, parent=e)
        lathe([(.036, -.03), (.058, -.03), (.058, .03), (.036, .03)], brass, (w / 2 + .17, 0, .43), (0, .62, 0), parent=e)
        lathe([(0, 0), (.1, 0), (.1, .03), (0, .03)], brass, (w / 2, 0, .2), (0, math.pi / 2, 0), parent=e)
    if state == 'ajar': treasure_light(w - .12, d - .12, .44, e)
    if state == 'open': return treasure_light(w - .1, d - .1, .41, e)
    l, y = hinge(e, d, .525, state), -d / 2
    vault(w + .05, d - .01, .285, red, l, (0, y, .02), bevel=.04)
    for x in (-.32, .32): vault(.1, d + .05, .322, brass, l, (x, y, 0), bevel=.014)
    for x in (-1, 1): vault(.05, d + .05, .322, cream, l, (x * (w / 2 - .01), y, 0), bevel=.02)
    for s in (0, 1): box((w + .04, .05, .055), (0, -s * d, -.012), cream, .02, parent=l)
    for x in (-1, 1): box((.04, d, .055), (x * (w / 2 + .005), y, -.012), cream, .016, parent=l)
    box((w - .02, d - .03, .02), (0, y, -.008), boards('#8a4a2a', '#6d3c1e'), .005, parent=l)
    # A knob, as on any good kettle
    lathe([(0, 0), (.11, 0), (.1, .03), (.045, .045), (.04, .075), (0, .08)], brass, (0, y, .295), parent=l)
    ball(.078, (0, y, .425), cream, (1, 1, .92), parent=l)
    box((.18, .05, .2), (0, -d - .04, -.11), brass, .03, parent=l)
    ball(.03, (0, -d - .066, .005), mat('#7a3d12', rough=.6), (1, .3, 1), parent=l); box((.028, .02, .065), (0, -d - .066, -.065), mat('#7a3d12', rough=.6), .006, parent=l)

# ---- Letterfall: a parcel that can't wait to be delivered

def band(way, wide, m, parent, thick=.022, at=(0, 0, 0)):
    """Ribbon along a smooth line in x and z; `wide` at its beginning, middle and end."""
    p = through([(x, 0, z) for x, z in way], 10)
    w = np.interp(np.linspace(0, 1, len(p)), np.linspace(0, 1, len(wide)), wide)[:, None, None] / 2
    v = np.linspace(-1, 1, 7)[None, :, None]
    o = skin_over(p[:, None] + np.array((0, 1, 0)) * v * w, m, parent, cyclic=False)
    o.location = at
    k = o.modifiers.new('s', 'SOLIDIFY'); k.thickness, k.offset = thick, 0
    k = o.modifiers.new('b', 'BEVEL'); k.width, k.segments, k.limit_method = thick * .4, 2, 'ANGLE'
    return o

def bow(m, parent, at, size=1.):
    """Two loops and two tails lying on something."""
    e = empty(at, parent=parent, scale=size)
    for s in (-1, 1):
        band([(s * x, z) for x, z in ((.01, .05), (.1, .15), (.24, .22), (.36, .17), (.35, .06), (.22, .015), (.1, .02), (.01, .05))], (.08, .17, .19, .17, .08), m, e, at=(0, -.01, 0))
        band([(s * x, z) for x, z in ((.02, .05), (.12, .05), (.24, .012), (.4, .016))], (.07, .12, .14), m, e, at=(0, -.13, 0)).rotation_euler = (0, 0, -s * .42)
    ball(.062, (0, -.02, .062), m, (1, 1.35, .95), parent=e)

def air_mail(length, parent, at, turn=0., step=.085, high=.05):
    """The stripes along a letter's edge."""
    g = empty(at, turn, parent)
    box((length, .012, high), (0, 0, 0), gum('#fffaf0', '#e8dcc8', rough=.6, coat=0), .004, parent=g)
    n = int(length / step)
    for i in range(n):
        x = (i - (n - 1) / 2) * length / n
        prism([(x - step * .36, 0), (x + step * .06, 0), (x + step * .36, high), (x - step * .06, high)], .012, (0, -.006, 0), gum(*(('#ff4557', '#d02445'), ('#3f8cf2', '#2560cc'))[i % 2], rough=.6, z=(0, .6), coat=0), .003, parent=g)

def chest_2(state):
    e = empty((.0, 0, 0), turn=-15)
    w, d, h = 1.02, .68, .5
    kraft = mat('#e3ad6e', rough=.7, spec=.2, dark='#b97c42', z=(-.1, .6))
    inner, ribbon = mat('#f4d7a8', rough=.9), gum('#ff4a5c', '#c4173f', rough=.38, z=(0, .9), coat=.25)
    if state != 'lid':
        for s in (-1, 1):
            box((w, .035, h), (0, s * (d / 2 - .018), 0), kraft, .016, parent=e)
            box((.035, d - .03, h), (s * (w / 2 - .018), 0, 0), kraft, .016, parent=e)
            box((.13, .02, h - .01), (0, s * (d / 2 + .004), .004), ribbon, .008, parent=e)
            box((.02, .13, h - .01), (s * (w / 2 + .004), 0, .004), ribbon, .008, parent=e)
        box((w - .02, d - .02, .03), (0, 0, 0), kraft, .01, parent=e)
        # Stamp, postmark, address
        y = -d / 2 - .004
        edge = []
        for a, b in (((-1, 1), (1, 1)), ((1, 1), (1, -1)), ((1, -1), (-1, -1)), ((-1, -1), (-1, 1))):
            a, b = np.array(a, float), np.array(b, float); q = (b - a) / 6; n = np.array((-q[1], q[0])) / np.linalg.norm(q)
            for i in range(6): edge += [tuple((a + q * (i + .2)) * (.105, .12)), *[tuple((a + q * (i + .5) - q * .3 * math.cos(t) - n * .1 * math.sin(t)) * (.105, .12)) for t in np.linspace(0, math.pi, 4)], tuple((a + q * (i + .8)) * (.105, .12))]
        prism(edge[::-1], .012, (.31, y, .27), gum('#fffdf6', '#efe4d0', rough=.7, coat=0), .002, parent=e)
        box((.15, .012, .175), (.31, y - .006, .185), gum('#7cc8ff', '#3f8fe6', rough=.6, z=(.15, .4)), .004, parent=e)
        for x, z, r in ((-.035, -.01, .035), (.0, .012, .045), (.04, -.008, .034)): ball(r, (.31 + x, y - .012, .27 + z), gum('#ffffff', '#dfe9fb', rough=.6, z=(.1, .3)), (1, .35, .9), parent=e)
        ink = mat('#5a6aa8', rough=.9)
        for r in (.085, .062): tube([(.19 + math.cos(a) * r, y - .008, .36 + math.sin(a) * r) for a in np.linspace(0, 2 * math.pi, 25)[:-1]], .0055, ink, parent=e, cyclic=True)
        for z, x in ((.3, .22), (.235, .26), (.17, .17)): tube([(-.43, y, z), (-.43 + x * .5, y - .004, z + .008), (-.43 + x, y, z)], .0085, ink, parent=e)
    if state != 'shut' and state != 'lid':
        r = random.Random(5)
        full = state == 'open'
        treasure_light(w - .07, d - .07, .41 if full else .44, e, 3 if full else 16)
        for i, (x, tip) in enumerate(((-.36, -.5), (-.14, -.12), (.13, .2), (.37, .55)) if full else ((-.33, -.3), (.33, .22))):
            lay((x, .2, .55) if full else (x, -d / 2 - .03 + .02 * i, .47), (r.uniform(-.2, .2), -1, .25) if full else (0, -1, .45), .3 if full else .24, tip, (0, 4, 2, 6)[i], e)
    if state == 'open': return
    l, y = hinge(e, d, .5, state), -d / 2
    for s in (0, 1): box((w + .05, .03, .15), (0, -s * (d + .02) + .01, -.02), kraft, .012, parent=l)
    for x in (-1, 1): box((.03, d + .04, .15), (x * (w / 2 + .01), y, -.02), kraft, .012, parent=l)
    box((w + .05, d + .05, .05), (0, y, .1), kraft, .024, parent=l)
    air_mail(w + .03, l, (0, -d - .027, -.01)); air_mail(d + .03, l, (w / 2 + .027, y, -.01), 90)
    box((w + .062, .135, .02), (0, y, .137), ribbon, .008, parent=l); box((.135, d + .075, .02), (0, y, .137), ribbon, .008, parent=l)
    box((.135, .02, .17), (0, -d - .033, -.018), ribbon, .008, parent=l); box((.02, .135, .17), (w / 2 + .033, y, -.018), ribbon, .008, parent=l)
    bow(ribbon, l, (0, y, .145), 1.15)
    # Sealed by Agatha
    lathe([(0, 0), (.085, 0), (.1, .014), (.085, .032), (.066, .026), (0, .026)], gum('#ffc93c', '#e2880f', rough=.3, z=(.3, .7)), (0, -d - .042, .05), (math.pi / 2, 0, 0), parent=l)
    pillow(heart(.05), .014, gum('#fff3c8', '#ffcf5a', rough=.3, z=(.3, .7)), loc=(0, -d - .07, .05), parent=l)

# ---- Nightlight: a musical box in its knitted coat

def knitted(w, d, z0, z1, round_, m, parent, bulge=.03):
    """A soft box whose stitches have one size all around."""
    k, rows, per = 240, 26, []
    for i in range(k):
        a = i * 2 * math.pi / k
        q = (abs(math.cos(a)) ** round_ + abs(math.sin(a)) ** round_) ** (-1 / round_)
        per.append((math.cos(a) * q, math.sin(a) * q))
    p = np.array(per)
    way = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(p * (w / 2, d / 2), axis=0), axis=1))])
    t = np.linspace(0, 1, rows)
    fat = 1 + bulge * np.sin(t * math.pi) - .06 * np.clip(.12 - t, 0, 1) / .12 - .03 * np.clip(t - .93, 0, 1) / .07
    v = [(x * w / 2 * f, y * d / 2 * f, z0 + (z1 - z0) * s) for s, f in zip(t, fat) for x, y in p]
    f = [(j * k + i, j * k + (i + 1) % k, (j + 1) * k + (i + 1) % k, (j + 1) * k + i) for j in range(rows - 1) for i in range(k)]
    me = bpy.data.meshes.new('knitted'); me.from_pydata(v, [], f)
    me.attributes.new('way', 'FLOAT', 'POINT').data.foreach_set('value', np.tile(way, rows).astype(np.float32))
    o = add(me, m, parent=parent)
    o['girth'] = o['tall'] = 1.
    t = m.node_tree
    if not m.get('flat'):
        turn_ = next(n for n in t.nodes if n.type == 'MATH' and n.operation == 'ARCTAN2')
        a = t.nodes.new('ShaderNodeAttribute'); a.attribute_name = 'way'
        to = turn_.outputs[0].links[0].to_socket
        t.links.new(a.outputs['Fac'], to); m['flat'] = 1
    return o

def quilted(w, d, h, m, parent, at, power=2.4, nx=5, na=4, deep=.04):
    """A vault that is stuffed, and tufted in diamonds. Gives the places of its buttons."""
    cols, rows = 150, 90
    def place(u, t, out=0):
        x, y, z = (u - .5) * w, d / 2 * np.sign(math.cos(t)) * abs(math.cos(t)) ** (2 / power), h * max(math.sin(t), 0) ** (2 / power)
        n = np.array((0, math.cos(t) / d * h, math.sin(t))); n /= np.linalg.norm(n)
        return np.array((x, y, z)) + n * out
    v = []
    for j in range(rows + 1):
        t = j / rows * math.pi
        for i in range(cols + 1):
            u = i / cols
            a, b = u * nx + j / rows * na, u * nx - j / rows * na
            puff = (abs(math.sin(a * math.pi)) * abs(math.sin(b * math.pi))) ** .42
            end = min(1, u / .04, (1 - u) / .04)
            v.append(place(u, t, deep * puff * math.sin(min(end, 1) * math.pi / 2) - .03 * (1 - end) ** 2))
    f = [(j * (cols + 1) + i, j * (cols + 1) + i + 1, (j + 1) * (cols + 1) + i + 1, (j + 1) * (cols + 1) + i) for j in range(rows) for i in range(cols)]
    ends = [[j * (cols + 1) + i for j in range(rows + 1)] for i in (0, cols)]
    me = bpy.data.meshes.new('quilt'); me.from_pydata([tuple(p) for p in v], [], f + [tuple(ends[0]), tuple(ends[1][::-1])])
    b = bmesh.new(); b.from_mesh(me); bmesh.ops.recalc_face_normals(b, faces=b.faces); b.to_mesh(me); b.free()
    o = add(me, m, at, parent=parent)
    me.use_auto_smooth, me.auto_smooth_angle = True, math.radians(60)
    spots = []
    for i in range(0, 2 * nx + 1):
        for j in range(1, 2 * na):
            if (i + j) % 2 == 0 and 0 < i < 2 * nx: spots.append(tuple(place(i / 2 / nx, j / 2 / na * math.pi, .006)))
    return o, spots

def key(m, parent, at):
    """Winds it up. Its shaft runs along x."""
    e = empty(at, parent=parent)
    tube([(-.02, 0, 0), (.12, 0, 0)], .026, m, parent=e)
    for s in (-1, 1): tube([(.16 + .0 * s, s * .075 + math.cos(a) * .06, math.sin(a) * .066) for a in np.linspace(0, 2 * math.pi, 17)[:-1]], .024, m, parent=e, cyclic=True)
    ball(.038, (.14, 0, 0), m, parent=e)

def chest_3(state):
    e = empty((-.05, 0, 0), turn=-15)
    w, d = 1.0, .68
    gold, wood = gum('#ffcb45', '#ee9a1c', rough=.3, z=(0, .8)), boards('#d9975a', '#9a5d34', (-.1, .1))
    coat = cloth.wool('#8577f2', dark='#5a49cc', stitch=.05, z=(0, .5), second='#f7a9cf', band=.1, deep=.75)
    velvet = mat('#7f9bff', rough=.75, spec=.25, dark='#4c52cf', z=(.5, .85)); velvet.node_tree.nodes['Principled BSDF'].inputs['Sheen'].default_value = .6
    cream = mat('#ffe9c9', rough=.85, spec=.1, dark='#e8bfa4', z=(0, .7))
    if state != 'lid':
        for x in (-1, 1):
            for y in (-1, 1): ball(.075, (x * (w / 2 - .1), y * (d / 2 - .1), .0), wood, (1, 1, .8), parent=e)
        knitted(w, d, .03, .5, 7, coat, e)
        box((w * .9, d * .9, .04), (0, 0, .03), wood, .02, parent=e)
        ring = [(np.sign(math.cos(a)) * abs(math.cos(a)) ** (2 / 7) * w / 2, np.sign(math.sin(a)) * abs(math.sin(a)) ** (2 / 7) * d / 2) for a in np.linspace(0, 2 * math.pi, 81)[:-1]]
        for z, r, m in ((.5, .034, cream), (.05, .026, cream)): tube([(x, y, z) for x, y in ring], r, m, parent=e, cyclic=True)
        # A moon sewn on, asleep
        y = -d / 2 * 1.03
        yellow = gum('#ffe07a', '#ffb02e', rough=.7, z=(.12, .4), coat=0)
        dough([((-.27 + math.cos(t) * .088, y - .005, .26 + math.sin(t) * .1), .012 + .05 * math.sin((t - .75) / (2 * math.pi - 1.5) * math.pi) ** .8, (1, .75, 1)) for t in np.linspace(.75, 2 * math.pi - .75, 34)], yellow, parent=e, soften=4)
        for x, z, r in ((-.165, .27, .04), (.36, .35, .05), (.27, .15, .038), (-.42, .12, .032)): fat_star(r, (x, y - .01, z), e)
        tube([(-.39, y - .05, .275), (-.375, y - .056, .258), (-.35, y - .056, .258), (-.335, y - .048, .275)], .0075, mat('#6a4a9c', rough=.6), parent=e)
        key(gold, e, (w / 2 + .01, 0, .27))
        lathe([(0, 0), (.075, 0), (.07, .025), (0, .03)], gold, (w / 2 + .01, 0, .27), (0, math.pi / 2, 0), parent=e)
    if state == 'ajar':
        treasure_light(w - .1, d - .1, .46, e)
        # One sock wants out
        sock = cloth.wool('#ff86ae', dark='#d94f8c', stitch=.035, z=(.2, .55), second='#fff3dc', band=.045, deep=.8)
        o = dough([((.2, -d / 2 + .1 - t * .17, .53 - max(0, t - .45) ** 1.6 * .3), .062, (1.1, .9, .62)) for t in np.linspace(0, 1, 8)] + [((.2 + t * .09, -d / 2 - .075, .375 - t * .02), .06, (1, .62, .95)) for t in np.linspace(0, 1, 5)], sock, parent=e)
        o['girth'], o['tall'] = .06, 1.
    if state == 'open': return treasure_light(w - .03, d - .03, .47, e)
    l, y = hinge(e, d, .535, state, .035), -d / 2
    _, spots = quilted(w + .03, d + .03, .27, velvet, l, (0, y, .0))
    for p in spots:
        if p[1] < d * .3: ball(.02, (p[0], p[1] + y, p[2]), gold, parent=l, detail=3)
    arc = [(d / 2 * 1.03 * np.sign(math.cos(t)) * abs(math.cos(t)) ** (2 / 2.4), .275 * max(math.sin(t), 0) ** (2 / 2.4)) for t in np.linspace(0, math.pi, 34)]
    for x in (-1, 1):
        tube([(x * (w / 2 + .012), a + y, b) for a, b in arc + [(-d / 2, -.012), (0, -.012), (d / 2, -.012)]], .024, cream, parent=l, cyclic=True)
        cloth.pompom(.062, (x * (w / 2 + .03), -d - .03, -.045), '#ffd36b', '#f0a838', parent=l, seed=3 + x, count=260)
    for s in (0, 1): tube([(x * w / 2, -s * d + .012 - .05 * s, -.012) for x in (-1, -.5, 0, .5, 1)], .034, cream, parent=l)
    box((w - .03, d - .03, .02), (0, y, -.012), mat('#5a49cc', rough=.9), .005, parent=l)
    prism(line([(-.075, .08), (.075, .08), (.085, -.06), (0, -.15), (-.085, -.06)], 60).tolist(), .035, (0, -d - .085, .0), cloth.felt('#ff8db2', dark='#e0618f', z=(.3, .6)), .014, parent=l)
    cloth.button(.062, (0, -d - .1, -.045), '#ffd36b', (math.pi / 2, 0, 0), parent=l, string='#7a4cd8')

# ---- The kettle that cooks one thing out of others

def kettle(state):
    e = empty((-.03, 0, .02), turn=-20, scale=.9)
    copper, brass, iron = mat('#ffa05c', rough=.2, spec=.9, dark='#b5481f', z=(0, .85), coat=.6, metal=.2), brass_(), mat('#4a5070', rough=.45, spec=.5)
    ring = lambda r, z, thick, m, parent: tube([(math.cos(a) * r, math.sin(a) * r, z) for a in np.linspace(0, 2 * math.pi, 33)[:-1]], thick, m, parent=parent, cyclic=True)
    if state != 'lid':
        for a in (-2.5, -.64, 1.57): tube([(math.cos(a) * .36, math.sin(a) * .36, .2), (math.cos(a) * .44, math.sin(a) * .44, .02), (math.cos(a) * .46, math.sin(a) * .46, -.03)], .045, iron, parent=e); ball(.062, (math.cos(a) * .46, math.sin(a) * .46, -.05), brass, (1, 1, .8), parent=e)
        lathe([(0, .08), (.3, .08), (.43, .17), (.47, .32), (.46, .5), (.42, .6), (.42, .62)], copper, parent=e, n=48)
        lathe([(.405, .6), (.45, .6), (.46, .63), (.45, .655), (.405, .655)], brass, parent=e, n=48)
        ring(.472, .3, .024, brass, e)
        for i in range(18): ball(.017, (math.cos(i * math.pi / 9) * .494, math.sin(i * math.pi / 9) * .494, .3), gum('#ffe7bd', '#e9b474', rough=.4, z=(.1, .8)), parent=e, detail=3)
        # How hot it is, and the fire
        lathe([(0, 0), (.12, 0), (.132, .012), (.13, .035), (.11, .04), (.105, .025), (0, .025)], brass, (0, -.455, .455), (math.pi / 2 - .02, 0, 0), parent=e)
        lathe([(0, 0), (.103, 0), (.1, .004), (0, .004)], mat('#fffaf0', rough=.4), (0, -.482, .455), (math.pi / 2 - .02, 0, 0), parent=e)
        for i in range(7):
            a = math.radians(-120 + 40 * i)
            ball(.011 if i < 5 else .014, (math.sin(a) * .076, -.49, .455 + math.cos(a) * .076), mat('#6a4a3a' if i < 5 else '#f0384f', rough=.5), (1, .4, 1), parent=e, detail=2)
        a = math.radians({'shut': -70, 'ajar': 105}.get(state, 40))
        tube([(0, -.493, .455), (math.sin(a) * .07, -.493, .455 + math.cos(a) * .07)], .011, mat('#f0384f', rough=.4), r2=.005, parent=e); ball(.017, (0, -.495, .455), brass, (1, .5, 1), parent=e)
        lathe([(0, 0), (.115, 0), (.12, .03), (.09, .04), (.085, .02), (0, .02)], iron, (0, -.385, .175), (math.pi / 2 + .5, 0, 0), parent=e)
        ball(.084, (0, -.4, .168), mat('#ffab3d', emit=1.3), (1, .35, 1), (.5, 0, 0), parent=e)
        tube([(.42, 0, .24), (.54, -.02, .28), (.57, -.02, .43), (.66, -.03, .54)], .07, copper, r2=.042, parent=e); lathe([(.042, -.03), (.066, -.03), (.066, .03), (.042, .03)], brass, (.66, -.03, .54), (0, .66, 0), parent=e)
        tube([(-.42, 0, .5), (-.58, -.02, .54), (-.6, -.02, .32), (-.46, 0, .24)], .036, brass, parent=e)
    if state in ('ajar', 'open'):
        treasure_light(.82, .82, .59, e, round_=True)
    if state == 'open': return
    l = empty((0, 0, .655 + (.075 if state == 'ajar' else 0)), parent=e)
    if state == 'ajar': l.rotation_euler = (-.1, .09, 0)
    lathe([(0, -.01), (.43, -.01), (.445, .015), (.42, .05), (.36, .12), (.22, .2), (.08, .235), (0, .24)], copper, parent=l, n=48)
    ring(.435, .012, .026, brass, l)
    lathe([(0, .22), (.1, .22), (.09, .25), (.045, .265), (.04, .3), (0, .3)], brass, parent=l)
    ball(.075, (0, 0, .35), gum('#ff4a5c', '#c4173f', rough=.25, z=(.8, 1.2)), (1, 1, .92), parent=l)

# ---- The hand that shows how: Juna's glove

def glove(pressed):
    """Its finger points upwards; where it touches is the picture's pivot."""
    tip = empty((-.29, 0, .5)); tip.rotation_euler = (.55 if pressed else .1, -.42, 0)
    g = empty((.06, 0, -.5), parent=tip)
    skin = mat('#fbe6c2', rough=.6, spec=.25, dark='#dfa873', z=(-.5, .25), coat=.1)
    dough([((.08, .01, -.14), .2, (1.08, .6, 1)), ((.09, .01, -.25), .17, (1, .68, .9)), ((.06, .01, -.03), .17, (1.2, .55, .8))]
          + [((-.1 - .1 * t, -.03, -.2 + .2 * t), .068 + .008 * t, (1, 1, 1)) for t in np.linspace(0, 1, 7)], skin, parent=g, soften=9)
    limb([(-.05, -.01, -.05), (-.06, -.03, .2), (-.06, -.01, .43)], [.086, .083, .074], skin, g)
    for i, (x, z) in enumerate(((.086, .065), (.2, .04), (.3, -.025))):
        limb([(x - .01, -.045, z - .13), (x, -.05, z - .03), (x, .01, z + .035)], [.062, .07 - .003 * i, .066 - .004 * i], skin, g)
    for x, z in ((.085, -.13), (.19, -.15)): tube([(x - .006, -.118, z - .045), (x, -.126, z), (x + .002, -.117, z + .045)], .0085, mat('#d99a5e', rough=.8), parent=g)
    teal = gum('#22b08a', '#0f7d68', rough=.75, z=(-.6, -.3), coat=0)
    cuff = empty((.09, 0, -.42), parent=g); cuff.scale = (1.04, .8, 1)
    lathe([(.12, -.16), (.185, -.165), (.2, -.14), (.195, .03), (.17, .06), (.12, .06)], teal, parent=cuff)
    for i in range(18):
        a = i * math.pi / 9
        tube([(math.cos(a) * .193, math.sin(a) * .193, -.145), (math.cos(a) * .199, math.sin(a) * .199, -.06), (math.cos(a) * .188, math.sin(a) * .188, .035)], .018, teal, parent=cuff, res=3)
    lathe([(.17, .03), (.212, .035), (.212, .085), (.17, .09)], gum('#ff8a3a', '#d95a14', rough=.6, z=(-.6, -.2), coat=0), parent=cuff)
    cloth.button(.05, (.09, -.172, -.36), '#ffcb45', (math.pi / 2, 0, 0), parent=g, string='#a0521a')

def hand(): glove(False)
def hand_pressed(): glove(True)

def arrow():
    """Cut from the same cloth, and stuffed. It points downwards."""
    out = line([(0, -.44), (.13, -.3), (.33, -.09), (.345, .0), (.27, .045), (.16, .035), (.15, .2), (.145, .36), (.08, .42), (-.08, .42), (-.145, .36), (-.15, .2), (-.16, .035), (-.27, .045), (-.345, .0), (-.33, -.09), (-.13, -.3)], 160)
    pillow(out, .12, gum('#ff9a3d', '#e8590f', rough=.55, z=(-.4, .4), coat=.15), (0, -.06), full=.42)
    cream = mat('#fff3dc', rough=.7, dark='#f3cfa4', z=(-.45, .3))
    tube([(x, 0, z) for x, z in out[::2]], .034, cream, cyclic=True)
    inner = (out - (0, -.06)) * .76 + (0, -.06)
    cloth.seam([(x, -.098, z) for x, z in np.vstack([inner, inner[:1]])], '#fff3dc', .011, .06, .045)

# ---- What one keeps

def medal(ribbon, dark, emblem):
    """A rosette for a complete collection."""
    cloth_ = gum(ribbon, dark, rough=.5, z=(-.5, .4), coat=.2)
    for s in (-1, 1):
        tail = [(-.1, .1), (.1, .1), (.1, -.44), (0, -.37), (-.1, -.44)]
        o = prism(tail, .03, (s * .13, .05, -.04), cloth_, .008); o.rotation_euler = (0, -s * .3, 0)
        o = prism([(-.028, .1), (.028, .1), (.028, -.4), (-.028, -.4)], .036, (s * .13, .047, -.04), gum('#fff3dc', '#f1cfa0', rough=.6, coat=0), .006); o.rotation_euler = (0, -s * .3, 0)
    a = np.linspace(0, 2 * math.pi, 24 * 8, endpoint=False)[None]
    for r0, r1, y, m in ((.2, .43, 0, cloth_), (.2, .345, -.045, gum('#fff3dc', '#f1cfa0', rough=.6, coat=0))):
        t = np.linspace(0, 1, 8)[:, None]
        r = (r0 + (r1 - r0) * t) * (1 + .022 * t * np.cos(24 * a))
        o = skin_over(np.stack([np.cos(a) * r, y + .0 * a + .034 * t * np.cos(24 * a) - .02 * (1 - t), np.sin(a) * r + .09], -1), m)
        k = o.modifiers.new('s', 'SOLIDIFY'); k.thickness = .018
    g = gold_()
    lathe([(0, 0), (.25, 0), (.275, .02), (.275, .05), (.25, .07), (.225, .062), (.215, .045), (0, .045)], g, (0, -.06, .09), (math.pi / 2, 0, 0), n=48)
    for i in range(20): ball(.017, (math.cos(i * math.pi / 10) * .248, -.128, .09 + math.sin(i * math.pi / 10) * .248), g, detail=3)
    emblem((0, -.12, .09))

def leaves(at):
    leaf = line([(0, 0), (.05, .05), (.055, .115), (0, .2), (-.055, .115), (-.05, .05)])
    for a in (-42, 42): pillow(turned(leaf, a, (0, -.07)), .035, gum('#4fd45c', '#158a45', rough=.3, z=(-.05, .25)), tuple(turned([(0, .09)], a, (0, -.07))[0]), loc=at)
    tube([(0, at[1] - .01, at[2] - .06), (0, at[1] - .01, at[2] - .13)], .013, gum('#2b9a50', '#127040'))

def loved(at): pillow(heart(.135), .05, gum('#ff4d62', '#c81740', rough=.25, z=(-.05, .22)), loc=at)
def asleep(at): dough([((math.cos(t) * .085 + .02, at[1], at[2] + math.sin(t) * .1), .014 + .05 * math.sin((t - .75) / (2 * math.pi - 1.5) * math.pi) ** .8, (1, .7, 1)) for t in np.linspace(.75, 2 * math.pi - .75, 34)], gum('#fff2b8', '#ffc94a', rough=.3, z=(-.05, .2)), soften=4)

def medal_1(): medal('#ff6a3d', '#c9341a', leaves)
def medal_2(): medal('#3f97f5', '#1f58c4', loved)
def medal_3(): medal('#9a74f5', '#5c36c4', asleep)

def cup():
    """What is won: a cup. Of tea, naturally."""
    g = gum('#ffb71f', '#dd6f06', rough=.2, z=(-.4, .5), coat=.8)
    lathe([(0, 0), (.1, .005), (.19, .05), (.27, .15), (.315, .3), (.33, .46), (.335, .5), (.37, .515), (.37, .555), (.335, .57), (.305, .55), (.29, .44), (.2, .2), (0, .16)], g, (0, 0, -.06), n=64)
    lathe([(0, 0), (.28, 0), (.3, .006), (0, .006)], gum('#c8691c', '#c8691c', rough=.05, coat=1), (0, 0, .462), n=64)
    lathe([(.316, 0), (.334, .006), (.341, .03), (.336, .054), (.322, .06)], gum('#ff4a5e', '#d4234c', rough=.2, z=(.2, .35)), (0, 0, .27), n=64)
    for s in (-1, 1):
        tube([(s * x, 0, z) for x, z in ((.26, .4), (.4, .455), (.51, .41), (.535, .29), (.47, .16), (.35, .09), (.2, .06))], .034, g, r2=.03)
        ball(.046, (s * .475, 0, .452), g, detail=4)
    lathe([(.13, 0), (.075, .05), (.05, .1), (.085, .135), (.085, .16), (.05, .19), (.06, .235), (.1, .25)], g, (0, 0, -.28), n=48)
    lathe([(0, 0), (.2, 0), (.225, .015), (.225, .045), (.2, .06), (.12, .075), (0, .075)], g, (0, 0, -.31), n=64)
    lathe([(0, 0), (.3, 0), (.325, .02), (.315, .06), (.255, .185), (.235, .2), (0, .2)], gum('#7d54e6', '#44209c', rough=.25, z=(-.55, -.28)), (0, 0, -.51), n=64)
    e = empty((0, -.318, -.41)); e.rotation_euler = (-.4, 0, 0)
    prism([(.125 * math.copysign(abs(math.cos(t)) ** .35, math.cos(t)), .042 * math.copysign(abs(math.sin(t)) ** .35, math.sin(t))) for t in np.linspace(0, 2 * math.pi, 40, endpoint=False)], .025, (0, 0, 0), g, .008, parent=e)
    e = empty((0, -.298, .125)); e.rotation_euler = (.3, 0, 0)
    lathe([(0, 0), (.145, 0), (.16, .012), (.145, .03), (0, .03)], gum('#3d8bff', '#1d55d8', rough=.2, z=(0, .3)), (0, 0, 0), (math.pi / 2, 0, 0), parent=e, n=64)
    fat_star(.125, (0, -.045, 0), parent=e)

def coffer(angle, filled):
    """The chest that stands on the islands, as a sign: its lid open so far."""
    w, d, h = .86, .54, .36
    e, wood_, g = empty((0, 0, -.43), -17), boards('#bb7440', '#7d431d', (-.45, .2)), gold_()
    def arch(x, wide, more, m):
        prism([(-d / 2 - more, 0), (d / 2 + more, 0)] + [((d / 2 + more) * math.cos(a), .05 + (d / 2 + more) * .86 * math.sin(a)) for a in np.linspace(0, math.pi, 16)], wide, (x, -d / 2, 0), m, .014, rot=(0, 0, math.pi / 2), parent=lid)
    box((w, d, h), (0, 0, 0), wood_, .03, parent=e)
    lid = empty((0, d / 2, h + .01), parent=e); lid.rotation_euler = (-angle, 0, 0)
    arch(0, w, 0, wood_)
    for x in (-.34, 0, .34):
        if x: box((.09, d + .03, h), (x, 0, 0), g, .014, parent=e)
        if x or not filled: arch(x, .09, .016, g)
    box((w + .05, d + .055, .05), (0, 0, h - .04), g, .014, parent=e)
    if filled:
        box((w - .12, .02, d - .1), (0, -.05, -.012), mat('#6b2f14', rough=.9), .01, rot=(math.pi / 2, 0, 0), parent=lid)
        r = random.Random(5)
        for layer, n in enumerate((30, 22, 12)):
            for _ in range(n):
                x, y = r.uniform(-.36, .36) * (1 - .25 * layer), r.uniform(-.21, .21) * (1 - .2 * layer)
                lathe([(0, -.02), (.08, -.02), (.088, 0), (.08, .02), (0, .02)], g, (x, y, h + .02 + .055 * layer), (r.uniform(-.35, .35), r.uniform(-.35, .35), 0), parent=e, n=20)
    box((.18, .07, .2), (0, -d / 2 - .015, h - .13), g, .03, parent=e)
    ball(.03, (0, -d / 2 - .05, h - .03), mat('#5a3216'), parent=e)

def coffer_shut(): coffer(0, False)
def coffer_open(): coffer(1.25, True)

def present():
    e, paper, silk = empty((0, 0, -.46), -24), gum('#ff4560', '#b81540', rough=.35, z=(-.45, .2), coat=.3), gum('#fff2d6', '#ffd48a', rough=.3, z=(-.45, .5))
    box((.64, .64, .5), (0, 0, 0), paper, .04, parent=e)
    box((.74, .74, .17), (0, 0, .46), paper, .04, parent=e)
    for turn in (0, math.pi / 2):
        box((.15, .655, .5), (0, 0, 0), silk, .01, rot=(0, 0, turn), parent=e)
        box((.15, .755, .185), (0, 0, .455), silk, .015, rot=(0, 0, turn), parent=e)
    bow(silk, e, (0, 0, .645), 1.05)

def golden_frame():
    """Closes around a picture that is whole again: 928 by 580 units are free in its middle."""
    w, h, t, g = .928, .58, .06, gum('#ffc93c', '#ee9413', rough=.24, z=(-.4, .4))
    for s in (-1, 1):
        for wide, deep, out, m in ((t, .05, 0, g), (t * .34, .075, t * .3, gum('#ffe07a', '#ffb02e', rough=.2, z=(-.4, .4)))):
            box((w + 2 * t, deep, wide), (0, 0, s * (h / 2 + t / 2) - wide / 2 + s * out * .6), m, .012)
            box((wide, deep, h + t * 1.5), (s * (w / 2 + t / 2 + out * .6), 0, -(h + t * 1.5) / 2), m, .012)
        for q in (-1, 1):
            lathe([(0, 0), (.056, 0), (.064, .02), (.05, .04), (0, .044)], g, (s * (w / 2 + t / 2), -.03, q * (h / 2 + t / 2)), (math.pi / 2, 0, 0))
            fat_star(.04, (s * (w / 2 + t / 2), -.085, q * (h / 2 + t / 2)))

# ---- Paper that was torn

def printed(x, y, far=.25):
    """A bit of Kettle Rock's picture: its middle, and how much of the width fits into one unit."""
    p = json.load(open(make.HERE + '/../collections.json'))['pictures']['puzzle_ep1']
    image = bpy.data.images.load(f"{make.HERE}/../collections/{p['sheet'].split('/')[-1]}.png")
    w, h = image.size
    m = mat('#ffffff', rough=.6, spec=.2, noise_to=f'{x} {y}')
    t = m.node_tree
    o, i = t.nodes.new('ShaderNodeTexCoord'), t.nodes.new('ShaderNodeTexImage')
    i.image = image
    turn_, up = t.nodes.new('ShaderNodeSeparateXYZ'), t.nodes.new('ShaderNodeCombineXYZ')
    t.links.new(o.outputs['Object'], turn_.inputs[0])
    for out, to, k, at in ((0, 0, far * p['w'] / w, (p['x'] + x * p['w']) / w), (2, 1, far * p['w'] / h, 1 - (p['y'] + y * p['h']) / h)):
        n = t.nodes.new('ShaderNodeMath'); n.operation = 'MULTIPLY_ADD'
        t.links.new(turn_.outputs[out], n.inputs[0]); n.inputs[1].default_value, n.inputs[2].default_value = k, at
        t.links.new(n.outputs[0], up.inputs[to])
    t.links.new(up.outputs[0], i.inputs[0]); t.links.new(i.outputs[0], t.nodes['Principled BSDF'].inputs['Base Color'])
    return m

PRINTS = [(.14, .62), (.55, .2), (.54, .62), (.84, .2), (.86, .6), (.34, .5)]

def scrap(i):
    r = random.Random(i * 7 + 3)
    n = 4 + i % 2
    ring = [(math.cos(a) * q, math.sin(a) * q * .8) for a, q in ((k * 2 * math.pi / n + r.uniform(-.4, .4), r.uniform(.36, .52)) for k in range(n))]
    torn = []
    for a, b in zip(ring, ring[1:] + ring[:1]):
        for t in np.linspace(0, 1, 9)[:-1]: torn.append((a[0] + (b[0] - a[0]) * t + r.uniform(-.014, .014), a[1] + (b[1] - a[1]) * t + r.uniform(-.014, .014)))
    e = empty(); e.rotation_euler = (r.uniform(-.4, .4), r.uniform(0, 6), r.uniform(-.4, .4))
    curl, way = r.uniform(.9, 1.4) * (-1) ** i, r.uniform(0, 3)
    for scale, y, m in ((1, 0, mat('#fffaf0', rough=.85, spec=.1)), (.87, -.014, printed(*PRINTS[i]))):
        o = pillow(np.array(torn) * scale, .008, m, loc=(0, y, 0), parent=e, rings=14, full=.04)
        for v in o.data.vertices: v.co.y += curl * (v.co.x * math.cos(way) + v.co.z * math.sin(way)) ** 2

for i in range(6): globals()[f'scrap_{i + 1}'] = (lambda i: lambda: scrap(i))(i)

# ---- Light, painted: white, so that it takes any tint

def field(w, h, x=.5, y=.5):
    """Distances from a place, in halves of the width; and directions."""
    b, a = np.mgrid[0:h, 0:w]
    a, b = (a + .5 - w * x) / (w / 2), (b + .5 - h * y) / (w / 2)
    return a, b, np.hypot(a, b), np.arctan2(b, a)

def beams(angle, seed, counts, sharp=1.):
    """Rays of many widths; the same after a whole turn."""
    r, out = np.random.default_rng(seed), 0
    for n, much in counts: out = out + much * np.cos(n * angle + r.uniform(0, 6.28))
    return np.clip(.5 + out * sharp, 0, 1)

def rays():
    _, _, r, a = field(1024, 1024)
    a = a + .07 * np.sin(3 * a + 1) + .05 * np.sin(5 * a)
    strips = np.clip(.5 + .75 * np.cos(13 * a) + .25 * np.cos(29 * a + 2) + .3 * np.cos(6 * a), 0, 1) ** 1.2
    fade = np.clip(1 - r, 0, 1) ** 1.2
    return np.clip(fade * (strips * np.clip(r / .12, 0, 1) * .8 + .16) + .5 * np.exp(-(r / .22) ** 2), 0, 1)

def column():
    """Light that shoots up out of something open; the opening is the middle third of the lower edge."""
    x, y, _, a = field(1024, 832, .5, -.34)
    up = y - .34 * 2 * 832 / 1024
    across = (a - math.pi / 2) / .47
    strips = .5 + .5 * beams(a, 9, ((15, .3), (26, .3), (41, .25), (67, .15)), 1.3)
    fade = np.clip(1 - up / 1.62, 0, 1) ** 1.15 * np.clip(up / .09, 0, 1)
    return np.clip(np.clip((1 - np.abs(x)) * 3, 0, 1) * np.exp(-np.abs(across) ** 3.4) * strips * fade * (.62 + .6 * np.exp(-(up / .55) ** 2)), 0, 1)

def glint():
    """Flashes for a moment on what is new."""
    x, y, r, a = field(256, 256)
    star = np.exp(-np.abs(x) * 46 - np.abs(y) * 4.6) + np.exp(-np.abs(y) * 46 - np.abs(x) * 4.6)
    u, v = (x + y) / 1.414, (x - y) / 1.414
    star += .5 * (np.exp(-np.abs(u) * 60 - np.abs(v) * 9) + np.exp(-np.abs(v) * 60 - np.abs(u) * 9))
    return np.clip(star + .9 * np.exp(-(r / .1) ** 2) + .28 * np.exp(-(r / .3) ** 2), 0, 1) * np.clip((1 - r) * 5, 0, 1)

# Where the pictures of collections.jsonc are torn.
TEARS = [[(222, 0), (208, 60), (228, 110), (206, 166), (222, 206)], [(424, 0), (438, 70), (416, 130), (432, 200)],
         [(0, 212), (90, 198), (150, 214), (222, 206), (290, 196), (340, 214), (432, 200), (500, 196), (560, 216), (640, 206)],
         [(222, 206), (212, 270), (230, 330), (210, 400)], [(432, 200), (420, 260), (440, 330), (422, 400)]]

def seams():
    """The tears of a picture, shining as they close: lies exactly on it, with a rim of 32 all around."""
    w, h = 1056, 696
    b, a = np.mgrid[0:h, 0:w].astype(np.float32)
    a, b = (a + .5) / 1.5 - 32, (h - b - .5) / 1.5 - 32
    far = np.full((h, w), 1e9, np.float32)
    for tear in TEARS:
        for (x0, y0), (x1, y1) in zip(tear, tear[1:]):
            t = np.clip(((a - x0) * (x1 - x0) + (b - y0) * (y1 - y0)) / ((x1 - x0) ** 2 + (y1 - y0) ** 2), 0, 1)
            far = np.minimum(far, np.hypot(a - x0 - t * (x1 - x0), b - y0 - t * (y1 - y0)))
    return np.clip(np.exp(-(far / 2.2) ** 2) + .5 * np.exp(-far / 6) + .22 * np.exp(-far / 17), 0, 1)

def swipe():
    """Where a finger goes: a soft arrow that begins with nothing."""
    w, h = 160, 480
    b, a = np.mgrid[0:h, 0:w].astype(np.float32)
    x, y = np.abs(a + .5 - w / 2), b + .5
    head = np.minimum((h - 14 - y) * .78 - x * .98, y - (h - 100)) # how deep inside the arrow's head
    shaft = np.where(y < h - 92, 25 - x, -99)
    inside = np.maximum(head, shaft)
    return np.clip(inside / 5 + .5, 0, 1) * np.clip(y / (h * .8), 0, 1) ** 1.3 * .95

PAINTED = [rays, column, glint, swipe, seams]

# ---- Taking the pictures

CHESTS = {f'{name}_{state}': (chest, state) for name, chest in list(globals().items()) if re.fullmatch(r'chest_\d|kettle', name) for state in ('shut', 'ajar', 'open', 'lid')}
SMALL = {**{n: (.56, .62, 400) for n in ('hand', 'hand_pressed')}, 'arrow': (.4, .5, 360), 'cup': (.6, .6, 480), 'present': (.56, .56, 286), 'coffer_shut': (.56, .56, 286), 'coffer_open': (.56, .56, 286), 'golden_frame': (.57, .396, 1000),
         **{f'medal_{i}': (.47, .56, 380) for i in (1, 2, 3)}, **{f'scrap_{i}': (.56, .56, 128) for i in range(1, 7)}}

def stage():
    """The sun of the board's pieces, but large flat sides would mirror its cloths: one goes, the other is dim."""
    shine()
    bpy.data.objects['_sun'].data.energy *= .88
    for o in [o for o in bpy.context.scene.objects if o.type == 'MESH' and not o.visible_camera]:
        if o.location.x > 0: bpy.data.objects.remove(o)
        else: o.active_material.node_tree.nodes['Principled BSDF'].inputs['Emission Strength'].default_value *= .2

def straight(slant):
    kit.SLANT = math.radians(slant)
    kit.UP, kit.BACK = math.cos(kit.SLANT), math.sin(kit.SLANT)

def picture(name, samples):
    clear()
    if name in CHESTS:
        straight(25)
        chest, state = CHESTS[name]
        chest(state); stage()
        frame(-WIDE / 2, WIDE / 2, -.26, HIGH - .26, CHEST)
    else:
        straight(0 if name == 'golden_frame' else 12)
        x, y, pixels = SMALL[name]
        globals()[name](); shine() if name.startswith(('medal', 'cup', 'golden')) else stage()
        frame(-x, x, -y, y, pixels)
    make.take(name, samples, quality=92, grain=1.4)

def paint(name):
    a = globals()[name]()[..., None]
    make.paint(name, np.concatenate([np.ones((*a.shape[:2], 3)), a], -1))

if __name__ == '__main__':
    names, samples = sys.argv[sys.argv.index('--') + 1:], 128
    if names and names[0].startswith('-s'): samples = int(names.pop(0)[2:])
    for name in (*CHESTS, *SMALL, *(f.__name__ for f in PAINTED)):
        if names == ['all'] or any(re.fullmatch(n, name) for n in names):
            paint(name) if globals().get(name) in PAINTED else picture(name, samples)
            print(name, flush=True)
