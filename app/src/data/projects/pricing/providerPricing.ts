import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { GearItem, Project, ProviderAssignment } from '@/types'
import { isOwnGear } from '../gear-list/assignments'
import { comingItems } from '../gear-list/comingItems'
import { ownedIdOf, setLineId } from '../gear-list/gearLines'
import { ownedGearDayRate, type SharedGearItem } from '../gear-list/ownedAssignments'
import { providerIdentity } from '../gear-list/providerColors'
import { isClients } from '../gear-list/providers'
import { bookedDays } from '../schedule/gearDays'
import { projectRentalDays } from './rentalDays'

/** A row of the gear list, or a whole gear set, at its price. */
export interface PricedGear {
  /** Stays the same whenever the project is priced: an invoice names it. */
  id: string
  /** The row with the units that this provider supplies. */
  item: GearItem
  pricing: {
    /** The price; null where nobody named one, or its owner does not show it. */
    basePrice: number | null
    /** The price of one unit. */
    pricePerDay: number
    rentalDays: number
    /** The price of all units and days. */
    finalPrice: number
    quantity: number
    unitPrice: number
  }
  hasPrice: boolean
  /** The items of own gear behind it. */
  ownedIds: readonly string[]
}

export interface ProviderPricing {
  providerId: string
  assignment: ProviderAssignment
  /** Gear of the user. */
  isOwn: boolean
  lineItems: PricedGear[]
}

interface PricingSources {
  ownedGear?: readonly OwnedGearItem[]
  sharedGear?: readonly SharedGearItem[]
  uid?: string | null
  /** What the rows of a set cost a day, where some of its things stay at home. */
  setPriceOf?: (rows: readonly GearItem[]) => number | undefined
  /** What a unit of own gear costs a day, where that was agreed before its rate rose. */
  unitPriceOf?: (ownedGearItemId: string | undefined) => number | undefined
}

function priced(
  id: string,
  item: GearItem,
  dayRate: number | null,
  rentalDays: number,
  ownedIds: readonly (string | undefined)[],
): PricedGear {
  const quantity = item.quantity || 1
  const unitPrice = roundMoney((dayRate ?? 0) / quantity, 4)
  return {
    id,
    item,
    pricing: {
      basePrice: dayRate,
      pricePerDay: unitPrice,
      rentalDays,
      finalPrice: roundMoney((dayRate ?? 0) * rentalDays),
      quantity,
      unitPrice,
    },
    hasPrice: dayRate !== null,
    ownedIds: ownedIds.filter((owned) => owned !== undefined),
  }
}

const ownGear: ProviderAssignment = { id: '', type: 'owned_user' }

/** Rows of a gear set that somebody bills as one. Where others supply a part of it, each row counts by itself. */
export function setsIn(items: readonly GearItem[]): Map<string, GearItem[]> {
  const members = groupBy(items, ({ _gearSetId, _gearSetPricePerDay }) =>
    _gearSetId && _gearSetPricePerDay ? _gearSetId : '',
  )
  const isWhole = (rows: readonly GearItem[]) =>
    rows.every(({ providerAssignments = [] }) => providerAssignments.every(({ type }) => isOwnGear(type)))
  return new Map([...members].filter(([setId, rows]) => setId && isWhole(rows)))
}

/**
 * What the gear of a project costs by its providers, so that a quote and an invoice say the same: day rates and the prices
 * of sets, times the days. Gear that time tracking brought is left out, as timesheets bill it.
 */
export function providerPricingSummary(
  project: Project,
  { ownedGear = [], sharedGear = [], uid, setPriceOf, unitPriceOf }: PricingSources,
): ProviderPricing[] {
  const providers = new Map<string, ProviderPricing>()
  const add = (assignment: ProviderAssignment, gear: PricedGear) => {
    const providerId = providerIdentity(assignment, uid)
    const isOwn = isOwnGear(assignment.type) && providerId === providerIdentity(ownGear, uid)
    const known = providers.get(providerId)
    if (known) known.lineItems.push(gear)
    else providers.set(providerId, { providerId, assignment, isOwn, lineItems: [gear] })
  }
  const days = projectRentalDays(project)
  const temporary = project.temporaryGear.filter(({ isFromTimeTracking }) => !isFromTimeTracking)
  for (const category of [...project.categories, ...temporary]) {
    const rentalDays = bookedDays(category).length || days
    const items = comingItems([category])
    const sets = setsIn(items)
    for (const [setId, rows] of sets) {
      const [first] = rows
      if (!first) continue
      const { _gearSetName: name = '', _gearSetPricePerDay: whole = null, providerAssignments = [] } = first
      const rate = setPriceOf?.(rows) ?? whole
      const details = rows.map((row) => row.name).join(', ')
      const id = setLineId(category.id, setId)
      const set: GearItem = { id, name: name || first.name, quantity: 1, details }
      add(providerAssignments[0] ?? ownGear, priced(id, set, rate, rentalDays, rows.map(ownedIdOf)))
    }
    for (const item of items) {
      if (item._gearSetId && sets.has(item._gearSetId)) continue
      for (const assignment of item.providerAssignments ?? []) {
        // Nobody pays for what they bring themselves.
        if (isClients(assignment)) continue
        const quantity = assignment.quantity || item.quantity || 1
        const ofUnit =
          unitPriceOf?.(assignment.ownedGearItemId) ?? ownedGearDayRate(assignment, ownedGear, sharedGear)
        // What a rental house asks is for all units of the row.
        const isQuoted = assignment.type === 'shared_connected_crew' && assignment.customRate !== undefined
        const dayRate =
          assignment.type === 'rental' || isQuoted ? assignment.customRate : ofUnit && ofUnit * quantity
        const row = { ...item, quantity }
        const ownedIds = [assignment.ownedGearItemId]
        // A connection is paid for the days that were agreed, also where gear comes back late.
        const paidDays = (isQuoted && assignment.agreedDays) || rentalDays
        add(assignment, priced(assignment.id, row, dayRate || null, paidDays, ownedIds))
      }
    }
  }
  return [...providers.values()]
}
