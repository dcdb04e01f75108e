"""What only scenes need: Patience's nightcap by itself, a pink thread, the great lamp's ray, rain for one person."""
from nightlight import *
from cloth import _nodes

PINK, ROSY = '#ff86b0', '#e8457f'
DARK[PINK] = ROSY

# ---- Patience without her cap, and the cap: both lie exactly where they do in 310_0

def cap():
    """What wears it is there, but not seen: it throws its light and its shadow."""
    patience(False)
    for o in bpy.context.scene.objects:
        if o.type in ('MESH', 'CURVE', 'FONT'): o.name, o.visible_camera = '_' + o.name, False
        elif o.type == 'LIGHT': o.hide_render = True
    for m in bpy.data.materials:
        if 'night' in m: del m['night']
    import kettle_rock
    bedcap(empty((0, 0, .42), kettle_rock.FERRY_TURN))

# ---- The thread. Each piece leads from its place to one unit on its right, and goes on there: laid in a row, one sees no joint

R, BEYOND, TWISTS = .026, .045, 6

def pink(low=-.05): return mat(PINK, dark=ROSY, z=(low, low + .085), rough=.95, spec=.04, emit=.3)

def plied(points, twists=TWISTS, beyond=(BEYOND, BEYOND), seed=1, m=None):
    """Two strands wound around each other, and what stands off them."""
    p, length = smooth_line(points, 40 * twists)
    t = np.arange(len(p)) / (len(p) - 1) * twists
    before, after = (np.linspace(0, b, 9)[1:] for b in beyond)
    p = np.concatenate([p[0] - before[::-1, None] * (1, 0, 0), p, p[-1] + after[:, None] * (1, 0, 0)])
    t = np.concatenate([-before[::-1] * TWISTS, t, twists + after * TWISTS]) * 2 * math.pi
    d = np.gradient(p, axis=0); d /= np.linalg.norm(d, axis=1)[:, None] + 1e-9
    side = np.cross(d, (0, 0, 1)); side /= np.linalg.norm(side, axis=1)[:, None] + 1e-9
    up = np.cross(side, d)
    m = m or pink()
    for k in (0, math.pi):
        tube([tuple(q) for q in (p + R * (np.cos(t + k)[:, None] * side + np.sin(t + k)[:, None] * up))[::4]], R * 1.15, m, res=2)
    r = random.Random(seed)
    for _ in range(round(length * 34)):
        i = r.randrange(10, len(p) - 10); a = r.uniform(0, 6.28)
        out = Vector(math.cos(a) * side[i] + math.sin(a) * up[i]); at = Vector(p[i])
        tube([at + out * R * 1.6, at + out * R * 2.6 + Vector(d[i]) * r.uniform(-.02, .02), at + out * R * r.uniform(2.2, 3.2) + Vector(d[i]) * r.uniform(-.05, .05)], .0035, m, res=3)

def taut(): plied([(0, 0, 0), (.5, 0, 0), (1, 0, 0)])
def slack(): plied([(0, 0, 0), (.09, 0, 0), (.28, -.17, 0), (.5, -.02, 0), (.7, .17, 0), (.9, .01, 0), (1, 0, 0)], 9, seed=2)
def loop(): plied([(0, 0, 0), (.14, -.01, 0), (.46, -.13, 0), (.74, .02, .01), (.66, .24, .03), (.43, .24, .05), (.36, .03, .06), (.56, -.13, .05), (.86, -.02, 0), (1, 0, 0)], 14, seed=3)

def chewed():
    """What hangs out of a mouth. Its place is where the lips hold it."""
    m = pink(-.45)
    plied([(0, 0, .03), (.035, 0, -.03), (.05, 0, -.13), (.02, 0, -.23), (.045, 0, -.31)], 3, (0, 0), 4, m)
    for i in range(7):
        a = (i - 3) * .3
        tube([(.04, 0, -.29), (.045 + math.sin(a) * .04, -.01, -.34), (.05 + math.sin(a) * .1, -.01 + .02 * (i % 2), -.385 + abs(a) * .035)], .009, m, r2=.004)

# ---- Rain

def wet():
    """Bright where one looks into it, blue at its rim: by day and by night one sees where it ends."""
    m = mat('#2a7fe8', rough=.08, spec=.6, coat=.6).copy(); t, p = _nodes(m)
    w, r = t.nodes.new('ShaderNodeLayerWeight'), t.nodes.new('ShaderNodeValToRGB')
    w.inputs[0].default_value = .5
    r.color_ramp.elements[0].color, r.color_ramp.elements[1].color = (*rgb('#a9ebff'), 1), (*rgb('#1a56cc'), 1)
    r.color_ramp.elements[0].position, r.color_ramp.elements[1].position = .1, .66; r.color_ramp.elements.new(.3).color = (*rgb('#41b2ff'), 1)
    t.links.new(w.outputs['Facing'], r.inputs[0]); t.links.new(r.outputs[0], p.inputs['Base Color']); t.links.new(r.outputs[0], p.inputs['Emission'])
    p.inputs['Emission Strength'].default_value = .42
    return m

def gleam(at, r, wide=1.): ball(r, at, mat('#ffffff', emit=1.2), (wide, .5, 1.25), (0, -.5, 0))

def raindrop():
    turned([(.002, .155), (.016, .12), (.045, .05), (.075, -.015), (.074, -.07), (.045, -.108), (.002, -.118)], wet())
    gleam((-.034, -.075, -.008), .017); gleam((.03, -.06, -.07), .009)

def splash(late):
    """It lands with a crown, and leaves a ring."""
    m = wet()
    if late: ring(.12, .013, (0, 0, .01), m); ring(.05, .011, (0, 0, .01), m)
    else:
        turned([(.09, 0), (.07, .022), (.05, .03), (.002, .024)], m)
        for a, far, high in ((-1.0, .1, .1), (-.45, .07, .15), (.1, .02, .19), (.6, .08, .14), (1.1, .11, .085)):
            x = math.sin(a) * .05
            tube([(x, -.01, .01), (x + far * math.sin(a) * .4, -.012, high * .5), (x + far * math.sin(a), -.014, high)], .024, m, r2=.007)
    for x, z, r in ((-.17, .09, .02), (.14, .17, .024), (.2, .05, .014)) if late else ((-.14, .16, .021), (.1, .215, .025), (.175, .12, .015)):
        ball(r, (x, -.02, z), m, (1, 1, 1.2), (0, x * 2, 0)); gleam((x - r * .3, -.02 - r, z + r * .3), r * .3)

# ---- The great lamp's ray: painted, as it has no body. It begins at its place, and shines to the right

def lamp_ray():
    w, h = 640, 240
    b, a = np.mgrid[0:h, 0:w].astype(np.float32)
    x, y = (a + .5 - 10) / (w - 10), np.abs(b + .5 - h / 2) / (h / 2)
    far = np.clip(x, 0, 1)
    across = np.clip(1 - y / (.13 + .85 * far), 0, 1)         # 0 at its edge
    soft = 1 - (1 - across) ** 2.4
    along = np.clip((x + .016) / .05, 0, 1) * np.clip((1 - x) / .75, 0, 1) ** 1.15 * (.7 + .3 * np.exp(-far * 5))
    edge = np.clip(across * 3.2, 0, 1); edge = edge * edge * (3 - 2 * edge)
    alpha = soft * edge * (.72 + .28 * across) * along
    return np.concatenate([np.ones((h, w, 3)), np.clip(alpha, 0, 1)[..., None]], -1)

# ---- What the mother cloud's arms close around. All of it lies where it does in 309_2, and turns about its own place

def with_her(place, make):
    """As large as she is there, and leaning with her."""
    e = empty(); e.scale = (.9,) * 3
    b = empty((0, 0, .1), 0, e); b.rotation_euler = (0, -.05, 0)
    make(b)
    bpy.context.view_layer.update()
    at = b.matrix_world @ Vector(place)
    print(f'{at.x:.3f}, {at.y * BACK + at.z * UP:.3f} from her foot')
    return at

def arm(side): return with_her(EMBRACE[side][0], lambda b: large_arm(EMBRACE[side], [.29, .3, .29, .25], b))

def small_one():
    import letterfall
    def make(b):
        c = empty((0, -1.4, .92), 0, b, 2.25); c.rotation_euler = (.1, -.1, 0)
        letterfall.little(c, 'happy')
    return with_her((0, -1.4, 1.37), make)

LOOKS = {
    'mother_sees': lambda: mother(3), 'mother_arm_left': lambda: arm(0), 'mother_arm_right': lambda: arm(1), 'small_one': small_one,
    '310_0_bare': lambda: patience(False), '310_0_cap': cap, 'thread_taut': taut, 'thread_slack': slack, 'thread_loop': loop, 'thread_end': chewed,
    'raindrop': raindrop, 'raindrop_splash1': lambda: splash(False), 'raindrop_splash2': lambda: splash(True),
}

def __getattr__(name):
    if name not in LOOKS: raise AttributeError(name)
    return LOOKS[name]

OPTIONS = {'310_0_bare': dict(VIOLET), '310_0_cap': dict(shadow=False, **VIOLET)}
OPTIONS |= {name: dict(shadow=False, ground=False, pixels=200, grain=.5) for name in LOOKS if name.startswith('thread')}
OPTIONS |= {name: dict(shadow=False, list='embrace', **VIOLET) for name in ('mother_sees', 'mother_arm_left', 'mother_arm_right', 'small_one')}
OPTIONS |= {name: dict(shadow=False, ground=False, pixels=320, list=None) for name in LOOKS if name.startswith('rain')}   # effects.jsonc is written by hand
