import { expect, it } from 'vitest'
import { batteriesNeededByPackage, codecLoadFactor, packagePower, summarizePower } from './powerArithmetic'
import { formatRuntime } from './powerVerdicts'

it.each([
  [undefined, 1],
  ['ProRes RAW', 1],
  ['Apple ProRes 4444', 1.1],
  ['DNxHR', 1.2],
  ['XAVC S-I Intra', 1.3],
  ['H.265 All-I', 1.3],
  ['XAVC HS', 1.7],
  ['XAVC L', 1.5],
  ['Uncompressed', 1],
])('knows the load of the codec %s', (codec, factor) => {
  expect(codecLoadFactor(codec)).toBe(factor)
})

it('adds up what a package draws and counts its batteries for ten hours', () => {
  const catalog = {
    cameras: { Body: { powerDrawWatts: 50 } },
    fiz: {
      motors: { Motor: { powerDrawWatts: 5 } },
      controllers: { Receiver: {} },
      handUnits: { Wheel: { powerSource: 'Internal battery' } },
    },
    batteries: { Brick: { capacity: 130 } },
  }
  const cameraPackage = {
    id: 'a',
    camera: 'Body',
    codec: 'ProRes 422',
    battery: 'Brick',
    fizMotors: ['Motor', 'Motor'],
    fizControllers: ['Receiver', 'Wheel'],
  }
  const { devices, totalWatts } = packagePower(cameraPackage, catalog)
  expect(totalWatts).toBeCloseTo(65)
  expect(devices.filter(({ watts }) => watts === undefined)).toMatchObject([{ name: 'Receiver' }])
  const needs = batteriesNeededByPackage(
    [cameraPackage, { ...cameraPackage, id: 'b', battery: 'None' }],
    catalog,
  )
  expect([...needs]).toEqual([['a', 5]])
})

it.each([
  // 72 W in all, 12 W of them beside the camera.
  ['V-Mount', 144, '2 h 0 min', 5, 72 / 12, 12 / 12],
  ['Gold-Mount', 150, '2 h 5 min', 5, 72 / 12, 12 / 12],
  ['B-Mount', 290, '4 h 2 min', 3, 72 / 24, undefined],
  ['TB50', 97.58, '1 h 21 min', 8, 72 / 18, undefined],
])('reckons runtime and currents on a %s', (mount, capacity, runtime, count, pins, dtap) => {
  const catalog = {
    cameras: { Body: { powerDrawWatts: 60, notes: 'Power draw is a planning estimate.' } },
    monitors: { Screen: { powerDrawWatts: 12 }, Other: {} },
    batteries: { Brick: { mount_type: mount, capacity, pinA: 10 } },
  }
  const summary = summarizePower({ camera: 'Body', monitor: 'Screen', battery: 'Brick' }, catalog)
  expect(summary).toMatchObject({
    batteriesNeeded: count,
    pins: { current: pins, limit: 10 },
    estimated: ['Body'],
  })
  expect(summary.dtap?.current).toBe(dtap)
  expect(formatRuntime(summary.runtimeHours ?? 0)).toBe(runtime)
  expect(summarizePower({ camera: 'Body', monitor: 'Other' }, catalog)).toMatchObject({
    totalWatts: 60,
    unknownDraws: ['Other'],
    runtimeHours: undefined,
  })
})

it('counts on the D-Tap only what the battery feeds, as the cables run', () => {
  const power = (type: string) => ({ powerDrawWatts: 12, power: { input: { type } } })
  const catalog = {
    cameras: { Body: { powerDrawWatts: 60, power: { powerDistributionOutputs: [{ type: 'LEMO 2-pin' }] } } },
    monitors: { Screen: power('LEMO 2-pin'), Other: power('Hirose 4-pin') },
    video: { Transmitter: power('D-Tap') },
    batteries: { Brick: { mount_type: 'V-Mount', capacity: 150, dtapA: 5 } },
    accessories: { cables: { power: { Adapter: { connectors: ['D-Tap', 'Hirose 4-pin'] } } } },
  }
  const dtapOf = (monitor: string) =>
    summarizePower({ camera: 'Body', battery: 'Brick', monitor, wirelessTransmitter: 'Transmitter' }, catalog)
      .dtap?.current
  expect([dtapOf('Screen'), dtapOf('Other')]).toEqual([1, 2])
  // "D-Tap to Hirose" brings nothing from the camera's Hirose to the plug of the transmitter.
  const hirose = { Body: { power: { powerDistributionOutputs: [{ type: 'Hirose 4-pin' }] } } }
  const { dtap } = summarizePower(
    { camera: 'Body', battery: 'Brick', wirelessTransmitter: 'Transmitter' },
    { ...catalog, cameras: hirose },
  )
  expect(dtap?.current).toBe(1)
})

it('feeds motors from the D-Tap where the camera has no port for them', () => {
  const lbus = { fizConnectors: [{ type: 'LBUS (LEMO 4-pin)' }] }
  const catalog = {
    cameras: { With: { powerDrawWatts: 60, ...lbus }, Without: { powerDrawWatts: 60 } },
    batteries: { Brick: { mount_type: 'V-Mount', capacity: 150, dtapA: 5 } },
    fiz: { motors: { Motor: { powerDrawWatts: 6, powerSource: 'LBUS', ...lbus } } },
  }
  const dtapOf = (camera: string) =>
    summarizePower({ camera, battery: 'Brick', fizMotors: ['Motor', 'Motor'] }, catalog).dtap?.current
  expect([dtapOf('With'), dtapOf('Without')]).toEqual([0, 1])
})
