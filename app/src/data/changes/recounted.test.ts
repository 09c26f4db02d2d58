import { expect, it } from 'vitest'
import { recordKinds } from '../records'
import { installReaders } from '../records/readers'
import { mergeVersions, uniteVersions } from '.'

const line = (id: string, unitPrice: number) => ({ id, kind: 'regular', quantity: 1, unitPrice, taxRate: 19 })
const lines = (...prices: number[]) => ({ lineItems: prices.map((price) => line(`line of ${price}`, price)) })
const of = (total: number) => ({ total, subtotal: total / 1.19, taxAmount: total - total / 1.19 })
const receipt = {
  amountOriginal: 119,
  taxRate: 19,
  taxAmountOriginal: 19,
  amountNetOriginal: 100,
  amountEur: 119,
}

it.each([
  [
    'invoices',
    { ...lines(100), ...of(119) },
    { ...lines(100, 200), ...of(357) },
    { ...lines(100, 50), ...of(178.5) },
    416.5,
  ],
  [
    'customerQuotes',
    { ...lines(100), ...of(119) },
    { ...lines(100, 200), ...of(357) },
    { ...lines(100, 50), ...of(178.5) },
    416.5,
  ],
  [
    'orderConfirmations',
    { ...lines(100), ...of(119) },
    { ...lines(), ...of(0) },
    { ...lines(100, 50), ...of(178.5) },
    59.5,
  ],
])(
  'adds up a draft of %s anew once two devices have changed its lines, and asks nobody',
  (key, was, mine, theirs, total) => {
    const draft = { id: 'p', status: 'draft' }
    const sides = {
      common: { ...draft, ...was },
      mine: { ...draft, ...mine },
      theirs: { ...draft, ...theirs },
    }
    expect(mergeVersions(recordKinds.get(key), sides)).toMatchObject({ record: { total }, refused: [] })
    const issued = { ...sides.theirs, status: 'sent', lineItems: sides.theirs.lineItems, total: 178.49 }
    expect(mergeVersions(recordKinds.get(key), { ...sides, theirs: issued }).record).toMatchObject({
      total: 178.49,
    })
  },
)

it('asks nobody about what the application has written down', () => {
  const paid = (second: number) => {
    const at = `2026-12-30T08:00:0${second}.250Z`
    const sessionLock = { deviceId: `device ${second}` }
    const statusHistory = [{ id: 'paid', status: 'paid', at }]
    return { id: 'i', status: 'paid', sessionLock, paidAmountUpdatedAt: at, sentAt: at, statusHistory }
  }
  const common = { id: 'i', status: 'sent' }
  const versions = { common, mine: paid(1), theirs: paid(2) }
  expect(mergeVersions(recordKinds.get('invoices'), versions)).toMatchObject({ record: paid(2), refused: [] })
})

it.each(['invoices', 'customerQuotes'])(
  'takes the further of two first steps of %s, and asks nobody',
  (key) => {
    const paper = (status: string) => ({ id: 'i', status })
    for (const [mine, theirs] of [
      ['pending', 'sent'],
      ['sent', 'pending'],
    ] as const) {
      const versions = { common: paper('draft'), mine: paper(mine), theirs: paper(theirs) }
      expect(mergeVersions(recordKinds.get(key), versions)).toMatchObject({
        record: paper('sent'),
        refused: [],
      })
    }
  },
)

it.each([true, false])(
  'keeps the balance of an account that another device has read without one',
  (isLater) => {
    const account = { id: 'giro', openingBalance: 5000.01, openingBalanceDate: '2026-04-01' }
    const without = { id: 'giro', openingBalance: 0, openingBalanceDate: '2026-04-02' }
    expect(uniteVersions(recordKinds.get('bankAccounts'), without, account, isLater)).toEqual(account)
  },
)

it('splits a receipt anew where one device has changed its amount and another its rate', () => {
  const common = { id: 'e', status: 'draft', currencyOriginal: 'EUR', ...receipt }
  const mine = {
    ...common,
    amountOriginal: 214,
    taxAmountOriginal: 34.17,
    amountNetOriginal: 179.83,
    amountEur: 214,
  }
  const theirs = { ...common, taxRate: 7, taxAmountOriginal: 7.79, amountNetOriginal: 111.21 }
  const merge = (other: object) => mergeVersions(recordKinds.get('expenses'), { common, mine, theirs: other })
  expect(merge(theirs)).toMatchObject({
    record: {
      amountOriginal: 214,
      taxRate: 7,
      taxAmountOriginal: 14,
      amountNetOriginal: 200,
      amountEur: 214,
    },
    refused: [],
  })
  expect(merge({ ...common, vendor: 'Hotel Polar' }).record).toMatchObject({ taxAmountOriginal: 34.17 })
})

it('joins a category that two devices have each begun, as whoever receives it reads it', () => {
  installReaders()
  const kind = recordKinds.get('projects')
  const project = (id: string, name: string) =>
    kind?.read?.({
      id: 'p',
      name: 'Sturmtief',
      categories: id ? [{ id, name: 'Camera', items: [{ id: name, name }] }] : [],
    })
  const versions = { common: project('', ''), mine: project('b', 'Tripod'), theirs: project('a', 'Sun hood') }
  const { record } = mergeVersions(kind, versions)
  expect(record).toMatchObject({ categories: [{ items: [{ name: 'Tripod' }, { name: 'Sun hood' }] }] })
  expect(record && kind?.read?.(record)).toBe(record)
})

it('keeps what two people have each ticked on a checklist that both have begun, and asks about one state at most', () => {
  const list = (by: string, ...items: object[]) => ({
    id: 'p',
    returnLists: {
      rental: {
        items,
        isFinalized: true,
        finalizedBy: by,
        finalizedAt: `2027-01-15T10:28:5${by.length}.833Z`,
      },
    },
  })
  const mine = list('mira', { id: 'tripod', condition: 'ok' }, { id: 'hood', condition: 'ok' })
  const theirs = list('Ivo', { id: 'tripod', condition: 'missing' }, { id: 'camera', condition: 'ok' })
  const { record, refused } = mergeVersions(recordKinds.get('projects'), {
    common: { id: 'p' },
    mine,
    theirs,
  })
  const ids = ['tripod', 'hood', 'camera']
  expect(record).toMatchObject({ returnLists: { rental: { items: ids.map((id) => ({ id })) } } })
  expect(refused.map(({ path }) => path.join())).toEqual(['returnLists,rental,items,tripod,condition'])
})

it('keeps the calls that two people have each given to the crew of a sheet, and asks about the one that differs', () => {
  const sheet = (crew?: object) => ({
    id: 'p',
    callSheets: [{ id: 's', ...(crew && { overrides: { crew } }) }],
  })
  const versions = {
    common: sheet(),
    mine: sheet({ ivo: { callTime: '05:30' }, tilda: { callTime: '07:00', note: 'Radios' } }),
    theirs: sheet({ tilda: { callTime: '06:30' }, knut: { callTime: '06:00' } }),
  }
  const { record, refused } = mergeVersions(recordKinds.get('projects'), versions)
  expect(refused.map(({ path }) => path.at(-2))).toEqual(['tilda'])
  expect(record).toMatchObject(
    sheet({
      ivo: { callTime: '05:30' },
      tilda: { callTime: '06:30', note: 'Radios' },
      knut: { callTime: '06:00' },
    }),
  )
})

it('asks nobody about a field that one of two people who begin the same sheet has left empty', () => {
  const begun = (crewCall: string) => ({ id: 'p', callSheets: [{ id: 's', schedule: { crewCall } }] })
  for (const [mine, theirs] of [
    ['', '06:00'],
    ['06:00', ''],
  ] as const) {
    const versions = { common: { id: 'p' }, mine: begun(mine), theirs: begun(theirs) }
    expect(mergeVersions(recordKinds.get('projects'), versions)).toMatchObject({
      record: begun('06:00'),
      refused: [],
    })
  }
})

it('takes the status of an invoice from the later of two versions that have none in common, as what was paid', () => {
  const paid = { id: 'i', status: 'paid', paidAmount: 100 }
  const open = { id: 'i', status: 'sent', paidAmount: 0 }
  const unite = (isMineLater: boolean) => uniteVersions(recordKinds.get('invoices'), open, paid, isMineLater)
  expect([unite(true), unite(false)]).toMatchObject([open, paid])
})
