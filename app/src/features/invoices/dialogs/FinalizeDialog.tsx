import { computeTotals } from '@common/sales/totals'
import { Landmark, Stamp, UserRound } from 'lucide-react'
import { useEffect, useMemo, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { isInBooksOf, seriesOf, useIssuer } from '@/core/companies'
import { getContacts, useContact } from '@/core/contacts'
import { berlinDay, findBilledTwice, issueInvoice, useBillingRecords } from '@/core/invoices'
import { findNewerOrder, isForOtherJob } from '@/core/quotes'
import { getRecord, useRecord } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import {
  computeDueDate,
  customerSnapshotFromContact,
  doubtsAbout,
  freeLinesOf,
  importedNumberAhead,
  type Missing,
  movedServiceDays,
  untaxedAbroad,
  unusualRatesOf,
  whatIsMissing,
  withTax,
} from '@/data/invoices'
import { quoteIdOf, soldCrewIds } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { type InvoiceLineItem, invoices } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { formatPercent } from '@/shared/utils/quantity'
import { currencyUnit } from '@/shared/utils/readAmount'
import type { InvoiceModel } from '../editor/useInvoiceModel'
import { SourceChanges } from '../sources/SourceChanges'
import { type FilledIn, FillIn, isFilledIn } from './FillIn'
import { type MissingWords, useDoubtWords, useMissingWords } from './useMissingWords'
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
  const { invoice, set, setCustomer } = model
  const uid = useCurrentUid()
  const issuer = useIssuer(invoice)
  const openBooks = useIssuer()
  const wordsOf = useMissingWords()
  const doubtOf = useDoubtWords()
  const navigate = useNavigate()
  const records = useBillingRecords()
  const missing = whatIsMissing(invoice, issuer, records.invoices)
  // A field stays while somebody types into it, though nothing is missing there any more. What the business says of
  // itself may arrive only now, with the first exchange after a sign-in.
  const [asked, setAsked] = useState<readonly Missing[]>([])
  const askedNow = missing.filter(
    (one) => isFilledIn(one, issuer, openBooks) && !asked.some(({ what }) => what === one.what),
  )
  if (askedNow.length) setAsked([...asked, ...askedNow])
  const elsewhere = missing.filter(({ what }) => !asked.some((one) => one.what === what))
  const other = useMemo(() => findBilledTwice(invoice, records), [invoice, records])
  const newerOrder = useMemo(() => findNewerOrder(invoice, records), [invoice, records])
  const today = berlinDay()
  const ahead = useMemo(() => {
    const own = records.invoices.filter(isInBooksOf(invoice))
    return importedNumberAhead(own, seriesOf(invoice).prefix ?? '', Number(today.slice(0, 4)))
  }, [invoice, records, today])
  const contact = useContact(invoice.customerSnapshot?.contactId)
  const inContacts = contact && customerSnapshotFromContact(contact, getContacts(), issuer)
  const project = useRecord(projects, invoice.linkedProjectId ?? '')
  // What was worked outside of the schedule stands in a timesheet.
  const isWorked =
    invoice.linkedTimesheetId || invoice.lineItems?.some(({ timeEntryIds }) => timeEntryIds?.length)
  const order = useRecord(customerQuotes, quoteIdOf(invoice) ?? '')
  const otherDays =
    isWorked || (order && isForOtherJob(order))
      ? null
      : movedServiceDays(invoice, project, {
          crewIds: order ? soldCrewIds(order) : [],
          lines: invoice.lineItems ?? [],
        })
  const free = freeLinesOf(invoice)
  const nameOf = ({ description = '' }: InvoiceLineItem) => description.split('\n')[0] ?? ''
  const doubts = missing.length
    ? []
    : doubtsAbout(invoice, issuer, today, {
        isBilledTwice: !!other,
        hasNewerOrder: !!newerOrder,
        inContacts,
        hasOtherDays: !!otherDays,
        hasNumberAhead: !!ahead,
      })
  const [isBusy, setIsBusy] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  /** The invoice as the question was asked: what arrives from another device meanwhile, nobody has confirmed. */
  const [shown, setShown] = useState(invoice)
  const [totalBefore, setTotalBefore] = useState<number | null>(null)
  const showCurrent = () => setShown(getRecord(invoices, invoice.id) ?? invoice)
  /** The focus goes to what is missing, and not back to the button that opened this. */
  const isLeading = useRef(false)
  const isIssued = useRef(false)
  const action = useRef<HTMLButtonElement>(null)
  const back = useRef<HTMLButtonElement>(null)
  const { currency = 'EUR', dueDate, isCreditNote, paymentTermsPreset: preset } = invoice
  const customer = invoice.customerSnapshot?.name?.trim() ?? ''

  const { status = 'draft' } = invoice
  const isClosedElsewhere = status !== 'draft' && !isBusy && !hasFailed
  useEffect(() => {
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
      if (await issueInvoice(shown, other?.id)) {
        isIssued.current = true
        onClose()
        return
      }
      setTotalBefore(computeTotals(shown).total)
      showCurrent()
    } catch (error) {
      reportError({ message: 'An invoice could not be finalized', error, source: 'FinalizeDialog' })
      setHasFailed(true)
    } finally {
      setIsBusy(false)
    }
  }
  const submit = () => {
    if (missing.length || isBusy) return
    // A warning may have come up below the field in which somebody presses Enter.
    if (doubts.length && isEditableTarget({ target: document.activeElement })) back.current?.focus()
    else void finalize()
  }
  const checkCustomer = {
    label: t('invoices.doubt.customer', 'Check the customer'),
    run: () => {
      isLeading.current = true
      onFill({ icon: UserRound, title: '', place: 'customer', id: 'countryCode' })
    },
  }
  const dateToday = {
    label: t('invoices.doubt.today', 'Date it today'),
    run: () =>
      set({
        invoiceDate: today,
        ...(preset === 'custom' && { dueDate: computeDueDate({ invoiceDate: today, preset: 'net14' }) }),
      }),
  }
  const remedies = {
    numberAhead: {
      label: t('invoices.settings.nav.counter', 'Numbering'),
      run: () => void navigate('/settings/accounting/numbering'),
    },
    dueDateOver: dateToday,
    futureDate: dateToday,
    unusualTaxRate: null,
    noIban: issuer.isAway
      ? null
      : {
          label: t('invoices.finalize.fill', 'Fill in'),
          run: () => {
            isLeading.current = true
            onFill({ icon: Landmark, title: '', place: 'seller' })
          },
        },
    smallBusinessWithTax: {
      label: t('invoices.doubt.withoutTax', 'Show no VAT'),
      run: () => set({ taxTreatment: 'kleinunternehmer' }),
    },
    noLongerSmall: {
      label: t('invoices.doubt.withTax', 'Show VAT'),
      run: () => set(withTax(invoice, issuer)),
    },
    otherAddress: {
      label: t('invoices.doubt.takeAddress', 'Take it'),
      run: () => {
        const { street = '', postalCode = '', city = '', countryCode = 'DE' } = inContacts ?? {}
        setCustomer({ street, postalCode, city, countryCode })
      },
    },
    otherDays: {
      label: t('invoices.doubt.takeDays', 'Take them'),
      run: () => otherDays && set(otherDays),
    },
    taxedAbroad: {
      label: t('invoices.doubt.withoutTax', 'Show no VAT'),
      run: () => {
        const taxTreatment = untaxedAbroad(invoice, issuer.countryCode)
        if (!taxTreatment) return
        set({ taxTreatment, ...(taxTreatment === 'reverse_charge' && { intraCommunityKind: 'services' }) })
      },
    },
    wrongTreatment: checkCustomer,
    foreignVatId: checkCustomer,
    freeLines: null,
    noXmlWithoutVatId: null,
    billedTwice: null,
    newerOrder: {
      label: t('invoices.finalize.show', 'Show'),
      // Its page asks whether it does, and puts it in the place of this draft.
      run: () => void navigate(`/accounting/quotes/${newerOrder?.id}`),
    },
  }
  const sumOf = (total: number) => `${formatSum(total, locale)} ${currencyUnit(currency)}`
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
                <Button
                  onClick={() => {
                    isLeading.current = true
                    onFill(words)
                  }}
                >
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
            set(fields)
            showCurrent()
          }}
        />
      ))}
      {doubts.map((doubt) => {
        const remedy = remedies[doubt]
        return (
          <Notice
            key={doubt}
            tone="warning"
            actions={
              remedy && (
                <Button
                  size="sm"
                  onClick={() => {
                    remedy.run()
                    showCurrent()
                  }}
                >
                  {remedy.label}
                </Button>
              )
            }
          >
            {doubtOf(doubt, {
              ahead,
              number: other?.invoiceNumber,
              order: newerOrder?.quoteNumber,
              lines: free.map(nameOf),
              date: formatDate(invoice.invoiceDate),
              rates: unusualRatesOf(invoice, issuer).map((rate) => formatPercent(rate, locale)),
              days: formatDateSpan(otherDays?.leistungsdatumStart, otherDays?.leistungsdatumEnd),
            })}
          </Notice>
        )
      })}
      <SourceChanges model={model} onAnswered={showCurrent} />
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
