import { useOverdue } from '@/core/dunning'
import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import { DunningDueBadge } from './DunningDueBadge'

/** In the list of accounting: how many letters wait to be written. */
export default function DunningCount() {
  const { t } = useTranslation()
  return <DunningDueBadge t={t} count={useOverdue(useToday()).filter(({ isDue }) => isDue).length} />
}
