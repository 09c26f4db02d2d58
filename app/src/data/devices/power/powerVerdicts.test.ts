/*
 * Checks the path from a package's watts to what the user reads: currents are reckoned against
 * limits, judged as levels and put into sentences. Some tests feed the verdict functions bare
 * numbers; others build a small catalogue inline and run `summarizePower` before `powerStatuses`,
 * since the statuses are worked out from the summary alone. The choice of batteries and plates is
 * tested separately. Expected texts are the English ones, so a change of wording can break a test.
 */
import { expect, it } from 'vitest'
import { translate } from '@/i18n'
import { resolveBatteryOptions } from './batteryOptions'
import { summarizePower } from './powerArithmetic'
import { powerStatuses } from './powerStatuses'
import { buildBatteryRuntimeSummary, describeDtapLoad, describePinLoad, loadLevel } from './powerVerdicts'

// The edges matter here: 8 of 10 A is already near, as the 0.8 share counts itself, and 10 of 10 A
// is not yet exceeded. NaN counts as zero and so as no load, while a limit of 0 counts as not
// known.
it.each([
  [0, 10, 'none'],
  [7.9, 10, 'ok'],
  [8, 10, 'near'],
  [10, 10, 'near'],
  [10.1, 10, 'exceeded'],
  [3, 0, 'unknown'],
  [Number.NaN, 10, 'none'],
])('judges %s A of %s A', (current, limit, level) => {
  expect(loadLevel({ current, limit })).toBe(level)
})

it('says what a load means', () => {
  expect(describePinLoad(translate, { current: 9, limit: 10 })).toBe(
    '9.0 A of 10 A through the battery pins.',
  )
  // An exceeded current is rounded up: 10.04 becomes 100.4 tenths, then 101, hence 10.1 A.
  // Ordinary rounding would show 10.0 A beside a limit of 10 A.
  expect(describePinLoad(translate, { current: 10.04, limit: 10 })).toMatch(/^10.1 A, but/)
  // 30 A is far above 5 A, yet the load is judged only once `allowed` is true; until then the
  // mount decides the sentence.
  const dtap = { current: 30, limit: 5, hasRating: true, allowed: false }
  expect(describeDtapLoad(translate, { ...dtap, bMountCam: true })).toMatch(/B-Mount/)
  expect(describeDtapLoad(translate, { ...dtap, bMountCam: false })).toMatch(/cannot be used/)
  expect(describeDtapLoad(translate, { ...dtap, bMountCam: false, allowed: true })).toMatch(/^30.0 A, but/)
})

it('offers the batteries and plates that fit the camera', () => {
  const plates = (...types: [string, string][]) => ({
    power: { batteryPlateSupport: types.map(([type, mount]) => ({ type, mount })) },
  })
  const nano = 'FX-Lion NANO Dual V-Mount Hot-Swap Plate'
  const devices = {
    cameras: {
      Big: plates(['Gold Mount', 'adapted'], ['V-Lock', 'native']),
      Small: plates(['Sony BP-U', 'native'], ['V-Mount', 'adapted']),
      Drone: plates(['TB50', 'native']),
    },
    batteries: Object.fromEntries(
      ['V-Mount', 'Gold-Mount', 'B-Mount', 'TB50'].map((mount) => [mount, { mount_type: mount }]),
    ),
    batteryHotswaps: {
      Weak: { mount_type: 'V-Mount', pinA: 10 },
      Strong: { mount_type: 'V-Mount', pinA: 15 },
      [nano]: { mount_type: 'V-Mount' },
    },
  }
  const options = (cameraName: string, plateValue = '', more = {}) =>
    resolveBatteryOptions({ devices, cameraName, plateValue, ...more })
  // The camera does not list a B-Mount, so its native V-Lock wins over the adapted Gold Mount
  // listed before it. At 12 A the 10 A plate drops out and the 15 A one stays.
  expect(options('Big', 'B-Mount', { totalCurrentLow: 12 })).toEqual({
    plateOptions: ['Gold-Mount', 'V-Mount'],
    batteryOptions: ['V-Mount'],
    hotswapOptions: ['Strong'],
    resolvedPlate: 'V-Mount',
    supportsB: false,
    supportsGold: true,
  })
  expect(options('Big', 'V-Mount', { batteryName: 'FXLion Nano Two' }).hotswapOptions).toContain(nano)
  expect(options('Small')).toMatchObject({ resolvedPlate: 'Sony BP-U', batteryOptions: ['V-Mount'] })
  expect(options('Drone')).toMatchObject({ batteryOptions: ['TB50'], hotswapOptions: [] })
  expect(options('Unknown').batteryOptions).toHaveLength(4)
})

it('reckons nothing with a battery that does not fit, and tells so', () => {
  // Plain gives 10 h x 50 W / 150 = 3.33, rounded up to 4 batteries.
  const devices = {
    cameras: {
      Body: { powerDrawWatts: 50, power: { batteryPlateSupport: [{ type: 'B-Mount', mount: 'native' }] } },
    },
    batteries: { Brick: { mount_type: 'V-Mount', capacity: 150, pinA: 10 }, Plain: { capacity: 150 } },
  }
  const summary = summarizePower({ camera: 'Body', battery: 'Brick' }, devices)
  expect(summary).toMatchObject({ runtimeHours: undefined, batteriesNeeded: undefined })
  expect(powerStatuses(translate, summary).pinStatus).toEqual({
    level: 'misfit',
    text: 'Brick does not fit on a B-Mount plate.',
  })
  // Without a known mount nobody can tell.
  expect(summarizePower({ camera: 'Body', battery: 'Plain' }, devices).batteriesNeeded).toBe(4)
})

it('calls no load fine while nobody knows what a device draws', () => {
  const devices = {
    cameras: { Body: {} },
    monitors: { Screen: { powerDrawWatts: 12 }, Wall: { powerDrawWatts: 132 } },
    batteries: { Brick: { mount_type: 'V-Mount', capacity: 150, pinA: 10, dtapA: 5 } },
  }
  const levels = (monitor?: string) => {
    const summary = summarizePower({ camera: 'Body', monitor, battery: 'Brick' }, devices)
    const { pinStatus, dtapStatus } = powerStatuses(translate, summary)
    return [pinStatus.level, dtapStatus.level]
  }
  // The camera's unknown draw makes the pins partial but never touches the D-Tap.
  expect(levels()).toEqual(['partial', 'none'])
  expect(levels('Screen')).toEqual(['partial', 'ok'])
  // 132 W at 12 V are 11 A, above both limits. An unknown draw could only add to that, so the
  // verdict stands.
  expect(levels('Wall')).toEqual(['exceeded', 'exceeded'])
})

it('says how long the battery lasts, or what is missing', () => {
  const summary = (runtimeHoursValue: number, totalWatt = 50) =>
    buildBatteryRuntimeSummary({
      totalWatt,
      runtimeHoursValue,
      battery: 'Brick',
      summaryPrompt: 'Choose a camera',
      needBatterySummary: 'Choose a battery',
      runtimeSummaryTemplate: '{battery}: {runtime}, {count} for the day',
      unlimitedSummaryTemplate: '{battery} never runs out',
      batteriesNeededValue: 4,
    })
  // 1.9999 h round to 120 minutes before they are split, which avoids "1 h 60 min". Without any
  // draw the camera prompt comes first, whatever the runtime.
  expect([summary(1.9999), summary(Infinity), summary(Number.NaN), summary(2, 0)]).toEqual([
    'Brick: 2 h 0 min, 4 for the day',
    'Brick never runs out',
    'Choose a battery',
    'Choose a camera',
  ])
})

it('asks for no battery where one without a mount is chosen, such as a block battery', () => {
  const catalog = { cameras: { Body: { powerDrawWatts: 60 } }, batteries: { Block: { capacity: 1000 } } }
  const dtapOf = (battery?: string) =>
    powerStatuses(translate, summarizePower({ camera: 'Body', battery }, catalog))
  expect(dtapOf()).toMatchObject({
    dtapAvailable: true,
    dtapStatus: { text: expect.stringMatching(/^Choose/) },
  })
  // A chosen battery settles the question even without a mount, so the D-Tap is no longer open.
  expect(dtapOf('Block').dtapAvailable).toBe(false)
})
