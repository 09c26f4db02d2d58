/*
 * Sends the typed postal code and sorts the outcome: an opened quote or an end goes to the parent,
 * while a wrong code or a lock goes back to the form as the reason why it stays closed.
 */
import { type OpenedQuote, submitPostalCodeChallenge } from '@/data/quotes/public/postalCodeChallenge'
import { useTranslation } from '@/i18n'
import { PostalCodeForm, type StillClosed } from '@/shared/components/public-document'
import { customerClient } from './customerClient'
import { readRefusal } from './readRefusal'

interface Stage1PostalCodeProps {
  token: string
  operatorCompanyName?: string
  customerInitials?: string | null
  /**
   * 0 or nothing leaves the form open from the start.
   */
  lockedSeconds?: number
  onPassed: (opened: OpenedQuote) => void
  /** "expired" or "withdrawn" */
  onExpired: (code: string) => void
  onNotFound: () => void
}

/** Whoever knows the postal code is the addressee. Nothing of the quote is here yet. */
export function Stage1PostalCode({
  token,
  operatorCompanyName = '',
  customerInitials = null,
  lockedSeconds,
  onPassed,
  onExpired,
  onNotFound,
}: Stage1PostalCodeProps) {
  const { t } = useTranslation()
  // Gives back undefined when the parent takes over, whether the quote has opened or ended.
  const open = async (postalCode: string): Promise<StillClosed | undefined> => {
    try {
      onPassed(await submitPostalCodeChallenge(customerClient, token, postalCode.trim()))
    } catch (error) {
      const refusal = readRefusal(error)
      // `locked: 0` means a wrong code without a wait, `locked: 30` shuts the form for 30 seconds.
      if ('locked' in refusal) {
        return refusal.locked
          ? { lockedSeconds: refusal.locked }
          : { problem: t('quotes.public.wrongCode', 'This is not the postal code on the quote.') }
      }
      // "missing" has its own callback, which takes no code; the other ends pass theirs on.
      if (refusal.ended === 'missing') onNotFound()
      else onExpired(refusal.ended)
    }
    return undefined
  }
  const names = { operatorCompanyName, customerInitials: customerInitials ?? '' }
  return (
    <PostalCodeForm
      title={
        !operatorCompanyName
          ? t('quotes.public.forYou', 'A quote for you')
          : customerInitials
            ? t('quotes.public.fromFor', 'Quote from {operatorCompanyName} for {customerInitials}', names)
            : t('quotes.public.from', 'Quote from {operatorCompanyName}', names)
      }
      intro={t('quotes.public.verify', 'Please verify your postal code to view this quote.')}
      submitText={t('quotes.public.open', 'Open quote')}
      closed={lockedSeconds ? { lockedSeconds } : undefined}
      onOpen={open}
    />
  )
}
