import { expect, it } from 'vitest'
import { fieldsOf } from '../records/testing/fieldsOf'
import { priceFields } from './priceFields'

/** They sound like money, and yet all members of a shared project may read them. */
const forEverybody: readonly string[] = [
  'baseFrameRate',
  'frameRate',
  'recordingFrameRate',
  'quantity_total',
  '_priceHidden',
  // Of rows that were typed in lists of older versions. Nothing writes them any more.
  'price',
  'unitPrice',
]

const money = /^(price|rate|fee|cost|deposit|amount|total)s?$/
const wordsOf = (field: string) => field.split(/_|(?=[A-Z])/).map((word) => word.toLowerCase())

it('knows of each field of a project that sounds like money who may read it', () => {
  const fields = fieldsOf('Project', priceFields).filter((field) =>
    wordsOf(field).some((word) => money.test(word)),
  )
  const forgotten = [...new Set(fields)].filter((field) => !forEverybody.includes(field))
  expect(forgotten, 'belongs into priceFields.ts, or into the list above').toEqual([])
  expect(
    forEverybody.filter((field) => !fields.includes(field)),
    'is no field any more',
  ).toEqual([])
})
