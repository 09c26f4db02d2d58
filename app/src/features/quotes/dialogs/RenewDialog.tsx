import { useState } from 'react'
import { AnsweredMeanwhile, lastDayFrom, renewQuote } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { useToday } from '@/shared/hooks/ui/useToday'
import { reportWarn } from '@/shared/services/logger'

interface RenewDialogProps {
  quote: Quote
  /** Called once the quote stands again: now its mail can go. */
  onRenewed: () => void
  onClose: () => void
}

/** "Send again" changes the last day alone. */
export function RenewDialog({ quote, onRenewed, onClose }: RenewDialogProps) {
  const { t } = useTranslation()
  const today = useToday()
  const [day, setDay] = useState(() => lastDayFrom(today, quote))
  const [isBusy, setIsBusy] = useState(false)
  const [fault, setFault] = useState('')
  const isOver = day < today
  const save = async () => {
    setIsBusy(true)
    setFault('')
    try {
      await renewQuote(quote, day)
      onRenewed()
    } catch (error) {
      reportWarn({ message: 'A quote got no new last day', error, source: 'RenewDialog' })
      setFault(
        error instanceof AnsweredMeanwhile
          ? t('quotes.answer.meanwhile', 'The customer has just answered at the link. That answer stands.')
          : t(
              'quotes.actions.offline',
              'The server cannot be reached. Nothing has changed. Try again with a network.',
            ),
      )
      setIsBusy(false)
    }
  }
  return (
    <Dialog
      isOpen
      title={t('quotes.renew.title', 'Send again')}
      description={t('quotes.renew.text', 'Number, link and contents stay. Only the last day changes.')}
      onClose={() => !isBusy && onClose()}
      onSubmit={() => !isOver && !isBusy && void save()}
      actions={
        <>
          <Button onClick={onClose} disabled={isBusy}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button
            type="submit"
            variant="primary"
            busy={isBusy}
            disabledReason={isOver ? t('quotes.renew.past', 'This day is over') : undefined}
          >
            {t('quotes.renew.action', 'Extend')}
          </Button>
        </>
      }
    >
      {fault && <Notice tone="warning">{fault}</Notice>}
      <DayField label={t('quotes.list.validUntil', 'Valid until')} value={day} onChange={setDay} />
    </Dialog>
  )
}
