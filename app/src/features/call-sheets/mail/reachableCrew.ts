import { plainEmail } from '@/data/contacts'
import type { CrewMember } from '@/types'

/** Whom a mail reaches. Who stands in the crew twice gets one, however their address is written. */
export function reachableCrew(people: readonly CrewMember[]): CrewMember[] {
  const written = new Set(['']) // Without an address there is nobody to write to.
  return people.filter(({ email }) => {
    const address = plainEmail(email)
    const isNew = !written.has(address)
    written.add(address)
    return isNew
  })
}
