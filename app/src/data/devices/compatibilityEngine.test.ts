/*
 * Runs the compatibility checks against a small hand-made catalogue and compares the ids,
 * severities and message keys of the issues found. The tests share the fixtures `catalog` and
 * `gear`, and `check` turns plain lists of names into categories whose row ids equal the names, so
 * that an issue id reads as type, gear and camera. The remaining tests cover cameras assigned by
 * label, rows under other names, signal pairs and the finished sentence.
 */
import { expect, it } from 'vitest'
import { translate } from '@/i18n'
import type { Category } from '@/types'
import { checkGearCompatibility } from './compatibilityEngine'
import { issueText } from './compatibilityTexts'
import { checkSignalCompatibility } from './mountConstants'

const native = (type: string) => ({ type, mount: 'native' })
const camera = {
  lensMount: [native('LPL'), { type: 'B4', mount: 'optional' }],
  requiredImageCircleMm: 40,
  power: { batteryPlateSupport: [native('V-Mount')], powerDistributionOutputs: [{ type: 'D-Tap' }] },
  videoOutputs: [{ type: '12G-SDI' }],
}
const monitor = (input: string, size: number, power: string) => ({
  videoInputs: [{ portType: input }],
  screenSizeInches: size,
  power: { input: { type: [power] } },
})
/**
 * `Unknown` has no data, so it can neither accept nor refuse gear. `Still` keeps its values under
 * `attributes`, which shows that both shapes of a row are read.
 */
const catalog = {
  cameras: { Big: camera, Unknown: {} },
  lenses: {
    Old: { mountOptions: [native('PL')], imageCircleMm: 31 },
    Sport: { mountOptions: [native('B4')] },
    Still: { attributes: { mountOptions: [native('E-mount')], imageCircleMm: 43 } },
  },
  batteries: { Fits: { mount_type: 'V-Lock' }, Other: { mount_type: 'Gold Mount' } },
  monitors: {
    Small: monitor('3G-SDI', 5, 'NP-F'),
    Photo: monitor('HDMI', 7, 'D-Tap (2-pin)'),
    Large: monitor('12G-SDI', 17, 'XLR'),
  },
}

const check = (lists: Record<string, string[]>, dismissed: string[] = []) =>
  checkGearCompatibility(
    Object.entries(lists).map(
      ([name, items]): Category => ({
        id: name,
        name,
        items: items.map((item) => ({ id: item, name: item, quantity: 1 })),
      }),
    ),
    catalog,
    dismissed,
  )
/**
 * `Typed by hand` stands in no table and is skipped. `Monitoring Batteries` is not a category that
 * the checks read batteries from, so `Other` is flagged once, for `Camera Batteries`.
 */
const gear = {
  Lenses: ['Old', 'Sport', 'Still', 'Typed by hand'],
  'Camera Batteries': ['Fits', 'Other'],
  'Monitoring Batteries': ['Other'],
  Monitoring: ['Small', 'Photo', 'Large'],
}

it('flags what fits no camera of the list', () => {
  const report = check({ Camera: ['Big'], ...gear })
  // The slice drops the 14 characters of "compatibility.". `Sport` is absent because the optional
  // B4 mount takes it, and `Large` because 17 inches is beyond the power check and its 12G input
  // takes the signal.
  expect(report.issues.map(({ id, severity, messageKey }) => [id, severity, messageKey.slice(14)])).toEqual([
    ['lens-mount:Old:Big', 'warning', 'lensMount.adaptableWarning'],
    ['lens-mount:Still:Big', 'error', 'lensMount.incompatible'],
    ['image-circle:Old:Big', 'warning', 'imageCircle.tooSmall'],
    ['battery-mount:Other:Big', 'error', 'batteryMount.incompatible'],
    ['video-signal:Small:Big', 'warning', 'videoSignal.degraded'],
    ['video-signal:Photo:Big', 'error', 'videoSignal.incompatible'],
    ['power-connector:Small:Big', 'warning', 'powerConnector.noMatch'],
  ])
  expect(report.byItemId.get('Old')).toHaveLength(2)

  // A dismissed issue stays among the seven, but the errors fall from three to two and its row is
  // no longer marked.
  const calmer = check({ Camera: ['Big'], ...gear }, ['battery-mount:Other:Big'])
  expect([calmer.issues.length, calmer.errorCount, calmer.byItemId.has('Other')]).toEqual([7, 2, false])
})

it('flags a battery that does not fit its own camera, although another one takes it', () => {
  const row = (name: string, ...cameraAssignments: string[]) => ({
    id: `${name} ${cameraAssignments.join()}`,
    name,
    quantity: 1,
    cameraAssignments,
  })
  const gold = { power: { batteryPlateSupport: [native('Gold Mount')] } }
  const categories = [
    { id: 'c', name: 'Camera', items: [row('Big', 'A Cam'), row('Gold', 'B Cam')] },
    {
      id: 'b',
      name: 'Camera Batteries',
      items: [row('Fits', 'A Cam'), row('Fits', 'A Cam', 'B Cam'), row('Other', 'B Cam'), row('Other')],
    },
  ]
  const packages = new Map([
    ['A Cam', { id: 'a', camera: 'Big' }],
    ['B Cam', { id: 'b', camera: 'Gold' }],
  ])
  const { issues } = checkGearCompatibility(
    categories,
    { ...catalog, cameras: { ...catalog.cameras, Gold: gold } },
    [],
    packages,
  )
  // Only the row for both cameras is wrong: its V-Lock battery fits `Big` but not `Gold`. `Other`
  // without a label passes because one camera in the list takes it.
  expect(issues.map(({ id, details }) => [id, details.targetValue])).toEqual([
    ['battery-mount:Fits A Cam,B Cam:Gold B Cam', 'Gold-Mount'],
  ])
})

it('knows cameras and lenses in any category and by names of their own, and leaves canceled rows out', () => {
  const row = (name: string, more = {}) => ({ id: name, name, quantity: 1, ...more })
  const items = [
    row('Big'),
    row('Old', { status: 'canceled' }),
    row('Mine', { deviceLibraryItemId: 'still' }),
    row('Other'),
  ]
  const Still = { ...catalog.lenses.Still, id: 'still', brand: 'Any' }
  const devices = { ...catalog, lenses: { ...catalog.lenses, Still } }
  const { issues } = checkGearCompatibility([{ id: 'c', name: 'Camera', items }], devices)
  // `Mine` is found by its library id. `Other` is a battery in the camera category, where only
  // cameras and lenses are looked up.
  expect(issues.map(({ id }) => id)).toEqual(['lens-mount:Mine:Big'])
})

it('says nothing without a camera, or against one that the catalogue does not know well', () => {
  expect(check(gear).issues).toEqual([])
  expect(check({ Camera: ['Unknown'], ...gear }).issues).toEqual([])
  // Only lenses are given here: `Unknown` silences both lens checks, whereas batteries and
  // monitors would still be measured against the ports of `Big`.
  expect(check({ Camera: ['Big', 'Unknown'], Lenses: gear.Lenses }).issues).toEqual([])
})

// The direction matters: a 3G output feeds a 12G input, but the reverse counts as degraded and not
// as compatible.
it.each([
  ['3G-SDI', '12G-SDI', true, false],
  ['12G-SDI', '3G-SDI', false, true],
  ['HD-SDI', 'SDI', false, true],
  ['HDMI 2.0', 'Mini HDMI', true, false],
  ['SDI', 'HDMI', false, false],
  ['', 'HDMI', false, false],
])('connects %s to %s', (output, input, compatible, degraded) => {
  expect(checkSignalCompatibility(output, input)).toEqual({ compatible, degraded })
})

it('says sizes as people write them', () => {
  // `Old` also draws the adapter warning, so the sentence is looked for among several.
  const { issues } = check({ Camera: ['Big'], Lenses: ['Old'] })
  expect(issues.map((issue) => issueText(translate, issue))).toContain(
    'May vignette: the lens covers 31 mm, the sensor needs 40 mm.',
  )
})
