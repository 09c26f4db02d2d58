/*
 * Reads a small table with three bad rows and checks the German sentence for each.
 */
import { expect, it } from 'vitest'
import { readProductsCsv } from '@/data/invoices'
import { setLocale, translate } from '@/i18n'
import { wordCellFault } from './wordCellFault'

it('says in German what is wrong with the rows of imported products', async () => {
  await setLocale('de')
  // Rows count from 1 below the header: an unlisted unit, an empty name, a number with a thousands
  // point, and one good row.
  const rows = ['Stativ;Tag;5', ';pcs;5', 'Stativ;pcs;1.234,5', 'Stativ;day;5']
  const { products, errors } = readProductsCsv(['nameDe;defaultUnit;defaultUnitPrice', ...rows].join('\n'))
  expect(products).toHaveLength(1)
  expect(errors.map((error) => `${error.row} ${wordCellFault(translate, error)}`)).toEqual([
    expect.stringMatching(/^1 „defaultUnit“ nimmt eins von diesen: pcs, /),
    '2 „nameDe“ ist leer',
    '3 „defaultUnitPrice“ ist keine Zahl',
  ])
})
