import type { CarnetMeta } from '@/data/records/project-sections/logistics'
import type { Translate } from '@/i18n'
import { toIsoDay } from '@/shared/utils/dates'
import { hasText, nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { type CarnetRow, gapsOf } from './carnetRows'

export interface CarnetIssue {
  field: string
  code: 'missing' | 'expired' | 'expiry_before_issue'
}

/** Number and dates exist only once the chamber has issued the carnet. */
const requiredTexts = ['issuedBy'] as const

function dateIssue(
  { issueDate, expiryDate }: Partial<CarnetMeta>,
  today: string,
): CarnetIssue['code'] | null {
  if (hasText(issueDate) && hasText(expiryDate) && expiryDate <= issueDate) return 'expiry_before_issue'
  return hasText(expiryDate) && expiryDate < today ? 'expired' : null
}

/** What the carnet itself lacks, or has wrong. */
export function validateCarnetMeta(meta: Partial<CarnetMeta>, today = toIsoDay()): CarnetIssue[] {
  const missing = requiredTexts.filter((field) => !hasText(meta[field])) as string[]
  const { destinationCountries } = meta
  if (!Array.isArray(destinationCountries) || !destinationCountries.length)
    missing.push('destinationCountries')
  const code = dateIssue(meta, today)
  return [
    ...missing.map((field): CarnetIssue => ({ field, code: 'missing' })),
    ...(code ? [{ field: 'dates', code }] : []),
  ]
}

export function carnetIssueMessage({ field, code }: CarnetIssue, t: Translate): string {
  if (code === 'expired') return t('carnet.meta.dateError.expired', "This carnet's validity has expired.")
  if (code === 'expiry_before_issue')
    return t('carnet.meta.dateError.expiryBeforeIssue', 'Expiry date must be after the issue date.')
  const labels: Record<string, string> = {
    issuedBy: t('carnet.meta.issuedBy', 'Issuing chamber'),
    destinationCountries: t('carnet.meta.destinationCountries', 'Destination countries'),
  }
  return t('carnet.meta.missingField', '{field} required', { field: labels[field] ?? field })
}

/** Changes with everything that the check looks at. */
function contentOf(meta: CarnetMeta, rows: readonly CarnetRow[]): string {
  const { number, issuedBy, issueDate, expiryDate, destinationCountries, transitCountries, currency } = meta
  // Another device gets these fields in another order.
  const data = {
    number,
    issuedBy,
    issueDate,
    expiryDate,
    destinationCountries,
    transitCountries,
    currency,
  }
  const gear = rows.map((row) => [
    row.id,
    row.name,
    row.quantity_total ?? row.quantity,
    row.serial_numbers,
    row.replacement_value,
    row.weight_kg,
    row.country_of_origin,
    row.hs_tariff_code,
    row.photo_url,
  ])
  return stableId(JSON.stringify([data, gear]))
}

/** The carnet after a check of itself and of all that travels. Gaps never stop anybody from exporting. */
export function checkedCarnet(meta: CarnetMeta, rows: readonly CarnetRow[]): CarnetMeta {
  const hasErrors = validateCarnetMeta(meta).length > 0
  const hasGaps = rows.length === 0 || rows.some((row) => gapsOf(row).length > 0)
  return {
    ...meta,
    validationStatus: hasErrors ? 'errors' : hasGaps ? 'needs_review' : 'ready',
    lastValidatedAt: nowIso(),
    checkedContent: contentOf(meta, rows),
  }
}

/** The status as it holds now: what was ready and has changed since needs another look. */
export function carnetStatus(meta: CarnetMeta, rows: readonly CarnetRow[]): CarnetMeta['validationStatus'] {
  const { validationStatus = 'draft', checkedContent } = meta
  if (validationStatus !== 'ready') return validationStatus
  return checkedContent === contentOf(meta, rows) && !validateCarnetMeta(meta).length
    ? 'ready'
    : 'needs_review'
}
