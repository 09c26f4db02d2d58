/*
 * Turns the stored codes of condition sheets into words through the translator it is given, with
 * the English text as second argument. A code without a label is shown as it is stored.
 */
import type { ScratchSheetVersion } from '@/data/records/ownedGear'
import type { Translate } from '@/i18n'

/** What a condition sheet was drawn for. */
export function purposeLabel(t: Translate, purpose: ScratchSheetVersion['purpose']): string {
  const labels = {
    baseline: t('scratchSheet.purpose.baseline', 'Baseline'),
    pickup_audit: t('scratchSheet.purpose.pickup', 'Pickup Audit'),
    return_audit: t('scratchSheet.purpose.return', 'Return Audit'),
    maintenance: t('scratchSheet.purpose.maintenance', 'Maintenance'),
  }
  // Looks at own keys only: a plain lookup of "constructor" would find what the object inherits
  // and answer a function instead of text.
  return Object.hasOwn(labels, purpose) ? labels[purpose] : purpose
}

export function sheetStatusLabel(t: Translate, status: ScratchSheetVersion['status']): string {
  const labels = {
    draft: t('scratchSheet.status.draft', 'Draft'),
    submitted: t('scratchSheet.status.submitted', 'Pending Approval'),
    approved: t('scratchSheet.status.approved', 'Approved'),
    rejected: t('scratchSheet.status.rejected', 'Rejected'),
  }
  return Object.hasOwn(labels, status) ? labels[status] : status
}

export function areaLabel(t: Translate, area: string): string {
  const labels: Record<string, string> = {
    front: t('scratchSheet.area.front', 'Front'),
    back: t('scratchSheet.area.back', 'Back'),
    screen: t('scratchSheet.area.screen', 'Screen'),
    housing: t('scratchSheet.area.housing', 'Housing'),
  }
  // An empty label gives way to the stored area here; the two functions above would return it
  // empty.
  return (Object.hasOwn(labels, area) && labels[area]) || area
}
