/*
 * Edits who rents the gear, and fills in address, discount and tax from a contact chosen by name.
 * It remembers the terms of the contact last taken over. When the renter changes, values that
 * still equal those terms are replaced, and values that differ are kept as agreed. Typing a
 * different name undoes the takeover in the same way.
 */
import { useMemo, useRef, useState } from 'react'
import { findContact, useContacts } from '@/core/contacts'
import { useLender } from '@/core/rental'
import { isNameBegun, isNameReplaced, plainName, rankContacts } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import {
  rentalDiscountOf,
  renterOf,
  taxTreatmentOf,
  treatmentOfRenter,
  withoutRenter,
  withRenterDiscount,
} from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Checkbox, Field, type Suggestion, TextArea, TextField, TypeaheadInput } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { ProjectLinkField } from './ProjectLinkField'
import { type SubrentalValues, withOtherTax } from './subrentalValues'
import { useFirstField } from './useFirstField'

const mostShown = 8

interface ContactSuggestion extends Suggestion {
  /** None where the name stays as it was typed. */
  contact?: Contact
}

/** Who rents the gear. A name that the address book knows brings the rest along. */
export function RenterStep({ form }: { form: Draft<SubrentalValues> }) {
  const { t } = useTranslation()
  const contacts = useContacts()
  const first = useRef<HTMLInputElement>(null)
  // Keeps the list of suggestions shut until somebody types, so a name that is already there or
  // was just chosen doesn't open it.
  const [isTyping, setIsTyping] = useState(false)
  const { contact_id, renter_name = '', keepsContact = false } = form.values
  useFirstField(first, !renter_name)
  const issuer = useLender(form.values)
  // The terms a contact brings along. Without a contact it gives those of an unknown renter, which
  // is what a rental falls back to. The tax treatment depends on the lender as well.
  const knownRenter = (contact: Contact | undefined) => ({
    contact,
    discount: rentalDiscountOf(contact, contacts),
    tax_treatment: treatmentOfRenter(contact, contacts, issuer),
  })
  /** From whom the rental has its address and terms; all else was typed or agreed for it. */
  const [usual, setUsual] = useState(() => knownRenter(findContact(contact_id)))
  // Replaces the remembered renter by a contact, or by nobody. If the old discount was 5 and the
  // new one is 10, a line at 5 goes to 10 and a line at 30 stays.
  const takeOver = (contact: Contact | undefined) => {
    const next = knownRenter(contact)
    // Takes effect with the next drawing. The patch below still reads the old terms from usual,
    // which it needs to find out what came from the previous renter.
    setUsual(next)
    // The treatment changes just where it still is the old renter's usual one. Without a new
    // contact, the old one's data are taken out again; if there was none either, the renter's
    // fields stay untouched.
    form.set((current) => ({
      ...(taxTreatmentOf(current) === usual.tax_treatment &&
        withOtherTax(current, { tax_treatment: next.tax_treatment })),
      ...(contact ? renterOf(contact) : usual.contact && withoutRenter(current, usual.contact)),
      items: withRenterDiscount(current.items ?? [], usual.discount, next.discount),
    }))
  }
  const suggestions = useMemo((): ContactSuggestion[] => {
    if (!isTyping || !renter_name.trim()) return []
    const name = renter_name.trim()
    const found = rankContacts(contacts, name).slice(0, mostShown)
    // Offers the typed name itself when there are matches but none has the same plain name.
    // Without matches there is nothing to tell it apart from, so the list stays empty.
    const isNew = found.length > 0 && !found.some((contact) => plainName(contact.name) === plainName(name))
    // The last entry has no contact. Choosing it just closes the list, because typing has already
    // stored the name.
    return [
      ...found.map((contact) => ({
        id: contact.id,
        name: contact.name,
        contact,
        detail: contact.company || contact.city,
      })),
      ...(isNew ? [{ id: '', name: t('invoices.customer.use', 'Use “{name}”', { name }) }] : []),
    ]
  }, [contacts, renter_name, isTyping, t])
  // The fold starts from whether one of its three fields has a value. The offer to keep the renter
  // as a contact appears while there is a name without a linked contact.
  return (
    <div className="subrental-fields">
      <Field
        label={t('subrentals.form.renterName', 'Name or company')}
        error={form.field('renter_name').error}
      >
        {(control) => (
          <TypeaheadInput
            {...control}
            ref={first}
            enterKeyHint="next"
            value={renter_name}
            isFirstMeant={isNameBegun(renter_name, suggestions[0]?.name)}
            suggestions={suggestions}
            onChange={(name) => {
              // The old name comes from this drawing and the new one from the field. The typed
              // name is set after takeOver, so it stands whatever that takes away.
              setIsTyping(true)
              if (usual.contact && isNameReplaced(renter_name, name)) takeOver(undefined)
              // Somebody else is meant now: their data must not go to the old contact.
              form.set({ renter_name: name, contact_id: null })
            }}
            onSelect={({ contact }) => {
              // Typing has cleared the contact's id before this, and takeOver fills in the renter
              // again from the chosen contact.
              setIsTyping(false)
              if (contact) takeOver(contact)
            }}
          />
        )}
      </Field>
      <TextField
        label={t('subrentals.form.project', 'Production')}
        placeholder={t('subrentals.form.projectHint', 'What it is for')}
        {...form.field('name')}
      />
      <TextField label={t('subrentals.form.email', 'Email')} type="email" {...form.field('renter_email')} />
      <TextField label={t('subrentals.form.phone', 'Phone')} type="tel" {...form.field('renter_contact')} />
      <TextArea
        label={t('subrentals.form.address', 'Address')}
        hint={t('subrentals.form.addressHint', 'Street, postal code with city, country: a line each')}
        rows={3}
        {...form.field('renter_address')}
      />
      <Fold
        title={t('subrentals.form.forInvoices', 'VAT ID, reference …')}
        isOpen={!!(form.values.renter_vat_id || form.values.renter_reference || form.values.buyer_reference)}
      >
        <div className="subrental-fields is-column">
          <TextField label={t('subrentals.form.vatId', 'VAT ID')} {...form.field('renter_vat_id')} />
          <TextField
            label={t('subrentals.form.reference', 'Their reference')}
            {...form.field('renter_reference')}
          />
          <TextField
            label={t('subrentals.form.buyerReference', 'Leitweg-ID')}
            hint={t(
              'subrentals.form.buyerReferenceHint',
              'Public customers in Germany want it on e-invoices',
            )}
            {...form.field('buyer_reference')}
          />
        </div>
      </Fold>
      <ProjectLinkField form={form} />
      {!contact_id && renter_name.trim() && (
        <Checkbox
          className="whole"
          checked={keepsContact}
          onChange={(checked) => form.set({ keepsContact: checked })}
        >
          {t('subrentals.form.keepContact', 'Keep {name} in the contacts', { name: renter_name })}
        </Checkbox>
      )}
    </div>
  )
}
