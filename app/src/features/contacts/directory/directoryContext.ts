import { createContext, type MouseEvent, useContext } from 'react'
import type { Contact } from '@/data/records/contacts'

/** What the rows need beyond their contact. */
export interface ContactListContextValue {
  /** What is searched for, to mark it in the names. */
  query: string
  press: (contact: Contact, event: MouseEvent) => void
  select: (id: string, event: { shiftKey: boolean }) => void
}

export const ContactListContext = createContext<ContactListContextValue | null>(null)

export function useContactList(): ContactListContextValue {
  const list = useContext(ContactListContext)
  if (!list) throw new Error('Rows of contacts stand inside their list')
  return list
}

/** Contacts that are probably somebody else in the list as well. */
export const LikelyDoublesContext = createContext<ReadonlySet<string>>(new Set())
