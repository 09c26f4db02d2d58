import { queryClient, useQuery } from '@/core/query'
import { cloudStorageService, type SignedUrlOptions } from '@/data/cloud-storage'

interface Options extends SignedUrlOptions {
  /** Milliseconds before the end at which a new address is fetched. */
  refreshBeforeMs?: number
  enabled?: boolean
}

function signedUrlQuery(
  bucket: string,
  path: string,
  { expiresIn = 3600, refreshBeforeMs = 300_000, transform }: Options = {},
) {
  return {
    queryKey: ['signed-url', bucket, path, expiresIn, transform ?? null],
    queryFn: async () => {
      const url = await cloudStorageService.getSignedUrl(bucket, path, { expiresIn, transform })
      if (!url) throw new Error(`getSignedUrl returned null for ${bucket}/${path}`)
      return url
    },
    staleTime: Math.max(0, expiresIn * 1000 - refreshBeforeMs),
  }
}

/** A temporary address for a private file in the cloud, for what reads it at once. */
export const fetchSignedUrl = (bucket: string, path: string, options?: Options): Promise<string> =>
  queryClient.fetchQuery(signedUrlQuery(bucket, path, options))

/** Unused so far: the address of a file for as long as the component stands: it is renewed before it expires. */
export function useSignedUrl(
  bucket: string | null | undefined,
  path: string | null | undefined,
  options: Options = {},
) {
  const { enabled = Boolean(bucket && path) } = options
  const query = signedUrlQuery(bucket ?? '', path ?? '', options)
  const { data, isLoading, isError, error, refetch } = useQuery({
    ...query,
    refetchInterval: query.staleTime,
    enabled,
  })
  return { url: data ?? null, isLoading, isError, error: error ?? null, refresh: refetch }
}
