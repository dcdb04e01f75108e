"""What a player holds, finds and buys: blender -b -P content/art/models/items.py -- [-sSAMPLES] all | NAME...
Then: dotnet run --project tools/ContentBuilder -- art items collections

Made and lit like the pieces of the board, so that a hammer beside a kettle looks as if both lay on one table."""
import os, sys
sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from board_pieces import *

OAK, DARK_OAK = ('#c98a4b', '#8a5226'), ('#9a5f30', '#6b3b1a')
STEEL = ('#b9c6dc', '#64779c')

def steel(): return mat(STEEL[0], rough=.28, spec=.8, dark=STEEL[1], z=(-.4, .4), coat=.3)
def oak(): return mat(OAK[0], rough=.5, spec=.35, dark=OAK[1], z=(-.45, .3), noise_scale=7, noise_to='#b67a3f')
def gold_(): return gum('#ffc02c', '#e5820a', rough=.22)
def paper_(c='#fffaf0', d='#e9dcc4'): return mat(c, rough=.7, spec=.2, dark=d, z=(-.45, .35))

def handle(e, length=.86, r=.055, at=-.42):
    lathe([(r * .9, 0), (r * 1.15, .04), (r, .2), (r * .85, length * .6), (r, length)], oak(), (0, 0, at), parent=e)
    lathe([(0, 0), (r * 1.3, .01), (r * 1.35, .11), (r * 1.1, .13)], gum('#ff4d57', '#c2203f'), (0, 0, at - .01), parent=e)

def plate(outline, thick, m, **more): return pillow(line(outline, 120), thick, m, full=.28, **more)

# ---- For the board

def hammerBooster():
    """Juna's big one."""
    e = leaning(38, (.02, 0, -.02))
    handle(e)
    lathe([(.13, -.3), (.165, -.28), (.165, -.17), (.12, -.14), (.12, .14), (.165, .17), (.165, .28), (.13, .3)], steel(), (0, 0, .33), (0, math.pi / 2, 0), parent=e)
    lathe([(.122, -.07), (.132, -.06), (.132, .06), (.122, .07)], gold_(), (0, 0, .33), (0, math.pi / 2, 0), parent=e)

def miniHammerBooster():
    """A pick for one stubborn thing."""
    e = leaning(-38, (-.02, 0, -.04))
    handle(e)
    tube([(-.43, 0, .16), (-.22, 0, .33), (0, 0, .37), (.22, 0, .33), (.43, 0, .16)], .052, steel(), parent=e)
    ball(.075, (0, -.02, .36), gold_(), (1.2, 1, 1), parent=e)
    for s in (-1, 1): lathe([(.054, 0), (.04, .07), (.006, .17)], steel(), (s * .4, 0, .19), (0, s * (math.pi / 2 + .75), 0), parent=e)

def gloveBooster():
    """For whoever wants to swap without asking."""
    e, violet = leaning(-12, (0, 0, -.02)), gum('#b264f2', '#6c2bc4', rough=.5, coat=.15)
    fingers = [((-.17, 0, .2), (-.2, 0, .42)), ((-.05, 0, .24), (-.055, 0, .47)), ((.07, 0, .23), (.09, 0, .45)), ((.18, 0, .16), (.22, 0, .35))]
    balls = [((-.0, 0, .02), .25, (1, .5, 1.05)), ((.0, 0, -.12), .22, (1, .55, .8))]
    for a, b in fingers:
        balls += [(tuple(np.array(a) * (1 - t) + np.array(b) * t), .078, (1, 1, 1)) for t in np.linspace(0, 1, 5)]
    balls += [((-.24 - .12 * t, -.02, -.08 + .2 * t), .08, (1, 1, 1)) for t in np.linspace(0, 1, 5)]
    dough(balls, violet, parent=e)
    lathe([(.17, -.42), (.23, -.41), (.23, -.26), (.17, -.25)], gum('#ffd964', '#f2a52a', rough=.5), parent=e).scale = (1, .7, 1)

def planeBooster():
    """A paper plane that knows the way."""
    fly()

# ---- For the kettle

def pot(m, belly=.3, neck=.2):
    return lathe([(0, -.42), (belly * .7, -.42), (belly, -.25), (belly * 1.02, 0), (neck, .2), (neck * 1.1, .26), (neck * .8, .26), (neck * .75, .2)], m)

def honey():
    pot(gum('#d9803b', '#9c4a1f', rough=.45), .34, .25)
    lathe([(0, .24), (.25, .24), (.27, .2), (.25, .15), (.1, .3), (0, .3)], gum('#ffc02e', '#f08a08', rough=.12))
    for x, long_ in ((-.17, .2), (.0, .34), (.17, .16)): tube([(x * .7, -.1, .24), (x, -.24, .2), (x, -.29, .12), (x * 1.1, -.335, .2 - long_)], .042, gum('#ffc02e', '#f08a08', rough=.12), r2=.06)
    e = leaning(-24, (.12, 0, .28))
    tube([(0, 0, -.1), (0, 0, .22)], .028, oak(), parent=e)
    for i in range(3): lathe([(.0, 0), (.07, .01), (.07, .03), (0, .04)], oak(), (0, 0, .14 + i * .05), parent=e)

def mint():
    green = gum('#43cf62', '#128a4a', rough=.42)
    tube([(.1, .03, -.46), (.02, .02, -.15), (0, 0, .2)], .025, gum('#2b9a50', '#127040'))
    leaf = line([(0, 0), (.13, .1), (.15, .24), (.09, .38), (0, .46), (-.09, .38), (-.15, .24), (-.13, .1)])
    for a, x, z, s in ((0, 0, .08, .92), (58, 0, -.05, .95), (-58, 0, -.03, .95), (88, .02, -.25, .8), (-88, .04, -.25, .8)):
        c, n = math.cos(math.radians(a)), math.sin(math.radians(a))
        pillow(turned(leaf * s, a, (x, z)), .07, green, (x - n * .22 * s, z + c * .22 * s), fold=lambda u, v: 1 - .55 * math.exp(-(((u - x) * c + (v - z) * n) / .022) ** 2), loc=(0, -.02 * (a == 0), 0))

def cloudberry():
    berry, r = gum('#ffab3c', '#f0660e', rough=.2), random.Random(4)
    for z, ring, n, size in ((-.3, .1, 4, .13), (-.17, .21, 7, .135), (-.02, .25, 8, .14), (.12, .18, 6, .13), (.2, .04, 2, .12)):
        for i in range(n):
            a = i * 2 * math.pi / n + z * 9
            ball(size, (ring * math.cos(a), ring * math.sin(a), z), berry, r.uniform(.94, 1.06))
    leaf = line([(0, .0), (.09, .05), (.08, .16), (0, .26), (-.08, .16), (-.09, .05)])
    for a in (-100, -50, 0, 50, 100): pillow(turned(leaf, a, (0, .24)), .05, gum('#46c85a', '#178a42'), tuple(turned([(0, .1)], a, (0, .24))[0]), loc=(0, -.1, 0))
    tube([(0, -.05, .28), (.03, -.05, .46)], .025, gum('#2b9a50', '#127040'))

def tea():
    white = gum('#ffffff', '#cfdcf4')
    lathe([(0, -.24), (.16, -.24), (.27, -.12), (.33, .12), (.3, .13), (.25, -.08), (0, -.1)], white)
    lathe([(0, .05), (.29, .05), (.29, .06), (0, .06)], gum('#d9822b', '#a2541a', rough=.08))
    lathe([(0, -.3), (.2, -.31), (.46, -.25), (.44, -.23), (.18, -.26), (0, -.26)], gum('#ff8d92', '#d64463'))
    tube([(.3, 0, .04), (.45, 0, .05), (.44, 0, -.1), (.28, 0, -.12)], .032, white)
    for x in (-.1, .07): tube([(x, 0, .18), (x + .06, 0, .27), (x - .03, 0, .36), (x + .03, 0, .46)], .028, mat('#ffffff', rough=.9, alpha=.75), r2=.008)

def pancakes():
    lathe([(0, -.36), (.3, -.37), (.47, -.3), (.45, -.28), (.28, -.33), (0, -.33)], gum('#8fd0ff', '#4b9be0'))
    for i in range(4): lathe([(0, 0), (.3, 0), (.345, .04), (.3, .085), (0, .085)], mat('#f6bd69', rough=.55, dark='#b86a25', z=(-.3 + i * .1, -.22 + i * .1)), (.015 * (-1) ** i, 0, -.31 + i * .1))
    lathe([(0, .09), (.2, .095), (.25, .09), (.2, .115), (0, .125)], gum('#e58a25', '#b85a10', rough=.1))
    for x, long_ in ((-.2, .18), (-.02, .28), (.18, .2)): tube([(x, -.2, .1), (x, -.33, .05), (x, -.36, .08 - long_)], .035, gum('#e58a25', '#b85a10', rough=.1), r2=.048)
    box((.17, .15, .09), (.0, -.03, .12), gum('#ffe37a', '#ffc62e'), .03, (0, 0, .4))

# ---- To build with

def plank():
    e = leaning(32)
    o = box((.98, .1, .26), (0, 0, -.13), oak(), .035, parent=e)
    for x in (-.4, .4): ball(.032, (x, -.055, .05 if x > 0 else -.05), steel(), (1, .5, 1), parent=e)
    for z in (-.05, .045): tube([(-.3, -.052, z), (-.05, -.055, z + .014), (.28, -.052, z - .008)], .006, mat(DARK_OAK[0], rough=.8), parent=e)

def rope():
    m = mat('#e6bf7e', rough=.85, dark='#b98543', z=(-.4, .3))
    def strand(points, r):
        p = np.array([line_at for line_at in points])
        for k in range(3):
            q = []
            for i in range(len(p)):
                t, a = i / 2.1, k * 2 * math.pi / 3
                q.append((p[i][0] + r * .62 * math.cos(t + a), p[i][1] + r * .62 * math.sin(t + a), p[i][2] + r * .3 * math.cos(t + a)))
            tube(q, r * .62, m)
    for i in range(3):
        strand([(.3 * math.cos(a) * (1 + .04 * i), -.02 * i, .3 * math.sin(a) * .95 - .06 + .045 * i) for a in np.linspace(.3 * i, .3 * i + 2 * math.pi, 60)], .058)
    strand([(.27, -.1, -.2), (.34, -.13, -.3), (.42, -.13, -.36), (.47, -.13, -.42)], .058)
    tube([(-.12, -.16, .32), (-.1, -.2, .2), (-.14, -.1, .1)], .05, gum('#ff4d57', '#c2203f'))

def paper():
    e = leaning(7)
    for i in range(3): box((.62, .02, .8), (-.03 + .03 * i, .06 - .03 * i, -.42 + .015 * i), paper_(), .008, (0, math.radians(4 - 4 * i), 0), parent=e)
    for z in (.22, .1, -.02, -.14): tube([(-.18, -.02, z), (.02, -.02, z + .01), (.2 if z > -.1 else .05, -.02, z)], .014, mat('#8fa6cc', rough=.8), parent=e)

def spring():
    m = gum('#c9d6ec', '#7c8db3', rough=.2)
    tube([(.2 * math.cos(a), .2 * math.sin(a), -.38 + a / (9 * math.pi) * .76) for a in np.linspace(0, 9 * math.pi, 120)], .042, m)
    for z in (-.42, .42): lathe([(0, -.02), (.21, -.02), (.21, .02), (0, .02)], gold_(), (0, 0, z))

def glue():
    lathe([(0, -.44), (.24, -.44), (.27, -.38), (.27, .06), (.12, .17), (.1, .24)], gum('#7fd0ff', '#3a8fe0'))
    lathe([(.272, -.28), (.285, -.27), (.285, -.03), (.272, -.02)], gum('#fffaf0', '#efe2ca', rough=.6))
    lathe([(.12, .22), (.13, .24), (.1, .3), (.035, .44), (0, .44)], gum('#ff6a4d', '#d2371f'))
    pillow(line([(0, .1), (.06, .0), (.05, -.07), (0, -.1), (-.05, -.07), (-.06, 0)], 60), .03, gum('#7fd0ff', '#3a8fe0'), loc=(0, -.29, -.14))

# ---- To find

def roll(paper, e=None):
    box((.56, .03, .62), (0, 0, -.3), paper, .01, parent=e)
    for z in (.33, -.33):
        lathe([(0, -.31), (.055, -.31), (.055, .31), (0, .31)], paper, (0, -.01, z), (0, math.pi / 2, 0), parent=e)
        for s in (-1, 1): ball(.045, (s * .33, -.01, z), gold_(), parent=e)

def scroll():
    e = leaning(-8)
    roll(paper_('#ffe9bd', '#eec384'), e)
    for z in (.17, .07, -.03): tube([(-.18, -.025, z), (0, -.025, z + .012), (.18 if z > 0 else .04, -.025, z)], .013, mat('#b98a4f', rough=.8), parent=e)
    pillow(heart(.075), .03, gum('#ff4d57', '#c2203f'), loc=(.15, -.03, -.17), parent=e)

def scroll_2():
    e = leaning(8)
    roll(paper_('#d3e9ff', '#8fbdf0'), e)
    for z in (.17, .07, -.03): tube([(-.18, -.025, z), (0, -.025, z + .012), (.18 if z > 0 else .04, -.025, z)], .013, mat('#4f80c4', rough=.8), parent=e)
    fat_star(.07, (.15, -.04, -.17), e)

def scroll_3():
    """Sewn, as everything where it was torn."""
    import cloth
    e = leaning(-8)
    roll(paper_('#ead9ff', '#a68ae6'), e)
    for z in (.17, .07, -.03):
        for x in np.linspace(-.17, .17 if z > 0 else 0, 5 if z > 0 else 3): tube([(x - .03, -.025, z), (x, -.03, z + .004), (x + .03, -.025, z)], .014, mat('#7f5fc8', rough=.8), parent=e)
    cloth.button(.085, (.14, -.02, -.16), '#ffc94a', (math.pi / 2, 0, 0), string='#7f5fc8', parent=e)

def ARTIFACT_1111():
    """The post horn that Orlo never could play."""
    m = gold_()
    tube([(.05 + .2 * math.cos(a), .03 * math.sin(a * .5), -.04 + .2 * math.sin(a)) for a in np.linspace(-.6, 2 * math.pi + 1.2, 40)], .035, m)
    tube([(.16, 0, -.2), (0, -.04, -.28), (-.2, -.04, -.3)], .036, m, r2=.05)
    lathe([(.045, 0), (.06, .1), (.12, .19), (.22, .24), (.2, .245), (.1, .19), (.04, .08)], m, (-.18, -.04, -.3), (0, -math.pi / 2 - .1, 0))
    tube([(.17, 0, .13), (.05, -.03, .27), (-.1, -.03, .33)], .03, m, r2=.024)
    lathe([(.02, 0), (.05, .04), (.04, .05), (.015, .02)], m, (-.1, -.03, .33), (0, -1.3, 0))
    for x in (.1, .17): tube([(x, -.05, -.22), (x + .01, -.07, -.34), (x, -.07, -.43)], .022, gum('#ff4d57', '#c2203f'), r2=.04)

def ARTIFACT_1112():
    """A doormat that says: go away, or have tea."""
    e = leaning(3)
    box((.92, .06, .52), (0, 0, -.26), mat('#c07a3e', rough=.95, dark='#8c4f22', z=(-.3, .3), noise_scale=30, noise_to='#a3622e'), .03, parent=e)
    for i in range(13): tube([(-.42 + i * .07, 0, -.26), (-.42 + i * .07, -.02, -.35)], .014, mat('#e6bf7e', rough=.9), parent=e)
    pillow(heart(.15), .05, gum('#ff5a62', '#c2203f', rough=.7), loc=(0, -.05, .0), parent=e)
    for s in (-1, 1): tube([(s * .34, -.035, .15), (s * .38, -.035, 0), (s * .34, -.035, -.15)], .014, mat('#ffe2a8', rough=.9), parent=e)

def boot_(leather, sole, cuff, parent=None):
    dough([((-.06, 0, z), .17, (.95, .85, 1)) for z in np.linspace(-.2, .26, 6)] + [((-.06 + x, 0, -.25), .155 - x * .06, (1.05, .95, .85)) for x in np.linspace(0, .36, 6)], leather, parent=parent)
    pillow(line([(-.25, -.4), (.0, -.41), (.3, -.41), (.46, -.37), (.44, -.3), (.2, -.32), (-.1, -.31), (-.25, -.32)]), .2, sole, (.1, -.36), parent=parent, full=.2)
    lathe([(.15, .28), (.2, .3), (.2, .4), (.15, .42)], cuff, (-.06, 0, -.0), parent=parent)

def ARTIFACT_1113():
    boot_(gum('#f7a23c', '#c2621c', rough=.45), gum('#7c3a3a', '#4f2230', rough=.6), gum('#ffcf7d', '#e89a3a', rough=.7))
    for z in (.12, .0, -.12): tube([(-.02, -.17, z), (.08, -.17, z + .03), (.13, -.1, z + .02)], .018, paper_())

def ARTIFACT_2113():
    boot_(gum('#4f9cf2', '#2161c4', rough=.45), gum('#ffffff', '#c9daf4', rough=.6), gum('#ffffff', '#dbe8fb', rough=.9))
    for p, r in (((.3, -.05, -.33), .12), ((.16, -.12, -.36), .11), ((-.14, -.12, -.36), .12), ((-.28, 0, -.33), .1)): ball(r, p, gum('#ffffff', '#d5e4fb', rough=.9), (1.1, 1, .6))

def ARTIFACT_1114():
    """A kettle that drips, whatever one does."""
    m = gum('#3cc9e8', '#1385bd')
    e = leaning(-10, (.05, 0, .04))
    lathe([(0, -.36), (.2, -.36), (.3, -.22), (.31, -.05), (.2, .12), (0, .13)], m, parent=e)
    lathe([(0, .13), (.13, .13), (.1, .18), (.04, .2), (0, .2)], m, parent=e); ball(.045, (0, 0, .23), gold_(), parent=e)
    tube([(-.22, 0, -.2), (-.36, 0, -.1), (-.42, 0, .08)], .07, m, r2=.04, parent=e)
    tube([(.24, 0, .05), (.42, 0, .06), (.42, 0, -.18), (.26, 0, -.22)], .034, m, parent=e)
    drop = line([(0, .12), (.055, .0), (.05, -.06), (0, -.09), (-.05, -.06), (-.055, 0)], 60)
    for x, z, s in ((-.41, -.15, 1), (-.38, -.38, .75)): pillow(np.array(drop) * s, .045 * s, gum('#9fe0ff', '#4aa8f0', rough=.08), loc=(x, -.03, z))

def ARTIFACT_2111():
    """Biscuit's own stamp, printed upside down."""
    e, w, h, teeth = leaning(-7), .36, .43, 7
    edge = []
    for side, (a, b) in enumerate((((-w, h), (w, h)), ((w, h), (w, -h)), ((w, -h), (-w, -h)), ((-w, -h), (-w, h)))):
        a, b = np.array(a), np.array(b); d = (b - a) / teeth; n = np.array((-d[1], d[0])) / np.linalg.norm(d)
        for i in range(teeth):
            edge += [tuple(a + d * (i + .18)), *[tuple(a + d * (i + .5) - d * .32 * math.cos(t) - n * .035 * math.sin(t)) for t in np.linspace(0, math.pi, 5)], tuple(a + d * (i + .82))]
    prism(edge[::-1], .05, (0, 0, 0), paper_('#fffdf6', '#eadfc8'), .004, parent=e)
    box((.56, .03, .7), (0, -.02, -.35), gum('#7cc8ff', '#3f8fe6', rough=.6), .01, parent=e)
    g = empty((0, -.05, 0), parent=e); g.rotation_euler = (0, math.pi, 0)
    coat, horn = gum('#fff6e6', '#d9c5a8', rough=.7), gum('#d59a52', '#9a622a')
    dough([((x, 0, -.02), .11, (1, .35, .95)) for x in np.linspace(-.12, .08, 4)] + [((.15, 0, .13), .085, (1.1, .4, 1)), ((.12, 0, .05), .07, (1, .4, 1))], coat, parent=g)
    for x in (-.15, -.07, .04, .11): tube([(x, 0, -.08), (x, 0, -.25)], .026, coat, parent=g)
    for x in (.12, .17): tube([(x, 0, .2), (x - .03, 0, .27), (x - .09, 0, .3)], .017, horn, r2=.007, parent=g)
    ball(.014, (.19, -.045, .15), mat('#33241c', rough=.2), parent=g)

def ARTIFACT_2112():
    """Two paper clips that found each other."""
    for m, tilt, at in ((gum('#9fb2d6', '#5f74a6', rough=.2), 35, (-.08, .04, .06)), (gum('#ff7e86', '#c8354f', rough=.2), -40, (.09, -.05, -.06))):
        e = leaning(tilt, at)
        p = [(-.09, .3), (-.09, -.22), (.0, -.32), (.12, -.22), (.12, .28), (.02, .4), (-.15, .3), (-.15, -.26), (.0, -.42), (.18, -.26), (.18, .2)]
        tube([(x, .004 * i, z) for i, (x, z) in enumerate(p)], .026, m, parent=e)

def ARTIFACT_2114():
    """A jar of lightning. Shake well."""
    lathe([(0, -.42), (.26, -.42), (.3, -.36), (.3, .14), (.2, .22), (.2, .26)], mat('#cfeaff', rough=.08, spec=.8, dark='#8fc2f5', z=(-.4, .3), coat=.6))
    lathe([(0, .38), (.23, .38), (.25, .35), (.25, .26), (.22, .24), (0, .24)], gum('#ff8d42', '#cf5214'))
    bolt = [(.04, .14), (-.15, -.08), (-.02, -.08), (-.06, -.3), (.15, -.03), (.02, -.03)]
    prism(bolt, .06, (0, -.32, -.02), gum('#ffd92e', '#ff9d0a', emit=.25), .018)

def ARTIFACT_3111():
    """One sock. The other one is happier alone."""
    from cloth import wool, knit
    e = leaning(-6, (-.04, 0, 0))
    leg = [((-.1, 0, z), .175, (1, .8, 1)) for z in np.linspace(.0, .24, 5)]
    foot = [((-.09 + x, 0, -.15 - .07 * math.sin(min(x * 5, 1.57)) ), .165 - .05 * max(x - .25, 0), (1, .85, 1)) for x in np.linspace(0, .34, 7)]
    o = dough(leg + foot, wool('#ff86ae', dark='#d94f8c', stitch=.062, z=(-.4, .2), second='#fff3dc', band=.075, deep=.8), parent=e)
    o['girth'], o['tall'] = .18, 1.
    rib = gum('#7f86f5', '#4d4fc8', rough=.9, coat=0)
    for i in range(16):
        a = i * math.pi / 8
        tube([(-.1 + math.cos(a) * .178, math.sin(a) * .145, .22), (-.1 + math.cos(a) * .185, math.sin(a) * .15, .31), (-.1 + math.cos(a) * .178, math.sin(a) * .145, .4)], .04, rib, parent=e)
    ball(.152, (.29, 0, -.22), gum('#7f86f5', '#4d4fc8', rough=.9, coat=0), (1, .88, 1), parent=e)
    pillow(heart(.1), .04, gum('#ffd23f', '#f29a1c', rough=.7, coat=0), loc=(-.07, -.15, .03), parent=e)

def ARTIFACT_3112():
    """A jar of moonlight. It keeps until Thursday."""
    e = leaning(5)
    lathe([(0, -.43), (.27, -.43), (.32, -.36), (.32, .1), (.22, .2), (.22, .24)], mat('#6d7df2', rough=.1, spec=.8, dark='#3d3fb4', z=(-.4, .3), coat=.6), parent=e)
    lathe([(.322, -.39), (.326, -.36), (.326, -.22), (.322, -.2)], mat('#b6a8ff', rough=.2, spec=.6, emit=.1), parent=e)
    for t in np.linspace(.95, 2 * math.pi - .95, 40):
        r = .078 * math.sin((t - .95) / (2 * math.pi - 1.9) * math.pi) ** .7 + .006
        ball(r, (-.02 + .125 * math.cos(t), -.31, -.1 + .145 * math.sin(t)), gum('#ffe680', '#ffb52e', emit=.3), (1, .7, 1), detail=3)
    for x, z, s in ((.1, -.05, .055), (.14, -.21, .038)): fat_star(s, (x, -.32, z), e)
    lathe([(.0, .38), (.2, .37), (.27, .31), (.3, .22), (.27, .2), (.2, .24)], gum('#ff8db2', '#d64d86', rough=.75, coat=0), parent=e)
    lathe([(.235, .235), (.262, .25), (.262, .275), (.235, .29)], gum('#ffd23f', '#f29a1c', rough=.5), parent=e)

def ARTIFACT_3113():
    """Agatha's medal for staying up. She awarded it herself."""
    for s in (-1, 1): prism([(-.1, -.02), (.1, -.02), (.13, .46), (-.07, .46)] if s > 0 else [(-.1, -.02), (.1, -.02), (.07, .46), (-.13, .46)], .035, (s * .06, .03 + .03 * s, .0), gum('#8a6cf0', '#5b3cc8', rough=.8, coat=0), .01)
    for s in (-1, 1): prism([(-.03, -.0), (.03, -.0), (.03 + s * .03, .455), (-.03 + s * .03, .455)], .045, (s * .06, .02 + .03 * s, .0), gum('#fff3dc', '#e8d4c0', rough=.8, coat=0), .008)
    lathe([(0, -.05), (.29, -.05), (.33, -.02), (.33, .02), (.29, .05), (0, .05)], gold_(), (0, -.04, -.13), (math.pi / 2, 0, 0))
    for i in range(14): ball(.052, (math.cos(i * math.pi / 7) * .315, -.05, -.13 + math.sin(i * math.pi / 7) * .315), gold_(), (1, .8, 1))
    lathe([(0, -.02), (.235, -.02), (.245, 0), (0, .03)], gum('#4f7df5', '#2c48c0'), (0, -.095, -.13), (math.pi / 2, 0, 0))
    # an eye, wide open
    eye = line([(-.19, 0), (-.1, .095), (0, .125), (.1, .095), (.19, 0), (.1, -.085), (0, -.11), (-.1, -.085)])
    pillow(eye, .035, gum('#ffffff', '#dfe6fa', rough=.3), loc=(0, -.115, -.14))
    ball(.085, (0, -.14, -.135), gum('#7a4cd8', '#5a2cb0'), (1, .4, 1)); ball(.05, (0, -.17, -.135), mat('#2b2050', rough=.15, spec=.8), (1, .4, 1)); ball(.022, (-.03, -.192, -.105), mat('#ffffff', emit=1), (1, .4, 1))
    for a in (-.75, 0, .75): tube([(math.sin(a) * .15, -.125, -.14 + math.cos(a) * .125), (math.sin(a) * .2, -.125, -.14 + math.cos(a) * .185)], .014, gum('#ffe680', '#ffb52e'))

def ARTIFACT_3114():
    """A button from the moon. It still holds something together."""
    e = empty(); e.rotation_euler = (math.pi / 2 - .12, -.12, .0)
    m = mat('#fff2c8', rough=.5, spec=.3, dark='#e3b878', z=(-.45, .3), coat=.2)
    lathe([(0, -.06), (.38, -.06), (.44, -.01), (.44, .06), (.38, .1), (.33, .07), (.3, .045), (0, .045)], m, parent=e)
    for x, y, r in ((-.2, .16, .06), (.23, .05, .05), (-.1, -.22, .055), (.16, -.19, .035), (.08, .24, .04), (-.25, -.06, .035)):
        tube([(x + math.cos(a) * r, y + math.sin(a) * r, .048) for a in np.linspace(0, 2 * math.pi, 13)[:-1]], .012, m, cyclic=True, parent=e)
        ball(r, (x, y, .045), mat('#dcb286', rough=.8), (1, 1, .1), parent=e)
    for x in (-1, 1):
        for y in (-1, 1): ball(.05, (x * .085, y * .085, .05), mat('#6a4a9c', rough=.9), (1, 1, .25), parent=e)
    for s in (-1, 1): tube([(-.085, -s * .085, .05), (0, 0, .1 + .015 * s), (.085, s * .085, .05)], .026, gum('#ff7fa8', '#d64d86', rough=.8, coat=0), parent=e)
    tube([(.085, .085, .05), (.24, .2, .1), (.36, .12, .12), (.47, .22, .08)], .02, gum('#ff7fa8', '#d64d86', rough=.8, coat=0), parent=e)

# ---- Money

def coin(at=(0, 0, 0), turn=0, tip=0, r=.4):
    e = empty(at); e.rotation_euler = (tip, 0, turn)
    lathe([(0, -.045), (r * .93, -.045), (r, -.02), (r, .02), (r * .93, .045), (r * .8, .045), (r * .77, .025), (0, .025)], gold_(), rot=(math.pi / 2, 0, 0), parent=e)
    k = r / .4
    for x in (-.1, 0, .1): box((.045 * k, .04, .17 * k), (x * k, -.04, -.1 * k), gum('#ffd863', '#ffa51f'), .012, parent=e)
    box((.32 * k, .045, .04 * k), (0, -.04, -.15 * k), gum('#ffd863', '#ffa51f'), .01, parent=e)
    prism([(-.18 * k, .08 * k), (.18 * k, .08 * k), (0, .2 * k)], .045, (0, -.04, 0), gum('#ffd863', '#ffa51f'), .01, parent=e)

def gold(): coin(r=.43)
def gold_1(): coin((-.16, .08, .08), -.25, r=.31); coin((.14, -.05, -.1), .12, r=.34)
def gold_2(): coin((0, .12, .2), 0, r=.28); coin((-.21, 0, -.14), -.2, r=.29); coin((.21, -.08, -.14), .2, r=.3)

def sack(e=None):
    m = mat('#d9a15c', rough=.85, dark='#a5682f', z=(-.45, .2), noise_scale=14, noise_to='#c98f4b')
    lathe([(0, -.4), (.27, -.4), (.37, -.26), (.34, -.02), (.16, .18), (.13, .22), (.2, .36), (.17, .37), (.08, .24)], m)
    lathe([(.13, .18), (.17, .19), (.17, .25), (.13, .26)], gum('#ff4d57', '#c2203f'))

def gold_3(): sack(); fat_star(.15, (0, -.35, -.15)); coin((-.32, -.2, -.3), -.2, r=.17); coin((.33, -.22, -.29), .25, r=.18)

def treasure(wood_, band, more=None):
    e = empty((0, 0, -.08), -14)
    box((.78, .5, .34), (0, 0, -.34), wood_, .04, parent=e)
    for x in (-.3, .3): box((.09, .53, .36), (x, 0, -.345), band, .02, parent=e)
    box((.14, .05, .16), (0, -.27, -.12), band, .02, parent=e)
    lid = empty((0, .25, .0), parent=e); lid.rotation_euler = (-1.15, 0, 0)
    lathe([(0, -.39), (.24, -.39), (.26, -.37), (.26, .37), (.24, .39), (0, .39)], wood_, (0, -.24, .02), (0, math.pi / 2, 0), parent=lid).scale = (.7, 1, 1)
    r = random.Random(3)
    for _ in range(34):
        x, y = r.uniform(-.31, .31), r.uniform(-.17, .17)
        lathe([(0, -.02), (.075, -.02), (.08, 0), (.075, .02), (0, .02)], gold_(), (x, y, .03 + .09 * (1 - (x / .33) ** 2) + r.uniform(0, .03)), (r.uniform(-.5, .5), r.uniform(-.5, .5), 0), parent=e, n=16)

def gold_4(): treasure(mat('#c47a3a', rough=.5, dark='#8a4c1f', z=(-.45, .1)), gold_())
def gold_5(): treasure(gum('#a765ea', '#5f2bb0', rough=.4), gold_()); gem((.0, -.42, -.32), .17)

def gem(at=(0, 0, 0), r=.42, c=('#c45cff', '#7a1fd6')):
    m = mat(c[0], rough=.1, spec=.9, dark=c[1], z=(at[2] - r, at[2] + r * .6), coat=.8)
    o = lathe([(0, -r * .95), (r * .98, r * .22), (r * .62, r * .62), (0, r * .62)], m, at, n=8)
    o.modifiers.clear()
    for p in o.data.polygons: p.use_smooth = False

def gems(): gem()

# ---- Hearts and stars

def red_heart(size=.47, **more): return pillow(heart(size), .2, gum('#ff3d5e', '#c8103f', rough=.18), **more)
def hearts(): red_heart()
def heart_broken():
    h = heart(.47)
    crack = [(.0, .5), (-.07, .2), (.06, .06), (-.05, -.1), (.05, -.24), (0, -.6)]
    z = [p[1] for p in crack][::-1]; x = [p[0] for p in crack][::-1]
    for s in (-1, 1):
        side = [(max(px * s, np.interp(pz, z, x) * s) * s, pz) for px, pz in h]
        pillow(np.array(side) + (s * .035, 0), .17, gum('#ff5a78', '#b8204a', rough=.25), (s * .2, .08), rot=(0, s * .1, 0), full=.35)

def hearts_endless():
    red_heart()
    tube([(.21 * math.sin(a), -.24, .04 + .1 * math.sin(2 * a)) for a in np.linspace(0, 2 * math.pi, 40)][:-1], .036, gum('#ffffff', '#e6efff'), cyclic=True)

def fat_star(r, at=(0, 0, 0), parent=None):
    points = [(q * math.cos(i * math.pi / 5 + math.pi / 2), q * math.sin(i * math.pi / 5 + math.pi / 2)) for i in range(10) for q in [r if i % 2 == 0 else r * .66]]
    pillow(line(points, 120), r * .42, gum('#ffc626', '#f08c0c'), loc=at, full=.42, parent=parent)

def energy(): fat_star(.5, (0, 0, -.04))

def moves():
    """More of them: an arrow that comes round again."""
    blue = gum('#3fa4ff', '#1a63dc')
    tube([(.34 * math.sin(a), 0, .34 * math.cos(a) - .02) for a in np.linspace(.25, 2 * math.pi - .85, 40)], .066, blue)
    prism([(-.03, .42), (-.36, .36), (-.13, .08)], .14, (0, 0, -.02), blue, .04)
    a, b = .05, .17
    prism([(a, a), (b, a), (b, -a), (a, -a), (a, -b), (-a, -b), (-a, -a), (-b, -a), (-b, a), (-a, a), (-a, b), (a, b)], .14, (0, -.03, -.02), gum('#5fe06a', '#1e9c3c'), .03)

# ---- Offers of the shop

def toolbox():
    m = gum('#ff4d63', '#c01b40')
    box((.86, .4, .42), (0, 0, -.42), m, .06)
    box((.88, .42, .1), (0, 0, -.04), gum('#ff7a86', '#d93a55'), .04)
    tube([(-.2, 0, .06), (-.18, 0, .2), (.18, 0, .2), (.2, 0, .06)], .04, steel())
    for x in (-.24, .24): box((.1, .05, .13), (x, -.22, -.1), gold_(), .02)

def picnic_basket():
    m = mat('#dfa25a', rough=.8, dark='#a5662c', z=(-.42, .05), noise_scale=26, noise_to='#c98943')
    lathe([(0, -.42), (.32, -.42), (.4, -.1), (.42, .02), (.36, .02), (.34, -.08)], m).scale = (1, .75, 1)
    for z in (-.3, -.18, -.06): lathe([(.345 + (z + .42) * .2, z - .022), (.375 + (z + .42) * .2, z), (.345 + (z + .42) * .2, z + .022)], mat('#b97a38', rough=.8)).scale = (1, .75, 1)
    tube([(-.38, 0, 0), (-.33, 0, .32), (0, 0, .46), (.33, 0, .32), (.38, 0, 0)], .036, m)
    for x in (-.24, 0, .24): ball(.13, (x, .02, .04), gum('#ffffff' if x else '#ff5a62', '#dfe8fa' if x else '#c2203f', rough=.7), (1, .8, .6))

ALL = [f for n, f in list(globals().items()) if callable(f) and getattr(f, '__code__', None) and f.__code__.co_filename == __file__ and f.__code__.co_argcount == 0
       and n not in ('steel', 'oak', 'gold_', 'planeBooster')]

if __name__ == '__main__':
    names, samples = sys.argv[sys.argv.index('--') + 1:], 160
    if names and names[0].startswith('-s'):
        samples = int(names.pop(0)[2:])
    for item in ALL:
        if names == ['all'] or item.__name__ in names:
            clear()
            item()
            shine()
            frame(-ROOM, ROOM, -ROOM, ROOM, PIXELS / 2 / ROOM)
            make.take('item_' + item.__name__, samples, quality=92)
            print(item.__name__, flush=True)
