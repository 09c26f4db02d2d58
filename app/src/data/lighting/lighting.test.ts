/*
 * Checks the way from raw light data to symbols, counts and drawings. A table feeds single lights
 * to the classifier, one small plan goes through both tallies, and a loop draws each category in
 * its sizes. The drawings are only searched for broken numbers, so a changed shape passes as long
 * as its path is well formed.
 */
import { expect, it } from 'vitest'
import { type FixtureCategory, fixtureCategories, modifierCategories, sizesOf } from './fixtureRules'
import { groupLightingLegend, summarizePlanGearUsage } from './fixtureTally'
import { type ClassifiableLight, classifyLightFixture } from './lightClassification'
import { BeamWedge, getFixtureComponent, plotSymbol } from './symbols'

// Each row holds a title, a light and the expected words: category, size, colour, then category
// and size of the lamp behind a modifier. The watt rows sit on the limits: 150 W is medium for a
// panel but small for a point source.
it.each<[string, ClassifiableLight | null, string]>([
  ['no light', null, 'default medium tunable'],
  ['a small panel', { baseLight: { type: 'LED Panel', name: 'SkyPanel S30' } }, 'panel small tunable'],
  ['a panel of 150 W', { baseLight: { type: 'Panel' }, powerDrawWatts: 150 }, 'panel medium tunable'],
  ['a panel of 600 W', { type: 'Panel', powerDrawWatts: 600 }, 'panel large tunable'],
  ['a point source of 150 W', { type: 'COB', powerDrawWatts: 150, kelvin: '5600' }, 'cob small daylight'],
  [
    'a point source of 401 W',
    { type: 'COB', powerDrawWatts: 401, kelvin: 0, mode: 'RGBWW' },
    'cob large rgb',
  ],
  ['a chosen symbol', { floorplanIcon: 'flag', dimensions: '4x4' }, 'flag medium tunable'],
  ['a chosen symbol and size', { floorplanIcon: 'flag', iconSize: 'huge' }, 'flag huge tunable'],
  ['a size that the symbol lacks', { floorplanIcon: 'par', iconSize: 'huge' }, 'par medium tunable'],
  [
    'a symbol of the catalogue',
    { attributes: [{ name: 'Floorplan Icon', value: 'mat' }] },
    'mat medium tunable',
  ],
  [
    'a double net on a lamp',
    {
      baseLight: { type: 'Fresnel', powerDrawWatts: 650, mode: 'Tungsten' },
      modifier: { type: 'net', name: 'Double Net', dimensions: '24×36' },
    },
    'net_double medium tungsten fresnel large',
  ],
  ['a floppy', { modifier: { type: 'flag', name: 'Floppy', dimensions: '4×4' } }, 'floppy large tunable'],
  ['a modifier without a name', { baseLight: { type: 'Tube' }, modifier: {} }, 'tube medium tunable'],
])('draws %s', (_, light, expected) => {
  // Missing base fields are filtered out, so rows without them expect three words.
  const { category, size, colorTemperature, baseCategory, baseSize } = classifyLightFixture(light)
  expect([category, size, colorTemperature, baseCategory, baseSize].filter(Boolean).join(' ')).toBe(expected)
})

it('counts the lights of a plan by symbol and by device', () => {
  // Has no id, so its rows are told apart by name.
  const box = { type: 'softbox', name: 'Softbox' }
  // The grid is true here and false on the modifiers, which shows that the modifier's value wins.
  const lamp = { id: 'l1', name: 'Lamp', type: 'panel', grid: true }
  const lights = [
    { baseLight: lamp, modifier: { ...box, gel: '216', grid: false } },
    { baseLight: lamp, modifier: { ...box, name: 'SOFTBOX', gel: '216', grid: false } },
    { baseLight: lamp },
    {},
  ].map((properties) => ({ properties }))
  // The two rows of one light each are ordered by key, "default" before "panel".
  expect(groupLightingLegend(lights).map(({ key, count }) => [key, count])).toEqual([
    ['softbox_rect|medium|216|false', 2],
    ['default|medium||false', 1],
    ['panel|medium||true', 1],
  ])
  // The lamp stands in three lights, and both spellings of the softbox fall into one row.
  expect(summarizePlanGearUsage(lights).map(({ name, kind, count }) => [name, kind, count])).toEqual([
    ['Lamp', 'light', 3],
    ['Softbox', 'modifier', 2],
    ['', 'unlinked', 1],
  ])
})

it('draws beams up to where they turn back, and every symbol in each size', () => {
  expect(BeamWedge({ angleDeg: 360 })).toEqual([])
  // Angles from 175 up to 360 are drawn as 175, since the tangent of the half angle grows without
  // bound towards 180.
  expect(BeamWedge({ angleDeg: 200 })).toEqual(BeamWedge({ angleDeg: 175 }))
  // The last name is no known category and has to fall back to the default drawing.
  for (const category of [...fixtureCategories, ...modifierCategories, 'of a newer version']) {
    for (const size of [...sizesOf(category), 'unknown']) {
      // A missing or miscalculated size would show up as one of these words in the path text.
      for (const { d } of [
        ...getFixtureComponent(category)({ size, hasBeam: true, gel: '216', grid: true }),
        ...plotSymbol(category as FixtureCategory, size),
      ])
        expect(d).not.toMatch(/NaN|undefined|Infinity/)
    }
  }
})
