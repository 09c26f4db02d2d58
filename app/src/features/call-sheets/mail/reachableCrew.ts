import { looksLikeEmail, plainEmail, readEmail } from '@/data/contacts'
import type { CrewMember } from '@/types'

/** Whom a mail reaches, with the address alone. Who stands in the crew twice gets one, however their address is written. */
export function reachableCrew(people: readonly CrewMember[]): CrewMember[] {
  const written = new Set(['']) // Without an address there is nobody to write to.
  return people.flatMap((person) => {
    const { email = '' } = person
    // Some are pasted from a mail program, as "Knut Rademaker <knut@example.org>".
    const address = looksLikeEmail(email) ? email : readEmail(email)
    if (written.has(plainEmail(address))) return []
    written.add(plainEmail(address))
    return { ...person, email: address }
  })
}
