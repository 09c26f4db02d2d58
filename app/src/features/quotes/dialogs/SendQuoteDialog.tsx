import { computeQuoteTotals } from '@common/sales/quotes'
import { Building2, Check, Send } from 'lucide-react'
import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { useIssuer } from '@/core/companies'
import { useMailWay } from '@/core/mail'
import { findOlderOffers, isForOtherDays, makeQuotePdf, planReplacement } from '@/core/quotes'
import { projectNameOf } from '@/core/quotes/projectNameOf'
import { useLoaded } from '@/core/records'
import { taxDoubtsOf } from '@/data/invoices'
import { hasLink } from '@/data/mail'
import { unprintableAmong } from '@/data/pdf'
import { buildQuoteLetter, freeLinesOfQuote, type MissingInQuote, whatIsMissingInQuote } from '@/data/quotes'
import type { QuoteLetter } from '@/data/quotes/services/quoteQueueService'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice, TextArea, TextField, ToggleSwitch } from '@/shared/components'
import { LostLinkNotice, useRecipientCheck } from '@/shared/components/mail'
import {
  FillInSection,
  FreeLinesNotice,
  formatSum,
  SellerFields,
  useUnprintableWords,
} from '@/shared/components/sales'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'
import { currencyUnit } from '@/shared/utils/readAmount'
import { useTerms } from '../editor/useTerms'
import { MovedCustomerNotice } from './MovedCustomerNotice'
import { MovedDaysNotice } from './MovedDaysNotice'
import { TaxDoubtNotice } from './TaxDoubtNotice'
import { useMissingWords } from './useMissingWords'
import { linkSign, useReadableLetter } from './useReadableLetter'
import './SendQuoteDialog.css'

interface SendQuoteDialogProps {
  quote: Quote
  isBusy: boolean
  error: string | null
  /** Leads to where something is missing. */
  onFill: (missing: MissingInQuote) => void
  /** Leads to the price of a line. */
  onPrice: (lineId: string) => void
  onChange: (fields: Partial<Quote>) => void
  onSend: (letter: QuoteLetter | undefined) => Promise<void>
  onClose: () => void
}

/** What the fields for one's own address fill in. */
const isOfSeller = (what: MissingInQuote['what']) => ['name', 'address', 'taxNumber'].includes(what)

/** Nobody else can open a link to this machine. */
const isOnlyHere = () => /^https?:\/\/(localhost|127\.|\[::1\])/.test(getAppOrigin())

/**
 * Whether the paper can be made now. Soon after the first visit its files are not on the device, and without a network
 * nothing can be sent that nobody can print.
 */
function useCanPrint(quote: Quote, isOnline: boolean): boolean {
  const [canPrint, setCanPrint] = useState(true)
  const latest = useEffectEvent(() => makeQuotePdf(quote))
  useEffect(() => {
    if (isOnline) return setCanPrint(true)
    let isCurrent = true
    latest().then(
      () => isCurrent && setCanPrint(true),
      () => isCurrent && setCanPrint(false),
    )
    return () => {
      isCurrent = false
    }
  }, [isOnline])
  return canPrint
}

/** What is missing, all at once. Without anything, the quote gets its number and goes to the customer. */
export function SendQuoteDialog({
  quote,
  isBusy,
  error,
  onFill,
  onPrice,
  onChange,
  onSend,
  onClose,
}: SendQuoteDialogProps) {
  const { t, locale } = useTranslation()
  const issuer = useIssuer(quote)
  const wordsOf = useMissingWords()
  const way = useMailWay()
  const isOnline = useOnlineStatus()
  const openBooks = useIssuer()
  const terms = useTerms(quote.agbAttachmentId)
  const missing = whatIsMissingInQuote(quote, issuer, terms)
  // The fields stay while somebody types into them, though nothing is missing there any more.
  const [asksSeller] = useState(
    () =>
      !issuer.isAway &&
      issuer.companyId === openBooks.companyId &&
      missing.some(({ what }) => isOfSeller(what)),
  )
  const elsewhere = missing.filter(({ what }) => !(asksSeller && isOfSeller(what)))
  const { customerSnapshot: customer = {}, currency = 'EUR', validUntil } = quote
  const [typed, setTyped] = useState<Partial<QuoteLetter>>({})
  // Who signs it may only have been filled in a moment ago.
  const letter: QuoteLetter = {
    to: customer.email ?? '',
    ...buildQuoteLetter(quote, issuer.contactPerson || issuer.name, projectNameOf(quote)),
    ...typed,
  }
  const readable = useReadableLetter(quote)
  const [wantsMail, setWantsMail] = useState(true)
  const sendsMail = way === 'server' && wantsMail
  const link = customer.postalCode?.trim() ? linkSign : null
  const recipients = useRecipientCheck(letter.to)
  const allQuotes = useLoaded(customerQuotes)
  const today = useToday()
  const older = useMemo(() => findOlderOffers(quote, allQuotes, today), [quote, allQuotes, today])
  const [wantsReplacement, setWantsReplacement] = useState<boolean>()
  // Nobody shall end the offer for another job by overlooking this.
  const isReplacing = wantsReplacement ?? !older.some((other) => isForOtherDays(quote, other))
  const set = (fields: Partial<QuoteLetter>) => setTyped((known) => ({ ...known, ...fields }))
  const { leave, release, question } = useAskBeforeLeaving({
    isChanged: useIsChanged(typed),
    isBusy,
    onClose,
  })
  const send = () => {
    // A mail to nobody would be noticed only once the quote has its number.
    if (sendsMail && !recipients.check()) return
    release()
    planReplacement(quote, isReplacing ? older : [])
    void onSend(sendsMail ? letter : undefined).finally(() => release(false))
  }
  const canPrint = useCanPrint(quote, isOnline)
  const { total, taxAmount } = computeQuoteTotals(quote)
  const [taxDoubt] = taxDoubtsOf(quote, issuer, taxAmount)
  const unprintable = unprintableAmong([customer.name, customer.street, customer.city])
  const unprintableWords = useUnprintableWords()
  const notes = [
    unprintable.length > 0 && unprintableWords(unprintable),
    !isOnline &&
      canPrint &&
      t('quotes.send.offline', 'There is no network. The quote leaves by itself as soon as there is one.'),
    way === 'no-account' &&
      t(
        'quotes.send.noAccount',
        'Numbers come from your account, so that none is given twice. Until you sign in, the quote waits.',
      ),
    way === 'no-consent' &&
      t(
        'quotes.send.noConsent',
        'Cloud sync is off: the quote gets its number and its PDF, but no link. Send the PDF with your own mail program.',
      ),
    way === 'server' &&
      !link &&
      t('quotes.send.noPostalCode', "Without the customer's postal code there is no link, only the PDF."),
    way === 'server' &&
      isOnlyHere() &&
      t(
        'quotes.send.onlyHere',
        'Only this machine reaches the server, so the customer cannot open the link.',
      ),
  ].filter((note) => note !== false)
  return (
    <Dialog
      isOpen
      isDraft
      width={600}
      title={
        missing.length
          ? t('invoices.finalize.missing', 'Something is missing')
          : t('quotes.send.title', 'Send quote')
      }
      description={
        missing.length
          ? undefined
          : t('quotes.send.text', 'It gets its number, and what it says no longer changes.')
      }
      summary={[
        `${formatSum(total, locale)} ${currencyUnit(currency)}`,
        validUntil && t('quotes.send.validUntil', 'valid until {date}', { date: formatDate(validUntil) }),
      ]
        .filter(Boolean)
        .join(', ')}
      onClose={() => leave()}
      onSubmit={() => !missing.length && !isBusy && terms !== undefined && send()}
      actions={
        <>
          <Button onClick={() => leave()} disabled={isBusy}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button
            type="submit"
            variant="primary"
            icon={sendsMail ? Send : Check}
            busy={isBusy}
            disabledReason={
              missing.length
                ? t('invoices.finalize.first', 'Fill in what is missing first')
                : canPrint
                  ? undefined
                  : t('quotes.send.needsNetwork', 'This needs the network once')
            }
          >
            {!sendsMail
              ? t('mails.byHand.mark', 'Mark as sent')
              : isBusy
                ? t('quotes.send.running', 'Sending …')
                : t('invoices.send.action', 'Send')}
          </Button>
        </>
      }
    >
      {error && <Notice tone="error">{error}</Notice>}
      {asksSeller && (
        <FillInSection icon={Building2} title={t('quotes.missing.seller', 'Who writes the quote')}>
          <SellerFields />
        </FillInSection>
      )}
      {elsewhere.length > 0 && (
        <ul className="quote-missing">
          {elsewhere.map((one) => (
            <li key={one.what}>
              <span className="grow">{wordsOf(one)}</span>
              <Button onClick={() => onFill(one)}>
                {issuer.isAway && one.place === 'seller'
                  ? t('invoices.finalize.show', 'Show')
                  : t('invoices.finalize.fill', 'Fill in')}
              </Button>
            </li>
          ))}
        </ul>
      )}
      {missing.length === 0 && (
        <>
          {!canPrint && (
            <Notice tone="warning">
              {t(
                'quotes.send.notOnDevice',
                'The files for its PDF are not on this device yet. Connect once, and they stay here: after that a quote can wait for the network by itself.',
              )}
            </Notice>
          )}
          <MovedCustomerNotice customerSnapshot={customer} issuer={issuer} onChange={onChange} />
          <MovedDaysNotice quote={quote} onChange={onChange} />
          {taxDoubt && <TaxDoubtNotice doubt={taxDoubt} quote={quote} issuer={issuer} onChange={onChange} />}
          <FreeLinesNotice lines={freeLinesOfQuote(quote)} onFill={onPrice} />
          {notes.map((note) => (
            <Notice key={note}>{note}</Notice>
          ))}
          {older.length > 0 && (
            <ToggleSwitch
              label={t('quotes.send.replaces', 'Replace {number}, so that nobody can accept it any more', {
                number: older.map(({ quoteNumber }) => quoteNumber).join(', '),
              })}
              checked={isReplacing}
              onChange={() => setWantsReplacement(!isReplacing)}
            />
          )}
          {way === 'server' && (
            <ToggleSwitch
              label={t('quotes.send.byMail', 'Send it by mail, with link and PDF')}
              checked={wantsMail}
              onChange={() => setWantsMail(!wantsMail)}
            />
          )}
          {sendsMail && (
            <>
              <TextField
                {...recipients.field}
                type="email"
                multiple
                required
                label={t('mails.to', 'To')}
                value={letter.to}
                onChange={(to) => set({ to })}
              />
              <TextField
                required
                label={t('mails.subject', 'Subject')}
                value={readable.show(letter.subject)}
                // It leaves with the number that the quote really gets.
                onChange={(subject) => set({ subject: readable.hide(subject) })}
              />
              <TextArea
                label={t('mails.text', 'Text')}
                rows={10}
                value={readable.show(letter.text)}
                hint={
                  link &&
                  hasLink(letter.text, link) &&
                  t('quotes.send.linkLater', 'The link is put in as the mail leaves.')
                }
                onChange={(text) => set({ text: readable.hide(text) })}
              />
              <LostLinkNotice text={letter.text} link={link} />
            </>
          )}
        </>
      )}
      {question}
    </Dialog>
  )
}
