"""What people do in scenes. Each pose is told from how somebody stands: `hips` moved, `lean` in them (forwards, to the side, round),
`feet` (forwards, up, toes down, aside), `head` (nod, to the side, round), `arms` as people.py has them; a fifth value says where they are
measured from, if not from the body. A pose with a 2 is the other half of a movement. Somebody's own way of doing it is in people.py: `acting`."""
from figure import *

def both(hand): return {k: hand(k) for k in (-1, 1)}
def feet(right, left): return {-1: right, 1: left}

REST = lambda k: ((k * .235, -.05, .375), (k * .05, -.15, -1), (k, -.2, 0), 'loose')
HIP = lambda k: ((k * .205, -.07, .43), (-k * .8, -.75, -.3), (k * .5, -.6, .5), 'fist')
SITS = dict(hips=(0, 0, -.215), feet=both(lambda k: (.27 + .02 * k, .012, -.75, 0)))

SHADES = lambda k: ((k * .13, -.31, .12), (-k, -.25, .1), (0, -.5, 1), 'open', 'head')
HUSHES = lambda k: ((k * .010, -.298, -.235), (-k * .03, .06, 1), (k * .9, -1, .1), 'point', 'head')
STRAINS = dict(lid=1, arc=.5, w=.052, curve=-.008, open=.024, frown=.5, brow=-.026)

ACTS = {
    'nap': dict(SITS, sunk=.48, lean=(.12, .12, 0), head=(-.14, .56, .06), neck=(.03, -.03, -.035), face=dict(lid=1, w=.020, open=.026, round=True, frown=-.6, teeth=0),
                arms=both(lambda k: ((k * .07, -.24, .37), (-k, -.6, -.2), (k * .1, -.5, 1), 'loose'))),
    'look_up': dict(turn=-26, lean=(-.17, 0, 0), hips=(0, -.03, 0), head=(-.92, 0, .05), neck=(0, .02, 0), feels='surprised', face=dict(w=.024, open=.040, wide=1.05, gaze=(0, .3)), arms={-1: SHADES(-1), 1: HIP(1)}),
    'point': dict(turn=-6, lean=(.05, -.13, .10), hips=(.03, 0, 0), feet=feet((.05, 0, 0, -.03), (-.03, .02, .35, .03)), head=(-.45, -.08, -.18), feels='happy',
                  arms={-1: ((-.47, -.26, .83), (-.8, -.45, .45), (.3, .2, .9), 'point'), 1: HIP(1)}),
    'pull': dict(turn=-28, lean=(.20, 0, 0), hips=(0, .02, -.045), feet=feet((.20, 0, 0, 0), (-.02, 0, 0, 0)), head=(-.36, 0, .05), face=dict(w=.034, curve=-.004, frown=.3),
                 arms=both(lambda k: ((k * .045, -.52, .66 + k * .035), (-k * .3, -1, .1), (k, 0, .3), 'fist', 'ground'))),
    'pull2': dict(turn=-28, lean=(-.56, 0, 0), hips=(0, .16, -.08), feet=feet((.20, .01, -.35, 0), (-.02, 0, 0, 0)), head=(-.44, .10, .05), fly=.25, face=STRAINS,
                  arms=both(lambda k: ((k * .045, -.36, .70 + k * .035), (-k * .3, -1, .1), (k, 0, .3), 'fist', 'ground'))),
    'push': dict(turn=-28, lean=(.20, 0, 0), hips=(0, .03, -.01), feet=feet((-.02, .01, .15, 0), (-.23, .06, .7, 0)), head=(-.38, 0, .05), face=dict(w=.034, curve=-.004, frown=.3),
                 arms=both(lambda k: ((k * .14, -.50, .66), (0, -.25, 1), (0, 1, .1), 'open', 'ground'))),
    'push2': dict(turn=-28, lean=(.42, 0, 0), hips=(0, -.05, .01), feet=feet((-.02, .01, .15, 0), (-.23, .07, .8, 0)), head=(-.34, .12, .05), neck=(0, 0, -.02), fly=.1, face=STRAINS,
                  arms=both(lambda k: ((k * .14, -.62, .68), (0, -.25, 1), (0, 1, .1), 'open', 'ground'))),
    'cheer': dict(hips=(0, 0, -.075), long=.93, knees=.8, lean=(.06, 0, 0), feet=feet((0, 0, 0, -.02), (0, 0, 0, .02)), head=(-.42, .06, .1), feels='happy',
                  arms=both(lambda k: ((k * .36, -.12, .90), (k * .2, -.1, 1), (0, 1, .1), 'fist'))),
    'cheer2': dict(hips=(0, 0, .20), long=1.05, knees=.9, lean=(-.08, .05, 0), feet=feet((-.06, .15, .7, -.05), (.05, .20, .2, .06)), head=(-.50, -.08, .1), feels='happy', hat=(.07, 0, .14), fly=1,
                   arms=both(lambda k: ((k * .40, -.06, 1.01), (k * .45, 0, 1), (0, 1, .1), 'open'))),
    'shush': dict(turn=-22, hands=1.25, lean=(.18, -.03, 0), hips=(0, .03, -.02), head=(-.34, -.06, -.02), neck=(0, -.03, -.02), face=dict(w=.013, open=.018, round=True, teeth=0, gaze=(-.1, .1), lid=.05, brow=.018),
                  arms={-1: HUSHES(-1), 1: ((.34, -.12, .58), (.8, -.7, .25), (0, 0, 1), 'open')}, elbows={-1: (-1, -.3, -.3)}),
    'reach': dict(turn=-10, lean=(.20, -.08, 0), hips=(0, -.02, 0), feet=feet((.07, 0, 0, 0), (-.07, .02, .4, 0)), head=(-.52, -.10, -.06), face=dict(w=.05, curve=.026, lid=.04, frown=-.6),
                  arms={-1: ((-.30, -.46, .74), (-.35, -1, .35), (.1, -.3, -1), 'open'), 1: ((.06, -.20, .50), (-1, -.2, .3), (.2, -1, .1), 'loose')}),
    'tiptoe': dict(turn=-34, long=1.04, lean=(.16, .04, .06), hips=(0, .0, .10), feet=feet((.30, .20, .05, 0), (-.10, .10, 1.05, 0)), head=(-.30, .08, .06), neck=(0, -.03, -.05), face=dict(w=.020, curve=-.002, plain=True, gaze=(-.4, 0), brow=.016, wide=1.05),
                   arms=both(lambda k: ((k * .13, -.36, .66 + .02 * k), (k * .1, -.7, -1), (0, -1, .6), 'loose', 'ground')), elbows=both(lambda k: (k * .8, .8, -1))),
    'startled': dict(turn=-6, lean=(-.30, .10, 0), hips=(.02, .06, .05), long=1.05, feet=feet((.16, .10, -.5, -.04), (-.01, .05, .6, .0)), head=(-.36, .10, .1), neck=(0, .01, .03), feels='surprised', hat=(.10, 0, .2), fly=.8,
                     face=dict(wide=1.2, w=.034, open=.078), arms=both(lambda k: ((k * .40, -.20, .74), (k * .6, -.3, 1), (0, 1, .2), 'open'))),
    'hug': dict(lean=(.04, .10, 0), head=(-.30, .40, .04), neck=(.03, -.02, -.03), feels='happy', face=dict(lid=1, arc=.9, low=0, w=.05, curve=.03, open=0), feet=feet((0, 0, 0, .02), (-.02, .02, .35, -.02)),
                arms={-1: ((.15, -.22, .575), (1, .55, .25), (.4, -1, .1), 'loose'), 1: ((-.165, -.225, .50), (-1, .55, .2), (-.4, -1, .1), 'loose')}, elbows=both(lambda k: (k * .7, -1, -.3))),
    'salute': dict(lean=(-.07, 0, 0), long=1.03, feet=both(lambda k: (0, 0, 0, -k * .025)), head=(-.34, 0, .05), face=dict(w=.036, curve=.004, plain=True, brow=.006),
                   arms={-1: ((-.235, -.17, .10), (.75, -.2, .55), (-.4, -.6, .6), 'open', 'head'), 1: ((.215, .0, .36), (0, 0, -1), (1, 0, 0), 'loose')}, elbows={-1: (-1, 0, .2)}),
}

def other(act):
    """The next step: left and right exchanged."""
    a = dict(act)
    a['feet'] = {k: (*act['feet'][-k][:3], -act['feet'][-k][3]) for k in (-1, 1)}
    a['lean'] = (act['lean'][0], -act['lean'][1], -act['lean'][2])
    a['head'] = (act['head'][0], -act['head'][1], act['head'][2])
    return a

ACTS['tiptoe2'] = other(ACTS['tiptoe'])

# Upright, eyes shut, in tiny steps.
ASLEEP = dict(turn=-18, lean=(-.04, .03, 0), hips=(0, 0, .01), feet=feet((.08, .03, -.2, 0), (-.05, .01, .25, 0)), head=(-.40, .10, .05), face=dict(lid=1, w=.018, open=.020, round=True, teeth=0, brow=.012),
              arms=both(lambda k: ((k * .15, -.50, .68 + .02 * k), (k * .05, -.75, -1), (0, -1, .6), 'loose')))

# Feels behind herself for something to sit on.
SINKS = dict(turn=-24, lean=(.34, .04, 0), hips=(0, .13, -.09), feet=feet((.03, 0, 0, -.01), (-.01, 0, 0, .01)), head=(-.30, .16, .10), neck=(0, -.02, -.02), face=dict(lid=.62, w=.030, curve=.012, frown=-.7, brow=.008),
             arms={-1: ((.02, -.30, .42), (.2, -1, -.3), (0, 0, 1), 'loose', 'ground'), 1: ((.24, .34, .34), (.2, .8, -.5), (0, .3, 1), 'open', 'ground')}, elbows={1: (1, -.2, .6)})

# From behind nobody sees a finger on the lips; how they sit in front belongs to every day.
VIEWS = [(pose, view) for pose in ACTS for view in ('', '_away') if pose + view != 'shush_away'] + [('sit', '_away')]

def act_of(who, pose):
    """The pose as this person does it; nothing for what belongs to every day."""
    own = who.acting.get(pose, {})
    if pose not in ACTS: return own
    act = {**ACTS[pose], **own}
    for part in ('arms', 'face'):
        if part in own: act[part] = {**ACTS[pose].get(part, {}), **own[part]}
    return act
