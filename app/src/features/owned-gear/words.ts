import type { GearStatus, MaintenanceEntry } from '@/data/owned-gear'
import type { GearCondition, OwnedGearItem } from '@/data/records/ownedGear'
import type { Translate } from '@/i18n'

export function conditionLabel(t: Translate, condition: GearCondition): string {
  switch (condition) {
    case 'mint':
      return t('condition.mint', 'Mint')
    case 'good':
      return t('condition.good', 'Good')
    case 'fair':
      return t('condition.fair', 'Fair')
    case 'damaged':
      return t('condition.damaged', 'Damaged')
    case 'out-of-service':
      return t('condition.out-of-service', 'Out of service')
  }
}

export function statusLabel(t: Translate, status: GearStatus): string {
  switch (status) {
    case 'available':
      return t('ownedGear.status.available', 'Available')
    case 'maintenance':
      return t('ownedGear.status.maintenance', 'In the workshop')
    case 'lost':
      return t('ownedGear.status.lost', 'Lost')
  }
}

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
