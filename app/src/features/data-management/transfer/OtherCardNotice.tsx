import type { Offload } from '@/data/records/offloads'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { formatDate, toIsoDay } from '@/shared/utils/dates'
import { clockTime } from './copyTimes'

interface OtherCardNoticeProps {
  /** The copy of the card that seems to be in the reader. */
  other: Offload
  isBusy: boolean
  onChoose: () => void
  /** Missing as long as there is no drive to copy to. */
  onCopy: (() => void) | undefined
}

/** The card before may still be in the reader: copied under another name, the next one would seem to be safe. */
export function OtherCardNotice({ other, isBusy, onChoose, onCopy }: OtherCardNoticeProps) {
  const { t } = useTranslation()
  const { cardLabel: card, completedAt, status } = other
  const title = () => {
    if (status !== 'completed' || !completedAt)
      return t('dataManagement.other.begun', 'This is {card}, and its copy is not complete', { card })
    if (toIsoDay(completedAt) === toIsoDay()) {
      return t('dataManagement.other.today', 'This is {card}, copied at {time}', {
        card,
        time: clockTime(completedAt),
      })
    }
    return t('dataManagement.other.earlier', 'This is {card}, copied on {date}', {
      card,
      date: formatDate(completedAt),
    })
  }
  return (
    <Notice
      tone="warning"
      title={title()}
      actions={
        <>
          <Button variant="primary" onClick={onChoose}>
            {t('dataManagement.choose.another', 'Choose another')}
          </Button>
          <Button variant="quiet" busy={isBusy} disabled={!onCopy} onClick={onCopy}>
            {t('dataManagement.other.copy', 'Copy it all the same')}
          </Button>
        </>
      }
    />
  )
}
