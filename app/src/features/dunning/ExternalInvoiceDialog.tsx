/*
 * Offers one form for adding an external invoice and for editing one. A new invoice can be typed
 * or read from a file: the answer of readBill is renamed to the fields of the form and merged into
 * the draft, and further invoices of the same file go to the caller. A notice follows the state of
 * the reading. On saving, the draft is either stored as a new invoice, whose id goes to onAdded,
 * or applied as changes to the existing one.
 */
import { useState } from 'react'
import { useIssuer } from '@/core/companies'
import { addExternal, editExternal, readBill, readTakenOver } from '@/core/dunning'
import type { ExternalFields } from '@/data/dunning'
import type { ExternalDunningInvoice } from '@/data/records/preference-sections/externalDunningInvoices'
import { useTranslation } from '@/i18n'
import {
  FileUploader,
  FormDialog,
  InlineErrorMessage,
  Notice,
  Segmented,
  TextField,
} from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { AiNotice } from '@/shared/components/ai/AiNotice'
import { DayField } from '@/shared/components/DayField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { currencyUnit } from '@/shared/utils/readAmount'
import './ExternalInvoiceDialog.css'

/**
 * Everything is optional, as a file may tell only part of it. The id is left out because an
 * invoice gets one only when it is added.
 */
export type FoundInvoice = Partial<Omit<ExternalDunningInvoice, 'id'>>

/** What could be read of a bill, under the names that the form has for it. */
function foundOf(fields: ExternalFields): FoundInvoice {
  // These seven have the same name on both sides; the address fields lose their "customer" prefix
  // below.
  const { invoiceNumber, customerName, customerEmail, amountGross, currency, invoiceDate, dueDate } = fields
  const found: FoundInvoice = {
    invoiceNumber,
    customerName,
    customerEmail,
    amountGross,
    currency,
    invoiceDate,
    dueDate,
    street: fields.customerStreet,
    postalCode: fields.customerPostalCode,
    city: fields.customerCity,
    countryCode: fields.customerCountryCode,
  }
  // Drops whatever is empty, so that merging the result can't wipe a field. With number A-7 and no
  // city, only the number is left, and a city typed before stays in the form. The same goes for a
  // missing currency, which would otherwise replace that of the issuer.
  return Object.fromEntries(Object.entries(found).filter(([, value]) => value))
}

interface ExternalInvoiceDialogProps {
  /** The invoice to edit; undefined adds a new one. */
  external: ExternalDunningInvoice | undefined
  /** What a file said of the new invoice. */
  found: FoundInvoice | null
  /** Gets the further invoices of a file: the form takes the first. */
  onOthers: (others: readonly FoundInvoice[]) => void
  /**
   * Called only for a new invoice, with the id it was stored under; saving an edit doesn't call
   * it.
   */
  onAdded: (id: string) => void
  onClose: () => void
}

/** An invoice that another program wrote: read from its file, or typed. */
export function ExternalInvoiceDialog({
  external,
  found,
  onOthers,
  onAdded,
  onClose,
}: ExternalInvoiceDialogProps) {
  const { t } = useTranslation()
  const { currency } = useIssuer()
  // Kept from the first render, so the draft has a steady starting point even if the props change
  // later. What was found wins over the issuer: with EUR from the issuer and USD from the file,
  // the form starts with USD.
  const [begun] = useState<Omit<ExternalDunningInvoice, 'id'>>({ currency, ...found })
  // A form that opens with found values begins at "read", so the request to compare them with the
  // invoice shows at once. Otherwise it begins with null and no notice.
  const [reading, setReading] = useState<'busy' | 'read' | 'unreadable' | 'not-ours' | 'credit-note' | null>(
    found && 'read',
  )
  const needed = t('dunning.external.needed', 'Fill this in.')
  const form = useDraft<Omit<ExternalDunningInvoice, 'id'>>(external ?? begun, {
    // What was typed into an empty form doesn't belong to an invoice that was read.
    name: found ? null : 'externalInvoice',
    // Each entry is false when the field is fine, or else the message to show. The negated
    // comparison refuses a missing amount, 0 and NaN alike. A currency needs exactly three
    // capitals: "EUR" passes, "EU" doesn't, and the field turns "eur" into capitals while typing.
    check: ({ invoiceNumber, customerName, customerType, amountGross = 0, dueDate, currency = '' }) => ({
      invoiceNumber: !invoiceNumber?.trim() && needed,
      customerName: !customerName?.trim() && needed,
      amountGross: !(amountGross > 0) && t('dunning.external.amountNeeded', 'Write what is still open.'),
      dueDate: !dueDate && needed,
      currency: !/^[A-Z]{3}$/.test(currency) && t('dunning.external.currencyWrong', 'Three letters: EUR'),
      customerType:
        !customerType && t('dunning.external.typeNeeded', 'Say which: fees and interest follow from it.'),
    }),
    // An edit hands on just the changes under the existing id; a new invoice needs the whole
    // draft.
    save: (changes, whole) => {
      if (external) editExternal(external.id, changes)
      else onAdded(addExternal(whole))
    },
  })
  // What is given to set is merged into the draft. The number field uses this: in a new form it
  // first spreads what readTakenOver knows of the number and then the number itself, so that the
  // typed text wins.
  const { values, set, field, faults } = form
  const read = async (file: File | undefined) => {
    // The uploader may call back with an empty list, and then there is no first file.
    if (!file) return
    setReading('busy')
    const answer = await readBill(file)
    if (!answer.ok) {
      // Only these two reasons have a text of their own; any other failure is shown as unreadable.
      const isKnown = answer.reason === 'not-ours' || answer.reason === 'credit-note'
      // The cast only satisfies the type. A credit note keeps its own value and gets its own
      // notice.
      return setReading(isKnown ? (answer.reason as 'not-ours') : 'unreadable')
    }
    set(foundOf(answer.fields))
    // From a file with A-7 and A-8 the form takes A-7, and A-8 goes to the caller. A file with a
    // single invoice passes on an empty list.
    onOthers(('others' in answer && answer.others?.map(foundOf)) || [])
    setReading('read')
  }
  // Needs a text for each state of reading except null, since the notice looks it up by that
  // state.
  const answers = {
    busy: t('dunning.external.reading', 'Reading the file'),
    read: t('dunning.external.read', 'Compare what was read with the invoice.'),
    unreadable: t('dunning.external.unreadable', 'Nothing could be read. Type it in.'),
    'not-ours': t(
      'dunning.external.notOurs',
      'Somebody else wrote this bill. Only your own invoices get reminders.',
    ),
    'credit-note': t(
      'dunning.external.creditNote',
      'This is a credit note: nobody owes you anything for it.',
    ),
  }
  const type = t('dunning.external.type', 'The customer is')
  return (
    <FormDialog
      form={form}
      title={
        external
          ? t('dunning.external.edit', 'External invoice')
          : t('accounting.dunningWorklist.external.cta', 'Add external invoice')
      }
      action={external ? undefined : t('dunning.external.add', 'Add invoice')}
      onClose={onClose}
    >
      {!external && (
        <FileUploader
          accept=".xml,.xsig,.pdf,application/pdf,text/xml,application/xml"
          label={t('dunning.external.drop', 'Drop its PDF or XML file here')}
          onFiles={([file]) => void read(file)}
        />
      )}
      {!external && <AiNotice />}
      {reading && (
        <Notice tone={reading === 'busy' || reading === 'read' ? 'info' : 'warning'}>
          {answers[reading]}
        </Notice>
      )}
      <div className="external-invoice">
        <TextField
          label={t('dunning.external.number', 'Invoice number')}
          {...field('invoiceNumber')}
          onChange={(invoiceNumber) => set({ ...(!external && readTakenOver(invoiceNumber)), invoiceNumber })}
        />
        <DayField label={t('dunning.external.date', 'Invoice date')} {...dayOf('invoiceDate')} />
        <DayField label={t('invoices.list.due', 'Due')} {...dayOf('dueDate')} />
        <AmountField
          label={t('dunning.external.amount', 'Open, with tax')}
          suffix={currencyUnit(values.currency)}
          value={values.amountGross}
          error={faults.amountGross}
          onChange={(amount) => set({ amountGross: amount ?? 0 })}
        />
        <TextField
          label={t('dunning.external.currency', 'Currency')}
          maxLength={3}
          value={values.currency}
          error={faults.currency}
          onChange={(currency) => set({ currency: currency.toUpperCase() })}
        />
        <div className="ui-label">
          <span className="cap">{type}</span>
          <Segmented
            label={type}
            value={values.customerType ?? ''}
            segments={[
              { value: 'business', label: t('invoices.customer.business', 'Business') },
              { value: 'consumer', label: t('invoices.customer.consumer', 'Private person') },
            ]}
            onChange={(customerType) => set({ customerType: customerType as 'business' })}
          />
          <InlineErrorMessage message={faults.customerType} />
        </div>
        <TextField label={t('invoices.customer.name', 'Name or company')} {...field('customerName')} />
        <TextField type="email" label={t('invoices.customer.email', 'Email')} {...field('customerEmail')} />
        <TextField label={t('invoices.customer.street', 'Street and number')} {...field('street')} />
        <TextField label={t('invoices.customer.postalCode', 'Postal code')} {...field('postalCode')} />
        <TextField label={t('invoices.customer.city', 'City')} {...field('city')} />
      </div>
    </FormDialog>
  )

  // Gives a day field its value, fault and setter. As a function declaration it is hoisted, so the
  // form above can use it although it stands after the return. A missing day becomes an empty
  // text.
  function dayOf(name: 'invoiceDate' | 'dueDate') {
    return {
      value: values[name] ?? '',
      error: faults[name],
      onChange: (day: string) => set({ [name]: day }),
    }
  }
}
