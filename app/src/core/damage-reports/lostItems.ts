import { roundMoney } from '@common/money'
import { affectedItemsOf, createDamageReport, reportIdOfRow, severityOfLoss } from '@/data/damage-reports'
import { billingDrafts } from '@/data/records/billingDrafts'
import { type DamageReport, damageReports } from '@/data/records/damageReports'
import { ownedGear } from '@/data/records/ownedGear'
import { getUserCurrency } from '@/shared/utils/currency'
import { stableId } from '@/shared/utils/stableId'
import type { Project } from '@/types'
import { itemIdsAfter, takeBackCondition } from '../owned-gear/returns'
import { addRecord, getRecord, getRecords, inOneStep, updateRecord } from '../records'
import { addDamageReport, canEditReport, voidDamageReportAfterRecovery } from './damageReports'
import { reportBeforeReturn } from './gearOfReport'

export interface LostItem {
  /** Id of the row in the return checklist. */
  rowId: string
  name: string
  quantity: number
  /** What one of them costs to buy again, without tax. */
  price: number
  ownedGearId?: string | undefined
}

const apart = { isAutomatic: true }

// Return lists stay on each device: two that bill the same row make one report and one line.
const draftIdOf = (projectId: string) => `lost_${stableId(`lost items:${projectId}`)}`
export const lostLineId = (projectId: string, rowId: string): string =>
  `lost_${stableId(`lost item:${projectId}/${rowId}`)}`

/** Reports what never came back as lost, and puts it down for the next invoice of its project. */
export const billLostItems = (
  { id: projectId, name }: Pick<Project, 'id' | 'name'>,
  items: readonly LostItem[],
  responsible: string,
): unknown =>
  inOneStep(() => {
    const lines = items.map((item) => {
      const reportId = reportIdOfRow(projectId, item.rowId)
      const total = roundMoney(item.price * item.quantity)
      const known = getRecord(damageReports, reportId)
      const { ownedGearId: gearId } = item
      const own = gearId ? (getRecord(ownedGear, gearId) ?? { id: gearId }) : undefined
      if (!known) {
        addDamageReport({
          ...createDamageReport({ projectId }),
          id: reportId,
          damage_type: 'lost',
          severity: severityOfLoss(total),
          description: `${item.quantity}× ${item.name}`,
          estimated_repair_cost: total,
          currency: getUserCurrency(),
          affected_items: own ? itemIdsAfter(own, projectId, item.quantity) : [],
          responsible_party: responsible,
        })
      }
      // The item had turned up, and is lost again: what it costs to buy may be another sum by now.
      else if (known.status === 'voided') {
        updateRecord(
          damageReports,
          reportId,
          ({ voided_at, void_reason, ...report }): DamageReport => ({
            ...report,
            status: 'draft',
            estimated_repair_cost: total,
            currency: getUserCurrency(),
          }),
          apart,
        )
      }
      return {
        id: lostLineId(projectId, item.rowId),
        name: item.name,
        quantity: item.quantity,
        unitPrice: item.price,
        totalPrice: total,
        linkedDamageReportId: reportId,
      }
    })
    const id = draftIdOf(projectId)
    const ids = new Set(lines.map((line) => line.id))
    if (getRecord(billingDrafts, id)) {
      updateRecord(
        billingDrafts,
        id,
        (draft) => ({
          ...draft,
          lineItems: [...(draft.lineItems ?? []).filter((line) => !ids.has(line.id)), ...lines],
        }),
        apart,
      )
    } else addRecord(billingDrafts, { id, projectId, projectName: name, lineItems: lines }, apart)
  }, apart)

/** Notes that a lost item has turned up: the report is void, and the line waits no more. */
export async function voidLostItem(projectId: string, rowId: string): Promise<void> {
  const draftId = draftIdOf(projectId)
  const lineId = lostLineId(projectId, rowId)
  const damageReport = getRecord(damageReports, reportIdOfRow(projectId, rowId))
  const hasLine = getRecord(billingDrafts, draftId)?.lineItems?.some(({ id }) => id === lineId)
  const line = hasLine ? { billingDraftId: draftId, billingLineId: lineId } : {}
  if (damageReport) await voidDamageReportAfterRecovery({ damageReport, ...line })
  else if (hasLine) {
    updateRecord(
      billingDrafts,
      draftId,
      (draft) => ({ ...draft, lineItems: draft.lineItems?.filter(({ id }) => id !== lineId) }),
      apart,
    )
  }
}

/**
 * Own gear that was reported gone before the return of its project has turned up after it. Its report is void once
 * nothing that it names is gone, unless the insurer has settled it.
 */
export async function noteTurnedUp(projectId: string, gearId: string): Promise<void> {
  const found = { gearId, condition: 'missing' as const }
  const report = reportBeforeReturn(projectId, found)
  if (!report || canEditReport(report)) return
  takeBackCondition(report.id, [found])
  if (report.status === 'resolved' || report.status === 'rejected') return
  const damageReport = getRecord(damageReports, report.id)
  const gone = getRecords(ownedGear).filter(({ status }) => status === 'lost')
  const named = damageReport ? affectedItemsOf(damageReport, getRecords(ownedGear)) : []
  if (!gone.some(({ id }) => named.includes(id))) await voidDamageReportAfterRecovery({ damageReport })
}
