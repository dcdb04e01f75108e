"""The story's pictures, each a whole scene: blender -b -P content/art/models/comics.py -- [-sSAMPLES] all | begin_1...
(-d4 before the names makes quick drafts of a quarter of the size, in the folder for temporary files.) Then: dotnet run --project tools/ContentBuilder -- art comics"""
import sys, os, time, tempfile
sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import kit, make, kettle_rock, letterfall, nature, things, houses, nightlight, nightlight_ground
from people import *
from cloth import seam

SIZE = 2560, 1440

# ---- Putting things together

def put(build, at=(0, 0, 0), turn=0, size=1., lamps=0.):
    """A model somewhere in the scene. Colours that depend on height go with it. `lamps`: how strongly what shines by night does."""
    kit._mats.clear()
    objects, materials = set(bpy.data.objects), set(bpy.data.materials)
    stays = [(o, o.location.copy(), o.scale.copy()) for o in objects if not o.parent]
    build()
    for o, *where in stays: o.location, o.scale = where   # some models grow with all that is there
    e = empty(at, turn, scale=size)
    for o in set(bpy.data.objects) - objects - {e}:
        if not o.parent: o.parent = e
        if o.type == 'MESH' and any(m and m.name.startswith('mist') for m in o.data.materials): o.hide_render = True
        if o.get('lamp'):
            o.hide_render = not lamps
            o.data.energy *= lamps * size * size
    for m in set(bpy.data.materials) - materials:
        if not m.use_nodes: continue
        t = m.node_tree
        for link in [l for l in t.links if l.from_socket.name == 'Position']:
            place = t.nodes.new('ShaderNodeTexCoord')
            place.object = e
            t.links.new(place.outputs['Object'], link.to_socket)
        if lamps and m.get('night'):
            p = t.nodes['Principled BSDF']
            if not p.inputs['Emission'].links: p.inputs['Emission'].default_value = (*rgb('#ffb347'), 1)
            p.inputs['Emission Strength'].default_value = m['night'] * lamps
    kit._mats.clear()
    return e

def act(kind, at, turn, hands, feeling='', head=(0, 0, 0), lean=(0, 0, 0), pose='stand', holds=None, face=None, size=1.):
    """Somebody in a pose of their own. `hands`: see Person.arms; `head`: nods, tips, turns."""
    class Actor(kind):
        feelings = {**kind.feelings, feeling: {**kind.feelings.get(feeling, {}), **(face or {})}}
        def arms(s, pose): return hands
        def walk_arms(s, places, swing): places.update(hands)
        def hold(s, held, pose, body, feeling):
            if holds: holds(s, held, body)
        def dress(s, body, trunk): s.body = body; super().dress(body, trunk)
        def hairdo(s, skull, hair): s.head = skull.parent; super().hairdo(skull, hair)
    who = Actor()
    def build():
        who.build(pose, feeling=feeling, turn=0)
        who.head.rotation_euler = (-head[0], head[1], head[2])
        who.body.rotation_euler = lean
    who.root = put(build, at, turn, size)
    return who

class YoungOrlo(Orlo):
    """Thirty years ago, before he had a moustache."""
    hair_colour = '#8a5230'
    look = dict(Orlo.look, brow_colour='#74421f', brow=.013, mouth=-.125, mouth_lift=.0015)

    def hairdo(s, h, m):
        hair(h, m, (30, 62), around((0, 34), (35, 28), (62, 14), (84, -10), (105, -12), (130, -34), (180, -40)), lambda az, el: np.interp(el, [20, 60], [.035, .06]), strands=16, groove=.022, tips=.07, twist=.3, seed=6)
        for i, (x, d) in enumerate(((-8, -.05), (0, .02), (9, .07))):
            p = Vector(h.at(x + 10, 84, .03))
            limb([p, p + Vector((d * .6, -.01, .06)), p + Vector((d * 1.5, .02, .095))], [.022, .018, .003], m, h.parent, n=10)
        gold = mat('#ffb52e', metal=.5, rough=.25)
        for k in (-1, 1):
            a = np.linspace(0, 2 * math.pi, 33)
            limb(h.on(k * .103 + np.cos(a) * .064, .0 + np.sin(a) * .064, .026), [.0068], gold, h.parent, steps=2, n=10)
            limb([h.on(k * .167, .012, .024), h.at(k * 66, 4, .022), h.at(k * 88, 5, .012)], [.006], gold, h.parent, n=10)
        limb([h.on(-.04, .012, .026), h.on(0, .022, .034), h.on(.04, .012, .026)], [.0068], gold, h.parent, n=10)

# ---- Light, air and clouds

def sky(high, low, fill='#b9d2f2', strength=.8, level=.0, reach=.5, middle=None):
    """What the camera sees of it, and how much light comes from everywhere."""
    s = bpy.context.scene
    w = bpy.data.worlds.new('w'); s.world = w; w.use_nodes = True
    t = w.node_tree
    place, part = t.nodes.new('ShaderNodeTexCoord'), t.nodes.new('ShaderNodeSeparateXYZ')
    t.links.new(place.outputs['Generated'], part.inputs[0])
    r = t.nodes.new('ShaderNodeMapRange'); r.inputs['From Min'].default_value, r.inputs['From Max'].default_value = level, level + reach
    t.links.new(part.outputs[2], r.inputs['Value'])
    ramp = t.nodes.new('ShaderNodeValToRGB'); ramp.color_ramp.interpolation = 'EASE'
    ramp.color_ramp.elements[0].color, ramp.color_ramp.elements[1].color = (*rgb(low), 1), (*rgb(high), 1)
    if middle: ramp.color_ramp.elements.new(.4).color = (*rgb(middle), 1)
    t.links.new(r.outputs[0], ramp.inputs[0])
    seen, light_ = t.nodes['Background'], t.nodes.new('ShaderNodeBackground')
    t.links.new(ramp.outputs[0], seen.inputs[0])
    light_.inputs[0].default_value, light_.inputs[1].default_value = (*rgb(fill), 1), strength
    ray, mix = t.nodes.new('ShaderNodeLightPath'), t.nodes.new('ShaderNodeMixShader')
    t.links.new(ray.outputs['Is Camera Ray'], mix.inputs[0])
    t.links.new(light_.outputs[0], mix.inputs[1]); t.links.new(seen.outputs[0], mix.inputs[2])
    t.links.new(mix.outputs[0], t.nodes['World Output'].inputs[0])

def shine(kind, energy, tint, way=None, at=None, to=None, size=1., angle=4):
    """A sun shines along `way`; a lamp stands somewhere and looks `to` somewhere."""
    o = bpy.data.objects.new('_light', bpy.data.lights.new('l', kind))
    bpy.context.collection.objects.link(o)
    o.data.energy, o.data.color = energy, rgb(tint)
    if at: o.location = at
    d = Vector(way) if way else Vector(to) - Vector(at) if to else Vector((0, 0, -1))
    o.rotation_euler = d.to_track_quat('-Z', 'Y').to_euler()
    if kind == 'SUN': o.data.angle = math.radians(angle)
    elif kind == 'AREA': o.data.size = size
    else: o.data.shadow_soft_size = size
    return o

def look(at, to, lens=35, blur=0., focus=None):
    cam = bpy.data.objects.new('_camera', bpy.data.cameras.new('c'))
    bpy.context.collection.objects.link(cam)
    bpy.context.scene.camera = cam
    cam.location, cam.data.lens, cam.data.clip_end = at, lens, 1000
    cam.rotation_euler = (Vector(to) - Vector(at)).to_track_quat('-Z', 'Y').to_euler()
    cam['blur'], cam['focus'] = blur * lens / 36, (Vector(focus or to) - Vector(at)).length
    if blur:
        cam.data.dof.use_dof, cam.data.dof.aperture_fstop = True, 1
        cam.data.dof.focus_distance = (Vector(focus or to) - Vector(at)).length
        cam.data.dof.aperture_fstop = lens / 1000 / 2 / blur     # `blur`: radius of the lens in units
    return cam

def wool(tint='#eceef8', deep='#b9c6f6', glow=.08, soft=.12):
    """A cloud, in which light gets lost."""
    m = bpy.data.materials.new('cloud'); m.use_nodes = True
    t = m.node_tree
    p = t.nodes['Principled BSDF']
    p.subsurface_method = 'RANDOM_WALK_FIXED_RADIUS'
    p.inputs['Base Color'].default_value = p.inputs['Subsurface Color'].default_value = (*rgb(tint), 1)
    p.inputs['Subsurface'].default_value, p.inputs['Subsurface Radius'].default_value = 1, (soft, soft * 1.1, soft * 1.3)
    p.inputs['Specular'].default_value, p.inputs['Roughness'].default_value = 0, 1
    p.inputs['Emission'].default_value, p.inputs['Emission Strength'].default_value = (*rgb(deep), 1), glow
    return m

def heap_of(seed, wide=1., high=.6, deep=.6, res=.035):
    """A mesh of round bodies on round bodies, about two units wide."""
    import bmesh
    r = random.Random(seed)
    b = bmesh.new()
    def grow(p, q, depth):
        bmesh.ops.create_icosphere(b, subdivisions=3, radius=q, matrix=Matrix.Translation(p) @ Matrix.Diagonal((1, 1, .9, 1)))
        for i in range((0, 7, 9)[depth]):
            z = 1 - (i + .5) / (0, 7, 9)[depth] * 1.2
            a = i * 2.39996 + r.uniform(-.5, .5)
            d = Vector((math.cos(a) * math.sqrt(1 - z * z), math.sin(a) * math.sqrt(1 - z * z), z))
            if p.z + d.z * q > 0: grow(p + d * q * r.uniform(.8, .92), q * r.uniform(.42, .6), depth - 1)
    n = 5
    for i in range(n):
        t = (i + .5) / n * 2 - 1
        q = r.uniform(.34, .44) * (.6 + .6 * (1 - t * t) ** .6)
        grow(Vector((t * wide * .75, r.uniform(-.35, .35) * deep, q * .5 + r.uniform(0, .4) * high * (1 - t * t))), q, 2 if abs(t) < .7 else 1)
    me = bpy.data.meshes.new('heap'); b.to_mesh(me); b.free()
    o = add(me, None)
    m = o.modifiers.new('r', 'REMESH'); m.mode, m.voxel_size, m.use_smooth_shade = 'VOXEL', res, True
    m = o.modifiers.new('s', 'SMOOTH'); m.iterations, m.factor = round(.12 / res), .5
    done = bpy.data.meshes.new_from_object(o.evaluated_get(bpy.context.evaluated_depsgraph_get()))
    bpy.data.objects.remove(o)
    done.polygons.foreach_set('use_smooth', [True] * len(done.polygons))
    return done

class Clouds:
    """Some heaps, used again and again."""
    def __init__(s, m, seeds=(1, 2, 3, 4), res=.035):
        s.m, s.heaps = m, [heap_of(seed, res=res) for seed in seeds]
    def one(s, at, size=1., kind=0, turn=0., flat=1., m=None):
        o = add(s.heaps[kind % len(s.heaps)], None, at, (0, 0, turn), (size, size, size * flat), smooth=False)
        if not o.data.materials: o.data.materials.append(s.m)
        o.pass_index = 1
        if m: o.material_slots[0].link = 'OBJECT'; o.material_slots[0].material = m
        return o
    def sea(s, x, y, z, step, size, seed=1, waves=.5, free=None, grow=0.):
        """Covers a stretch. `free`: where there is a hole."""
        r = random.Random(seed)
        v = y[0]
        while v < y[1]:
            k = 1 + (v - y[0]) * grow
            u = x[0] * k
            while u < x[1] * k:
                p, q = (u + r.uniform(-.4, .4) * step * k, v + r.uniform(-.4, .4) * step * k), size * k * r.uniform(.75, 1.3)
                if not free or not free(*p): s.one((*p, z - q * .3 + r.uniform(-.5, .5) * waves * k), q, r.randint(0, 9), r.uniform(0, 6.3), r.uniform(.8, 1.1))
                u += step * k
            v += step * k * .8

# ---- Developing what the camera saw

def passes(folder, samples, size, clear_=False):
    """Renders, and gives light, colour, surface and distance of every pixel. `clear_`: without a sky, and without clouds, whose plain colour would count twice."""
    s = bpy.context.scene
    s.render.engine = 'CYCLES'
    c = s.cycles
    c.samples, c.use_adaptive_sampling, c.adaptive_threshold, c.use_denoising = samples, True, .02, False
    c.max_bounces, c.diffuse_bounces, c.glossy_bounces, c.transmission_bounces, c.transparent_max_bounces = 8, 3, 2, 2, 12
    c.sample_clamp_indirect, c.sample_clamp_direct = 2, 12
    c.caustics_reflective = c.caustics_refractive = False
    c.pixel_filter_type, c.filter_width = 'BLACKMAN_HARRIS', 1.4
    s.render.resolution_x, s.render.resolution_y, s.render.resolution_percentage = *size, 100
    s.render.threads_mode, s.render.threads = 'FIXED', 7
    s.render.film_transparent = clear_
    s.view_layers[0].cycles.denoising_store_passes = True
    s.view_layers[0].use_pass_z = s.view_layers[0].use_pass_object_index = s.view_layers[0].use_pass_diffuse_color = True
    s.use_nodes = True
    t = s.node_tree
    t.nodes.clear()
    from_, to = t.nodes.new('CompositorNodeRLayers'), t.nodes.new('CompositorNodeOutputFile')
    to.base_path, to.format.file_format, to.format.color_depth = folder, 'OPEN_EXR', '32'
    names = {'Image': 'light', 'DiffCol' if clear_ else 'Denoising Albedo': 'colour', 'Denoising Normal': 'normal', 'Depth': 'depth', 'IndexOB': 'kind'}
    to.file_slots.clear()
    for a, b in names.items():
        to.file_slots.new(b)
        t.links.new(from_.outputs[a], to.inputs[b])
    s.render.filepath = folder + '/whole.png'
    bpy.ops.render.render(write_still=False)
    out = {}
    for name in names.values():
        file = next(f for f in os.listdir(folder) if f.startswith(name))
        i = bpy.data.images.load(f'{folder}/{file}')
        i.colorspace_settings.name = 'Non-Color'
        w, h = i.size
        p = np.empty(w * h * i.channels, np.float32); i.pixels.foreach_get(p)
        out[name] = p.reshape(h, w, i.channels)
    return out

def box_mean(p, r):
    for axis in (0, 1):
        q = np.concatenate([np.repeat(np.take(p, [0], axis), r + 1, axis), p, np.repeat(np.take(p, [-1], axis), r, axis)], axis).cumsum(axis, dtype=np.float64)
        n = p.shape[axis]
        p = ((np.take(q, range(2 * r + 1, 2 * r + 1 + n), axis) - np.take(q, range(n), axis)) / (2 * r + 1)).astype(np.float32)
    return p

def soften(p, size):
    for _ in range(3): p = box_mean(p, max(1, int(size)))
    return p

def denoise(got):
    """Light is mixed with that around it on the same surface; colours stay as sharp as they are."""
    light_, colour_, normal, depth = got['light'][..., :3], got['colour'][..., :3], got['normal'][..., :3], got['depth'][..., :1]
    colour_ = np.where(colour_.max(-1, keepdims=True) < .03, 1, colour_ + .02)
    q = light_ / colour_
    far = np.log(np.clip(depth, .1, 1e4))
    guide = np.concatenate([normal * 2.2, colour_ * 3.5, far * 6], -1).astype(np.float32)
    def shifted(p, y, x): return np.roll(p, (y, x), (0, 1))
    for i in range(4):
        step = 2 ** i
        grey = q.mean(-1, keepdims=True)
        near = box_mean(grey, 1)
        spread = np.sqrt(np.maximum(box_mean(grey * grey, 3) - box_mean(grey, 3) ** 2, 0)) * (1.3, 1.0, .8, .6)[i] + .004 + near * .015
        total, weight = q * 1., np.ones_like(grey)
        for y in (-2, -1, 0, 1, 2):
            for x in (-2, -1, 0, 1, 2):
                if not x and not y: continue
                k = (1, .66, .17)[abs(x)] * (1, .66, .17)[abs(y)]
                a, b = y * step, x * step
                d = ((shifted(guide, a, b) - guide) ** 2).sum(-1, keepdims=True) + ((shifted(near, a, b) - near) / spread) ** 2 * .6
                w = k * np.exp(-d)
                total += shifted(q, a, b) * w; weight += w
        q = total / weight
    # Where two things meet, no other pixel is like it: it only may not stand out from those around.
    p = q * colour_
    around = np.sort([shifted(p, y, x) for y in (-1, 0, 1) for x in (-1, 0, 1) if x or y], 0)
    return np.clip(p, around[1], around[-2])

def develop(got, name, look):
    """`look`: haze (colour, from, to, most), exposure, colours, bloom around what is bright, dark edge, air in the shade of clouds."""
    p = denoise(got)
    depth = got['depth'][..., :1]
    h, w = depth.shape[:2]
    # What is out of focus has no grain.
    cam = bpy.context.scene.camera
    circle = box_mean(cam['blur'] * w * np.abs(1 / cam['focus'] - 1 / np.clip(depth, .1, 1e4)), 2)
    for size in (1, 2, 4):
        k = np.clip(circle / size / 2.2 - 1, 0, 1)
        p = p * (1 - k) + soften(p * k, size) / np.maximum(soften(k, size), 1e-4) * k
    # Clouds have no edges, neither among themselves nor against the sky.
    airy = ((got['kind'][..., :1] > .5) | (depth > 5e3)).astype(np.float32)
    airy = np.clip(soften(airy, w / 960) * 4 - 3, 0, 1)
    p[..., 1:2] = np.where(airy > .5, np.minimum(p[..., 1:2], (p[..., :1] + p[..., 2:3]) / 2), p[..., 1:2])
    # Their shade is that of the air, whatever lies below.
    grey = p.mean(-1, keepdims=True)
    p = p + (grey * np.array((.90, .97, 1.13), np.float32) - p) * airy * np.clip((.92 - grey) / .3, 0, 1) * (depth < 5e3) * look.get('air', 0)
    for size in (w / 700, w / 330):
        p = p * (1 - airy) + soften(p * airy, size) / np.maximum(soften(airy, size), 1e-4) * airy
    # Nor do things far behind have sharp ones before them.
    rim = soften(airy, w / 960)
    rim = 4 * rim * (1 - rim) * np.clip(circle / 3 - 1, 0, 1)
    p = p * (1 - rim) + soften(p, w / 960) * rim
    if 'haze' in look:
        tint, near, far, most = look['haze']
        k = np.clip((np.log(np.clip(depth, .1, 1e4)) - math.log(near)) / math.log(far / near), 0, 1) * most * (depth < 5e3)
        dim = np.clip(circle / 3 - 1, 0, 1)
        k = k * (1 - dim) + soften(k, w / 960) * dim
        p = p * (1 - k) + np.array(rgb(tint), np.float32) * k
    p = p * look.get('exposure', 1.)
    if look.get('bloom', .08):
        bright = np.clip(p - .82, 0, 3)
        p = p + (soften(bright, w / 160) + soften(bright, w / 45)) * look.get('bloom', .08) * 2
    # Bright light bends towards white instead of being cut.
    over = np.maximum(p - .72, 0)
    p = np.minimum(p, .72) + .30 * (1 - np.exp(-over / .30))
    grey = (p * (.3, .55, .15)).sum(-1, keepdims=True)
    p = grey + (p - grey) * look.get('colours', 1.08)
    if 'edge' in look:
        y, x = np.mgrid[-1:1:h * 1j, -1:1:w * 1j]
        p = p * (1 - look['edge'] * np.clip((x * x * .8 + y * y * .9) - .45, 0, 1)[..., None])
    return printed(p, name)

def printed(p, name, alpha=1):
    """Light as an image shows it."""
    p = np.clip(p, 0, 1)
    p = np.where(p <= .0031308, p * 12.92, 1.055 * p ** (1 / 2.4) - .055)
    h, w = p.shape[:2]
    out = bpy.data.images.new(name, w, h, alpha=True)
    out.pixels.foreach_set(np.concatenate([p, np.broadcast_to(alpha, (h, w, 1))], -1).astype(np.float32).ravel())
    return out

# ---- Things that only the story has

def arc(x, y, r, a, b, n=12, flat=1.): return [(x + r * math.cos(t), y + r * math.sin(t) * flat) for t in np.linspace(a, b, n)]

class Drawing:
    """Flat shapes on paper, each over those before it."""
    def __init__(s, paper, w=1., h=.7): s.parts, s.level = [(rect(0, 0, w, h), -.012, 0, mat(paper, rough=.9, spec=.05))], 0
    def draw(s, outline, c):
        s.level += .00016
        s.parts.append((outline, 0, s.level, mat(c, rough=.9, spec=.05)))
    def stroke(s, points, w, c):
        for (x, y), (u, v) in zip(points, points[1:]):
            d = math.hypot(u - x, v - y) or 1; a, b = -(v - y) / d * w / 2, (u - x) / d * w / 2
            s.draw([(x - a, y - b), (u - a, v - b), (u + a, v + b), (x + a, y + b)], c)
            s.draw(disc(u, v, w / 2, 8), c)
    def puffs(s, puffs, c, rim, edge=.014):
        for x, y, r in puffs: s.draw(disc(x, y, r + edge, 20), rim)
        for x, y, r in puffs: s.draw(disc(x, y, r, 20), c)
    def done(s, name): return add(sheet(name, s.parts), None, smooth=False)

def card(old=False):
    """What Orlo drew: clouds lie on the kettle, and the lift is stuck. One unit wide, looks upwards."""
    paper, sky_, white_, cloud_, grass_, pot_, dark_, steel, red = ('#f0d69c', '#b3d3bd', '#fbeecb', '#cfc59c', '#93ab4c', '#ee9450', '#7a4a2c', '#7d6f58', '#cc4a36') if old else \
        ('#fffaf0', '#9fdcff', '#ffffff', '#a9bcec', '#8ed04e', '#ff8d4a', '#8a3f22', '#5d6b92', '#ef3f56')
    p = Drawing(paper)
    p.draw(rect(0, 0, .9, .6), sky_)
    p.draw([(-.45, -.3), (.45, -.3), (.45, -.2), *[(x, -.17 + .06 * math.cos(x * 5)) for x in np.linspace(.4, -.4, 12)], (-.45, -.2)], grass_)
    x, y = -.16, -.1
    for w, c in ((.06, dark_), (.036, pot_)): p.stroke([(x - .12, y - .02), (x - .21, y + .02), (x - .245, y + .13)], w, c)
    p.stroke(arc(x, y + .07, .155, .1, math.pi - .1, 16), .03, dark_)
    p.draw(arc(x, y, .178, 0, 2 * math.pi, 26, .74), dark_); p.draw(arc(x, y, .156, 0, 2 * math.pi, 26, .70), pot_)
    p.draw([*arc(x, y + .045, .125, 0, math.pi, 14, .62), (x - .125, y + .045)], grass_); p.stroke([(x - .13, y + .045), (x + .13, y + .045)], .016, dark_)
    p.draw(disc(x, y + .155, .036, 16), grass_)
    # the lift, and what is wrong with it
    x, y = .24, -.08
    p.stroke([(x - .1, y - .14), (x, y + .04), (x + .1, y - .14)], .03, dark_)
    p.draw(disc(x, y + .04, .105, 24), steel); p.draw(disc(x, y + .04, .075, 24), sky_)
    for k in range(3): p.stroke([(x - .08 * math.cos(k * 1.047), y + .04 - .08 * math.sin(k * 1.047)), (x + .08 * math.cos(k * 1.047), y + .04 + .08 * math.sin(k * 1.047))], .018, steel)
    p.stroke([(x - .115, y - .08), (x + .115, y + .16)], .042, red); p.stroke([(x - .115, y + .16), (x + .115, y - .08)], .042, red)
    p.puffs([(-.37, .2, .07), (-.28, .225, .085), (-.17, .21, .075), (-.07, .235, .085), (.04, .21, .075), (.14, .22, .08), (.24, .225, .07)], white_, cloud_)
    p.draw(rect(.375, .225, .17, .2), white_); p.draw(rect(.375, .225, .13, .16), red); p.draw(disc(.375, .22, .042, 14), white_)
    if old:
        for k in range(4): p.stroke([(u, .28 - k * .032 + .011 * math.sin(u * 40)) for u in np.linspace(.06, .4, 18)], .008, '#5a4a58')
        p.stroke(arc(-.02, .235, .075, 0, 2 * math.pi, 22), .009, '#5a4a58')
        for px, py, r in ((-.32, -.2, .07), (.1, -.24, .05)): p.stroke(arc(px, py, r, 0, 2 * math.pi, 20), .012, '#c9a35e')
        p.draw([(-.5, -.35), (-.38, -.35), (-.5, -.25)], '#c7a66a')
    return p.done('card')

def next_letter():
    """On its stamp is a mountain that has hiccups."""
    p = Drawing('#fffaf0')
    for i in range(14):
        x = -.46 + i * .0708
        for y in (-.325, .325): p.draw([(x - .03, y - .025), (x + .01, y - .025), (x + .03, y + .025), (x - .01, y + .025)], (letterfall.RED, letterfall.BLUE)[i % 2])
    for y, w in ((-.02, .30), (-.1, .36), (-.18, .22)): p.stroke([(-.42, y), (-.42 + w, y)], .022, '#8f9cc4')
    x, y = .2, .03      # the stamp
    p.draw(rect(x, y, .46, .48), '#ffffff')
    for i in range(8):
        for q in (-1, 1): p.draw(disc(x + q * .23, y - .21 + i * .06, .014, 8), '#d9dcf0'); p.draw(disc(x - .21 + i * .06, y + q * .24, .014, 8), '#d9dcf0')
    p.draw(rect(x, y, .38, .40), '#ffd36b')
    p.draw([(x - .19, y - .2), (x + .19, y - .2), (x + .19, y - .15), (x + .075, y + .035), (x - .075, y + .035), (x - .19, y - .15)], '#7a6fd0')
    p.draw([(x - .085, y + .075), (x - .04, y + .055), (x, y + .08), (x + .045, y + .055), (x + .085, y + .075), (x + .02, y + .165), (x - .02, y + .165)], '#ffffff')
    for k in (-1, 1):
        p.draw(disc(x + k * .05, y - .045, .026, 14), '#ffffff'); p.draw(disc(x + k * .05, y - .04, .015, 12), '#2b2350')
        p.draw(disc(x + k * .1, y - .085, .018, 12), '#ff9db8')
        p.stroke([(x + k * .115, y + .06), (x + k * .15, y + .09)], .014, '#e8425e'); p.stroke([(x + k * .115, y + .11), (x + k * .155, y + .15)], .014, '#e8425e')
    p.draw(disc(x, y - .095, .02, 14), '#2b2350')
    return p.done('letter to come')

def held(parent, build, at, looks, up=(0, 0, 1), size=1.):
    """Something flat in a hand: where it is, where its picture looks, where its upper edge is."""
    o = build()
    z = Vector(looks).normalized()
    y = (Vector(up) - z * Vector(up).dot(z)).normalized()
    o.parent = parent
    o.matrix_local = Matrix.Translation(at) @ Matrix((y.cross(z), y, z)).transposed().to_4x4() @ Matrix.Scale(size, 4)
    return o

def bag(letter=None):
    """Juna's tools: leather, brass, and a spanner that never quite fits."""
    leather, dark_, brass = mat('#b0673a', rough=.55, spec=.3), mat('#7d4426', rough=.55, spec=.3), mat('#ffc94a', rough=.3, metal=.4)
    prism([(-.3, 0), (.3, 0), (.31, .2), (.24, .3), (-.24, .3), (-.31, .2)], .3, (0, 0, 0), leather, .045)
    for x in (-.2, .2): box((.05, .315, .2), (x, 0, 0), dark_, .012)
    tube([(-.2, 0, .28), (-.17, 0, .42), (0, 0, .47), (.17, 0, .42), (.2, 0, .28)], .022, dark_)
    box((.5, .1, .035), (0, 0, .285), brass, .015)
    for x in (-.2, .2): ball(.022, (x, -.165, .19), brass)
    Juna().spanner(None, (-.06, .03, .33), (.1, -.5, .3), 1.5)
    limb([(.12, .02, .2), (.16, .02, .42)], [.022], mat('#e8425e', rough=.4))
    if letter: held(None, letter, (.09, -.10, .43), (-.06, -1, .16), (.13, 0, 1), .44)

def wisp(at, turn=0, feeling=None, pose='stand', up=0., size=1.):
    """The very small cloud; `at` is its middle."""
    w = Wisp()
    def build():
        root = w.build(pose, feeling=feeling, turn=0)
        for face in root.children[0].children:
            if face.type == 'EMPTY': face.rotation_euler = (-up, 0, 0)
    return put(build, Vector(at) - Vector((0, 0, .434 * size)), turn, size)

def meadow(height, across, deep, light_='#8fd44a', dark='#5db238', patches=None, blades=0, near=(0, 0), reach=4, size=.1, seed=1):
    """Ground, and grass around a place."""
    x, y = np.meshgrid(np.linspace(*across, 160), np.linspace(*deep, 160))
    z = np.vectorize(height)(x, y)
    m = mat(light_, rough=.95, spec=.05, noise_scale=.8, noise_to=dark) if patches is None else paint(1, .02)
    skin_over(np.stack([x, y, z], -1), m, cyclic=False, colours=None if patches is None else patches(x, y))
    if not blades: return
    r = random.Random(seed)
    places, normals = [], []
    for _ in range(blades):
        a, q = r.uniform(0, 6.283), reach * r.random() ** .75
        u, v = near[0] + math.cos(a) * q, near[1] + math.sin(a) * q
        s = size * r.uniform(.7, 1.3)
        places.append(((u, v, height(u, v) + s * .42), (r.uniform(-.5, .5), -1, r.uniform(.0, .35)), s, r.uniform(-.5, .5), r.random()))
        normals.append((r.uniform(-.2, .2), -.3, 1))
    cards(places, mat(light_, rough=.8, spec=.1, vary=.12, soft=.25, noise_scale=.8, noise_to=dark), 'blade', None, normals)

# ---- How it began

def steam(clouds, at, size=.2):
    for i in range(4): clouds.one(Vector(at) + Vector((.25, 0, 1)) * size * (i * 1.1 + i * i * .12), size * (.55 + i * .28), i, i * 1.3)

def sleeper(at, size=1., turn=0, look='sleep', tilt=-.1):
    """A large cloud with a face."""
    def build():
        balls = [((0, .25, .62), .56, .9), ((-.6, .2, .42), .42, .92), ((.62, .22, .44), .44, .92), ((-.3, .2, .98), .34, .95), ((.3, .24, 1.02), .36, .95), ((-.95, .1, .25), .27, .9), ((.98, .12, .26), .28, .9), ((0, .0, .35), .5, .8),
                 ((-1.3, .15, .2), .2, .9), ((1.32, .15, .2), .2, .9), ((-.5, .4, .7), .5, .9), ((.5, .4, .7), .5, .9)]
        o = letterfall.plush(balls, None, res=.03, m=wool())
        o.pass_index = 1
        letterfall.face(None, (0, -.40, .62), 2.3, look, up=tilt, apart=.115)
    return put(build, at, turn, size)

def begin_1():
    """Thirty years ago the clouds came down. One wrote a card; the other one knew why."""
    sky('#3f95ea', '#ffe9c9', '#b3c6fa', .95, -.02, .6, '#9fd0f7')
    shine('SUN', 3.1, '#ffe6bd', (.62, .6, -.56))
    hill = lambda x, y: .10 * math.sin(x * .5 + 1) + .06 * math.sin(y * .6) + .02 * max(0, y) ** 1.25 - .10 * math.sin(1) - max(0, y - 11) ** 2 * .2
    meadow(hill, (-16, 16), (-5, 15), blades=30000, near=(0, -1), reach=7, size=.075)
    g = lambda x, y: (x, y, hill(x, y))
    # who posts
    def holds(s, hands, body):
        held(body, card, hands[1].location + Vector((.20, -.085, .05)), (-.45, -1, .12), (0, .1, 1), .46)
    act(YoungOrlo, g(-1.34, -2.0), 38, {1: ((.28, -.29, .64), (.8, -.5, .1), (.3, .7, .6), 'fist'), -1: ((-.24, -.16, .78), (.2, -.1, 1), (-.4, .6, .2), 'open')},
        'surprised', (.25, .05, .10), holds=holds, face=dict(gaze=(.25, .4), frown=-.7))
    def box_():
        letterfall.pillar(empty(), 1.3)
        for o in list(bpy.data.objects):
            if o.type == 'MESH' and o.data.name.startswith('letter'): bpy.data.objects.remove(o)
    put(box_, g(-.34, -1.8), -24)
    # who knows
    def winch():
        kettle_rock.winch(True)
        lever = next(o for o in bpy.data.objects if o.type == 'EMPTY' and (o.location - Vector((.84, -.34, .1))).length < .01)
        lever.scale = 1.7, 1.7, 1.7
        kettle_rock.bow((1.02, -.24, .72), .95, mat('#ff5f86', rough=.5), empty(turn=-30), 14)
    put(winch, g(1.02, .35), 4, .95)
    act(Agatha, g(2.3, -.5), -12, {1: ((-.05, -.345, .718), (-.04, .10, 1), (.2, -1, .1), 'point'), -1: ((-.36, -.02, .60), (-.9, .1, .1), (-.2, .2, 1), 'loose')}, 'thinking', (.04, .08, .05), face=dict(gaze=(-.1, -.1), w=.03, curve=.012))
    # the island
    put(lambda: kettle_rock.kettle(True), g(-.6, 7.6), 0, 1.1)
    put(houses.cottage, g(-5.0, 5.2), 10)
    for f, x, y, s in ((nature.tree, -3.3, 3.0, 1), (nature.tree_blossom, 5.4, 5.0, 1.1), (nature.pine, -8.4, 7, 1.4), (nature.tree_gold, 3.4, 8.2, 1.2)): put(f, g(x, y), 0, s)
    for f, x, y in ((nature.flowers_2, -2.2, -1.4), (nature.flowers_3, .35, -1.5), (nature.flowers_1, 1.05, -1.7), (nature.flowers_4, -.35, .1), (nature.flowers_2, 1.75, -1.6), (nature.flowers_3, -2.4, .6), (nature.flowers_1, -1.2, 2.4)): put(f, g(x, y))
    # what comes down
    c = Clouds(wool(glow=.2, deep='#c9d4ff'), (1, 2, 3), .05)
    for x, y, z, s, k in ((-15, 17, 1.4, 3.4, 1), (-10, 19, .9, 3.2, 2), (-5.5, 20, .4, 2.6, 0), (7, 19, .8, 3, 1), (12, 18, 1.2, 3.4, 0), (17, 17, 1.6, 3.4, 2), (-7, 11, 5.2, 2.7, 0), (-3.0, 12, 6.3, 2.9, 1), (7.2, 11, 5.2, 2.7, 0), (-9.5, 7.5, 4.6, 2, 2), (9.5, 6, 3.9, 1.6, 2), (-4.9, 6.2, 4.3, 1.2, 1)): c.one((x, y, z), s, k, x)
    sleeper((3.35, 7.6, 3.75), 1.6, -8); sleeper((-4.75, 4.6, 2.15), .75, 12); sleeper((5.35, 5.9, 2.1), .7, -14)
    put(lambda: letterfall.little(empty(), 'sleep'), (4.3, 5.4, 2.7), 4, 1.7)
    steam(c, (-3.2, 7.2, 3.25), .25)
    look((0, -5.2, 1.35), (.05, 2, 1.55), 30, .016, (0, -1.2, 1))
    return dict(haze=('#dcebff', 8, 60, .35), edge=.1, air=.7)

def begin_2():
    """Thirty years later the card arrives."""
    sky('#ffe9c9', '#ffd9a0', '#7f8fd0', .34)
    shine('AREA', 85, '#ffcf8a', at=(-2.2, -2.2, 3.4), to=(.2, -.6, .8), size=.8)
    shine('AREA', 26, '#9fc4ff', at=(3.4, -2.5, 2.2), to=(.4, 0, .8), size=1.6)
    shine('POINT', 22, '#ffb45e', at=(1.9, 1.0, 1.75), size=.1)
    shine('AREA', 13, '#ffe0b4', at=(-.9, -2.9, 1.5), to=(.6, -.95, .95), size=.8)
    shine('SPOT', 150, '#fff0c8', at=(-.9, -3.6, 2.6), to=(-.28, -1.75, .93), size=.15).data.spot_size = .42
    wall = mat('#8a5f46', dark='#5d3f3c', z=(0, 2.6), vary=.1, rough=.8)
    for i in range(26): box((.33, .08, 3.6), (-4.2 + i * .335, 1.9, -.2), wall, .02)
    box((12, 8, .1), (0, -1, -.1), mat('#7a5140', rough=.8))
    box((12, .1, 4), (0, 2.0, -.2), wall)
    # the bench and what hangs over it
    top = mat('#c08a58', rough=.6, noise_scale=6, noise_to='#a87346')
    box((3.0, .8, .09), (2.1, 1.3, .72), top, .02)
    for x in (.8, 3.3): box((.12, .6, .72), (x, 1.3, 0), top, .02)
    for i, (x, z, r, n) in enumerate(((.6, 1.75, .22, 12), (.98, 2.02, .15, 9), (2.5, 1.9, .3, 14))): kettle_rock.cog(r, n, .06, (x, 1.8, z), (kettle_rock.brass(), kettle_rock.copper())[i % 2])
    for i in range(4): Juna().spanner(None, (1.4 + i * .2, 1.8, 1.75), (0, 3.14, 0), 1.3 + .25 * i)
    put(bag, (1.55, 1.2, .81), -14, .9)
    tube([(2.35, 1.35, .8), (2.35, 1.4, 1.25), (2.2, 1.3, 1.5)], .03, kettle_rock.brass()); cyl(.16, .16, (2.17, 1.28, 1.36), mat('#3fb3a0', rough=.4), r2=.05); ball(.07, (2.17, 1.28, 1.36), mat('#fff0c0', emit=6))
    shine('POINT', 16, '#ffb45e', at=(2.17, 1.2, 1.25), size=.08)
    # the pipe through which all post comes, some day
    copper, brass = kettle_rock.copper(), kettle_rock.brass()
    tube([(-1.5, 1.3, 3.3), (-1.5, 1.25, 2.55), (-1.42, .9, 2.1), (-1.25, .5, 1.85)], .3, copper)
    d = Vector((.17, -.4, -.25))
    e = empty((-1.24, .48, 1.84)); e.rotation_euler = d.to_track_quat('Z', 'Y').to_euler()
    tube([(math.cos(a) * .31, math.sin(a) * .31, 0) for a in np.linspace(0, 2 * math.pi, 25)[:-1]], .055, brass, parent=e, cyclic=True); cyl(.29, .02, (0, 0, -.01), mat('#3a2420', rough=1), parent=e)
    kettle_rock.ring((-1.49, 1.2, 2.45), (0, .1, 1), .34, .08, brass)
    # thirty years of post
    letterfall.heap([((-2.1, .9, .2), 1.15, .95), ((-1.2, .4, .0), .9, .7), ((-.3, .75, -.1), .75, .7), ((-2.3, -.6, -.1), .85, .7), ((1.1, .5, -.2), .6, .7)], 900, .3, 2, inner='#b89a8a')
    r = random.Random(5)
    for i in range(24):
        t = r.random()
        letterfall.lay((-1.2 + .9 * t + r.uniform(-.3, .3) * (.4 + t), (.45 - 1.3 * t) + r.uniform(-.2, .2), 1.8 + .25 * t - 1.2 * t * t + r.uniform(-.15, .15)), (r.uniform(-1, 1), -1, r.uniform(-.3, 1)), .27, r.uniform(-2, 2), letterfall.ALL[i % 13])
    act(Juna, (.62, -.95, -.04), -26, {-1: ((-.25, -.34, .58), (-.25, -1, .25), (.1, -.2, -1), 'open'), 1: ((.27, -.16, .62), (.1, -.5, .6), (1, 0, .1), 'fist')},
        'surprised', (-.02, .06, -.12), face=dict(gaze=(-.32, .0), w=.02, open=.034), holds=lambda s, hands, body: s.spanner(body, hands[1].location + Vector((.0, -.03, .07)), (-.25, .28, .25), 1.5))
    held(None, lambda: card(True), (-.28, -1.75, .93), (.14, -1, .14), (-.2, 0, 1), .47)
    # somebody has lived behind it
    tube([(-.09, -1.79, .80), (-.09, -1.79, .66)], .0015, mat('#ffffff', emit=.3)); ball(.017, (-.09, -1.79, .645), mat('#4a3550', rough=.4))
    for k in (-1, 1):
        ball(.0055, (-.09 + k * .006, -1.805, .649), mat('#ffffff', emit=.5), detail=2)
        for i in range(4): tube([(-.09, -1.79, .647), (-.09 + k * .026, -1.79, .668 - i * .006), (-.09 + k * .034, -1.79, .648 - i * .009)], .0016, mat('#4a3550'), res=3)
    look((0, -3.7, 1.08), (-.02, 0, .93), 38, .014, (.3, -1.3, 1))
    return dict(edge=.3, bloom=.12, exposure=1.15)

def begin_3():
    """She has come. There must be an island somewhere."""
    sky('#4f9af0', '#fff0d0', '#a9c0f6', .7, -.05, .6, '#b5dcfb')
    shine('SUN', 2.7, '#ffe2b0', (-.62, .25, -.42))
    c = Clouds(wool(), (1, 2, 3, 4), .05)
    c.sea((-14, 14), (2.6, 60), -1.7, 2.2, 1.9, 3, free=lambda x, y: math.hypot(x - 2.6, y - 11) < 2.2, grow=.03)
    put(lambda: kettle_rock.kettle(False), (2.6, 11, -2.6), -8, 1.6)
    for x, y, s, t in ((.9, 3.2, .62, 10), (4.6, 5.4, .8, -18)): sleeper((x, y, -.75), s, t, tilt=-.35)
    # the ferry and her gangway
    put(lambda: kettle_rock.ferry(True), (-2.75, .9, -.62), 84, 1.35)
    things.planks(None, (-.1, -3.4, -.1), 1.3, 3.3, 16, things.wood(things.PALE))
    rope = mat('#f3e2bd', rough=.9)
    for x in (-.72, .52):
        for y in (-2.3, -.2): cyl(.045, .62, (x, y, -.1), things.wood(), bevel=.015); ball(.06, (x, y, .53), kettle_rock.brass())
        tube([(x, -3.6, .5), (x, -3, .38), (x, -2.3, .48)], .02, rope); tube([(x, -2.3, .48), (x, -1.2, .33), (x, -.2, .48)], .02, rope)
    def holds(s, hands, body): held(body, lambda: card(True), hands[-1].location + Vector((-.06, -.03, .14)), (-.1, 1, .1), (0, 0, 1), .42)
    act(Juna, (-.22, -1.6, -.04), 168, {-1: ((-.36, -.24, .80), (-.1, -.4, .8), (-.2, .6, .2), 'point'), 1: ((.24, -.04, .4), (0, -.2, -1), (1, 0, 0), 'loose')}, '', (.04, .0, -.45), holds=holds)
    put(bag, (.26, -1.5, -.04), 12, .85)
    look((.5, -5.1, 1.6), (.5, 4, .33), 34, .012, (-.2, -1.6, 1))
    return dict(haze=('#fbe9d6', 10, 120, .5), edge=.1)

# ---- How it went on

def isle(at, r, light_='#8fd44a', dark='#5db238', seed=1, rock='#b98a6c', deep='#7d5f70'):
    """A piece of land in the sky. Gives the height of its meadow."""
    q = random.Random(seed)
    edge = lambda a: r * (1 + .1 * math.sin(a * 2 + seed) + .07 * math.sin(a * 3 + seed * 2) + .03 * math.sin(a * 7))
    def build():
        a, k = np.linspace(0, 2 * math.pi, 97)[:-1], np.linspace(0, 1, 24)[:, None]
        e = np.array([edge(t) for t in a]) * k
        z = .09 * r * (1 - k ** 2) + .03 * r * np.sin(e * 2 / r * 2 + a * 2) * (1 - k ** 4)
        skin_over(np.stack(np.broadcast_arrays(np.cos(a) * e, np.sin(a) * e, z), -1)[::-1], mat(light_, rough=.95, spec=.05, noise_scale=1.2, noise_to=dark))
        m = mat(rock, dark=deep, z=(-.8 * r, 0), rough=.9, vary=.1)
        for row in range(5):
            n = int(30 - row * 4)
            for i in range(n):
                t = (i + row * .5) * 2 * math.pi / n
                w = edge(t) * (.97 - .17 * row)
                blob(r * .13, (math.cos(t) * w, math.sin(t) * w, -r * (.07 + .13 * row)), m, (1, 1, .85), q.randint(0, 99), .25, detail=3)
        ball(r * .8, (0, 0, -r * .66), m, (1, 1, .7))
    put(build, at)
    return lambda x, y: (at[0] + x, at[1] + y, at[2] + .09 * r * (1 - (x * x + y * y) / r / r))

def deck(high=.34):
    """Where one leans on the rail of the ferry."""
    things.planks(None, (0, -2.6, -.1), 7, 3.0, 16, things.wood(things.PALE))
    tube([(-5, .42, high + .03), (0, .46, high), (5, .42, high + .03)], .045, kettle_rock.copper())
    for x in np.arange(-4.2, 4.3, .42): cyl(.026, high + .05, (x, .44, -.06), mat('#fffaf0', rough=.5))

def end_1():
    """Somebody came along."""
    sky('#2f86e6', '#d9f1ff', '#b3caf8', .9, -.18, .75, '#86c8fb')
    shine('SUN', 3.3, '#fff0cf', (.55, .5, -.62))
    # the islands lie open
    g = isle((1.5, 11.6, -1.25), 4.7, seed=2)
    put(lambda: kettle_rock.kettle(True), g(-1.3, 1.4), 0, .85)
    put(lambda: kettle_rock.winch_house(True), g(2.0, 1.2), 0, .85)
    put(lambda: kettle_rock.winch(True), g(1.5, -1.7), 0, .8)
    for f, x, y, s in ((nature.tree, -3.7, .2, 1), (nature.tree_blossom, 3.9, -.4, 1), (nature.tree_gold, .4, 3.2, 1.1), (nature.pine, -3.3, 2.4, 1.1), (nature.bush_roses, 3.0, -2.2, 1.1), (nature.flowers_3, -2.6, -2.2, 1.5), (nature.flowers_2, .4, -2.6, 1.5)): put(f, g(x, y), 0, s)
    for who, x, y, t in ((Pip, -.55, -3.2, -8), (Orlo, -1.35, -2.9, 0), (Biscuit, .3, -3.4, -20)): put(lambda: who().build('wave', turn=0), g(x, y), t, 1.15)
    g = isle((11.0, 24, -.2), 5, '#f7f7fd', '#dfe4fa', 4, '#b9a9c4', '#7f7aa8')
    put(lambda: letterfall.lift(True), g(-.8, -.8), 0, 1.4); put(lambda: letterfall.post_office(True), g(2.0, 1.4), 0, 1.2)
    for f, x, y in ((letterfall.letter_tree, -2.9, .6), (letterfall.folded_pine, -1.4, 2.6), (letterfall.folded_pine, 3.4, -1)): put(f, g(x, y), 0, 1.3)
    c = Clouds(wool(glow=.15), (1, 2, 3), .05)
    for x, y, z, s, k in ((-14, 34, 9, 4, 0), (12, 36, 11.5, 3.6, 2), (26, 44, 10, 5, 0), (-20, 44, 2, 5, 2), (-9, 26, -9, 4, 1), (20, 40, -9, 5, 2), (5, 34, -12, 5, 0), (-7, 15, -5, 2.2, 1)): c.one((x, y, z), s, k, x)
    sleeper((-2.2, 24, 5.6), 2.3, 4, 'happy'); sleeper((7.4, 20, 5.2), 1.4, -10, 'happy')
    deck()
    act(Juna, (-.88, -1.25, -.02), 30, {1: ((.30, -.20, .56), (.5, -.8, .2), (0, 0, 1), 'loose'), -1: ((-.24, -.03, .4), (0, -.2, -1), (-1, 0, 0), 'loose')}, 'happy', (-.06, .1, .3), face=dict(gaze=(.4, -.2), w=.05, open=.034))
    wisp((-.30, -1.42, .69), -18, 'happy', 'hold', .05, 1.)
    put(bag, (-1.42, -.35, -.02), 15, .9)
    look((0, -3.95, 1.2), (.15, 3, 1.02), 33, .006, (-.7, -1.3, 1))
    return dict(haze=('#d3e9ff', 12, 90, .5), edge=.08, colours=1.12)

# ---- Nightlight

def night_1():
    """Very far up, and very dark."""
    sky('#10153f', '#3d43a0', '#4a58c0', .30, -.06, .5)
    shine('SUN', .95, '#a9b6ff', (.5, .35, -.6), angle=12)
    u = lambda x, y: ((x + .25 * np.sin(y * .9)) / 1.25 + .5, (y + .25 * np.sin(x * .8)) / 1.25)
    base = lambda x, y: .10 * math.sin(x * 1.1) + .07 * math.sin(y * 1.2 + 1) + .05 * max(0, y) ** 1.3 - .06
    def hill(x, y):
        a, b = u(x, y)
        return base(x, y) + .10 * (abs(math.sin(math.pi * a)) * abs(math.sin(math.pi * b))) ** .4 - .09
    dyes = np.array([rgb(c) for c in ('#6f74e0', '#8a64d2', '#5b86d8', '#a06cc4', '#5f66cf', '#4f90b8', '#7f7ae6')])
    def patches(x, y):
        a, b = u(x, y)
        return dyes[((np.floor(a) * 3 + np.floor(b) * 5) % 7).astype(int)]
    meadow(hill, (-11, 11), (-5, 14), patches=patches)
    g = lambda x, y: (x, y, hill(x, y) + .02)
    for k in range(-9, 10):
        for s in (-.07, .07):
            seam([g(k * 1.25 - .625 + s - .25 * math.sin(t * .9), t) for t in np.linspace(-4, 9, 150)], '#e6dcff', .011, .08, .06)
            seam([g(t, k * 1.25 + s - .25 * math.sin(t * .8)) for t in np.linspace(-7, 7, 150)], '#e6dcff', .011, .08, .06)
    put(lambda: nightlight.great_lamp(0), g(2.1, 7.4), 0, .78)
    put(lambda: nightlight.cosy(False), g(-2.35, 5.4), 0, 1.)
    for f, x, y, s in ((nightlight_ground.wool_tree_plum, -2.5, 1.5, 1.1), (nightlight_ground.pom_tree_teal, 3.1, 1.5, 1.1), (nightlight_ground.knit_pine_teal, 4.6, 3.2, 1.3), (nightlight_ground.pom_bush_1, 1.75, -.1, 1), (nightlight_ground.button_flowers_1, .75, -1.0, 1), (nightlight_ground.yarn_ball, -1.75, -.2, .9), (nightlight_ground.pom_bush_2, -3.2, -.2, 1)): put(f, g(x, y), 0, s)
    for x, y in ((1.1, 1.2), (1.9, 3.4), (1.35, 5.4)): put(nightlight_ground.lantern_post, g(x, y), 0, .95)
    shine('POINT', 15, '#ffae52', at=(.42, -1.75, .42), size=.12)
    c = Clouds(wool('#7f86d8', '#2a2f80', .05), (1, 2, 3), .06)
    for x, y, z, s, k in ((-13, 19, 2.6, 3.4, 0), (-6.5, 21, 2.3, 3.2, 1), (.5, 22, 2.2, 3, 2), (7.5, 21, 2.4, 3.4, 0), (14, 19, 2.8, 3.4, 1), (-8, 20, 8.2, 2.2, 2), (9, 22, 9, 2.4, 1)): c.one((x, y, z), s, k, x)
    def holds(s, hands, body):
        p = hands[1].location + Vector((0, -.02, -.19)); iron = mat('#4a4f66', rough=.4)
        cyl(.06, .13, p, mat('#ffdf9a', emit=4), r2=.066, n=8, parent=body); cyl(.085, .06, p + Vector((0, 0, .13)), iron, r2=.012, n=8, parent=body); cyl(.075, .018, p - Vector((0, 0, .018)), iron, n=8, parent=body)
        for way, watts in (((.02, -.14, .05), 9), ((.16, .05, .05), 15), ((.05, -.05, -.12), 9)):
            o = shine('POINT', watts, '#ffae52', at=p + Vector(way), size=.07); o.parent = body
    act(Juna, (-.42, -1.75, .02), 34, {1: ((.32, -.29, .80), (.3, -.5, .6), (.2, .6, .4), 'fist'), -1: ((-.25, -.06, .42), (0, -.2, -1), (-1, 0, 0), 'loose')}, 'surprised', (.06, .03, .2), holds=holds, face=dict(gaze=(.35, .15), w=.018, open=.026))
    wisp((.34, -1.78, .99), 12, 'surprised', 'work', .0, .95)
    look((.3, -4.7, 1.3), (.4, 2, 1.28), 33, .014, (-.3, -1.8, 1))
    return dict(edge=.3, bloom=.2, exposure=1.25, colours=.95)

def night_2():
    """Good night."""
    sky('#1c2468', '#f0a884', '#6a74d0', .45, -.04, .42, '#5a5fc0')
    shine('SUN', 2.0, '#ffb59a', (.45, -.6, -.3), angle=6)
    shine('SUN', .8, '#b9a6ff', (.35, .7, -.5), angle=14)
    c = Clouds(wool('#e6e2ff', '#8f93e6'), (1, 2, 3, 4), .05)
    c.sea((-16, 16), (5.5, 110), -2.4, 2.6, 2.2, 5, free=lambda x, y: math.hypot(x - 1.35, y - 7) < 1.6, grow=.03)
    put(lambda: nightlight.mother(2), (1.2, 7.2, -.75), -6, 1.0, lamps=.25)
    for x, y, z, s, k in ((-.6, 6.4, -1.75, 1.3, 0), (1.4, 5.9, -1.9, 1.4, 1), (3.1, 6.6, -1.7, 1.3, 2)): c.one((x, y, z), s, k, x)
    # one warm dot
    g = isle((-5.4, 40, 1.1), 2.7, '#6f6fd0', '#8a6fc8', 3, '#8a7ac0', '#5a5aa8')
    put(lambda: nightlight.great_lamp(2), g(0, 0), 0, 1.2, lamps=1)
    shine('POINT', 1200, '#ffae52', at=(-5.4, 38.0, 5.2), size=.6)
    r = random.Random(8)
    for i in range(70): ball(r.uniform(.10, .34), (r.uniform(-105, 105), 190, 24 + 52 * r.random() ** .8), mat('#fff3d6', emit=1.6), detail=2)
    deck()
    put(lambda: bag(next_letter), (.78, -2.1, .56), -12, 1.0)
    box((.9, .6, .6), (.85, -2.1, -.04), things.wood(), .03)
    act(Juna, (-1.2, -.6, -.02), 164, {1: ((.20, -.30, .44), (-.3, -1, -.1), (0, 0, 1), 'loose'), -1: ((-.33, -.14, .86), (-.3, 0, 1), (0, 1, .1), 'open')}, 'happy', (.02, .05, -.45))
    shine('AREA', 22, '#ffcf9a', at=(2.2, -4.6, 2.6), to=(.8, -2, .7), size=1)
    look((0, -4.4, 1.35), (.02, 4, 1.0), 33, .006, (-.2, -1.4, 1))
    return dict(haze=('#c99ac0', 16, 200, .3), edge=.2, bloom=.2, exposure=1.1)

SCENES = {scene.__name__: scene for scene in (begin_1, begin_2, begin_3, end_1, night_1, night_2)}

if __name__ == '__main__':
    names, samples, draft = sys.argv[sys.argv.index('--') + 1:], 48, 0
    while names and names[0].startswith('-'):
        o = names.pop(0)
        if o[:2] == '-d': draft, samples = int(o[2:] or 4), 20
        else: samples = int(o[2:])
    for name in (SCENES if names == ['all'] else names):
        start = time.time()
        clear()
        how = SCENES[name]() or {}
        built = time.time()
        with tempfile.TemporaryDirectory() as folder:
            got = passes(folder, samples, [n // (draft or 1) for n in SIZE])
            shot = time.time()
            picture = develop(got, name, how)
            if draft:
                picture.filepath_raw, picture.file_format = f'{tempfile.gettempdir()}/comic_{name}.png', 'PNG'
                picture.save()
            else: make.write(picture, 'comic_' + name, 97)
        print(f'{name}: {built - start:.0f} + {shot - built:.0f} + {time.time() - shot:.0f} s', flush=True)
