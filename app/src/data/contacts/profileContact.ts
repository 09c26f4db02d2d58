import type { Contact } from '@/data/records/contacts'
import type { UserProfile } from '@/data/user/userProfile'
import { nowIso } from '@/shared/utils/plain'
import { texts } from '@/shared/utils/shape'

interface SignedInUser {
  displayName?: string | null
  email?: string | null
  photoURL?: string | null
}

/** The user's own contact, as their profile has it; null for somebody without name and address. */
export function buildProfileContact(
  user: SignedInUser | null | undefined,
  profile: Partial<UserProfile> | null | undefined,
  id: string,
): Contact | null {
  const email = profile?.email || user?.email || ''
  const name = profile?.displayName || user?.displayName || email
  if (!name) return null
  const role = profile?.role || ''
  const phone = profile?.phoneNumber || ''
  const defaultRole = profile?.defaultRole || role
  return {
    id,
    name,
    type: 'person',
    email,
    emails: email ? [email] : [],
    phone,
    phones: phone ? [phone] : [],
    role: defaultRole,
    roles: Array.isArray(profile?.roles) ? profile.roles : role ? [role] : [],
    defaultRole,
    photoUrl: profile?.photoURL || user?.photoURL || null,
    location: profile?.address || '',
    street: profile?.street || '',
    houseNumber: profile?.houseNumber || '',
    zip: profile?.postalCode || '',
    city: profile?.city || '',
    state: profile?.state || '',
    countryCode: profile?.countryCode || '',
    company: profile?.company || '',
    notes: profile?.notes || '',
    certifications: texts(profile?.certifications),
    isProfileContact: true,
    updated_at: nowIso(),
  }
}
