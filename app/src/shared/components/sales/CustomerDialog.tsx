import { useMemo, useRef } from 'react'
import { useAddressBook } from '@/core/contacts'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { countryOptions } from '@/shared/utils/countries'
import { Button, Combobox, Dialog, Segmented, TextField } from '..'
import './CustomerDialog.css'

type Text = 'name' | 'contact' | 'email' | 'street' | 'postalCode' | 'city' | 'ustIdNr' | 'customerNumber'

interface CustomerDialogProps {
  customer: CustomerSnapshot | undefined
  onChange: (fields: CustomerSnapshot) => void
  /** Takes somebody from the address book, with all that was agreed with them. */
  onChoose: (contactId: string) => void
  /** The field that somebody came for. */
  field?: string | undefined
  onClose: () => void
}

/** Who gets a paper, as it names them. Their contact stays as it is. */
export function CustomerDialog({
  customer = {},
  onChange: set,
  onChoose,
  field: wanted,
  onClose,
}: CustomerDialogProps) {
  const { t, locale } = useTranslation()
  const { shown, find } = useAddressBook()
  const options = useMemo(
    () =>
      shown.map(({ id, name, company = '', city = '' }) => ({
        value: id,
        label: name,
        keywords: `${company} ${city}`,
        detail: company || city,
      })),
    [shown],
  )
  const { customerLanguage = 'de', customerType = 'business' } = customer
  const first = useRef<HTMLInputElement>(null)
  const text = (field: Text) => ({
    ...(field === wanted && { ref: first }),
    name: field,
    value: customer[field],
    onChange: (value: string) => set({ [field]: value }),
  })
  return (
    <Dialog
      isOpen
      savesAtOnce
      {...(wanted && wanted !== 'countryCode' && { initialFocus: first })}
      title={t('invoices.customer.title', 'Customer')}
      onClose={onClose}
      onSubmit={onClose}
      actions={
        <Button type="submit" variant="primary">
          {t('common.done', 'Done')}
        </Button>
      }
    >
      <div className="sales-customer">
        <Combobox
          className="whole"
          label={t('invoices.customer.contact', 'From the contacts')}
          value={find(customer.contactId)?.id ?? null}
          options={options}
          placeholder={t('invoices.customer.find', 'Find a person or company')}
          onChange={(id) => (id ? onChoose(id) : set({ contactId: null }))}
        />
        <TextField label={t('invoices.customer.name', 'Name or company')} {...text('name')} />
        <TextField label={t('invoices.customer.person', 'Person there')} {...text('contact')} />
        <TextField
          className="whole"
          label={t('invoices.customer.street', 'Street and number')}
          {...text('street')}
        />
        <TextField label={t('invoices.customer.postalCode', 'Postal code')} {...text('postalCode')} />
        <TextField label={t('invoices.customer.city', 'City')} {...text('city')} />
        <Combobox
          required
          label={t('invoices.customer.country', 'Country')}
          value={customer.countryCode || null}
          options={countryOptions(locale)}
          onChange={(code) => set({ countryCode: code ?? '' })}
        />
        <TextField label={t('invoices.customer.email', 'Email')} type="email" {...text('email')} />
        <TextField label={t('invoices.customer.vatId', 'VAT ID')} {...text('ustIdNr')} />
        <TextField label={t('invoices.customer.number', 'Customer number')} {...text('customerNumber')} />
        <div className="ui-label choice">
          <span className="cap">{t('invoices.customer.kind', 'Buys as')}</span>
          <Segmented
            label={t('invoices.customer.kind', 'Buys as')}
            value={customerType}
            onChange={(type) => set({ customerType: type })}
            segments={[
              { value: 'business', label: t('invoices.customer.business', 'Business') },
              { value: 'consumer', label: t('invoices.customer.consumer', 'Private person') },
            ]}
          />
        </div>
        <div className="ui-label choice">
          <span className="cap">{t('invoices.customer.language', 'Language of the paper')}</span>
          <Segmented
            label={t('invoices.customer.language', 'Language of the paper')}
            value={customerLanguage}
            onChange={(language) => set({ customerLanguage: language })}
            segments={[
              { value: 'de', label: 'Deutsch' },
              { value: 'en', label: 'English' },
            ]}
          />
        </div>
      </div>
    </Dialog>
  )
}
