/*
 * Says that earlier shooting days already wrote folders to these drives and that new ones go
 * beside them; below a count of 1 it renders nothing.
 */
import { useTranslation } from '@/i18n'

interface MergeBannerProps {
  /** Earlier shooting days whose folders stand on the chosen drives. */
  count: number
  /**
   * Joined with commas; an empty list reads as "this drive".
   */
  driveLabels: readonly string[]
}

export function MergeBanner({ count, driveLabels }: MergeBannerProps) {
  // The locale picks the plural ending: "en" for "de", otherwise "s", and none for a count of 1.
  const { t, locale } = useTranslation()
  if (count < 1) return null
  return (
    <p role="note" className="merge-banner" data-testid="dm-merge-banner">
      <b>{t('dataManagement.merge.heading', 'Merge into existing structure')}</b>
      {': '}
      {t(
        'dataManagement.merge.body',
        '{count} earlier shooting day{plural} already wrote folders to {drives}. New folders will be added next to them — no existing files will be modified.',
        {
          count,
          plural: count === 1 ? '' : locale === 'de' ? 'en' : 's',
          drives: driveLabels.join(', ') || t('dataManagement.merge.thisDrive', 'this drive'),
        },
      )}
    </p>
  )
}
