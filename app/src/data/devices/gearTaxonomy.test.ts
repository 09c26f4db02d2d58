/*
 * Pins down which slug a device ends up under, whether its category, its type or just its name
 * tells, and how lists of categories are sorted. The rows of names guard the order and the
 * exceptions of the keyword patterns, so a change to one pattern can break the row of another
 * category.
 */
import { expect, it } from 'vitest'
import type { LibraryItem } from '@/types'
import { classifyGearCategory, sortCategoriesByOrder } from './gearTaxonomy'
import { gearCategoryOf, ownGearCategory } from './groupDevices'
import { toLibraryItems } from './stockLibraryService'

// 'Pixel 100' is a tube although its type says panel, since tubes are tested first. 'Barndoor'
// must not match the word 'bar', and 'DirectorMonitors' is found only through its lower-case form.
it.each([
  [{ category: 'lights', type: 'LED panel', name: 'Pixel 100' }, 'light_tube'],
  [{ category: 'lights', name: 'Kinoflo' }, 'light_fluorescent'],
  [{ category: 'lights', name: 'Barndoor spot' }, 'light_cob'],
  [{ subcategory: 'lightFixtures', name: 'M18' }, 'light_hmi'],
  [{ subcategory: 'tripods', name: 'Flowtech 100 SET' }, 'tripod_sets'],
  [{ subcategory: 'tripods', name: 'Flowtech 100 w/head' }, 'tripod_sets'],
  [{ subcategory: 'tripods', name: 'Flowtech 100' }, 'tripod_legs'],
  [{ category: 'accessories', subcategory: 'cables_power' }, 'power_cables'],
  [{ category: 'DirectorMonitors' }, 'monitors'],
  [{ name: 'D-Tap to LEMO 2-pin cable' }, 'power_cables'],
  [{ name: 'Monitor Hood' }, 'monitors'],
  [{ name: 'Thing' }, 'accessories_misc'],
  [null, 'accessories_misc'],
])('files %j under %s', (device, slug) => {
  expect(classifyGearCategory(device)).toBe(slug)
})

/** As people write them on a list, in both languages. */
it.each([
  ['cameras', 'Kamera A, Camera body, Fotokamera R5'],
  ['media', 'Speicherkarte 512 GB, Kartenleser'],
  ['lenses', 'Objektiv 50mm, Zoom 24-70, Prime set'],
  ['filters', 'Polfilter, ND Filter'],
  ['fiz', 'Lens motor, Funkschärfe'],
  ['video_cables', 'SDI-Kabel 5m, HDMI cable'],
  ['monitors', 'Regiemonitor, Monitor 7"'],
  ['wireless_video', 'Funkstrecke'],
  ['power_cables', 'D-Tap-Kabel, Kabeltrommel 50m, Extension cord, Schuko-Verlängerung'],
  ['chargers', 'Ladegerät, Charger, 4er Lader, Akkulader'],
  ['batteries', 'Akku V-Mount, Batteries'],
  ['battery_plates', 'Battery plate, Akkuplatte'],
  ['tripod_legs', 'Stativ, Tripod, Baby legs, High hat'],
  ['rigging', 'Sandsack, Sandbag, Apple box, Superclamp, Dollyschiene 2m'],
  ['light_cob', 'Scheinwerfer, LED light'],
  ['light_modifiers', 'Reflektor, Filterfolie, Frame 4x4, Molton'],
  ['light_stands', 'Lampenstativ, C-Stativ, C-stand'],
  ['audio', 'Tonangel, Mikrofon, Ton-Funkstrecke'],
  ['bags_cases', 'Koffer, Objektivtasche, Lens case'],
  ['consumables', 'Klebeband, Batterien AA, AA batteries, Lens cleaner, Lens tissues, Gaffa'],
  ['accessories_misc', 'Taschenlampe, Leiter'],
])('knows %s by name: %s', (slug, names) => {
  // The second argument of expect puts the name into the failure message, as one row covers
  // several. Names are cut at a comma and a space, so none may contain that pair.
  for (const name of names.split(', ')) expect(classifyGearCategory({ name }), name).toBe(slug)
})

it('files devices of the library by their kind where name and group do not tell', () => {
  // 'ARRI M90' matches none of the HMI patterns by name, and 'flowtech 75' sits in the mixed
  // cameraSupport group, so in both the type has to decide.
  const items = toLibraryItems({
    lights: { 'ARRI M90': { type: 'HMI' }, 'Nova P300c': { type: 'LED panel' } },
    accessories: {
      cameraSupport: { 'flowtech 75': { type: 'tripod' }, 'Cine 30 HD': { type: 'fluid-head' } },
    },
  })
  expect(items.map(gearCategoryOf)).toEqual(['light_hmi', 'light_panel', 'tripod_legs', 'tripod_heads'])
})

// A known slug that the user chose wins, an unknown one gives way to the device, and without a
// device the name is asked. 'Grandpa' gives an empty slug, where classifyGearCategory would answer
// 'accessories_misc'.
it.each([
  ['drones', 'batteries', 'D-Tap cable', 'drones'],
  ['a heading that is gone', 'batteries', 'D-Tap cable', 'batteries'],
  [null, undefined, 'D-Tap cable', 'power_cables'],
  [null, undefined, 'Grandpa', ''],
])('files own gear by choice, device or name: %s, %s, %s', (chosen, category, name, slug) => {
  const device = category ? ({ id: 'd', name: 'Device', category } as LibraryItem) : undefined
  expect(ownGearCategory(chosen, device, name)).toBe(slug)
})

it('sorts by the user’s order, then the taxonomy, then the alphabet', () => {
  // 'audio' leads by the user's order, 'cameras' and 'lenses' follow the taxonomy, and 'Ark' and
  // 'Zoo' are in neither, so the alphabet decides. The number 7 is dropped, and the last argument
  // holds 'accessories_misc' at the end.
  const names = ['accessories_misc', 'Zoo', 'audio', 'Ark', 'lenses', 'cameras', 7]
  expect(sortCategoriesByOrder(names, ['audio'], 'accessories_misc')).toEqual([
    'audio',
    'cameras',
    'lenses',
    'Ark',
    'Zoo',
    'accessories_misc',
  ])
})
