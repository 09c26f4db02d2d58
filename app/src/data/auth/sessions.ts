/*
 * Lists the sessions of the signed-in person and ends one or all others, through functions of the
 * backend. The stored session is read first, because its token tells which row of the answer is
 * the current one.
 */
import { reportError } from '@/shared/services/logger'
import { detectBrowser, detectOperatingSystem } from '@/shared/utils/userAgent'
import { postToEdgeFunction } from './session'
import { readClaims, readStoredSession } from './storedSession'

export interface AuthSessionSummary {
  id: string
  isMobile: boolean
  /** The operating system. */
  deviceInfo: string
  browserInfo: string
  lastActiveAt: string | null
  isCurrent: boolean
}

interface SessionRow {
  id: string
  user_agent?: string | null
  lastActiveAt?: string
  updated_at?: string
  createdAt?: string
  created_at?: string
}

/**
 * A token that cannot be decoded is reported and gives null. The list still appears then, with no
 * row of a text id marked as current.
 */
function readSessionId(token: string): unknown {
  try {
    return readClaims(token).session_id
  } catch (error) {
    reportError({
      message: 'Failed to decode JWT for session_id',
      error,
      source: 'authService.getSessions',
    })
    return null
  }
}

/**
 * Code and status let a caller recognise a missing session without reading the message.
 */
const sessionError = (message: string) =>
  Object.assign(new Error(message), { code: 'session_not_found', status: 401 })

/** Where the person is signed in. */
export async function getSessions(): Promise<AuthSessionSummary[]> {
  const session = await readStoredSession()
  if (!session) throw sessionError('No authenticated session')
  const { sessions } = await postToEdgeFunction<{ sessions?: SessionRow[] }>('/get-sessions')
  const currentId = readSessionId(session.access_token)
  return (sessions ?? []).map((row) => {
    // Without a user agent the row counts as not mobile, and both detectors get an empty text.
    const agent = row.user_agent ?? ''
    return {
      id: row.id,
      isMobile: /Mobi|Android|iPhone|iPad/i.test(agent),
      deviceInfo: detectOperatingSystem(agent),
      browserInfo: detectBrowser(agent),
      lastActiveAt: row.lastActiveAt ?? row.updated_at ?? row.createdAt ?? row.created_at ?? null,
      isCurrent: row.id === currentId,
    }
  })
}

export const revokeSession = (id: string) =>
  postToEdgeFunction('/revoke-session', { body: { session_id: id } })
export const revokeOtherSessions = () => postToEdgeFunction('/revoke-other-sessions')
