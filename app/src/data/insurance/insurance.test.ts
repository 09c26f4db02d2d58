/*
 * Runs the insurance rules on small registers and compares the results with fixed figures: what
 * gear is worth, whether it is covered on a day, which rows go to the insurer, what a project adds
 * up to and where cover has lapsed. The day is handed in as text, so cover and sums do not depend
 * on the clock. `policy`, `register` and `kit` are shared by several tests, so a value changed
 * there moves expected totals further down. The last test loads a device catalogue through a
 * stubbed `fetch`.
 */
import { expect, it, vi } from 'vitest'
import { loadDeviceCatalog } from '@/data/devices'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Category, Project } from '@/types'
import {
  buildErpamPolicyUpdates,
  buildInsuranceExportRows,
  coverOf,
  coverOnDay,
  erpamLineOf,
  findLapses,
  findLapsesOfDay,
  getFleetValuationFromRows,
  getInsuranceOfDay,
  getItemDepreciation,
  getProjectInsurance,
  getReplacementValue,
  hasEstimatedValue,
  type InsurancePolicy,
  insuranceSources,
  isInsurable,
} from '.'

/**
 * The dates below are chosen around this day. A policy until 2026-03-21 has 30 days left and is
 * expiring, one until 2026-03-22 has 31 and is insured; 2026-02-19 is the last day itself, with 0
 * left, and 2026-02-18 is over.
 */
const today = '2026-02-19'
/**
 * Null makes an open-ended policy. `fields` is spread last, so a test can replace any default,
 * such as the number.
 */
const policy = (expiry_date: string | null, fields: Partial<InsurancePolicy> = {}): InsurancePolicy => ({
  id: `until ${expiry_date}`,
  provider: 'Seezeichen',
  policy_number: 'SZ-1',
  policy_type: 'all-risk',
  coverage_amount: null,
  annual_premium: null,
  expiry_date,
  notes: '',
  created_at: '',
  updated_at: '',
  ...fields,
})

/** Worked out by hand: what it costs to buy again, what the insurance still pays, and whether it is covered. */
const byHand: [item: Partial<OwnedGearItem>, again: number | null, pays: number | null, status: string][] = [
  [
    { purchase_price: 12_000, purchase_date: '2025-02-19', insurance_policies: [policy('2026-02-19')] },
    12_000,
    9600,
    'expiring',
  ],
  [
    {
      purchase_price: 2900,
      replacement_value: 3100,
      purchase_date: '2022-03-01',
      insurance_policies: [policy('2026-02-18')],
    },
    3100,
    595.89,
    'expired',
  ],
  // Born on 29 February: its first year is over on the 28th.
  [
    { purchase_price: 1900, purchase_date: '2024-02-29', insurance_policies: [policy('2026-03-21')] },
    1900,
    1149.37,
    'expiring',
  ],
  [
    {
      purchase_price: 300,
      purchase_date: '2023-02-19',
      depreciation_method: 'declining-balance',
      insurance_policies: [policy('2026-03-22')],
    },
    300,
    64.8,
    'insured',
  ],
  [
    {
      purchase_price: 680,
      purchase_date: '2023-06-01',
      depreciation_method: 'none',
      insurance_policies: [policy(null)],
    },
    680,
    680,
    'insured',
  ],
  [{ purchase_price: 0, replacement_value: 500, insurance_policies: [] }, 500, null, 'uninsured'],
  [
    { replacement_value: 1200, purchase_date: today, insurance_policies: [policy('31.12.2030')] },
    1200,
    1200,
    'expired',
  ],
  [
    {
      purchase_price: 5000,
      purchase_date: '2015-01-01',
      insurance_policies: [policy(null), policy('2026-03-01')],
    },
    5000,
    0,
    'expiring',
  ],
  [{ purchase_price: 450, purchase_date: 'summer 2024' }, 450, 450, 'uninsured'],
  [
    {
      purchase_price: 100,
      purchase_date: '2026-02-18',
      depreciation_method: 'declining-balance',
      depreciation_years: 1,
    },
    100,
    0,
    'uninsured',
  ],
]

// The unit of 2015 is worth nothing any more and the one bought today its full 900; the expected
// 450 is the mean of both, not their sum.
it('adds up what an insurer pays for units of different age', () => {
  const purchase_dates = ['2015-01-01', today]
  const item = { id: 'a', quantity: 2, purchase_price: 900, purchase_date: '2015-01-01', purchase_dates }
  expect(getItemDepreciation(item, today).currentValue).toBe(450)
})

it('values ten items as somebody with a pencil does', () => {
  const items = byHand.map(([fields], index): OwnedGearItem => ({ id: `${index}`, ...fields }))
  // Two rows are easy to misread. "31.12.2030" is a date that `coverOf` drops as unreadable, and
  // since the item does have a policy, it counts as expired and not as uninsured. Of an open-ended
  // policy and one until 2026-03-01, the one that ends first decides, hence expiring.
  for (const [index, item] of items.entries()) {
    const [, again, pays, status] = byHand[index] ?? []
    expect([getReplacementValue(item), getItemDepreciation(item, today).currentValue]).toEqual([again, pays])
    expect(coverOf(item.insurance_policies, today).status).toBe(status)
  }
  // The insured sum is 12,000 + 1,900 + 300 + 680 + 5,000 = 19,880, and 19,880 of 25,230 is 78.8
  // percent. The five uninsured include the two expired ones; the three expiring are also among
  // the five insured.
  expect(getFleetValuationFromRows(buildInsuranceExportRows(items, []), today)).toEqual({
    totalReplacement: 25_230,
    totalInsured: 19_880,
    coveragePercent: 78.8,
    uninsuredCount: 5,
    totalItems: 10,
    insuredCount: 5,
    expiringSoonCount: 3,
  })
})

/**
 * The last three must not reach a list for the insurer. Two of them are worth 9,000, so one that
 * slips through shows at once in the totals.
 */
const register: OwnedGearItem[] = [
  { id: 'lens', label: 'Lens', replacement_value: 4000, serial_numbers: ['L1'] },
  { id: 'battery', label: 'Battery', quantity: 10, replacement_value: 119, serial_numbers: ['B1', 'B2'] },
  { id: 'own', label: 'Own', replacement_value: 50, erpam_coverage_scope: 'mobile-worldwide' },
  { id: 'left out', excluded_from_insurance: true, replacement_value: 9000 },
  { id: 'deleted', deleted_at: '2026-01-01', replacement_value: 9000 },
  { id: 'lost', replacement_value: 900, status: 'lost' },
]
/**
 * The third argument keeps a member out of the row of its set, so that it needs one of its own.
 */
const member = (id: string, quantity = 1, excluded_from_set_export = false) => ({
  id,
  owned_gear_id: id,
  quantity,
  excluded_from_set_export,
})
/**
 * The set is worth its own 5,000, not the sum of its members. It holds two of the ten batteries,
 * leaves "own" outside and names a "gone" that is not in the register.
 */
const kit: GearSet = {
  id: 'kit',
  name: 'Kit',
  insurance_export_as_set: true,
  items: [member('lens'), member('battery', 2), member('own', 1, true), member('gone')],
  replacement_value: 5000,
  purchase_date: '2024-05-01',
  insurance_policies: [policy(null)],
}

it('puts each unit on one row, and sets of which nothing is left on none', () => {
  const rows = buildInsuranceExportRows(register.filter(isInsurable), [
    kit,
    { id: 'same lens', insurance_export_as_set: true, items: [member('lens')] },
    { id: 'empty', insurance_export_as_set: true, items: [member('gone'), member('left out')] },
    { id: 'plain', items: [member('own')] },
  ])
  // The kit comes first and takes the lens and two batteries, which leaves 8 for a row of their
  // own. The second set finds its lens taken, the third has no insurable member, and the fourth is
  // not exported as a set, so none of these gets a row.
  expect(rows.map((row) => [row.id, row.kind === 'set' ? row.childIds : row.units])).toEqual([
    ['kit', ['lens', 'battery']],
    ['battery', 8],
    ['own', 1],
  ])
  // The total is 5,000 for the kit, 8 × 119 = 952 for batteries and 50 for "own". Only the kit has
  // a policy.
  expect(getFleetValuationFromRows(rows, today)).toMatchObject({ totalReplacement: 6002, totalInsured: 5000 })
  const itemById = new Map(register.map((item) => [item.id, item]))
  const lines = rows.map((row) =>
    erpamLineOf(
      row,
      {
        titleOf: ({ label = '' }) => label,
        // Only the lens has a device name; the other rows fall back to their title as the model.
        // The kit names no lead, so its first member, the lens, gives the model.
        deviceNameOf: ({ id }) => (id === 'lens' ? 'Velden 50' : ''),
        itemById,
        listedIds: new Set(['battery', 'own']),
      },
      true,
    ),
  )
  // Values are net here: 5,000 / 1.19 = 4,201.68 and 952 / 1.19 = 800. The batteries' serials
  // stand on their own row only, because "battery" is in `listedIds`.
  expect(lines).toEqual([
    {
      name: 'Kit (Lens, 2× Battery)',
      model: 'Velden 50',
      serials: 'L1',
      year: '2024',
      scope: 'mobile-eu',
      value: 4201.68,
    },
    { name: '8× Battery', model: 'Battery', serials: 'B1, B2', year: '', scope: 'mobile-eu', value: 800 },
    { name: 'Own', model: 'Own', serials: '', year: '', scope: 'mobile-worldwide', value: 42.02 },
  ])
})

// Spaces and upper or lower case make no difference: " sz-9 " on the item matches "SZ-9 " from the
// export. What is stored is the trimmed number.
it('gives an exported item its policy once, however its number was typed', () => {
  const items = [{ id: 'a', insurance_policies: [policy(null, { policy_number: ' sz-9 ' })] }, { id: 'b' }]
  const resolveCoverage = () => 70
  const { updates, skippedIds } = buildErpamPolicyUpdates({ items, policyNumber: 'SZ-9 ', resolveCoverage })
  expect(skippedIds).toEqual(['a'])
  expect(updates).toMatchObject([
    {
      id: 'b',
      updates: { insurance_policies: [{ provider: 'ERPAM', policy_number: 'SZ-9', coverage_amount: 70 }] },
    },
  ])
  // A number of nothing but spaces creates no policy, not even for the item without one.
  expect(buildErpamPolicyUpdates({ items, policyNumber: ' ', resolveCoverage }).updates).toEqual([])
})

it('counts each unit of a project once, by whoever supplies it', () => {
  const row = (id: string, type: string, quantity: number, ownedGearItemId?: string) => ({
    id,
    name: id,
    quantity,
    providerAssignments: [{ id, type, ownedGearItemId }],
  })
  // Two rows ask for the same batteries, 3 and 1, and have to end up as one line of 4.
  const project: Project = {
    id: 'p',
    name: 'P',
    temporaryGear: [],
    categories: [
      {
        id: 'c',
        name: '',
        items: [
          row('1', 'owned_user', 1, 'lens'),
          row('2', 'owned_user', 3, 'battery'),
          row('3', 'owned_user', 1, 'battery'),
          row('4', 'rental', 2),
        ],
      },
    ],
    settings: { insuranceSettings: { rental: { enabled: true, estimatedValue: 20_000, ratePercent: 2 } } },
  }
  const records = {
    ownedGear: register,
    gearSets: [kit],
    today,
    rentalTransactions: [
      {
        id: 'r',
        linked_project_id: 'p',
        items: [
          { id: 'x', gear_id: 'battery', quantity: 6 },
          { id: 'y', gear_id: 'lens', quantity: 1 },
        ],
      },
    ],
  }
  const { byProvider, totals } = getProjectInsurance(project, records)
  // What is insured with its set is covered by that: here the lens, but only two of the batteries.
  expect(byProvider.owned.items.map(({ id, units, status }) => [id, units, status])).toEqual([
    ['lens', 1, 'insured'],
    ['battery', 4, 'uninsured'],
  ])
  // Six batteries are rented and four already stand on the project's rows, so two are left. The
  // rented lens is on a row too and adds nothing.
  expect(byProvider.subrental.items.map(({ id, units }) => [id, units])).toEqual([['battery', 2]])
  // The value is 4,000 for the lens, 4 × 119 = 476 for own batteries, 2 × 119 = 238 for rented
  // ones and the estimated 20,000. All but the 476 is insured, which is also the one gap.
  expect(totals).toEqual({ totalValue: 24_714, totalInsured: 24_238, coveragePercent: 98.07, gapCount: 1 })
  // The rate for all projects is one of costs: it insures no estimated value.
  const settings = { insuranceSettings: { rental: { enabled: true, estimatedValue: 20_000 } } }
  // The rate now comes with the records instead of the project's settings. Without the kit the
  // lens loses its cover as well, so nothing insured remains.
  const ofCosts = { ...records, gearSets: [], ratePercent: 2 }
  expect(getProjectInsurance({ ...project, settings }, ofCosts).totals).toMatchObject({
    totalInsured: 0,
    gapCount: 3,
  })
})

it.each([
  ['its policy has ended since', [policy('2026-01-31')], false, 'insured'],
  ['its policy had ended before', [policy('2026-01-09')], false, 'expired'],
  ['it is insured with its set', [], true, 'insured'],
  ['nothing covers it', [], false, 'uninsured'],
])('says how gear was insured when it broke, where %s', (_, insurance_policies, isInSet, status) => {
  // The set has an open-ended policy in all four cases; `insurance_export_as_set` decides whether
  // the lens shares it.
  const set: GearSet = {
    id: 's',
    insurance_export_as_set: isInSet,
    insurance_policies: [policy(null)],
    items: [{ id: 'm', owned_gear_id: 'lens', quantity: 1 }],
  }
  // On this day the policy until 2026-01-31 has 21 days left. `coverOf` calls that expiring, and
  // `coverOnDay` turns it into insured.
  const broken = { day: '2026-01-10', units: 1, gearSets: [set] }
  expect(coverOnDay({ id: 'lens', insurance_policies }, broken).status).toBe(status)
})

it('counts own gear that comes along as a part of a camera, which has a value of its own', () => {
  const finder = { id: 'f', name: 'Finder', quantity: 1, photos: [], owned_gear_id: 'finder' }
  const ownedGear: OwnedGearItem[] = [
    { id: 'cam', quantity: 2, replacement_value: 9000, components: [finder] },
    { id: 'finder', quantity: 3, replacement_value: 3000 },
  ]
  const items = [{ id: 'r', name: 'Camera', quantity: 2, _ownedGearId: 'cam' }]
  const project: Project = {
    id: 'p',
    name: '',
    categories: [{ id: 'c', name: '', items }],
    temporaryGear: [],
  }
  // Two cameras make 18,000, and each brings one finder: 2 × 3,000 = 6,000. The third finder stays
  // at home and does not count.
  expect(getProjectInsurance(project, { ownedGear, today }).totals.totalValue).toBe(24_000)
})

it('counts gear that comes for some days, with the most units that are there at once', () => {
  const gear = (id: string, quantity: number, dated: Partial<Category> = {}): Category => ({
    id,
    name: id,
    items: [{ id, name: id, quantity, _ownedGearId: 'battery' }],
    ...dated,
  })
  const crane = {
    id: 'crane',
    name: 'Crane',
    quantity: 1,
    providerAssignments: [{ id: 'c', type: 'rental' }],
  }
  const friday = gear('friday', 4, { dateMode: 'specific', specificDates: ['2026-05-08'] })
  // The busiest day is the Friday: 2 that are there throughout, 4 for the day and 1 for the week
  // make 7. The category without dates could fall on it, so its 2 are added: 9, where a plain sum
  // of all categories would give 12.
  const project: Project = {
    id: 'p',
    name: 'P',
    categories: [gear('always', 2)],
    temporaryGear: [
      gear('monday', 3, { dateMode: 'specific', specificDates: ['2026-05-04'] }),
      { ...friday, items: [...friday.items, crane] },
      gear('week', 1, { startDate: '2026-05-04', endDate: '2026-05-08' }),
      gear('some day', 2, { dateMode: 'range' }),
    ],
  }
  const { owned, rental } = getProjectInsurance(project, { ownedGear: register, today }).byProvider
  expect([...owned.items, ...rental.items].map(({ id, units }) => [id, units])).toEqual([
    ['battery', 9],
    ['crane', 1],
  ])

  const rented: RentalTransaction = {
    id: 'r',
    linked_project_id: 'p',
    start_date: '2026-05-05',
    end_date: '2026-05-06',
    items: [{ id: 'l', gear_id: 'battery', quantity: 5 }],
  }
  const records = { ownedGear: register, rentalTransactions: [rented] }
  // Gives one text for each source, in the order of `insuranceSources`; a source without lines
  // gives "".
  const unitsOn = (day: string) => {
    const { byProvider } = getInsuranceOfDay(project, { ...records, today: day })
    return insuranceSources.map((source) => byProvider[source].items.map(({ units }) => units).join())
  }
  // For a single day the category without dates is left out. The Monday has 2 + 3 + 1 = 6. On the
  // 5th only 3 own batteries are needed, so 2 of the 5 rented ones are extra; by the 8th that
  // rental is over and the crane has come.
  expect(['2026-05-04', '2026-05-05', '2026-05-08'].map(unitsOn)).toEqual([
    ['6', '', ''],
    ['3', '', '2'],
    ['7', '1', ''],
  ])
})

it('names every reason why gear that goes out is no good cover, unless its set is insured', () => {
  const ownedGear: OwnedGearItem[] = [
    ...register,
    { id: 'old', insurance_policies: [policy('2026-02-18')], replacement_value: 10 },
  ]
  // Three of these must give no entry: the lens is covered by the kit, "left out" is excluded from
  // insurance, and "gone" is in no register.
  const units = new Map(['lens', 'own', 'left out', 'old', 'gone'].map((id) => [id, 1]))
  const records = { ownedGear: [...ownedGear, { id: 'new' }], gearSets: [kit], today }
  // `set` returns the map itself, so the new item is passed along with the others. It has neither
  // policy nor value and gets both reasons, while "own" and "old" have a value and get one.
  expect([...findLapses(units.set('new', 1), records)]).toEqual([
    ['own', ['no_insurance']],
    ['old', ['expired']],
    ['new', ['no_insurance', 'no_value']],
  ])
})

it.each([
  ['while the policy lasts', '2026-02-19', []],
  ['once it has ended', '2026-02-20', [['expired', ['camera']]]],
  [
    'with gear that comes for that day',
    '2026-02-21',
    [
      ['expired', ['camera']],
      ['no_insurance', ['crane']],
    ],
  ],
])('says what of a shooting day is not insured: %s', (_, day, lapses) => {
  // One id serves as category, row and own gear, so the ids in the result can be read as any of
  // them.
  const category = (id: string, more = {}) => ({
    id,
    name: id,
    items: [{ id, name: id, quantity: 1, _ownedGearId: id }],
    ...more,
  })
  const project: Project = {
    id: 'p',
    name: 'P',
    categories: [category('camera')],
    temporaryGear: [
      category('crane', { dateMode: 'specific', specificDates: ['2026-02-21'] }),
      category('without days yet', { dateMode: 'range' }),
    ],
  }
  // None of these has a value, yet the expected lapses of a day do not mention that, unlike those
  // of `findLapses`.
  const ownedGear = [
    { id: 'camera', insurance_policies: [policy('2026-02-19')] },
    { id: 'crane' },
    { id: 'without days yet' },
  ]
  const findOn = (records: { ownedGear: OwnedGearItem[] }, more = {}) => [
    ...findLapsesOfDay({ ...project, ...more }, { ...records, today: day }),
  ]
  expect(findOn({ ownedGear })).toEqual(lapses)
  // Switching off the insurance of own gear in the project silences its lapses, even on the day
  // when the policy is over.
  const settings = { insuranceSettings: { owned: { enabled: false } } }
  expect(findOn({ ownedGear }, { settings })).toEqual([])
  // Without a single policy among the items nothing is reported, not even the crane on the 21st,
  // which does count as uninsured while the camera has a policy.
  expect(findOn({ ownedGear: ownedGear.map(({ id }) => ({ id })) })).toEqual([])
})

it('counts what somebody typed or paid before the estimate of the catalogue', async () => {
  const catalog = { cameras: { Body: { id: 'body', name: 'Body', brand: 'Halde', stockValue: 38_000 } } }
  // Has to be in place before the catalogue is loaded, which then gets this one camera.
  vi.stubGlobal('fetch', async () => Response.json(catalog))
  await loadDeviceCatalog()
  const valued = (fields: Partial<OwnedGearItem>) => {
    const item = { id: 'i', device_library_item_id: 'body', ...fields } as OwnedGearItem
    return [getReplacementValue(item), hasEstimatedValue(item)]
  }
  expect(valued({})).toEqual([38_000, true])
  expect(valued({ replacement_value: 38_000 })).toEqual([38_000, true])
  // A replacement value equal to the catalogue's 38,000 counts as its estimate, so the 30,000 paid
  // goes first. The 41,000 below differs from it, counts as typed and wins over the price.
  expect(valued({ replacement_value: 38_000, purchase_price: 30_000 })).toEqual([30_000, false])
  expect(valued({ replacement_value: 41_000, purchase_price: 30_000 })).toEqual([41_000, false])
  // Devices that are handed in go before the loaded catalogue: 45,000 instead of 38,000.
  const edited = new Map([['body', { stockValue: 45_000 }]])
  expect(getReplacementValue({ id: 'i', device_library_item_id: 'body' } as OwnedGearItem, edited)).toBe(
    45_000,
  )
})
