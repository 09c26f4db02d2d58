import { useQuery } from '@/core/query'
import { cloudStorageService, type SignedUrlOptions } from '@/data/cloud-storage'

interface Options extends SignedUrlOptions {
  /** Milliseconds before the end at which a new address is fetched. */
  refreshBeforeMs?: number
  enabled?: boolean
}

/** A temporary address for a private file in the cloud, renewed before it expires. */
export function useSignedUrl(
  bucket: string | null | undefined,
  path: string | null | undefined,
  { expiresIn = 3600, refreshBeforeMs = 300_000, transform, enabled = Boolean(bucket && path) }: Options = {},
) {
  const freshFor = Math.max(0, expiresIn * 1000 - refreshBeforeMs)
  const { data, isLoading, isError, error, refetch } = useQuery({
    queryKey: ['signed-url', bucket ?? '', path ?? '', expiresIn, transform ?? null],
    queryFn: async () => {
      const url = await cloudStorageService.getSignedUrl(bucket ?? '', path ?? '', { expiresIn, transform })
      if (!url) throw new Error(`getSignedUrl returned null for ${bucket}/${path}`)
      return url
    },
    staleTime: freshFor,
    refetchInterval: freshFor,
    enabled,
  })
  return { url: data ?? null, isLoading, isError, error: error ?? null, refresh: refetch }
}
