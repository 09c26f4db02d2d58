import { getContacts, updateContacts } from '@/core/contacts'
import { emailsOf, phoneKey, phonesOf, plainEmail } from '@/data/contacts'
import { nowIso } from '@/shared/utils/plain'

/** Notes with whom the user has been in touch just now. */
export function noteReached(reached: readonly string[]): void {
  const emails = new Set(reached.filter((one) => one.includes('@')).map(plainEmail))
  const phones = new Set(reached.filter((one) => !one.includes('@')).map(phoneKey))
  phones.delete('')
  const ids = getContacts()
    .filter(
      (contact) =>
        emailsOf(contact).some((email) => emails.has(plainEmail(email))) ||
        phonesOf(contact).some((phone) => phones.has(phoneKey(phone))),
    )
    .map(({ id }) => id)
  if (ids.length) updateContacts(ids, { contactedAt: nowIso() })
}
