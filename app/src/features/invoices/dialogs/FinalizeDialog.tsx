/*
 * Leads an invoice through its last step before it gets its number. What is missing by law comes
 * first, either with fields right here or as a list of ways to other places. Doubts and changed
 * sources follow as warnings that may be passed over. The dialog keeps a snapshot of the invoice
 * as it was shown, and finalizing works on that snapshot. What somebody fills in or answers here
 * renews it, while a change from elsewhere leads to a second question.
 */
import { computeTotals } from '@common/sales/totals'
import { Stamp } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useIssuer } from '@/core/companies'
import { issueInvoice, useBillingRecords } from '@/core/invoices'
import { getRecord } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { type Missing, whatIsMissing } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { currencyUnit } from '@/shared/utils/readAmount'
import type { InvoiceModel } from '../editor/useInvoiceModel'
import { SourceChanges } from '../sources/SourceChanges'
import { DoubtNotices } from './DoubtNotices'
import { type FilledIn, FillIn, isFilledIn } from './FillIn'
import { useDoubts } from './useDoubts'
import { type MissingWords, useMissingWords } from './useMissingWords'
import './FinalizeDialog.css'

interface FinalizeDialogProps {
  model: InvoiceModel
  /** Leads to where something is missing. */
  onFill: (missing: MissingWords) => void
  onClose: () => void
}

/** All that an invoice lacks by law, at once. Without anything, it gets its number and never changes again. */
export function FinalizeDialog({ model, onFill, onClose }: FinalizeDialogProps) {
  const { t, locale } = useTranslation()
  const { invoice, set } = model
  const uid = useCurrentUid()
  const issuer = useIssuer(invoice)
  // The books that are open now may belong to another company than the invoice. Details of the
  // business are only asked for here when both are the same.
  const openBooks = useIssuer()
  const wordsOf = useMissingWords()
  const records = useBillingRecords()
  const missing = whatIsMissing(invoice, issuer, records.invoices)
  // A field stays while somebody types into it, though nothing is missing there any more. What the business says of
  // itself may arrive only now, with the first exchange after a sign-in.
  const [asked, setAsked] = useState<readonly Missing[]>([])
  // Takes up what is missing, can be filled in here and has not been asked yet.
  const askedNow = missing.filter(
    (one) => isFilledIn(one, issuer, openBooks) && !asked.some(({ what }) => what === one.what),
  )
  // Setting state while rendering makes React render again at once. It ends there, since the added
  // entries are then filtered out above: a missing service date is added once, and the next pass
  // finds nothing new.
  if (askedNow.length) setAsked([...asked, ...askedNow])
  // Everything missing that has no fields here is listed with a button that leads to its place.
  const elsewhere = missing.filter(({ what }) => !asked.some((one) => one.what === what))
  const found = useDoubts(invoice, issuer, !missing.length)
  const { doubts, other } = found
  const [isBusy, setIsBusy] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  /** The invoice as the question was asked: what arrives from another device meanwhile, nobody has confirmed. */
  const [shown, setShown] = useState(invoice)
  const [totalBefore, setTotalBefore] = useState<number | null>(null)
  // The stored record is read instead of the invoice of this render, which can be older than a
  // change just made by a press. If there is none, the invoice at hand is used.
  const showCurrent = () => setShown(getRecord(invoices, invoice.id) ?? invoice)
  /** The focus goes to what is missing, and not back to the button that opened this. */
  const isLeading = useRef(false)
  // A ref and not state, because the effect below and returnsFocus must see the new value without
  // waiting for another render.
  const isIssued = useRef(false)
  const lead = (place: MissingWords) => {
    // Marked before onFill, which may close this dialog and so already ask where the focus should
    // go.
    isLeading.current = true
    onFill(place)
  }
  const action = useRef<HTMLButtonElement>(null)
  const back = useRef<HTMLButtonElement>(null)
  const [hasSourceChanges, setHasSourceChanges] = useState(false)
  // The focus moves only if it is on the finalize button. Somebody who is typing or has gone
  // elsewhere is left alone.
  useEffect(() => {
    // They are known only once the dialog stands there, with the focus on its last step.
    if (hasSourceChanges && document.activeElement === action.current) back.current?.focus()
  }, [hasSourceChanges])
  const { currency = 'EUR', dueDate, isCreditNote } = invoice
  const customer = invoice.customerSnapshot?.name?.trim() ?? ''

  const { status = 'draft' } = invoice
  // The status has left 'draft' without an attempt of this dialog that is running or has failed.
  const isClosedElsewhere = status !== 'draft' && !isBusy && !hasFailed
  useEffect(() => {
    // After a success of its own the dialog is no longer busy and the status is no longer a draft,
    // which looks just like a change from elsewhere. Without the ref it would name another device
    // and close twice.
    if (!isClosedElsewhere || isIssued.current) return
    showToast({
      type: 'info',
      message: t('invoices.finalize.elsewhere', 'This was finalized on another device.'),
    })
    onClose()
  }, [isClosedElsewhere, t, onClose])

  const finalize = async () => {
    setIsBusy(true)
    setHasFailed(false)
    try {
      // The snapshot is passed on, not the current invoice, so that only what was on screen can be
      // issued.
      if (await issueInvoice(shown, other?.id)) {
        isIssued.current = true
        onClose()
        return
      }
      // Nothing was issued, as the invoice has changed meanwhile. The old total is kept for the
      // notice, then the snapshot is renewed, and the next press confirms the new state.
      setTotalBefore(computeTotals(shown).total)
      showCurrent()
    } catch (error) {
      reportError({ message: 'An invoice could not be finalized', error, source: 'FinalizeDialog' })
      setHasFailed(true)
    } finally {
      // Runs after the return above as well, so the buttons are released in all three outcomes.
      setIsBusy(false)
    }
  }
  const submit = () => {
    // Enter can submit though the button is out of use. Being busy stops a second press from
    // issuing the invoice again.
    if (missing.length || isBusy) return
    // A warning may have come up below the field in which somebody presses Enter.
    const hasWarning = doubts.length > 0 || hasSourceChanges
    // The focus goes to the way back, so finalizing takes a deliberate step from there. From
    // outside a text field the submit counts as an answer to the warnings.
    if (hasWarning && isEditableTarget({ target: document.activeElement })) back.current?.focus()
    else void finalize()
  }
  const sumOf = (total: number) => `${formatSum(total, locale)} ${currencyUnit(currency)}`
  // Comes from the snapshot, so the sum on screen is the one that gets confirmed, even if the
  // invoice has changed since.
  const sum = sumOf(computeTotals(shown).total)
  const facts = [
    sum,
    dueDate && !isCreditNote && t('invoices.finalize.due', 'due {date}', { date: formatDate(dueDate) }),
  ]
  return (
    <Dialog
      isOpen
      title={
        missing.length
          ? t('invoices.finalize.missing', 'Something is missing')
          : isCreditNote
            ? t('invoices.finalize.creditTitle', 'Finalize credit note')
            : t('invoices.finalize.title', 'Finalize invoice')
      }
      description={
        missing.length
          ? t('invoices.finalize.needs', 'The law asks for it before an invoice gets its number.')
          : uid
            ? t('invoices.finalize.text', 'It gets its number, and nobody can change it from then on.')
            : t(
                'invoices.finalize.signedOut',
                'It gets its number once you sign in, and nobody can change it from then on.',
              )
      }
      summary={facts.filter(Boolean).join(', ')}
      // Whoever presses Enter at once must not pass over a warning.
      {...(!missing.length && !doubts.length && { initialFocus: action })}
      returnsFocus={() => {
        // The field or button that had the focus is gone with the draft.
        const page = isIssued.current && document.querySelector('main')
        // Gives the main element once the invoice is issued, false when somebody is being led to a
        // missing field, and true otherwise.
        return page || !isLeading.current
      }}
      onClose={() => !isBusy && onClose()}
      onSubmit={submit}
      actions={
        <>
          <Button ref={back} onClick={onClose} disabled={isBusy}>
            {t('invoices.finalize.back', 'Back to draft')}
          </Button>
          <Button
            ref={action}
            type="submit"
            variant="primary"
            icon={Stamp}
            busy={isBusy}
            disabledReason={
              missing.length ? t('invoices.finalize.first', 'Fill in what is missing first') : undefined
            }
          >
            {isBusy
              ? t('invoices.finalize.running', 'Finalizing …')
              : t('invoices.finalize.action', 'Finalize')}
          </Button>
        </>
      }
    >
      {elsewhere.length > 0 && (
        <ul className="invoice-missing">
          {elsewhere.map((one) => {
            const words = wordsOf(one, customer)
            return (
              <li key={one.what}>
                <words.icon aria-hidden="true" />
                <span className="grow">
                  <b>{words.title}</b>
                  {words.detail && <small>{words.detail}</small>}
                </span>
                <Button onClick={() => lead(words)}>
                  {words.place === 'invoices' || (issuer.isAway && words.place === 'seller')
                    ? t('invoices.finalize.show', 'Show')
                    : t('invoices.finalize.fill', 'Fill in')}
                </Button>
              </li>
            )
          })}
        </ul>
      )}
      {asked.map((one) => (
        <FillIn
          key={one.what}
          what={one.what as FilledIn}
          words={wordsOf(one, customer)}
          invoice={invoice}
          onChange={(fields) => {
            // The change is written first and the snapshot renewed from it, or the finalized
            // invoice would lack what was just filled in.
            set(fields)
            showCurrent()
          }}
        />
      ))}
      <DoubtNotices model={model} issuer={issuer} found={found} onFill={lead} onAnswered={showCurrent} />
      <SourceChanges model={model} onAnswered={showCurrent} onCompared={setHasSourceChanges} />
      {totalBefore !== null && (
        <Notice tone="warning">
          {t(
            'invoices.finalize.changed',
            'Another device has changed this invoice meanwhile. It was {before}, and is {now} now. Is that right?',
            { before: sumOf(totalBefore), now: sum },
          )}
        </Notice>
      )}
      {hasFailed && (
        <Notice tone="error">
          {t(
            'invoices.finalize.failed',
            'The paper could not be made, so the invoice is still a draft. Try again.',
          )}
        </Notice>
      )}
    </Dialog>
  )
}
