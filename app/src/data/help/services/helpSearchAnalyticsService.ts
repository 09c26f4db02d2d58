import { readHelpTerm } from '@common/helpTerm'
import { fetchFunction } from '@/data/auth'
import { loadBackendClient, ServiceError } from '@/data/backendClient'
import { reportWarn } from '@/shared/services/logger'

const source = 'helpSearchAnalyticsService'
const repeatWindowMs = 5000
const mostRecentTerms = 100

export interface SearchedTerm {
  term: string
  search_count: number
  zero_result_count: number
  last_searched_at: string
}

interface TermReport {
  term: string
  had_results: boolean
}

async function sendToServer(body: TermReport): Promise<void> {
  const response = await fetchFunction('track-help-search', { body })
  if (!response.ok) throw new Error(`The server answered ${response.status}`)
}

const isWithoutBackend = (error: unknown) => error instanceof ServiceError && error.reason === 'noServer'

export function createHelpSearchAnalytics(send = sendToServer, loadClient = loadBackendClient) {
  /** When each term was last taken, so that somebody who pauses while typing counts once. */
  const recent = new Map<string, number>()

  function isRepeated(term: string): boolean {
    const now = Date.now()
    const isOld = (time: number) => now - time >= repeatWindowMs
    const last = recent.get(term)
    if (last !== undefined && !isOld(last)) return true
    recent.set(term, now)
    if (recent.size > mostRecentTerms) {
      for (const [known, time] of recent) {
        if (isOld(time)) recent.delete(known)
      }
    }
    return false
  }

  async function list(procedure: string, limit: number): Promise<readonly SearchedTerm[]> {
    const client = await loadClient()
    if (!client) return []
    const { data, error } = await client.rpc(procedure, { result_limit: limit })
    if (error) throw error
    return data ?? []
  }

  return {
    /** Tells the server what was searched for, never by whom. Nobody has to wait for it, and it never fails. */
    async trackHelpSearch(searched: string, hadResults = true): Promise<void> {
      const term = typeof searched === 'string' ? readHelpTerm(searched) : null
      if (!term || isRepeated(term)) return
      try {
        await send({ term, had_results: hadResults })
      } catch (error) {
        if (!isWithoutBackend(error))
          reportWarn({ message: 'Help search analytics tracking failed', error, source })
      }
    },
    /** For administrators: what is searched for most. */
    getHelpSearchAnalytics: (limit = 50) => list('get_help_search_analytics', limit),
    /** For administrators: what is searched for most without a result. */
    getHelpZeroResultQueries: (limit = 20) => list('get_help_zero_result_queries', limit),
  }
}

export const helpSearchAnalyticsService = createHelpSearchAnalytics()
