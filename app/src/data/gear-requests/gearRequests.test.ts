/*
 * Checks how requests for borrowed gear, the owner's rental and the borrower's plan stay in step.
 * A request is turned into a rental, a changed rental is told back as agreed days, items and
 * prices, and the plan takes these over into its rows. Other tests ask which gear still lacks a
 * request, an answer or free units on the days when it is needed. Requests and plans are plain
 * objects built within the tests, with Mira as the owner. Several tests apply a step twice and
 * expect the very same object, so repeating it must change nothing.
 */
import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import { customerSnapshotFromRental } from '@/data/invoices'
import { groupItemsByCategory } from '@/data/rental'
import { translate as t } from '@/i18n'
import {
  buildContactFromGearRequest,
  buildGearRequestReplyMailto,
  buildGearRequestStatusMap,
  buildSubrentalFromGearRequest,
  changedLoanOf,
  collectRefusedCrewGear,
  collectUnrequestedCrewGear,
  daysLateOf,
  findLacks,
  findOtherOffers,
  type GearRequest,
  type GearRequestItem,
  listLentGear,
  neededDaysIn,
  requestStateOf,
  shiftIsoDate,
  statusNowOf,
  unaskedDays,
  withAgreedPrices,
  withUnlisted,
} from '.'

/**
 * One accepted unit, unless a test says otherwise. The cast hides what is left out: rates, totals
 * and the gear id are undefined until a test sets them.
 */
const item = (fields: Partial<GearRequestItem>) =>
  ({ id: 'a', item_label: 'Velden 50', quantity: 1, item_status: 'accepted', ...fields }) as GearRequestItem
/**
 * Confirmed by default, so its gear counts as agreed. Keys of a status map begin with the owner,
 * hence "mira:lens" below. Dates and days of preparation are absent unless they are given.
 */
const request = (fields: Partial<GearRequest>) =>
  ({ id: 'r', owner_user_id: 'mira', status: 'confirmed', requested_items: [], ...fields }) as GearRequest

// The cases cross the end of a February with 28 days, cut off a blank and a time, and pass the
// night on which summer time ends in much of Europe. Another notation gives null, and a number of
// days that is NaN moves nothing.
it.each([
  ['2026-03-01', -2, '2026-02-27'],
  [' 2026-10-24T08:00', 2, '2026-10-26'],
  ['01/03/2026', 1, null],
  ['2026-03-01', Number.NaN, '2026-03-01'],
])('moves %s by %s days to %s', (day, days, moved) => {
  expect(shiftIsoDate(day, days)).toBe(moved)
})

it('shows the furthest of several requests, and of equal ones the last', () => {
  const asked = (id: string, status: GearRequest['status'], project_id = 'p') =>
    request({ id, status, project_id, gear_request_items: [item({ owned_gear_id: 'lens' })] })
  const find = (...requests: GearRequest[]) =>
    buildGearRequestStatusMap(requests, 'p').get('mira:lens')?.requestId
  // The confirmed request wins over a later declined one. The active one would be further still,
  // but belongs to another project and is left out by the id "p".
  expect(find(asked('1', 'confirmed'), asked('2', 'declined'), asked('3', 'active', 'other'))).toBe('1')
  // A quote and a renegotiation rank the same, so their order in the list decides.
  expect(find(asked('1', 'quoted'), asked('2', 'renegotiating'))).toBe('2')
})

// One set brings a camera and two lenses, and a single line asks for one more camera. So two
// cameras are wanted where one is free, while two lenses are wanted and two are free.
it('says how many units of a thing a set and single lines need together, where fewer are free', () => {
  const subItems = [
    { id: 'camera', name: 'Tarn K6' },
    { id: 'lens', name: 'Velden 50', quantity: 2 },
  ]
  const asked = request({
    source: 'public',
    requested_items: [
      { owned_gear_id: 'set:kit', type: 'set', name: 'Kit', quantity: 1, subItems },
      { owned_gear_id: 'camera', name: 'Tarn K6', quantity: 1 },
    ],
  })
  // The request is itself among the incoming ones, as in a list of all that the owner got. For the
  // lens the search goes on to other offers, where the request is skipped by its id and takes
  // nothing from itself.
  const lackOf = findLacks(asked, [asked], (id) => ({ camera: 1, lens: 2 })[id])
  expect(['camera', 'lens'].map(lackOf)).toEqual([{ count: 1, wanted: 2 }, undefined])
})

it('finds borrowed gear that nobody has asked for, by its owner', () => {
  const lent = (ownedGearItemId: string, _sharedFromName?: string) => ({
    id: ownedGearItemId,
    type: 'shared_connected_crew',
    _sharedFromUserId: 'mira',
    ownedGearItemId,
    ...(_sharedFromName && { _sharedFromName }),
  })
  const row = (name: string, provider: ReturnType<typeof lent>) => ({
    id: name,
    name,
    quantity: 1,
    providerAssignments: [provider],
  })
  // A canceled row needs no request, so the crane must not turn up among what is still to be asked
  // for.
  const canceled = { ...row('Crane', lent('crane')), status: 'canceled' as const }
  const rows = [{ items: [row('Velden 50', lent('lens', 'Mira')), row('Dolly', lent('dolly')), canceled] }]
  const declined = request({ status: 'declined', gear_request_items: [item({ owned_gear_id: 'dolly' })] })
  // Without a status map it isn't known what was asked for, so nothing is reported, rather than
  // every borrowed row.
  expect(collectUnrequestedCrewGear(rows, undefined).count).toBe(0)
  // Only the lens is left: the dolly has a request, and a declined one counts as asked too. The
  // owner's name comes from the assignment.
  expect(collectUnrequestedCrewGear(rows, buildGearRequestStatusMap([declined]))).toMatchObject({
    count: 1,
    groups: [{ ownerId: 'mira', ownerName: 'Mira', items: [{ label: 'Velden 50' }] }],
  })
  // Where a colleague has asked, only the list knows the answer.
  const answered = { ...lent('dolly'), _requestStatus: 'declined' }
  // The answer stands on the assignment itself here, so it counts although there is no status map.
  // The lens beside it has no such note and isn't counted as refused.
  const noted = row('Dolly', answered)
  expect(collectRefusedCrewGear([{ items: [noted, row('Velden 50', lent('lens'))] }], undefined).count).toBe(
    1,
  )
})

it('tells what was declined by itself, and how much of a row is agreed, on the days of the shoot', () => {
  // The quantity is part of the row's id, since two rows lend the same lens and must be told
  // apart.
  const lent = (ownedGearItemId: string, quantity: number) => ({
    id: ownedGearItemId + quantity,
    name: ownedGearItemId,
    quantity,
    providerAssignments: [
      { id: 'a', type: 'shared_connected_crew', _sharedFromUserId: 'mira', ownedGearItemId, quantity },
    ],
  })
  const agreed = request({
    shoot_start: '2026-03-02',
    shoot_end: '2026-03-04',
    return_days: 1,
    gear_request_items: [
      item({ owned_gear_id: 'lens' }),
      item({ owned_gear_id: 'dolly', item_status: 'declined' }),
    ],
  })
  const rows = [{ items: [lent('lens', 1), lent('lens', 2), lent('dolly', 1)] }]
  const look = (end: string) => {
    // The third argument gives the days on which a thing is needed, as a list of possible sets of
    // periods. Here it is the same for each thing.
    const states = buildGearRequestStatusMap([agreed], undefined, () => [[{ start: '2026-03-02', end }]])
    return {
      states: ['lens', 'dolly'].map((thing) => states.get(`mira:${thing}`)),
      left: listLentGear(rows, states).map(({ left }) => left),
      refused: collectRefusedCrewGear(rows, states).count,
    }
  }
  // The request covers 2 to 4 March and one day of return, so a need until the 5th is met. Its one
  // lens goes to the first row, which has nothing left to ask for; the second row still lacks both
  // of its units. The dolly was declined by itself, though the request as a whole is confirmed.
  expect(look('2026-03-05')).toMatchObject({
    states: [
      { status: 'confirmed', agreed: 1 },
      { status: 'declined', agreed: 0 },
    ],
    left: [0, 2, 1],
    refused: 1,
  })
  // One day more than the request covers, and the lens no longer counts as agreed. The unit isn't
  // forgotten: "elsewhen" keeps it as agreed for other days, and the first row lacks its unit
  // again.
  expect(look('2026-03-06')).toMatchObject({
    states: [{ agreed: 0, elsewhen: { units: 1, isAgreed: true } }, {}],
    left: [1, 2, 1],
  })
  // The shoot has moved before the quote was accepted.
  const quoted = buildGearRequestStatusMap([{ ...agreed, status: 'quoted' }], undefined, () => [
    [{ start: '2026-03-03', end: '2026-03-06' }],
  ])
  // The quote reaches until 5 March and the shoot now until the 6th, so the unit isn't open for
  // these days either. "isAgreed" tells this apart from the confirmed case above.
  expect(quoted.get('mira:lens')).toMatchObject({
    open: 0,
    elsewhen: { isAgreed: false, start: '2026-03-02' },
  })
})

// Three requests for one lens, each for a day of its own. Only the last is for the day to which
// the shoot was moved.
it('names the request that waits for an answer on the days of a postponed shoot, not those for the old days', () => {
  const asked = (id: string, status: GearRequest['status'], day: string) =>
    request({
      id,
      status,
      shoot_start: day,
      shoot_end: day,
      gear_request_items: [item({ owned_gear_id: 'lens' })],
    })
  const requests = [
    asked('agreed', 'confirmed', '2026-03-02'),
    asked('quoted', 'quoted', '2026-03-03'),
    asked('new', 'requested', '2026-04-02'),
  ]
  const shoot = [{ start: '2026-04-02', end: '2026-04-02' }]
  const state = buildGearRequestStatusMap(requests, undefined, () => [shoot]).get('mira:lens')
  // The confirmed and the quoted request are further along, but for days in March. They count
  // neither as agreed nor as open, so the new one is named although it has only been asked.
  expect(state).toMatchObject({ agreed: 0, open: 1, waiting: { status: 'requested', requestId: 'new' } })
  // Of a shoot without days none is an old one.
  const undated = buildGearRequestStatusMap(requests, undefined, () => [[]]).get('mira:lens')
  // With no days to compare, all three count: one agreed and two open. Of the open ones the quote
  // is named, being further than the mere request that follows it in the list.
  expect(undated).toMatchObject({ agreed: 1, open: 2, waiting: { status: 'quoted', requestId: 'quoted' } })
})

it('asks nobody for other days of gear that comes for single ones', () => {
  const lent = { id: 'a', type: 'shared_connected_crew', _sharedFromUserId: 'mira', ownedGearItemId: 'drone' }
  const row = { id: 'd', name: 'Drone', quantity: 1, providerAssignments: [lent] }
  const card = { id: 't', name: 'Air', startDate: '2026-03-03', endDate: '2026-03-03', items: [row] }
  const agreed = request({
    shoot_start: '2026-03-03',
    shoot_end: '2026-03-03',
    gear_request_items: [item({ owned_gear_id: 'drone' }), item({ owned_gear_id: 'lens' })],
  })
  // The drone stands in a card with a date of its own and is needed on 3 March alone. The lens
  // stands in no card, so the whole shoot from 2 to 4 March applies to it.
  const daysOf = neededDaysIn([card], [{ start: '2026-03-02', end: '2026-03-04' }])
  const states = buildGearRequestStatusMap([agreed], undefined, daysOf)
  expect(states.get('mira:drone')).toMatchObject({ agreed: 1 })
  // The same request for 3 March is enough for the drone, but covers only one of the three days
  // for the lens.
  expect(states.get('mira:lens')).toMatchObject({ agreed: 0, elsewhen: { units: 1 } })
})

it('counts gear as agreed, and for the price of both, once a day that is shot again has a request of its own', () => {
  // The id also serves as the time of creation, which puts the requests in a fixed order.
  const lend = (id: string, shoot_start: string, shoot_end: string, total_price: number) =>
    request({
      id,
      shoot_start,
      shoot_end,
      created_at: id,
      currency: 'EUR',
      gear_request_items: [item({ id, owned_gear_id: 'lens', final_daily_rate: 100, total_price })],
    })
  const share = { id: 's', type: 'shared_connected_crew', _sharedFromUserId: 'mira', ownedGearItemId: 'lens' }
  const row = { id: 'r', name: 'Velden 50', quantity: 1, providerAssignments: [share] }
  const categories = [{ id: 'c', name: 'Lenses', items: [row] }]
  const shoot = [
    { start: '2026-03-02', end: '2026-03-06' },
    { start: '2026-03-20', end: '2026-03-20' },
  ]
  const first = lend('1', '2026-03-02', '2026-03-06', 500)
  const again = lend('2', '2026-03-20', '2026-03-20', 100)
  const look = (...requests: GearRequest[]) => {
    const states = buildGearRequestStatusMap(requests, undefined, neededDaysIn(categories, shoot))
    const shootSchedule = { prepPeriods: [], shootingPeriods: shoot, returnDays: [] }
    const plan = { id: 'p', name: '', categories, temporaryGear: [], shootSchedule }
    const priced = withAgreedPrices(plan, { requests, currency: 'EUR' })
    // Rate times days is what the plan would cost. Comparing the product leaves open how a sum
    // from several requests is split into the two.
    const { customRate = 0, agreedDays = 0 } = priced.categories[0]?.items[0]?.providerAssignments?.[0] ?? {}
    return { agreed: states.get('mira:lens')?.agreed, cost: customRate * agreedDays }
  }
  // The first request leaves out 20 March, so the lens isn't agreed for the whole shoot. Its price
  // of 500 is owed all the same and stays in the plan.
  expect(look(first)).toEqual({ agreed: 0, cost: 500 })
  // Both requests lend the same single unit on different days: together they make one agreed unit,
  // not two, while their prices add up to 500 + 100 = 600.
  expect(look(first, again)).toEqual({ agreed: 1, cost: 600 })
  const shorter = lend('1', '2026-03-02', '2026-03-04', 300)
  const added = lend('3', '2026-03-05', '2026-03-06', 200)
  // Three requests now join to cover the shoot, 2 to 4, 5 to 6 and 20 March, at 300 + 200 + 100 =
  // 600. They aren't passed in the order of their days, which must not matter.
  expect(look(shorter, again, added), 'after the shoot got longer').toEqual({ agreed: 1, cost: 600 })
})

it('asks for gear on the days on which it is needed and nobody was asked yet', () => {
  const assignment = {
    id: 's',
    type: 'shared_connected_crew',
    _sharedFromUserId: 'mira',
    ownedGearItemId: 'lens',
  }
  const card = (day: string, ...specificDates: string[]) => ({
    id: day,
    name: day,
    dateMode: 'specific' as const,
    specificDates: [day, ...specificDates],
    items: [{ id: `row ${day}`, name: 'Velden 50', quantity: 1, providerAssignments: [assignment] }],
  })
  const categories = [card('2026-03-02'), card('2026-03-20', '2026-03-21')]
  // Both rows lend the same lens by the same assignment, so only the row's id tells which card,
  // and so which days, a piece of gear belongs to.
  const gear = categories.map(({ items: [row] }) => ({ rowId: row?.id ?? '', assignment }))
  const days = (...requests: GearRequest[]) =>
    unaskedDays({ categories, shoot: [] }, gear, requests).map(({ start, end }) => `${start} ${end}`)
  const monday = '2026-03-02 2026-03-02'
  const friday = '2026-03-20 2026-03-21'
  const first = request({
    shoot_start: '2026-03-02',
    shoot_end: '2026-03-02',
    gear_request_items: [item({ owned_gear_id: 'lens' })],
  })
  expect(days()).toEqual([monday, friday])
  expect(days(first)).toEqual([friday])
  // A declined request covers no day, so its day has to be asked for again.
  expect(days({ ...first, status: 'declined' })).toEqual([monday, friday])
  const added = '2026-03-21 2026-03-21'
  // The request now runs from 2 to 20 March and takes in the first card and one day of the second.
  // Only the 21st remains, not the second card's whole period.
  expect(days({ ...first, shoot_end: '2026-03-20' }), 'a day came later').toEqual([added])
  // Where each day is covered already, all days come back instead of none, so a further request
  // still has days to start from.
  expect(days({ ...first, shoot_end: '2026-03-31' }), 'all asked').toEqual([monday, friday])
})

// Odd numbers of days are put right on the way: 2.7 days of preparation count as 2, so 2 March
// becomes 28 February, and -1 day of return counts as 0, so the end stays on 4 March.
it('makes the same rental of a request each time, without what was declined', () => {
  const agreed = request({
    shoot_start: '2026-03-02',
    shoot_end: '2026-03-04',
    prep_days: 2.7,
    return_days: -1,
    requester_name: 'Jon',
    requester_street: 'Hafenstr. 4',
    requester_zip: '20457',
    requester_city: 'Hamburg',
    gear_request_items: [
      item({ id: 'a', quantity: 2, final_daily_rate: 50, total_price: 300, owned_gear_id: 'lens' }),
      item({ id: 'b', item_status: 'declined', total_price: 900 }),
    ],
    requested_items: [{ name: 'Something else' }],
  })
  const rental = buildSubrentalFromGearRequest(agreed)
  // Ids are compared as well, those of single units included. They must therefore follow from the
  // request and can't be drawn at random.
  expect(rental).toEqual(buildSubrentalFromGearRequest(agreed))
  // The declined item's 900 is missing from the total. What was first requested under another name
  // is ignored once the request has items of its own. Two units get two unit ids.
  expect(rental).toMatchObject({
    status: 'accepted',
    start_date: '2026-02-28',
    end_date: '2026-03-04',
    total_amount: 300,
    renter_address: 'Hafenstr. 4\n20457 Hamburg',
    items: [{ gear_id: 'lens', quantity: 2, price: 50, unitIds: [expect.any(String), expect.any(String)] }],
  })
  expect(rental?.items).toHaveLength(1)
  const set = { name: 'Kit', quantity: 2, daily_rate: 80, type: 'set', owned_gear_id: 'set:kit' }
  const parts = [
    { id: 'camera', name: 'Tarn K6' },
    { id: 'lens', name: 'Velden 50', quantity: 3 },
  ]
  const asked = request({
    requester_country: 'DE',
    requested_items: [{ ...set, total_price: 320, subItems: parts }],
  })
  // The function gives the price of each part by itself: one camera at 40 and three lenses at 20
  // make 100. The set costs 80, so each price is cut to 80 / 100 of it, 32 and 16. For two sets
  // that is 2 × 32 + 6 × 16 = 160 a day, as much as two sets at 80.
  const ofSet = buildSubrentalFromGearRequest(asked, (id) => (id === 'camera' ? 40 : 20))
  // Six lenses and two cameras, but no ninth thing: each has its share of the set's price.
  expect(ofSet).toMatchObject({
    renter_address: '', // a country alone is none
    subtotal: 320,
    items: [
      { gear_id: 'camera', quantity: 2, price: 32, _gearSetId: 'kit', _gearSetName: 'Kit' },
      { gear_id: 'lens', quantity: 6, price: 16 },
    ],
  })
  expect(ofSet?.items).toHaveLength(2)
  const groups = groupItemsByCategory(ofSet?.items ?? [], ofSet?.categories)
  // The set's name becomes the category of its parts, so the rental still shows them together.
  expect(groups.map(({ name, items }) => [name, items.length])).toEqual([['Kit', 2]])
  // Who has asked by a link knows the set alone, also once something else has changed.
  const byLink = { ...asked, source: 'public', status: 'confirmed' } as const
  // An end date that the request doesn't have keeps the result from being null. As the source is
  // "public", each label is then led by the name of the set.
  const longer = ofSet && changedLoanOf(byLink, { ...ofSet, end_date: '2026-03-09' })
  expect(longer?.items.map(({ label }) => label)).toEqual(['Kit: Tarn K6', 'Kit: Velden 50'])
  // A company without a person is enough for a contact and makes it a business. A request with no
  // details at all makes none.
  expect(buildContactFromGearRequest(request({ requester_company: 'Kranich' }))).toMatchObject({
    name: 'Kranich',
    customerType: 'business',
  })
  expect(buildContactFromGearRequest(request({}))).toBeNull()
})

// The address is free text that the invoice reads again. Without a line for the country it is read
// as German, so any other country has to be written out. The city is Vienna in both cases, which
// shows that the country comes from the request's field and isn't concluded from the place.
it.each([
  ['DE', 'Gasse 1\n1010 Wien'],
  ['AT', 'Gasse 1\n1010 Wien\nÖsterreich'],
])('writes the country of a renter so that their invoice knows it: %s', (country, address) => {
  const place = { requester_street: 'Gasse 1', requester_zip: '1010', requester_city: 'Wien' }
  const rental = buildSubrentalFromGearRequest(request({ ...place, requester_country: country }))
  expect(rental?.renter_address).toBe(address)
  expect(rental && customerSnapshotFromRental(rental, addressBookOf([]))).toMatchObject({
    city: 'Wien',
    countryCode: country,
  })
})

it('tells the days of preparation and return again, once a rental is as long as it was agreed', () => {
  const days = { shoot_start: '2026-03-02', shoot_end: '2026-03-04', prep_days: 1, return_days: 1 }
  const lens = item({ id: 'a', final_daily_rate: 50, total_price: 150, owned_gear_id: 'lens' })
  const agreed = request({ ...days, gear_request_items: [lens] })
  const rental = buildSubrentalFromGearRequest(agreed)
  if (!rental) throw new Error('There is no rental')
  // The rental began on 1 March for preparation. Ending on the 2nd it has two days, both paid at
  // 50, so none is left over for preparation or return.
  const shorter = { ...rental, end_date: '2026-03-02', subtotal: 100, total_amount: 100 }
  // The request takes over the shortened days, as it would once it has been told, and so holds 0
  // for both.
  const known = { ...agreed, ...changedLoanOf(agreed, shorter)?.days }
  expect(known).toMatchObject({ prep_days: 0, return_days: 0 })
  // The full rental has five days, 1 to 5 March, of which three are paid, so two are free again.
  // The request says 0 by now; that one belongs before and one after the shoot can only come from
  // the days that the rental notes as agreed.
  expect(changedLoanOf(known, rental)?.days).toEqual(days)
})

it('tells somebody without an account that another tax is charged, for they read a price with it', () => {
  const days = { shoot_start: '2026-03-02', shoot_end: '2026-03-03', prep_days: 0, return_days: 0 }
  const lens = { name: 'Velden 50', quantity: 1, daily_rate: 50, total_price: 100 }
  const quoted = request({ ...days, source: 'public', tax_rate: 19, requested_items: [lens] })
  const changed = (tax_rate: number) => {
    const rental = buildSubrentalFromGearRequest(quoted)
    // The snapshot equals the items and the subtotal is still the 100 that was quoted, so the gear
    // counts as unchanged. Whether there is something to tell then hangs on the tax rate alone.
    return (
      rental && changedLoanOf(quoted, { ...rental, tax_rate, itemsSnapshotAtConfirmed: rental.items ?? [] })
    )
  }
  expect(changed(19)).toBeNull()
  expect(changed(7)).toMatchObject({ taxRate: 7 })
})

it('tells the requester what has changed since the gear was agreed', () => {
  const lens = item({ id: 'a', quantity: 2, final_daily_rate: 50, total_price: 200, owned_gear_id: 'lens' })
  const days = { shoot_start: '2026-03-02', shoot_end: '2026-03-03', prep_days: 1, return_days: 0 }
  const agreed = request({ ...days, requester_user_id: 'jon', gear_request_items: [lens] })
  const rental = buildSubrentalFromGearRequest(agreed)
  if (!rental) throw new Error('There is no rental')
  // A rental just made from the request says the same, so there is nothing to tell. The cases
  // below each change one thing of it.
  expect(changedLoanOf(agreed, rental)).toBeNull()
  expect(changedLoanOf(agreed, { ...rental, end_date: '2026-03-05' })?.days.shoot_end).toBe('2026-03-05')
  const [line] = rental.items ?? []
  // The item comes back under the request's id "a", not under that of the rental's line, so the
  // requester's side can match it.
  const more = changedLoanOf(agreed, { ...rental, items: line ? [{ ...line, quantity: 3 }] : [] })
  expect(more).toMatchObject({ days, items: [{ id: 'a', quantity: 3 }] })
  const another = changedLoanOf(agreed, { ...rental, items: line ? [{ ...line, name: 'Velden 65' }] : [] })
  expect(another?.items, 'instead of a broken one').toMatchObject([{ label: 'Velden 65' }])
  // A price was set for the whole rental. The single line takes all of it, and its rate follows
  // from the new total: 150 / (2 units × 2 days) = 37.5.
  const flat = changedLoanOf(agreed, { ...rental, subtotal: 150, total_amount: 150 })
  expect(flat?.items).toMatchObject([{ totalPrice: 150, finalDailyRate: 37.5 }])
  // The note covers one of the two units and has been closed. Days and prices are as before, so
  // the returned unit alone makes this a change.
  const back = { id: 'n', finalizedAt: '2026-03-03T18:00:00Z', coveredQuantities: { [line?.id ?? '']: 1 } }
  expect(changedLoanOf(agreed, { ...rental, returnNotes: [back] })?.items).toMatchObject([{ returned: 1 }])
})

it.each([
  ['a damaged unit is back', 'body', 'damaged', 2],
  ['a missing unit is not', 'body', 'missing', 1],
  ['a unit without its cable is', 'cable', 'missing', 2],
] as const)('tells the requester how many units are back: %s', (_, part, condition, returned) => {
  const lens = item({ id: 'a', quantity: 4, final_daily_rate: 50, total_price: 200, owned_gear_id: 'lens' })
  const agreed = request({ requester_user_id: 'jon', gear_request_items: [lens] })
  const rental = buildSubrentalFromGearRequest(agreed)
  const [line] = rental?.items ?? []
  if (!rental || !line) throw new Error('There is no rental')
  // What was checked is filed under the gear's id, while the covered quantities below go by the id
  // of the rental's line. The note covers two units each time. Only a missing body takes one off;
  // damage or a missing cable leaves the unit counted as back.
  const checkedItems = { lens: { unitsByUnitId: { u: { componentsByCmpId: { [part]: { condition } } } } } }
  const back = {
    id: 'n',
    finalizedAt: '2026-03-03T18:00:00Z',
    coveredQuantities: { [line.id]: 2 },
    checkedItems,
  }
  expect(changedLoanOf(agreed, { ...rental, returnNotes: [back] })?.items).toMatchObject([{ returned }])
})

// A price in the plan follows the owner as long as it equals what was last agreed, or, where that
// was never noted, what a quote had said: 100 becomes 150. A price of 90 differs and is kept, and
// so is one that was cleared. An amount in CHF isn't put into a plan in EUR, but noted with its
// currency.
it.each([
  ['follows the owner', 100, 100, 'EUR', { customRate: 150, agreedRate: 150, agreedDays: 4 }],
  ['is an older one, as it was quoted', 100, undefined, 'EUR', { customRate: 150, agreedRate: 150 }],
  ['was typed', 90, 100, 'EUR', { customRate: 90, agreedRate: 150 }],
  ['was cleared', undefined, 100, 'EUR', { customRate: undefined, agreedRate: 150 }],
  [
    'is in other money',
    100,
    undefined,
    'CHF',
    { customRate: undefined, agreedRate: 150, agreedCurrency: 'CHF' },
  ],
])(
  'brings what an owner has changed into the plan, where a price %s',
  (_, customRate, agreedRate, currency, priced) => {
    const lens = item({ id: 'a', owned_gear_id: 'lens', final_daily_rate: 150, total_price: 600 })
    const flag = item({ id: 'b', item_label: 'Flag', quantity: 2, final_daily_rate: 5, total_price: 40 })
    // The earlier quote of 100 lies only in this snapshot. It is what lets a row without an agreed
    // rate be recognised as following the owner.
    const changed = request({
      currency,
      gear_request_items: [lens, flag],
      gear_request_quotes: [
        { version: 1, created_by: 'mira', items_snapshot: [{ id: 'a', finalDailyRate: 100 }] },
      ] as unknown as NonNullable<GearRequest['gear_request_quotes']>,
    })
    const share = {
      id: 's',
      type: 'shared_connected_crew',
      _sharedFromUserId: 'mira',
      ownedGearItemId: 'lens',
    }
    const row = { id: 'r', name: 'Velden 50', quantity: 1 }
    const plan = {
      id: 'p',
      name: '',
      categories: [],
      temporaryGear: [
        {
          id: 'c',
          name: '',
          items: [{ ...row, providerAssignments: [{ ...share, customRate, agreedRate }] }],
        },
      ],
    }
    const followed = { requests: [changed], currency: 'EUR' }
    const next = withAgreedPrices(plan, followed)
    // Expected values that are undefined are dropped first, since toMatchObject would want such a
    // key to exist. The next check covers a custom rate that has to be empty.
    expect(next.temporaryGear[0]?.items[0]?.providerAssignments?.[0]).toMatchObject(
      Object.fromEntries(Object.entries(priced).filter(([, value]) => value !== undefined)),
    )
    expect(next.temporaryGear[0]?.items[0]?.providerAssignments?.[0]?.customRate).toBe(priced.customRate)
    // Equality by reference: a second pass finds nothing to change and returns the plan itself,
    // not a copy.
    expect(withAgreedPrices(next, followed)).toBe(next)

    // What the owner has added, though they have not registered it, comes beside the rest, on two devices once.
    const listed = withAgreedPrices(withUnlisted(next, changed, 'From Mira'), followed)
    expect(listed.temporaryGear[0]?.items).toMatchObject([{ id: 'r' }, { name: 'Flag', quantity: 2 }])
    expect(withUnlisted(listed, changed, 'From Mira')).toBe(listed)
    // The id of the added row is the same for another note, so it doesn't depend on the text, and
    // two devices that add the row on their own end up with one.
    expect(withUnlisted(next, changed, '').temporaryGear[0]?.items[1]?.id).toBe(
      listed.temporaryGear[0]?.items[1]?.id,
    )
  },
)

it('shares out what several requests for one thing cost among its rows', () => {
  const asked = (id: string, rate: number) =>
    request({
      id,
      created_at: id,
      currency: 'EUR',
      gear_request_items: [item({ id, owned_gear_id: 'lens', final_daily_rate: rate, total_price: rate })],
    })
  const share = { type: 'shared_connected_crew', _sharedFromUserId: 'mira', ownedGearItemId: 'lens' }
  const row = (id: string, quantity: number) => ({
    id,
    name: '',
    quantity,
    providerAssignments: [{ ...share, id }],
  })
  // The requests are passed with the later one first. They are used by their time of creation, so
  // 100 comes before 80.
  const ratesOf = (...rows: ReturnType<typeof row>[]) =>
    withAgreedPrices(
      { id: 'p', name: '', categories: [{ id: 'c', name: '', items: rows }], temporaryGear: [] },
      { requests: [asked('2', 80), asked('1', 100)], currency: 'EUR' },
    ).categories[0]?.items.map(({ providerAssignments }) => providerAssignments?.[0]?.customRate)
  // One row for both units costs what the two requests cost together, 100 + 80. Two rows of one
  // unit take one request each, the older going to the first row.
  expect(ratesOf(row('a', 2))).toEqual([180])
  expect(ratesOf(row('a', 1), row('b', 1))).toEqual([100, 80])
})

it.each([
  ['all', 2, 'returned', 0],
  ['a part', 1, 'active', 3],
])('says how late gear is while damage is settled, once %s of it is back', (_, returned, status, late) => {
  // With both units back the gear is no longer late, though the request itself still says "active"
  // while damage is settled. With one of two it remains active and late.
  const lens = item({ owned_gear_id: 'lens', quantity: 2, returned })
  const lent = request({ status: 'active', shoot_start: '2026-03-02', gear_request_items: [lens] })
  // There is no end of the shoot, so the gear is due on its first day, 2 March, three days before
  // the 5th. A time without a zone is read as local, which keeps the day the same wherever the
  // test runs.
  expect(daysLateOf(lent, new Date('2026-03-05T12:00'))).toBe(late)
  expect(statusNowOf(lent)).toBe(status)
  expect(buildGearRequestStatusMap([lent]).get('mira:lens')?.status).toBe(status)
})

// Both lines name the same lens, but the plan has one row for one unit. A second row is added, and
// each takes the price of one line, 100 and 60, instead of one row hiding the other's cost.
it('lists a thing that was agreed on alone and in a set for both, at what both cost', () => {
  const line = (id: string, rate: number) =>
    item({ id, owned_gear_id: 'lens', final_daily_rate: rate, total_price: rate })
  const agreed = request({ currency: 'EUR', gear_request_items: [line('a', 100), line('b', 60)] })
  const share = { id: 's', type: 'shared_connected_crew', _sharedFromUserId: 'mira', ownedGearItemId: 'lens' }
  const row = { id: 'r', name: 'Velden 50', quantity: 1, providerAssignments: [share] }
  const plan = { id: 'p', name: '', categories: [{ id: 'c', name: '', items: [row] }], temporaryGear: [] }
  const listed = withUnlisted(plan, agreed, '')
  const priced = withAgreedPrices(listed, { requests: [agreed], currency: 'EUR' })
  const rates = priced.categories[0]?.items.map(
    ({ providerAssignments }) => providerAssignments?.[0]?.customRate,
  )
  expect(rates).toEqual([100, 60])
  expect(withUnlisted(listed, agreed, '')).toBe(listed)
})

it('lists what an owner has added in the row that the crew wrote for it at the counter', () => {
  // The crew's own rows have no assignment, so only the name can match them to what the owner has
  // added.
  const row = (name: string, quantity: number) => ({ id: name, name, quantity })
  const items = [row('fog machine ', 1), row('Radio', 2), row('Flag', 1)]
  const plan = { id: 'p', name: '', categories: [{ id: 'c', name: '', items }], temporaryGear: [] }
  const added = (id: string, item_label: string, quantity: number) =>
    item({ id, item_label, quantity, owned_gear_id: id })
  const agreed = request({ gear_request_items: [added('fog', 'Fog machine', 1), added('radio', 'Radio', 4)] })
  const listed = withUnlisted(plan, agreed, 'From Mira')
  const lent = (ownedGearItemId: string, quantity: number) => [{ ownedGearItemId, quantity }]
  // Case and blanks at the end don't matter for the name. The radios grow from 2 to the 4 that
  // were agreed, and the flag, which the request doesn't have, stays as it was.
  expect(listed.categories).toMatchObject([
    {
      items: [
        { id: 'fog machine ', quantity: 1, providerAssignments: lent('fog', 1) },
        { id: 'Radio', quantity: 4, providerAssignments: lent('radio', 4) },
        items[2],
      ],
    },
  ])
  // The rows now carry assignments and are recognised by them, so nothing is added a second time.
  expect(withUnlisted(listed, agreed, '')).toBe(listed)
})

it('goes on to follow the price of a row beside which further units were added', () => {
  const lend = (quantity: number, rate: number) =>
    request({
      currency: 'EUR',
      gear_request_items: [
        item({ owned_gear_id: 'lens', quantity, final_daily_rate: rate, total_price: rate * quantity }),
      ],
    })
  const share = { id: 's', type: 'shared_connected_crew', _sharedFromUserId: 'mira', ownedGearItemId: 'lens' }
  const row = { id: 'r', name: 'Velden 50', quantity: 1, providerAssignments: [share] }
  const plan = { id: 'p', name: '', categories: [{ id: 'c', name: '', items: [row] }], temporaryGear: [] }
  const follow = (project: typeof plan, agreed: GearRequest) =>
    withAgreedPrices(project, { requests: [agreed], currency: 'EUR' }) as typeof plan
  // The plan first takes over 50 for its one unit. Then a second unit is agreed, and it gets a row
  // of its own beside the first.
  const more = withUnlisted(follow(plan, lend(1, 50)), lend(2, 50), '') as typeof plan
  // Following once at 50 and then at 60 must raise both rows. If adding the second row had upset
  // the rate noted as agreed in the first, its 50 would pass for a typed price and stay.
  const dearer = follow(follow(more, lend(2, 50)), lend(2, 60))
  expect(dearer.categories[0]?.items.map(({ providerAssignments: [one] }) => one)).toMatchObject([
    { customRate: 60 },
    { customRate: 60 },
  ])
})

it.each([
  ['agreed on', 'accepted', 'confirmed', 0],
  ['called off', 'declined', 'declined', 1],
] as const)(
  'says of a thing that its owner added unregistered that it is %s',
  (_, answer, status, refused) => {
    // The item has no id among the owner's gear, so the plan's row and the request have to find
    // each other in another way.
    const ask = (item_status: GearRequestItem['item_status']) =>
      request({ gear_request_items: [item({ item_label: 'Flag', item_status })] })
    const { categories } = withUnlisted(
      { id: 'p', name: '', categories: [], temporaryGear: [] },
      ask('accepted'),
      '',
    )
    // The plan was filled while the flag was accepted, and only then does the answer change. The
    // request as a whole stays confirmed, so the status "declined" comes from the item.
    const states = buildGearRequestStatusMap([ask(answer)])
    const [share] = categories[0]?.items[0]?.providerAssignments ?? []
    expect(share && requestStateOf(share, states)?.status).toBe(status)
    expect(collectRefusedCrewGear(categories, states).count).toBe(refused)
  },
)

it('writes an answer that a typed address adds no fields to', () => {
  const items = [
    { name: 'Velden 50', quantity: 2 },
    { name: 'Dolly', quantity: 1 },
  ]
  const link = buildGearRequestReplyMailto(
    { requester_name: '$& Jon', requester_email: 'jon@example.org?bcc=all@example.org&x=#' },
    items,
    t,
  )
  const { pathname, searchParams, hash } = new URL(link)
  expect(decodeURIComponent(pathname)).toBe('jon@example.org?bcc=all@example.org&x=#')
  // Only the subject and body may be fields, and nothing may follow as a fragment. The whole typed
  // text is still found in the path once decoded.
  expect([...searchParams.keys(), hash]).toEqual(['subject', 'body', ''])
  // A quantity is written only where there is more than one unit, so the dolly stands without
  // "x1".
  expect(searchParams.get('body')).toMatch(/^Hi \$& Jon,[\s\S]*- Velden 50 x2\n- Dolly\n/)
})

// The first request's gear is away from 2 to 4 March, with one day for its return. A quote from
// the 4th shares that day and counts, one from the 8th doesn't, and a declined request offers
// nothing on whatever day.
it.each([
  ['quoted', '2027-03-04', 1],
  ['quoted', '2027-03-08', 0],
  ['declined', '2027-03-04', 0],
] as const)('finds whom else the same gear was offered: %s from %s', (status, shoot_start, units) => {
  const asked = (id: string, fields: Partial<GearRequest>) =>
    request({
      id,
      prep_days: 0,
      return_days: 1,
      gear_request_items: [item({ owned_gear_id: 'lens' })],
      ...fields,
    })
  const first = asked('1', { status: 'requested', shoot_start: '2027-03-02', shoot_end: '2027-03-03' })
  const other = asked('2', { status, shoot_start, shoot_end: '2027-03-09', requester_name: 'Ivo' })
  // The list holds the request itself too, which is no rival of its own. Without a rival the names
  // are empty and the units 0.
  expect(findOtherOffers(first, [first, other], 'lens')).toEqual({ names: units ? ['Ivo'] : [], units })
})
