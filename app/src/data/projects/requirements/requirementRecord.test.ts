/*
 * Checks that requirement records are read and changed without touching the defaults or the input,
 * and that colour science is found by camera. Reading merges stored values into a copy of the
 * defaults; path changes copy just the branch they pass through.
 */
import { expect, it } from 'vitest'
import { resolveColorScience } from '../cameras/colorScience'
import {
  defaultRequirements,
  getRequirementPath,
  readRequirements,
  setRequirementPath,
} from './requirementRecord'

it('reads stored requirements over the defaults and leaves those alone', () => {
  // A separate copy, because comparing the defaults with themselves would hide a change made by
  // reading.
  const before = structuredClone(defaultRequirements)
  // `JSON.parse` makes "__proto__" an ordinary own key, which an object literal would not, so the
  // merge really meets it.
  const stored = JSON.parse('{"cameraSpecs":{"aspectRatio":["2:1"],"__proto__":{"bad":1},"codec":null}}')
  const read = readRequirements(stored)
  expect(read.cameraSpecs).toEqual({
    deliveryResolution: '',
    aspectRatio: ['2:1'],
    baseFrameRate: '',
    codec: null,
  })
  expect(Object.getPrototypeOf(read.cameraSpecs)).toBe(Object.prototype)
  // Lists are replaced, not joined: "2:1" is gone afterwards.
  expect(
    readRequirements({ ...read, cameraSpecs: { aspectRatio: ['16:9'] } }).cameraSpecs?.aspectRatio,
  ).toEqual(['16:9'])
  expect(readRequirements('broken')).toEqual(before)
  expect(defaultRequirements).toEqual(before)
})

it('changes one value and copies only the way to it', () => {
  const lenses = [{ name: '50' }, { name: '85' }]
  const record = { lenses: { selectedLenses: lenses }, cameraSpecs: { baseFrameRate: '25' } }
  const next = setRequirementPath(record, 'lenses.selectedLenses.0.name', '35')
  expect(next.lenses.selectedLenses).toEqual([{ name: '35' }, { name: '85' }])
  // The untouched neighbour stays the same object, so comparisons by reference still hold for it.
  expect(next.lenses.selectedLenses[1]).toBe(lenses[1])
  expect(next.cameraSpecs).toBe(record.cameraSpecs)
  expect(lenses[0]?.name).toBe('50')
  // A plain value in the middle of a path gives way to an object: "25" becomes { x: 1 }.
  expect(setRequirementPath(record, 'cameraSpecs.baseFrameRate.x', 1).cameraSpecs).toEqual({
    baseFrameRate: { x: 1 },
  })
  expect(setRequirementPath(record, '__proto__.polluted', 1)).toBe(record)
  expect(getRequirementPath(next, 'lenses.selectedLenses.1.name')).toBe('85')
  // Just own properties count as steps; `constructor` is inherited and therefore missing.
  expect(getRequirementPath(next, 'lenses.constructor.name')).toBeUndefined()
})

it('looks up a camera before its brand', () => {
  // Both cameras share a brand but differ in gamma, so the brand alone could not give both
  // results.
  expect(resolveColorScience({ name: 'ARRI ALEXA 35', brand: 'ARRI' })?.gammas[0]).toBe('LogC4')
  expect(resolveColorScience({ name: 'ARRI AMIRA', brand: 'ARRI' })?.gammas[0]).toBe('LogC3')
  expect(resolveColorScience({ name: 'Pinhole' })).toBeUndefined()
  expect(resolveColorScience(null)).toBeUndefined()
})

it('keeps the cameras of lenses where an older record does not say that they have any', () => {
  const lens = { name: '50mm', cameraPackageIds: ['a'] }
  // A missing flag is worked out from the lenses, while a stored false wins even over a lens with
  // cameras.
  const flagOf = (lenses: object) => readRequirements({ lenses }).lenses?.assignToPackages
  expect(flagOf({ selectedLenses: [lens] })).toBe(true)
  expect(flagOf({ selectedLenses: [lens], assignToPackages: false })).toBe(false)
  expect(flagOf({ selectedLenses: [{ name: '50mm' }] })).toBe(false)
})
