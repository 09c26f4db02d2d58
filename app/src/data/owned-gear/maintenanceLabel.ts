import type { Translate } from '@/i18n'
import type { MaintenanceEntry } from './maintenance'

/** What is done to gear, as people read it. */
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
