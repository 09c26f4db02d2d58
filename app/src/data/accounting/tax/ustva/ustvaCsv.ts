/*
 * Writes the rows of a VAT return as CSV with semicolons, below one heading line.
 */
import type { Translate } from '@/i18n'
import { germanAmount } from '@/shared/utils/germanAmount'
import type { UstvaSummary } from './buildUstvaSummary'

/**
 * Unquoted, a semicolon in a label would shift the columns behind it.
 */
const quoteLabel = (label: string) => (/[;"\n]/.test(label) ? `"${label.replaceAll('"', '""')}"` : label)

export function buildUstvaCsv({ rows }: Pick<UstvaSummary, 'rows'>, { t }: { t: Translate }): string {
  const head = [
    t('accounting.ustva.csv.kz', 'Kennzahl'),
    t('accounting.ustva.csv.label', 'Bezeichnung'),
    t('accounting.ustva.csv.base', 'Bemessungsgrundlage'),
    t('accounting.ustva.csv.tax', 'Steuer/Vorsteuer'),
  ]
  // No base gives an empty cell, which differs from 0.
  const lines = rows.map(({ kz, label, base, tax }) => [kz, quoteLabel(label), base ?? '', germanAmount(tax)])
  return [head, ...lines].map((line) => line.join(';')).join('\r\n')
}
