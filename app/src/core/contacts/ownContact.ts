import { buildProfileContact, mergeContactFields } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import type { UserProfile } from '@/data/user/userProfile'
import { isEqual } from '@/shared/utils/difference'
import { stableId } from '@/shared/utils/stableId'
import { addContact, updateContact } from './contactStore'
import { getContacts } from './readContacts'

type Profile = Partial<UserProfile>

/**
 * Keeps the user's own contact as their profile says it. `before` is the profile as it was last taken over: only what
 * has changed since then replaces what stands in the contact.
 */
export function keepOwnContact(uid: string, profile: Profile, before?: Profile | null): void {
  const id = stableId(`profile:${uid}`) // Two devices make the same contact.
  const built = buildProfileContact(null, profile, id)
  if (!built) return
  const own = getContacts().find(
    ({ isProfileContact, linked_user_id }) => isProfileContact && (!linked_user_id || linked_user_id === uid),
  )
  if (!own) {
    addContact({ ...built, linked_user_id: uid })
    return
  }
  const last = before && buildProfileContact(null, before, id)
  const changed = last
    ? Object.entries(built).filter(([field, value]) => !isEqual(value, last[field as keyof Contact]))
    : []
  const { updated_at: _now, ...fields } = Object.fromEntries(changed) as Partial<Contact>
  const next = { ...mergeContactFields(own, built), ...fields, linked_user_id: uid }
  if (!isEqual(next, own)) updateContact(own.id, () => next)
}
