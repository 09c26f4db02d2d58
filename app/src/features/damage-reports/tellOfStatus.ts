import { getRecord, subscribeToChanges } from '@/core/records'
import { type DamageReport, damageReports } from '@/data/records/damageReports'
import { ownedGear } from '@/data/records/ownedGear'

async function tell({ id: reportId, affected_items = [], status = 'draft' }: DamageReport): Promise<void> {
  // Found units join their item again at once, and have no record of their own then.
  const gear = affected_items.flatMap((id) => getRecord(ownedGear, id) ?? [])
  const [{ notifyDamageStatus }, { loadGearTitle }] = await Promise.all([
    import('@/data/notifications/factories'),
    import('@/core/devices/gearTitle'),
  ])
  const titleOf = await loadGearTitle()
  await notifyDamageStatus({ reportId, status, gearName: gear.map(titleOf).join(', ') })
}

const statusOf = (report: unknown) => (report as DamageReport).status ?? 'draft'

/** Keeps in the bell how each damage report went on, however that came about. Another device tells of its own changes. */
export function tellOfStatus(): void {
  subscribeToChanges((changes, { received }) => {
    if (received) return
    for (const { key, before, after } of changes) {
      if (key === damageReports.key && before && after && statusOf(before) !== statusOf(after))
        void tell(after as DamageReport)
    }
  })
}
