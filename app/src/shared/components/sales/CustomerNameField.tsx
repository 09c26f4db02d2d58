/*
 * Turns the typed name into suggestions from the address book, and tells the parent whether
 * somebody there was chosen or the name is a new one. The text itself belongs to the parent; the
 * field remembers just whether somebody is typing. That decides if a filled name gets suggestions,
 * and selecting one ends it.
 */
import { useState } from 'react'
import { useAddressBook } from '@/core/contacts'
import { isNameBegun, plainName, rankContacts } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { Field, TypeaheadInput } from '..'

/**
 * Limits the contacts; the entry for a new name comes on top, as a seventh.
 */
const mostShown = 6

interface CustomerNameFieldProps {
  value: string
  /** The contact of whom the other fields tell. */
  contactId: string | null | undefined
  /**
   * Gets the text as typed, with its spaces; trimming is for the search alone.
   */
  onChange: (name: string) => void
  /** Called when somebody of the address book was chosen. */
  onChoose: (contactId: string) => void
  /** Called when the name is that of somebody new. */
  onTake: () => void
}

/** Who gets a paper: somebody of the address book, or whoever is typed. */
export function CustomerNameField({ value, contactId, onChange, onChoose, onTake }: CustomerNameFieldProps) {
  const { t } = useTranslation()
  const { shown } = useAddressBook()
  const [isTyping, setIsTyping] = useState(false)
  const name = value.trim()
  // Nobody writes papers to themselves.
  const others = shown.filter(({ isProfileContact }) => !isProfileContact)
  // A name that was there from the start lists nobody until it is edited. An empty field offers
  // contacts straight away, without one's own profile, which a typed name can still find.
  const found = isTyping || !name ? rankContacts(name ? shown : others, name).slice(0, mostShown) : []
  // Compares plain forms, and looks just at the contacts listed. A match removes the entry for a
  // new name.
  const isKnown = found.some((contact) => plainName(contact.name) === plainName(name))
  const isNew = isTyping && name !== '' && !isKnown
  const isBegun = isTyping && isNameBegun(name, found[0]?.name)
  return (
    <Field label={t('invoices.customer.name', 'Name or company')} className="whole">
      {(control) => (
        <TypeaheadInput
          {...control}
          name="name"
          placeholder={
            others.length ? t('invoices.customer.find', 'Type it, or choose from your contacts') : ''
          }
          value={value}
          isFirstMeant={isKnown || isBegun || (isNew && !found.length)}
          suggestions={[
            ...found.map((contact) => ({
              id: contact.id,
              name: contact.name,
              detail: contact.company || contact.city,
            })),
            ...(isNew ? [{ id: '', name: t('invoices.customer.use', 'Use “{name}”', { name }) }] : []),
          ]}
          footer={
            isNew &&
            t('invoices.customer.isNew', 'Nobody in your contacts is called that. It is added to them.')
          }
          onChange={(text) => {
            setIsTyping(true)
            onChange(text)
          }}
          onSelect={({ id }) => {
            setIsTyping(false)
            // The empty id is that of the "Use" entry. Selecting the contact whom the paper
            // already has reports nothing, so the paper's own fields are not filled in again.
            if (!id) onTake()
            else if (id !== contactId) onChoose(id)
          }}
        />
      )}
    </Field>
  )
}
