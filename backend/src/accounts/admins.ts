import type { Database } from '../database/database'
import { normalizeEmail } from './people'

/** Makes those administrators whose confirmed address `ADMINS` lists, and nobody else. */
export async function setAdmins({ transaction }: Database, addresses = ''): Promise<void> {
  const list = addresses.split(/[\s,;]+/).map(normalizeEmail)
  await transaction((query) => query('select private.set_admins($1)', [list.filter(Boolean)]))
}
