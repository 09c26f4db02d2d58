/*
 * Turns the doubts found about an invoice into warnings, with a button where one press can help. A
 * record assigns a remedy or null to each kind of doubt, and the component looks up the remedies
 * in the order in which the doubts were found. A remedy changes the draft through the model, leads
 * to a field through onFill, or opens another page. After the press onAnswered runs, so that the
 * dialog around the notices can take over what has changed.
 */
import { Landmark, UserRound } from 'lucide-react'
import { useNavigate } from 'react-router'
import { businessDay } from '@/core/invoices'
import type { Issuer } from '@/data/companies'
import {
  computeDueDate,
  type Doubt,
  isSoldAtHome,
  movedTo,
  untaxedAbroad,
  unusualRatesOf,
  withRates,
} from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import { formatPercent } from '@/shared/utils/quantity'
import type { InvoiceModel } from '../editor/useInvoiceModel'
import type { FoundDoubts } from './useDoubts'
import { type MissingWords, useDoubtWords } from './useMissingWords'

interface Remedy {
  label: string
  run: () => void
}

interface DoubtNoticesProps {
  model: InvoiceModel
  issuer: Issuer
  found: FoundDoubts
  /** Leads to where something can be changed. */
  onFill: (place: MissingWords) => void
  /** What a press on a remedy has changed is confirmed by it. */
  onAnswered: () => void
}

/** What a press does about each doubt, where one press can. */
function useRemedies({
  model: { invoice, set, setCustomer },
  issuer,
  found: { inContacts, otherDays, newerOrder },
  onFill,
}: DoubtNoticesProps): Readonly<Record<Doubt, Remedy | null>> {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const today = businessDay()
  const checkCustomer = {
    label: t('invoices.doubt.customer', 'Check the customer'),
    run: () => onFill({ icon: UserRound, title: '', place: 'customer', id: 'countryCode' }),
  }
  const dateToday = {
    label: t('invoices.doubt.today', 'Date it today'),
    // With the preset 'custom' the due date is a fixed day that could lie before the new invoice
    // date. It is therefore computed anew as net14 from today. With other presets only the invoice
    // date is handed to set.
    run: () =>
      set({
        invoiceDate: today,
        ...(invoice.paymentTermsPreset === 'custom' && {
          dueDate: computeDueDate({ invoiceDate: today, preset: 'net14' }),
        }),
      }),
  }
  const showVat = {
    label: t('invoices.doubt.withTax', 'Show VAT'),
    run: () => set(withRates(invoice, { taxTreatment: 'standard' }, issuer)),
  }
  const asSmallBusiness = {
    label: t('invoices.doubt.withoutTax', 'Show no VAT'),
    run: () => set({ taxTreatment: 'kleinunternehmer' }),
  }
  // The usual treatment for a sale at home depends on the issuer: a small business goes to
  // 'kleinunternehmer', others to 'standard' with VAT.
  const asUsualAtHome = issuer.isSmallBusiness ? asSmallBusiness : showVat
  // The whole record is built on each render, also for doubts that were not found. What belongs to
  // a doubt, such as inContacts, otherDays or newerOrder, may therefore be absent here, and is
  // only used at the press.
  return {
    clockBehind: null,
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
          run: () => onFill({ icon: Landmark, title: '', place: 'seller' }),
        },
    smallBusinessWithTax: asSmallBusiness,
    noLongerSmall: showVat,
    otherAddress: {
      label: t('invoices.doubt.takeAddress', 'Take it'),
      run: () => inContacts && setCustomer(movedTo(inContacts)),
    },
    otherDays: {
      label: t('invoices.doubt.takeDays', 'Take them'),
      run: () => otherDays && set(otherDays),
    },
    taxedAbroad: {
      label: t('invoices.doubt.withoutTax', 'Show no VAT'),
      run: () => {
        // The treatment is worked out at the press from the invoice as it is then rendered.
        // Without a fitting one nothing is changed. Reverse charge also needs the kind of supply,
        // which is set to services in the same step.
        const taxTreatment = untaxedAbroad(invoice, issuer.countryCode)
        if (!taxTreatment) return
        set({ taxTreatment, ...(taxTreatment === 'reverse_charge' && { intraCommunityKind: 'services' }) })
      },
    },
    wrongTreatment: isSoldAtHome(invoice, issuer.countryCode) ? asUsualAtHome : checkCustomer,
    unprintable: {
      ...checkCustomer,
      // Keeps the label of checkCustomer but leads to the name, since a wrong country code is not
      // the problem here.
      run: () => onFill({ icon: UserRound, title: '', place: 'customer', id: 'name' }),
    },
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
}

/** What somebody should look at before an invoice gets its number, each with what can be done about it. */
export function DoubtNotices(props: DoubtNoticesProps) {
  const { locale } = useTranslation()
  const doubtOf = useDoubtWords()
  const remedies = useRemedies(props)
  const { model, issuer, found, onAnswered } = props
  const { invoice } = model
  const { doubts, ahead, other, newerOrder, otherDays, unprintable, freeLines } = found
  // One set of facts serves all doubts, so values may be undefined where their doubt did not come
  // up.
  const facts = {
    ahead,
    number: other?.invoiceNumber,
    order: newerOrder?.quoteNumber,
    lines: freeLines,
    date: formatDate(invoice.invoiceDate),
    today: formatDate(businessDay()),
    rates: unusualRatesOf(invoice, issuer).map((rate) => formatPercent(rate, locale)),
    unprintable,
    days: formatDateSpan(otherDays?.leistungsdatumStart, otherDays?.leistungsdatumEnd),
  }
  return doubts.map((doubt) => {
    // Null leaves the warning without a button: somebody has to read it and decide alone.
    const remedy = remedies[doubt]
    // The remedy comes first, because the finalize dialog answers onAnswered by reading the stored
    // invoice again. The other way round it would go on asking about the invoice from before the
    // press.
    const answer = () => {
      remedy?.run()
      onAnswered()
    }
    return (
      <Notice
        key={doubt}
        tone="warning"
        actions={
          remedy && (
            <Button size="sm" onClick={answer}>
              {remedy.label}
            </Button>
          )
        }
      >
        {doubtOf(doubt, facts)}
      </Notice>
    )
  })
}
