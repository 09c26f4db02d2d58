import { useQuery } from '@/core/query'
import { isPublishedFileGone } from '@/data/call-sheets/services/uploadCallSheet'
import type { CallSheet } from '@/data/records/project-sections/callSheets'

/** Whether the crew's link to a sheet leads nowhere. Without a network nobody knows, and it counts as good. */
export function useIsLinkDead({ published }: CallSheet): boolean {
  const { data } = useQuery({
    queryKey: ['call-sheet-link', published?.fileName, published?.at],
    queryFn: async () => published !== undefined && isPublishedFileGone(published),
    enabled: published !== undefined,
    staleTime: 10_000,
  })
  return data === true
}
