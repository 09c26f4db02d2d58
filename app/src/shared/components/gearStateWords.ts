import type { GearStatus } from '@/data/owned-gear'
import type { GearCondition } from '@/data/records/ownedGear'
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
