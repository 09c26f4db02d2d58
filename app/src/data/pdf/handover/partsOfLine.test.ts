/*
 * Checks that the quantity of a part gets the word "each" only for a line of several units; one
 * unit and a blanket line print it plain.
 */
import { expect, it } from 'vitest'
import { translate as t } from '@/i18n'
import { partsOfLine } from './partsOfLine'

it.each([
  [1, '1× Sun hood'],
  [2, '1× Sun hood each'],
  ['blanket', '1× Sun hood'],
] as const)('says of %s monitors how many hoods go along', (units, text) => {
  const paper = { t, locale: 'en', colors: { muted: '#666' } } as Parameters<typeof partsOfLine>[2]
  const [hood] = partsOfLine([{ name: 'Sun hood', quantity: 1 }], units, paper)
  expect(JSON.stringify(hood)).toContain(`"${text}"`)
})
