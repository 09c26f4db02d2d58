/*
 * Finds the words that a screen shows for the class, the status and the way out of an asset, each
 * with an English fallback for the translation.
 */
import type { AssetDisposal, assetClasses } from '@/data/records/fixedAssets'
import type { Translate } from '@/i18n'
import type { AssetRegisterRow } from './assetRegister'

export function assetClassName(t: Translate, assetClass: string): string {
  const names: Readonly<Record<(typeof assetClasses)[number], string>> = {
    equipment: t('assets.class.equipment', 'Equipment'),
    vehicle: t('assets.class.vehicle', 'Vehicles'),
    computer: t('assets.class.computer', 'Computers'),
    furniture: t('assets.class.furniture', 'Furniture'),
    software: t('assets.class.software', 'Software'),
    other: t('assets.class.other', 'Other'),
  }
  // A row carries its class as a plain string, so one that is not in the list appears as it was
  // stored.
  return names[assetClass as keyof typeof names] ?? assetClass
}

export function disposalReasonName(t: Translate, reason: AssetDisposal['reason']): string {
  if (reason === 'sold') return t('assets.reason.sold', 'Sold')
  return reason === 'scrapped'
    ? t('assets.reason.scrapped', 'Scrapped')
    : t('assets.reason.private', 'Taken for private use')
}

export function assetStatusName(
  t: Translate,
  { status, disposal }: Pick<AssetRegisterRow, 'status' | 'disposal'>,
): string {
  // Checked first, so that an asset that has left shows why it left, for example "Sold", and not
  // how far its depreciation had come.
  if (status === 'disposed' && disposal) return disposalReasonName(t, disposal.reason)
  if (status === 'active') return t('assets.status.active', 'Depreciating')
  if (status === 'final') return t('assets.status.final', 'Last year')
  return status === 'gwg'
    ? t('assets.status.gwg', 'Written off at once')
    : t('assets.status.writtenOff', 'Written off')
}
