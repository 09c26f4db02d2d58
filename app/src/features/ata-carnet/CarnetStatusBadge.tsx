/*
 * Shows the state of the carnet as a sign with its word, and reads both out as one image with a
 * single label.
 */
import type { CarnetMeta } from '@/data/records/project-sections/logistics'
import type { Translate } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'

const levels: Record<CarnetMeta['validationStatus'], StatusLevel> = {
  ready: 'full',
  needs_review: 'half',
  errors: 'triangle',
  draft: 'ring',
}

export function CarnetStatusBadge({ status, t }: { status: CarnetMeta['validationStatus']; t: Translate }) {
  const labels = {
    ready: t('carnet.meta.status.ready', 'Ready'),
    needs_review: t('carnet.meta.status.needs_review', 'Needs review'),
    errors: t('carnet.meta.status.errors', 'Validation errors'),
    draft: t('carnet.meta.status.draft', 'Draft'),
  }
  // The status comes from stored data and may hold something the type doesn't know; it is then
  // called a draft, in line with the ring that is drawn for it.
  const label = Object.hasOwn(labels, status) ? labels[status] : labels.draft
  return (
    <span role="img" aria-label={t('carnet.meta.statusAria', 'Carnet status: {label}', { label })}>
      <Status level={levels[status] ?? 'ring'} compact={false}>
        {label}
      </Status>
    </span>
  )
}
