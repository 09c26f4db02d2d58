import { useRef, useState } from 'react'
import { useIssuer } from '@/core/companies'
import { addContact, findContact, getContacts, updateContact } from '@/core/contacts'
import { unaskedCustomerOf } from '@/core/dunning'
import { isNameReplaced, isOtherName, plainName } from '@/data/contacts'
import { addressLearned, contactFromCustomer, customerSnapshotFromContact } from '@/data/invoices'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { countryOptions } from '@/shared/utils/countries'
import { Button, Combobox, Dialog, EnterLeadsOn, Segmented, TextField } from '..'
import { Fold } from '../Fold'
import { LanguageChoice } from '../LanguageChoice'
import { CustomerNameField } from './CustomerNameField'
import './CustomerDialog.css'

type Text = 'contact' | 'email' | 'street' | 'postalCode' | 'city' | 'ustIdNr' | 'customerNumber'

const seldom: readonly string[] = ['ustIdNr', 'customerNumber']
/** In the order in which people write an address. */
const address: readonly Text[] = ['street', 'postalCode', 'city']

/** Whoever is typed in place of a contact has nothing of theirs. */
const nobody: CustomerSnapshot = {
  contactId: null,
  contact: '',
  email: '',
  street: '',
  postalCode: '',
  city: '',
  countryCode: '',
  ustIdNr: '',
  customerNumber: '',
}

/** The contact whose fields a customer still has, though their name is another's by now. */
function contactLeftBy({ name = '', contactId }: CustomerSnapshot): CustomerSnapshot | undefined {
  const contact = findContact(contactId)
  const known = contact && customerSnapshotFromContact(contact, getContacts())
  return known && isOtherName(known.name ?? '', name) ? known : undefined
}

/** Nobody sees the numbers in the fold: a new customer would keep those of the contact before. */
function withoutContact(customer: CustomerSnapshot): CustomerSnapshot {
  const before = contactLeftBy(customer)
  return {
    contactId: null,
    ...(before && customer.ustIdNr === before.ustIdNr && { ustIdNr: '' }),
    ...(before && customer.customerNumber === before.customerNumber && { customerNumber: '' }),
  }
}

interface CustomerDialogProps {
  customer: CustomerSnapshot | undefined
  onChange: (fields: CustomerSnapshot) => void
  /** Takes somebody from the address book, with all that was agreed with them. */
  onChoose: (contactId: string) => void
  /** The field that somebody came for. */
  field?: string | undefined
  /** Leads on from "Done", where the paper lacks something else that comes next. */
  onNext?: (() => void) | false | undefined
  onClose: () => void
}

/**
 * Who gets a paper, as it names them. Of a contact the language follows, and how they buy where nobody has said it yet.
 * Somebody new becomes one.
 */
export function CustomerDialog({
  customer = {},
  onChange,
  onChoose,
  field: wanted,
  onNext,
  onClose,
}: CustomerDialogProps) {
  const { t, locale } = useTranslation()
  const { countryCode: home, language: usualLanguage } = useIssuer()
  const { customerLanguage = usualLanguage, customerType = 'business', countryCode = '' } = customer
  const first = useRef<HTMLInputElement>(null)
  const fields = useRef<HTMLDivElement>(null)
  /** Nobody has said yet how they buy: of somebody who is typed here, whom only a project names, or of a known person. */
  const [isUnasked, setIsUnasked] = useState(
    () =>
      !!customer.name?.trim() && (!customer.contactId || !!unaskedCustomerOf({ customerSnapshot: customer })),
  )
  /** What is noted of a client whom only their project names would have to be typed for each paper. */
  const isNoted = useRef(false)
  /** The name was typed, and nobody chosen for it: it may be that of somebody else by now. */
  const isRenamed = useRef(false)
  const set = (noted: CustomerSnapshot) => {
    isNoted.current = true
    onChange(noted)
  }
  /** The focus goes on, and not back to the button that opened this. */
  const isLeading = useRef(false)
  const close = () => {
    const name = customer.name?.trim()
    const left = name && isRenamed.current && contactLeftBy(customer) ? withoutContact(customer) : {}
    const buyer = { ...customer, ...left, countryCode: countryCode || home }
    if (name && !countryCode) onChange({ countryCode: home })
    if (name && isNoted.current && !buyer.contactId) {
      const namesake = getContacts().find((contact) => plainName(contact.name) === plainName(name))
      const contact = namesake ?? addContact(contactFromCustomer(buyer))
      onChange({ ...left, contactId: contact.id })
    }
    const contact = isNoted.current && findContact(buyer.contactId)
    const learned = contact ? addressLearned(customer, contact, getContacts()) : {}
    if (contact && Object.keys(learned).length) updateContact(contact.id, learned)
    onClose()
  }
  const finish = () => {
    isLeading.current = !!onNext && !!customer.name?.trim()
    close()
    if (onNext && isLeading.current) setTimeout(onNext)
  }
  const isEnter = useRef(false)
  /** The address comes next, unless it is known of a contact. */
  const leadOn = () => {
    const street = fields.current?.querySelector<HTMLInputElement>('[name=street]')
    const isInName = fields.current?.querySelector('[name=name]') === document.activeElement
    if (isInName && !street?.value) street?.focus()
  }
  /** Enter leads on from a name to its address, and within that: it would close the dialog. */
  const leadOnInAddress = ({ name, value }: HTMLInputElement) => {
    const place = ['name', ...address].indexOf(name)
    const next = place >= 0 && address.slice(place).find((field) => !customer[field]?.trim())
    if (!next || !value.trim()) return false
    fields.current?.querySelector<HTMLInputElement>(`[name=${next}]`)?.focus()
    return true
  }
  const text = (field: Text) => ({
    ...(field === wanted && { ref: first }),
    name: field,
    value: customer[field],
    onChange: (value: string) => set({ [field]: value }),
  })
  const buysAs = (
    <div className="ui-label choice">
      <span className="cap">{t('invoices.customer.kind', 'Buys as')}</span>
      <Segmented
        label={t('invoices.customer.kind', 'Buys as')}
        value={customerType}
        onChange={(type) => {
          set({ customerType: type })
          if (isUnasked && customer.contactId) updateContact(customer.contactId, { customerType: type })
        }}
        segments={[
          { value: 'business', label: t('invoices.customer.business', 'Business') },
          { value: 'consumer', label: t('invoices.customer.consumer', 'Private person') },
        ]}
      />
    </div>
  )
  return (
    <Dialog
      isOpen
      savesAtOnce
      {...(wanted && wanted !== 'countryCode' && wanted !== 'name' && { initialFocus: first })}
      title={t('invoices.customer.title', 'Customer')}
      returnsFocus={() => !isLeading.current}
      onClose={close}
      onSubmit={finish}
      actions={
        <Button type="submit" variant="primary">
          {t('common.done', 'Done')}
        </Button>
      }
    >
      <EnterLeadsOn
        ref={fields}
        className="sales-customer"
        onEnter={leadOnInAddress}
        onKeyDownCapture={({ key }) => {
          isEnter.current = key === 'Enter'
        }}
      >
        <CustomerNameField
          value={customer.name ?? ''}
          contactId={customer.contactId}
          onChange={(name) => {
            const isReplaced = !!customer.contactId && isNameReplaced(customer.name ?? '', name)
            // Whoever is typed into the empty field is nobody from the contacts, until they are chosen there.
            if (!customer.contactId || isReplaced) setIsUnasked(true)
            isRenamed.current = true
            set({ ...(isReplaced && nobody), name })
          }}
          onChoose={(contactId) => {
            isRenamed.current = false
            setIsUnasked(!!unaskedCustomerOf({ customerSnapshot: { contactId } }))
            onChoose(contactId)
            setTimeout(leadOn) // Their address is there by then.
          }}
          onTake={() => {
            setIsUnasked(true)
            set(withoutContact(customer))
            // On a slow device the first letters of the street would come before a timer. The Tab key leads on by itself.
            if (isEnter.current) leadOn()
            else setTimeout(leadOn)
          }}
        />
        <TextField
          className="whole"
          label={t('invoices.customer.street', 'Street and number')}
          {...text('street')}
        />
        <div className="place">
          <TextField label={t('invoices.customer.postalCode', 'Postal code')} {...text('postalCode')} />
          <TextField label={t('invoices.customer.city', 'City')} {...text('city')} />
          <Combobox
            required
            label={t('invoices.customer.country', 'Country')}
            value={countryCode || home}
            options={countryOptions(locale)}
            onChange={(code) => set({ countryCode: code ?? '' })}
          />
        </div>
        <TextField label={t('invoices.customer.email', 'Email')} type="email" {...text('email')} />
        <TextField label={t('invoices.customer.person', 'Person there')} {...text('contact')} />
        <div className="ui-label choice">
          <span className="cap">{t('invoices.customer.language', 'Language of the paper')}</span>
          <LanguageChoice
            label={t('invoices.customer.language', 'Language of the paper')}
            value={customerLanguage}
            onChange={(language) => {
              set({ customerLanguage: language })
              // The next paper begins with it.
              if (customer.contactId) updateContact(customer.contactId, { customerLanguage: language })
            }}
          />
        </div>
        {/* Fees of reminders, the way to show prices and the right to withdraw follow from it. */}
        {isUnasked && buysAs}
      </EnterLeadsOn>
      <Fold
        title={t('invoices.customer.more', 'VAT ID, customer number …')}
        isOpen={seldom.includes(wanted ?? '')}
      >
        <div className="sales-customer">
          <TextField label={t('invoices.customer.vatId', 'VAT ID')} {...text('ustIdNr')} />
          <TextField label={t('invoices.customer.number', 'Customer number')} {...text('customerNumber')} />
          {!isUnasked && buysAs}
        </div>
      </Fold>
    </Dialog>
  )
}
