import type { Translate } from '@/i18n'

export const textOfMissingNumber = (t: Translate): string =>
  t('reports.needsTaxNumber', 'Your tax number or the number of your tax office is missing.')

/** Names what a return lacks that could not be made; null where it failed for another reason. */
export const sayMissingNumber = (error: unknown, t: Translate): string | null =>
  error instanceof Error && /Finanzamt|13-digit/.test(error.message) ? textOfMissingNumber(t) : null
