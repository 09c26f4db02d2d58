import { record } from '@/shared/utils/shape'
import { rememberedBackendConfig } from './backendConfig'

/** What whoever runs the server tells everybody, such as "Back at 22:00". */
export interface ServerLine {
  en: string
  de: string
  until: string
}

const longestWait = 5000

/** Null where there is nothing to tell. Throws without an answer: what was told before still holds. */
export async function fetchServerLine(): Promise<ServerLine | null> {
  const address = new URL('/api/line', rememberedBackendConfig()?.backendUrl ?? location.origin)
  const answer = await fetch(address, { cache: 'no-store', signal: AbortSignal.timeout(longestWait) })
  if (!answer.headers.get('content-type')?.includes('json')) return null // A hosted installation has none.
  const { en, de, until } = record(record(await answer.json()).line)
  return typeof en === 'string' && typeof de === 'string' && typeof until === 'string'
    ? { en, de, until }
    : null
}
