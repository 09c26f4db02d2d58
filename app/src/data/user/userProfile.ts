import { defaultRegion } from '@common/holidays'
import { list } from '@/shared/utils/shape'
/** Who a person is to others: on papers, in crews and on shared projects. */
export interface UserProfile {
  uid: string
  email: string | null
  displayName: string | null
  photoURL: string | null
  deviceIds: unknown[]
  calendarRegion: string
  role: string
  roles: string[]
  defaultRole: string
  phoneNumber: string | null
  /** The address in one line. */
  address: string | null
  street: string
  houseNumber: string
  postalCode: string
  zipCode: string
  city: string
  state: string
  countryCode: string
  country: string
  company: string | null
  notes: string | null
  certifications: unknown[]
  isQuotesEnabled: boolean
  is_quotes_enabled: boolean
}

export type ProfileRow = Record<string, unknown>

/** What people write themselves. The address and the right to quotes are the server's. */
const columns = {
  displayName: 'display_name',
  photoURL: 'photo_url',
  deviceIds: 'device_ids',
  calendarRegion: 'calendar_region',
  role: 'role',
  phoneNumber: 'phone_number',
  address: 'address',
  street: 'street',
  houseNumber: 'house_number',
  postalCode: 'postal_code',
  city: 'city',
  state: 'state',
  countryCode: 'country_code',
  company: 'company',
  notes: 'notes',
  certifications: 'certifications',
  roles: 'roles',
  defaultRole: 'default_role',
} as const satisfies Partial<Record<keyof UserProfile, string>>

export const profileColumns = ['id', 'email', ...Object.values(columns), 'is_quotes_enabled'].join(', ')

const orNull = (value: unknown) => (value as string) || null
const orEmpty = (value: unknown) => (value as string) || ''

export function readProfileRow(row: ProfileRow | null | undefined): UserProfile | null {
  if (!row) return null
  const role = orEmpty(row.role)
  const postalCode = orEmpty(row.postal_code)
  const countryCode = orEmpty(row.country_code)
  const isQuotesEnabled = row.is_quotes_enabled === true
  return {
    uid: row.id as string,
    email: orNull(row.email),
    displayName: orNull(row.display_name),
    photoURL: orNull(row.photo_url),
    deviceIds: list(row.device_ids),
    calendarRegion: orEmpty(row.calendar_region) || defaultRegion,
    role,
    roles: Array.isArray(row.roles) ? row.roles : role ? [role] : [],
    defaultRole: orEmpty(row.default_role) || role,
    phoneNumber: orNull(row.phone_number),
    address: orNull(row.address),
    street: orEmpty(row.street),
    houseNumber: orEmpty(row.house_number),
    postalCode,
    zipCode: postalCode,
    city: orEmpty(row.city),
    state: orEmpty(row.state),
    countryCode,
    country: countryCode,
    company: orNull(row.company),
    notes: orNull(row.notes),
    certifications: list(row.certifications),
    isQuotesEnabled,
    is_quotes_enabled: isQuotesEnabled,
  }
}

export function writeProfileRow(uid: string, updates: Partial<UserProfile>): ProfileRow {
  const { zipCode, country } = updates
  const given: Partial<UserProfile> = {
    ...(zipCode !== undefined && { postalCode: zipCode }),
    ...(country !== undefined && { countryCode: country }),
    ...updates,
  }
  const fields = (Object.keys(columns) as (keyof typeof columns)[]).filter((key) => given[key] !== undefined)
  return { id: uid, ...Object.fromEntries(fields.map((key) => [columns[key], given[key]])) }
}
