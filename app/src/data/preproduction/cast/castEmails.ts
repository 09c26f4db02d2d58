import { isMailAddress } from '@common/mail/recipients'
import type { Character } from '@/data/records/characters'
import type { CastAvailability, CastStatus } from './castAvailability'

export interface CastWithoutEmail {
  id: string
  name: string
  actor: string
  status: CastStatus
}

export interface CastEmailRow extends CastWithoutEmail {
  email: string
}

export type CastEmailFormat = 'emails' | 'named' | 'csv'

/** The length beyond which mail programs cut the address off. */
export const longestMailto = 1900

export const isEmailAddress = (text: string | undefined): text is string => isMailAddress(text?.trim() ?? '')

/** Who of the cast can be written to; one actor in two roles is written to once. */
export function buildCastEmailRows(
  characters: readonly Character[],
  byId: ReadonlyMap<string, Pick<CastAvailability, 'status'>>,
): { rows: CastEmailRow[]; missing: CastWithoutEmail[] } {
  const rows: CastEmailRow[] = []
  const missing: CastWithoutEmail[] = []
  const taken = new Set<string>()
  for (const { id, name, actor, email } of characters) {
    if (!id) continue
    const person = {
      id,
      name: name?.trim() ?? '',
      actor: actor?.trim() ?? '',
      status: byId.get(id)?.status ?? 'UNKNOWN',
    }
    if (!isEmailAddress(email)) {
      missing.push(person)
      continue
    }
    const key = email.trim().toLowerCase()
    if (!taken.has(key)) rows.push({ ...person, email: email.trim() })
    taken.add(key)
  }
  return { rows, missing }
}

const quoted = (text: string) => `"${text.replace(/"/g, '""')}"`

export function formatCastEmailList(
  rows: readonly CastEmailRow[],
  format: CastEmailFormat = 'emails',
): string {
  if (!rows.length) return ''
  if (format === 'emails') return rows.map(({ email }) => email).join(', ')
  if (format === 'named') {
    return rows
      .map(({ actor, name, email }) => (actor || name ? `${actor || name} <${email}>` : email))
      .join(', ')
  }
  const lines = rows.map(({ name, actor, email }) => [name, actor, email].map(quoted).join(','))
  return ['Character,Actor,Email', ...lines].join('\n')
}

export interface MailtoOptions {
  subject?: string
  body?: string
  field?: 'to' | 'cc' | 'bcc'
  selfAddress?: string
}

/** Signs that would end an address, or begin a field of the mail, are written as figures. */
const encodeAddress = (email: string) =>
  encodeURIComponent(email.trim()).replace(/%40/g, '@').replace(/%2B/g, '+')

/** Opens a mail to these people in the mail program; empty without any address. */
export function buildCastMailtoUrl(
  rows: readonly Pick<CastEmailRow, 'email'>[],
  { subject, body, field = 'bcc', selfAddress }: MailtoOptions = {},
): string {
  const list = rows
    .map(({ email }) => email)
    .filter(isEmailAddress)
    .map(encodeAddress)
    .join(',')
  if (!list) return ''
  const self = field === 'bcc' && isEmailAddress(selfAddress) ? encodeAddress(selfAddress) : ''
  const query = [
    field !== 'to' && `${field}=${list}`,
    subject && `subject=${encodeURIComponent(subject)}`,
    body && `body=${encodeURIComponent(body)}`,
  ].filter(Boolean)
  return `mailto:${field === 'to' ? list : self}${query.length ? `?${query.join('&')}` : ''}`
}
