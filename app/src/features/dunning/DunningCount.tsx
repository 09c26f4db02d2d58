/*
 * Counts the overdue invoices whose next letter is due today and shows that number as a badge;
 * overdue ones that still have days to wait are not counted.
 */
import { useOverdueAmong } from '@/core/dunning/dunned'
import { useIfLoaded } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { useCalmValue } from '@/shared/hooks/ui/useCalmValue'
import { useToday } from '@/shared/hooks/ui/useToday'
import { DunningDueBadge } from './DunningDueBadge'

/** How many letters wait to be written, for the list of accounting. */
export default function DunningCount() {
  const { t } = useTranslation()
  const overdue = useOverdueAmong(useCalmValue(useIfLoaded(invoices)), useToday())
  return <DunningDueBadge t={t} count={overdue.filter(({ isDue }) => isDue).length} />
}
