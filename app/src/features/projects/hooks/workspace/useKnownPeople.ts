import { useMemo } from 'react'
import { useAppState } from '@/core/state'
import { normalizeText } from '@/shared/utils/project/projectNaming'
import type { CrewMember } from '@/types'

export interface KnownPerson extends Required<Pick<CrewMember, 'name' | 'role' | 'phone' | 'email'>> {
  id: string
  contactId?: string
}

/** Contacts and the crews of all projects, each name once, to take over with role and numbers. */
export function useKnownPeople(): KnownPerson[] {
  const contacts = useAppState((state) => state.contacts)
  const projects = useAppState((state) => state.projects)
  return useMemo(() => {
    const people = new Map<string, KnownPerson>()
    const add = (source: Partial<CrewMember>, contactId?: string) => {
      const name = normalizeText(source.name)
      const key = name.toLowerCase()
      const known = people.get(key)
      if (!name) return
      people.set(key, {
        id: key,
        name,
        contactId: known?.contactId || contactId,
        role: known?.role || normalizeText(source.role),
        phone: known?.phone || normalizeText(source.phone),
        email: known?.email || normalizeText(source.email),
      })
    }
    for (const contact of contacts) add(contact, contact.id)
    for (const { crew } of projects.toReversed())
      for (const member of crew ?? []) add(member, member.contactId)
    return [...people.values()]
  }, [contacts, projects])
}
