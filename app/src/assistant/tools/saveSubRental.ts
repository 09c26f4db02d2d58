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
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { need } from '../records/kinds'
import { describeRecord } from '../records/namedRecord'
import { day } from '../records/pages'

const line = z.object({
  id: z.string().optional().describe('A line that is there already. Without it a new one is added'),
  ownedGearId: z.string().optional().describe('The item of own gear that goes out'),
  name: z.string().max(500).optional(),
  quantity: z.int().min(1).max(9999).optional(),
  pricePerDay: z
    .number()
    .min(0)
    .optional()
    .describe('For one unit, net. Without it, what the owner usually asks'),
  remove: z.boolean().optional().describe('Takes the line out of the sub-rental'),
})

function lineOf({
  id,
  ownedGearId,
  name,
  quantity,
  pricePerDay,
}: z.infer<typeof line>): RentalTransactionItem {
  const item = ownedGearId ? getRecord(ownedGear, need('ownedGear', ownedGearId).id) : undefined
  const label = name || (item && readGearTitle()(item))
  if (!label) throw new ToolError('INVALID', 'A new line needs a name or an ownedGearId.')
  const price = pricePerDay ?? getOwnedGearRentalRates(item).day
  return {
    id: id ?? generateId(),
    name: label,
    quantity: quantity ?? 1,
    ...(item && { gear_id: item.id }),
    ...(price ? { price } : {}),
  }
}

/** The lines with those changed and added that the assistant has named. */
function linesOf(known: readonly RentalTransactionItem[], given: readonly z.infer<typeof line>[]) {
  for (const { id } of given) {
    const there = known.find((one) => one.id === id)
    if (id && !there) throw new ToolError('NOT_FOUND', `There is no line "${id}" in this sub-rental.`)
    if (there?.linked_from_project)
      throw new ToolError('REFUSED', `"${there.name}" follows the gear list of a project. Change it there.`)
  }
  const changed = known.flatMap((one) => {
    const wanted = given.find(({ id }) => id === one.id)
    if (!wanted) return one
    if (wanted.remove) return []
    const { name = one.name, quantity = one.quantity, pricePerDay = one.price } = wanted
    return {
      ...one,
      ...(name && { name }),
      ...(quantity && { quantity }),
      ...(pricePerDay !== undefined && { price: pricePerDay }),
    }
  })
  return [...changed, ...given.filter(({ id }) => !id).map(lineOf)]
}

const told = (rental: RentalTransaction) => ({ ...describeRecord(rentalTransactions, rental), id: rental.id })

export default defineTool({
  title: 'Save a sub-rental',
  description:
    'Creates a draft in which the user rents out own gear, or changes one. People send, number and close its papers themselves.',
  input: z.object({
    id: z.string().optional().describe('A sub-rental that is there already. Without it a draft is made'),
    name: z.string().max(500).optional(),
    contactId: z.string().optional().describe('Who rents it, where they are in the address book'),
    renterName: z.string().max(500).optional(),
    from: day.optional(),
    to: day.optional(),
    notes: z.string().max(20_000).optional(),
    items: z.array(line).max(200).optional(),
  }),
  output: z.looseObject({ id: z.string(), before: z.looseObject({}).optional() }),
  writes: true,
  run: (given, { account, about }) =>
    account.write(() => {
      const { id, name, contactId, renterName, from, to, notes, items } = given
      const known = id ? (need('subrental', id) as RentalTransaction) : undefined
      const contact = contactId ? findContact(need('contact', contactId).id) : undefined
      const start = from ?? known?.start_date
      const end = to ?? known?.end_date
      if (start && end && end < start) throw new ToolError('INVALID', 'The last day is before the first one.')
      if (!known && !(start && end && (contact || renterName) && items?.length))
        throw new ToolError('INVALID', 'A new sub-rental needs a renter, from, to and items.')
      const fields = Object.entries({ name, start_date: from, end_date: to, notes, renter_name: renterName })
      const saved = saveSubrental({
        id,
        fields: {
          ...(contact && { ...renterOf(contact), contact_id: contact.id }),
          ...Object.fromEntries(fields.filter(([, value]) => value !== undefined)),
          ...(items && { items: linesOf(known?.items ?? [], items) }),
        },
      })
      if (!saved) throw new ToolError('REFUSED', 'This sub-rental could not be saved.')
      about('subrental', saved.id)
      return { ...told(saved), ...(known && { before: told(known) }) }
    }),
})
