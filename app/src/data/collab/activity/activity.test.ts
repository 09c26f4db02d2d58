import { expect, it } from 'vitest'
import type { Category } from '@/types'
import { diffCategoryActivity, diffItemActivity } from './activityDiffs'
import { maskedValue, redactSensitiveFields } from './redactSensitiveFields'

const category = (id: string, name: string, ...items: object[]) => ({ id, name, items }) as Category

it('tells what became of categories and items', () => {
  const before = [category('a', 'Camera', { id: '1', name: 'Tripod', quantity: 1 }), category('b', 'Grip')]
  const after = [category('a', '', { id: '1', name: 'Tripod', quantity: 2 }, { id: '2', name: 'Head' })]
  expect(diffCategoryActivity(before, after)).toMatchObject([
    { action: 'category_delete', targetLabel: 'Grip' },
    { action: 'category_rename', targetLabel: 'Camera', details: { from: 'Camera', to: '' } },
  ])
  expect(diffItemActivity(before, after)).toMatchObject([
    { action: 'item_add', targetLabel: 'Head' },
    { action: 'item_edit', details: { fields: [{ name: 'quantity', from: 1, to: 2 }] } },
  ])
})

it('lets no price and no contact data out, however deep they stand', () => {
  const fields = [
    { name: 'price', from: 777, to: 778 },
    { name: 'providerAssignments', from: [{ id: 'x', customRate: 779 }], to: [] },
  ]
  const copy = redactSensitiveFields({
    fields,
    person: { email: '777@example.org' },
    change: { field: 'dayRate', from: 777 },
  })
  expect(JSON.stringify(copy)).not.toMatch(/77\d/)
  expect(copy).toMatchObject({ fields: [{ name: 'price', to: maskedValue }, { from: [{ id: 'x' }] }] })
})
