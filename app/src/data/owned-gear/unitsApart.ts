import type { WearLogEntry } from '@/data/normalizers'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isNumber } from '@/shared/utils/plain'
import { serialsOf, unitDates, unitValues } from './units'

/** Some units of an item: those with these serial numbers, or as many of which nobody knows more. */
export interface UnitChoice {
  serials: readonly string[]
  count: number
  /** How the item's log names them. */
  logIds?: readonly string[]
}

interface Parting extends UnitChoice {
  /** The id of the new item. */
  id: string
  /** After what they were lost or broken. */
  since: string
}

interface Unit {
  serial: string
  date: string
}

const unitsOf = (item: OwnedGearItem): Unit[] => {
  const dates = unitDates(item)
  return unitValues(item, 'serial').map((serial, index) => ({ serial, date: dates[index] ?? '' }))
}

const withUnits = (item: OwnedGearItem, units: readonly Unit[]): OwnedGearItem => ({
  ...item,
  quantity: units.length,
  ...(isNumber(item.quantity_total) && { quantity_total: units.length }),
  serial_number: units[0]?.serial ?? '',
  serial_numbers: units.map(({ serial }) => serial),
  purchase_date: units[0]?.date ?? '',
  purchase_dates: units.map(({ date }) => date),
})

/** The chosen ones; of those without a number the last, which nobody has written anything about. */
function choose(units: readonly Unit[], { serials, count }: UnitChoice): ReadonlySet<Unit> {
  const named = units.filter(({ serial }) => serial && serials.includes(serial))
  const others = units.filter((unit) => !named.includes(unit)).toReversed()
  const nameless = others.toSorted((a, b) => Number(!!a.serial) - Number(!!b.serial))
  return new Set([...named, ...nameless].slice(0, count))
}

/**
 * Makes an item of its own of units that were lost or broken, so that each has its own condition. What the whole row
 * has, such as its sheets and linked parts, stays with the others.
 */
export function partUnits(
  item: OwnedGearItem,
  { id, since, ...choice }: Parting,
): { rest: OwnedGearItem; apart: OwnedGearItem } {
  const units = unitsOf(item)
  const chosen = choose(units, choice)
  const { units_apart = [], scratch_sheet_versions, scratch_sheet_state, asset_tag, ...common } = item
  const { wear_log = [], components = [], pendingBlobKey, pendingClientToken, ...fields } = common
  const isAbout = ({ source }: WearLogEntry) => !!choice.logIds?.includes(source?.unitId ?? '')
  const rest = withUnits(
    item,
    units.filter((unit) => !chosen.has(unit)),
  )
  return {
    rest: {
      ...rest,
      wear_log: wear_log.filter((entry) => !isAbout(entry)),
      units_apart: [...units_apart, { id, since, count: chosen.size }],
    },
    apart: withUnits(
      {
        ...fields,
        id,
        components: components.filter(({ owned_gear_id }) => !owned_gear_id),
        wear_log: wear_log.filter(isAbout),
        // A photo that waits to be sent has no address yet.
        ...(pendingBlobKey && { photo_url: '' }),
      },
      [...chosen],
    ),
  }
}

/** The row with units that were an item of their own. */
export function rejoinUnits(item: OwnedGearItem, apart: OwnedGearItem): OwnedGearItem {
  const { units_apart = [] } = item
  const joined = withUnits(item, [...unitsOf(item), ...unitsOf(apart)])
  return { ...joined, units_apart: units_apart.filter(({ id }) => id !== apart.id) }
}

/** The id of the item that has this unit now. Its label goes on to name the row from which it came. */
export function itemIdOfUnit(id: string, serial: string, register: readonly OwnedGearItem[]): string {
  const parts = register.find((item) => item.id === id)?.units_apart ?? []
  const ids = new Set(parts.map((part) => part.id))
  return register.find((item) => ids.has(item.id) && serialsOf(item).includes(serial))?.id ?? id
}

/** The ids of what was lost or broken of an item on a return: its units that are items of their own since, else itself. */
export function itemIdsSince({ id, units_apart = [] }: OwnedGearItem, returnId: string): string[] {
  const apart = units_apart.flatMap((part) => (part.since === returnId ? part.id : []))
  return apart.length ? apart : [id]
}
