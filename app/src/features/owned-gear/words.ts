import { type MaintenanceEntry, resetNote } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Translate } from '@/i18n'

/** What somebody wrote about a change of the condition, or why it was made. */
export const conditionNote = (t: Translate, notes: string): string =>
  notes === resetNote ? t('ownedGear.checkIn.note', 'New baseline') : notes

export function maintenanceLabel(t: Translate, type: MaintenanceEntry['type']): string {
  switch (type) {
    case 'cleaning':
      return t('ownedGear.maintenance.cleaning', 'Cleaning')
    case 'inspection':
      return t('ownedGear.maintenance.inspection', 'Inspection')
    case 'service':
      return t('ownedGear.maintenance.service', 'Service')
    case 'repair':
      return t('ownedGear.maintenance.repair', 'Repair')
    case 'calibration':
      return t('ownedGear.maintenance.calibration', 'Calibration')
    case 'other':
      return t('ownedGear.maintenance.other', 'Other')
  }
}

export function methodLabel(t: Translate, method: NonNullable<OwnedGearItem['depreciation_method']>): string {
  switch (method) {
    case 'straight-line':
      return t('ownedGear.method.straight', 'The same each year')
    case 'declining-balance':
      return t('ownedGear.method.declining', 'Most in the first years')
    case 'none':
      return t('ownedGear.method.none', 'None')
  }
}

export type WearSeverity = NonNullable<OwnedGearItem['wear_log']>[number]['severity']

export function severityLabel(t: Translate, severity: WearSeverity): string {
  switch (severity) {
    case 'minor':
      return t('ownedGear.wearLog.severity.minor', 'Minor')
    case 'moderate':
      return t('ownedGear.wearLog.severity.moderate', 'Moderate')
    case 'severe':
      return t('ownedGear.wearLog.severity.severe', 'Severe')
  }
}
