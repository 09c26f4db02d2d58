import { useEffect } from 'react'
import type { AiImportRow, AiImportSurface } from '@/data/ai'
import { surfaceOf } from '@/data/ai/inbox/aiImportRow'
import { endAiImports, listAiImports } from '@/data/ai/services/aiImportInbox'
import { useCloudSyncConsent, useCurrentUid } from '@/data/auth'
import { reportWarn } from '@/shared/services/logger'
import { queryClient, useQuery } from '../query'

const pause = 5 * 60_000

export interface AiImports {
  /** The newest first; none while nobody knows. */
  rows: readonly AiImportRow[]
  /** Takes rows out of the inbox that became something, or that nobody wants. */
  end: (ids: readonly string[]) => Promise<void>
}

/** What the person's assistants have read for one screen. Only devices of people who sync ask for it. */
export function useAiImports(surface: AiImportSurface, projectId: string | null = null): AiImports {
  const uid = useCurrentUid()
  const { status } = useCloudSyncConsent(uid)
  const queryKey = ['ai-imports', uid]
  const isAsked = uid !== null && status === 'granted'
  const { data = [], refetch } = useQuery({
    queryKey,
    queryFn: listAiImports,
    enabled: isAsked,
    staleTime: 0,
    refetchInterval: pause,
  })
  // People come back from the chat in which they have just handed over a paper.
  useEffect(() => {
    if (!isAsked) return
    const look = () => void refetch()
    window.addEventListener('focus', look)
    return () => window.removeEventListener('focus', look)
  }, [isAsked, refetch])
  return {
    rows: data.filter((row) => surfaceOf(row) === surface && (!projectId || row.projectId === projectId)),
    async end(ids) {
      const left = data.filter(({ id }) => !ids.includes(id))
      queryClient.setQueryData(queryKey, left)
      try {
        await endAiImports(ids)
      } catch (error) {
        // The documents come back with the next look, and what was made of them is known by its id.
        reportWarn({ message: 'Read documents still wait', error, source: 'useAiImports' })
      }
    },
  }
}
