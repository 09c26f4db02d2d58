import { useTranslation } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'

/** Says which return this one corrects. */
export function CorrectionLabel({ filedAt }: { filedAt: string | undefined }) {
  const { t } = useTranslation()
  return filedAt
    ? t('reports.correctsOf', 'This corrects the return of {date}', { date: formatDate(filedAt) })
    : t('reports.corrects', 'This corrects a return that was filed before')
}
