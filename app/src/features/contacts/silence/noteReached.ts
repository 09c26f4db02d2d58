import { getContacts, updateContacts } from '@/core/contacts'
import { emailsOf, phoneKey, phonesOf, plainEmail } from '@/data/contacts'
import { eventBus } from '@/shared/services/eventBus'
import { nowIso } from '@/shared/utils/plain'

/** Numbers and addresses of a link such as "mailto:ida@example.org,bo@example.org?subject=Monday". */
export function reachedBy(href: string): string[] {
  const [, reached = ''] = /^(?:tel|sms|mailto):([^?]*)/i.exec(href) ?? []
  return reached
    .split(',')
    .map((one) => {
      try {
        return decodeURIComponent(one).trim()
      } catch {
        return one.trim()
      }
    })
    .filter(Boolean)
}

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

/** Calls and messages begin with a link, wherever in the application it stands. */
export function followReached(): void {
  document.addEventListener(
    'click',
    ({ target }) => {
      const link = target instanceof Element ? target.closest('a[href]') : null
      const reached = reachedBy(link?.getAttribute('href') ?? '')
      if (reached.length) noteReached(reached)
    },
    { capture: true },
  )
  eventBus.subscribe('contacts:reached', noteReached)
}
