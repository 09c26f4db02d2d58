/*
 * Turns values stored with gear into words in the reader's language. A note equal to `resetNote`
 * is translated, while any other note is shown as written. The switches have no default, so under
 * strict type checks a value can't be added without its words.
 */
import { resetNote } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Translate } from '@/i18n'

/** What somebody wrote about a change of the condition, or why it was made. */
export const conditionNote = (t: Translate, notes: string): string =>
  notes === resetNote ? t('ownedGear.checkIn.note', 'New baseline') : notes

/**
 * Doesn't take a missing method: the caller has to settle null or undefined first.
 */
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

/**
 * Derived from the entries of the wear log, so it follows the record's type.
 */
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
