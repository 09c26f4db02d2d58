/** The figure at one instant. The rig moves from one such record to another and draws what lies between. */
export interface MascotParameters {
  /** 1, or -1 for the mirror image. */
  facing: number
  tx: number
  scale: number
  alpha: number
  /** Moves the body, and `hop` the whole figure. Positive is down. */
  lift: number
  hop: number
  tilt: number
  armL: number
  armR: number
  legL: number
  legR: number
  /** Size and strength of the shadow on the ground. */
  shsc: number
  shop: number
  /** Width, curve, thickness and slant of the mouth. */
  mw: number
  mCurve: number
  mThick: number
  mSkew: number
  /** How far the left eye's lid is closed; 1 is a happily closed eye. */
  lidL: number
  lidR: number
  /** Where the figure looks when there is no pointer to follow. */
  lookX: number
  lookY: number
  /** How much is to be seen of these things, from 0 to 1. */
  finger: number
  glass: number
  dolly: number
  doorFade: number
  doorOpen: number
}

const rest: MascotParameters = {
  facing: 1,
  tx: 0,
  scale: 1,
  alpha: 1,
  lift: 0,
  hop: 0,
  tilt: 0,
  armL: 8,
  armR: -8,
  legL: 0,
  legR: 0,
  shsc: 1,
  shop: 1,
  mw: 11,
  mCurve: 9,
  mThick: 5,
  mSkew: 0,
  lidL: 0,
  lidR: 0,
  lookX: 0,
  lookY: 0,
  finger: 0,
  glass: 0,
  dolly: 0,
  doorFade: 0,
  doorOpen: 0,
}

const posed = (changes: Partial<MascotParameters>): MascotParameters => ({ ...rest, ...changes })
const smile = { mCurve: 10, mThick: 6 }

/** Name, parameters, and the motion that is repeated while the pose is held. */
export const MASCOT_POSE_ROWS: readonly (readonly [string, MascotParameters, string?])[] = [
  ['idle', rest],
  ['present', posed({ tilt: 1.5, armL: 14, armR: -88, lookX: 4, lookY: -1, mw: 13, mCurve: 12, mThick: 9 })],
  ['point', posed({ tilt: 1.5, armL: 10, armR: -62, finger: 1, lookX: 5, lookY: 2, ...smile })],
  ['point-down', posed({ tilt: 2, armL: 10, armR: -18, finger: 1, lookX: 4, lookY: 5 })],
  ['point-up', posed({ tilt: -1.5, armL: 10, armR: -100, finger: 1, lookX: 4, lookY: -4, ...smile })],
  ['magnify', posed({ tilt: -2, armR: -106, glass: 1, lookY: 2, mw: 6, mCurve: 3, mThick: 4.2 })],
  [
    'cheer',
    posed({
      hop: -5,
      legL: -5,
      legR: 5,
      armL: 128,
      armR: -128,
      lidL: 1,
      lidR: 1,
      mw: 15,
      mCurve: 13,
      mThick: 20,
    }),
  ],
  ['wave', posed({ tilt: 2, armR: -113, lookX: 3, lookY: 1, mw: 13, mCurve: 12, mThick: 10 })],
  ['wink', posed({ lidR: 1, mw: 12, mCurve: 11, mThick: 8 })],
  ['walk', posed({ lookX: 5 }), 'walk'],
  ['jump', rest],
]

export interface MascotPose {
  par: MascotParameters
  loop?: string
}

export const MASCOT_POSES: ReadonlyMap<string, MascotPose> = new Map(
  MASCOT_POSE_ROWS.map(([name, par, loop]) => [name, { par, loop }]),
)

/** The part of the drawing that is shown. */
const crops = {
  tight: '10 40 186 178',
  bust: '30 36 150 120',
  perch: '14 40 178 166',
}

export type MascotCrop = keyof typeof crops

export const MASCOT_CROPS: Readonly<Record<MascotCrop, string>> = crops
