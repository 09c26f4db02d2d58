/*
 * Builds catalogues from one small register of gear and checks what lands in the public payload,
 * in the copy for colleagues and in the prices. `build` turns sharing settings into a self house,
 * or takes a house handed to it, and gives it to `buildCatalogue` with the same fixtures in each
 * call, so a change to a fixture touches the expected numbers of several tests. Days away are
 * passed in just where free units are tested. The naming of links is checked apart from this, with
 * a stub in place of the client.
 */
import { dayNumber } from '@common/wallTime'
import { expect, it } from 'vitest'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import type { LibraryItem } from '@/types'
import type { UnitsAway } from './freeDays'
import { buildCatalogue, buildSelfHouse, freeUnitsOn } from './index'
import { nameCatalogue } from './services/catalogues'

/**
 * Spread into the camera, so that these values sit on an item that does get shown. The first test
 * searches the output for fragments of them, so no id, name or quantity in the fixtures may
 * contain such a fragment by chance.
 */
const secrets = {
  serial_number: 'SN-4711',
  serial_numbers: ['SN-4712'],
  purchase_date: '2024-05-06',
  purchase_price: 31999,
  replacement_value: 40123,
  notes: 'in the cellar',
}
/**
 * The camera takes one battery as a part, which leaves 4 of 5 to be had alone. Its part with
 * quantity 0.5 truncates to 0 and so counts as 1, and the part with a blank name drops out. The
 * linked part shows the battery's label instead of "old name".
 */
const register: OwnedGearItem[] = [
  {
    id: 'camera',
    device_library_item_id: 'mini',
    ...secrets,
    use_custom_pricing: true,
    custom_rental_rate_day: 450,
    components: [
      { id: '1', name: 'old name', quantity: 1, photos: [], owned_gear_id: 'battery' },
      { id: '2', name: 'Top handle', quantity: 0.5, photos: [] },
      { id: '3', name: ' ', quantity: 1, photos: [] },
    ],
  },
  { id: 'battery', label: 'Battery', quantity: 5, category_override: 'batteries' },
  {
    id: 'lens',
    label: 'Velden 50',
    personal_shareable_rental_label: 'Fast fifty',
    quantity: 1,
    list_price_per_day: 50,
  },
  { id: 'hidden', label: 'Hidden', list_price_per_day: 20 },
  { id: 'broken', label: 'Broken', condition: 'out-of-service' },
  { id: 'lost', label: 'Lost', status: 'lost' },
  { id: 'deleted', label: 'Deleted', deleted_at: '2026-01-01' },
]
const member = (id: string, quantity = 1) => ({ id, owned_gear_id: id, quantity })
/**
 * The lead "gone" matches no member, so the first one, the battery, lends the set its category.
 * The single lens limits the kit to one bundle, however many pairs of batteries there are. The
 * second set has just a lost item, hence no member left, and isn't listed.
 */
const gearSets: GearSet[] = [
  {
    id: 's',
    name: 'Kit',
    pricing_mode: 'sum',
    lead_owned_gear_id: 'gone',
    items: [member('battery', 2), member('lens'), member('hidden')],
  },
  { id: 'empty', name: 'Nothing left', items: [member('lost')] },
]
const deviceLibrary = [{ id: 'mini', name: 'Velden Mini', category: 'cameras' }] as LibraryItem[]
const profile = { displayName: 'Mira Öhl', email: 'mira@a.example', address: 'Geheimweg 7, 12345 Berlin' }
/**
 * Settings in `share` override the defaults, but have no effect once a `house` is given.
 */
const build = (share: object = {}, house?: UserRentalHouse, unitsAway?: UnitsAway) => {
  const self = buildSelfHouse({ uid: 'u', userProfile: profile, hiddenItemIds: ['hidden'], ...share })
  return buildCatalogue({
    house: house ?? (self as UserRentalHouse),
    ownedGear: register,
    gearSets,
    deviceLibrary,
    unitsAway,
  })
}

it('copies what can be had with its parts, and nothing that is the owner’s alone', () => {
  const { payload, crew, prices } = build()
  expect(payload.items).toEqual([
    {
      id: 'camera',
      name: 'Velden Mini',
      category: 'cameras',
      quantity: 1,
      note: '',
      components: [
        { name: 'Battery', quantity: 1 },
        { name: 'Top handle', quantity: 1 },
      ],
    },
    expect.objectContaining({ id: 'battery', quantity: 4, category: 'batteries' }),
    expect.objectContaining({ id: 'lens', name: 'Fast fifty' }),
  ])
  // Colleagues see sets that the public page hides.
  const kit = expect.objectContaining({ id: 'set:s', name: 'Kit' })
  expect(crew).toEqual({ items: payload.items, sets: [kit], currency: 'EUR' })
  // `toEqual` also proves which keys are missing: the battery has no rate, and the hidden item's
  // rate of 20 must not show up.
  expect(prices).toEqual({
    camera: expect.objectContaining({ day: 450 }),
    lens: expect.objectContaining({ day: 50 }),
    'set:s': expect.objectContaining({ day: 50 }),
  })
  // Searching the serialized text finds a leak at any depth. Prices stay out of it, since 450
  // rightly stands there.
  const sent = JSON.stringify([payload, crew])
  for (const secret of [
    '4711',
    '4712',
    '2024',
    '31999',
    '40123',
    '450',
    'cellar',
    'Geheimweg',
    'Berlin',
    'Hidden',
  ])
    expect(sent, secret).not.toContain(secret)
})

it('offers sets with as many bundles as there are units, beside their items or instead of them', () => {
  const idsOf = (setsMode: string) => build({ setsMode }).payload.items.map(({ id }) => id)
  expect(idsOf('with_items')).toEqual(['set:s', 'camera', 'battery', 'lens'])
  // The battery and the lens are members of the kit and vanish behind it; the camera belongs to no
  // set and stays.
  expect(idsOf('instead_of_items')).toEqual(['set:s', 'camera'])
  const { payload, crew, prices } = build({ setsMode: 'instead_of_items' })
  expect(payload.items[0]).toMatchObject({ name: 'Kit', category: 'batteries', quantity: 1, type: 'set' })
  expect(payload.items[0]).toHaveProperty('subItems.length', 2)
  expect(crew.items).toHaveLength(3) // colleagues get all items
  // The lens alone has a price among the visible members; with the hidden one it would be 70.
  expect(prices['set:s']).toMatchObject({ day: 50 }) // without the hidden member
})

it.each([
  ['none', {}],
  ['city', { city: 'Berlin' }],
  ['full', { city: 'Berlin', address: profile.address }],
])('shows the address as far as its owner wants: %s', (shareAddress, place) => {
  const { city, address } = build({ shareAddress }).payload.company
  // Leaves out empty fields, so a missing city and an empty one compare alike.
  expect({ ...(city && { city }), ...(address && { address }) }).toEqual(place)
})

it('takes the address of a profile from its parts', () => {
  const userProfile = { street: 'Hafenweg', houseNumber: '7', postalCode: '20457', city: 'Hamburg' }
  const house = buildSelfHouse({ uid: 'u', userProfile, shareAddress: 'city' }) as UserRentalHouse
  // The house holds the full address even when just the city is shared; the cut comes with the
  // payload.
  expect(house.address).toBe('Hafenweg 7, 20457 Hamburg')
  expect(build({}, house).payload.company).toEqual({ city: 'Hamburg' })
})

it('shows the rows of a house without the prices that stand in them', () => {
  const gear_catalogue = [{ id: '1', name: 'Dolly', quantity: 2, dailyPrice: 120 }]
  const { payload, prices } = build({}, { id: 'k', name: 'Kranich', address: 'Ring 1', gear_catalogue })
  expect(payload).toMatchObject({ houseName: 'Kranich', company: { address: 'Ring 1' } })
  expect(payload.items).toEqual([expect.not.objectContaining({ dailyPrice: 120 })])
  expect(prices).toEqual({ '1': { day: 120 } })
})

it.each([
  ['Mira Öhl', 'mira-oehl'],
  [null, 'gear'],
])('names a link after its owner %s, never after their e-mail address', async (displayName, link) => {
  // Echoes the wanted name, so the result shows what was asked for.
  const rpc = (_: string, { wanted }: { wanted: string }) => ({
    throwOnError: async () => ({ data: wanted }),
  })
  const client = { rpc } as unknown as Parameters<typeof nameCatalogue>[0]
  const house = buildSelfHouse({ uid: 'u', userProfile: { displayName }, authEmail: 'mira@a.example' })
  expect(await nameCatalogue(client, house as UserRentalHouse)).toBe(link)
})

it('says how many are free on some days, of sets as many as their scarcest member leaves', () => {
  const day = (date: string) => dayNumber(date)
  // Measured against the 4 batteries of the catalogue: one away leaves 3 on two adjoining days,
  // which merge into one stretch. On the third day 4 are away, so the count differs and a new
  // stretch starts.
  const away: UnitsAway = new Map([
    [
      'battery',
      new Map([
        [day('2027-03-02'), 1],
        [day('2027-03-03'), 1],
        [day('2027-03-04'), 4],
      ]),
    ],
  ])
  const { payload, crew } = build({ setsMode: 'with_items' }, undefined, away)
  const [kit, camera, battery] = payload.items
  expect(battery?.lessFree).toEqual([
    { first: '2027-03-02', last: '2027-03-03', free: 3 },
    { first: '2027-03-04', last: '2027-03-04', free: 0 },
  ])
  const freeOf = (entry: typeof kit, first: string, last = first) => entry && freeUnitsOn(entry, first, last)
  expect(freeOf(battery, '2027-03-01', '2027-03-02')).toBe(3)
  expect(freeOf(battery, '2027-03-05')).toBe(4)
  expect(freeOf(camera, '2027-03-04')).toBe(1)
  // A kit needs two batteries: 3 left give floor(3 / 2) = 1 kit, 0 left give none.
  expect([freeOf(kit, '2027-03-02'), freeOf(kit, '2027-03-04')]).toEqual([1, 0])
  expect(
    crew.items.some(({ lessFree }) => lessFree),
    'colleagues ask in the application',
  ).toBe(false)
  // Without `unitsAway` the entry has no `lessFree`, which means unknown; an empty list would mean
  // that all units are free.
  expect(
    freeUnitsOn(build().payload.items[0] as never, '2027-03-04', ''),
    'kept by the owner',
  ).toBeUndefined()
})
