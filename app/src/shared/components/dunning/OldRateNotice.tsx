import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'
import { Notice } from '..'

/** The known base rate may hold no more: interest would be demanded by the one before. */
export function OldRateNotice({ since, actions }: { since: string; actions?: ReactNode }) {
  const { t } = useTranslation()
  return (
    <Notice tone="warning" actions={actions}>
      {t('dunning.settings.oldRate', 'The base rate may have changed on {date}. Look it up.', {
        date: formatDate(since),
      })}
    </Notice>
  )
}
