import type { Database, Query } from '../database/database'
import { normalizeEmail } from './people'

/** The addresses that `ADMINS` lists. */
const readAdmins = (addresses = ''): string[] =>
  addresses
    .split(/[\s,;]+/)
    .map(normalizeEmail)
    .filter(Boolean)

/** Whether somebody can create an account where sign-ups are closed. Who has one hears of that by mail, as elsewhere. */
export async function isExpected(query: Query, email: string, admins: string | undefined): Promise<boolean> {
  const [answer] = await query<{ is_expected: boolean }>(
    `select exists (select from public.project_invites where email = $1 and expires_at > now())
       or exists (select from auth.users where email = $1 and email_confirmed_at is not null) as is_expected`,
    [email],
  )
  return readAdmins(admins).includes(email) || answer?.is_expected === true
}

/** Makes those administrators whose confirmed address `ADMINS` lists, and nobody else. */
export async function setAdmins({ transaction }: Database, addresses?: string): Promise<void> {
  await transaction((query) => query('select private.set_admins($1)', [readAdmins(addresses)]))
}
