import { addDamageReport, canEditReport, editDamageReport } from '@/core/damage-reports'
import { getRecord, useRecord } from '@/core/records'
import { type DamageReport, damageReports } from '@/data/records/damageReports'

/** A report as its page edits it: each change is kept at once. A new one begins with its first change. */
export function useDamageReport(begun: DamageReport) {
  const stored = useRecord(damageReports, begun.id)
  const report = stored ?? begun
  const ensure = () => {
    if (!getRecord(damageReports, begun.id)) addDamageReport(begun)
  }
  return {
    report,
    isStored: stored !== undefined,
    canEdit: canEditReport(report),
    /** Stores the report, before something that belongs to it is added. */
    ensure,
    set: (changes: Partial<DamageReport>) => {
      ensure()
      editDamageReport(begun.id, changes)
    },
  }
}

export type DamageReportModel = ReturnType<typeof useDamageReport>
