import type { Query } from '../database/database'
import { networkOf } from '../functions/truncateAddress'

const placeOf = (email: string, address: string) => `account ${email} ${networkOf(address)}`

/** Notes that somebody has signed in from there. */
export const keepPlace = async (query: Query, email: string, address: string): Promise<void> => {
  await query('select private.keep_place($1)', [placeOf(email, address)])
}

export async function isKnownPlace(query: Query, email: string, address: string): Promise<boolean> {
  const [answer] = await query<{ is_known: boolean }>('select private.is_known_place($1) as is_known', [
    placeOf(email, address),
  ])
  return answer?.is_known === true
}
