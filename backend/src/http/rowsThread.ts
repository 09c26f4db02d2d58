import { gunzipSync } from 'node:zlib'
import { answerJobs } from '../threads/answerJobs'
import { describeRows, type SentRows } from './sentRows'

export interface RowsJob {
  bytes: Uint8Array
  isPacked: boolean
  /** The bytes that a packed body may hold. */
  most: number
}

/** A fault of the sender has a name here: errors lose their kind on the way out of a thread. */
export type ReadRows = SentRows | { fault: 'too long' | 'damaged' | 'nested too deeply' | 'no JSON' }

function unpack({ bytes, isPacked, most }: RowsJob): Uint8Array | ReadRows {
  if (!isPacked) return bytes
  try {
    return gunzipSync(bytes, { maxOutputLength: most })
  } catch (error) {
    return { fault: (error as { code?: string }).code === 'ERR_BUFFER_TOO_LARGE' ? 'too long' : 'damaged' }
  }
}

answerJobs<RowsJob, ReadRows>((job) => {
  const bytes = unpack(job)
  if (!(bytes instanceof Uint8Array)) return bytes
  try {
    const rows = describeRows(new TextDecoder().decode(bytes))
    return { ...rows, list: new TextEncoder().encode(rows.list as string) }
  } catch (error) {
    return { fault: error instanceof RangeError ? 'nested too deeply' : 'no JSON' }
  }
})
