import { needBackendClient } from '@/data/backendClient'
import { pause } from '@/shared/utils/pause'

const mostTries = 3

export interface OwnFile {
  bucket: string
  name: string
}

/** A file of the signed-in person; null where the server doesn't give it. Throws once the connection is lost for good. */
export async function fetchOwnFile({ bucket, name }: OwnFile, signal?: AbortSignal): Promise<Blob | null> {
  const files = (await needBackendClient()).storage.from(bucket)
  for (let tries = 1; ; tries++) {
    try {
      const { data, error } = await files.download(name, {}, { signal })
      if (data) return data
      throw error
    } catch (error) {
      signal?.throwIfAborted()
      const { status = 0 } = error as { status?: number }
      const isRefused = status >= 400 && status < 500
      if (isRefused || (status && tries === mostTries)) return null
      if (tries === mostTries) throw error
      await pause(tries * 1000)
    }
  }
}
