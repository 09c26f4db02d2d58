import { useMemo, useState } from 'react'
import { useStore } from 'zustand'
import type { GearGeneration } from '@/data/auto-gear'
import { categoryOrder } from '@/data/auto-gear/services/autoGearCategoryOrder'
import { proposeRows } from './proposedRows'

/** What a run of the rules proposes, with a choice for each row. */
export function useProposal(generation: GearGeneration | undefined) {
  const order = useStore(categoryOrder.store, ({ value }) => value)
  const rows = useMemo(() => proposeRows(generation?.items ?? [], order), [generation, order])
  const removed = useMemo(() => generation?.removedRows.map(({ item }) => item) ?? [], [generation])
  const surplus = useMemo(() => generation?.surplus ?? [], [generation])
  const reworded = generation?.reworded ?? []
  const [off, setOff] = useState<ReadonlySet<string>>(new Set())

  const choose = (keys: readonly string[], isOn: boolean) =>
    setOff((before) => {
      const next = new Set(before)
      for (const key of keys) isOn ? next.delete(key) : next.add(key)
      return next
    })
  return {
    rows,
    removed,
    /** Units that no rule asks for any more. */
    surplus: surplus.filter(({ kept }) => !kept),
    /** Surplus units that stay, since they were agreed with somebody or changed by a person. */
    kept: surplus.filter(({ kept }) => kept),
    /** Rows that stay, and give another reason for it. */
    reworded,
    off,
    chosen: {
      rows: rows.filter(({ key }) => !off.has(key)),
      surplus: surplus.filter(({ id, kept }) => !kept && !off.has(id)),
      reworded: reworded.filter(({ id }) => !off.has(id)),
      removedIds: new Set(removed.flatMap(({ id }) => (off.has(id) ? [] : id))),
    },
    choose,
  }
}
