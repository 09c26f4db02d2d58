import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '..'

const levels: Readonly<Record<string, StatusLevel>> = {
  draft: 'ring',
  accepted: 'full',
  converted_to_invoice: 'full',
  converted_to_contract: 'full',
  declined: 'struck',
  expired: 'struck',
  cancelled: 'struck',
  superseded: 'struck',
}

/** What a quote's status is called. */
export function useQuoteStatusName() {
  const { t } = useTranslation()
  const names: Readonly<Record<string, string>> = {
    draft: t('quotes.status.draft', 'Draft'),
    pending: t('quotes.status.pending', 'Waiting for its number'),
    leaving: t('quotes.status.leaving', 'On its way'),
    sent: t('quotes.status.sent', 'Sent'),
    accepted: t('quotes.status.accepted', 'Accepted'),
    declined: t('quotes.status.declined', 'Declined'),
    expired: t('quotes.status.expired', 'Expired'),
    converted_to_invoice: t('quotes.status.invoiced', 'Invoiced'),
    converted_to_contract: t('quotes.status.contract', 'Became a contract'),
    cancelled: t('quotes.status.cancelled', 'Canceled'),
    superseded: t('quotes.status.superseded', 'Replaced'),
  }
  /** A quote with a number waits for its link or its mail. */
  return (status = 'draft', hasNumber = false): string =>
    names[status === 'pending' && hasNumber ? 'leaving' : status] ?? status
}

interface QuoteStatusMarkProps {
  status: string | undefined
  hasNumber?: boolean
  /** The quote takes another one back. */
  isStorno?: boolean
  /** Shows the word on phones too: beside the status there is no other fact. */
  isAlone?: boolean
}

/** How far a quote has come. */
export function QuoteStatusMark({
  status = 'draft',
  hasNumber = false,
  isStorno = false,
  isAlone = false,
}: QuoteStatusMarkProps) {
  const { t } = useTranslation()
  const nameOf = useQuoteStatusName()
  return (
    <Status level={levels[status] ?? 'half'} isQuiet={status !== 'accepted'} compact={!isAlone}>
      {isStorno ? t('invoices.status.storno', 'Storno') : nameOf(status, hasNumber)}
    </Status>
  )
}
