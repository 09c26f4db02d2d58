import { conditionOf, type GearShortage, type GearStatus, statusOf } from '@/data/owned-gear'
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

/** In which condition an item is, or why nobody can have it: in the workshop or lost. */
export const stateLabel = (t: Translate, item: Pick<OwnedGearItem, 'status' | 'condition'>): string =>
  statusOf(item) === 'available' ? conditionLabel(t, conditionOf(item)) : statusLabel(t, statusOf(item))

/** Why gear can't come along with which somebody has planned. */
export const shortageLabel = (t: Translate, shortage: GearShortage): string =>
  shortage.left
    ? t('provider.fewerLeft', 'Only {left} of {planned} in service', {
        left: shortage.left,
        planned: shortage.planned,
      })
    : shortage.isDeleted
      ? t('provider.noLongerThere', 'No longer in your register')
      : stateLabel(t, shortage)
