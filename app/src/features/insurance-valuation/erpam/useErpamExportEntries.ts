import { groupBy } from '@common/groupBy'
import { useMemo } from 'react'
import { GEAR_CATEGORIES } from '@/data/devices'
import { erpamLineOf } from '@/data/insurance'
import type { InsuranceEntry, InsuranceValuation } from '../fleet/useInsuranceValuation'

const order = [...GEAR_CATEGORIES.map(({ slug }) => slug), '']

/** What can stand on the insurer's list, also by category, and what its owner leaves out. */
export function useErpamExportEntries(valuation: InsuranceValuation, isGross: boolean) {
  return useMemo(() => {
    const { entries, rows, gear, devices } = valuation
    const names = {
      titleOf: ({ id }: { id: string }) => gear.get(id)?.__title ?? '',
      deviceNameOf: ({ id }: { id: string }) => gear.get(id)?.__deviceName ?? '',
      itemById: gear,
      listedIds: new Set(rows.flatMap(({ kind, id }) => (kind === 'item' ? id : []))),
      devices,
    }
    const listed = entries
      .filter(({ isExcluded }) => !isExcluded)
      .map((entry) => ({ entry, line: erpamLineOf(entry.row, names, isGross) }))
    const categoryOf = ({ row }: InsuranceEntry): string => {
      if (row.kind === 'item') return row.item.__category
      const lead = gear.get(row.set.lead_owned_gear_id || row.childIds[0] || '')
      return row.set.erpam_category_override || lead?.__category || ''
    }
    const groups = groupBy(listed, ({ entry }) => categoryOf(entry))
    return {
      listed,
      excluded: entries.filter(({ isExcluded }) => isExcluded),
      sorted: order.flatMap((slug) => {
        const lines = groups.get(slug)
        return lines ? [{ slug, lines }] : []
      }),
    }
  }, [valuation, isGross])
}
