import { roundMoney } from '@common/money'
import { purchaseDateOf, serialsOf } from '@/data/owned-gear'
import type { ErpamCoverageScope, OwnedGearItem } from '@/data/records/ownedGear'
import { valueOfRow } from '../fleetValuation'
import type { InsuranceRow } from '../insuranceRows'
import type { Devices } from '../replacementValue'

/** Where gear is covered: each scope has a column of the list. */
export const coverageScopes = ['stationary', 'mobile-eu', 'mobile-europe', 'mobile-worldwide'] as const

/** One line of the insurer's list. */
export interface ErpamLine {
  name: string
  model: string
  serials: string
  /** "" where nobody knows it. */
  year: string
  scope: ErpamCoverageScope
  /** The line's value; null where nobody knows it: it then adds nothing. */
  value: number | null
}

const scopeOfRow = (row: InsuranceRow): ErpamCoverageScope =>
  (row.kind === 'set' ? row.set : row.item).erpam_coverage_scope ?? 'mobile-eu'

interface ErpamNames {
  /** What the owner calls an item. */
  titleOf: (item: OwnedGearItem) => string
  /** The name of its device in the library, "" without one. */
  deviceNameOf: (item: OwnedGearItem) => string
  itemById: ReadonlyMap<string, OwnedGearItem>
  /** The items of which units stand on a row of their own. */
  listedIds: ReadonlySet<string>
  devices?: Devices
}

const vat = 1.19

/** Net values are rounded line by line, so that their sum is the one of the printed figures. */
const netOf = (value: number, isGross: boolean) => (isGross ? roundMoney(value / vat) : value)

const counted = (units: number, name: string) => (units > 1 ? `${units}× ${name}` : name)

export function erpamLineOf(
  row: InsuranceRow,
  { titleOf, deviceNameOf, itemById, listedIds, devices }: ErpamNames,
  isGross: boolean,
): ErpamLine {
  const value = netOf(valueOfRow(row, devices), isGross) || null
  const scope = scopeOfRow(row)
  if (row.kind === 'item') {
    const title = titleOf(row.item)
    return {
      name: counted(row.units, title),
      model: deviceNameOf(row.item) || title,
      serials: serialsOf(row.item).join(', '),
      year: purchaseDateOf(row.item)?.slice(0, 4) ?? '',
      scope,
      value,
    }
  }
  const members = (row.set.items ?? []).flatMap(({ owned_gear_id: id, quantity }) => {
    const item = row.childIds.includes(id) ? itemById.get(id) : undefined
    return item ? [{ item, units: quantity || 1 }] : []
  })
  const lead = itemById.get(row.set.lead_owned_gear_id ?? '') ?? members[0]?.item
  const names = members.map(({ item, units }) => counted(units, titleOf(item))).join(', ')
  return {
    name: `${row.set.name ?? ''} (${names})`.trim(),
    model: lead ? deviceNameOf(lead) || titleOf(lead) : '',
    // Which numbers lie in the set is known to nobody: where other units have a row, all stand there.
    serials: members
      .filter(({ item }) => !listedIds.has(item.id))
      .flatMap(({ item }) => serialsOf(item))
      .join(', '),
    year: row.set.purchase_date?.slice(0, 4) ?? '',
    scope,
    value,
  }
}
