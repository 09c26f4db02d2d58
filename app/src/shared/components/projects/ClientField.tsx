/*
 * Suggests clients while somebody types, and reports each edit or pick as a pair of name and
 * contact id. The offers join the contacts with client names used in projects that match no
 * contact. The text itself is not kept here: `client` is the value of the input, so the caller has
 * to pass back what `onChange` gave it.
 */
import { useMemo, useState } from 'react'
import { useContact, useContacts } from '@/core/contacts'
import { useAppStateShallow } from '@/core/state'
import { asClient, clientNameOf, contactCalled, isCompany, plainName } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { Field, TypeaheadInput } from '@/shared/components'
import { rankMatches } from '@/shared/utils/searchUtils'
import type { Project } from '@/types'

/**
 * Both fields are required, so that a change replaces the pair as a whole. An empty
 * `productionContactId` means no contact and overwrites an earlier link.
 */
type Client = Required<Pick<Project, 'client' | 'productionContactId'>>

interface ClientFieldProps {
  client: string
  /** Id of the contact behind that name. */
  contactId?: string | undefined
  /** Called with the client. Any name may be typed, and one that is not among the contacts has no contact. */
  onChange: (client: Client) => void
}

const mostShown = 8

/** Asks for whom a project is done: one of the contacts, the client of an earlier project, or a new name. */
export function ClientField({ client, contactId, onChange }: ClientFieldProps) {
  const { t } = useTranslation()
  const contacts = useContacts()
  const contact = useContact(contactId)
  const earlier = useAppStateShallow(({ projects }) =>
    [...new Set(projects.flatMap((project) => project.client || []))].sort(),
  )
  const [isTyping, setIsTyping] = useState(false)
  // Companies come before people, and `toSorted` leaves the list of contacts itself untouched.
  // Contacts go ahead of the typed names.
  const offers = useMemo(() => {
    const ofContacts = contacts
      .filter(({ isProfileContact }) => !isProfileContact) // Nobody is their own client.
      .toSorted((one, other) => Number(isCompany(other)) - Number(isCompany(one)))
      .map((known) => ({
        id: known.id,
        name: known.name,
        detail: clientNameOf(known) === known.name ? undefined : clientNameOf(known),
        chosen: asClient(known),
      }))
    // Names are compared by `plainName`, so a client of an earlier project who is also a contact
    // is offered once, with the contact's id.
    const known = new Set(contacts.map((one) => plainName(clientNameOf(one))))
    const typed = earlier
      .filter((name) => !known.has(plainName(name)))
      .map((name) => ({
        id: `client ${name}`,
        name,
        detail: undefined,
        chosen: { client: name, productionContactId: '' },
      }))
    return [...ofContacts, ...typed]
  }, [contacts, earlier])
  // Once the text names the linked contact, there is nothing left to suggest.
  const isKnown = !!contact && plainName(clientNameOf(contact)) === plainName(client)
  // Drops the bare name that is in the field already. Offers with a contact stay, because picking
  // one can still add the link.
  const others = offers.filter(({ chosen }) => chosen.productionContactId || chosen.client !== client)
  const shown = isTyping && !isKnown ? rankMatches(others, client, ({ name, detail }) => [name, detail]) : []

  // Each keystroke looks for the contact again, so changing a linked name into one that nobody has
  // also drops the link.
  const type = (text: string) =>
    onChange({ client: text, productionContactId: contactCalled(text, contacts)?.id ?? '' })
  // The hint names the person behind the client, and stays away when both names are the same.
  const person = contact && plainName(contact.name) !== plainName(client) ? contact.name : undefined
  return (
    <Field label={t('dashboard.form.client', 'Client')} hint={person}>
      {(control) => (
        <TypeaheadInput
          {...control}
          autoComplete="off"
          value={client}
          onFocus={() => setIsTyping(true)}
          onBlur={() => setIsTyping(false)}
          onChange={type}
          suggestions={shown.slice(0, mostShown)}
          onSelect={({ chosen }) => onChange(chosen)}
        />
      )}
    </Field>
  )
}
