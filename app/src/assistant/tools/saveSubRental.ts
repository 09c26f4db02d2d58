/*
 * Creates or changes one sub-rental of own gear inside a single account write. The call is first
 * merged with the stored record and checked, then the renter is settled, because the renter
 * decides the discount that the lines are made with. After that the lines are changed, the record
 * is saved, and the saved result is compared with the gear that is free on its days. A ToolError
 * thrown by a check comes before saveSubrental, so the sub-rental itself stays unsaved. For a
 * known record the answer also carries the former values.
 */
import { z } from 'zod'
import { findContact, getContacts } from '@/core/contacts'
import { loadGearTitle, readDevices } from '@/core/devices/gearTitle'
import { getRecord } from '@/core/records'
import { saveSubrental } from '@/core/rental'
import {
  type GearTitle,
  isOutOfService,
  isOwnedGearDeleted,
  libraryIdOf,
  usualDayRate,
} from '@/data/owned-gear'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import {
  type RentalTransaction,
  type RentalTransactionItem,
  rentalTransactions,
} from '@/data/records/rentalTransactions'
import { isBooked, rentalDiscountOf, renterOf, unitsInSums, withRenterDiscount } from '@/data/rental'
import { generateId } from '@/shared/utils/generateId'
import { mostOfRow } from '@/shared/utils/mostOfRow'
import { createRemovals } from '../account/removals'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { changeLines, changeParty, namedBefore } from '../records/before'
import { freeGearOn } from '../records/freeGear'
import { need } from '../records/kinds'
import { describeRecord } from '../records/namedRecord'
import { checkOrder, day } from '../records/pages'

/**
 * For the price, missing and null differ: missing means the usual rate on a new line and no change
 * on a known one, while null means no price. The strict object refuses keys that aren't listed.
 */
const line = z.strictObject({
  id: z.string().optional().describe('A line that is there already. Without it a new one is added'),
  ownedGearId: z.string().optional().describe('The item of own gear that goes out'),
  name: z.string().trim().max(500).optional(),
  quantity: z.int().min(1).max(mostOfRow).optional(),
  pricePerDay: z
    .number()
    .min(0)
    .nullable()
    .optional()
    .describe('For one unit, net. Without it, what the owner usually asks'),
  remove: z.boolean().optional().describe('Takes the line out of the sub-rental'),
})
type GivenLine = z.infer<typeof line>

/** Own gear that can go out. */
function findGear(id: string, titleOf: GearTitle): OwnedGearItem {
  const item = need('ownedGear', id) as OwnedGearItem
  // The trash is asked first, so gear that is both deleted and out of service is told as "in the
  // trash". For usable gear this is false, and nothing is thrown.
  const obstacle = isOwnedGearDeleted(item) ? 'in the trash' : isOutOfService(item) && 'out of service'
  if (obstacle) throw new ToolError('REFUSED', `"${titleOf(item)}" is ${obstacle}.`)
  return item
}

/** Makes lines as the form does: with what the owner usually asks, less what the renter always gets off. */
const makeLines =
  (titleOf: GearTitle, discount: number) =>
  ({ ownedGearId, name, quantity, pricePerDay }: GivenLine): RentalTransactionItem => {
    const item = ownedGearId ? findGear(ownedGearId, titleOf) : undefined
    // A given name wins over the title of the gear. The schema trims it, so a name of blanks is
    // empty here and falls back to the title, or is refused below if there is no gear either.
    const label = name || (item && titleOf(item))
    if (!label) throw new ToolError('INVALID', 'A new line needs a name or an ownedGearId.')
    const usual = item && usualDayRate(item, readDevices().get(libraryIdOf(item) ?? ''))
    // Compares with undefined, because null must not fall back to the usual rate. A price of null
    // or 0 then leaves both price and discount out of the new line.
    const price = pricePerDay === undefined ? usual : pricePerDay
    return {
      id: generateId(),
      name: label,
      quantity: quantity ?? 1,
      ...(item && { gear_id: item.id }),
      ...(price ? { price, ...(discount > 0 && { discount }) } : {}),
    }
  }

function changeLine(
  known: RentalTransactionItem,
  { ownedGearId, name, quantity, pricePerDay }: GivenLine,
): RentalTransactionItem {
  // Repeating the gear that the line already has is fine. Other gear under the same line would
  // keep the old name, price and discount.
  if (ownedGearId && ownedGearId !== known.gear_id)
    throw new ToolError('INVALID', `"${known.name}" stays what it is. Remove this line, and add a new one.`)
  // What isn't given keeps its stored value. With a stored price of 40, a missing pricePerDay
  // leaves 40, 0 makes it 0, and null writes undefined over it.
  return {
    ...known,
    ...(name && { name }),
    ...(quantity && { quantity }),
    ...(pricePerDay !== undefined && { price: pricePerDay ?? undefined }),
  }
}

/** What this tool can change of a line, under the names that it takes. */
const toldLine = ({ name = '', quantity = 1, price }: RentalTransactionItem) => ({
  name,
  quantity,
  pricePerDay: price ?? null,
})

/** Who rents, as the record says it. */
const renterIn = (rental: Partial<RentalTransaction>) => ({
  contact_id: rental.contact_id ?? null,
  renter_name: rental.renter_name ?? '',
  renter_email: rental.renter_email ?? '',
  renter_contact: rental.renter_contact ?? '',
  renter_address: rental.renter_address ?? '',
  renter_vat_id: rental.renter_vat_id ?? '',
})

/** What this tool can change of a sub-rental, under the names that it takes. */
const toldFields = (rental: RentalTransaction) => ({
  name: rental.name ?? '',
  contactId: rental.contact_id ?? null,
  renterName: rental.renter_name ?? '',
  from: rental.start_date || undefined,
  to: rental.end_date || undefined,
  notes: rental.notes ?? '',
})

const discountOf = (contactId: string | null | undefined): number =>
  rentalDiscountOf(findContact(contactId), getContacts())

/** Own gear of which the sub-rental has more units than are free on its days, as its form marks it. */
function listLacking({ id, start_date: from, end_date: to, items = [] }: RentalTransaction) {
  // Without both days there is no period to compare with, so nothing is reported.
  if (!from || !to) return []
  const freeOf = freeGearOn({ from, to, plannedFor: id })
  // One item may stand in several lines, so units are added up per item first. Lines of 2 and 3
  // units would each fit into 4 free ones, but together they want 5 and are reported.
  const wanted = new Map<string, number>()
  for (const one of items) {
    if (one.gear_id) wanted.set(one.gear_id, (wanted.get(one.gear_id) ?? 0) + unitsInSums(one))
  }
  return [...wanted].flatMap(([gearId, units]) => {
    const item = getRecord(ownedGear, gearId)
    // Gear whose record isn't found counts as free in just the wanted number, so it is never
    // reported as lacking.
    const free = item ? freeOf(item) : units
    return free < units
      ? [{ name: items.find(({ gear_id }) => gear_id === gearId)?.name ?? '', wanted: units, free }]
      : []
  })
}

const told = (rental: RentalTransaction) => ({ ...describeRecord(rentalTransactions, rental), id: rental.id })

export default defineTool({
  title: 'Save a sub-rental',
  description:
    'Creates a draft in which the user rents out own gear, or changes one. People send, number and close its papers themselves.',
  input: z.strictObject({
    id: z.string().optional().describe('A sub-rental that is there already. Without it a draft is made'),
    name: z.string().max(500).optional(),
    contactId: z
      .string()
      .nullable()
      .optional()
      .describe('Who rents it, where they are in the address book; null for somebody who isn’t'),
    renterName: z
      .string()
      .trim()
      .max(500)
      .optional()
      .describe('Somebody who isn’t in the address book: without contactId it takes the place of a contact'),
    from: day.optional(),
    to: day.optional(),
    notes: z.string().max(20_000).optional(),
    items: z.array(line).max(200).optional(),
  }),
  output: z.looseObject({
    id: z.string(),
    notFree: z
      .array(z.object({ name: z.string(), wanted: z.number(), free: z.number() }))
      .optional()
      .describe('Own gear of which others have too many units on these days: tell the user'),
    before: z.looseObject({}).optional(),
  }),
  writes: true,
  run: (given, { client, key, account, about }) =>
    account.write(async () => {
      // The default makes items easy to walk through, but hides whether the call gave any. Where
      // that matters, the code below asks given.items.
      const { id, name, contactId, renterName, from, to, notes, items = [] } = given
      const known = id ? (need('subrental', id) as RentalTransaction) : undefined
      // The order is checked on the days as they will be after the change: a new end alone is held
      // against the stored start.
      const start = from ?? known?.start_date
      const end = to ?? known?.end_date
      checkOrder(start, end)
      // A contactId of null doesn't count as a renter here, so a new draft for somebody outside
      // the address book needs a renterName.
      if (!known && !(start && end && (contactId || renterName) && items.length))
        throw new ToolError('INVALID', 'A new sub-rental needs a renter, from, to and items.')
      // One such line is enough to refuse the whole call. Calls that leave the linked lines alone
      // go through.
      const linked = known?.items?.find(
        (one) => one.linked_from_project && items.some((two) => two.id === one.id),
      )
      if (linked)
        throw new ToolError(
          'REFUSED',
          `"${linked.name}" follows the gear list of a project. Change it there.`,
        )
      // Name, notes and renter aren't held back here, as the condition looks at days and lines
      // alone.
      if (known?.gear_request_id && isBooked(known.status) && (from || to || items.length))
        throw new ToolError(
          'REFUSED',
          'Somebody has asked for this gear, and is told of other days or items only where the user changes them in Kelvora.',
        )
      const removals = createRemovals(client, key.uid, rentalTransactions)
      // Somebody else is meant: the papers must not go to the contact that stood there.
      const isSomebodyElse =
        !!known?.contact_id &&
        contactId === undefined &&
        renterName !== undefined &&
        renterName !== known.renter_name
      // Blank fields drop the contact together with its email, address and VAT id; the typed name
      // is laid over them when saving. If the stored renter is the contact Ida and the call says
      // just renterName "Bo", the record ends with "Bo" and no contact.
      const renter = isSomebodyElse
        ? renterIn({})
        : await changeParty(contactId, {
            place: ['subrentalRenter', id ?? ''],
            removals,
            typed: known && !known.contact_id ? renterIn(known) : undefined,
            nobody: renterIn({}),
            read: (found) => {
              const contact = findContact(found)
              return contact ? renterOf(contact) : renterIn({})
            },
          })
      // A call that touches neither contact nor name skips this, so notes can be changed whatever
      // the renter looks like. An empty renterName doesn't fall back to the name of the contact
      // and is refused.
      if ((renter || renterName !== undefined) && !(renterName ?? renter?.renter_name))
        throw new ToolError(
          'INVALID',
          'A sub-rental needs a renter: give the renterName or contactId of one.',
        )
      const titleOf = await loadGearTitle()
      // Both discounts are needed: new lines are made with the new one, and lines from before are
      // moved from the old one to the new one.
      const discountBefore = discountOf(known?.contact_id)
      const discount = renter ? discountOf(renter.contact_id) : discountBefore
      const changed = await changeLines(known?.items ?? [], items, {
        place: ['subrentalLine', id ?? ''],
        removals,
        make: makeLines(titleOf, discount),
        change: changeLine,
        tell: toldLine,
      })
      // Asks given.items, so that a call without items doesn't fail on a record that has no lines.
      if (given.items && !changed.lines.length)
        throw new ToolError('INVALID', 'A sub-rental needs gear. To take all of it away, use "archive".')
      // Keeps the same array when the discount is unchanged. The save below compares the arrays,
      // so a mere change of renter from no discount to 10 writes the lines too, though the call
      // gave none.
      const lines =
        discount === discountBefore
          ? changed.lines
          : withRenterDiscount(changed.lines, discountBefore, discount)
      // Undefined values are filtered out before saving, so fields that weren't given aren't
      // passed on. An empty string does pass, which is how notes are cleared.
      const fields = Object.entries({ name, start_date: from, end_date: to, notes, renter_name: renterName })
      // The order of the spreads matters: the renter's fields come first, so that a typed
      // renterName replaces the name from the contact.
      const saved = saveSubrental({
        id,
        fields: {
          ...renter,
          ...Object.fromEntries(fields.filter(([, value]) => value !== undefined)),
          ...((given.items || lines !== changed.lines) && { items: lines }),
        },
      })
      if (!saved) throw new ToolError('REFUSED', 'This sub-rental could not be saved.')
      // Comes after the save, since a new draft has its id only then.
      about('subrental', saved.id)
      // When the typed name pushed the contact out, the call itself never mentioned contactId. It
      // is added here, so that the former contact is asked for as well.
      const before = known && {
        id: known.id,
        ...namedBefore(isSomebodyElse ? { ...given, contactId: null } : given, toldFields(known)),
        ...(given.items && { items: changed.before }),
      }
      // Looks at the saved record, so too few free units don't stop the save; they are only told.
      const notFree = listLacking(saved)
      return { ...told(saved), ...(notFree.length && { notFree }), ...(before && { before }) }
    }),
})
