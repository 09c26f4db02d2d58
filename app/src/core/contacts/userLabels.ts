/*
 * Turns account ids into a name and an email to show. The hook gathers the address book, the
 * signed-in user, their profile and the public profiles from the server, and returns a lookup
 * function; `resolveUserLabel` does the choosing and depends on nothing but its arguments. Until
 * the server has answered, public profiles count as empty, so a label can start as a fallback and
 * change with a later render.
 */
import { useMemo } from 'react'
import { useStore } from 'zustand'
import { type AppUser, useAuthState } from '@/data/auth'
import { emailsOf } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { profileStore } from '@/data/user/profileStore'
import type { UserProfile } from '@/data/user/userProfile'
import { userProfileService } from '@/data/user/userProfileService'
import { type Translate, useTranslation } from '@/i18n'
import { useQuery } from '../query'
import { useContacts } from './readContacts'

export interface UserLabel {
  name: string
  email: string | null
}

interface KnownUsers {
  contacts: readonly Contact[]
  user: Pick<AppUser, 'uid' | 'displayName' | 'email'> | null
  profile: Pick<UserProfile, 'displayName' | 'email'> | null
  /** Accounts by their ids, as the server names them. Those that were deleted are missing. */
  publicProfiles: Readonly<Record<string, { displayName: string | null; email: string | null }>>
}

/** What people call the person behind an account. */
export function resolveUserLabel(
  id: string,
  { contacts, user, profile, publicProfiles }: KnownUsers,
  t: Translate,
): UserLabel {
  const unknown = t('contacts.unknownUser', 'Unknown User')
  // The address book comes first, so a name given there wins over what the account calls itself,
  // even for the user's own account.
  const contact = contacts.find((one) => one.linked_user_id === id || one.id === id)
  if (contact) return { name: contact.name, email: emailsOf(contact)[0] ?? null }
  if (id && user?.uid === id) {
    // `||` instead of `??`, because an empty string must also fall through to the next source.
    return {
      name: profile?.displayName || user.displayName || t('contacts.me', 'Me'),
      email: profile?.email || user.email || null,
    }
  }
  // Looks at own keys only, so an id such as 'constructor' doesn't find something inherited.
  const known = Object.hasOwn(publicProfiles, id) ? publicProfiles[id] : undefined
  if (known) return { name: known.displayName || known.email || unknown, email: known.email }
  const isUuid = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(id)
  // A UUID starting with 0a1b2c3d becomes 'User 0a1b2c', which still tells unknown accounts apart.
  return {
    name: isUuid ? t('contacts.userWithId', 'User {id}', { id: id.slice(0, 6) }) : unknown,
    email: null,
  }
}

/** Names accounts; the server is asked once for all that the address book doesn't know. */
export function useUserLabels(ids: readonly string[]): (id: string) => UserLabel {
  const { t } = useTranslation()
  const contacts = useContacts()
  const { user } = useAuthState()
  const profile = useStore(profileStore, (state) => state.profile)
  // Without duplicates and sorted, the same accounts give the same query key in whatever order a
  // screen lists them.
  const asked = [...new Set(ids)].sort()
  const { data: publicProfiles } = useQuery({
    queryKey: ['public-profiles', ...asked],
    queryFn: () => userProfileService.getPublicProfilesByIds(asked),
    enabled: asked.length > 0 && !!user,
  })
  // The function keeps its identity until one of its sources changes, so callers can use it as a
  // dependency.
  return useMemo(
    () => (id) => resolveUserLabel(id, { contacts, user, profile, publicProfiles: publicProfiles ?? {} }, t),
    [contacts, user, profile, publicProfiles, t],
  )
}
