import type { SupabaseClient } from '@supabase/supabase-js'
import { reportError } from '@/shared/services/logger'
import { cutReason } from '../availabilityRows'

interface Range {
  id: string
  start: string
  end?: string
  reason?: string
}

export interface PublishResult {
  ok: boolean
  error?: unknown
}

const source = 'crewAvailabilityService'

/** Tells connections when the person can't work. Never throws. */
export function createCrewAvailabilityService(loadClient: () => Promise<Pick<SupabaseClient, 'from'>>) {
  const ask = async (
    name: string,
    work: (client: Pick<SupabaseClient, 'from'>) => PromiseLike<{ error: unknown }>,
  ): Promise<PublishResult> => {
    try {
      const { error } = await work(await loadClient())
      if (!error) return { ok: true }
      reportError({ message: `${name} failed`, error, source })
      return { ok: false, error }
    } catch (error) {
      reportError({ message: `${name} threw`, error, source })
      return { ok: false, error }
    }
  }
  return {
    async publishCrewAvailability(
      ownerUserId: string,
      ranges: readonly Range[],
      updatedAt = new Date().toISOString(),
    ): Promise<PublishResult> {
      const rows = ranges
        .filter(({ id, start }) => id && start)
        .map(({ id, start, end = '', reason }) => ({
          id,
          owner_user_id: ownerUserId,
          start_date: start,
          end_date: end > start ? end : start,
          reason: cutReason(reason),
          updated_at: updatedAt,
        }))
      if (!ownerUserId || !rows.length) return { ok: false }
      return ask('publishCrewAvailability', (client) =>
        client.from('crew_availability').upsert(rows, { onConflict: 'id' }),
      )
    },
    async deleteCrewAvailability(id: string): Promise<PublishResult> {
      if (!id) return { ok: false }
      return ask('deleteCrewAvailability', (client) => client.from('crew_availability').delete().eq('id', id))
    },
  }
}
