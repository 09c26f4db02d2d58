import { expect, it, vi } from 'vitest'
import { validateDataWithReason } from './validation'

const template = { id: 't', name: 'Commercial', categories: [] }
const line = { productId: 'p', name: 'Cap', priceCents: 100, quantity: 1 }

it.each([
  ['templates', template, null],
  ['templates', { ...template, notes: 'x'.repeat(50_001) }, 'Template contains oversized text fields'],
  [
    'deviceLibrary',
    { items: [{ id: 'a', name: 'A' }, { id: 'b' }] },
    'Device library item missing valid id or name',
  ],
  ['userPreferences', { theme: 'pink', autoBackupRetentionHours: 0 }, null],
  ['userPreferences', { theme: 'blue' }, 'User preferences has invalid theme'],
  [
    'userPreferences',
    { autoBackupRetentionHours: -1 },
    'User preferences has invalid autoBackupRetentionHours',
  ],
  ['userPreferences', { exportPreferences: null }, 'User preferences exportPreferences is not an object'],
  [
    'contactMergeMap',
    { from_contact_id: 'a', to_contact_id: 'a' },
    'Contact merge map from and to are the same',
  ],
  [
    'shoppingCart',
    { items: [line, { ...line, priceCents: -1 }] },
    'Shopping cart item has invalid priceCents',
  ],
  ['userRentalHouses', { id: 'h', name: 'Hanse' }, null],
  [
    'userRentalHouses',
    { id: 'h', name: 'Hanse', gear_catalogue: ['a', 1] },
    'User rental house gear_catalogue contains a non-string/non-object item',
  ],
  ['autoGearGlobalRules', { rules: [] }, null],
  ['projects', null, 'projects data is not an object'],
])('checks received %s %#', (type, data, reason) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  expect(validateDataWithReason(type, data)).toEqual({
    valid: !reason,
    reason: reason && `[Validation] ${reason}`,
  })
})
