/*
 * Feeds damaged, incomplete and older values to the readers of stored records and checks what is
 * mended, dropped or left alone. Several tests read a result a second time or compare by identity,
 * because a reader must settle: what it returned once has to come back unchanged. Most
 * expectations use `toMatchObject`, which ignores extra fields of an object but still fails on a
 * list of another length.
 */
import { freeze } from 'immer'
import { expect, it } from 'vitest'
import { installReaders } from '../records/readers'
import { rentalTransactions } from '../records/rentalTransactions'
import * as shapes from './index'

// Each row holds a title, the reader, the stored value and the fields expected of the result; null
// means that the reader drops the entry.
it.each([
  [
    'a policy of an unknown type',
    shapes.normalizeInsurancePolicy,
    { provider: ' Hanse ', policy_type: 'flood', coverage_amount: -1 },
    { provider: 'Hanse', policy_type: 'other', coverage_amount: null },
  ],
  ['a policy without a name', shapes.normalizeInsurancePolicy, { notes: 'x' }, null],
  ['maintenance without a date', shapes.normalizeMaintenanceEntry, { type: 'repair' }, null],
  [
    'open maintenance',
    shapes.normalizeMaintenanceEntry,
    { due_date: '2026-01-01', completed_at: 'x', interval_value: 0 },
    { type: 'other', completed_at: null, recurring: false, interval_value: null },
  ],
  [
    'a component',
    shapes.normalizeGearComponent,
    { name: 'Foot', quantity: '3.9' },
    { quantity: 3, photos: [] },
  ],
  ['wear of an unknown severity', shapes.normalizeWearLogEntry, { severity: 'critical' }, null],
])('reads %s', (_, normalize, value, expected) => {
  const result = normalize(value)
  if (!expected) expect(result).toBeNull()
  else {
    // Only the listed fields are compared, so generated ids and times need no place in the table.
    expect(result).toMatchObject(expected)
    // The deep freeze makes a reader that writes to its input throw. Equality also shows that the
    // id and times filled in by the first reading are kept, as a newly generated id would differ.
    expect(normalize(freeze(result, true))).toEqual(result)
  }
})

it('keeps what a person entered about monitoring and drops what is no frame guide', () => {
  const monitoring = shapes.normalizeMonitoring({
    surfaces: ['onboard'],
    onboard: { frameguides: [1, '2.39:1'], logOut: { enabled: true, lutLocation: 'attic' } },
  })
  expect(monitoring.onboard).toMatchObject({
    frameguides: ['2.39:1'],
    logOut: { enabled: true, lutLocation: null },
  })
  // `toBe` asks for the very same object: monitoring already in shape must not be copied, or
  // comparisons by identity would report a change.
  expect(shapes.normalizeMonitoring(freeze(monitoring, true))).toBe(monitoring)
  expect(shapes.normalizeMonitoring(null)).toEqual(shapes.buildDefaultMonitoring())
})

it('leaves out what is no setup or medium of a camera package', () => {
  const broken = { id: 'c', specialSetups: [null, 4, { name: 'Crane' }], storageMedia: [null, { id: 'm' }] }
  const { specialSetups, storageMedia } = shapes.normalizeCameraPackage(broken as never)
  expect(specialSetups).toMatchObject([{ name: 'Crane', items: [] }])
  // `toEqual` is stricter than the line above: a medium gets no fields added, while a setup gains
  // its list of items.
  expect(storageMedia).toEqual([{ id: 'm' }])
})

it('drops unknown fields of a fixed section, and keeps those of the package', () => {
  const cameraPackage = shapes.normalizeCameraPackage({
    id: 'c',
    later: 1,
    slowMotion: { enabled: true, later: 1 },
  })
  expect(cameraPackage.later).toBe(1)
  expect(cameraPackage.slowMotion).toMatchObject({ enabled: true, aspectRatio: [] })
  expect(cameraPackage.slowMotion).not.toHaveProperty('later')
})

it('gives device library entries an id and a name, and leaves a good list alone', () => {
  const items = [{ id: 'a', name: 'A' }]
  expect(shapes.normalizeDeviceLibraryItems(items)).toBe(items)
  // A bare text becomes a custom entry with that name, and an id of blanks counts as none and is
  // replaced.
  const [named, renewed] = shapes.normalizeDeviceLibraryItems(['Slider', { id: '  ', name: 'B' }])
  expect(named).toMatchObject({ name: 'Slider', isCustom: true })
  expect(renewed?.id.trim()).toBeTruthy()
})

it('falls back to the stored copy of a contact that is gone or has lost its name', () => {
  const project = {
    crew: [
      { id: 'm', contactId: 'a' },
      { id: 'n', contactId: 'b' },
      { id: 'o', contactId: 'c' },
    ],
    embeddedContacts: [{ id: 'a', name: 'Ida' }],
  }
  // Contact 'a' is found but has no name, so the stored copy serves. 'b' has no stored copy and is
  // read from here, its discount cut from 150 to 100. 'c' is in neither place and is left out,
  // which the length of the expected list checks.
  const contacts = [
    { id: 'a', name: '' },
    { id: 'b', name: 'Bo', rental_discount_percent: 150 },
  ]
  expect(
    shapes.buildEmbeddedContacts(project, (id) => contacts.find((one) => one.id === id), 'me'),
  ).toMatchObject([
    { id: 'a', name: 'Ida' },
    { id: 'b', rental_discount_percent: 100, sourceUid: 'me' },
  ])
})

it('keeps the name of a house whose gear has left the list since it was picked up', () => {
  const project = { pickupLists: { kranich: { items: [] } } }
  // Answers for whatever id it is asked, so the test rests on the key of the pickup list serving
  // as the contact's id, even with no items in it.
  const find = () => ({ name: 'Kranich Verleih' })
  expect(shapes.buildEmbeddedContacts(project, find)).toMatchObject([
    { id: 'kranich', name: 'Kranich Verleih' },
  ])
})

it('brings a bar code that an older version took for a quantity back to what a row takes', () => {
  // Far above the limit of 9999, to which both the row and its provider assignment are cut.
  const code = 4012345678901
  const row = {
    id: 'r',
    name: 'Sun hood',
    quantity: code,
    providerAssignments: [{ id: 'a', quantity: code }],
  }
  const [category] = shapes.normalizeCategories([{ id: 'c', name: 'Monitors', items: [row] }], 'p')
  expect(category?.items).toMatchObject([{ quantity: 9999, providerAssignments: [{ quantity: 9999 }] }])
  // Called before `read` is used; `read` is optional, and without it the expectation would get
  // undefined and fail.
  installReaders()
  expect(rentalTransactions.read?.({ id: 'rental', items: [row] } as never)).toMatchObject({
    items: [{ quantity: 9999 }],
  })
})

it('reads the days of a rental as older versions wrote them, and empties what is no day', () => {
  // The day comes first in the older form, so 02.03. is the second of March.
  const stored = { rental_start_date: '02.03.2026', rental_end_date: 'soon' }
  const read = { rental_start_date: '2026-03-02', rental_end_date: '' }
  expect(shapes.normalizeProjectFields(stored)).toMatchObject(read)
})
