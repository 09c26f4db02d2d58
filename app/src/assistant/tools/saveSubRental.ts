import { z } from 'zod'
import { findContact } from '@/core/contacts'
import { readGearTitle } from '@/core/devices/gearTitle'
import { getRecord } from '@/core/records'
import { saveSubrental } from '@/core/rental'
import { getOwnedGearRentalRates } from '@/data/owned-gear'
import { ownedGear } from '@/data/records/ownedGear'
import {
  type RentalTransaction,
  type RentalTransactionItem,
  rentalTransactions,
} from '@/data/records/rentalTransactions'
import { renterOf } from '@/data/rental'
import { generateId } from '@/shared/utils/generateId'
import { mostOfRow } from '@/shared/utils/mostOfRow'
import { createRemovals } from '../account/removals'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { changeLines, changeParty, namedBefore } from '../records/before'
import { need } from '../records/kinds'
import { describeRecord } from '../records/namedRecord'
import { checkOrder, day } from '../records/pages'

const line = z.strictObject({
  id: z.string().optional().describe('A line that is there already. Without it a new one is added'),
  ownedGearId: z.string().optional().describe('The item of own gear that goes out'),
  name: z.string().max(500).optional(),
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

function makeLine({ ownedGearId, name, quantity, pricePerDay }: GivenLine): RentalTransactionItem {
  const item = ownedGearId ? getRecord(ownedGear, need('ownedGear', ownedGearId).id) : undefined
  const label = name || (item && readGearTitle()(item))
  if (!label) throw new ToolError('INVALID', 'A new line needs a name or an ownedGearId.')
  const price = pricePerDay === undefined ? getOwnedGearRentalRates(item).day : pricePerDay
  return {
    id: generateId(),
    name: label,
    quantity: quantity ?? 1,
    ...(item && { gear_id: item.id }),
    ...(price ? { price } : {}),
  }
}

function changeLine(
  known: RentalTransactionItem,
  { name, quantity, pricePerDay }: GivenLine,
): RentalTransactionItem {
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
    renterName: z.string().max(500).optional(),
    from: day.optional(),
    to: day.optional(),
    notes: z.string().max(20_000).optional(),
    items: z.array(line).max(200).optional(),
  }),
  output: z.looseObject({ id: z.string(), before: z.looseObject({}).optional() }),
  writes: true,
  run: (given, { client, key, account, about }) =>
    account.write(async () => {
      const { id, name, contactId, renterName, from, to, notes, items = [] } = given
      const known = id ? (need('subrental', id) as RentalTransaction) : undefined
      const start = from ?? known?.start_date
      const end = to ?? known?.end_date
      checkOrder(start, end)
      if (!known && !(start && end && (contactId || renterName) && items.length))
        throw new ToolError('INVALID', 'A new sub-rental needs a renter, from, to and items.')
      const linked = known?.items?.find(
        (one) => one.linked_from_project && items.some((two) => two.id === one.id),
      )
      if (linked)
        throw new ToolError(
          'REFUSED',
          `"${linked.name}" follows the gear list of a project. Change it there.`,
        )
      const removals = createRemovals(client, key.uid)
      const renter = await changeParty(contactId, {
        place: ['subrentalRenter', id ?? ''],
        removals,
        typed: known && !known.contact_id ? renterIn(known) : undefined,
        nobody: renterIn({}),
        read: (found) => {
          const contact = findContact(found)
          return contact ? renterOf(contact) : renterIn({})
        },
      })
      const changed = await changeLines(known?.items ?? [], items, {
        place: ['subrentalLine', id ?? ''],
        removals,
        make: makeLine,
        change: changeLine,
        tell: toldLine,
      })
      const fields = Object.entries({ name, start_date: from, end_date: to, notes, renter_name: renterName })
      const saved = saveSubrental({
        id,
        fields: {
          ...renter,
          ...Object.fromEntries(fields.filter(([, value]) => value !== undefined)),
          ...(given.items && { items: changed.lines }),
        },
      })
      if (!saved) throw new ToolError('REFUSED', 'This sub-rental could not be saved.')
      about('subrental', saved.id)
      const before = known && {
        id: known.id,
        ...namedBefore(given, toldFields(known)),
        ...(given.items && { items: changed.before }),
      }
      return { ...told(saved), ...(before && { before }) }
    }),
})
