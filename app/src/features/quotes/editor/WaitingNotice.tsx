import { useState } from 'react'
import { finishPendingQuotes, reopenQuote } from '@/core/quotes'
import { useCurrentUid } from '@/data/auth'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { sendPorts } from '../actions/sendPorts'

/** Why a quote has not left yet, and how it does. */
export function WaitingNotice({ quote }: { quote: Quote }) {
  const { t } = useTranslation()
  const isOnline = useOnlineStatus()
  const uid = useCurrentUid()
  const [isBusy, setIsBusy] = useState(false)
  const send = async () => {
    setIsBusy(true)
    await finishPendingQuotes(sendPorts).finally(() => setIsBusy(false))
  }
  return (
    <Notice
      title={t('quotes.waiting.title', 'This quote is waiting to be sent')}
      actions={
        <>
          {isOnline && uid && (
            <Button size="sm" busy={isBusy} onClick={() => void send()}>
              {t('quotes.waiting.now', 'Send it now')}
            </Button>
          )}
          {!quote.numberRequestedAt && (
            <Button size="sm" onClick={() => void reopenQuote(quote.id)}>
              {t('invoices.finalize.back', 'Back to draft')}
            </Button>
          )}
        </>
      }
    >
      {!uid
        ? t(
            'quotes.waiting.signIn',
            'Numbers come from your account, so that none is given twice. Sign in, and it leaves.',
          )
        : isOnline
          ? t('quotes.waiting.failed', 'The server has not answered yet. It leaves by itself.')
          : t(
              'quotes.waiting.offline',
              'It leaves by itself as soon as there is a network. You can still change it.',
            )}
    </Notice>
  )
}
